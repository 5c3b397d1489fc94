/*
 * Draws position, rotation and scale between bounds and writes them as an object's local pose.
 * CheckTransformType turns three flags into a list of member function pointers, which its caller
 * then runs on an object, as RandomStartTransform does on its own. Parts that are not asked for
 * keep their values.
 */
#include "art/components/motions/random_pose.h"

#include "engine/core/game.h"

namespace Tavro::TechArt {

namespace {

// Each axis is drawn by itself, so the results fill the box between a and b, not just the line.
Engine::Vec3 RandomBetween(const Engine::Vec3& a, const Engine::Vec3& b) {
    auto& random = Engine::Game::Current().Random;
    return {random.Range(a.x, b.x), random.Range(a.y, b.y), random.Range(a.z, b.z)};
}

}  // namespace

void RandomPose::Describe(Engine::Type<RandomPose>& type) {
    type.Fields(TAVRO_MEMBERS(RandomPose, PositionMax, PositionMin, RotationMax, RotationMin, UseUniformByXaxis,
                              ScaleMax, ScaleMin));
}

void RandomPose::RandomTfm_Pos(Engine::SceneObject& object) const {
    object.SetLocalPosition(RandomBetween(PositionMax, PositionMin));
}

void RandomPose::RandomTfm_Rot(Engine::SceneObject& object) const {
    object.SetLocalEuler(RandomBetween(RotationMax, RotationMin));
}

void RandomPose::RandomTfm_ScaleAll(Engine::SceneObject& object) const {
    object.SetLocalScale(RandomBetween(ScaleMax, ScaleMin));
}

// Bounds of 1 and 2 in x give one factor for the three axes, whatever y and z hold.
void RandomPose::RandomTfm_ScaleUniform(Engine::SceneObject& object) const {
    object.SetLocalScale(Engine::Vec3(Engine::Game::Current().Random.Range(ScaleMax.x, ScaleMin.x)));
}

// UseUniformByXaxis is read here, so a list that is kept does not follow later changes of it.
std::vector<RandomPose::Step> RandomPose::CheckTransformType(bool position, bool rotation, bool scale) const {
    std::vector<Step> steps;
    if (position) steps.push_back(&RandomPose::RandomTfm_Pos);
    if (rotation) steps.push_back(&RandomPose::RandomTfm_Rot);
    if (scale)
        steps.push_back(UseUniformByXaxis ? &RandomPose::RandomTfm_ScaleUniform : &RandomPose::RandomTfm_ScaleAll);
    return steps;
}

void RandomStartTransform::Describe(Engine::Type<RandomStartTransform>& type) {
    type.Inherit<RandomPose>();
    type.Fields(TAVRO_MEMBERS(RandomStartTransform, UsePosition, UseRotation, UseScale));
}

void RandomStartTransform::OnEnable() {
    for (const Step step : CheckTransformType(UsePosition, UseRotation, UseScale))
        (this->*step)(Object());
}

}  // namespace Tavro::TechArt
