/*
 * Builds an animator machine from JSON, with names turned into indices so that running it needs no
 * search by text. Parameters are read first, because conditions refer to them by position. A
 * LayerReader then handles each layer in two passes: a walk through the nested groups creates the
 * states and notes entries and transitions, and a second pass looks up the names in those notes.
 * SetClip works on the finished asset and exchanges the clip behind a slot.
 */
#include "engine/animation/animator_asset.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "engine/core/asset_reader.h"
#include "engine/core/game.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

using Foundation::Json;
using Foundation::NameId;
using Within = FieldReader::Within;

/// Reads one layer. States are made first, so that any transition may lead to any of them.
class LayerReader {
public:
    LayerReader(AnimatorAsset& asset, AnimatorLayer& layer, FieldReader& reader)
        : _asset(asset), _layer(layer), _reader(reader) {}

    void Read(const Json& json) {
        // After this call every state and group of the layer has its index. The names noted on the
        // way can be looked up now, even those of states that stand further down in the file.
        ReadGroup(json, "", std::nullopt);
        for (const auto& pending : _entries) {
            const Within place(_reader, "entry");
            const auto entry = FindIn(pending.Path, pending.State);
            if (!entry) _reader.Fail("there is no state \"" + pending.State + "\" here");
            _layer.Groups[pending.Group].Entry = *entry;
        }
        for (const auto& pending : _transitions) {
            const Within place(_reader, pending.Member);
            if (!pending.Description->IsArray()) _reader.Fail("a list of transitions expected");
            for (const auto& json : pending.Description->Items()) {
                const bool fromAny = !pending.State;
                // The file's order is kept, since it decides which transition is tried first.
                auto& transitions = fromAny ? _layer.FromAny : _layer.States[*pending.State].Transitions;
                const Within item(_reader, transitions.size());
                transitions.push_back(ReadTransition(json, pending.Path, fromAny));
            }
        }
    }

private:
    // An entry as written: the name, and the path of the group in which it is looked up.
    struct PendingEntry {
        size_t Group;
        std::string State, Path;
    };
    // Description points into the JSON that is being read, so that must outlive the reader.
    struct PendingTransitions {
        std::optional<size_t> State;  // none: from any
        std::string Path, Member;
        const Json* Description;
    };

    void ReadGroup(const Json& json, const std::string& path, std::optional<size_t> parent) {
        // An index and not a reference: nested groups are appended to the same vector, which may
        // move its elements.
        const size_t index = _layer.Groups.size();
        _layer.Groups.push_back({.PathHash = FullPath(path), .Parent = parent});
        _groups[path] = index;
        const Json& states = json["states"];
        // Also guarantees the first member that serves as the default entry below.
        if (states.Members().empty()) _reader.Fail("\"states\" expected");
        for (const auto& [name, value] : json.Members()) {
            const Within member(_reader, name);
            // These belong to the layer or the file. In a nested group they fall through to
            // ReadBehaviours, which refuses them for their small letter.
            if (name == "states" || (!parent && (name == "name" || name == "weight" || name == "parameters"))) continue;
            if (name == "any" && !parent) {
                _transitions.push_back({std::nullopt, path, name, &value});
            } else if (name == "entry") {
                _entries.push_back({index, value.AsString(), path});
            } else {
                ReadBehaviours(_layer.Groups[index].Behaviours, name, value);
            }
        }
        // A group without an "entry" starts in the first of its states, or in that one's own entry
        // if it is a group.
        if (!json.Find("entry")) _entries.push_back({index, states.Members().front().first, path});
        for (const auto& [name, value] : states.Members()) {
            const Within state(_reader, name);
            // What has "states" of its own is a group, anything else a state.
            if (value.Find("states")) {
                ReadGroup(value, Join(path, name), index);
            } else {
                ReadState(value, name, path, index);
            }
        }
    }

    void ReadState(const Json& json, const std::string& name, const std::string& groupPath, size_t group) {
        // The position the state takes when it is appended at the end; nothing else is appended to
        // States in between.
        const size_t index = _layer.States.size();
        const std::string path = Join(groupPath, name);
        _states[path] = index;
        AnimatorState state{.NameHash = NameId(name), .FullPathHash = FullPath(path), .Group = group};
        for (const auto& [member, value] : json.Members()) {
            const Within place(_reader, member);
            if (member == "clip") {
                state.Clip = ReadClip(value);
            } else if (member == "loop") {
                FieldTraits<bool>::Read(state.Loop, value, _reader);
            } else if (member == "speed") {
                FieldTraits<float>::Read(state.Speed, value, _reader);
            } else if (member == "speedParameter") {
                state.SpeedParameter = FindParameter(value.AsString());
            } else if (member == "tag") {
                state.TagHash = NameId(value.AsString());
            } else if (member == "transitions") {
                // Noted with the path of the group and not of the state, so that targets are
                // looked up among the state's siblings first.
                _transitions.push_back({index, groupPath, path + ".transitions", &value});
            } else {
                ReadBehaviours(state.Behaviours, member, value);
            }
        }
        _layer.States.push_back(std::move(state));
    }

