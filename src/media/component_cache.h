#pragma once

#include <vector>

#include "art/projector_anime.h"
#include "engine/animation/animator.h"
#include "engine/render/particle_system.h"
#include "engine/render/skinned_renderer.h"
#include "framework/object_extension.h"

namespace Tavro::Framework {

/// Lists every T on and below its object, inactive ones too, at the first request; later changes of the tree aren't
/// seen, and what has ended stays in the list as none. `RendererCache::GetComponentsInChildren(object)`
template <class Self, class T>
class Cache : public Engine::Component {
public:
    using List = std::vector<Engine::Ref<T>>;

    static const List& GetComponentsInChildren(Engine::SceneObject& gameObject) {
        Cache& cache = *GameObjectExtension::GetOrAddComponent<Self>(gameObject);
        if (!std::exchange(cache._isFilled, true)) cache.Fill();
        return cache._components;
    }

    static void Describe(Engine::Type<Self>&) {}

private:
    void Fill() {
        if constexpr (std::is_same_v<T, Engine::SceneObject>) {
            GameObjectExtension::DoRecursively(Object(), [&](T& node) { _components.emplace_back(&node); });
        } else {
            const std::vector<T*> found = Object().template GetAllInChildren<T>(/*includeInactive=*/true);
            _components.assign(found.begin(), found.end());
        }
    }

    List _components;
    bool _isFilled = false;
};

class TransformCache : public Cache<TransformCache, Engine::SceneObject> {};
class AnimatorCache : public Cache<AnimatorCache, Engine::Animator> {};
class RendererCache : public Cache<RendererCache, Engine::Renderer> {};
class MeshRendererCache : public Cache<MeshRendererCache, Engine::MeshRenderer> {};
class SkinnedMeshRendererCache : public Cache<SkinnedMeshRendererCache, Engine::SkinnedRenderer> {};
class ParticleSystemCache : public Cache<ParticleSystemCache, Engine::ParticleSystem> {};
class ProjectorCache : public Cache<ProjectorCache, Engine::Projector> {};
class ProjectorAnimeCache : public Cache<ProjectorAnimeCache, Art::ProjectorAnime> {};

/// Calls the action with each of a cache's components that still exists.
template <class CacheType, class Action>
void ForEachCached(Engine::SceneObject& gameObject, const Action& action) {
    for (const auto& component : CacheType::GetComponentsInChildren(gameObject)) {
        if (component) action(*component);
    }
}

}  // namespace Tavro::Framework
