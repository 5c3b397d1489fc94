#include "framework/object_extension.h"

#include <regex>

namespace Tavro::Framework::GameObjectExtension {

SceneObject* GetGameObjectByName(SceneObject& object, const std::string& name) {
    return name.empty() ? nullptr : object.FindRecursively(name);
}

SceneObject* GetGameObjectByRegex(SceneObject& object, const std::string& pattern) {
    if (pattern.empty()) return nullptr;
    const std::regex expression(pattern);
    return FindRecursively(
        object, [&](SceneObject& node) { return std::regex_search(node.Name(), expression) ? &node : nullptr; });
}

void SetLayerRecursively(SceneObject& object, int layer) {
    DoRecursively(object, [layer](SceneObject& node) { node.SetLayer(layer); });
}

SceneObject& GetAncestor(SceneObject& node) {
    SceneObject* top = &node;
    while (top->Parent())
        top = top->Parent();
    return *top;
}

void DestroyAllChildren(SceneObject& node) {
    for (size_t i = node.ChildCount(); i-- > 0;) {
        SceneObject* child = node.Child(i);
        child->SetParent(nullptr);
        child->Destroy();
    }
}

}  // namespace Tavro::Framework::GameObjectExtension