    // States with the same clip share a slot, so a later SetClip changes it for all of them. The
    // slot is named after the clip first found there.
    size_t ReadClip(const Json& json) {
        Asset<AnimationClip> clip;
        FieldTraits<Asset<AnimationClip>>::Read(clip, json, _reader);
        if (!clip) _reader.Fail("the path of a clip expected");
        for (size_t i = 0; i < _asset.Clips.size(); ++i) {
            if (_asset.Clips[i].Clip == clip) return i;
        }
        _asset.Clips.push_back({clip->Name, clip});
        return _asset.Clips.size() - 1;
    }

    /// A member with a capital letter is a behaviour, or a list of several of one type.
    void ReadBehaviours(std::vector<AnimatorBehaviourPlan>& plans, const std::string& typeName, const Json& json) {
        // The cast is needed because isupper is undefined for negative char values, which bytes
        // beyond ASCII can be.
        if (typeName.empty() || !std::isupper(static_cast<unsigned char>(typeName[0])))
            _reader.Fail("there is no such member here");
        const TypeInfo* type = Game::Current().Types.Find(typeName);
        const auto add = [&](const Json& fields) {
            std::shared_ptr<StateBehaviour> made = Game::Current().Types.Make<StateBehaviour>(typeName);
            if (!made) _reader.Fail("there is no such state behaviour");
            type->ReadFields(type->Cast(*made), fields, _reader);
            // The plan holds a behaviour whose fields are already filled in, together with its
            // type.
            plans.push_back({type, std::move(made)});
        };
        if (!json.IsArray()) return add(json);
        for (const auto& item : json.Items())
            add(item);
    }

    // Targets and parameters become indices here, which is why all states and parameters must be
    // known by now.
    AnimatorTransition ReadTransition(const Json& json, const std::string& path, bool fromAny) {
        AnimatorTransition transition;
        for (const auto& [name, value] : json.Members()) {
            const Within place(_reader, name);
            if (name == "to") {
                transition.To = Resolve(value.AsString(), path);
            } else if (name == "when") {
                if (value.IsString()) transition.Conditions.push_back(ReadCondition(value.AsString()));
                if (!value.IsString() && !value.IsArray()) _reader.Fail("a condition, or a list of them, expected");
                for (const auto& condition : value.Items())
                    transition.Conditions.push_back(ReadCondition(condition.AsString()));
            } else if (name == "duration") {
                FieldTraits<float>::Read(transition.Duration, value, _reader);
            } else if (name == "exitTime") {
                // emplace makes the exit time present, which sets a written 0 apart from none at
                // all.
                FieldTraits<float>::Read(transition.ExitTime.emplace(), value, _reader);
            } else {
                _reader.Fail("a transition has no such member");
            }
        }
        if (!json.Find("to")) _reader.Fail("\"to\" expected");
        // Something has to hold a transition back. One without conditions waits for its exit time,
        // 1.0 unless the file says otherwise; one from any state needs a condition even if it has
        // an exit time.
        if (transition.Conditions.empty()) {
            if (fromAny) _reader.Fail("\"when\" expected: it would always be taken");
            if (!transition.ExitTime) transition.ExitTime = 1.0f;
        }
        return transition;
    }

    /// "IsReady", "!IsReady", or "Count >= 2" with any of the six comparisons.
    AnimatorCondition ReadCondition(const std::string& text) {
        // Signs of two characters come first: in "Count <= 2" a search for "<" would also succeed
        // and leave "= 2" as the number.
        static constexpr std::pair<std::string_view, AnimatorCondition::Test> tests[] = {
            {"<=", AnimatorCondition::Test::LessOrEqual}, {">=", AnimatorCondition::Test::GreaterOrEqual},
            {"==", AnimatorCondition::Test::Equal},       {"!=", AnimatorCondition::Test::NotEqual},
            {"<", AnimatorCondition::Test::Less},         {">", AnimatorCondition::Test::Greater}};
        for (const auto& [sign, test] : tests) {
            const size_t at = text.find(sign);
            if (at == std::string::npos) continue;
            const auto number = Foundation::Trim(std::string_view(text).substr(at + sign.size()));
            int32_t whole = 0;
            float broken = 0;
            // Whole numbers are tried first, since a float would round large ones: 16777217 would
            // become 16777216.
            const bool isWhole = Foundation::ParseNumber(number, whole);
            if (!isWhole && !Foundation::ParseNumber(number, broken)) _reader.Fail("a number expected: " + text);
            // "Count >= 2" gives the index of "Count", GreaterOrEqual and 2; blanks around the
            // name and the number don't matter.
            return {FindParameter(std::string(Foundation::Trim(std::string_view(text).substr(0, at)))), test,
                    isWhole ? whole : static_cast<double>(broken)};
        }
        // A bare name is a comparison with 0: "IsReady" tests for not equal, "!IsReady" for equal.
        // This suits triggers too, as a set one holds 1.
        const bool isNot = text.starts_with('!');
        return {FindParameter(text.substr(isNot ? 1 : 0)),
                isNot ? AnimatorCondition::Test::Equal : AnimatorCondition::Test::NotEqual, 0};
    }

