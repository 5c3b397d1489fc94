/*
 * Parks idle units in a queue and clones a source when the queue has none to give.
 */
#include "ui/lists/ui_card_pool.h"

namespace Tavro::Gameplay::Halvane {

void UICardPool::Push(UIUnit& cardObject, bool visible) {
    Engine::SceneObject& object = cardObject.Object();
    if (_pool.size() < PoolSize) {
        _pool.push_back(&object);
        object.SetActive(visible);
    } else if (!visible) {
        object.SetActive(false);
        object.Destroy();
    }
}

Engine::SceneObject* UICardPool::Pop() {
    Engine::SceneObject* object = nullptr;
    // Skips references whose object is gone; the one that is found leaves the queue as well.
    for (; !object && !_pool.empty(); _pool.pop_front())
        object = _pool.front().Get();
    if (!object && SourceCardObject) object = SourceCardObject->Object().Clone(ParentTransform.Get());
    if (object) object->SetActive(true);
    return object;
}

void UICardPool::Clear() {
    // The queue is emptied before anything is destroyed, so it never offers an object from this
    // round.
    for (const auto& object : std::exchange(_pool, {})) {
        if (object) object->Destroy();
    }
}

}  // namespace Tavro::Gameplay::Halvane
