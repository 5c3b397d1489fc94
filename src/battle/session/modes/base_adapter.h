#pragma once

#include <optional>

#include "battle/session/hand/hand_views.h"
#include "engine/core/math.h"
#include "engine/core/routine.h"
#include "records/battle_records.h"
#include "services/agents/match_agent.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// What a battle did to the player's rank score and Orb.
struct GameplayResultInfo {
    int32_t FromRankScore = 0, ToRankScore = 0;
    int64_t FromOrb = 0, ToOrb = 0;

    bool CheckDiffValue() const { return FromRankScore != ToRankScore || FromOrb != ToOrb; }
};

/// The cells that each camp holds, and all that there are.
struct GridShares {
    int32_t GridP1 = 0, GridP2 = 0, Total = 0;
};

/// The player's cards after a play that reordered them.
struct RefreshedDeck {
    CardList Cards;  ///< all, the hand first
    CardList HandCards;
    CardList DrawnCards;
};

/// The battle as its scene sees it. Views never ask which mode runs: they ask the Instance, which answers for its mode.
class BaseAdapter : public Foundation::Tracked {
public:
    virtual ~BaseAdapter() = default;
    /// The adapter of the battle agent's mode.
    static BaseAdapter& Instance();

    /// Binds the loaded scenes to the battle and starts it as the mode has it.
    Engine::Routine Init();
    void Release();
    /// From the end of Init until Release.
    bool IsReady() const { return _isReady; }

    /// Whether the player sees the battle from that camp's side.
    virtual bool CheckOwnSide(HVCamp camp) const = 0;
    Engine::Colour GetCampColor(HVCamp camp) const;
    GridShares GetGridPercent() const;
    /// The winner holds every cell.
    bool CheckPerfectWin() const;
    /// None when the battle didn't count for the rank.
    virtual std::optional<GameplayResultInfo> GetGameplayResultInfo() const { return std::nullopt; }

    /// A card reached the field, or was refused by it.
    virtual void DisplayCard(const HVDeployInfoData& command);
    virtual void PlayEmoticon(HVCamp camp, int32_t emojiId);
    /// Puts the cards into the order of the player's status; empty where there is no hand.
    virtual RefreshedDeck RefreshDeck() { return {}; }

    /// Set by the spell marker: the uid of the unit that it aims at, or 0.
    Foundation::Handler<int32_t()> GetSingleSkillTarget;
    /// Each deploy marker adds where it stands; for other types of unit than its own it answers zero.
    Foundation::HandlerList<Engine::Vec3(HVUnitType)> GetMarkerPosition;
    /// The whole energy that the player's bar shows has changed.
    Foundation::Event<int32_t> OnEnergyChange;

protected:
    /// The mode's own set-up, before the battle is started, and its undoing.
    virtual void StartGameSetting() {}
    virtual void EndGameSetting() {}
    /// The loop starts; the battle has its result.
    virtual void StartGame() {}
    virtual void ResultGame() {}

    /// Subscribes until Release.
    template <class Event, class Call>
    void Follow(Event& event, Call call) {
        event.Add(&*_binding, std::move(call));
    }

private:
    struct Binding : Foundation::Tracked {};

    void RegistBattleAgentEvent();

    std::optional<Binding> _binding;
    bool _isReady = false;
};

/// Of a battle that the player only watches. It is seen from the player's camp if they fought in it, else from camp 1.
class WatchingAdapter : public BaseAdapter {
public:
    bool CheckOwnSide(HVCamp camp) const override;

protected:
    explicit WatchingAdapter(std::string_view name) : _name(name) {}

private:
    const std::string_view _name;
};

class ObserverAdapter final : public WatchingAdapter {
public:
    ObserverAdapter() : WatchingAdapter("ObserverAdapter") {}
};

class ReplayAdapter final : public WatchingAdapter {
public:
    ReplayAdapter() : WatchingAdapter("ReplayAdapter") {}
};

/// Each mode has one adapter, for all its battles.
struct AdapterPool {
    /// Null for what is no mode.
    static BaseAdapter* Get(GameplayMode mode);
    static std::unique_ptr<BaseAdapter> Create(GameplayMode mode);
};

}  // namespace Tavro::Gameplay::Halvane
