#pragma once

#include <any>
#include <vector>

#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// A call that a scene file wires to an event: an operation of a component, with a fixed argument or the event's own.
struct WiredCall {
    Ref<Component> Target;
    const OperationInfo* Operation = nullptr;
    std::any Argument;  // as the operation takes it
    bool TakesEventValue = false;

    /// `value` is what the event was raised with, if anything.
    void Run(const std::any& value) const;
    static WiredCall Read(const Foundation::Json& json, FieldReader& reader, std::type_index eventValue);
};

/// An event that scene files can wire to operations, beside the handlers that code adds. The wired calls come first.
/// In a file: [{"on": "Shop", "call": "ShopPage.Buy", "with": 3}]; without "with" the operation gets the event's value.
template <class... A>
class SceneEvent : public Event<A...> {
public:
    static_assert(sizeof...(A) <= 1, "Scene events carry one value at most.");

    /// Whether a scene file wired anything to it.
    bool HasWiredCalls() const { return !_wired.empty(); }

    void operator()(A... args) const {
        const auto wired = _wired;  // the event may end inside a call
        const auto handlers = this->Snapshot();
        const std::any value = ValueOf(args...);
        for (const auto& call : wired)
            call.Run(value);
        for (const auto& handler : *handlers) {
            if (!handler.IsGone()) handler(args...);
        }
    }

private:
    friend struct FieldTraits<SceneEvent>;
    static std::any ValueOf() { return {}; }
    template <class T>
    static std::any ValueOf(const T& value) {
        return value;
    }

    std::vector<WiredCall> _wired;
};

template <class... A>
struct FieldTraits<SceneEvent<A...>> {
    static void Read(SceneEvent<A...>& event, const Foundation::Json& json, FieldReader& reader) {
        std::type_index value = typeid(void);
        ((value = typeid(std::remove_cvref_t<A>)), ...);
        event._wired.clear();
        for (const auto& item : json.Items())
            event._wired.push_back(WiredCall::Read(item, reader, value));
    }
    static void Remap(SceneEvent<A...>& event, const CopyMap& copies) {
        event.Clear();  // what code added to the original stays there
        for (auto& call : event._wired) {
            FieldTraits<Ref<Component>>::Remap(call.Target, copies);
            if (auto* target = std::any_cast<Ref<Component>>(&call.Argument))
                FieldTraits<Ref<Component>>::Remap(*target, copies);
            if (auto* target = std::any_cast<Ref<SceneObject>>(&call.Argument))
                FieldTraits<Ref<SceneObject>>::Remap(*target, copies);
        }
    }
};

}  // namespace Tavro::Engine
