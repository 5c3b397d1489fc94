#pragma once

#include <map>

#include "engine/core/component.h"
#include "foundation/event.h"
#include "records/battle_enums.h"
#include "records/player_records.h"

namespace Tavro::Gameplay::AttributeData {
struct ScenarioAttrData;
}

namespace Tavro::Gameplay::Halvane {

/// How far the player is in the story, and what the player has picked on its screens.
class ScenarioSystem : public Foundation::Tracked {
public:
    ScenarioSystem();
    static ScenarioSystem& Instance();
    static void Init() { Instance(); }

    int32_t ProgressMain() const { return _infoData.ProgressMain; }
    int32_t ProgressSub() const { return _infoData.ProgressSub; }
    int32_t ProgressState() const { return _infoData.ProgressState; }
    /// The picked section is the newest one reached.
    bool IsSelectingLatest() const { return ProgressMain() == SelectedChapter && ProgressSub() == SelectedSection; }

    void SendPassScenario();
    /// The next answer goes to all who have asked until then.
    void SendGetReward(Foundation::Handler<void(HVMiscDataAck)> callback);

    std::map<int32_t, HVProfession> ChapterProfessionTable;
    HVProfession CharProfession{};
    int32_t SelectedChapter = 0;
    int32_t SelectedSection = 0;
    /// The picked section's row of the story table.
    const AttributeData::ScenarioAttrData* CacheScenarioAttr = nullptr;

    Foundation::Event<> OnStateChanged;
    Foundation::Event<> OnNewChapterUnlocked;

private:
    void ForgetPlayer();
    void OnMiscInitHandler();
    void UpdateState(const HVScenarioInfoData& state);
    void OnGetRewardResp(HVMiscDataAck ack);

    HVScenarioInfoData _infoData;
    Foundation::Event<HVMiscDataAck> _callback;
};

/// A chapter is fought with a deck of its own. The one that was selected before the story is selected again once the
/// player is back in the lobby, also when the program ended in between.
void KeepSelectedDeck();
void SelectKeptDeck();

/// Tells the game flow that the player is in the story mode, until the player leaves it or has to sign in anew.
class ScenarioStateSwitcher : public Engine::Component {
public:
    void EnterScenario();
    void LeaveScenario();
    static void Describe(Engine::Type<ScenarioStateSwitcher>& type);
};

}  // namespace Tavro::Gameplay::Halvane
