#include "art/effects/tool_records/atlas_records.h"

namespace Tavro::TechArt {

void AtlasFilterData::Describe(Engine::Type<AtlasFilterData>& type) {
    using T = AtlasFilterData;
    type.Field("UseAtlas", &T::UseAtlas).Field("SrcShader", &T::SrcShader);
    type.Field("ShaderMapVarGroup", &T::ShaderMapVarGroup).Field("SrcMaterials", &T::SrcMaterials);
    type.Field("SrcMeshRenders", &T::SrcMeshRenders);
}

void AtlasToolData::Describe(Engine::Type<AtlasToolData>& type) {
    using T = AtlasToolData;
    type.Field("SourceMaterial", &T::SourceMaterial).Field("MainMap", &T::MainMap);
    type.Field("MainMapSize", &T::MainMapSize).Field("TotalVertexCount", &T::TotalVertexCount);
    type.Field("SourceMeshFilters", &T::SourceMeshFilters).Field("TargetMeshFilters", &T::TargetMeshFilters);
    type.Field("TargetRect", &T::TargetRect);
}

void AtlasToolSimple::Describe(Engine::Type<AtlasToolSimple>& type) {
    using T = AtlasToolSimple;
    type.Field("UvRangeTolerance", &T::UvRangeTolerance).Field("SourceMeshRenders", &T::SourceMeshRenders);
    type.Field("TargetMaterial", &T::TargetMaterial).Field("MapVarGroup", &T::MapVarGroup);
    type.Field("AtlasSize", &T::AtlasSize).Field("TotalMapSize", &T::TotalMapSize);
    type.Field("AtlasCombinedVertexCount", &T::AtlasCombinedVertexCount).Field("AtlasShader", &T::AtlasShader);
    type.Field("AtlasRenderQueue", &T::AtlasRenderQueue).Field("GoodMatData", &T::GoodMatData);
    type.Field("BadMatData", &T::BadMatData).Field("DuplicatedTextureMatData", &T::DuplicatedTextureMatData);
    type.Field("BadRenderers", &T::BadRenderers).Field("AtlasGroupRoot", &T::AtlasGroupRoot);
    type.Field("AtlasCombinedMeshFilter", &T::AtlasCombinedMeshFilter).Field("ToolMatDataId", &T::ToolMatDataId);
    type.Field("PerMeshVertexCountLimit", &T::PerMeshVertexCountLimit).Field("UseDeleteOld", &T::UseDeleteOld);
}

void AtlasToolFilter::Describe(Engine::Type<AtlasToolFilter>& type) {
    using T = AtlasToolFilter;
    type.Field("AtlasMaterialName", &T::AtlasMaterialName).Field("SourceMeshRenders", &T::SourceMeshRenders);
    type.Field("BadMeshRenders", &T::BadMeshRenders).Field("AtlasDataGroup", &T::AtlasDataGroup);
    type.Field("OutputAtlasDatas", &T::OutputAtlasDatas).Field("UseDirectlyCreate", &T::UseDirectlyCreate);
    type.Field("UseIncludeDisable", &T::UseIncludeDisable);
}

}  // namespace Tavro::TechArt
