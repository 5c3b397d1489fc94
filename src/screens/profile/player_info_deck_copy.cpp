#include <algorithm>

#include "battle/screens/cards/ui_card.h"
#include "framework/load_ui_scene_helper.h"
#include "screens/decks/copy_deck.h"
#include "screens/profile/player_info.h"
#include "services/agents/card_agent.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

void UIPlayerInfoHelper::CopyDeck() {
    if (!_otherPlayerInfo || !_otherPlayerInfo->Deck) return;
    std::vector<int32_t> pool;
    for (const Card& card : HVCardAgent::Instance().GetBattleCards(_otherPlayerInfo->Deck->Profession))
        pool.push_back(card->ID);
    if (pool.empty()) return;
    _copyDeckInfo = DeckCopy::Of(*_otherPlayerInfo->Deck, std::move(pool));
    _copyDeckInfo->LackCardIndexes.empty() ? OpenCopyDeckUI() : ShowLackCards();
}

void UIPlayerInfoHelper::ShowLackCards() {
    if (!_cardLessPopUp) return;
    std::vector<Card> lacking;
    const std::vector<Card>& shown = _usingCards.Items();
    for (const size_t place : _copyDeckInfo->LackCardIndexes) {
        const auto card =
            std::ranges::find(shown, _copyDeckInfo->Deck.CardList[place], [](const Card& one) { return one->ID; });
        if (card != shown.end()) lacking.push_back(*card);
    }
    _cardLessPopUp->SetActive(true);
    if (_lackCardGroup)
        _lackCards.Bind(*_lackCardGroup, [](UICardUnit& unit, const Card& card) { UICard::Of(unit).Show(card); });
    _lackCards.Show(std::move(lacking));
}

void UIPlayerInfoHelper::ConfirmCopyWithLackCardHandler() {
    if (!_copyDeckInfo) return;
    const size_t filled = _copyDeckInfo->FillGaps(), gaps = _copyDeckInfo->LackCardIndexes.size();
    if (filled < gaps)
        Framework::DebugLogger::LogError(
            "[UIPlayerInfoHelper.ConfirmCopyWithLackCardHandler] Run out of cards: {0} / {1}", filled + 1, gaps);
    OpenCopyDeckUI();
}

void UIPlayerInfoHelper::OpenCopyDeckUI() {
    if (_copyDeckUI.empty()) return;
    Core::LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<UICopyDeckHelper>(
        _copyDeckUI, [deck = _copyDeckInfo->Deck](UICopyDeckHelper* screen) { screen->SetCopyDeckInfo(&deck); });
}

}  // namespace Tavro::Gameplay::Halvane
