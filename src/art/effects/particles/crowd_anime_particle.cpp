/*
 * Drives a set of ready-made object copies from the living particles of a system, slot by slot.
 * AddSteps turns the chosen options into steps, and OnLateUpdate shows or hides each copy and
 * hands the particle of a shown one to Adjust. The steps find their copy through _slotNow, and the
 * lists of renderers, animators and clip players are indexed by the same slot.
 */
#include "art/effects/particles/crowd_anime_particle.h"

#include <algorithm>

#include "art/phase_clock.h"
#include "framework/material_extension.h"

namespace Tavro::TechArt {

void CrowdAnimeParticle::RendererArrayData::Describe(Engine::Type<RendererArrayData>& type) {
    type.Fields(TAVRO_MEMBERS(RendererArrayData, ListRender));
}

void CrowdAnimeParticle::Describe(Engine::Type<CrowdAnimeParticle>& type) {
    using T = CrowdAnimeParticle;
    type.Inherit<ParticleRules>();
    type.Fields(TAVRO_MEMBERS(T, SourceObj, UserColorType, ColorMaxOverLifetime, ColorMinOverLifetime, UserSizeType,
                              SizeMaxOverLifetime, SizeMinOverLifetime, UserRotationType, UserAnimePlayType,
                              SourceTimeLength, UserSpaceForceType, _userCache, _userRenderer, _userAnimeName,
                              _userAnime, _userAnimator, _userAnimatorStateID, _maxCount, _renderCount, _AnimatorOn));
    type.Operation("CreateObjCache", &T::CreateObjCache).Operation("CreateCache", &T::CreateCache);
    type.Operation("CheckAnimatorOn", &T::CheckAnimatorOn).Operation("CreateAnimeCache", &T::CreateAnimeCache);
    type.Operation("ClearCacheObj", &T::ClearCacheObj);
}

void CrowdAnimeParticle::OnEnable() {
    if (!HasCopies()) SetEnabled(false);
    SetupUserCtrl();
}

void CrowdAnimeParticle::OnLateUpdate() {
    // The index is a member because the steps read it. The system and both bounds are tested anew
    // for each slot, since hooks run by SetActive may change them. With 3 particles and 5 copies,
    // slots 0 to 2 are shown and adjusted, while 3 and 4 are hidden.
    for (_slotNow = 0; UserPSystem && _slotNow < std::min(_maxCount, _userCache.size()); ++_slotNow) {
        const auto& copy = _userCache[_slotNow];
        if (!copy) continue;
        copy->SetActive(_slotNow < UserPSystem->Particles().size());
        // The copy's hooks have just run, and may have changed anything.
        if (copy && _slotNow < UserPSystem->Particles().size()) Adjust(UserPSystem->Particles()[_slotNow]);
    }
}

template <class Step>
void CrowdAnimeParticle::AddToCopy(Step step) {
    // The step is kept by value and runs long after this call, so it must not capture locals by
    // reference. It gets no access to the engine's particle, only to the computed values and the
    // copy.
    AdjustOneParticle.push_back(
        [this, step](const ParticleNow& now, Engine::Particle&) { step(now, *_userCache[_slotNow]); });
}

void CrowdAnimeParticle::AddSteps() {
    CheckColorType();
    CheckSizeType();
    using enum CrowdForceType;
    // This relies on the enum's order, in which the two timed kinds come last. Zaxis_Line passes
    // true and false, Point_Time false and true.
    if (const auto force = UserSpaceForceType; force != OFF)
        AddForce(force == Zaxis_Line || force == Zaxis_Line_Time, force >= Point_Time);
    CheckRotationType();
    AddToCopy([this](const ParticleNow& now, Engine::SceneObject& copy) {
        copy.SetPosition(_isLocal ? Object().ToWorld(now.Position) : now.Position);
    });
    CheckAnimePlayType();
}

void CrowdAnimeParticle::CheckColorType() {
    if (UserColorType == ColorType::OFF) return;
    // For Gradient_Max both ends are the same gradient, which leaves no spread between them. The
    // pointers lead to members, so they stay good after this method returns.
    const auto* min = UserColorType == ColorType::Gradient_Max ? &ColorMaxOverLifetime : &ColorMinOverLifetime;
    AddToCopy([this, min](const ParticleNow& now, Engine::SceneObject&) {
        // The renderers are noted in a separate authoring step, so their list can be shorter than
        // that of the copies.
        if (_slotNow >= _userRenderer.size()) return;
        const Engine::Colour colour = Engine::Colour32(UserPSystem->CurrentColour(now)).ToColour() *
                                      now.BetweenOverLife(ColorMaxOverLifetime, *min);
        const auto& renderers = _userRenderer[_slotNow].ListRender;
        for (size_t i = 0; i < std::min(_renderCount, renderers.size()); ++i) {
            if (Engine::Material* material = renderers[i] ? renderers[i]->OwnMaterial() : nullptr)
                Framework::MaterialExtension::SetMainColor(*material, colour);
        }
    });
}

void CrowdAnimeParticle::CheckSizeType() {
    if (UserSizeType == SizeType::OFF) return;
    const auto* min = UserSizeType == SizeType::Curve_Max ? &SizeMaxOverLifetime : &SizeMinOverLifetime;
    AddToCopy([this, min](const ParticleNow& now, Engine::SceneObject& copy) {
        // One number serves all three axes and replaces the copy's own scale, so a source that was
        // scaled by hand loses that scale.
        copy.SetLocalScale(
            Engine::Vec3(UserPSystem->CurrentSize(now) * now.BetweenOverLife(SizeMaxOverLifetime, *min)));
    });
}

void CrowdAnimeParticle::CheckRotationType() {
    using enum CrowdRotationType;
    using Engine::SceneObject;
    // Only a local system needs the object's rotation; otherwise the identity leaves the
    // particle's values as they are.
    const auto space = [this] { return _isLocal ? Object().Rotation() : Engine::Quat(1, 0, 0, 0); };
    const auto spin = [this](const ParticleNow& now) { return Engine::AngleAxis(now.Rotation, _axisNow); };
    if (UserRotationType == OFF) return;
    if (UserRotationType == ParicleSystem) {
        return AddToCopy([space](const ParticleNow& now, SceneObject& copy) {
            copy.SetRotation(space() * Engine::AngleAxis(now.Rotation, now.Axis));
        });
    }
    if (UserRotationType == EulerAngle) {
        return AddToCopy([this, space, spin](const ParticleNow& now, SceneObject& copy) {
            copy.SetRotation(space() * StartRotation(now) * spin(now));
        });
    }
    const Engine::Vec3 base = BaseDirection(UserRotationType, Local_Z_to_Speed_Dir);
    // Again the enum's order decides: the three speed directions end at Local_X_to_Speed_Dir, and
    // the three kinds after it look at the target.
    if (UserRotationType <= Local_X_to_Speed_Dir) {
        return AddToCopy([base, space, spin](const ParticleNow& now, SceneObject& copy) {
            // The product works from right to left: the copy first spins by the particle's angle,
            // then turns so that its base direction lies along the velocity.
            copy.SetRotation(Engine::FromToRotation(base, space() * now.Velocity) * spin(now));
        });
    }
    AddToCopy([this, base, spin](const ParticleNow& now, SceneObject& copy) {
        // Tested on every run, so a target may be given or lost later; without one the copy keeps
        // its last rotation.
        if (!TargetTfmForLookAt) return;
        const Engine::Vec3 from = _isLocal ? Object().ToWorld(now.Position) : now.Position;
        copy.SetRotation(Engine::FromToRotation(base, TargetTfmForLookAt->Position() - from) * spin(now));
    });
}

void CrowdAnimeParticle::CheckAnimePlayType() {
    if (UserAnimePlayType == AnimePlayType::OFF) return;
    // Remains in force for Normalize_Time, the one type without a branch below.
    std::function<float(const ParticleNow&)> time = &ParticleNow::TimeRatio;
    if (UserAnimePlayType == AnimePlayType::Source_Time_Once) {
        time = [this](const ParticleNow& now) { return OnceRatio(now.Seconds(), SourceTimeLength); };
    } else if (UserAnimePlayType == AnimePlayType::Source_Time_Loop && _AnimatorOn) {  // forwards and back in turn
        time = [this](const ParticleNow& now) {
            // One round takes two source lengths. With a length of 1 and 1.5 seconds gone, a loop
            // ratio of 0.75 doubles to 1.5, which folds back to 0.5.
            return Engine::PingPong(2 * LoopRatio(now.Seconds(), 2 * SourceTimeLength), 1);
        };
    } else if (UserAnimePlayType == AnimePlayType::Source_Time_Loop) {
        time = [this](const ParticleNow& now) { return LoopRatio(now.Seconds(), SourceTimeLength); };
    }

    // The choice between animator and clip player is made once, as the steps are built, and not on
    // each frame.
    if (_AnimatorOn) {
        return AddToCopy([this, time](const ParticleNow& now, Engine::SceneObject&) {
            // Play is called on each frame with the computed time, so the particle's age sets the
            // pose and not the animator's own clock.
            if (_slotNow < _userAnimator.size() && _userAnimator[_slotNow])
                _userAnimator[_slotNow]->Play(_userAnimatorStateID, /*layer=*/0, time(now));
        });
    }
    AddToCopy([this, time](const ParticleNow& now, Engine::SceneObject&) {
        if (_slotNow >= _userAnime.size() || !_userAnime[_slotNow]) return;
        _userAnime[_slotNow]->SetNormalizedTime(_userAnimeName, time(now));
        _userAnime[_slotNow]->Play();
    });
}

}  // namespace Tavro::TechArt
