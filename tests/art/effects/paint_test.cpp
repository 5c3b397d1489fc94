/*
 * Checks that brushes paint into the textures of a canvas at the place their ray or a tap hits,
 * and that canvas, brush and configuration together decide which layers are painted. Where colours
 * matter a real backend is set before the scene opens, and the painted texture is read back. The
 * other tests look at recorded draw calls or at values of the material.
 */
#include "art/effects/paint/paint_brushes.h"
#include "art/effects/paint/paint_terrain.h"
#include "engine/render/gles_backend.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

class Paint : public ArtTest {
protected:
    /// A canvas 10 wide around the origin, seen from above, and what else is asked for.
    void OpenWith(const std::string& more, const std::string& material = "art_gallery/canvas") {
        // The sheet spans -5 to 5 on both axes and its texture has 100 pixels a side, so a unit is
        // 10 pixels.
        Open(R"([{"name": "Eye", "position": [0, 9, 0], "rotation": [90, 0, 0], "Camera": {}},
                 {"name": "Sheet", "scale": [10, 1, 10], "MeshCollider": {"mesh": "grid"},
                  "ZorpPaintCanvas": {"UserRenderer": ".", "IsPaintSpecular": true, "DiffuseMapSize": [100, 100]},
                  "MeshRenderer": {"mesh": "grid", "materials": [")" +
             material + "\"]}}, " + more + "]");
    }
    Asset<Texture> Layer(ValueId id) { return The<Renderer>("Sheet").SharedMaterial()->Get<Asset<Texture>>(id); }
    Colour32 PaintAt(float x, float z) {
        const Image image = RenderSystem::Current().Backend().Read(Layer("_DecalMainTex").get());
        // The world origin is the middle of the texture, so (2, -3) is read at pixel (70, 20).
        // Both coordinates have to stay from -5 to below 5.
        return image.At(static_cast<int>(x * 10 + 50), static_cast<int>(z * 10 + 50));
    }

    // The brush asks for normals, which the canvas does not, and the canvas asks for specular,
    // which the brush does not. That leaves diffuse as the layer they share.
    const std::string Brush = R"({"name": "Brush", "position": [2, 1, -3], "ZorpPaintBrush": {"RaycastStartTfm": ".",
        "DiffuseMap": "art/effects/haze", "BrushColor": "#FF0000", "IsPaintNormal": true, "NormalMap": "art_gallery/dent"}})";
};

TEST_F(Paint, StrokesLandWhereTheRayHitsAddUpAndAreCleared) {
    RenderSystem::Current().SetBackend(OpenOffscreen({90, 160}));
    OpenWith(Brush +
             R"(, {"name": "Finger", "ScreenBrushMask": {"TargetCamera": "Eye", "DiffuseMap": "art/effects/haze",
                                                                "BrushColor": "#0000FF", "EffectObj": "art_gallery/splash"}})");
    Restart(The<TechArt::ScreenBrushMask>("Finger"));
    The<TechArt::ZorpPaintBrush>("Brush").ForcedPaint();
    Game.Tap(Vec2(The<Camera>("Eye").WorldToScreen({-1, 0, 4})));
    EXPECT_EQ(PaintAt(2, -3), Colour32(255, 0, 0));
    EXPECT_EQ(PaintAt(-1, 4), Colour32(0, 0, 255));
    // This is the red stroke's place mirrored in z, which would be painted if the texture were
    // upside down.
    EXPECT_EQ(PaintAt(2, 3).A, 0);
    const auto splashes = Game.Game.Scenes.FindAll<ParticleSystem>(/*includeInactive=*/true);
    // There is a single splash although the component was started a second time above.
    ASSERT_EQ(splashes.size(), 1u);
    EXPECT_TRUE(Near(splashes[0]->Object().Position(), {-1, 0, 4}, 0.01f));
    EXPECT_FALSE(splashes[0]->Particles().empty());

    The<TechArt::ZorpPaintCanvas>("Sheet").Clear();
    // Clearing takes effect without another frame, whereas a frame is stepped between the next
    // stroke and its reading.
    EXPECT_EQ(PaintAt(2, -3).A, 0);
    The<TechArt::ZorpPaintBrush>("Brush").ForcedPaint();
    Game.Frame();
    EXPECT_EQ(PaintAt(2, -3), Colour32(255, 0, 0));
}

