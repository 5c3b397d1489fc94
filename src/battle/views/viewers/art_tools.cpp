/*
 * Tells the engine's type registry which members of a test panel and of a mesh-combining tool
 * exist, and builds the lists that the panel's operations pass to a grid. The panel keeps its
 * entries as one list of records, while the grid takes separate lists of ids, rects and colours.
 * Those are made anew on each call, so a changed entry counts from the next operation on.
 */
#include "battle/views/viewers/art_tools.h"

#include "engine/core/type_registry.h"
#include "engine/render/material.h"

namespace Tavro {

namespace {

// Keeps the order and length of the entries, so the same index means the same entry in lists made
// from one group. emplace_back builds a T from the field, which is how a Colour becomes a
// Colour32.
template <class T, class Field>
std::vector<T> ColumnOf(const std::vector<GUIctrl::TestData>& entries, Field GUIctrl::TestData::*field) {
    std::vector<T> column;
    for (const auto& entry : entries)
        column.emplace_back(entry.*field);
    return column;
}

}  // namespace

std::vector<int32_t> GUIctrl::Ids() const { return ColumnOf<int32_t>(TestGroup, &TestData::Id); }
std::vector<int32_t> GUIctrl::Rects() const { return ColumnOf<int32_t>(TestGroup, &TestData::RectId); }
std::vector<Engine::Colour32> GUIctrl::Colours() const {
    return ColumnOf<Engine::Colour32>(TestGroup, &TestData::MyColor);
}

void GUIctrl::TestData::Describe(Engine::Type<TestData>& type) {
    type.Fields(TAVRO_MEMBERS(TestData, Id, MyColor, RectId));
}

void GUIctrl::Describe(Engine::Type<GUIctrl>& type) {
    using Self = GUIctrl;
    type.Required(TAVRO_MEMBERS(Self, TargetGrid));
    type.Fields(TAVRO_MEMBERS(Self, NowId, TestGroup, AllColor, AllRectId));
    // The names are plain strings, so renaming a method does not change the name it is registered
    // under.
    type.Operation("Set1UvColor1Ele", &Self::Set1UvColor1Ele).Operation("Set1Uv1Ele", &Self::Set1Uv1Ele);
    type.Operation("Set1Color1Ele", &Self::Set1Color1Ele).Operation("Set1UvToGroup", &Self::Set1UvToGroup);
    type.Operation("Set1ColorToGroup", &Self::Set1ColorToGroup);
    type.Operation("Set1UvColorToGroup", &Self::Set1UvColorToGroup);
    type.Operation("SetArUvToGroup", &Self::SetArUvToGroup).Operation("SetArColorToGroup", &Self::SetArColorToGroup);
    type.Operation("SetArUvColorToGroup", &Self::SetArUvColorToGroup).Operation("SetAllColor", &Self::SetAllColor);
    type.Operation("SetAllUv", &Self::SetAllUv).Operation("SetAllUvColor", &Self::SetAllUvColor);
}

void TechArt::CombinedMeshTool::ErrorMeshData::Describe(Engine::Type<ErrorMeshData>& type) {
    type.Fields(TAVRO_MEMBERS(ErrorMeshData, SourceMeshGroup, CombinedMaterial));
}

void TechArt::CombinedMeshTool::CombinedMeshData::Describe(Engine::Type<CombinedMeshData>& type) {
    // Brings in the base's two fields, so just the added one is listed here.
    type.Inherit<ErrorMeshData>();
    type.Fields(TAVRO_MEMBERS(CombinedMeshData, CombinedMesh));
}

void TechArt::CombinedMeshTool::Describe(Engine::Type<CombinedMeshTool>& type) {
    type.Fields(TAVRO_MEMBERS(CombinedMeshTool, UserCombinedGroup, UserErrorGroup));
}

}  // namespace Tavro
