#include "battle/views/symbols/symbol_marker.h"

#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/field/field_config.h"
#include "battle/views/status/side_base.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "battle/views/viewpoint.h"
#include "engine/core/type_registry.h"
#include "engine/render/skinned_renderer.h"
#include "simulation/battle_field.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane {

// ---- SymbolMarker

void SymbolMarker::Describe(Engine::Type<SymbolMarker>& type) {
    using Self = SymbolMarker;
    type.Required(TAVRO_MEMBERS(Self, _statusController, _modelController, _effectController, _shakeController));
    type.Fields(TAVRO_MEMBERS(Self, _sideBase, _ownPose, _enemyPose));
}

void SymbolMarker::OnCreate() {
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(this, &SymbolMarker::PostBattleFightingAction);
    MessageSystem::MessageCmd::DisplayCard.AddListener(this, &SymbolMarker::UnitDeploy);
    HVBattleAgent::Instance().OnUnitTouchDownEvent.Add(this, &SymbolMarker::UnitTouchDown);
    _modelController->OnLoadFinishEvent.Add(this, &SymbolMarker::OnLoadModelFinish);
}

void SymbolMarker::Init(HVCamp camp) {
    _camp = camp;
    _isOwnSide = BaseAdapter::Instance().CheckOwnSide(camp);
    if (_sideBase) _sideBase->Show(_isOwnSide, 0);
    _modelController->Object().SetLocalEuler(IsSeenInAR() ? Engine::Vec3(0) : _isOwnSide ? _ownPose : _enemyPose);
    InitStatus();
    InitModel();
}

void SymbolMarker::InitStatus() {
    _statusController->Init(*this);
    const auto* player = HVBattleAgent::Instance().TryGetPlayerInfoDataByCamp(_camp);
    if (!player) return;
    _statusController->SetName(player->PlayerName);
    _statusController->Object().SetActive(IsSeenInAR());
}

void SymbolMarker::InitModel() {
    const auto* status = HVBattleAgent::Instance().TryGetPlayerBattleStatusByCamp(_camp);
    if (!status) return;
    const auto* row = GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(status->Profession));
    if (row) _modelController->LoadSymbolModel(row->SymbolModel);
}

void SymbolMarker::Release() {
    _modelController->UnloadSymbolModel();
    if (_sideBase) _sideBase->Release();
    _statusController->Object().SetActive(false);
    _statusController->SetName("");
    _statusController->Release();
    _camp = {};
    _isOwnSide = false;
}

void SymbolMarker::OnLoadModelFinish(Engine::SceneObject& model) {
    for (auto* skin : model.GetAllInChildren<Engine::SkinnedRenderer>())
        skin->Block.Set(SkinColorId, BaseAdapter::Instance().GetCampColor(_camp));
    const auto* info = model.Get<SymbolInfoData>();
    if (!info) return;
    _modelController->SetSymbolInfoData(*info);
    _effectController->SetSymbolInfoData(*info);
}

void SymbolMarker::UnitDeploy(const HVDeployInfoData& deploy) {
    if (static_cast<HVCamp>(deploy.OwnCamp) == _camp && !UnitBase::IsCatchingUp())
        _effectController->PlayCaseEffect(_isOwnSide);
}

void SymbolMarker::UnitTouchDown(int32_t uid) {
    const EntityUnit* unit = EntityUnitManager::TryGetEntityUnit(uid);
    if (unit && unit->Camp() != _camp) _shakeController->Shake();
}

void SymbolMarker::OnUpdate() {
    if (!HVBattleAgent::Instance().IsBattleReady()) return;
    Object().SetLocalPosition(_shakeController->ShakePosition);
    Object().SetLocalRotation(_shakeController->ShakeRotation);
}

void SymbolMarker::PostBattleFightingAction(const MessageSystem::ReadyCollector& collector) {
    if (!IsActiveAndEnabled()) return;  // it waits in its pool
    collector(this);
    StartRoutine(CheckPerfectWinner());
}

Engine::Routine SymbolMarker::CheckPerfectWinner() {
    _isReady = false;
    if (BaseAdapter::Instance().CheckPerfectWin() && HVBattleAgent::Instance().BattleField()->Winner != _camp)
        co_await _modelController->PlayDeath();
    _isReady = true;
}

// ---- SymbolMarkerLoader

void SymbolMarkerLoader::Describe(Engine::Type<SymbolMarkerLoader>& type) {
    type.Fields(TAVRO_MEMBERS(SymbolMarkerLoader, _camp));
}

void SymbolMarkerLoader::OnStart() {
    const auto take = [this](Halvane::SymbolMarker* symbol) {
        Attach(symbol->Object(), Object());
        symbol->Init(_camp);
        _symbolMarker = symbol;
    };
    _request.Start<Halvane::SymbolMarker>(BattleFieldBuilderConfig::Instance().SymbolPrefabPath, take);
}

void SymbolMarkerLoader::OnDestroy() {
    _request.Cancel();
    // What ends with the scene needn't go back to the scene's pool.
    if (!_symbolMarker || _symbolMarker->Object().IsEnding()) return;
    _symbolMarker->Release();
    GiveBack(_symbolMarker);
}

}  // namespace Tavro::Gameplay::Halvane
