#pragma once

#include <any>
#include <vector>

#include "engine/core/guard.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// A call that a scene file wires to an event: an operation of a component or object, with a fixed argument or the
/// event's own value.
struct WiredCall {
    Ref<Described> Target;
    const TypeInfo* Type = nullptr;  // whose operation it is
    const OperationInfo* Operation = nullptr;
    std::any Argument;  // as the operation takes it
    bool TakesEventValue = false;

    /// `value` is what the event was raised with, if anything.
    void Run(const std::any& value) const;
    void Remap(const CopyMap& copies);
    static WiredCall Read(const Foundation::Json& json, FieldReader& reader, std::type_index eventValue);
};

/// An event that scene files can wire to operations, beside the handlers that code adds. The wired calls come first.
/// In a file: [{"on": "Shop", "call": "ShopPage.Buy", "with": 3}]; without "with" the operation gets the event's value.
/// Without "on" it is that of the nearest object, from this one upwards, that has it; one such call is "ShopPage.Buy".
/// An error in one call or handler doesn't keep the event from the others.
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
            if (!handler.IsGone()) Guard([&] { handler(args...); });
        }
    }

private:
    friend struct FieldTraits<SceneEvent>;
    static std::any ValueOf() { return {}; }
    template <class T>
    static std::any ValueOf(const T& value) {
        return ArgumentOf<T>(value);
    }

    std::vector<WiredCall> _wired;
};

template <class... A>
struct FieldTraits<SceneEvent<A...>> {
    static void Read(SceneEvent<A...>& event, const Foundation::Json& json, FieldReader& reader) {
        std::type_index value = typeid(void);
        ((value = typeid(ArgumentOf<A>)), ...);
        event._wired.clear();
        if (!json.IsArray()) return event._wired.push_back(WiredCall::Read(json, reader, value));
        for (const auto& item : json.Items()) {
            const FieldReader::Within place(reader, event._wired.size());
            event._wired.push_back(WiredCall::Read(item, reader, value));
        }
    }
    static void Remap(SceneEvent<A...>& event, const CopyMap& copies) {
        event.Clear();  // what code added to the original stays there
        for (auto& call : event._wired)
            call.Remap(copies);
    }
};

}  // namespace Tavro::Engine
