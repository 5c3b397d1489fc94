#pragma once

#include <string>
#include <vector>

#include "engine/render/texture.h"
#include "engine/text/text_layout.h"

namespace Tavro::TechArt {

/// A named folder of the artists' asset viewer.
struct ZorpAssetFolderData {
    std::string NickName = "MyData", FolderPath = "Assets/_Test";

    static void Describe(Engine::Type<ZorpAssetFolderData>& type);
};

/// Where the asset viewer starts, and its folders.
class ZorpUserFolderConfig final : public Engine::Described {
public:
    int32_t InitialFolderID = 0, InitialTypeID = 0, InitialSelectedID = 0, InitialPageID = 1;
    bool InitialQuickOn = false;
    int32_t MaxFileCountPerPage = 100;
    std::string TempFolderPath;
    std::vector<ZorpAssetFolderData> FolderDatas;

    static void Describe(Engine::Type<ZorpUserFolderConfig>& type);
};

/// How the asset viewer looks.
class ZorpAssetViewerConfig final : public Engine::Described {
public:
    Engine::Asset<Engine::Texture> BorderMapHorizontal, BorderMapVertical, MissIcon, EmptyIcon;
    Engine::TextStyle PlayStyle, PlayTimeStyle, IconStyle, InfoLabelStyle;

    static void Describe(Engine::Type<ZorpAssetViewerConfig>& type);
};

/// Names the object that the asset viewer frames.
class ZorpQuickView final : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> TargetTransform;
    Engine::Vec3 OffsetPos{0};

    static void Describe(Engine::Type<ZorpQuickView>& type);
};

}  // namespace Tavro::TechArt
