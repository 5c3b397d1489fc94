#pragma once

#include <deque>
#include <vector>

#include "engine/canvas/layout_group.h"
#include "engine/core/component.h"
#include "records/quest_records.h"
#include "screens/quests/quest_slot.h"
#include "services/agents/quest_agent.h"
#include "ui/dialog/ui_pop_up_two_btn.h"

namespace Tavro::Engine {

class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

class ListWait;

/// The player's quests, and an empty slot that counts down to the next. It lives with the lobby, also while its page is
/// closed: it keeps the red dot and the reminder of full slots.
class UIQuestList : public Engine::Component {
public:
    /// Of the upper edge of the slot at that index.
    float GetPosY(size_t index) const;

    static void Describe(Engine::Type<UIQuestList>& type);

private:
    using Slot = Engine::Ref<UIQuestListItem>;
    using Quest = HVQuestAgent::Quest;

    void OnStart() override;
    void ReadParameters();
    void LoadQuests();
    void OnQuestList();
    void Build();
    Slot TakeSlot(const Quest& quest);
    Slot SlotOf(int32_t questId) const;
    void AddEmptySlot();
    void AddQuest(const Quest& quest);
    void RenewNext();
    void RemoveQuest(int32_t questId);
    void ResizeContent();

    void Claim(int32_t questId);
    void OnClaimAnswer(HVQuestAck ack, int32_t questId);
    /// One reward is shown at a time, and no other quest looks as if it could be claimed meanwhile.
    void CountShows(int change);
    void FlyOut(int32_t questId);
    void AskToChange(int32_t questId);
    void TellWhenToChange();
    void OnChanged(int32_t oldId, const Quest& quest);
    void AskToBuy();

    void InformRedDot() const;
    /// With full slots only after a quest was added.
    void ScheduleReminder(bool hasAdded);

    Engine::Ref<Engine::VerticalLayout> _content;  // switched off: it only tells insets and gap
    Engine::Ref<UIPopUpTwoBtn> _changeQuestConfirm, _buyDiamondConfirm, _buyQuestConfirm;
    Engine::Ref<Engine::SceneObject> _changeQuestCdConfirm;
    Engine::Ref<Engine::Text> _questPriceText, _changeQuestCdHours, _changeQuestCdMinutes;
    Engine::Ref<ListWait> _wait;
    float _fadeOutTime = 0.5f, _shiftTime = 0.5f, _appearTime = 0.5f;

    std::vector<Slot> _questList, _questPool;
    std::deque<Quest> _arriving;  // the first is taking the empty slot
    float _itemHeight = 0;
    int64_t _questPrice = 0;
    int32_t _questMax = 6, _questNotiDelayMin = 180;
    int32_t _changeQuestId = 0;
    int _showingReward = 0;  // granted claims whose slots have not left yet
    bool _isBuilt = false;
};

}  // namespace Tavro::Gameplay::Halvane
