#include "engine/animation/animator.h"
#include "engine/core/game.h"
#include "engine/register_types.h"

namespace Tavro::Engine {

namespace {

/// A loader of assets that are read from "<path>.json" by their own Read.
template <class T>
Asset<T> ReadFromJson(const std::string& path) {
    const auto json = Game::Current().Content.ReadJson(path + ".json");
    return json ? T::Read(*json, path) : nullptr;
}

}  // namespace

void RegisterAnimationTypes(TypeRegistry& types) {
    types.Add<Animator>();
    auto& assets = Game::Current().Assets;
    assets.SetLoader<AnimationClip>(ReadFromJson<AnimationClip>);
    assets.SetLoader<AnimatorAsset>(ReadFromJson<AnimatorAsset>);
}

}  // namespace Tavro::Engine
