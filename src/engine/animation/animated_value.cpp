/*
 * Lets clips and tweens read and write quite different things, poses, switches and component
 * fields, as plain vectors of four numbers. A ValueName says what is meant and how such vectors
 * are converted, added and blended. An AnimatedValue looks that name up once on an object; Get and
 * Set then use what was found without checking it, so the caller tests the value first.
 */
#include "engine/animation/animated_value.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

using Kind = ValueName::Kind;

namespace {

Vec4 FromQuat(const Quat& rotation) { return {rotation.x, rotation.y, rotation.z, rotation.w}; }
// The constructor takes w first, while the vector keeps it last.
Quat ToQuat(const Vec4& value) { return Quat(value.w, value.x, value.y, value.z); }

}  // namespace

Vec4 ValueName::FromWritten(const Vec4& numbers) const {
    return Of == Kind::Rotation ? FromQuat(FromEuler(Vec3(numbers))) : numbers;
}

Vec4 ValueName::Add(const Vec4& base, const Vec4& more) const {
    // Rotations are multiplied, not summed: `more` turns within the frame that `base` has already
    // turned.
    return Of == Kind::Rotation ? FromQuat(ToQuat(base) * ToQuat(more)) : base + more;
}

Vec4 ValueName::Blend(const Vec4& from, const Vec4& to, float ratio) const {
    // A switch has nothing in between: at 0.49 it is still `from`, at 0.5 it is `to`.
    if (Of == Kind::Active) return ratio < 0.5f ? from : to;
    if (Of == Kind::Rotation) return FromQuat(glm::slerp(ToQuat(from), ToQuat(to), ratio));
    return from + (to - from) * ratio;
}

void FieldTraits<ValueName>::Read(ValueName& name, const Foundation::Json& json, FieldReader& reader) {
    const std::string& text = json.AsString();
    const auto dot = text.rfind('.');
    if (text == "position") {
        name.Of = Kind::Position;
    } else if (text == "rotation") {
        name.Of = Kind::Rotation;
    } else if (text == "scale") {
        name.Of = Kind::Scale;
    } else if (text == "active") {
        name.Of = Kind::Active;
    } else if (dot != std::string::npos) {
        // The last dot splits the text, so "CanvasGroup.alpha" becomes component "CanvasGroup" and
        // field "alpha".
        name = {Kind::Field, text.substr(0, dot), text.substr(dot + 1)};
    } else {
        reader.Fail("position, rotation, scale, active or a component's field, \"CanvasGroup.alpha\", expected");
    }
}

void FieldTraits<WrittenNumbers>::Read(WrittenNumbers& value, const Foundation::Json& json, FieldReader& reader) {
    Vec4& numbers = value.Numbers;
    // Numbers that the file leaves out stay 0, whatever the value held before.
    numbers = Vec4(0);
    if (json.IsBool()) {
        numbers.x = json.AsBool() ? 1 : 0;
    } else if (json.IsNumber()) {
        numbers.x = static_cast<float>(json.AsNumber());
    } else if (json.IsString()) {
        FieldTraits<Vec4>::Read(numbers, json, reader);
    } else {
        if (json.Items().empty() || json.Items().size() > 4) reader.Fail("up to four numbers expected");
        for (size_t i = 0; i < json.Items().size(); ++i)
            FieldTraits<float>::Read(numbers[static_cast<int>(i)], json.Items()[i], reader);
    }
}

AnimatedValue::AnimatedValue(SceneObject& object, const ValueName& name) : _kind(name.Of) {
    if (_kind != Kind::Field) {
        _object = &object;
        return;
    }
    const TypeInfo* type = Game::Current().Types.Find(name.Component);
    const FieldInfo* field = type ? type->FindField(name.Field) : nullptr;
    // Leaving here keeps _object null, and the value then tests as false.
    if (!field || !field->HasNumbers()) return;
    for (const auto& component : object.Components()) {
        // The first component that casts to the type wins; further ones of that type on the object
        // are not reached.
        void* instance = type->Cast(*component);
        if (!instance) continue;
        _object = &object;
        _owner = component.get();
        _field = field;
        _instance = instance;
        return;
    }
}

Vec4 AnimatedValue::Get() const {
    switch (_kind) {
        case Kind::Position: return Vec4(_object->LocalPosition(), 0);
        case Kind::Rotation: return FromQuat(_object->LocalRotation());
        case Kind::Scale: return Vec4(_object->LocalScale(), 0);
        case Kind::Active: return Vec4(_object->IsActiveSelf() ? 1 : 0, 0, 0, 0);
        case Kind::Field: break;
    }
    return _field->GetNumbers(_instance);
}

void AnimatedValue::Set(const Vec4& value) const {
    switch (_kind) {
        case Kind::Position: return _object->SetLocalPosition(Vec3(value));
        case Kind::Rotation: return _object->SetLocalRotation(ToQuat(value));
        case Kind::Scale: return _object->SetLocalScale(Vec3(value));
        // Inverse of Get, which gives 1 or 0; the threshold also settles a number in between.
        case Kind::Active: return _object->SetActive(value.x >= 0.5f);
        case Kind::Field: break;
    }
    _field->SetNumbers(_instance, value);
}

}  // namespace Tavro::Engine