TEST_F(Paint, ABrushPaintsOnceForEachToleranceAndOnlyTheLayersThatBothHave) {
    OpenWith(Brush);
    // The distance counts from the last stroke, or from the start at 2: 2.49 is too near and 2.5
    // is just far enough. At 9 the ray misses the sheet, so nothing is painted there.
    const std::pair<float, size_t> moves[] = {{2, 0}, {2.49f, 0}, {2.5f, 1}, {2.5f, 0}, {9, 0}, {4, 1}};
    for (const auto& [x, strokes] : moves) {
        At("Brush").SetPosition({x, 1, -3});
        Game.Frame();
        EXPECT_EQ(Drawn("ZorpPaint/Mix_Diffuse").size(), strokes) << x;
        EXPECT_TRUE(Drawn("ZorpPaint/Mix_Normal").empty());
        EXPECT_TRUE(Drawn("ZorpPaint/Mix_Specular").empty());
    }
    // The last stroke is at (4, -3), and (4 + 5) / 10 = 0.9 and (-3 + 5) / 10 = 0.2.
    EXPECT_TRUE(Near(Drawn("ZorpPaint/Mix_Diffuse").at(0).Values.Get<Vec4>("_BrushUV"), {0.9f, 0.2f, 0, 0}));
}

TEST_F(Paint, TheConfigurationScalesAndForbidsLayers) {
    // The file has to be provided before the canvas starts. It sets a scale and nothing else, so
    // it names no shaders and allows no specular layer.
    Game.Game.Content.Provide("ZorpPaintConfigSetting.json", R"({"RenderTextureSizeScale": 0.375})");
    OpenWith(R"({"name": "Bare", "ZorpPaintCanvas": {}}, )" + Brush);
    EXPECT_EQ(Warnings("Miss Renderer == Bare"), 1);
    // 100 * 0.375 is 37.5, and the fraction is dropped.
    EXPECT_EQ(Layer("_DecalMainTex")->Width(), 37);
    // The canvas asks for specular, but the configuration has the last word.
    EXPECT_FALSE(Layer("_DecalSpecTex")->IsTarget());
    The<TechArt::ZorpPaintBrush>("Brush").ForcedPaint();
    Game.Frame();
    EXPECT_TRUE(Drawn("ZorpPaint/Mix_Diffuse").empty()) << "it names no shader";
}

TEST_F(Paint, OnlyATerrainGetsItsLayers) {
    for (const bool isTerrain : {true, false}) {
        // The null in the group has to be skipped without stopping the canvas after it. Layer 3 of
        // the settings is number 2 in the material, where layers count from 0.
        OpenWith(R"({"ZorpPaintTerrainCtrl": {"PaintCanvasGroup": [null, "Sheet"], "Layer3DifMap": "art_gallery/water",
                                              "Layer3UseVectorMap": true, "Layer3VectorParam": [1, 2, 3]}})",
                 isTerrain ? "art_gallery/terrain" : "art_gallery/canvas");
        Game.Frame();
        const Material& material = *The<Renderer>("Sheet").SharedMaterial();
        EXPECT_EQ(material.IsKeywordOn("_USEVECTOR2_ON"), isTerrain);
        EXPECT_FALSE(material.IsKeywordOn("_USEVECTOR1_ON"));
        EXPECT_EQ(material.Get<Vec4>("_VectorSpeed2"), isTerrain ? Vec4(1, 2, 3, 0) : Vec4(0));
        EXPECT_EQ(Layer("_SplatTex2") == Game.Game.Assets.Load<Texture>("art_gallery/water"), isTerrain);
    }
}

}  // namespace
}  // namespace Tavro::Engine
