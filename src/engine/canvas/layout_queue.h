#pragma once

#include <vector>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

/// The layouts that have to be done anew before the next drawing.
class LayoutQueue {
public:
    void Request(const SceneObject& object);
    void Run();
    /// How many trees were laid out so far.
    int RunCount() const { return _runCount; }

    static void Rebuild(SceneObject& object);

private:
    std::vector<Ref<SceneObject>> _roots;
    int _runCount = 0;
};

/// Something about this object matters to the layouts around it: they are done anew, once, before the next drawing.
void RequestLayout(const SceneObject& object);

/// Does the layout of an object and all below it at once.
void RebuildLayout(SceneObject& object);
/// The same with the layouts around it, from which it has its size.
void SettleLayout(SceneObject& object);

}  // namespace Tavro::Engine
