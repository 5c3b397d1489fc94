/*
 * Passes small JSON records through the asset table and checks the fields that the text sets as
 * well as those that it leaves to their defaults.
 */
#include "art/effects/tool_records/asset_viewer_records.h"
#include "art/effects/tool_records/gizmo_config_data.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

TEST_F(ArtTest, WhatTheArtistsToolsHaveStoredLoads) {
    // The return type is a plain value, so each result is a copy that stays usable when the next
    // call provides other text under the same name.
    const auto load = [this]<class T>(const std::string& text) {
        Game.Game.Content.Provide("record.json", text);
        return *AssetTable::Current().Load<T>("record");
    };
    const auto folders = load.operator()<TechArt::ZorpUserFolderConfig>(
        R"({"InitialQuickOn": true, "FolderDatas": [{}, {"NickName": "Puppets", "FolderPath": "figures"}]})");
    EXPECT_EQ(folders.InitialPageID, 1);
    ASSERT_EQ(folders.FolderDatas.size(), 2u);
    // The first folder is written as {}, so its default name "MyData" joins "Puppets" to make the
    // expected text.
    EXPECT_EQ(folders.FolderDatas[0].NickName + folders.FolderDatas[1].NickName, "MyDataPuppets");

    const auto viewer = load.operator()<TechArt::ZorpAssetViewerConfig>(R"({"MissIcon": "ui/art/circle"})");
    EXPECT_TRUE(viewer.MissIcon && !viewer.EmptyIcon);
    const auto gizmo = load.operator()<Art::GizmoConfigData>(R"({"GimbalShape": "quad", "PivotColor": "#FF0000"})");
    EXPECT_TRUE(gizmo.GimbalShape);
    EXPECT_EQ(gizmo.PivotColor, Colour(1, 0, 0, 1));
    EXPECT_EQ(gizmo.ShapeSize, 1.5f);
}

}  // namespace
}  // namespace Tavro::Engine
