/*
 * Loads sprites, materials and shaders from content and checks what they share and what they give
 * back. The fixture provides a shader with a texture, a colour and a number, which the material
 * tests refer to. Sprites are packed into pages of a shared atlas, and holding a sprite is what
 * keeps its room there, so the tests release sprites on purpose and look at what remains.
 */
#include <gtest/gtest.h>

#include "engine/render/material.h"
#include "engine/render/sprite.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

class RenderAssetsTest : public testing::Test {
protected:
    RenderAssetsTest() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        Game.Game.Content.Provide("shaders/Folder/High.shader",
                                  "queue 2345\ntexture _MainTex white\ncolour _Color 1 1 1 1\nfloat _Cutoff 0.5\n"
                                  "pass\nvertex\nv\nfragment\nf\n");
    }
    HeadlessGame Game;
};

TEST_F(RenderAssetsTest, SpritesLeaveNoPageBehind) {
    ASSERT_TRUE(Image(250, 500).WritePng(Game.Data.Path() / "large.png"));
    const std::string picture = *Foundation::ReadFile(Game.Data.Path() / "large.png");
    // The shared atlas may hold pages already, so the count is compared with this one and not with
    // 0.
    const size_t pagesBefore = TextureAtlas::Shared().Pages().size();
    std::vector<Asset<Sprite>> sprites;
    for (int i = 0; i < 80; ++i) {
        Game.Game.Content.Provide(std::to_string(i) + ".png", picture);
        sprites.push_back(Game.Game.Assets.Load<Sprite>(std::to_string(i)));
        // Asks for a copy at half size as well; it too has to go with the sprite, or its page
        // would remain.
        sprites.back()->At(0.5f);
    }
    EXPECT_GE(TextureAtlas::Shared().Pages().size(), pagesBefore + 2);
    sprites.clear();
    EXPECT_EQ(TextureAtlas::Shared().Pages().size(), pagesBefore);
}

TEST_F(RenderAssetsTest, AMaterialTakesValuesOfTheKindThatItsShaderDeclares) {
    // A colour without alpha is opaque, and _MainTexTiling is accepted although the shader
    // declares just _MainTex.
    Game.Game.Content.Provide("m.json", R"({"shader": "Folder/High", "values": {
        "_Color": "#FF0000", "_Cutoff": 0.25, "_MainTex": "art/paper", "_MainTexTiling": [2, 2, 0, 0]}})");
    const auto material = Game.Game.Assets.Load<Material>("m");
    ASSERT_TRUE(material);
    EXPECT_EQ(material->Get<Vec4>("_Color"), Vec4(1, 0, 0, 1));
    EXPECT_EQ(material->Get<float>("_Cutoff"), 0.25f);
    EXPECT_EQ(material->Get<Asset<Texture>>("_MainTex")->Wrap, TextureWrap::Repeat) << "as the file beside it says";
    EXPECT_EQ(material->Queue(), 2345);

    const auto copy = material->Copy();
    // A queue set by hand wins over that of the shader and stays when the shader changes; -1,
    // further down, goes back to the queue of the shader, by then the plain one.
    copy->SetQueue(material->Queue() + 1);
    copy->SetShader(Shader::Find("plain"));
    EXPECT_EQ(copy->Get<Vec4>("_Color"), Vec4(1, 0, 0, 1)) << "values outlive a change of shader";
    EXPECT_FALSE(copy->Has("_Cutoff"));
    EXPECT_EQ(copy->Queue(), 2346);
    copy->SetQueue(-1);
    EXPECT_EQ(copy->Queue(), Shader::Transparent);
    EXPECT_EQ(material->Queue(), 2345);
}

TEST_F(RenderAssetsTest, MistakesInAMaterialNameTheFileAndThePlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"shader": "Nowhere"})", "there is no shader \"Nowhere\""},
        {R"({"shader": "Folder/High", "values": {"_Colour": "#FF0000"}})", "_Colour"},
        {R"({"shader": "Folder/High", "values": {"_Cutoff": "much"}})", "_Cutoff"},
    };
    for (const auto& [text, problem] : cases) {
        // The same name gets other text each time, so a failed load mustn't be remembered: each
        // case has to bring its own message.
        Game.Game.Content.Provide("broken.json", text);
        EXPECT_FALSE(Game.Game.Assets.Load<Material>("broken"));
        EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, problem), 1) << text;
    }
    EXPECT_FALSE(Shader::Find("Nowhere"));
}

TEST_F(RenderAssetsTest, SmallSpritesShareATextureAndStayThere) {
    auto leaf = Game.Game.Assets.Load<Sprite>("art/effects/leaf");
    const auto spark = Game.Game.Assets.Load<Sprite>("art/effects/spark");
    ASSERT_TRUE(leaf && spark);
    EXPECT_EQ(leaf->Texture, spark->Texture);
    EXPECT_EQ(leaf->Size, Vec2(64, 64));
    const Rect place = leaf->Uv;
    // spark still holds the page, so loading leaf again can find its old room there.
    leaf.reset();
    EXPECT_EQ(Game.Game.Assets.Load<Sprite>("art/effects/leaf")->Uv, place) << "no second copy on the page";
}

}  // namespace
}  // namespace Tavro::Engine
