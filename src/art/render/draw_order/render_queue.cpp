#include "art/render/draw_order/render_queue.h"

#include "engine/core/scene_object.h"
#include "engine/render/renderer.h"

namespace Tavro::TechArt {

void RenderQueueShift::Describe(Engine::Type<RenderQueueShift>& type) {
    using Self = RenderQueueShift;
    type.Fields(TAVRO_MEMBERS(Self, RenderQueueAdd));
}

void RenderQueueShift::OnStart() {
    const auto renderers = _reach == Reach::OwnRenderer ? std::vector{Object().Get<Engine::Renderer>()}
                                                        : Object().GetAllInChildren<Engine::Renderer>();
    for (Engine::Renderer* renderer : renderers) {
        if (!renderer) continue;
        const size_t slots = _reach == Reach::AllMaterials ? renderer->MaterialCount() : 1;
        for (size_t slot = 0; slot < slots; ++slot) {
            if (Engine::Material* material = renderer->OwnMaterial(slot))
                material->SetQueue(material->Queue() + RenderQueueAdd);
        }
    }
}

void AbsoluteSortQueue::Describe(Engine::Type<AbsoluteSortQueue>& type) {
    using Self = AbsoluteSortQueue;
    type.Fields(TAVRO_MEMBERS(Self, UserSortingOrder, UserQueueType, UserRenderQueue, EditSharedMaterial));
}

void AbsoluteSortQueue::Sort(Engine::Renderer& renderer) const {
    renderer.SortingOrder = UserSortingOrder;
    const bool isByShader = UserQueueType == QueueType::By_Sorce_Material;
    Engine::Material* material =
        isByShader || EditSharedMaterial ? renderer.SharedMaterial().get() : renderer.OwnMaterial();
    if (material) material->SetQueue(isByShader ? -1 : UserRenderQueue);
}

void AbsoluteSortQueue::OnEnable() {
    if (auto* renderer = Object().Get<Engine::Renderer>()) Sort(*renderer);
}

void AbsoluteSortQueueAllChildren::OnEnable() {
    for (Engine::Renderer* renderer : Object().GetAllInChildren<Engine::Renderer>())
        Sort(*renderer);
}

}  // namespace Tavro::TechArt
