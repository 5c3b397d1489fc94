/*
 * Exercises the small helpers that the game code leans on: walks over object trees, bit, colour,
 * path and digest functions, authors' tools, the picture picker and the typed data store. The
 * tests are independent of each other. Those that need objects, assets or console entries start a
 * headless game of their own first, and the checks favour the edges: missing names, wrong types,
 * ended objects and repeated calls.
 */
#include <gtest/gtest.h>

#include "foundation/files.h"
#include "framework/data_depository_center.h"
#include "framework/development_tools.h"
#include "framework/extension_tools.h"
#include "framework/framework.h"
#include "framework/image_picker.h"
#include "framework/material_extension.h"
#include "framework/object_extension.h"
#include "support/headless_game.h"
#include "support/temporary_folder.h"

namespace Tavro::Gameplay::Core {

using Engine::SceneObject;

TEST(ObjectExtensionTest, WalksTakeTheObjectFirstThenEachChildWhole) {
    using namespace Framework::GameObjectExtension;
    Engine::HeadlessGame game;
    auto* a = SceneObject::Create("A");
    auto* b = SceneObject::Create("B", a);
    SceneObject::Create("D", b);
    auto* c = SceneObject::Create("C", a);
    // An inactive object is walked like the others, so B and its child D still appear below.
    b->SetActive(false);
    std::string order;
    DoRecursively(*a, [&](SceneObject& node) { order += node.Name(); });
    EXPECT_EQ(order, "ABDC");
    EXPECT_EQ(GetGameObjectByName(*a, "A"), a);
    EXPECT_EQ(GetGameObjectByName(*a, ""), nullptr);
    // B and C both match, and the walk meets B first.
    EXPECT_EQ(GetGameObjectByRegex(*a, "[BC]"), b);
    EXPECT_EQ(&GetAncestor(*b->Child(0)), a);
    SetLayerRecursively(*a, 5);
    EXPECT_EQ(b->Child(0)->Layer(), 5);
    DestroyAllChildren(*a);
    // The children stop counting at once, but a reference to one is only checked for its end after
    // the next frame.
    EXPECT_EQ(a->ChildCount(), 0u);
    const Engine::Ref<SceneObject> gone = c;
    game.Frame();
    EXPECT_FALSE(gone);
}

TEST(ExtensionToolsTest, SetsBitsAndReadsColoursPathsAndDigests) {
    using namespace Extensions;
    EXPECT_EQ(SetStatusByBit(int16_t{5}, 16, true), 5);
    // Bit numbers wrap at the width of the type: 33 is bit 1 of an int, so 6 (binary 110) becomes
    // 4 (binary 100).
    EXPECT_EQ(SetStatusByBit(6, 33, false), 4);
    // Bit 31 is the sign bit of an int, and it must be set and read like the others.
    EXPECT_TRUE(CheckStatusByBit(SetStatusByBit(0, 31, true), 31));
    // The bytes run red, green, blue, alpha from the top, so the lowest byte 0x80 gives an alpha
    // of 128/255.
    EXPECT_EQ(HexToColor(0xFF000080), Engine::Colour(1, 0, 0, 128 / 255.0f));
    EXPECT_EQ(ResourceToAssetPath("UI/Icon"), "Assets/Resources/UI/Icon");
    // A path that already holds an assets folder is cut to begin there, whatever the case of its
    // letters, instead of getting the prefix.
    EXPECT_EQ(ResourceToAssetPath("Project/assets/X"), "assets/X");
    const TemporaryFolder folder;
    Foundation::WriteFile(folder.Path() / "file", "abc");
    EXPECT_EQ(GetMD5(folder.Path() / "file"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(GetMD5(folder.Path() / "none"), "");

    int calls = 0;
    Foundation::Handler<void(int)> action([&](int by) { calls += by; });
    DoOnce(action, 2);
    DoOnce(action, 2);
    // The first call empties the handler, so the second adds nothing; otherwise the sum would be
    // 4.
    EXPECT_EQ(calls, 2);
}

TEST(DevelopmentToolsTest, NameNamespacesAndRefuseWhatOnlyAuthorsToolsCan) {
    Engine::HeadlessGame game;
    EXPECT_EQ(Utility::EnumGeneratorUtility::GetNameSpace("Assets/Scripts/Gameplay/Core/"), "Tavro.Gameplay.Core");
    Utility::EnumGeneratorUtility::GenEnumCode("Assets/Scripts", "Names", {{"Name", {"A"}}}, false);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "GenEnumCode fail. Only work on Editor Mode."), 1);
    // Both start with text, because a refusal must also clear what the caller passed in.
    std::string path = "old", reason = "old";
    EXPECT_FALSE(EditorUtilities::AssetUtility::TryGetAssetPath("Puppet", path, reason));
    EXPECT_EQ(path + reason, "");
}

TEST(ImagePickerTest, TakesThePictureOfTheScreensShape) {
    Engine::HeadlessGame game;
    Framework::RegisterFrameworkTypes(game.Game.Types);
    const auto provide = [](const char* path, int width, int height) {
        const auto texture = std::make_shared<Engine::Texture>(Engine::Image(width, height), path);
        Engine::AssetTable::Current().Insert(path, texture);
        return texture;
    };
    const auto wide = provide("wide", 16, 9), tall = provide("tall", 9, 16), tallToo = provide("tall too", 9, 16);
    // The null entry must be passed over, and the two 9:16 pictures tie, which leaves the choice
    // to their order in the list.
    game.Build(R"([{"name": "Back", "Rectangle": {}, "RawImage": {},
                    "ImagePicker": {"Images": [null, "wide", "tall", "tall too"]}}])");
    game.Frame();
    EXPECT_EQ(game.Find("Back")->Get<Engine::RawImage>()->Texture()->Name, "tall") << "the first of equally good ones";
}

