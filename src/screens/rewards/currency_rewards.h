#pragma once

#include <map>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/scene_event.h"
#include "engine/input/input.h"
#include "records/currency.h"
#include "records/player_records.h"
#include "ui/lists/view_pool.h"

namespace Tavro::Engine {

class SceneObject;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// A currency that has risen, with its new total.
struct CurrencyRewardData {
    HVCurrencyType Type{};
    int64_t Amount = 0;
};

/// Collects what the next currency show flies: the currencies that rose, and the places on the screen they start from.
class CurrencyRewardDataHelper : public Engine::Component {
public:
    static const std::vector<CurrencyRewardData>& Rewards();
    static const std::vector<Engine::Vec2>& FlyFormScreenPos();
    static void ResetData();

    static void Describe(Engine::Type<CurrencyRewardDataHelper>&) {}

private:
    void OnStart() override;
    void OnDestroy() override;
    void RememberAmounts();
    void OnCurrency(const HVCurrencyInfoData& change);

    std::map<HVCurrencyType, int64_t> _amounts;
};

/// Flies the collected currencies to their counters in the title bar, as soon as its scene is open.
class UICurrencyRewardHelper : public Engine::Component {
public:
    void Play();
    void PlayEnd();

    static void Describe(Engine::Type<UICurrencyRewardHelper>& type);

private:
    struct Lane {
        Engine::Ref<Engine::SceneObject> Target;
        ObjectPool<Engine::SceneObject> Pool;
    };

    void OnStart() override;
    void OnUpdate() override;
    Lane* LaneOf(HVCurrencyType currency);

    Engine::Ref<Engine::SceneObject> _orbTemplate, _diamondTemplate, _moneyTemplate;
    Engine::Ref<Engine::SceneObject> _orbTarget, _diamondTarget, _moneyTarget;
    Engine::SceneEvent<> _onPlayEnd;
    int64_t _playDuration = 1500;  // milliseconds
    bool _isDebug = false;         // flies one of each, again at a key, and never ends
    Engine::Key _debugKey = Engine::Key::G;

    std::map<HVCurrencyType, Lane> _lanes;
};

}  // namespace Tavro::Gameplay::Halvane
