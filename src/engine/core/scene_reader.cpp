#include "engine/core/scene_reader.h"

#include <cctype>

#include "engine/core/game.h"
#include "engine/core/layers.h"
#include "engine/core/template.h"

namespace Tavro::Engine {

namespace {

/// Below `root`, itself included, the first object of the first name from which the rest of the path leads on.
SceneObject* FindBelow(SceneObject& root, std::string_view name, std::string_view rest) {
    if (root.Name() == name) {
        if (rest.empty()) return &root;
        if (SceneObject* found = root.Find(rest)) return found;
    }
    for (const auto& child : root.Children()) {
        if (SceneObject* found = FindBelow(*child, name, rest)) return found;
    }
    return nullptr;
}

}  // namespace

TreeReader::TreeReader(Foundation::Json description, std::string source)
    : _description(std::move(description)), _source(std::move(source)) {
    if (_description.IsObject()) {
        _objects.push_back({&_description, nullptr});
    } else if (!_description.IsArray()) {
        Fail("an object or a list of objects expected");
    }
    for (const auto& root : _description.Items())
        _objects.push_back({&root, nullptr});
}

bool TreeReader::Work(std::chrono::nanoseconds atMost) {
    const auto& clock = Foundation::Clock::Current();
    const auto start = clock.Monotonic();
    while (_objectsDone < _objects.size() || _fieldsDone < _fields.size()) {
        if (_objectsDone < _objects.size()) {
            MakeObject(ObjectTask(_objects[_objectsDone++]));
        } else {
            ReadComponent(_fields[_fieldsDone++]);
        }
        if (clock.Monotonic() - start >= atMost) break;
    }
    return _objectsDone == _objects.size() && _fieldsDone == _fields.size();
}

float TreeReader::Progress() const {
    const size_t all = _objects.size() + _fields.size();
    return all == 0 ? 1 : static_cast<float>(_objectsDone + _fieldsDone) / static_cast<float>(all);
}

void TreeReader::MakeObject(const ObjectTask& task) {
    _at = task.Parent;
    const Foundation::Json& description = *task.Description;
    if (!description.IsObject()) Fail("the description of an object expected");

    std::unique_ptr<SceneObject> made;
    if (const Foundation::Json* path = description.Find("template")) {
        Asset<Template> original;
        {
            const Within place(*this, "template");
            FieldTraits<Asset<Template>>::Read(original, *path, *this);
        }
        if (!original) Fail("the path of a template expected");
        made = original->Prototype().CopyWithReferences();
    } else {
        made.reset(new SceneObject("Object"));
    }
    SceneObject* object = made.get();
    if (task.Parent) {
        task.Parent->Adopt(std::move(made));
    } else {
        _roots.push_back(std::move(made));
    }
    Apply(*object, description);
}

void TreeReader::Apply(SceneObject& object, const Foundation::Json& description) {
    _at = &object;
    for (const auto& [name, value] : description.Members()) {
        const Within place(*this, name);
        if (name == "name") {
            FieldTraits<std::string>::Read(object._name, value, *this);
        } else if (name == "active") {
            FieldTraits<bool>::Read(object._active, value, *this);
        } else if (name == "layer") {
            object._layer = value.IsString() ? LayerOf(value.AsString()) : static_cast<int>(value.AsInteger(-1));
            if (object._layer < 0 || object._layer > 31) Fail("the name of a layer, or its number, expected");
        } else if (name == "tag") {
            FieldTraits<std::string>::Read(object._tag, value, *this);
        } else if (name == "position") {
            FieldTraits<Vec3>::Read(object._position, value, *this);
        } else if (name == "rotation") {
            Vec3 degrees{0};
            FieldTraits<Vec3>::Read(degrees, value, *this);
            object._rotation = FromEuler(degrees);
        } else if (name == "scale") {
            FieldTraits<Vec3>::Read(object._scale, value, *this);
        } else if (name == "children") {
            if (!value.IsArray()) Fail("a list of objects expected");
            for (const auto& child : value.Items())
                _objects.push_back({&child, &object});
        } else if (name == "inside") {
            if (!value.IsObject()) Fail("changes by the path of their object expected");
            for (const auto& [path, changes] : value.Members()) {
                const Within changed(*this, path);
                SceneObject* inner = object.Find(path);
                if (!inner) Fail("there is no such object in the template");
                Apply(*inner, changes);
                _at = &object;
            }
        } else if (!name.empty() && std::isupper(static_cast<unsigned char>(name[0]))) {
            MakeComponents(object, name, value);
        } else if (name != "template") {
            Fail("an object has no such member");
        }
    }
    object.MarkMoved();
}

void TreeReader::MakeComponents(SceneObject& object, const std::string& typeName, const Foundation::Json& description) {
    const TypeInfo* type = Game::Current().Types.Find(typeName);
    if (!type || !type->Create) Fail("there is no such component type");

    // What a template already has is changed, in its order; the rest is added.
    std::vector<Component*> present;
    for (const auto& component : object.Components()) {
        if (std::type_index(typeid(*component)) == type->Index) present.push_back(component.get());
    }
    const bool several = description.IsArray();
    const size_t count = several ? description.Items().size() : 1;
    for (size_t i = 0; i < count; ++i) {
        Component* component = i < present.size() ? present[i] : nullptr;
        if (!component) {
            auto made = Game::Current().Types.Make<Component>(typeName);
            if (!made) Fail("this is no component type");
            component = object.Attach(std::move(made));
        }
        _fields.push_back({several ? &description.Items()[i] : &description, component, type});
    }
}

void TreeReader::ReadComponent(const FieldsTask& task) {
    _at = &task.Of->Object();
    const Within place(*this, task.Type->Name);
    if (!task.Description->IsObject()) Fail("the fields of a component expected");
    void* object = task.Type->Cast(*task.Of);
    for (const auto& [name, value] : task.Description->Members()) {
        if (name == "enabled") {
            const Within member(*this, name);
            bool enabled = true;
            FieldTraits<bool>::Read(enabled, value, *this);
            task.Of->SetEnabled(enabled);
        } else {
            task.Type->ReadField(object, name, value, *this);
        }
    }
}

SceneObject* TreeReader::FindObject(const std::string& path) {
    if (path == ".") return _at;
    const size_t slash = path.find('/');
    const std::string_view name = std::string_view(path).substr(0, slash);
    const std::string_view rest = slash == std::string::npos ? "" : std::string_view(path).substr(slash + 1);
    for (SceneObject* at = _at; at; at = at->Parent()) {
        if (SceneObject* found = FindBelow(*at, name, rest)) return found;
    }
    for (const auto& root : _roots) {
        if (SceneObject* found = FindBelow(*root, name, rest)) return found;
    }
    Fail("there is no object \"" + path + "\"");
}

std::string TreeReader::Source() const { return _at ? _source + ": " + _at->Path() : _source; }

}  // namespace Tavro::Engine
