#pragma once

#include "art/render/model_actions/modify_actions.h"
#include "engine/core/component.h"

namespace Tavro::TechArt::ModifyAction {

/// A named list of actions.
struct CustSettings {
    std::string WorkName = "Custom Work";
    std::vector<Engine::Asset<BaseModifyAction>> ModifyActions;

    static void Describe(Engine::Type<CustSettings>& type) {
        type.Field("WorkName", &CustSettings::WorkName).Field("ModifyActions", &CustSettings::ModifyActions);
    }
};

/// The buttons of the artists' tool that checks models. The game only keeps these settings.
class ModelCheckerConfig final : public Engine::Described {
public:
    int ButtonHeight = 30, ButtonWidth = 100;
    std::vector<CustSettings> SettingGroup;

    static void Describe(Engine::Type<ModelCheckerConfig>& type) {
        using Self = ModelCheckerConfig;
        type.Field("ButtonHeight", &Self::ButtonHeight).Field("ButtonWidth", &Self::ButtonWidth);
        type.Field("SettingGroup", &Self::SettingGroup);
    }
};

/// How that tool lines models up in a scene.
class ModelChecker final : public Engine::Component {
public:
    int WidthCount = 10;
    float SpaceX = 2, SpaceZ = 2;
    Engine::Asset<ModelCheckerConfig> UserConfig;

    static void Describe(Engine::Type<ModelChecker>& type) {
        using Self = ModelChecker;
        type.Field("WidthCount", &Self::WidthCount).Field("SpaceX", &Self::SpaceX).Field("SpaceZ", &Self::SpaceZ);
        type.Field("UserConfig", &Self::UserConfig);
    }
};

}  // namespace Tavro::TechArt::ModifyAction
