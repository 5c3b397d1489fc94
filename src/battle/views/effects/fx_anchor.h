#pragma once

#include <string>

#include "engine/core/described.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {
class SceneObject;
}

namespace Tavro::Gameplay::EffectSystem {

/// Something that beams and missiles start or end at.
class IFXAnchor {
public:
    virtual ~IFXAnchor() = default;
    /// What is attached to it should stop.
    virtual Engine::Event<Engine::SceneObject&>& OnInterruptEffectEvent() = 0;
    virtual Engine::SceneObject& AnchorObject() const = 0;
    virtual bool IsReady() const = 0;
    /// Without one of that name the anchor is its own object, and the answer false.
    virtual bool TryGetAnchor(Engine::SceneObject*& anchor, const std::string& anchorName) = 0;
};

/// The object's anchor of that name; without one its own node, and a warning in the asker's name. Null when it is gone.
Engine::SceneObject* FindAnchorNode(IFXAnchor* object, const std::string& anchorName, std::string_view asker);

/// Flags: which of a missile's start and end effects play where the missile is, and not on the unit.
TAVRO_ENUM(MotionEffectAttachType, int32_t, None = 0, AttachStart = 1, AttachEnd = 2, AttachStartAndEnd = 3)

}  // namespace Tavro::Gameplay::EffectSystem
