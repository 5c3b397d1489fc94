#include "art/render/screen_anims/detail_anime.h"

#include "art/render/quality/quality_config.h"
#include "art/render/quality/quality_state.h"
#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void DetailAnimeSettings::Describe(Engine::Type<DetailAnimeSettings>& type) {
    using Self = DetailAnimeSettings;
    type.Fields(TAVRO_MEMBERS(Self, UserResolution, DetailColor, DetailTex, DetailTileXYSpeedZW, MaskTex, MaskAdjust,
                              UseVectorTex, VectorTex, VectorSpeedXYScaleZ));
}

void PostEffectDetailAnime::Describe(Engine::Type<PostEffectDetailAnime>& type) {
    type.Inherit<PostEffect>().Inherit<DetailAnimeSettings>();
}

bool PostEffectDetailAnime::SetUp() {
    _divideCount = static_cast<int>(UserResolution);
    _passID = UseVectorTex ? 1 : 0;
    _workMat = std::make_shared<Engine::Material>(_workMat->Shader());  // without the textures of an earlier set-up
    Set("_DetailColor", DetailColor);
    Set("_VectorParams", Engine::Vec4(VectorSpeedXYScaleZ, 0));
    Set("_DetailParams", DetailTileXYSpeedZW);
    Set("_MaskAdjust", MaskAdjust);
    if (DetailTex) Set("_DetailTex", DetailTex);
    if (MaskTex) Set("_MaskTex", MaskTex);
    if (UseVectorTex && VectorTex) Set("_VectorTex", VectorTex);
    return true;
}

void PostEffectDetailAnime::OnRenderImage(Source source, Destination destination) {
    const Engine::WorkImage detail = Reduced(source, _divideCount);
    Pass(source, detail.Whole(), _passID);
    Set("_SubTex", detail.Get());
    Pass(source, destination, 2);
}

void ScreenDetailAnime::Describe(Engine::Type<ScreenDetailAnime>& type) {
    using Self = ScreenDetailAnime;
    type.Inherit<DetailAnimeSettings>();
    type.Fields(TAVRO_MEMBERS(Self, IsLoop, Duration, UseCustomCamera, CustomCamera));
}

Engine::Routine ScreenDetailAnime::SetupCtrl() {
    if (!QualityState::Current().UserData) co_await Engine::NextFrame();  // the scene's manager may not have started
    const QualityData* quality = QualityState::Current().UserData;
    Engine::Camera* camera = UseCustomCamera ? CustomCamera.Get() : Engine::RenderSystem::Current().MainCamera();
    if (!camera || (quality && !quality->DetailAnimeOn)) {
        SetEnabled(false);
        co_return;
    }
    const Engine::Ref<PostEffectDetailAnime> overlay = CreatePostEffect(*camera);
    if (IsLoop) co_return;
    co_await Engine::Seconds(Duration);
    if (overlay) overlay->SetEnabled(false);
}

PostEffectDetailAnime* ScreenDetailAnime::CreatePostEffect(Engine::Camera& camera) const {
    auto* overlay = camera.Object().Get<PostEffectDetailAnime>();
    if (!overlay) overlay = camera.Object().AddComponent<PostEffectDetailAnime>();
    RestartWith<DetailAnimeSettings>(*overlay, *this);
    return overlay;
}

}  // namespace Tavro::TechArt
