#pragma once

#include "media/component_cache.h"
#include "media/fades/alpha_modifier.h"

namespace Tavro::Framework {

/// A modifier of a list of renderers, through the main colour of each one's own material, or of projector animations,
/// through their start colour. One that finds nothing to drive removes itself.
template <class T>
class ListAlphaModifier : public AlphaModifier {
public:
    using Targets = std::vector<Engine::Ref<T>>;

protected:
    virtual Targets FindTargets() = 0;
    void Backup() override;
    void Restore() override { ListAlphaModifier::OnSetAlpha(1); }
    void OnSetAlpha(float alpha) override;

    Targets _targets;
    std::vector<float> _originAlpha;
};
extern template class ListAlphaModifier<Engine::Renderer>;
extern template class ListAlphaModifier<Art::ProjectorAnime>;

/// Of the mesh on its own object. It starts at 0 when that is disabled.
class MeshAlphaModifier : public ListAlphaModifier<Engine::Renderer> {
public:
    static void Describe(Engine::Type<MeshAlphaModifier>& type) { type.Inherit<AlphaModifier>(); }

private:
    Targets FindTargets() override;
    void Backup() override;
};

/// Of all renderers on and below its object that a cache lists.
template <class CacheType>
class BaseRenderersAlphaModifier : public ListAlphaModifier<Engine::Renderer> {
public:
    const Targets& Renderer() const { return _targets; }

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.template Inherit<AlphaModifier>();
    }

private:
    Targets FindTargets() override {
        const auto& found = CacheType::GetComponentsInChildren(Object());
        return {found.begin(), found.end()};
    }
};

class MeshesAlphaModifier : public BaseRenderersAlphaModifier<MeshRendererCache> {};
class SkinnedMeshesAlphaModifier : public BaseRenderersAlphaModifier<SkinnedMeshRendererCache> {};
class SkinnedMeshesModifier : public BaseRenderersAlphaModifier<SkinnedMeshRendererCache> {};
class RenderersAlphaModifier : public BaseRenderersAlphaModifier<RendererCache> {};

/// Of the projector animation on its own object.
class ProjectorAlphaModifier : public ListAlphaModifier<Art::ProjectorAnime> {
public:
    static void Describe(Engine::Type<ProjectorAlphaModifier>& type) { type.Inherit<AlphaModifier>(); }

private:
    Targets FindTargets() override;
};

/// Of all projector animations on and below its object.
class ProjectorsAlphaModifier : public ListAlphaModifier<Art::ProjectorAnime> {
public:
    static void Describe(Engine::Type<ProjectorsAlphaModifier>& type) { type.Inherit<AlphaModifier>(); }

private:
    Targets FindTargets() override { return ProjectorAnimeCache::GetComponentsInChildren(Object()); }
};

}  // namespace Tavro::Framework
