#pragma once

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/render/render_system.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/placement/anchor_planes.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/session/ar_device.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::AR {

/// The whole game with its AR device, which the title screen brings where that is shown.
class ARGame : public testing::Test {
protected:
    using Facts = decltype(Engine::DeviceProfile::Facts);

    void SetFacts(const Facts& facts) {
        Engine::DeviceProfile profile = Engine::Device::Current().Profile();
        profile.Facts = facts;
        Engine::Device::Current().SetProfile(profile);
    }
    void StartDevice() {
        Engine::SceneObject::Create("DeviceStart")->AddComponent<ARDeviceSettingHelper>();
        _game.Run(0.5);
    }
    /// From the lobby, by taps.
    bool OpenCalibration() {
        return _game.Tap("FreeMatchEntry") && _game.Tap("PlayInAR") && _game.RunUntilState("ARCalibration");
    }
    bool RunUntilPlanes() {
        return _game.RunUntilSettled("ARCalibration") && _game.RunUntil([] { return ARAbility::GetPlaneCount() == 2; });
    }
    bool StartCalibration() {
        if (!EnterLobby(_game)) return false;
        StartDevice();
        return OpenCalibration() && RunUntilPlanes();
    }

    /// By parts of the screen's width and height.
    static Engine::Vec2 Pixel(float x, float y) {
        return Engine::Vec2(x, y) * Engine::Vec2(Engine::RenderSystem::Current().Size());
    }
    ARFixCenterWithAnchorPlanes& Anchoring() { return *_game.Game.Scenes.FindFirst<ARFixCenterWithAnchorPlanes>(); }
    /// Where a place of the field lies in the room, in metres.
    Engine::Vec3 InRoom(const Engine::Vec3& place) {
        return Anchoring().Object().ToLocal(place) / ARUtility::UnitScale();
    }
    /// How the field is turned in the room: degrees, clockwise from above.
    float FieldHeading() { return Engine::SignedAngle({0, 0, 1}, InRoom({0, 0, 1}) - InRoom({0, 0, 0}), {0, 1, 0}); }

    WholeGame _game;
};

inline testing::AssertionResult IsNear(const auto& a, const decltype(a)& b, float within = 0.01f) {
    if (glm::distance(a, b) <= within) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "they are " << glm::distance(a, b) << " apart";
}

}  // namespace Tavro::Gameplay::AR
