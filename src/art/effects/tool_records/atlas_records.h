#pragma once

#include <string>
#include <vector>

#include "art/render/draw_order/shader_map_var.h"
#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Materials of one shader that may share an atlas.
struct AtlasFilterData {
    bool UseAtlas = true;
    Engine::Asset<Engine::Shader> SrcShader;
    std::vector<ShaderMapVar> ShaderMapVarGroup;
    std::vector<Engine::Asset<Engine::Material>> SrcMaterials;
    std::vector<Engine::Ref<Engine::MeshRenderer>> SrcMeshRenders;

    static void Describe(Engine::Type<AtlasFilterData>& type);
};

/// One material's place in an atlas.
struct AtlasToolData {
    Engine::Asset<Engine::Material> SourceMaterial;
    Engine::Asset<Engine::Texture> MainMap;
    Engine::Vec2 MainMapSize{0};
    int32_t TotalVertexCount = 0;
    std::vector<Engine::Ref<Engine::MeshRenderer>> SourceMeshFilters, TargetMeshFilters;
    Engine::Rect TargetRect;

    static void Describe(Engine::Type<AtlasToolData>& type);
};

/// What the artists' atlas tool keeps of one atlas and its combined meshes.
class AtlasToolSimple final : public Engine::Component {
public:
    float UvRangeTolerance = 0.005f;
    std::vector<Engine::Ref<Engine::MeshRenderer>> SourceMeshRenders;
    Engine::Asset<Engine::Material> TargetMaterial;
    std::vector<ShaderMapVar> MapVarGroup;
    int32_t AtlasSize = 0;
    float TotalMapSize = 0;
    int32_t AtlasCombinedVertexCount = 0;
    Engine::Asset<Engine::Shader> AtlasShader;
    int32_t AtlasRenderQueue = 0;
    std::vector<AtlasToolData> GoodMatData, BadMatData, DuplicatedTextureMatData;
    std::vector<Engine::Ref<Engine::MeshRenderer>> BadRenderers;
    Engine::Ref<Engine::SceneObject> AtlasGroupRoot;
    std::vector<Engine::Ref<Engine::MeshRenderer>> AtlasCombinedMeshFilter;
    std::vector<int32_t> ToolMatDataId;
    int32_t PerMeshVertexCountLimit = 64000;
    bool UseDeleteOld = true;

    static void Describe(Engine::Type<AtlasToolSimple>& type);
};

/// How that tool has sorted the renderers of a scene into atlases.
class AtlasToolFilter final : public Engine::Component {
public:
    std::string AtlasMaterialName = "SceneAtlas";
    std::vector<Engine::Ref<Engine::MeshRenderer>> SourceMeshRenders, BadMeshRenders;
    std::vector<AtlasFilterData> AtlasDataGroup;
    std::vector<Engine::Ref<AtlasToolSimple>> OutputAtlasDatas;
    bool UseDirectlyCreate = true, UseIncludeDisable = true;

    static void Describe(Engine::Type<AtlasToolFilter>& type);
};

}  // namespace Tavro::TechArt
