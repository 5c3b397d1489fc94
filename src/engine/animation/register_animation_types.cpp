#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/tween_animation.h"
#include "engine/core/game.h"
#include "engine/register_types.h"
#include "engine/render/model.h"

namespace Tavro::Engine {

namespace {

/// A loader of assets that are read from "<path>.json" by their own Read.
template <class T>
Asset<T> ReadFromJson(const std::string& path) {
    const auto json = Game::Current().Content.ReadJson(path + ".json");
    return json ? T::Read(*json, path) : nullptr;
}

/// A clip with a file of its own, or one of a model: "models/walker:Move".
Asset<AnimationClip> LoadClip(const std::string& path) {
    auto clip = Model::FindClip(path);
    return clip ? clip : ReadFromJson<AnimationClip>(path);
}

/// A machine as its file has it, or with the clips that a model has under the same names:
/// "Animations/Unit:models/golem".
Asset<AnimatorAsset> LoadMachine(const std::string& path) {
    const size_t colon = path.find(':');
    if (colon == std::string::npos) return ReadFromJson<AnimatorAsset>(path);
    auto& assets = Game::Current().Assets;
    const auto original = assets.Load<AnimatorAsset>(path.substr(0, colon));
    const auto model = assets.Load<Model>(path.substr(colon + 1));
    if (!original || !model) return nullptr;
    auto machine = std::make_shared<AnimatorAsset>(*original);
    for (const auto& [name, clip] : model->Clips)
        machine->SetClip(name, Asset<AnimationClip>(model, clip.get()));
    return machine;
}

}  // namespace

void RegisterAnimationTypes(TypeRegistry& types) {
    types.Add<Animator, ClipPlayer, TweenAnimation>();
    auto& assets = Game::Current().Assets;
    assets.SetLoader<AnimationClip>(LoadClip);
    assets.SetLoader<AnimatorAsset>(LoadMachine);
}

}  // namespace Tavro::Engine
