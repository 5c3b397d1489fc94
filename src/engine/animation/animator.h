#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/animation/animation_system.h"
#include "engine/animation/animator_asset.h"
#include "engine/core/component.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {

/// Runs an animation machine on its object and everything below it. In each frame and layer: the times go on, at most
/// one transition is taken (those from any state first, then the state's own, in the order of the file), then the
/// behaviours have their calls and the pose is written. Also at time scale 0. A machine whose object was deactivated
/// starts anew; one that was only disabled goes on.
class Animator : public Component, private IAnimated {
public:
    Animator();
    ~Animator() override;

    const Asset<AnimatorAsset>& Machine() const { return _machine; }
    /// Starts the new one from its beginning.
    void SetMachine(Asset<AnimatorAsset> machine);
    /// Whether it has a machine and its object is active.
    bool IsInitialized() const;

    /// Of the whole machine; 0 stops its time, not its transitions.
    float Speed = 1;
    /// Plays on while the game stands still.
    std::optional<bool> UsesUnscaledTime;  // unless it is said, on the screen's canvases

    // Parameters by name or NameId. A set is seen by the next read. A name that the machine lacks, or one of another
    // kind, is reported and changes nothing. A trigger stays set until a transition that tests it is taken.
    bool HasParameter(AnimatorName name) const;
    bool GetBool(AnimatorName name) const;
    int32_t GetInteger(AnimatorName name) const;
    float GetFloat(AnimatorName name) const;
    void SetBool(AnimatorName name, bool value);
    void SetInteger(AnimatorName name, int32_t value);
    void SetFloat(AnimatorName name, float value);
    void SetTrigger(AnimatorName name);
    void ResetTrigger(AnimatorName name);

    int LayerCount() const;
    /// -1 when there is none.
    int FindLayer(std::string_view name) const;

    /// While a transition runs, the current state is still the one that is left.
    AnimatorStateInfo CurrentState(int layer = 0) const;
    AnimatorStateInfo NextState(int layer = 0) const;
    bool IsInTransition(int layer = 0) const;
    /// How far the running transition is, from 0 to 1.
    float TransitionTime(int layer = 0) const;

    // States by name or by the id of their full path. They take effect when the machine is evaluated next.
    /// Goes there at once. A state that is current already is only set to that time.
    void Play(AnimatorName state, int layer = 0, float normalizedTime = 0);
    /// The duration is a share of the current state's length.
    void CrossFade(AnimatorName state, float share, int layer = 0, float normalizedTime = 0);

    /// The machine's clips, with names and lengths.
    std::vector<Asset<AnimationClip>> Clips() const;

    /// The running machine's behaviours of that type.
    template <class T>
    std::vector<T*> GetBehaviours() const {
        std::vector<T*> found;
        for (StateBehaviour* behaviour : Behaviours()) {
            if (auto* match = dynamic_cast<T*>(behaviour)) found.push_back(match);
        }
        return found;
    }
    template <class T>
    T* GetBehaviour() const {
        const auto all = GetBehaviours<T>();
        return all.empty() ? nullptr : all.front();
    }

    static void Describe(Type<Animator>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDeactivated() override;
    void OnDestroy() override;

private:
    class Run;
    struct RunLayer;

    void Animate() override;
    double Get(AnimatorName name, AnimatorParameterKind kind) const;
    void Set(AnimatorName name, AnimatorParameterKind kind, double value);
    /// The running machine, made when it is first asked for; null without a machine.
    Run* Running() const;
    void End();
    RunLayer* At(int layer) const;
    std::vector<StateBehaviour*> Behaviours() const;

    Asset<AnimatorAsset> _machine;
    mutable std::shared_ptr<Run> _run;
};

/// A field or argument that names something in a machine.
template <>
struct FieldTraits<AnimatorName> : PlainField {
    static void Read(AnimatorName& value, const Foundation::Json& json, FieldReader& reader) {
        if (!json.IsString()) reader.Fail("a name expected");
        value = json.AsString();
    }
};

}  // namespace Tavro::Engine
