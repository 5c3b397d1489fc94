#pragma once

#include <chrono>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "engine/core/template.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// Builds trees of objects from their description (content/README.md tells its form) without running a hook, a piece at
/// a time. First all objects and components are made, then their fields are read, so that any may name any other.
class TreeReader final : private FieldReader {
public:
    /// A description of several roots is a list, of one an object.
    TreeReader(Foundation::Json description, std::string source);

    /// Works until the trees are complete, or that much time has passed; true when they are. Throws a ContentError.
    bool Work(std::chrono::nanoseconds atMost = std::chrono::nanoseconds::max());
    /// From 0 to 1.
    float Progress() const;
    std::vector<std::unique_ptr<SceneObject>> TakeRoots() { return std::move(_roots); }
    TemplateOffers TakeOffers() { return std::move(_offers); }

private:
    struct ObjectTask {
        const Foundation::Json* Description;
        SceneObject* Parent;
    };
    struct FieldsTask {
        const Foundation::Json* Description;
        Component* Of;
        const TypeInfo* Type;
    };

    void MakeObject(const ObjectTask& task);
    void TakeOverOffers(const Template& original, const SceneObject& from, const SceneObject& copy);
    void ReadOffer(const SceneObject& object, const Foundation::Json& description);
    /// `expanding` is the parameter of the object that the description comes from, if any.
    void Apply(SceneObject& object, const Foundation::Json& description, std::string_view expanding = {});
    bool ApplyOwnMember(SceneObject& object, const std::string& name, const Foundation::Json& value);
    void ApplyParameter(SceneObject& object, const std::string& name, const Foundation::Json& value);
    void ApplyInside(SceneObject& object, const Foundation::Json& changes, std::string_view expanding = {});
    SceneObject& Inside(SceneObject& object, const std::string& path);
    [[noreturn]] void FailMember(const SceneObject& object);
    void MakeComponents(SceneObject& object, const std::string& type, const Foundation::Json& description);
    void DropComponents(SceneObject& object, const TypeInfo& type);
    void ReadComponent(const FieldsTask& task);
    void CheckRequired(SceneObject& object);

    /// The object at that path that stands least deep below the roots, or is one of them; a tie is an error.
    SceneObject* FindShallowest(std::vector<SceneObject*> roots, std::string_view path);

    SceneObject* FindObject(const std::string& name) override;
    std::string Source() const override;

    const Foundation::Json _description;
    const std::string _source;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    std::vector<ObjectTask> _objects;
    std::vector<FieldsTask> _fields;
    TemplateOffers _offers;
    std::deque<Foundation::Json> _expanded;  // what short members stood for; tasks point into it
    size_t _objectsDone = 0, _fieldsDone = 0;
    SceneObject* _at = nullptr;
};

}  // namespace Tavro::Engine
