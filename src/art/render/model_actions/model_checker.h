#pragma once

#include "art/render/model_actions/modify_actions.h"
#include "engine/core/component.h"

namespace Tavro::TechArt::ModifyAction {

/// A named list of actions.
struct CustSettings {
    std::string WorkName = "Custom Work";
    std::vector<Engine::Asset<BaseModifyAction>> ModifyActions;

    static void Describe(Engine::Type<CustSettings>& type);
};

/// The buttons of the model checker.
class ModelCheckerConfig final : public Engine::Described {
public:
    int ButtonHeight = 30, ButtonWidth = 100;
    std::vector<CustSettings> SettingGroup;

    static void Describe(Engine::Type<ModelCheckerConfig>& type);
};

/// The artists' tool that checks models: it lines up its object's children, and has a button at the foot of the screen
/// for each list of actions, which changes them all.
class ModelChecker final : public Engine::Component {
public:
    int WidthCount = 10;  // models in a row
    float SpaceX = 2, SpaceZ = 2;
    Engine::Asset<ModelCheckerConfig> UserConfig;

    static void Describe(Engine::Type<ModelChecker>& type);

private:
    void OnStart() override;
    void OnGui() override;
};

}  // namespace Tavro::TechArt::ModifyAction
