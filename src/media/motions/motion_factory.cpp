#include "media/motions/motion_factory.h"

#include <unordered_map>

namespace Tavro::Framework::MotionSystem {

using Engine::SceneObject;

namespace {

auto& MotionMap() {
    struct Motions {
        std::unordered_map<int, Engine::Ref<MotionPlayer>> ById;
    };
    return Engine::Game::Current().System<Motions>().ById;
}

}  // namespace

MotionPlayer& AsyncMotionFactory::CreateMotionPlayer() {
    SceneObject* object = SceneObject::Create("MotionPlayer");
    auto* player = object->AddComponent<MotionPlayer>();
    player->MotionAnchor = SceneObject::Create("MotionAnchor", object);
    return *player;
}

int AsyncMotionFactory::InitMotionPlayer(MotionPlayer& player, const MotionRequest& request) {
    player.FromPosition = request.From;
    player.ToPosition = request.To;
    player.MotionAnchor->SetLocalPosition(request.From);  // the start callbacks run before its first update
    MotionMap()[GetUID(&player)] = &player;
    BaseCurvePlayer* curves = player.CurvePlayer.Get();
    if (request.Data) {
        curves->Init(*request.Data);
    } else {
        LoadMotionData<MotionData>(request.Path,
                                   {curves, [curves](Engine::Asset<MotionData> data) { curves->Init(*data); }});
    }
    player.ProgressPlayer()->Init(request.ProgressData, request.IsLoop, 0);
    if (!request.IsLoop) player.OnStopCallbacks.push_back(&OnStopAction);
    if (request.IsAutoPlay) player.Play();
    if (request.RefObject) {
        player.Object().SetParent(request.RefObject);
        player.Object().SetLocalPosition(Engine::Vec3(0));
        player.Object().SetLocalEuler(Engine::Vec3(0));
    }
    return GetUID(&player);
}

Engine::Routine AsyncMotionFactory::OnStopAction(MotionPlayer& player) {
    DestroyMotionPlayer(player);
    return {};
}

bool AsyncMotionFactory::TryGetMotionPlayer(int uid, MotionPlayer*& motionPlayer) {
    const auto found = MotionMap().find(uid);
    motionPlayer = found == MotionMap().end() ? nullptr : found->second.Get();
    return motionPlayer != nullptr;
}

bool AsyncMotionFactory::StopMotion(int uid) {
    MotionPlayer* player = nullptr;
    if (!TryGetMotionPlayer(uid, player)) return false;
    player->Stop();
    DestroyMotionPlayer(*player);
    return true;
}

void AsyncMotionFactory::DestroyMotionPlayer(MotionPlayer& player) {
    Unregister(player);
    player.OnStopCallbacks = player.OnUpdateCallbacks = player.OnStartCallbacks = {};
    while (SceneObject* carried = player.MotionAnchor ? player.MotionAnchor->Child(0) : nullptr)
        carried->SetParent(nullptr);
    player.Object().Destroy();
}

void AsyncMotionFactory::Unregister(const MotionPlayer& player) { MotionMap().erase(GetUID(&player)); }
void AsyncMotionFactory::Dispose() { MotionMap().clear(); }

MotionFactory::Callbacks MotionFactory::Wrap(Action action) {
    if (!action) return {};
    return {[action = std::move(action)](MotionPlayer& player) {
        action(player);
        return Engine::Routine();
    }};
}

}  // namespace Tavro::Framework::MotionSystem
