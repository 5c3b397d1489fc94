#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/scroll_view.h"
#include "screens/deck_choice/deck_showcase.h"
#include "services/agents/match_search.h"

namespace Tavro::Framework {
class AudioEventEmitter;
}

namespace Tavro::Gameplay::Halvane {

class UIMessageHelper;
class UIStickyScrollView;

/// Deck choice and matchmaking: the decks go round in a carousel, and a free or ranked match is asked for with the one
/// on show. The battle itself begins when the server has found an opponent.
class UIChooseDeckHelper : public DeckShowcase {
public:
    /// Whenever the search is given up, by whomever.
    Engine::SceneEvent<> OnCancalMatchEvent;

    void Start() override;

    // While an answer is awaited, the last of these counts and is sent after it. The dialog of a refusal presses the
    // opposite button, which puts the screen back and has nothing to send.
    void GoMatchBattle();
    void GoMatchRankBattle();
    void CancelMatchBattle();

    void OnClickDeckForward() { Turn(/*isForward=*/true); }
    void OnClickDeckBackward() { Turn(/*isForward=*/false); }

    void SetARMode(bool isOn) { TriggerARMode(isOn); }
    static void TriggerARMode(bool isOn);

    static void Describe(Engine::Type<UIChooseDeckHelper>& type);

private:
    void OnLateUpdate() override;

    void ShowCards(const HVDeckInfoData& deck) override;
    void ShowDecks() override;
    /// The template of the groups, then those of the deck before, the selected one and the next. Null without them.
    Engine::SceneObject* Carousel() const;
    static int Neighbour(int index, bool isForward);
    void LoadDecks();
    /// One a frame, as thirty cards at once would hold up the page.
    Engine::Routine ShowDeckByDeck();
    void Turn(bool isForward);
    void OnIndexChangeStart(int index, std::optional<bool> isForward);
    void OnIndexChangeEnd(int index, std::optional<bool> isForward);
    void SetDraggable(bool draggable);
    void UpdateDeckTabs(int index);

    void SetWanted(MatchKind kind, void (UIChooseDeckHelper::*onAnswer)(HVMatchAck));
    void EndWaiting();
    void ShowRefusal(HVMatchAck ack, const Engine::Ref<Engine::Button>& wayBack);
    void OnRespMatch(HVMatchAck ack);
    void OnRespCancalMatch(HVMatchAck ack);
    void OnEventBattleCanceled(HVMatchAck ack);

    Engine::Ref<Framework::AudioEventEmitter> _slideAudioEmitter;
    Engine::Ref<Engine::ScrollView> _deckScrollRect;
    Engine::Ref<Engine::Button> _matchButton, _cancelMatchButton, _forwardButton, _backwardButton;
    Engine::Ref<Engine::CanvasImage> _selectedTab, _deselectedTab;  // the dots' templates, first below their parent
    Engine::Ref<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;

    Engine::Ref<UIStickyScrollView> _stickyScroll;
    bool _hasCarousel = false;
    bool _isMoving = false;
    bool _hasMatch = false;  // it hears when the server gives up
};

}  // namespace Tavro::Gameplay::Halvane
