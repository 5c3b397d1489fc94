#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/math.h"
#include "foundation/event.h"
#include "foundation/message_manager.h"

// What the messages carry, by name alone: the rooms that these belong to define them.
namespace Tavro::Engine {
class Canvas;
class CanvasGroup;
class SceneObject;
struct PointerEvent;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {
class BattleCard;
class EntityUnit;
class ICard;
class UIBoosterPack;
class UIInputEventHelper;
enum class ClickResult : int32_t;
enum class HVCamp : uint8_t;
enum class HVCurrencyType : int32_t;
struct HVCardInfoDataWithExtraOrb;
struct HVCardPackRewardInfoData;
struct HVDeployInfoData;
struct RewardData;
struct ShakeSettings;
}  // namespace Tavro::Gameplay::Halvane

namespace Tavro::Gameplay::MessageSystem {

/// Something that a phase of the game waits for.
class ICheckReady {
public:
    virtual ~ICheckReady() = default;
    virtual bool IsReady() const = 0;
};

/// What a phase message carries: listeners call it to have the phase wait for them.
using ReadyCollector = Foundation::Handler<void(ICheckReady*)>;

/// The messages of the game and what they carry. Most are sent where something happens and heard by views that don't
/// know the sender.
namespace MessageCmd {

using namespace Halvane;
using Engine::Canvas;
using Engine::CanvasGroup;
using Engine::SceneObject;
using Engine::Vec2;
using Engine::Vec3;
using Pointer = std::shared_ptr<Engine::PointerEvent>;

// The phases of a battle. Whoever takes part joins the collector with an ICheckReady.
inline constexpr Message<ReadyCollector> OpeningScenario{"OpeningScenario"};
inline constexpr Message<ReadyCollector> EndingScenario{"EndingScenario"};
inline constexpr Message<ReadyCollector> PreBattleOpening{"PreBattleOpening"};
inline constexpr Message<ReadyCollector> OnBattleOpening{"OnBattleOpening"};
inline constexpr Message<ReadyCollector> PostBattleOpening{"PostBattleOpening"};
inline constexpr Message<ReadyCollector> PreBattleFighting{"PreBattleFighting"};
inline constexpr Message<ReadyCollector> OnBattleFighting{"OnBattleFighting"};
inline constexpr Message<ReadyCollector> PostBattleFighting{"PostBattleFighting"};
inline constexpr Message<ReadyCollector> PreBattleEnding{"PreBattleEnding"};
inline constexpr Message<ReadyCollector> OnBattleEnding{"OnBattleEnding"};
inline constexpr Message<ReadyCollector> PostBattleEnding{"PostBattleEnding"};

// Seconds.
inline constexpr Message<float> BrocastRemainTime{"BrocastRemainTime"};
inline constexpr Message<float> SetTimeScale{"SetTimeScale"};

// What the player does with draggable and clickable things.
inline constexpr Message<Pointer> BeginDrag{"BeginDrag"};
inline constexpr Message<Pointer> Dragging{"Dragging"};
inline constexpr Message<Pointer> EndDrag{"EndDrag"};
inline constexpr Message<Pointer> PointerDown{"PointerDown"};
inline constexpr Message<> PointerUp{"PointerUp"};
inline constexpr Message<Pointer> ClickObj{"ClickObj"};

// The hand. A clicked card travels as its id and level.
inline constexpr Message<int, int> OnClickHandCard{"OnClickHandCard"};
inline constexpr Message<Pointer, ICard*> CardBeginDrag{"CardBeginDrag"};
inline constexpr Message<Pointer, bool> CardDragging{"CardDragging"};
inline constexpr Message<Pointer, ClickResult> CardEndDrag{"CardEndDrag"};
inline constexpr Message<ICard*, Vec3> UseCard{"UseCard"};
inline constexpr Message<HVDeployInfoData> DisplayCard{"DisplayCard"};

// Units, their markers and the field.
inline constexpr Message<EntityUnit*> SpawnUnitModel{"SpawnUnitModel"};
inline constexpr Message<EntityUnit*> DespawnUnitModel{"DespawnUnitModel"};
inline constexpr Message<> ShowCourtMask{"ShowCourtMask"};
inline constexpr Message<std::string, int, SceneObject*> OpenUnitMarker{"OpenUnitMarker"};
inline constexpr Message<> CloseUnitMarker{"CloseUnitMarker"};
inline constexpr Message<> ShowUnitMarker{"ShowUnitMarker"};
inline constexpr Message<> HideUnitMarker{"HideUnitMarker"};
inline constexpr Message<float> SetNameOffset{"SetNameOffset"};
inline constexpr Message<> RefreshFieldColor{"RefreshFieldColor"};
inline constexpr Message<> RecoverFieldColor{"RecoverFieldColor"};
inline constexpr Message<HVCamp, int> PlayEmoticon{"PlayEmoticon"};
inline constexpr Message<> BadConnection{"BadConnection"};
inline constexpr Message<ShakeSettings> ShakeCamera{"ShakeCamera"};

// The lobby and its scrolling pages; a number is the index of a page or a menu.
inline constexpr Message<Canvas*> RegisterStroyCanvas{"RegisterStroyCanvas"};
inline constexpr Message<int, Canvas*> RegisterLobbyCanvas{"RegisterLobbyCanvas"};
inline constexpr Message<int, Canvas*> UnregisterLobbyCanvas{"UnregisterLobbyCanvas"};
inline constexpr Message<CanvasGroup*> RegisterResourceCanvas{"RegisterResourceCanvas"};
inline constexpr Message<CanvasGroup*> UnregisterResourceCanvas{"UnregisterResourceCanvas"};
inline constexpr Message<bool> SetLobbyScrollActive{"SetLobbyScrollActive"};
inline constexpr Message<int> LobbyAutoScroll{"LobbyAutoScroll"};
inline constexpr Message<int> InitLobbyMenu{"InitLobbyMenu"};
inline constexpr Message<int> OnClickLobbyMenu{"OnClickLobbyMenu"};
inline constexpr Message<int> OnLobbyScrollChanged{"OnLobbyScrollChanged"};
inline constexpr Message<bool> SetBoundaryActive{"SetBoundaryActive"};
inline constexpr Message<Canvas*> OnLoadingSceneStart{"OnLoadingSceneStart"};

// Set while another player's cards are shown.
inline constexpr MessageFlag IsOtherPlayerInfo{"IsOtherPlayerInfo"};

// Packs, rewards and currencies.
inline constexpr Message<> BoosterPackOpen{"BoosterPackOpen"};
inline constexpr Message<> BoosterPackClose{"BoosterPackClose"};
inline constexpr Message<ReadyCollector> BoosterPackRevealReward{"BoosterPackRevealReward"};
inline constexpr Message<ReadyCollector> BoosterPackRewardList{"BoosterPackRewardList"};
inline constexpr Message<ReadyCollector> BoosterPackHeadIconList{"BoosterPackHeadIconList"};
inline constexpr Message<HVCardPackRewardInfoData, HVCardInfoDataWithExtraOrb> TempBoosterPackAddReward{
    "BoosterPackAddReward"};
inline constexpr Message<HVCurrencyType> TitleResourceAnim{"TitleResourceAnim"};
inline constexpr Message<Vec2> PlayRewardCurrency{"PlayRewardCurrency"};
inline constexpr Message<> FinishRewardCurrency{"FinishRewardCurrency"};
inline constexpr Message<RewardData> OpenRewardInfo{"OpenRewardInfo"};
inline constexpr Message<RewardData> CloseRewardInfo{"CloseRewardInfo"};
inline constexpr Message<ReadyCollector, BattleCard*> PlayCardLevelUp{"PlayCardLevelUp"};
inline constexpr Message<> ActivateWaitingUI{"ActivateWaitingUI"};
inline constexpr Message<> InactivateWaitingUI{"InactivateWaitingUI"};
inline constexpr Message<UIBoosterPack*> Lobby_Ready{"Lobby_Ready"};
inline constexpr Message<UIBoosterPack*> Ready_Lobby{"Ready_Lobby"};

// The tutorial's hints. A limit without a position lifts it.
inline constexpr Message<Vec2, int> OpenDragHandCard{"OpenDragHandCard"};
inline constexpr Message<> CloseDragHandCard{"CloseDragHandCard"};
inline constexpr Message<std::optional<Vec2>> LimitDeployPosition{"LimitDeployPosition"};
inline constexpr Message<std::string, bool, int> UIToTopCanvas{"UIToTopCanvas"};

// A term of the localisation.
inline constexpr Message<std::string> SystemMsg{"SystemMsg"};

inline constexpr Message<> UIToDiamondShop{"UIToDiamondShop"};

// The back key. It is ignored while the flag is set.
inline constexpr Message<UIInputEventHelper*> EscapeButtonOpen{"EscapeButtonOpen"};
inline constexpr Message<UIInputEventHelper*, float> EscapeButtonClose{"EscapeButtonClose"};
inline constexpr MessageFlag EscapeButtonInactive{"EscapeButtonInactive"};

}  // namespace MessageCmd
}  // namespace Tavro::Gameplay::MessageSystem
