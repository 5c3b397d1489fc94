#pragma once

#include "engine/core/layers.h"
#include "engine/render/camera.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(CameraType, int32_t, BattlePlayer1, BattlePlayer2, BattlePlayer1AR, BattlePlayer2AR, ObserverPlayer1,
           ObserverPlayer2, ObserverPlayer1AR, ObserverPlayer2AR, ReplayPlayer1, ReplayPlayer2, ReplayPlayer1AR,
           ReplayPlayer2AR)

/// The settings of a camera.
struct CameraInitData {
    Engine::ClearMode ClearFlag{};
    Engine::Colour Background{0};
    Engine::LayerMask CullingMask;
    float FieldOfView = 0, NearClipPlane = 0, FarClipPlane = 0;
    int Depth = 0;

    static void Describe(Engine::Type<CameraInitData>& type);
};

/// A pose of the rig; the rotation in degrees.
struct CameraInitPack {
    Engine::Vec3 Position{0}, Rotation{0};

    static void Describe(Engine::Type<CameraInitPack>& type);
};

/// How each type of battle is filmed. Its file sets the sources and says `"SyncValue": true`; it may then change single
/// entries.
class CameraConfig : public Framework::Config<CameraConfig> {
public:
    static constexpr std::string_view Folder = "HV";

    struct Data {
        CameraInitData InitData, InitDataUI;
        CameraInitPack Pose;
    };

    // The sources. Those of the second player's cameras go nowhere.
    CameraInitData InitData1P, InitData1PUI, InitData2P, InitData2PUI, InitDataAR, InitDataARUI;
    Engine::Vec3 Position1P{0}, Rotation1P{0}, Position2P{0}, Rotation2P{0}, PositionAR{0}, RotationAR{0};

    // The entries.
    CameraInitData BattleCamera, BattleCameraUI, BattleCameraAR, BattleCameraUIAR;
    CameraInitPack BattlePlayer1, BattlePlayer2, BattlePlayer1AR, BattlePlayer2AR;
    CameraInitData ObserverCamera, ObserverCameraUI, ObserverCameraAR, ObserverCameraUIAR;
    CameraInitPack ObserverPlayer1, ObserverPlayer2, ObserverPlayer1AR, ObserverPlayer2AR;
    CameraInitData ReplayCamera, ReplayCameraUI, ReplayCameraAR, ReplayCameraUIAR;
    CameraInitPack ReplayPlayer1, ReplayPlayer2, ReplayPlayer1AR, ReplayPlayer2AR;

    /// All zero for what is no type.
    Data GetData(CameraType type) const;
    /// Fills the entries from the sources. In AR a fighter keeps the pose of their side; watchers share one.
    void SyncValue();

    static void Describe(Engine::Type<CameraConfig>& type);

private:
    void SyncIf(bool wanted);
};

}  // namespace Tavro::Gameplay::Halvane
