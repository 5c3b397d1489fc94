#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/math.h"
#include "engine/core/routine.h"
#include "foundation/event.h"
#include "framework/data_depository_center.h"

// What the hand's model needs of the battle's screen.
namespace Tavro::Gameplay::Halvane {

class ICard;
using CardPtr = std::shared_ptr<ICard>;
using CardList = std::vector<CardPtr>;

/// The hand on screen. An index here is that of a widget, from 1 on, and -1 is none; a card's HandCardIndex is its
/// slot, from 0 on.
class IUIHandCard {
public:
    virtual ~IUIHandCard() = default;

    virtual int32_t CurrentSelect() const = 0;
    virtual void Select(int32_t index) = 0;
    /// Shows the first of them as the next card.
    virtual void SetNextCards(const CardList& cards) = 0;
    /// Masks a card that can't be paid for; `cdmax` is its cost.
    virtual void SetMask(int32_t index, bool enable, int32_t cdmax) = 0;
    virtual void Refresh(const CardList& cards) = 0;
    /// Brings drawn cards to their slots: from the next card's place, or from a point of the screen.
    virtual Engine::Routine DrawCardAnim(CardList cards) = 0;
    virtual Engine::Routine DrawCardAnim(CardList cards, Engine::Vec3 from) = 0;

    virtual CardPtr GetCard(int32_t index) const = 0;
    /// Of the widget that shows this very card.
    virtual int32_t GetCardIndex(const CardPtr& card) const = 0;
};

/// The energy bar, which holds the numbers that it shows.
class IUIEnergy {
public:
    virtual ~IUIEnergy() = default;

    virtual int32_t MaxValue() const = 0;
    virtual void SetMaxValue(int32_t value) = 0;
    virtual float CurrentEnergy() const = 0;
    virtual void SetCurrentEnergy(float value) = 0;
    /// Energy a second, at a factor of 1.
    virtual float Speed() const = 0;
    virtual void SetSpeed(float value) = 0;
    virtual float SpeedFactor() const = 0;
    virtual void SetSpeedFactor(float value) = 0;

    /// Spends so much, if it is there.
    virtual void Use(int32_t value) = 0;
    /// A paused bar doesn't fill by itself.
    virtual void Pause(bool pause) = 0;
    virtual bool IsPause() const = 0;

    /// With the whole energy, whenever that has changed.
    Foundation::Event<int32_t> OnValueChange;
};

// Where the battle's screen leaves the two for the adapter.
inline constexpr Core::DataDepositorySystem::DataKey<Foundation::Ref<IUIHandCard>> HandViewKey{"UIHandCard"};
inline constexpr Core::DataDepositorySystem::DataKey<Foundation::Ref<IUIEnergy>> EnergyViewKey{"UIEnergyBar"};

}  // namespace Tavro::Gameplay::Halvane
