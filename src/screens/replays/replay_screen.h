#pragma once

#include <memory>

#include "battle/screens/cards/ui_card_unit.h"
#include "screens/replays/observing.h"
#include "screens/replays/replay_summary.h"
#include "ui/lists/list_binder.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

class ListWait;

/// One fighter of a replay, in a row or on the info panel; each has only some of the widgets.
class UIReplaySide : public Engine::Component {
public:
    void Show(const std::optional<ReplayFighter>& fighter, int32_t winnerCamp);

    static void Describe(Engine::Type<UIReplaySide>& type);

private:
    Engine::Ref<Engine::Text> Score, PlayerName;
    Engine::Ref<Engine::CanvasImage> Char, Line, DeckBackGround;
    Engine::Ref<Engine::SceneObject> Win;
    Engine::Ref<UICardGroup> ListCards;
};

/// A battle in a list of replays.
class UIReplayUnit : public UIUnit {
public:
    /// The servers know no sharing, so nobody hears the last two.
    Engine::Event<UIReplayUnit*> OnReplayClick, OnShareFriendClick, OnShareGuildClick;

    void RefreshUI(const HVReplayMetaInfoData& replay);
    void ReplayClick() { OnReplayClick(this); }
    void ShareFriendClick() { OnShareFriendClick(this); }
    void ShareGuildClick() { OnShareGuildClick(this); }

    static void Describe(Engine::Type<UIReplayUnit>& type);

private:
    void OnCreate() override { LockWhileBattleIsDue(_replayButton); }
    void OnLateUpdate() override;
    void RefreshTime();

    Engine::Ref<UIReplaySide> _left, _right;
    Engine::Ref<Engine::SceneObject> _rankBattle, _simulationBattle, _vs, _draw, _operateButtonGroup,
        _invalidNoticeGroup;
    Engine::Ref<Engine::Button> _replayButton;
    Engine::Ref<Engine::Text> _battleTime;
    Foundation::DateTime _createTime, _nextRefresh;
};

class UIReplayGroup : public UIGroup<UIReplayUnit> {
public:
    Engine::Event<const HVReplayMetaInfoData&> OnClickUnit;
    Engine::Ref<ListWait> Wait;

    void Init();
    void SetReplayList(const HVReplayAgent::Replays& replays);

    static void Describe(Engine::Type<UIReplayGroup>& type);

private:
    void OnClickReplay(UIReplayUnit* unit);

    Engine::Ref<Engine::SceneObject> _noDataText;
    ListBinder<UIReplayUnit, HVReplayMetaInfoData> _replays;
};

/// Both decks of one replay, and the button that starts it.
class UIReplayInfoHelper : public UIHelper {
public:
    void SetReplay(const HVReplayMetaInfoData& replay);
    void OnClickReplay();
    void OnClickShare() {}

    static void Describe(Engine::Type<UIReplayInfoHelper>& type);

private:
    void OnCreate() override { LockWhileBattleIsDue(_replayButton); }
    void OnDisable() override { _replayID = 0; }

    Engine::Ref<UIReplaySide> _top, _bottom;
    Engine::Ref<Engine::Button> _replayButton;
    int64_t _replayID = 0;
};

/// The player's own replays and the recommended ones.
class UIReplayHelper : public UIHelper {
public:
    void Start() override;
    void LoadLists();
    void SetInfo(const HVReplayMetaInfoData& replay);
    /// For the replay that starts next.
    void SetARMode(bool isAR) { TriggerARMode(isAR); }
    static void TriggerARMode(bool isAR);

    static void Describe(Engine::Type<UIReplayHelper>& type);

private:
    void RefreshReplayList();
    void RefreshTopReplayList();

    Engine::Ref<UIReplayGroup> _replayGroup, _topReplayGroup;
    Engine::Ref<UIReplayInfoHelper> _replayInfoUI;
};

}  // namespace Tavro::Gameplay::Halvane
