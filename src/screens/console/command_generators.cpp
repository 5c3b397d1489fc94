/*
 * Fills a console panel with buttons cloned from a template, each carrying a trigger with its
 * command. The deploy generator reads the spell or the monster table at once, while the test
 * generator waits for its table to load. Both end up with the template hidden and the copies shown
 * under their own object.
 */
#include "screens/console/command_generators.h"

#include "engine/canvas/text.h"
#include "engine/text/localisation.h"
#include "screens/console/command_triggers.h"
#include "tables/activity_rows.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// The template must carry a Trigger component, since a reference to it is returned. A missing
// label is tolerated, and the button then keeps its text.
template <class Trigger>
Trigger& MakeCommandButton(const Engine::SceneObject& sample, Engine::SceneObject& parent, const std::string& label) {
    Engine::SceneObject& button = *sample.Clone(&parent);
    button.SetLocalScale(Engine::Vec3(1));
    // TestCommandGenerator hides the template before it makes any copy, so each copy is switched
    // on explicitly.
    button.SetActive(true);
    if (auto* text = button.Child(1) ? button.Child(1)->Get<Engine::Text>() : nullptr) text->SetContent(label);
    return *Engine::Ref<Trigger>(button.Get<Trigger>());
}

}  // namespace

void DeployUnitCommandGenerator::OnCreate() {
    // Read before any button is added, while the first child is still the template. Without one,
    // nothing is made.
    if (!sampleObject) sampleObject = Object().Child(0);
    if (!sampleObject) return;
    if (const auto* spells = AttributeData::SpellSoParser::Instance();
        spells && CardType == DeployUnitCardType::Spell) {
        for (const auto& row : spells->Data())
            AddButton(HVSpellCardClientData(row), row.Name);
    }
    if (const auto* units = AttributeData::MonsterCardSoParser::Instance();
        units && CardType == DeployUnitCardType::MonsterAndTotem) {
        for (const auto& row : units->Data())
            AddButton(HVMonsterCardClientData(row), row.Name);
    }
    sampleObject->SetActive(false);
}

void DeployUnitCommandGenerator::AddButton(const HVCardData& card, const std::string& nameTerm) {
    // The tables are filtered row by row, and taking level 1 alone keeps the other levels of a
    // card from getting buttons too.
    if (!card.IsShowData || card.ElementType != ElementType || card.Level != 1) return;
    const std::string* name = Engine::Localisation::Current().Find(nameTerm);
    // Cuts the name at the first full-width hyphen, so "Wolf－Red" becomes "Wolf"; without one the
    // whole name stays. The search starts at byte 1, so a hyphen at the very start can't leave the
    // label empty.
    const std::string label = name ? name->substr(0, name->find("－", 1)) : "N/A";
    auto& trigger = MakeCommandButton<DeployUnitCommandTrigger>(*sampleObject, Object(), label);
    trigger.ShowResponse = ShowResponse;
    trigger.ResponseTextSize = ResponseTextSize;
    trigger.ResponseShowTime = ResponseShowTime;
    trigger.UnitCamp = UnitCamp;
    trigger.UnitID = card.Id;
    trigger.UnitLv = 1;
    // Comes after the fields, because the command is text made from their values at this moment; a
    // later change needs another call.
    trigger.RebuildCommand();
}

void DeployUnitCommandGenerator::Describe(Engine::Type<DeployUnitCommandGenerator>& type) {
    using Self = DeployUnitCommandGenerator;
    type.Fields(TAVRO_MEMBERS(Self, ElementType, CardType, UnitCamp, ShowResponse, ResponseTextSize, ResponseShowTime,
                              sampleObject));
}

void TestCommandGenerator::OnCreate() {
    if (!sampleObject) return;
    sampleObject->SetActive(false);
    // The table may arrive when this component has already gone, so the callback holds a Ref and
    // tests it before use.
    AttributeData::TestCommandSoParser::LoadSO([self = Engine::Ref<TestCommandGenerator>(this)] {
        if (self) self->AddButtons();
    });
}

void TestCommandGenerator::AddButtons() {
    const auto* table = AttributeData::TestCommandSoParser::Instance();
    if (!table) return;
    // The trigger takes a list of commands; each row gives a list of one.
    for (const auto& row : table->Data())
        MakeCommandButton<WizardCommandTrigger>(*sampleObject, Object(), row.Name).Command = {row.Command};
}

void TestCommandGenerator::Describe(Engine::Type<TestCommandGenerator>& type) {
    type.Fields(TAVRO_MEMBERS(TestCommandGenerator, sampleObject));
}

}  // namespace Tavro::Gameplay::Halvane
