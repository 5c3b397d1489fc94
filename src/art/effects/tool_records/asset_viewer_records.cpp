#include "art/effects/tool_records/asset_viewer_records.h"

namespace Tavro::TechArt {

void ZorpAssetFolderData::Describe(Engine::Type<ZorpAssetFolderData>& type) {
    using T = ZorpAssetFolderData;
    type.Field("NickName", &T::NickName).Field("FolderPath", &T::FolderPath);
}

void ZorpUserFolderConfig::Describe(Engine::Type<ZorpUserFolderConfig>& type) {
    using T = ZorpUserFolderConfig;
    type.Field("InitialFolderID", &T::InitialFolderID).Field("InitialTypeID", &T::InitialTypeID);
    type.Field("InitialSelectedID", &T::InitialSelectedID).Field("InitialPageID", &T::InitialPageID);
    type.Field("InitialQuickOn", &T::InitialQuickOn).Field("MaxFileCountPerPage", &T::MaxFileCountPerPage);
    type.Field("TempFolderPath", &T::TempFolderPath).Field("FolderDatas", &T::FolderDatas);
}

void ZorpAssetViewerConfig::Describe(Engine::Type<ZorpAssetViewerConfig>& type) {
    using T = ZorpAssetViewerConfig;
    type.Field("BorderMapHorizontal", &T::BorderMapHorizontal).Field("BorderMapVertical", &T::BorderMapVertical);
    type.Field("MissIcon", &T::MissIcon).Field("EmptyIcon", &T::EmptyIcon).Field("PlayStyle", &T::PlayStyle);
    type.Field("PlayTimeStyle", &T::PlayTimeStyle).Field("IconStyle", &T::IconStyle);
    type.Field("InfoLabelStyle", &T::InfoLabelStyle);
}

void ZorpQuickView::Describe(Engine::Type<ZorpQuickView>& type) {
    using T = ZorpQuickView;
    type.Field("TargetTransform", &T::TargetTransform).Field("OffsetPos", &T::OffsetPos);
}

}  // namespace Tavro::TechArt
