#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::Engine {
class Renderer;
}

namespace Tavro::TechArt {

/// When it starts, it moves renderers' own materials along the queue; the three kinds differ in which.
class RenderQueueShift : public Engine::Component {
public:
    int RenderQueueAdd;

    static void Describe(Engine::Type<RenderQueueShift>& type);

protected:
    enum class Reach : uint8_t { OwnRenderer, AllRenderers, AllMaterials };
    RenderQueueShift(Reach reach, int add) : RenderQueueAdd(add), _reach(reach) {}

private:
    void OnStart() override;

    Reach _reach;
};

/// The first material of the renderer on its object.
class FixRenderQueue final : public RenderQueueShift {
public:
    FixRenderQueue() : RenderQueueShift(Reach::OwnRenderer, 10) {}
    static void Describe(Engine::Type<FixRenderQueue>& type) { type.Inherit<RenderQueueShift>(); }
};

/// The first material of every renderer on and below its object.
class FixRenderQueueAllChildren final : public RenderQueueShift {
public:
    FixRenderQueueAllChildren() : RenderQueueShift(Reach::AllRenderers, 10) {}
    static void Describe(Engine::Type<FixRenderQueueAllChildren>& type) { type.Inherit<RenderQueueShift>(); }
};

/// All their materials.
class ChangeRenderQueue final : public RenderQueueShift {
public:
    ChangeRenderQueue() : RenderQueueShift(Reach::AllMaterials, 1) {}
    static void Describe(Engine::Type<ChangeRenderQueue>& type) { type.Inherit<RenderQueueShift>(); }
};

TAVRO_ENUM(QueueType, int32_t, By_Sorce_Material, User_Cutomize)

/// At each enabling it sets the sorting order and the queue of the renderer on its object.
class AbsoluteSortQueue : public Engine::Component {
public:
    int UserSortingOrder = 0;
    QueueType UserQueueType = QueueType::User_Cutomize;  // the other gives the shared material its shader's queue
    int UserRenderQueue = 2450;
    bool EditSharedMaterial = true;

    static void Describe(Engine::Type<AbsoluteSortQueue>& type);

protected:
    void Sort(Engine::Renderer& renderer) const;

private:
    void OnEnable() override;
};

/// The same for every renderer on and below its object.
class AbsoluteSortQueueAllChildren final : public AbsoluteSortQueue {
public:
    AbsoluteSortQueueAllChildren() { UserRenderQueue = 2400; }
    static void Describe(Engine::Type<AbsoluteSortQueueAllChildren>& type) { type.Inherit<AbsoluteSortQueue>(); }

private:
    void OnEnable() override;
};

}  // namespace Tavro::TechArt
