#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/views/effects/fx_anchor.h"
#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/routine.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/sim_math.h"

namespace Tavro::Framework::EffectSystem {
class EffectPlayer;
}

namespace Tavro::Gameplay::Halvane {

class HVUnitBase;
enum class HVCamp : uint8_t;
struct EffectEventData;
struct HVSkillData;
struct HVUnitBaseData;

/// The place in the scene of a point of the simulation's plane.
inline Engine::Vec3 OnGround(Vector2 position) { return {position.X, 0, position.Y}; }

/// The view of a unit of the simulation: a monster, a totem or a spell. Views come from a pool and serve one unit after
/// the other, each from Init to Release. One that was released stays until its effects have had their time.
class UnitBase : public Engine::Component, public EffectSystem::IFXAnchor {
public:
    /// How many frames a despawn waits for each effect that hasn't started.
    static constexpr int CheckEffectMapMaxTime = 100;

    // Set by the factory before Init.
    float DeploySec = 0;
    int32_t AutoDeployId = 0;

    // --- The unit (unit_base.cpp). While there is none, all is null or 0 ---
    virtual void Init(HVUnitBase& unit);
    virtual void Release();
    virtual void SetDead(bool isTimeOut) = 0;

    bool IsReady() const override { return _unit && _unitData; }
    HVUnitBase* Unit() const { return _unit.get(); }
    const HVUnitBaseData* UnitData() const { return _unitData; }
    int32_t UID() const;
    int32_t StaticID() const;
    HVUnitType UnitType() const;
    virtual int Level() const;
    virtual HVCamp Camp() const;
    bool IsOwnSide() const;
    // Where it stood when it was bound.
    virtual Engine::Vec3 BasePosition() const { return _basePosition; }
    virtual Engine::Quat BaseRotation() const { return _baseRotation; }

    /// Lives from Init to Release. Whatever is meant for this unit, and not for the next one on the same view, takes it
    /// as its owner or keeps a Ref to it.
    struct Service : Foundation::Tracked {};
    const Service* CurrentService() const { return _service ? &*_service : nullptr; }

    /// Runs the factory's set-up, until that ends or the unit does.
    void StartSetUp(Engine::Routine setUp);
    Engine::Routine OnSpawnUnit();
    /// Lets the effects start and play out, and stops what is left of them.
    Engine::Routine OnDespawnUnit();
    /// Has its factory despawn it: at once, or after a while if it still serves the same unit then.
    virtual void Despawn() = 0;
    void DespawnAfter(float seconds);

    /// Seconds for which the view has to stay. Only time shortens it.
    float LifeTime() const { return _lifeTime; }
    void SetLifeTime(float seconds) { _lifeTime = std::max(_lifeTime, seconds); }

    // --- Effects (unit_base_effects.cpp). An empty name plays nothing ---
    Engine::Event<Engine::SceneObject&>& OnInterruptEffectEvent() override { return _onInterruptEffectEvent; }
    Engine::SceneObject& AnchorObject() const override { return Object(); }
    bool TryGetAnchor(Engine::SceneObject*& anchor, const std::string& anchorName) override;

    /// Many ticks run in one frame, unseen: what lasts only a moment is left out, or it would all play afterwards.
    static bool IsCatchingUp();
    /// The effect's uid, or 0. A single one isn't played while one of its name does.
    int32_t PlayEffect(const std::string& effectName, float effectScale = 1, float effectSpeed = 1,
                       bool isSingleEffect = false);
    /// The event's start and end effect, on this view.
    void PlayStartAndEnd(const EffectEventData& effectEvent);
    /// The first of that name.
    void StopEffect(const std::string& effectName);
    void StopALLEffects();
    virtual void InterruptEffectAction() { _onInterruptEffectEvent(Object()); }

    void PlayLinkEffect(const Engine::Vec3& from, const Engine::Vec3& to, const EffectEventData& effectEvent);
    void PlayLinkEffect(UnitBase& fromUnit, UnitBase& toUnit, const EffectEventData& effectEvent);
    void PlayMotionEffect(const Engine::Vec3& from, const Engine::Vec3& to, float time,
                          const EffectEventData& effectEvent, EffectSystem::MotionEffectAttachType attachType);
    void PlayMotionEffect(UnitBase& fromUnit, UnitBase& toUnit, float time, const EffectEventData& effectEvent,
                          EffectSystem::MotionEffectAttachType attachType);
    void FireMissile(const HVSkillData& skillData, UnitBase& target, float missileTime);
    void FireMissile(const HVSkillData& skillData, const Engine::Vec3& targetPos, float missileTime);
    virtual std::string GetEffectFlyingName(const EffectEventData& effectEvent) const;
    virtual std::string GetEffectLinkName(const EffectEventData& effectEvent) const;
    /// Null, with a warning, when the skill has none at that level.
    static const EffectEventData* GetSkillEffectEventData(int32_t skillId, int32_t skillLv);

protected:
    virtual void OnUnitDeployFinish(int32_t uid, HVUnitBase& unit);
    void OnUpdate() override;
    void StopSetUp();
    /// Moves the view at once, and its base pose with it.
    void SetBasePosition(const Engine::Vec3& position);

    /// Subscribes a member function until Release.
    template <class Event, class View, class... A>
    void Follow(Event& event, void (View::*handler)(A...)) {
        event.Add(CurrentService(),
                  [view = static_cast<View*>(this), handler](A... arguments) { (view->*handler)(arguments...); });
    }

private:
    struct PlayedEffect {
        std::string Name;
        int32_t Uid = 0;
    };

    Engine::Routine CheckEffectMap();
    void OnEffectStart(Framework::EffectSystem::EffectPlayer& player);
    void OnEffectStop(Framework::EffectSystem::EffectPlayer& player);

    std::shared_ptr<HVUnitBase> _unit;
    const HVUnitBaseData* _unitData = nullptr;
    std::optional<Service> _service;
    Engine::Routine _setUp;
    Engine::Vec3 _basePosition{0};
    Engine::Quat _baseRotation{1, 0, 0, 0};
    float _lifeTime = 0;
    std::vector<PlayedEffect> _effectMap;
    Engine::Event<Engine::SceneObject&> _onInterruptEffectEvent;
};

}  // namespace Tavro::Gameplay::Halvane
