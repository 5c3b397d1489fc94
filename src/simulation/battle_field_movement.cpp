/*
 * Builds the walled physics world of the field and moves its units: StepOfMoveDir settles where
 * monsters head, and StepOfMove advances the ground and sky worlds before entity units update
 * their positions.
 */
#include "simulation/battle_field.h"
#include "simulation/monster.h"
#include "simulation/physics_world.h"

namespace Tavro::Gameplay::Halvane {

std::unique_ptr<PhysicsWorld> HVBattleField::InitWorld() {
    const auto& rules = BattleRules::Get();
    auto world = std::make_unique<PhysicsWorld>();
    // Walls two units thick, with their inner faces on the edges of the field.
    const float width = rules.WorldWidth + 2.0f;
    // With a WorldHeight of 30 this is 32, so the upper wall is centred on 16 and spans 15 to 17.
    const float height = rules.WorldHeight + 2.0f;
    BuildWall(*world, {0.0f, height / 2.0f}, width, 2.0f);
    BuildWall(*world, {0.0f, -height / 2.0f}, width, 2.0f);
    BuildWall(*world, {width / 2.0f, 0.0f}, 2.0f, height);
    BuildWall(*world, {-width / 2.0f, 0.0f}, 2.0f, height);
    return world;
}

void HVBattleField::BuildWall(PhysicsWorld& world, Vector2 centre, float width, float height) {
    auto wall = BodyGenerator::Gen(world, centre, width, height);
    wall.MakeStatic();
    // Ownership of the wall passes to the world; the local variable is moved from and must not be
    // used afterwards.
    world.Keep(std::move(wall));
}

void HVBattleField::StepOfMoveDir() {
    for (const auto& [uid, unit] : _unitMap) {
        if (auto* monster = unit->AsMonster()) {
            monster->SumDir();
            monster->UpdateMoveDir();
            monster->ClearDirOther();
        }
    }
}

void HVBattleField::StepOfMove() {
    _worldGround->Step();
    _worldSky->Step();
    for (const auto& [uid, unit] : _unitMap) {
        if (auto* entity = unit->AsEntityUnit()) entity->UpdatePosition();
    }
}

}  // namespace Tavro::Gameplay::Halvane
