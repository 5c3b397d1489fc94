/*
 * Reads clips from JSON and samples their tracks. Reading checks the keys and converts their
 * values once, which lets Sample search and blend without checks of its own: a track that was read
 * has at least one key, as many values as times, and strictly rising times. Each mistake is
 * reported with its place in the file, which the nested Within objects build up.
 */
#include "engine/animation/animation_clip.h"

#include <algorithm>

#include "engine/core/asset_reader.h"

namespace Tavro::Engine {

namespace {

/// A key is [seconds, value].
void ReadKeys(AnimationTrack& track, const Foundation::Json& json, FieldReader& reader) {
    if (json.Items().empty()) reader.Fail("a list of keys, [seconds, value], expected");
    for (const auto& key : json.Items()) {
        const FieldReader::Within place(reader, track.Times.size());
        if (key.Items().size() != 2) reader.Fail("a key, [seconds, value], expected");
        float time = 0;
        FieldTraits<float>::Read(time, key.Items()[0], reader);
        // Equal times are refused too: Sample divides by the distance between two neighbouring
        // keys.
        if (!track.Times.empty() && time <= track.Times.back()) reader.Fail("keys stand in the order of their times");

        track.Times.push_back(time);
        WrittenNumbers value;
        FieldTraits<WrittenNumbers>::Read(value, key.Items()[1], reader);
        // Converted here, so that Sample blends rotations as quaternions and not as degrees.
        track.Values.push_back(track.Value.FromWritten(value.Numbers));
    }
}

}  // namespace

Vec4 AnimationTrack::Sample(float time) const {
    // Finds the first key later than `time`, so a key counts as reached at its own time. With keys
    // at 0, 1 and 3 and time 1, `next` is the key at 3 and the ratio is 0, which gives the value
    // at 1.
    const auto next = std::upper_bound(Times.begin(), Times.end(), time);
    if (next == Times.begin()) return Values.front();
    if (next == Times.end()) return Values.back();
    const auto i = static_cast<size_t>(next - Times.begin());
    if (Blend == KeyBlend::Step) return Values[i - 1];
    float ratio = (time - Times[i - 1]) / (Times[i] - Times[i - 1]);
    // Eases in and out: 0.25 becomes 0.0625 * 2.5 = 0.156, while 0, 0.5 and 1 stay as they are.
    if (Blend == KeyBlend::Smooth) ratio = ratio * ratio * (3 - 2 * ratio);
    return Value.Blend(Values[i - 1], Values[i], ratio);
}

Asset<AnimationClip> AnimationClip::Read(const Foundation::Json& json, const std::string& path) {
    AssetReader reader(path);
    auto clip = std::make_shared<AnimationClip>();
    clip->Name = path.substr(path.rfind('/') + 1);
    for (const auto& [name, value] : json.Members()) {
        const FieldReader::Within member(reader, name);
        if (name == "length") {
            FieldTraits<float>::Read(clip->Length, value, reader);
        } else if (!value.IsArray()) {
            reader.Fail("a list expected");
        } else if (name == "tracks") {
            for (const auto& description : value.Items()) {
                const FieldReader::Within item(reader, clip->Tracks.size());
                // Path and blend are shared by the whole description; each of its other members
                // becomes a track of its own, starting as a copy of this one.
                AnimationTrack common{.Path = description["on"].AsString()};
                if (const auto* blend = description.Find("blend"))
                    FieldTraits<KeyBlend>::Read(common.Blend, *blend, reader);
                for (const auto& [target, keys] : description.Members()) {
                    if (target == "on" || target == "blend") continue;
                    const FieldReader::Within place(reader, target);
                    AnimationTrack track = common;
                    FieldTraits<ValueName>::Read(track.Value, target, reader);
                    // Overrides a written "blend", since a switch can't be half on.
                    if (track.Value.Of == ValueName::Kind::Active) track.Blend = KeyBlend::Step;
                    ReadKeys(track, keys, reader);
                    clip->Tracks.push_back(std::move(track));
                }
            }
        } else if (name == "events") {
            for (const auto& description : value.Items()) {
                const FieldReader::Within item(reader, clip->Events.size());
                AnimationClipEvent event{.Operation = description["call"].AsString(), .Argument = description["with"]};
                FieldTraits<float>::Read(event.Time, description["at"], reader);
                if (event.Operation.empty()) reader.Fail("\"call\" expected");
                clip->Events.push_back(std::move(event));
            }
        } else {
            reader.Fail("a clip has no such member");
        }
    }
    // Without a positive length the clip ends at its latest key; events don't count. back() has a
    // key to return because ReadKeys refuses an empty list.
    if (clip->Length <= 0) {
        for (const auto& track : clip->Tracks)
            clip->Length = std::max(clip->Length, track.Times.back());
    }
    return clip;
}

}  // namespace Tavro::Engine
