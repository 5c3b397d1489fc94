/*
 * Turns the description of a wired call into a target, an operation and an argument, and carries
 * the call out when the event is raised. Read resolves all names once, so Run only has to see
 * whether the target still exists. When the object that holds the event is copied, Remap points
 * the call at the copies.
 */
#include "engine/core/scene_event.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

void WiredCall::Run(const std::any& value) const {
    Described* target = Target.Get();
    // Cast yields the pointer that the operation's type expects. A target that has ended makes the
    // call do nothing.
    if (target) Guard(target, [&] { Operation->Call(Type->Cast(*target), TakesEventValue ? value : Argument); });
}

void WiredCall::Remap(const CopyMap& copies) {
    FieldTraits<Ref<Described>>::Remap(Target, copies);
    // A fixed argument can refer to objects as well, so it has to follow the copy as the target
    // does.
    if (Argument.has_value()) Operation->RemapArgument(Argument, copies);
}

WiredCall WiredCall::Read(const Foundation::Json& json, FieldReader& reader, std::type_index eventValue) {
    for (const auto& [name, value] : json.Members()) {
        if (name != "on" && name != "call" && name != "with")
            reader.Fail("a call has no \"" + name + "\"", {"on", "call", "with"});
    }
    const std::string& path = json.IsString() ? json.AsString() : json["call"].AsString();
    // The last dot divides: "A.B.Buy" gives the type "A.B" and the operation "Buy". Without a dot,
    // the type is taken from whatever is being searched.
    const auto dot = path.rfind('.');
    const std::string typeName = dot == std::string::npos ? "" : path.substr(0, dot);
    const std::string operationName = dot == std::string::npos ? path : path.substr(dot + 1);

    const TypeRegistry& types = Game::Current().Types;
    const TypeInfo* named = typeName.empty() ? nullptr : types.Find(typeName);
    if (!typeName.empty() && (!named || !named->Cast)) reader.Fail("there is no type \"" + typeName + "\"");

    WiredCall call;
    std::vector<std::string> known;
    const auto consider = [&](Described& target, const TypeInfo* type) {
        // The first match wins. Type and Target are overwritten on each try, so they count only
        // once Operation is set.
        if (call.Operation || !type || !type->Cast(target)) return;
        call.Operation = type->FindOperation(operationName);
        for (const auto& operation : type->Operations)
            known.push_back(operation.Name);
        call.Type = type;
        call.Target = &target;
    };
    // A component's own type goes before the object, so its operation hides one of the same name
    // there; what all components share comes last.
    const auto search = [&](SceneObject& object) {
        for (const auto& component : object.Components())
            consider(*component, named ? named : types.Find(typeid(*component)));
        consider(object, named ? named : types.Find(typeid(SceneObject)));
        for (const auto& component : object.Components()) {  // what every component has
            if (!named || named->Cast(*component)) consider(*component, types.Find(typeid(Component)));
        }
    };
    const Foundation::Json* on = json.Find("on");
    SceneObject* const object = reader.FindObject(on ? on->AsString() : ".");
    for (SceneObject* at = object; at && !call.Operation; at = on ? nullptr : at->Parent())
        search(*at);
    if (!call.Operation) {
        reader.Fail(
            "\"" + object->Name() + "\" has no operation \"" + path + (on ? "\"" : "\", nor has any object above it"),
            std::move(known));
    }

    const OperationInfo& operation = *call.Operation;
    if (const Foundation::Json* with = json.Find("with")) {
        const FieldReader::Within place(reader, "with");
        if (!operation.ReadArgument) reader.Fail("\"" + path + "\" takes no argument from a file");
        call.Argument = operation.ReadArgument(*with, reader);
    } else if (operation.Parameter != typeid(void)) {
        // The event's type must equal the parameter's, as nothing is converted here. An operation
        // without a parameter fits whatever the event carries.
        if (operation.Parameter != eventValue) reader.Fail("\"" + path + "\" needs an argument: \"with\"");
        call.TakesEventValue = true;
    }
    return call;
}

}  // namespace Tavro::Engine
