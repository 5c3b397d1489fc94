#include "battle/views/camera/camera_config.h"

namespace Tavro::Gameplay::Halvane {

void CameraInitData::Describe(Engine::Type<CameraInitData>& type) {
    using D = CameraInitData;
    type.Field("_clearFlag", &D::ClearFlag).Field("_background", &D::Background).Field("_cullingMask", &D::CullingMask);
    type.Field("_fieldOfView", &D::FieldOfView).Field("_nearClipPlane", &D::NearClipPlane);
    type.Field("_farClipPlane", &D::FarClipPlane).Field("_depth", &D::Depth);
}

void CameraInitPack::Describe(Engine::Type<CameraInitPack>& type) {
    type.Fields(TAVRO_MEMBERS(CameraInitPack, Position, Rotation));
}

void CameraConfig::Describe(Engine::Type<CameraConfig>& type) {
    using C = CameraConfig;
    type.Fields(TAVRO_MEMBERS(C, InitData1P, InitData1PUI, Position1P, Rotation1P, InitData2P, InitData2PUI, Position2P,
                              Rotation2P, InitDataAR, InitDataARUI, PositionAR, RotationAR));
    type.Setting("SyncValue", &C::SyncIf);
    type.Fields(TAVRO_MEMBERS(C, BattleCamera, BattleCameraUI, BattleCameraAR, BattleCameraUIAR, BattlePlayer1,
                              BattlePlayer2, BattlePlayer1AR, BattlePlayer2AR, ObserverCamera, ObserverCameraUI,
                              ObserverCameraAR, ObserverCameraUIAR, ObserverPlayer1, ObserverPlayer2, ObserverPlayer1AR,
                              ObserverPlayer2AR, ReplayCamera, ReplayCameraUI, ReplayCameraAR, ReplayCameraUIAR,
                              ReplayPlayer1, ReplayPlayer2, ReplayPlayer1AR, ReplayPlayer2AR));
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
