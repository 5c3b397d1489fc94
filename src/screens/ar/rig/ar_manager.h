#pragma once

#include <concepts>
#include <vector>

#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "framework/singleton.h"
#include "screens/ar/rig/ar_utility.h"

namespace Tavro::Gameplay::AR {

class ARInitializer;

/// Moves the rig of each AR scene as the device moves, and puts the device's picture behind it. The first such scene
/// makes it; it lives until a battle without AR begins.
class ARManager : public Framework::Singleton<ARManager> {
public:
    /// A record of a ray's hit.
    struct IAnchorData {
        virtual ~IAnchorData() = default;
        /// The place is in the battle's units.
        virtual void SetData(const Engine::Vec3& position, std::shared_ptr<const Tracking::Trackable> trackable) = 0;
    };

    Engine::Camera* ARCamera() const { return _camera.Get(); }
    /// The root of the rig.
    Engine::SceneObject* MoveTrans() const { return m_moveTrans.Get(); }
    ARInitializer* ARInit() const;
    const Engine::Asset<Engine::Material>& ClearMaterial() const { return _clearMaterial; }
    const Engine::Asset<Engine::Material>& ClearMaterialFast() const { return _clearMaterialFast; }

    /// Gives the camera a feed; that of the calibration has the fast material, if there is one.
    void AddCameraFeed(Engine::Camera& camera, bool isCalibrating) const;

    /// Appends what the service hits under a pixel. False without a hit, or while the session is off.
    static bool TryGetResultsByScreenPoint(std::vector<Tracking::Hit>& results, float x, float y, uint8_t kinds);
    /// Appends those of the hits that lie within their plane. Answers whether the list holds any record.
    template <std::derived_from<IAnchorData> T>
    static bool TryGetPositionsByScreenPoint(std::vector<T>& positions, float x, float y, uint8_t kinds) {
        auto& hits = ResultsShareCache();
        hits.clear();
        if (!TryGetResultsByScreenPoint(hits, x, y, kinds)) return false;
        for (const Tracking::Hit& hit : hits) {
            if (hit.Kinds & Tracking::WithinPolygon)
                positions.emplace_back().SetData(hit.Position * ARUtility::UnitScale(), hit.Trackable);
        }
        return !positions.empty();
    }

    /// Gives AR up for the normal camera. In debug mode it doesn't, and answers false.
    static bool RestoreCameraSet();

    static void Describe(Engine::Type<ARManager>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnUpdate() override { ARUpdate(); }
    void OnDestroy() override;

    static std::vector<Tracking::Hit>& ResultsShareCache();
    void EnableOthers(bool isEnabled);
    void Initialize();
    void ARAwake();
    void ARStart();
    void ARPause();
    void ARUpdate();

    Engine::Ref<Engine::Camera> _camera;
    Engine::Asset<Engine::Material> _clearMaterial, _clearMaterialFast;
    Engine::Ref<Engine::SceneObject> m_moveTrans;
    Engine::Ref<ARInitializer> m_arinit;
};

}  // namespace Tavro::Gameplay::AR
