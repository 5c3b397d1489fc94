/*
 * Builds the copies and the lists that the crowd works from. CreateObjCache has to come first,
 * because CreateCache and CreateAnimeCache walk the list of copies that it fills. CrowdAuthor runs
 * the whole sequence on creation, unless the crowd already has copies. ClearCacheObj undoes the
 * cloning with the help of _clones, which holds what this instance made.
 */
#include "art/effects/particles/crowd_anime_particle.h"
#include "engine/core/console.h"

namespace Tavro::TechArt {

namespace {

/// Copies that are hidden for want of a particle count, too.
template <class T>
T* InCopy(const Engine::Ref<Engine::SceneObject>& copy) {
    return copy ? copy->GetInChildren<T>(/*includeInactive=*/true) : nullptr;
}

std::vector<Engine::Ref<Engine::Renderer>> RenderersOf(const Engine::Ref<Engine::SceneObject>& copy) {
    if (!copy) return {};
    const auto all = copy->GetAllInChildren<Engine::Renderer>(/*includeInactive=*/true);
    return {all.begin(), all.end()};
}

/// The state of its first layer; for a machine that has not run yet, the one that it starts in.
int32_t StateOf(const Engine::Animator& animator) {
    const int32_t current = animator.CurrentState().FullPathHash;
    // A hash of 0 counts as no state yet, and the entry state of the first layer's first group
    // stands in. Without layers there is nothing to look up, so 0 is returned.
    if (current != 0 || animator.LayerCount() == 0) return current;
    const Engine::AnimatorLayer& layer = animator.Machine()->Layers.front();
    return layer.States[layer.Groups.front().Entry].FullPathHash;
}

}  // namespace

void CrowdAnimeParticle::CreateObjCache() {
    UserPSystem = Object().Get<Engine::ParticleSystem>();
    UserTfm = &Object();
    // A missing system or source counts as zero particles, which leaves the list of copies empty.
    _maxCount = UserPSystem && SourceObj ? UserPSystem->MaxCount : 0;
    Engine::Console::Current().Info("Create!!");
    _userCache.clear();
    if (_maxCount == 0) return;

    if (SourceObj->Parent() != &Object()) SourceObj->SetParent(&Object());
    SourceObj->SetPosition(Object().Position());
    // The source itself takes slot 0, so a system of 5 particles needs only 4 clones.
    _userCache.push_back(SourceObj);
    if (_maxCount < 2) return;
    while (_userCache.size() < _maxCount)
        _userCache.push_back(SourceObj->Clone(&Object()));
    // Starts at 1 to leave the source out, so that ClearCacheObj destroys clones only.
    _clones.emplace(_userCache.begin() + 1, _userCache.end());
}

void CrowdAnimeParticle::CreateCache() {
    // The source's count caps how many renderers of each copy CheckColorType colours.
    _renderCount = RenderersOf(SourceObj).size();
    _userRenderer.clear();
    for (const auto& copy : _userCache)
        _userRenderer.push_back({RenderersOf(copy)});
}

void CrowdAnimeParticle::CheckAnimatorOn() { _AnimatorOn = InCopy<Engine::Animator>(SourceObj) != nullptr; }

void CrowdAnimeParticle::CreateAnimeCache() {
    auto& console = Engine::Console::Current();
    // The animator is asked for first, in step with CheckAnimatorOn: a source that has both kinds
    // is played through its animator.
    if (InCopy<Engine::Animator>(SourceObj)) {
        CreateAnimeGenericCache();
        console.Info("Rig Animator");
    } else if (InCopy<Engine::ClipPlayer>(SourceObj)) {
        CreateAnimeLagecyCache();
        console.Info("Rig Lagecy");
    } else {
        console.Info("Rig None");
    }
}

void CrowdAnimeParticle::CreateAnimeLagecyCache() {
    _userAnime.clear();
    for (const auto& copy : _userCache)
        _userAnime.push_back(InCopy<Engine::ClipPlayer>(copy));
    const auto clip = !_userAnime.empty() && _userAnime.front() ? _userAnime.front()->DefaultClip() : nullptr;
    _userAnimeName = clip ? clip->Name : "";
}

void CrowdAnimeParticle::CreateAnimeGenericCache() {
    auto& console = Engine::Console::Current();
    _userAnimator.clear();
    _userAnimatorStateID = 0;
    for (const auto& copy : _userCache) {
        // Taken before the entry is added, the size is this copy's slot.
        const size_t slot = _userAnimator.size();
        const auto& animator = _userAnimator.emplace_back(InCopy<Engine::Animator>(copy));
        if (!animator) {
            console.Info("Error State");
            continue;
        }
        const int32_t state = StateOf(*animator);
        console.Info("Has state int=={0}=={1}", slot, state);
        // All copies are played with the first one's state, so the states of the others are only
        // logged.
        if (slot == 0) _userAnimatorStateID = state;
    }
    console.Info("{0}=={1}", _userAnimator.size(), _userAnimatorStateID);
}

void CrowdAnimeParticle::ClearCacheObj() {
    auto& console = Engine::Console::Current();
    // No list means that this instance never cloned, an empty one that its clones are already
    // gone. The list isn't a described field, so it doesn't cover copies that came with a file.
    if (!_clones) return console.Info("Null Array");
    if (_clones->empty()) return console.Info("Zero Array");
    for (const auto& clone : *_clones) {
        if (!clone) continue;
        clone->DestroyNow();
        console.Info("Delete Cache Obj");
    }
    _clones->clear();
    // The source lives on but leaves the list too, so HasCopies turns false and the copies can be
    // made anew.
    _userCache.clear();
}

void CrowdAuthor::OnCreate() {
    auto* crowd = Object().Get<CrowdAnimeParticle>();
    if (!crowd || crowd->HasCopies()) return;
    crowd->CreateObjCache();
    crowd->CreateCache();
    crowd->CheckAnimatorOn();
    crowd->CreateAnimeCache();
}

}  // namespace Tavro::TechArt
