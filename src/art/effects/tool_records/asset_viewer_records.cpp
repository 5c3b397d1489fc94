#include "art/effects/tool_records/asset_viewer_records.h"

namespace Tavro::TechArt {

void ZorpAssetFolderData::Describe(Engine::Type<ZorpAssetFolderData>& type) {
    using T = ZorpAssetFolderData;
    type.Fields(TAVRO_MEMBERS(T, NickName, FolderPath));
}

void ZorpUserFolderConfig::Describe(Engine::Type<ZorpUserFolderConfig>& type) {
    using T = ZorpUserFolderConfig;
    type.Fields(TAVRO_MEMBERS(T, InitialFolderID, InitialTypeID, InitialSelectedID, InitialPageID, InitialQuickOn,
                              MaxFileCountPerPage, TempFolderPath, FolderDatas));
}

void ZorpAssetViewerConfig::Describe(Engine::Type<ZorpAssetViewerConfig>& type) {
    using T = ZorpAssetViewerConfig;
    type.Fields(TAVRO_MEMBERS(T, BorderMapHorizontal, BorderMapVertical, MissIcon, EmptyIcon, PlayStyle, PlayTimeStyle,
                              IconStyle, InfoLabelStyle));
}

void ZorpQuickView::Describe(Engine::Type<ZorpQuickView>& type) {
    using T = ZorpQuickView;
    type.Fields(TAVRO_MEMBERS(T, TargetTransform, OffsetPos));
}

}  // namespace Tavro::TechArt
