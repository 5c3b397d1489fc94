#include "battle/views/camera/camera_config.h"

namespace Tavro::Gameplay::Halvane {

void CameraInitData::Describe(Engine::Type<CameraInitData>& type) {
    using D = CameraInitData;
    type.Field("_clearFlag", &D::ClearFlag).Field("_background", &D::Background).Field("_cullingMask", &D::CullingMask);
    type.Field("_fieldOfView", &D::FieldOfView).Field("_nearClipPlane", &D::NearClipPlane);
    type.Field("_farClipPlane", &D::FarClipPlane).Field("_depth", &D::Depth);
}

void CameraInitPack::Describe(Engine::Type<CameraInitPack>& type) {
    type.Field("Position", &CameraInitPack::Position).Field("Rotation", &CameraInitPack::Rotation);
}

void CameraConfig::Describe(Engine::Type<CameraConfig>& type) {
    using C = CameraConfig;
    type.Field("InitData1P", &C::InitData1P).Field("InitData1PUI", &C::InitData1PUI);
    type.Field("Position1P", &C::Position1P).Field("Rotation1P", &C::Rotation1P);
    type.Field("InitData2P", &C::InitData2P).Field("InitData2PUI", &C::InitData2PUI);
    type.Field("Position2P", &C::Position2P).Field("Rotation2P", &C::Rotation2P);
    type.Field("InitDataAR", &C::InitDataAR).Field("InitDataARUI", &C::InitDataARUI);
    type.Field("PositionAR", &C::PositionAR).Field("RotationAR", &C::RotationAR);
    type.Setting("SyncValue", &C::SyncIf);
    type.Field("BattleCamera", &C::BattleCamera).Field("BattleCameraUI", &C::BattleCameraUI);
    type.Field("BattleCameraAR", &C::BattleCameraAR).Field("BattleCameraUIAR", &C::BattleCameraUIAR);
    type.Field("BattlePlayer1", &C::BattlePlayer1).Field("BattlePlayer2", &C::BattlePlayer2);
    type.Field("BattlePlayer1AR", &C::BattlePlayer1AR).Field("BattlePlayer2AR", &C::BattlePlayer2AR);
    type.Field("ObserverCamera", &C::ObserverCamera).Field("ObserverCameraUI", &C::ObserverCameraUI);
    type.Field("ObserverCameraAR", &C::ObserverCameraAR).Field("ObserverCameraUIAR", &C::ObserverCameraUIAR);
    type.Field("ObserverPlayer1", &C::ObserverPlayer1).Field("ObserverPlayer2", &C::ObserverPlayer2);
    type.Field("ObserverPlayer1AR", &C::ObserverPlayer1AR).Field("ObserverPlayer2AR", &C::ObserverPlayer2AR);
    type.Field("ReplayCamera", &C::ReplayCamera).Field("ReplayCameraUI", &C::ReplayCameraUI);
    type.Field("ReplayCameraAR", &C::ReplayCameraAR).Field("ReplayCameraUIAR", &C::ReplayCameraUIAR);
    type.Field("ReplayPlayer1", &C::ReplayPlayer1).Field("ReplayPlayer2", &C::ReplayPlayer2);
    type.Field("ReplayPlayer1AR", &C::ReplayPlayer1AR).Field("ReplayPlayer2AR", &C::ReplayPlayer2AR);
}

CameraConfig::Data CameraConfig::GetData(CameraType type) const {
    switch (type) {
        case CameraType::BattlePlayer1: return {BattleCamera, BattleCameraUI, BattlePlayer1};
        case CameraType::BattlePlayer2: return {BattleCamera, BattleCameraUI, BattlePlayer2};
        case CameraType::BattlePlayer1AR: return {BattleCameraAR, BattleCameraUIAR, BattlePlayer1AR};
        case CameraType::BattlePlayer2AR: return {BattleCameraAR, BattleCameraUIAR, BattlePlayer2AR};
        case CameraType::ObserverPlayer1: return {ObserverCamera, ObserverCameraUI, ObserverPlayer1};
        case CameraType::ObserverPlayer2: return {ObserverCamera, ObserverCameraUI, ObserverPlayer2};
        case CameraType::ObserverPlayer1AR: return {ObserverCameraAR, ObserverCameraUIAR, ObserverPlayer1AR};
        case CameraType::ObserverPlayer2AR: return {ObserverCameraAR, ObserverCameraUIAR, ObserverPlayer2AR};
        case CameraType::ReplayPlayer1: return {ReplayCamera, ReplayCameraUI, ReplayPlayer1};
        case CameraType::ReplayPlayer2: return {ReplayCamera, ReplayCameraUI, ReplayPlayer2};
        case CameraType::ReplayPlayer1AR: return {ReplayCameraAR, ReplayCameraUIAR, ReplayPlayer1AR};
        case CameraType::ReplayPlayer2AR: return {ReplayCameraAR, ReplayCameraUIAR, ReplayPlayer2AR};
    }
    return {};
}

void CameraConfig::SyncValue() {
    BattleCamera = ObserverCamera = ReplayCamera = InitData1P;
    BattleCameraUI = ObserverCameraUI = ReplayCameraUI = InitData1PUI;
    BattleCameraAR = ObserverCameraAR = ReplayCameraAR = InitDataAR;
    BattleCameraUIAR = ObserverCameraUIAR = ReplayCameraUIAR = InitDataARUI;
    BattlePlayer1 = BattlePlayer1AR = ObserverPlayer1 = ReplayPlayer1 = {Position1P, Rotation1P};
    BattlePlayer2 = BattlePlayer2AR = ObserverPlayer2 = ReplayPlayer2 = {Position2P, Rotation2P};
    ObserverPlayer1AR = ObserverPlayer2AR = ReplayPlayer1AR = ReplayPlayer2AR = {PositionAR, RotationAR};
}

void CameraConfig::SyncIf(bool wanted) {
    if (wanted) SyncValue();
}

}  // namespace Tavro::Gameplay::Halvane
