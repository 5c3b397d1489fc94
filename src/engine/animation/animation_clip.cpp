#include "engine/animation/animation_clip.h"

#include <algorithm>

#include "engine/core/asset_reader.h"

namespace Tavro::Engine {

namespace {

Quat ToQuat(const Vec4& value) { return Quat(value.w, value.x, value.y, value.z); }

/// A key is [seconds, value]; a value is a number, a switch, a colour or a list of numbers.
void ReadKeys(AnimationTrack& track, const Foundation::Json& json, FieldReader& reader) {
    if (json.Items().empty()) reader.Fail("a list of keys, [seconds, value], expected");
    for (const auto& key : json.Items()) {
        const FieldReader::Within place(reader, track.Times.size());
        if (key.Items().size() != 2) reader.Fail("a key, [seconds, value], expected");
        float time = 0;
        FieldTraits<float>::Read(time, key.Items()[0], reader);
        if (!track.Times.empty() && time <= track.Times.back()) reader.Fail("keys stand in the order of their times");

        const Foundation::Json& written = key.Items()[1];
        Vec4 value{0};
        if (track.Target == TrackTarget::Rotation) {
            Vec3 degrees{0};
            FieldTraits<Vec3>::Read(degrees, written, reader);
            const Quat rotation = FromEuler(degrees);
            value = Vec4(rotation.x, rotation.y, rotation.z, rotation.w);
        } else if (written.IsBool()) {
            value.x = written.AsBool() ? 1 : 0;
        } else if (written.IsNumber()) {
            value.x = static_cast<float>(written.AsNumber());
        } else if (written.IsString()) {
            FieldTraits<Vec4>::Read(value, written, reader);
        } else {
            if (written.Items().empty() || written.Items().size() > 4) reader.Fail("up to four numbers expected");
            for (size_t i = 0; i < written.Items().size(); ++i)
                FieldTraits<float>::Read(value[static_cast<int>(i)], written.Items()[i], reader);
        }
        track.Times.push_back(time);
        track.Values.push_back(value);
    }
}

void ReadTarget(AnimationTrack& track, const std::string& name, FieldReader& reader) {
    const auto dot = name.rfind('.');
    if (name == "position") {
        track.Target = TrackTarget::Position;
    } else if (name == "rotation") {
        track.Target = TrackTarget::Rotation;
    } else if (name == "scale") {
        track.Target = TrackTarget::Scale;
    } else if (name == "active") {
        track.Target = TrackTarget::Active;
        track.Blend = KeyBlend::Step;
    } else if (dot != std::string::npos) {
        track.Target = TrackTarget::Field;
        track.Component = name.substr(0, dot);
        track.Field = name.substr(dot + 1);
    } else {
        reader.Fail("position, rotation, scale, active or a component's field, \"Image.colour\", expected");
    }
}

}  // namespace

Vec4 BlendTrackValues(TrackTarget target, const Vec4& from, const Vec4& to, float ratio) {
    if (target == TrackTarget::Active) return ratio < 0.5f ? from : to;
    if (target != TrackTarget::Rotation) return glm::mix(from, to, ratio);
    const Quat between = glm::slerp(ToQuat(from), ToQuat(to), ratio);
    return {between.x, between.y, between.z, between.w};
}

Vec4 AnimationTrack::Sample(float time) const {
    const auto next = std::upper_bound(Times.begin(), Times.end(), time);
    if (next == Times.begin()) return Values.front();
    if (next == Times.end()) return Values.back();
    const auto i = static_cast<size_t>(next - Times.begin());
    if (Blend == KeyBlend::Step) return Values[i - 1];
    float ratio = (time - Times[i - 1]) / (Times[i] - Times[i - 1]);
    if (Blend == KeyBlend::Smooth) ratio = ratio * ratio * (3 - 2 * ratio);
    return BlendTrackValues(Target, Values[i - 1], Values[i], ratio);
}

Asset<AnimationClip> AnimationClip::Read(const Foundation::Json& json, const std::string& path) {
    AssetReader reader(path);
    auto clip = std::make_shared<AnimationClip>();
    clip->Name = path.substr(path.rfind('/') + 1);
    for (const auto& [name, value] : json.Members()) {
        const FieldReader::Within member(reader, name);
        if (name == "length") {
            FieldTraits<float>::Read(clip->Length, value, reader);
        } else if (name == "tracks") {
            for (const auto& description : value.Items()) {
                const FieldReader::Within item(reader, clip->Tracks.size());
                AnimationTrack common{.Path = description["on"].AsString()};
                if (const auto* blend = description.Find("blend"))
                    FieldTraits<KeyBlend>::Read(common.Blend, *blend, reader);
                for (const auto& [target, keys] : description.Members()) {
                    if (target == "on" || target == "blend") continue;
                    const FieldReader::Within place(reader, target);
                    AnimationTrack track = common;
                    ReadTarget(track, target, reader);
                    ReadKeys(track, keys, reader);
                    clip->Tracks.push_back(std::move(track));
                }
            }
        } else if (name == "events") {
            for (const auto& description : value.Items()) {
                const FieldReader::Within item(reader, clip->Events.size());
                AnimationClipEvent event{.Operation = description["call"].AsString(), .Argument = description["with"]};
                FieldTraits<float>::Read(event.Time, description["at"], reader);
                clip->Events.push_back(std::move(event));
            }
        } else {
            reader.Fail("a clip has no such member");
        }
    }
    if (clip->Length <= 0) {
        for (const auto& track : clip->Tracks)
            clip->Length = std::max(clip->Length, track.Times.back());
    }
    return clip;
}

}  // namespace Tavro::Engine
