#pragma once

#include "battle/views/symbols/symbol_controllers.h"
#include "framework/message_cmd.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

class ShakeController;
class SideBase;

/// A player on the battlefield: the model of their profession behind their end line. It casts when they deploy, shakes
/// when an enemy arrives, and falls when they have lost every cell; the end of the fight waits for that.
class SymbolMarker : public Engine::Component, public MessageSystem::ICheckReady, public ISymbolMarkerInfo {
public:
    void Init(HVCamp camp);
    void Release();

    HVCamp Camp() const { return _camp; }
    bool IsOwnSide() const override { return _isOwnSide; }
    bool IsReady() const override { return _isReady; }

    static void Describe(Engine::Type<SymbolMarker>& type);

private:
    void OnCreate() override;
    void OnUpdate() override;
    void InitStatus();
    void InitModel();
    void OnLoadModelFinish(Engine::SceneObject& model);
    void UnitDeploy(const HVDeployInfoData& deploy);
    void UnitTouchDown(int32_t uid);
    void PostBattleFightingAction(const MessageSystem::ReadyCollector& collector);
    Engine::Routine CheckPerfectWinner();

    Engine::Ref<SymbolStatusController> _statusController;
    Engine::Ref<SymbolModelController> _modelController;
    Engine::Ref<SymbolEffectController> _effectController;
    Engine::Ref<ShakeController> _shakeController;
    Engine::Ref<SideBase> _sideBase;
    /// How the model is turned, in degrees, to be seen well from behind its own end line and from the other.
    Engine::Vec3 _ownPose{0}, _enemyPose{0};
    HVCamp _camp{};
    bool _isOwnSide = false, _isReady = true;
};

/// Spawns the symbol of a camp where it stands.
class SymbolMarkerLoader : public Engine::Component {
public:
    Halvane::SymbolMarker* SymbolMarker() const { return _symbolMarker.Get(); }

    static void Describe(Engine::Type<SymbolMarkerLoader>& type);

private:
    void OnStart() override;
    void OnDestroy() override;

    HVCamp _camp{};
    Engine::Ref<Halvane::SymbolMarker> _symbolMarker;
    SpawnRequest _request;
};

}  // namespace Tavro::Gameplay::Halvane
