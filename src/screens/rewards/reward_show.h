#pragma once

#include <deque>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/routine.h"
#include "flow/scenes/additive_scenes.h"
#include "foundation/event.h"
#include "screens/rewards/reward_data.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(LoadType, int32_t, SingleCard, BoosterPack)

/// Opens the scene of a pack or of a single card, and closes the latter again.
class BoosterPackLoadHelper : public Engine::Component {
public:
    void OnLoadEvent(LoadType type);
    void OnSingleCardLoadFinish();
    void OnCloseRewardInfo(const RewardData& reward);

    static void Describe(Engine::Type<BoosterPackLoadHelper>& type);

private:
    void UnloadSingleCard();

    Engine::Ref<Framework::SceneAdditiveHelper> _loadBoosterPack, _loadSingleCard, _unloadSingleCard;
};

/// Where the middle of an object on a canvas is seen, for its currency to fly from.
Engine::Vec2 CenterOnScreen(Engine::SceneObject& object);

/// Shows what a claim has granted, for every screen: the template "rewards/shows".
///     RewardShow::Play({.CurrencyFrom = {CenterOnScreen(row)}, .Card = true}, {this, &Inbox::Remove});
class RewardShow : public Engine::Component {
public:
    /// In this order.
    struct Steps {
        std::vector<Engine::Vec2> CurrencyFrom{};  ///< a place on the screen for each currency that is to fly
        bool Card = false, Pack = false;
    };

    /// After those that were asked for before. Where no scene has the shows, it is done at once.
    static void Play(Steps steps, Foundation::Handler<void()> onDone = nullptr);
    // For scenes.
    void ShowCard() { Play({.Card = true}); }
    void ShowPack() { Play({.Pack = true}); }

    static void Describe(Engine::Type<RewardShow>& type);

private:
    void OnCreate() override;
    Engine::Routine PlayQueue();

    Engine::Ref<BoosterPackLoadHelper> _loader;
    Engine::Ref<Framework::SceneAdditiveHelper> _toCurrency;
    std::deque<std::pair<Steps, Foundation::Handler<void()>>> _queue;
    bool _isPlaying = false, _hasStepEnded = false;
};

}  // namespace Tavro::Gameplay::Halvane
