#include "art/effects/tool_records/atlas_records.h"

namespace Tavro::TechArt {

void AtlasFilterData::Describe(Engine::Type<AtlasFilterData>& type) {
    using T = AtlasFilterData;
    type.Fields(TAVRO_MEMBERS(T, UseAtlas, SrcShader, ShaderMapVarGroup, SrcMaterials, SrcMeshRenders));
}

void AtlasToolData::Describe(Engine::Type<AtlasToolData>& type) {
    using T = AtlasToolData;
    type.Fields(TAVRO_MEMBERS(T, SourceMaterial, MainMap, MainMapSize, TotalVertexCount, SourceMeshFilters,
                              TargetMeshFilters, TargetRect));
}

void AtlasToolSimple::Describe(Engine::Type<AtlasToolSimple>& type) {
    using T = AtlasToolSimple;
    type.Fields(TAVRO_MEMBERS(T, UvRangeTolerance, SourceMeshRenders, TargetMaterial, MapVarGroup, AtlasSize,
                              TotalMapSize, AtlasCombinedVertexCount, AtlasShader, AtlasRenderQueue, GoodMatData,
                              BadMatData, DuplicatedTextureMatData, BadRenderers, AtlasGroupRoot,
                              AtlasCombinedMeshFilter, ToolMatDataId, PerMeshVertexCountLimit, UseDeleteOld));
}

void AtlasToolFilter::Describe(Engine::Type<AtlasToolFilter>& type) {
    using T = AtlasToolFilter;
    type.Fields(TAVRO_MEMBERS(T, AtlasMaterialName, SourceMeshRenders, BadMeshRenders, AtlasDataGroup, OutputAtlasDatas,
                              UseDirectlyCreate, UseIncludeDisable));
}

}  // namespace Tavro::TechArt
