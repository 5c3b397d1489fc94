#include "art/render/panels/debug_posteffect.h"

#include <algorithm>

#include "art/components/displays/show_debug.h"
#include "art/render/panels/debug_info.h"
#include "art/render/quality/art_scene_manager.h"
#include "art/render/quality/quality_state.h"
#include "art/render/scene_lights/scene_lights.h"
#include "art/render/screen_anims/radial_blur.h"
#include "engine/panels/panels.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

namespace {

constexpr float PanelWidth = 500;

struct EffectToggle {
    const char* Name;
    bool QualityData::*Feeds;  // null for none
};
constexpr std::array<EffectToggle, 11> EffectToggles{{{"Gamma", &QualityData::GammaCorrectionOn},
                                                      {"Bloom", &QualityData::BloomOn},
                                                      {"ColorBalance", &QualityData::ColorBalanceOn},
                                                      {"D.O.F", &QualityData::DepthOfFieldOn},
                                                      {"SunShaft", &QualityData::SunShaftOn},
                                                      {"ObjBloom", nullptr},
                                                      {"RadialBlur", &QualityData::RadialBlurOn},
                                                      {"AutoExposure", &QualityData::AutoExposureCorrectionOn},
                                                      {"AmbientOcclusion", &QualityData::AmbientOcclusionOn},
                                                      {"SoftParticle", nullptr},
                                                      {"FogAdvance", &QualityData::FogAdvanceOn}}};

struct PanelState {
    static PanelState& Current() { return Engine::Game::Current().System<PanelState>(); }
    bool IsOpen = false;
    std::array<bool, EffectToggles.size()> ButtonsOn{};
};

float ScreenWidth() { return static_cast<float>(Engine::RenderSystem::Current().Size().x); }

}  // namespace

void DebugPosteffect::Describe(Engine::Type<DebugPosteffect>& type) {
    using Self = DebugPosteffect;
    type.Fields(TAVRO_MEMBERS(Self, CustFontSize, CustButtonHeight));
}

void DebugPosteffect::OnEnable() {
    const auto& scenes = Engine::Game::Current().Scenes;
    _artCtrl = scenes.FindFirst<ArtSceneManager>();
    _showInfo = scenes.FindFirst<ShowDebug>();
    if (_showInfo) return;
    _showInfo = Object().AddComponent<ShowDebug>();
    _showInfo->AlignVertical = 0.9f;
}

void DebugPosteffect::OnGui() {
    const Engine::Rect top{(ScreenWidth() - PanelWidth) / 2, 0, PanelWidth, static_cast<float>(CustButtonHeight)};
    bool& isOpen = PanelState::Current().IsOpen;
    if (Engine::Panels::Current().Button(top, "Show DebugUI", {.FontSize = static_cast<float>(CustFontSize)}))
        isOpen = !isOpen;
    if (!isOpen) return;
    DrawToggles();
    DrawButtons();
}

void DebugPosteffect::DrawToggles() {
    const float width = ScreenWidth() / EffectToggles.size(), height = static_cast<float>(CustButtonHeight);
    for (size_t i = 0; i < EffectToggles.size(); ++i) {
        bool& isOn = PanelState::Current().ButtonsOn[i];
        Engine::PanelStyle style{.FontSize = static_cast<float>(CustFontSize)};
        if (isOn) style.Ink = {1, 0, 0, 1};
        const Engine::Rect place{width * static_cast<float>(i), height, width, height};
        if (Engine::Panels::Current().Button(place, EffectToggles[i].Name, style)) isOn = !isOn;
    }
}

void DebugPosteffect::DrawButtons() {
    const auto height = static_cast<float>(CustButtonHeight);
    const Engine::PanelStyle style{.FontSize = static_cast<float>(CustFontSize)};
    const auto button = [&](const char* text, float row, float column, float columns) {
        const float width = std::min(PanelWidth, ScreenWidth() / columns);
        return Engine::Panels::Current().Button({column * width, row * height, width, height}, text, style);
    };
    const bool applies = button("Update  Quality == Customize", 2, 0, 1);
    if (button("Clear Debug", 3, 0, 1) && _showInfo) _showInfo->InfoText.clear();
    if (button("Button Bigger", 4, 0, 4)) {
        CustFontSize += 3;
        CustButtonHeight += 5;
        PostEffectFn::ShowDebugInfo("Button Scale Up == " + std::to_string(CustButtonHeight));
    }
    if (button("Button Smaller", 4, 1, 4)) {
        CustFontSize = std::max(CustFontSize - 3, 3);
        CustButtonHeight = std::max(CustButtonHeight - 5, 5);
        PostEffectFn::ShowDebugInfo("Button Scale Down == " + std::to_string(CustButtonHeight));
    }
    if (button("DebugText Bigger", 4, 2, 4) && _showInfo) _showInfo->CustFontSize += 3;
    if (button("DebugText Smaller", 4, 3, 4) && _showInfo)
        _showInfo->CustFontSize = std::max(_showInfo->CustFontSize - 3, 3);
    if (applies) ApplyToggles();
}

void DebugPosteffect::ApplyToggles() {
    const auto& config = QualityState::Current().UserConfig;
    if (!_artCtrl || !config) return;
    QualityData& record = config->Quality_Customize;
    for (size_t i = 0; i < EffectToggles.size(); ++i) {
        if (EffectToggles[i].Feeds) record.*EffectToggles[i].Feeds = PanelState::Current().ButtonsOn[i];
    }

    const auto& scenes = Engine::Game::Current().Scenes;
    const auto blurs = record.RadialBlurOn ? scenes.FindAll<RadialBlurSimple>() : std::vector<RadialBlurSimple*>();
    if (record.RadialBlurOn) PostEffectFn::ShowDebugInfo("RadialBlur Count == " + std::to_string(blurs.size()));
    if (record.SunShaftOn)
        PostEffectFn::ShowDebugInfo("Sun Count==" + std::to_string(scenes.FindAll<SunPointSetup>().size()));
    Engine::RenderSystem::Current().QualityLevel = QualityConfig::CustomizeLevel;
    _artCtrl->SwitchQualityAndSetGlobal(true);

    // Only now: the refresh disables the blur, and may be what adds it.
    for (RadialBlurSimple* blur : blurs) {
        blur->SetEnabled(false);
        blur->SetEnabled(true);
    }
}

}  // namespace Tavro::TechArt
