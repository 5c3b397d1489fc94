/*
 * Builds trees of objects from a parsed description through two queues: first the objects, then
 * the fields of their components. Making an object copies its template, if it names one, applies
 * its members and queues its children and component fields. Work can stop between two tasks and go
 * on in the next call, as two counters keep the place. Tasks point into the description or into
 * the expanded changes, so neither may move while tasks wait. The object being worked on is kept
 * in _at, from which errors take their path and references start their search.
 */
#include "engine/core/scene_reader.h"

#include <algorithm>
#include <cctype>

#include "engine/core/game.h"
#include "engine/core/layers.h"
#include "engine/core/template.h"

namespace Tavro::Engine {

namespace {

using Foundation::Json;

/// The changes of a parameter with its value in the place of "$", which may also be a part of a text.
Json WithValue(const Json& changes, const Json& value) {
    if (changes.IsObject()) {
        Json::Object members;
        for (const auto& [name, member] : changes.Members())
            members.emplace_back(name, WithValue(member, value));
        return members;
    }
    if (changes.IsArray()) {
        Json::Array items;
        for (const auto& item : changes.Items())
            items.push_back(WithValue(item, value));
        return items;
    }
    // Only the first "$" of a text is replaced. "Icons/$" with "Coin" gives "Icons/Coin", but with
    // "Shop/Coin" it gives "Shop/Coin". A number takes the place of the whole text.
    const size_t at = changes.AsString().find('$');
    if (at == std::string::npos) return changes;
    // A value with a folder of its own is a whole path.
    if (changes.AsString() == "$" || !value.IsString() || value.AsString().find('/') != std::string::npos) return value;
    return std::string(changes.AsString()).replace(at, 1, value.AsString());
}

/// Adds fields to those that are known of a component; what isn't fields, a list or a null, takes their place.
void AddFields(Json& components, const std::string& type, const Json& fields) {
    // The merge is one level deep: {"w": 1, "h": 2} with {"h": 5} added gives {"w": 1, "h": 5},
    // while a member that is itself an object is replaced as a whole.
    Json all = components[type];
    if (!all.IsObject() || !fields.IsObject()) return components.Set(type, fields);
    for (const auto& [name, value] : fields.Members())
        all.Set(name, value);
    components.Set(type, std::move(all));
}

void CollectNames(const SceneObject& object, std::vector<std::string>& names) {
    names.push_back(object.Name());
    for (const auto& child : object.Children())
        CollectNames(*child, names);
}

std::vector<SceneObject*> Pointers(const std::vector<std::unique_ptr<SceneObject>>& objects) {
    std::vector<SceneObject*> pointers;
    for (const auto& object : objects)
        pointers.push_back(object.get());
    return pointers;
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
    // Both queues are walked by index, since making an object may append to either. Fields wait
    // until no object is left, so that a reference can also find what stands later in the
    // description.
    while (_objectsDone < _objects.size() || _fieldsDone < _fields.size()) {
        if (_objectsDone < _objects.size()) {
            // The task is copied because MakeObject may append to _objects, and a vector that
            // grows would leave a reference to its element dangling.
            MakeObject(ObjectTask(_objects[_objectsDone++]));
        } else {
            ReadComponent(_fields[_fieldsDone++]);
        }
        // The time is checked after a task, so a call makes progress even with a budget of zero,
        // and one long task may overrun it.
        if (clock.Monotonic() - start >= atMost) break;
    }
    // When time ran out just after the last task, nothing is left and the trees still get their
    // final check in this call.
    if (_objectsDone < _objects.size() || _fieldsDone < _fields.size()) return false;
    if (!_description["partial"].AsBool()) {
        for (const auto& root : _roots)
            CheckRequired(*root);
    }
    return true;
}

float TreeReader::Progress() const {
    const size_t all = _objects.size() + _fields.size();
    // The total grows as children are found, so the value can fall. Two plain roots give 1/2 after
    // the first; if the second then queues six children, it is 2/8. An empty list has no tasks and
    // counts as complete.
    return all == 0 ? 1 : static_cast<float>(_objectsDone + _fieldsDone) / static_cast<float>(all);
}

void TreeReader::MakeObject(const ObjectTask& task) {
    // Until Apply sets the new object, errors name its parent; for a root this is null and they
    // name just the source.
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
        // This must come before Apply, which looks up the parameters and "childrenIn" of the copy,
        // and before anything is added to the copy, as both trees are walked side by side by child
        // index.
        TakeOverOffers(*original, original->Prototype(), *made);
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
    // Done after Apply, so what an object offers is meant for those who use it as a template. The
    // "children" of this same description still go where the offer of its own template sends them.
    if (description.Find("parameters") || description.Find("childrenIn")) ReadOffer(*object, description);
}

// ---- What templates offer

void TreeReader::TakeOverOffers(const Template& original, const SceneObject& from, const SceneObject& copy) {
    if (const auto found = original.Offers().find(&from); found != original.Offers().end())
        _offers[&copy] = found->second;
    for (size_t i = 0; i < from.ChildCount(); ++i)
        TakeOverOffers(original, *from.Child(i), *copy.Child(i));
}

void TreeReader::ReadOffer(const SceneObject& object, const Json& description) {
    auto& known = _offers[&object];
    // Starts from a copy of what the template already offered, so its parameters are passed on and
    // one of the same name is replaced. The old offer may be shared and stays as it was.
    TemplateOffer offer = known ? *known : TemplateOffer{};
    for (const auto& [name, meaning] : description["parameters"].Members()) {
        if (!meaning.IsString()) {
            offer.Parameters.Set(name, meaning);
            continue;
        }
        // "Label" hands the member on to that object, "Label.term" as another member.
        const std::string& target = meaning.AsString();
        // For a parameter "title", "Label" has no dot and becomes {"Label": {"title": "$"}};
        // "Label.term" becomes {"Label": {"term": "$"}}. The last dot splits, so "A.b.c" means the
        // member "c" of "A.b".
        const size_t dot = target.rfind('.');
        const std::string member = dot == std::string::npos ? name : target.substr(dot + 1);
        offer.Parameters.Set(name, Json::Object{{target.substr(0, dot), Json::Object{{member, "$"}}}});
    }
    if (const Json* in = description.Find("childrenIn")) offer.ChildrenIn = in->AsString();
    known = std::make_shared<const TemplateOffer>(std::move(offer));
}

// ---- Members

void TreeReader::Apply(SceneObject& object, const Json& description, std::string_view expanding) {
    _at = &object;
    if (!description.IsObject()) Fail("the description of an object expected");
    // Asks with contains first, since operator[] would insert a null offer, and other methods
    // follow the pointer of an entry without checking it.
    const auto offer = _offers.contains(&object) ? _offers[&object] : nullptr;
    const auto isParameter = [&](const std::string& name) {
        // The parameter being expanded counts as an ordinary member here. Without that, a "title"
        // that stands for {".": {"title": "$"}} would expand itself forever.
        return offer && name != expanding && offer->Parameters.Find(name);
    };
    const auto isComponent = [](const std::string& name) {
        return !name.empty() && std::isupper(static_cast<unsigned char>(name[0]));
    };
    const auto& shorthands = Game::Current().Types.Shorthands();

    // Of two ways to say the same, the more particular one counts: parameter, shorthand, component, "inside".
    Json own;  // what is said of the object itself, for shorthands that depend on each other
    for (const auto& [name, value] : description.Members()) {
        const Within place(*this, name);
        if (!isParameter(name)) own.Set(name, true);
        if (isParameter(name)) {
            // ApplyOwnMember in the next condition both applies the member and tells whether it
            // knew the name. What it doesn't know must be a shorthand, or it is an error.
            ApplyParameter(object, name, value);
        } else if (!isComponent(name) && !ApplyOwnMember(object, name, value) &&
                   std::ranges::find(shorthands, name, &Shorthand::Name) == shorthands.end()) {
            FailMember(object);
        }
    }
    // A deque keeps its elements in place when it grows at the end, so this reference and the
    // pointers of queued tasks survive the entries that nested calls append.
    Json& components = _expanded.emplace_back();
    for (const Shorthand& shorthand : shorthands) {
        const Json* value = description.Find(shorthand.Name);
        if (!value || isParameter(shorthand.Name)) continue;
        const Json expanded = shorthand.Expand(*value, object, own);
        for (const auto& [type, fields] : expanded.Members())
            AddFields(components, type, fields);
    }
    // Merged after the shorthands, so a field written under the component itself wins over the
    // same field from a shorthand.
    for (const auto& [name, value] : description.Members()) {
        if (isComponent(name)) AddFields(components, name, value);
    }
    for (const auto& [type, fields] : components.Members()) {
        const Within place(*this, type);
        MakeComponents(object, type, fields);
    }
    // Comes last because field tasks run in the order they were queued: a later one for the same
    // component overwrites what the earlier ones set.
    if (const Json* changes = description.Find("inside")) {
        const Within place(*this, "inside");
        ApplyInside(object, *changes);
    }
    // The members write position, rotation and scale straight into the object, past its setters,
    // so the change of pose is reported here.
    object.MarkMoved();
}

bool TreeReader::ApplyOwnMember(SceneObject& object, const std::string& name, const Json& value) {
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
        SceneObject* parent = &object;
        // The object that takes the children may have an offer of its own, so this follows the
        // chain: a window that sends them to "Body", where "Body" sends them to "Content", puts
        // them in "Content". Inside searches only below the object, so each step goes deeper and
        // the loop ends.
        while (_offers.contains(parent) && !_offers[parent]->ChildrenIn.empty())
            parent = &Inside(*parent, _offers[parent]->ChildrenIn);
        for (const auto& child : value.Items())
            _objects.push_back({&child, parent});
    } else if (name == "overlay") {
        if (!value.IsArray()) Fail("a list of objects expected");
        // Unlike "children", these go directly below the object, whatever "childrenIn" says.
        for (const auto& child : value.Items())
            _objects.push_back({&child, &object});
    } else {
        // These names are handled elsewhere; true merely keeps them from being reported as
        // unknown.
        return name == "template" || name == "inside" || name == "parameters" || name == "childrenIn" ||
               name == "partial";
    }
    return true;
}

void TreeReader::ApplyParameter(SceneObject& object, const std::string& name, const Json& value) {
    // With the meaning {"Label": {"text": "$"}}, the value "Buy" is applied as {"Label": {"text":
    // "Buy"}}. The result is stored in _expanded because field tasks may point into it long after
    // this returns.
    ApplyInside(object, _expanded.emplace_back(WithValue(_offers[&object]->Parameters[name], value)), name);
}

void TreeReader::ApplyInside(SceneObject& object, const Json& changes, std::string_view expanding) {
    if (!changes.IsObject()) Fail("changes by the path of their object expected");
    for (const auto& [path, change] : changes.Members()) {
        const Within place(*this, path);
        if (path == ".") {
            Apply(object, change, expanding);
        } else {
            Apply(Inside(object, path), change);
        }
        // Apply has moved _at to the object it changed; the next path must be reported against
        // this one again.
        _at = &object;
    }
}

SceneObject& TreeReader::Inside(SceneObject& object, const std::string& path) {
    // The search starts at the children, so the object's own name doesn't match; "." stands for
    // the object itself.
    if (SceneObject* found = FindShallowest(Pointers(object.Children()), path)) return *found;
    std::vector<std::string> known;
    for (const auto& child : object.Children())
        CollectNames(*child, known);
    Fail("there is no such object in the template", std::move(known));
}

void TreeReader::FailMember(const SceneObject& object) {
    std::vector<std::string> known{"name",  "active",   "layer",   "tag",      "position", "rotation",
                                   "scale", "children", "overlay", "template", "inside"};
    for (const Shorthand& shorthand : Game::Current().Types.Shorthands())
        known.push_back(shorthand.Name);
    if (_offers.contains(&object)) {
        for (const auto& [name, meaning] : _offers[&object]->Parameters.Members())
            known.push_back(name);
    }
    Fail("an object has no such member", std::move(known));
}

// ---- Components

void TreeReader::MakeComponents(SceneObject& object, const std::string& typeName, const Json& description) {
    const TypeInfo* type = Game::Current().Types.Find(typeName);
    if (!type || !type->Create) {
        std::vector<std::string> known;  // there are hundreds: those that begin alike
        for (const auto& one : Game::Current().Types.All()) {
            if (one->Create && one->Name.starts_with(typeName.substr(0, 2))) known.push_back(one->Name);
        }
        Fail("there is no such component type, or no _types.cpp adds it", std::move(known));
    }
    if (description.IsNull()) return DropComponents(object, *type);

    // What a template already has is changed, in its order; the rest is added.
    std::vector<Component*> present;
    for (const auto& component : object.Components()) {
        // Compares the exact type, so a component of a derived class isn't taken for one of its
        // base.
        if (std::type_index(typeid(*component)) == type->Index) present.push_back(component.get());
    }
    const bool several = description.IsArray();
    // A list is matched by position: with two present and three entries, the first two are changed
    // and a third is added. A shorter list leaves the rest untouched, and a single object changes
    // the first.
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

void TreeReader::DropComponents(SceneObject& object, const TypeInfo& type) {
    // Waiting tasks go first, as they point to the components about to be deleted and are asked
    // for their object here. No field is read before all objects are made, so _fieldsDone is still
    // 0 and erasing shifts nothing already counted.
    std::erase_if(_fields, [&](const FieldsTask& task) { return task.Type == &type && &task.Of->Object() == &object; });
    const auto isOfType = [&](const auto& component) { return std::type_index(typeid(*component)) == type.Index; };
    if (std::erase_if(object._components, isOfType) == 0) FailComponent(object, type.Name + " to drop");
    object.MarkChanged();
}

void TreeReader::ReadComponent(const FieldsTask& task) {
    _at = &task.Of->Object();
    const Within place(*this, task.Type->Name);
    if (!task.Description->IsObject()) Fail("the fields of a component expected");
    task.Type->SetFields(task.Type->Cast(*task.Of), *task.Description, *this, "enabled");
    if (const Json* value = task.Description->Find("enabled")) {
        const Within member(*this, "enabled");
        bool enabled = true;
        FieldTraits<bool>::Read(enabled, *value, *this);
        task.Of->SetEnabled(enabled);
    }
}

void TreeReader::CheckRequired(SceneObject& object) {
    _at = &object;
    // Walks the finished tree, not the tasks, so components copied from a template are checked
    // even if this description never mentions them.
    for (const auto& component : object.Components()) {
        const TypeInfo& type = *Game::Current().Types.Find(typeid(*component));
        const Within place(*this, type.Name);
        type.CheckRequired(type.Cast(*component), *this);
    }
    for (const auto& child : object.Children())
        CheckRequired(*child);
}

// ---- References

SceneObject* TreeReader::FindShallowest(std::vector<SceneObject*> roots, std::string_view path) {
    const size_t slash = path.find('/');
    // Goes through the trees level by level; all children are gathered before the next round, and
    // a match on a higher level ends the search before deeper ones are looked at.
    for (std::vector<SceneObject*> level = std::move(roots), below; !level.empty(); level = std::exchange(below, {})) {
        SceneObject* found = nullptr;
        for (SceneObject* object : level) {
            for (const auto& child : object->Children())
                below.push_back(child.get());
            if (object->Name() != path.substr(0, slash)) continue;
            // The rest of the path is again sought at any depth: "Shop/Label" also finds a Label
            // inside a Panel of Shop. If the rest isn't found, this object doesn't count and the
            // search goes on.
            SceneObject* match =
                slash == path.npos ? object : FindShallowest(Pointers(object->Children()), path.substr(slash + 1));
            if (match && found) Fail("\"" + std::string(path) + "\" may be " + found->Path() + " or " + match->Path());
            if (match) found = match;
        }
        if (found) return found;
    }
    return nullptr;
}

SceneObject* TreeReader::FindObject(const std::string& path) {
    if (path == ".") return _at;
    // Widens the search step by step: the current object and all below it, then the same from its
    // parent, up to the root. The nearest surroundings win, so copies of one template each find
    // their own parts; other roots come last.
    for (SceneObject* at = _at; at; at = at->Parent()) {
        if (SceneObject* found = FindShallowest({at}, path)) return found;
    }
    if (SceneObject* found = FindShallowest(Pointers(_roots), path)) return found;
    std::vector<std::string> known;
    for (const auto& root : _roots)
        CollectNames(*root, known);
    Fail("there is no object \"" + path + "\"", std::move(known));
}

std::string TreeReader::Source() const { return _at ? _source + ": " + _at->Path() : _source; }

}  // namespace Tavro::Engine
