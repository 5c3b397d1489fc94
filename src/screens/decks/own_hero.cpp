/*
 * Shows the character icon for the profession of the deck in use, at the start and after the
 * agent's deck events.
 */
#include "screens/decks/own_hero.h"

#include "engine/canvas/canvas_image.h"
#include "services/agents/card_agent.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"

namespace Tavro::Gameplay::Halvane {

void UIOwnHero::OnStart() {
    HVCardAgent::Instance().OnSelectDeckEvent.Add(this, &UIOwnHero::Show);
    // The deck in use can change its contents without another being selected, so both events are
    // needed.
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, &UIOwnHero::Show);
    Show();
}

void UIOwnHero::Show() {
    const auto& cards = HVCardAgent::Instance();
    const HVDeckInfoData* deck = cards.FindDeck(cards.SelectedDeckID());
    const auto* hero =
        deck ? GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(deck->Profession)) : nullptr;
    // Without a deck or a matching element, the last picture stays.
    if (hero)
        Core::UI::SetPicture(Object().Get<Engine::CanvasImage>(), hero->CharacterIcon,
                             SpriteSystem::SpriteType::Character);
}

}  // namespace Tavro::Gameplay::Halvane
