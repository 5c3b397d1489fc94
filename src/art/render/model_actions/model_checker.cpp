#include "art/render/model_actions/model_checker.h"

#include "engine/panels/panels.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt::ModifyAction {

void CustSettings::Describe(Engine::Type<CustSettings>& type) {
    type.Fields(TAVRO_MEMBERS(CustSettings, WorkName, ModifyActions));
}

void ModelCheckerConfig::Describe(Engine::Type<ModelCheckerConfig>& type) {
    using Self = ModelCheckerConfig;
    type.Fields(TAVRO_MEMBERS(Self, ButtonHeight, ButtonWidth, SettingGroup));
}

void ModelChecker::Describe(Engine::Type<ModelChecker>& type) {
    using Self = ModelChecker;
    type.Fields(TAVRO_MEMBERS(Self, WidthCount, SpaceX, SpaceZ, UserConfig));
}

void ModelChecker::OnStart() {
    const auto inRow = static_cast<size_t>(std::max(WidthCount, 1));
    for (size_t i = 0; i < Object().ChildCount(); ++i) {
        Object().Child(i)->SetLocalPosition(
            {static_cast<float>(i % inRow) * SpaceX, 0, static_cast<float>(i / inRow) * SpaceZ});
    }
}

void ModelChecker::OnGui() {
    if (!UserConfig) return;
    const Engine::Vec2 size(UserConfig->ButtonWidth, UserConfig->ButtonHeight);
    Engine::Rect place{0, static_cast<float>(Engine::RenderSystem::Current().Size().y) - size.y, size.x, size.y};
    for (const CustSettings& settings : UserConfig->SettingGroup) {
        const bool isPressed = Engine::Panels::Current().Button(place, settings.WorkName);
        place.X += size.x;
        if (!isPressed) continue;
        for (const auto& action : settings.ModifyActions) {
            if (action) action->SetupGameObject(Object());
        }
    }
}

}  // namespace Tavro::TechArt::ModifyAction
