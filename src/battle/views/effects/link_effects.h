#pragma once

#include <string>

#include "assets/factories/resource_factory.h"
#include "battle/views/effects/fx_anchor.h"

namespace Tavro::Gameplay::EffectSystem {

/// The packs of a beam: at its source, between its ends, and at its target. All three start together.
struct LinkEffectData {
    std::string EffectStart, EffectLink, EffectEnd;
};

/// Where the beam pack of the same name is fastened.
class FXLinkData : public Engine::Described {
public:
    std::string FromAnchor = "Root", ToAnchor = "Root";
    /// It follows both anchors, until its pack ends, its source interrupts its effects or an end is no longer ready.
    bool IsAttach = false;

    static void Describe(Engine::Type<FXLinkData>& type);
};

/// Plays beams. The lines of a beam pack, drawn from the origin along +Z, are scaled until they span the two ends, and
/// have their own shape again afterwards.
class LinkEffectsFactory {
public:
    static void PlayLinkEffect(const Engine::Vec3& from, const Engine::Vec3& to, const LinkEffectData& effectData,
                               float effectScale = 1, float effectSpeed = 1);
    /// While an attached beam runs from the one to the other, only the start and the end effect are played.
    static void PlayLinkEffect(IFXAnchor& fromObject, IFXAnchor& toObject, const LinkEffectData& effectData,
                               float effectScale = 1, float effectSpeed = 1);

    /// True from the frame in which the beam begins to follow.
    static bool CheckExistAttachLinkEffect(const Engine::SceneObject& from, const Engine::SceneObject& to);

    /// One that is missing is logged, and arrives as none.
    static void LoadFXLink(const std::string& path, Foundation::Handler<void(Engine::Asset<FXLinkData>)> onLoaded);
};

}  // namespace Tavro::Gameplay::EffectSystem
