/*
 * Applies a fade's factor to renderers or projector animations. Backup finds the targets and
 * records the alpha of each; later writes multiply that record by the factor, so repeated fades
 * don't add up. The AlphaOf and WriteAlpha overloads hide where a target keeps its alpha.
 */
#include "media/fades/renderer_alpha_modifiers.h"

#include "framework/material_extension.h"

namespace Tavro::Framework {

namespace {

float AlphaOf(Art::ProjectorAnime& anime) { return anime.StartColor.a; }
void WriteAlpha(Art::ProjectorAnime& anime, float alpha) { anime.StartColor.a = alpha; }

float AlphaOf(Engine::Renderer& renderer) {
    const auto material = renderer.SharedMaterial();
    return material ? MaterialExtension::GetMainColor(*material).a : 1;
}

void WriteAlpha(Engine::Renderer& renderer, float alpha) {
    if (Engine::Material* material = renderer.OwnMaterial())
        MaterialExtension::SetMainColor(*material, {Engine::Vec3(MaterialExtension::GetMainColor(*material)), alpha});
}

template <class Targets, class T>
Targets OneOrNone(T* target) {
    return target ? Targets{target} : Targets{};
}

}  // namespace

template <class T>
void ListAlphaModifier<T>::Backup() {
    _targets = FindTargets();
    std::erase(_targets, nullptr);
    if (_targets.empty()) return Engine::SceneObject::Destroy(this);
    _targetAlpha = _currentAlpha = 1;
    // _originAlpha[i] belongs to _targets[i], so neither list may be reordered or shortened later.
    for (const auto& target : _targets)
        _originAlpha.push_back(AlphaOf(*target));
}

template <class T>
void ListAlphaModifier<T>::OnSetAlpha(float alpha) {
    for (size_t i = 0; i < _targets.size(); ++i) {
        // A recorded 0.6 and a factor of 0.5 give 0.3. A target that has gone keeps its slot.
        if (_targets[i]) WriteAlpha(*_targets[i], _originAlpha[i] * alpha);
    }
}

// A further target type needs its line here, an extern line in the header and both alpha
// overloads.
template class ListAlphaModifier<Engine::Renderer>;
template class ListAlphaModifier<Art::ProjectorAnime>;

MeshAlphaModifier::Targets MeshAlphaModifier::FindTargets() {
    return OneOrNone<Targets>(Object().Get<Engine::MeshRenderer>());
}

void MeshAlphaModifier::Backup() {
    ListAlphaModifier::Backup();
    // A disabled mesh counts as faded out, so a later request for 1 rises from 0.
    if (!_targets.empty() && !_targets.front()->IsEnabled()) _targetAlpha = _currentAlpha = 0;
}

ProjectorAlphaModifier::Targets ProjectorAlphaModifier::FindTargets() {
    return OneOrNone<Targets>(Object().Get<Art::ProjectorAnime>());
}

}  // namespace Tavro::Framework
