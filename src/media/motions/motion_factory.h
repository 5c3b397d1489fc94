#pragma once

#include <string>

#include "assets/factories/resource_factory.h"
#include "media/motions/motion_player.h"

namespace Tavro::Framework::MotionSystem {

struct MotionRequest {
    Engine::Vec3 From{0}, To{0};
    InitProgressData ProgressData;
    /// The curves; without them they are loaded from `Path`, and the motion is straight until they have come.
    Engine::Asset<MotionData> Data;
    std::string Path;
    bool IsLoop = false, IsAutoPlay = true;
    /// The ends are in its frame, and the motion goes with it; without one they are in the world.
    Engine::SceneObject* RefObject = nullptr;
};

/// Starts motions and knows them by an id. One that doesn't loop is destroyed after its stop callbacks; what stands
/// below its anchor stays.
///     PlayMotion<TimeProgressPlayer, TransformCurvePlayer>({from, to, {seconds, distance}, arc}, {onStart}, {onStop})
class AsyncMotionFactory {
public:
    using Callbacks = MotionPlayer::Callbacks;
    static constexpr int EmptyUID = 0;

    /// EmptyUID when the request has neither curves nor a path.
    template <class ProgressPlayerType, class CurvePlayerType>
    static int PlayMotion(const MotionRequest& request, Callbacks onStart = {}, Callbacks onStop = {},
                          Callbacks onUpdate = {}) {
        if (!request.Data && request.Path.empty()) return EmptyUID;
        MotionPlayer& player = CreateMotionPlayer();
        player.SetProgressPlayer(player.Object().AddComponent<ProgressPlayerType>());
        player.CurvePlayer = player.Object().AddComponent<CurvePlayerType>();
        player.OnStartCallbacks = std::move(onStart);
        player.OnStopCallbacks = std::move(onStop);
        player.OnUpdateCallbacks = std::move(onUpdate);
        return InitMotionPlayer(player, request);
    }

    /// At once, without its stop callbacks. False when there is no such motion.
    static bool StopMotion(int uid);
    static int GetUID(const MotionPlayer* motionPlayer) {
        return motionPlayer ? motionPlayer->Object().InstanceId() : EmptyUID;
    }
    static bool TryGetMotionPlayer(int uid, MotionPlayer*& motionPlayer);
    /// Forgets all ids; the motions go on.
    static void Dispose();

    template <class T>
    static void LoadMotionData(const std::string& path, Gameplay::ResourceFactory::OnAsset<T> onMotionDataLoadFinish) {
        if (path.empty()) return DebugLogger::LogError("[MotionFactory.LoadMotionData] Path is Null or Empty.");
        Gameplay::ResourceFactory::AutoAsyncSpawnAsset<T>(
            path, Gameplay::FileNameType::Asset, Gameplay::ResourcePoolType::Scene, std::move(onMotionDataLoadFinish));
    }

private:
    friend class MotionPlayer;

    static MotionPlayer& CreateMotionPlayer();
    static int InitMotionPlayer(MotionPlayer& player, const MotionRequest& request);
    static Engine::Routine OnStopAction(MotionPlayer& player);
    static void DestroyMotionPlayer(MotionPlayer& player);
    static void Unregister(const MotionPlayer& player);
};

/// The same with plain callbacks, each of which may be left out.
class MotionFactory : public AsyncMotionFactory {
public:
    using Action = std::function<void(MotionPlayer&)>;

    template <class ProgressPlayerType, class CurvePlayerType>
    static int PlayMotion(const MotionRequest& request, Action onStart = {}, Action onStop = {}, Action onUpdate = {}) {
        return AsyncMotionFactory::PlayMotion<ProgressPlayerType, CurvePlayerType>(
            request, Wrap(std::move(onStart)), Wrap(std::move(onStop)), Wrap(std::move(onUpdate)));
    }

private:
    static Callbacks Wrap(Action action);
};

}  // namespace Tavro::Framework::MotionSystem
