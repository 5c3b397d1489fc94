#include "art/projector_anime.h"

#include "framework/debug_logger.h"
#include "framework/material_extension.h"

namespace Tavro::Art {

void ProjectorAnime::Describe(Engine::Type<ProjectorAnime>& type) {
    type.Fields(TAVRO_MEMBERS(ProjectorAnime, DelayTime, Duration, Loop, UserProjector, StartColor, ColorByTime,
                              OrthographicStartSize, OrthographicSizeRatioByTime));
}

void ProjectorAnime::OnEnable() {
    if (!UserProjector || !UserProjector->SharedMaterial()) {
        Framework::DebugLogger::Log("{0}",
                                    UserProjector ? "Miss Projector Material !!" : "Miss Projector Component !!");
        return SetEnabled(false);
    }
    _gotMaterial = UserProjector->SharedMaterial()->Copy();
    UserProjector->SetSharedMaterial(_gotMaterial);
    UserProjector->Orthographic = true;
    _ratioNow = 0;
    UpdateProjectorAnime();
    _clock.Start(*this, DelayTime, [this] { _loops = Loop; });
}

void ProjectorAnime::OnUpdate() {
    if (!_clock.Advance()) return;
    _ratioNow = _clock.Ratio(Duration, _loops);
    UpdateProjectorAnime();
}

void ProjectorAnime::UpdateProjectorAnime() {
    if (!UserProjector || !_gotMaterial) return;
    UserProjector->OrthographicSize = OrthographicStartSize * OrthographicSizeRatioByTime.Evaluate(_ratioNow);
    Framework::MaterialExtension::SetMainColor(*_gotMaterial, StartColor * ColorByTime.Evaluate(_ratioNow));
}

}  // namespace Tavro::Art
