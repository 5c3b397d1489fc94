#include "battle/views/areas/spell_areas.h"

#include "assets/factories/resource_factory.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/session/modes/ui_color.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "simulation/catalogue/catalogue.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {

using Engine::SceneObject;
using Engine::Vec3;

namespace {

struct SpellRecords {
    const HVSpellCardClientData* Card = nullptr;
    const HVSkillData* Skill = nullptr;
};

/// Without a skill when either record is missing, which is logged.
SpellRecords FindSpellRecords(int32_t id, int32_t level, std::string_view asker) {
    const auto* card =
        dynamic_cast<const HVSpellCardClientData*>(HVUnitDataMgr::GetCardData(id, level, /*isStrictMode=*/true));
    const HVSkillData* skill = card ? HVUnitDataMgr::GetSkillData(card->SkillRef, card->Level) : nullptr;
    if (!skill) {
        Framework::DebugLogger::LogError("[{0}.StartDeployEffect] Unknown {1} ID {2} or LV {3}.", asker,
                                         card ? "Skill" : "Spell", card ? card->SkillRef : id, level);
    }
    return {card, skill};
}

void ShowRing(SceneObject& ring, float size, float speed) {
    ring.SetActive(true);
    ring.SetLocalScale(Vec3(size));
    if (auto* animator = ring.Get<Engine::Animator>()) animator->Speed = speed;
}

}  // namespace

void DeployBase::DespawnSelf() { ResourceFactory::DespawnInstance(this, ResourcePoolType::Scene); }
float DeployBase::InsideAlpha() { return UIColor::Instance().SpellDeployInsideAlpha; }
float DeployBase::OutsideAlpha() { return UIColor::Instance().SpellDeployOutsideAlpha; }

Engine::Colour DeployBase::GetSpellDeployColor(HVCamp camp) {
    return BaseAdapter::Instance().CheckOwnSide(camp) ? UIColor::Instance().SpellAreaColor1P
                                                      : UIColor::Instance().SpellAreaColor2P;
}

// --- Circles ---

void CircleSpellDeploy::Describe(Engine::Type<CircleSpellDeploy>& type) {
    using D = CircleSpellDeploy;
    type.Required(TAVRO_MEMBERS(D, _redOutsideEffect, _redInsideEffect, _blueOutsideEffect, _blueInsideEffect));
}

float CircleSpellDeploy::StartDeployEffect(int32_t spellID, int32_t spellLv, HVCamp camp) {
    const auto [card, skill] = FindSpellRecords(spellID, spellLv, "CircleSpellDeploy");
    if (!skill) {
        DespawnSelf();
        return 0;
    }
    const bool isOwn = BaseAdapter::Instance().CheckOwnSide(camp);
    const Ring outer = isOwn ? _blueOutsideEffect : _redOutsideEffect;
    const Ring inner = isOwn ? _blueInsideEffect : _redInsideEffect;
    SetCircle(*outer, *inner, skill->AffectRadius * 2, card->DeploySecs);
    StartRoutine(
        DelayDespawn(outer, inner, card->DeploySecs, card->ChannelPeriod * static_cast<float>(card->ChannelNum)));
    return card->DeploySecs;
}

void CircleSpellDeploy::SetCircle(SceneObject& outer, SceneObject& inner, float size, float deployTime) {
    ShowRing(outer, size, deployTime > 0 ? 1.0f : 10.0f);
    if (deployTime > 0) ShowRing(inner, size, 1 / deployTime);
}

Engine::Routine CircleSpellDeploy::DelayDespawn(Ring outer, Ring inner, float deployTime, float duration) {
    if (deployTime > 0) {
        co_await Engine::Seconds(deployTime);
        inner->SetActive(false);
    }
    co_await Engine::Seconds(duration);
    outer->SetActive(false);
    DespawnSelf();
}

// --- Rectangles ---

void RectangleSpellDeploy::Describe(Engine::Type<RectangleSpellDeploy>& type) {
    using D = RectangleSpellDeploy;
    type.Required(TAVRO_MEMBERS(D, _outsideRectangle, _insideRectangle));
    type.Fields(TAVRO_MEMBERS(D, _outsideRectangleLineWidth));
}

float RectangleSpellDeploy::StartDeployEffect(int32_t spellID, int32_t spellLv, HVCamp camp) {
    const auto [card, skill] = FindSpellRecords(spellID, spellLv, "RectangleSpellDeploy");
    if (!skill) {
        DespawnSelf();
        return 0;
    }
    InitDeployRectangle(static_cast<float>(card->ChannelNum) * card->ChannelSpeed, skill->AffectRadius,
                        skill->AffectRadius2, camp);
    Engine::StartTween(this, {.Seconds = card->DeploySecs, .OnComplete = [this] { DespawnSelf(); }},
                       [this](float ratio) { SetInsideRadious(ratio * (_heighWithDirection + _moveDistance)); });
    return card->DeploySecs;
}

void RectangleSpellDeploy::InitDeployRectangle(float moveDistance, float rangeX, float rangeY, HVCamp camp) {
    const float forward = camp == HVCamp::Player2 ? -1 : 1;
    _moveDistance = forward * moveDistance;
    _heighWithDirection = forward * rangeY;

    GenerateOutsideRectangleMesh(_outsideRectangleLineWidth, _heighWithDirection + _moveDistance, rangeX);
    _outsideRectangle->Object().SetLocalScale(Vec3(1));
    _outsideRectangle->Object().SetLocalPosition({0, 0.01f, _moveDistance / 2});
    _insideRectangle->Object().SetLocalPosition({0, 0.01f, 0});
    _insideRectangle->Object().SetLocalScale({rangeX, 0, 1});

    if (auto* fill = _insideRectangle->OwnMaterial()) fill->Set("_Color", Engine::Colour(1, 1, 1, InsideAlpha()));
    if (auto* outline = _outsideRectangle->OwnMaterial())
        outline->Set("_Color", Engine::Colour(Vec3(GetSpellDeployColor(camp)), OutsideAlpha()));
}

void RectangleSpellDeploy::SetInsideRadious(float length) {
    SceneObject& fill = _insideRectangle->Object();
    fill.SetLocalScale({fill.LocalScale().x, length, 1});
    fill.SetLocalPosition({Engine::Vec2(fill.LocalPosition()), (length - _heighWithDirection) / 2});
}

void RectangleSpellDeploy::GenerateOutsideRectangleMesh(float width, float zLength, float xLength) {
    const auto mesh = std::make_shared<Engine::Mesh>();
    auto& corners = mesh->Positions.Write();
    auto& triangles = mesh->Triangles.Write();
    for (uint32_t side = 0; side < 4; ++side) {
        const Engine::Quat turn = Engine::AngleAxis(90.0f * static_cast<float>(side), {0, 1, 0});
        const float along = (side % 2 == 0 ? xLength : zLength) / 2, away = (side % 2 == 0 ? zLength : xLength) / 2;
        for (const Vec3& corner : {Vec3(-along, 0, away), Vec3(along, 0, away), Vec3(width - along, 0, away - width),
                                   Vec3(along - width, 0, away - width)})
            corners.push_back(turn * corner);
        for (const uint32_t index : {0u, 1u, 2u, 2u, 1u, 3u})
            triangles.push_back(4 * side + index);
    }
    _outsideRectangle->SetSharedMesh(mesh);
}

}  // namespace Tavro::Gameplay::Halvane
