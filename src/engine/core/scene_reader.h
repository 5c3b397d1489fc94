#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/fields.h"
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
    void Apply(SceneObject& object, const Foundation::Json& description);
    void MakeComponents(SceneObject& object, const std::string& type, const Foundation::Json& description);
    void ReadComponent(const FieldsTask& task);

    SceneObject* FindObject(const std::string& name) override;
    std::string Source() const override;

    const Foundation::Json _description;
    const std::string _source;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    std::vector<ObjectTask> _objects;
    std::vector<FieldsTask> _fields;
    size_t _objectsDone = 0, _fieldsDone = 0;
    SceneObject* _at = nullptr;
};

}  // namespace Tavro::Engine
