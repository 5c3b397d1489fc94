#pragma once

#include <string>

#include "engine/core/scene_object.h"
#include "records/battle_enums.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

struct HVCardData;

TAVRO_ENUM(DeployUnitCardType, int32_t, MonsterAndTotem, Spell)

// Both make buttons from a template whose second child is its label, and hide that.

/// A DeployUnitCommandTrigger for each card of one element.
class DeployUnitCommandGenerator : public Engine::Component {
public:
    HVElementType ElementType = HVElementType::RedStrength;
    DeployUnitCardType CardType = DeployUnitCardType::MonsterAndTotem;
    HVCamp UnitCamp = HVCamp::Player1;
    bool ShowResponse = false;
    int ResponseTextSize = 40;
    float ResponseShowTime = 1.5f;
    /// Else its first child.
    Engine::Ref<Engine::SceneObject> sampleObject;

    static void Describe(Engine::Type<DeployUnitCommandGenerator>& type);

private:
    void OnCreate() override;
    void AddButton(const HVCardData& card, const std::string& nameTerm);
};

/// A WizardCommandTrigger for each row of the table of test commands.
class TestCommandGenerator : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> sampleObject;

    static void Describe(Engine::Type<TestCommandGenerator>& type);

private:
    void OnCreate() override;
    void AddButtons();
};

}  // namespace Tavro::Gameplay::Halvane
