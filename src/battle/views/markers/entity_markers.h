#pragma once

#include <memory>

#include "battle/views/markers/deploy_position.h"
#include "battle/views/markers/unit_base_marker.h"

namespace Tavro::Gameplay::Halvane {

class ModelGroupController;
struct HVMonsterCardData;

/// A marker that shows the units of its card as ghosts, held inside the area where they may land.
class EntityUnitMarker : public UnitBaseMarker {
public:
    static void Describe(Engine::Type<EntityUnitMarker>& type);

protected:
    void OnCreate() override;
    void OnRaycast(const std::optional<Engine::Vec3>& hit) override;

    /// Takes the card's placement, and starts to load the ghosts of these units.
    void OpenModel(const HVMonsterCardData& card, const UnitGroup& units);

private:
    void OnClose() override;
    /// Lifts the card's name above that anchor.
    void RefreshStatusAnchor(Engine::SceneObject& anchor);

    Engine::Ref<ModelGroupController> _modelGroupController;
    float _fadeAlpha = 0.5f;
    std::unique_ptr<IDeployPos> _deployHelper;
    UnitGroup _units;  // views the catalogue
};

class MonsterUnitMarker : public EntityUnitMarker {
public:
    HVUnitType UnitType() const override { return HVUnitType::Monster; }
    static void Describe(Engine::Type<MonsterUnitMarker>& type) { type.Inherit<EntityUnitMarker>(); }

private:
    void OnCreate() override;
    bool CheckAvailable(const HVCardData& data) override;
    /// On the start line the sprite spans the strip that the units will take.
    void UpdateRootSprite(const HVMonsterCardData& card, const UnitGroup& units);

    float _spriteWidth = 1;  // the template's
};

/// Shows the reach of the totem's aura: a disc, or for some totems a lane across the field.
class TotemUnitMarker : public EntityUnitMarker {
public:
    /// Where the lane lies while the marker is at x = 0.
    Engine::Vec3 FixedRectanglePosition{0};
    bool IsFixedRectangleSprite() const { return _showsRectangle; }

    HVUnitType UnitType() const override { return HVUnitType::Totem; }
    static void Describe(Engine::Type<TotemUnitMarker>& type);

private:
    void OnCreate() override;
    bool CheckAvailable(const HVCardData& data) override;
    void OnRaycast(const std::optional<Engine::Vec3>& hit) override;
};

}  // namespace Tavro::Gameplay::Halvane