TEST(DataDepositoryCenterTest, HandsOverExactlyWhatWasStored) {
    using namespace DataDepositorySystem;
    constexpr DataKey<int32_t> number{"A"};
    constexpr DataKey<int64_t> wrongType{"A"};
    constexpr DataKey<Engine::Ref<SceneObject>> object{"B"};
    constexpr DataKey<Engine::Ref<Engine::Described>> base{"B"};
    constexpr DataKey<Engine::Ref<Engine::RawImage>> otherKind{"B"};
    Engine::HeadlessGame game;
    DataDepositoryCenter::SetData(number, 5);
    // The flag asks for the entry to be removed, but a key of the wrong type finds nothing and so
    // removes nothing: the next line still reads 5.
    EXPECT_EQ(DataDepositoryCenter::TryGetData(wrongType, true), std::nullopt);
    EXPECT_EQ(DataDepositoryCenter::TryGetData(number), 5);
    EXPECT_EQ(DataDepositoryCenter::GetData(number, true), 5);
    // The read before this one took the entry out, so the default value comes back together with
    // an error.
    EXPECT_EQ(DataDepositoryCenter::GetData(number), 0);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "The data of key:[A] is missing in data depository."), 1);

    auto* view = SceneObject::Create("View");
    DataDepositoryCenter::SetData(object, view);
    EXPECT_EQ(DataDepositoryCenter::TryGetData(object)->Get(), view);
    EXPECT_EQ(DataDepositoryCenter::TryGetData(base)->Get(), view) << "an object reads as whatever it is";
    EXPECT_EQ(DataDepositoryCenter::TryGetData(otherKind), std::nullopt);
    view->DestroyNow();
    EXPECT_EQ(DataDepositoryCenter::TryGetData(object), std::nullopt) << "what has ended reads as missing";
    // The entry outlives its object: Contains looks at the key alone, while TryGetData also asks
    // whether the object still exists.
    EXPECT_TRUE(DataDepositoryCenter::Contains("B"));
    DataDepositoryCenter::ClearData();
}

}  // namespace Tavro::Gameplay::Core
