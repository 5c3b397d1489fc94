#pragma once

#include <string>

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// What clips and tweens can move: the pose of an object, its active flag, or a described field of a component.
struct ValueName {
    enum class Kind : uint8_t { Position, Rotation, Scale, Active, Field };

    Kind Of = Kind::Position;
    std::string Component, Field;  // for Kind::Field

    /// The value for what a file or a person writes: rotations are written in degrees.
    Vec4 FromWritten(const Vec4& numbers) const;
    /// One value upon another.
    Vec4 Add(const Vec4& base, const Vec4& more) const;
    /// Between two values, as a vector of up to four numbers; rotations are quaternions, x y z w. The ratio may lie
    /// beyond 0 and 1.
    Vec4 Blend(const Vec4& from, const Vec4& to, float ratio) const;
};

/// In files: "position", "rotation", "scale", "active", or a field such as "CanvasGroup.alpha".
template <>
struct FieldTraits<ValueName> : PlainField {
    static void Read(ValueName& name, const Foundation::Json& json, FieldReader& reader);
};

/// Numbers as they are written in a file: one, a switch, a colour, or a list of up to four.
struct WrittenNumbers {
    Vec4 Numbers{0};
};
template <>
struct FieldTraits<WrittenNumbers> : PlainField {
    static void Read(WrittenNumbers& value, const Foundation::Json& json, FieldReader& reader);
};

/// One such value of one object.
class AnimatedValue {
public:
    AnimatedValue() = default;
    /// Leads nowhere when the object lacks it.
    AnimatedValue(SceneObject& object, const ValueName& name);

    /// Whether it is still there.
    explicit operator bool() const { return _object && (!_field || _owner); }

    Vec4 Get() const;
    void Set(const Vec4& value) const;

private:
    ValueName::Kind _kind = ValueName::Kind::Position;
    Ref<SceneObject> _object;
    Ref<Component> _owner;  // of a field
    const FieldInfo* _field = nullptr;
    void* _instance = nullptr;  // as the field takes it
};

}  // namespace Tavro::Engine
