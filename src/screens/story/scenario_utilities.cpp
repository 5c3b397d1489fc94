/*
 * Turns a profession into the localisation terms, figure and element icons that the story's
 * screens share, taking the picked or the newest chapter's profession from ScenarioSystem where
 * none is passed in.
 */
#include "screens/story/scenario_utilities.h"

#include "services/story/scenario_system.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"

namespace Tavro::Gameplay::Halvane {

namespace {

std::string ProfessionTerm(HVProfession profession) { return Foundation::Format("HV2/Story/{0}", profession); }

}  // namespace

std::string UIScenarioUtilities::SelectedProfessionTerm() {
    return ProfessionTerm(ScenarioSystem::Instance().CharProfession);
}

std::string UIScenarioUtilities::ProgressProfessionTerm() {
    const auto& story = ScenarioSystem::Instance();
    // The chapter list fills this table from its buttons. It is searched with find because reading
    // by index would add an entry.
    const auto chapter = story.ChapterProfessionTable.find(story.ProgressMain());
    // A chapter that isn't in the table falls back to the value-initialised profession, so a term
    // always comes out.
    return ProfessionTerm(chapter != story.ChapterProfessionTable.end() ? chapter->second : HVProfession());
}

std::string UIScenarioUtilities::CharacterTerm(HVProfession profession, std::string_view part) {
    // The number is padded to two digits: profession 1 with "Name" gives
    // "HV2/Character/100000001/Name".
    return Foundation::Format("HV2/Character/1000000{0:00}/{1}", static_cast<int32_t>(profession), part);
}

void UIScenarioUtilities::SetFigure(Image image, HVProfession profession) {
    const auto* look = GameSystemConfig::Instance().GetProfessionElement(profession);
    Core::UI::SetPicture(image, look ? look->HalfImage + "_DeckEditor" : "", SpriteSystem::SpriteType::Character);
}

void UIScenarioUtilities::SetElementIcons(Image first, Image second, HVProfession profession) {
    Core::UI::SetProfessionPictures(static_cast<int>(profession), nullptr, first, second);
}

}  // namespace Tavro::Gameplay::Halvane
