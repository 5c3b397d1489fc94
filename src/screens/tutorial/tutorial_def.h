#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/canvas/rectangle.h"
#include "engine/core/scene_event.h"
#include "foundation/enum_names.h"
#include "framework/data_depository_center.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

class UITutorialFlow;

TAVRO_ENUM(TutorialType, int32_t, Battle = 0, Lobby = 1)
/// What makes an event of a tutorial flow fire. None fires only when it is called.
TAVRO_ENUM(TutorialCondType, int32_t, None = 0, TimeSecs = 1, Deploy = 2, EntityHP = 3, EntityOut = 4, EntityPosY = 5,
           ClickTopUI = 6, SubProgressEnd = 7, SubProgressPassTo = 8)
TAVRO_ENUM(TutorialActionType, int32_t, None = 0, VexoEvent = 1, Deploy = 2, TimeScale = 3, EnergyBarToTop = 4,
           HighlightHandCard = 5, LimitCardUse = 6, StopDelayAndRepeat = 7, ManaBoost = 8, BattleWillEnd = 9,
           BattleEnd = 10, UITop = 21, UIClickable = 22, LobbyScrollTo = 25, LobbyScrollActive = 26,
           SendQuestProgress = 27, LobbyEnd = 30, SubProgressEnd = 40)

/// The records in which scenes describe the tutorial, and the keys under which it keeps its state.
class UITutorialDef : public Engine::Component {
public:
    using TutorialType = Halvane::TutorialType;
    using CondType = TutorialCondType;
    using ActionType = TutorialActionType;

    /// A card that a scripted battle plays by itself.
    struct DeployEvent {
        float TimeSecs = 0;
        int32_t Camp = 2;
        int32_t CardID = 0;
        int32_t CardLevel = 1;
        Engine::Vec2 DeployPos{0};

        /// One that isn't is ignored.
        bool IsValid() const { return TimeSecs > 0 && (Camp == 1 || Camp == 2) && CardID >= 1 && CardLevel >= 1; }
        static void Describe(Engine::Type<DeployEvent>& type);
    };

    /// A step of the tutorial: a scripted battle, or a guided visit of the lobby.
    struct ProgressEnterEvent {
        int32_t Progress = 1;  ///< its number, from 1
        Halvane::TutorialType TutorialType = Halvane::TutorialType::Battle;
        float StartTimeSecs = 1;  ///< the battle runs at full speed until then
        std::string AIName;       ///< a term, or the name itself
        HVProfession AIProfession = HVProfession::SwordMan;
        std::vector<DeployEvent> DeployEventList;

        static void Describe(Engine::Type<ProgressEnterEvent>& type);
    };
    using Steps = std::vector<ProgressEnterEvent>;

    /// Only the fields that its type reads matter.
    struct FlowAction {
        TutorialActionType ActionType = TutorialActionType::None;
        Engine::SceneEvent<> VexoEventAction;
        Engine::Ref<UITutorialFlow> TutorialFlow;     ///< the flow that StopDelayAndRepeat stops
        Engine::Ref<Engine::Rectangle> TopUIPosRect;  ///< where the target of UITop and UIClickable is looked for
        Engine::Rect LimitRect{};
        Engine::Vec2 LimitPos{0};
        Engine::Vec2 DeployPos{0};
        int32_t DeployCamp = 2;
        int32_t DeployCardID = 0;
        int32_t DeployCardLevel = 1;
        int32_t HandCardIndex = -1;  ///< a negative one clears the highlight
        float TimeScaleTarget = 1;
        float DelayTimeSecs = 0;  ///< counts only with ShowTime
        bool IsEnergyTop = true;
        bool HasLimit = true;
        bool IsRepeat = false;
        bool ShowTime = false;
        bool HasManaBoost = false;
        bool WillEnd = false;
        std::string SceneName, ObjectName;
        bool IsCancel = false;  ///< undoes UITop or UIClickable
        bool LobbyScrollActive = true;
        int32_t LobbyScrollIndex = 0;
        int32_t QuestArg = 0;
        int32_t SubProgress = 0;

        static void Describe(Engine::Type<FlowAction>& type);
    };

    /// A condition, and the actions that run once when it holds.
    struct FlowEvent {
        TutorialCondType CondType = TutorialCondType::None;
        int32_t EntityID = -1;   ///< a negative one is any unit
        int32_t EntityCamp = 0;  ///< 0 is either camp
        int32_t SubProgress = 0;
        float EntityHP = 0;
        float EntityPosY = 0;
        float BattleTimeSecs = 0;
        bool IsAbove = false;  ///< it fires at or above the threshold; else at or below
        bool IsBattle = true;  ///< the time is the battle's; else real time
        bool IsReady = true;   ///< until it has fired
        std::vector<FlowAction> Actions;

        static void Describe(Engine::Type<FlowEvent>& type);
    };

    // In the data store. Of the first only its presence counts.
    static constexpr Core::DataDepositorySystem::DataKey<int32_t> TutorialFromLoginKey{"TutorialFromLogin"};
    static constexpr Core::DataDepositorySystem::DataKey<Steps> TutorialInitDataKey{"TutorialInitData"};
    // In the settings. The last two hold a player's id.
    static constexpr char TutorialFinishKey[] = "TutorialFinish";
    static constexpr char TutorialSkipKey[] = "TutorialSkip";
    static constexpr char TutorialLastPlayerIDKey[] = "TutorialLastPlayerID";

    static void Describe(Engine::Type<UITutorialDef>&) {}
};

/// The one number in which the server keeps how far a player is: 13 is step 2 at its sub-step 3.
namespace TutorialProgress {

inline constexpr int32_t Finished = 999;

constexpr int32_t CompletedSteps(int32_t stored) { return stored / 10; }
constexpr int32_t SubStep(int32_t stored) { return stored % 10; }
constexpr int32_t At(int32_t step, int32_t subStep) { return (step - 1) * 10 + subStep; }
constexpr int32_t After(int32_t step) { return step * 10; }

/// That of the player's record; 0 without one.
int32_t Stored();
/// Sends it to the server, unless it is the stored one. Tells whether it did.
bool Report(int32_t progress);

}  // namespace TutorialProgress

}  // namespace Tavro::Gameplay::Halvane
