#pragma once

#include <vector>

#include "battle/views/field/grid_mesh_builder.h"

namespace Tavro {

/// For the buttons of a test scene: each operation writes test values into a grid.
class GUIctrl : public Engine::Component {
public:
    struct TestData {
        int32_t Id = 0;
        Engine::Colour MyColor{0};
        int32_t RectId = 0;

        static void Describe(Engine::Type<TestData>& type);
    };

    Engine::Ref<TechArt::GridMeshBuilder> TargetGrid;
    /// The entry of those operations that take one.
    size_t NowId = 0;
    Engine::Colour AllColor{0};
    int32_t AllRectId = 0;
    std::vector<TestData> TestGroup;

    void Set1UvColor1Ele() {
        TargetGrid->Set1UvColorTo1Element(Ids().at(NowId), Rects().at(NowId), Colours().at(NowId));
    }
    void Set1Uv1Ele() { TargetGrid->Set1UvTo1Element(Ids().at(NowId), Rects().at(NowId)); }
    void Set1Color1Ele() { TargetGrid->Set1ColorTo1Element(Ids().at(NowId), Colours().at(NowId)); }
    // All entries' elements take the values of the first.
    void Set1UvToGroup() { TargetGrid->Set1UvToGroup(Ids(), Rects().at(0)); }
    void Set1ColorToGroup() { TargetGrid->Set1ColorToGroup(Ids(), Colours().at(0)); }
    void Set1UvColorToGroup() { TargetGrid->Set1UvColorToGroup(Ids(), Rects().at(0), Colours().at(0)); }
    // Each takes its own.
    void SetArUvToGroup() { TargetGrid->SetUvGroupByIdGroup(Ids(), Rects()); }
    void SetArColorToGroup() { TargetGrid->SetColorGroupByIdGroup(Ids(), Colours()); }
    void SetArUvColorToGroup() { TargetGrid->SetUvColorGroupByIdGroup(Ids(), Rects(), Colours()); }
    void SetAllColor() { TargetGrid->Set1ColorToAll(Engine::Colour32(AllColor)); }
    void SetAllUv() { TargetGrid->Set1UvToAll(AllRectId); }
    void SetAllUvColor() { TargetGrid->Set1UvColorToAll(AllRectId, Engine::Colour32(AllColor)); }

    static void Describe(Engine::Type<GUIctrl>& type);

private:
    std::vector<int32_t> Ids() const;
    std::vector<int32_t> Rects() const;
    std::vector<Engine::Colour32> Colours() const;
};

namespace TechArt {

/// The lists of an authoring step that combines meshes. It does nothing in the game.
class CombinedMeshTool : public Engine::Component {
public:
    struct ErrorMeshData {
        std::vector<Engine::Ref<Engine::MeshRenderer>> SourceMeshGroup;
        Engine::Asset<Engine::Material> CombinedMaterial;

        static void Describe(Engine::Type<ErrorMeshData>& type);
    };
    struct CombinedMeshData : ErrorMeshData {
        Engine::Ref<Engine::MeshRenderer> CombinedMesh;

        static void Describe(Engine::Type<CombinedMeshData>& type);
    };

    std::vector<CombinedMeshData> UserCombinedGroup;
    std::vector<ErrorMeshData> UserErrorGroup;

    static void Describe(Engine::Type<CombinedMeshTool>& type);
};

}  // namespace TechArt
}  // namespace Tavro