    size_t FindParameter(const std::string& name) {
        for (size_t i = 0; i < _asset.Parameters.size(); ++i) {
            if (_asset.Parameters[i].Name == name) return i;
        }
        _reader.Fail("there is no parameter \"" + name + "\"");
    }

    /// The state of that name or path in the group at `path`, or the entry of such a group.
    std::optional<size_t> FindIn(const std::string& path, const std::string& name) const {
        const std::string wanted = Join(path, name);
        // A state goes before a group of the same path.
        if (const auto state = _states.find(wanted); state != _states.end()) return state->second;
        const auto group = _groups.find(wanted);
        for (const auto& entry : _entries) {
            // A group stands for its entry, which may again be a group. If "Move" has the entry
            // "Walk", looking for "Move" at the top goes on to "Walk" in "Move" and ends at the
            // state "Move.Walk". An empty name is excluded because at the top it would find the
            // outermost group itself, and an empty entry there would recurse without end.
            if (group != _groups.end() && entry.Group == group->second && !name.empty())
                return FindIn(entry.Path, entry.State);
        }
        return std::nullopt;
    }

    /// In the group at `path` first, then further out.
    size_t Resolve(const std::string& name, std::string path) {
        for (;;) {
            // The nearest match wins. From "A.B", the name "Idle" is tried as "A.B.Idle", then
            // "A.Idle", then "Idle".
            if (const auto found = FindIn(path, name)) return *found;
            // The empty path is the outermost group, so the search ends here at the latest.
            if (path.empty()) _reader.Fail("there is no state \"" + name + "\"");
            const size_t dot = path.rfind('.');
            path.resize(dot == std::string::npos ? 0 : dot);
        }
    }

    static std::string Join(const std::string& path, const std::string& name) {
        return path.empty() ? name : path + "." + name;
    }

    int32_t FullPath(const std::string& path) const {
        // The layer's name is part of the hash, as in "Base Layer.Move.Walk", while the maps below
        // use paths without it.
        return NameId(path.empty() ? _layer.Name : _layer.Name + "." + path);
    }

    AnimatorAsset& _asset;
    AnimatorLayer& _layer;
    FieldReader& _reader;
    // From dotted path to index in the layer's States and Groups; the outermost group has the
    // empty path.
    std::map<std::string, size_t> _states, _groups;
    std::vector<PendingEntry> _entries;
    std::vector<PendingTransitions> _transitions;
};

AnimatorParameter ReadParameter(const std::string& name, const Json& start, FieldReader& reader) {
    const Within place(reader, name);
    if (start.IsString() && start.AsString() == "trigger") return {name, name, AnimatorParameterKind::Trigger, 0};
    if (start.IsBool()) return {name, name, AnimatorParameterKind::Bool, start.AsBool() ? 1.0 : 0.0};
    // Must come before the test for any number: 0 makes an integer parameter, 0.0 a float.
    if (start.IsInteger()) return {name, name, AnimatorParameterKind::Integer, start.AsNumber()};
    if (start.IsNumber()) return {name, name, AnimatorParameterKind::Float, start.AsNumber()};
    reader.Fail("\"trigger\" or the value at the start expected: true or false, 0 or 0.0");
}

}  // namespace

bool AnimatorAsset::SetClip(std::string_view slot, Asset<AnimationClip> clip) {
    // The slot keeps its name when its clip changes, so it can be found by that name again.
    const auto at = std::find_if(Clips.begin(), Clips.end(), [&](const ClipSlot& one) { return one.Name == slot; });
    if (at == Clips.end()) return false;
    at->Clip = std::move(clip);
    return true;
}

Asset<AnimatorAsset> AnimatorAsset::Read(const Json& json, const std::string& path) {
    AssetReader reader(path);
    auto asset = std::make_shared<AnimatorAsset>();
    {
        const Within place(reader, "parameters");
        for (const auto& [name, start] : json["parameters"].Members())
            asset->Parameters.push_back(ReadParameter(name, start, reader));
    }
    const Json* several = json.Find("layers");
    // Without "layers" the file itself describes the one layer, which is why its outermost group
    // may contain "parameters". The copy lives to the end of the function, so the pointers a
    // LayerReader takes into it stay valid.
    const Json::Array single{several ? Json() : json};
    for (const auto& description : several ? several->Items() : single) {
        std::optional<Within> place;
        // The position becomes part of error messages just where the file has a list of layers.
        if (several) place.emplace(reader, asset->Layers.size());
        AnimatorLayer layer{.Name = "Base Layer"};
        // The name must be known before the layer is read, because the hashes of its states
        // contain it.
        if (const Json* name = description.Find("name")) FieldTraits<std::string>::Read(layer.Name, *name, reader);
        if (const Json* weight = description.Find("weight")) FieldTraits<float>::Read(layer.Weight, *weight, reader);
        LayerReader(*asset, layer, reader).Read(description);
        // The LayerReader, which refers to `layer`, is gone by now, so the layer may be moved.
        asset->Layers.push_back(std::move(layer));
    }
    return asset;
}

}  // namespace Tavro::Engine
