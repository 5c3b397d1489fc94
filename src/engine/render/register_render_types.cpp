/*
 * Makes the drawing components known to the type registry and gives the asset table one loader for
 * each kind of render asset. A loader turns an asset path without its ending into content files,
 * takes work that was decoded ahead where there is some, and builds the object. Through them all,
 * a null result means that the asset isn't there, while content that is there but can't be used
 * raises an error. Textures and sprites share ReadImage and PictureSettings, and differ only in
 * the settings they take over.
 */
#include "engine/content/read_ahead.h"
#include "engine/core/asset_reader.h"
#include "engine/core/game.h"
#include "engine/register_types.h"
#include "engine/render/camera.h"
#include "engine/render/light.h"
#include "engine/render/lod_group.h"
#include "engine/render/model.h"
#include "engine/render/particle_system.h"
#include "engine/render/projector.h"
#include "engine/render/renderer.h"
#include "engine/render/skinned_renderer.h"
#include "engine/render/sprite.h"
#include "engine/render/trail_renderer.h"

namespace Tavro::Engine {

namespace {

using Foundation::Json;

// Looks first for a picture that was decoded ahead and reads the .png only if there is none. A
// missing file gives nothing, so the caller can return null; a file that doesn't decode throws.
std::optional<Image> ReadImage(const std::string& path) {
    if (auto decoded = ReadAhead::TakePicture(path)) return decoded;
    const auto bytes = Game::Current().Content.ReadBytes(path + ".png");
    if (!bytes) return std::nullopt;
    auto image = Image::ReadPng(*bytes);
    if (!image) throw ContentError(path + ".png is no picture.");
    return image;
}

/// What is said of a picture beside it, in "<path>.json".
struct PictureSettings {
    TextureWrap Wrap = TextureWrap::Clamp;
    TextureFilter Filter = TextureFilter::Smooth;
    TextureShape Shape = TextureShape::Flat;
    bool Mipmaps = false;
    Vec4 Border{0};
    Vec2 Pivot{0.5f, 0.5f};
    float PixelsPerUnit = 100;

    static void Describe(Type<PictureSettings>& type) {
        type.Field("wrap", &PictureSettings::Wrap);
        type.Field("filter", &PictureSettings::Filter);
        type.Field("shape", &PictureSettings::Shape);
        type.Field("mipmaps", &PictureSettings::Mipmaps);
        type.Field("border", &PictureSettings::Border);
        type.Field("pivot", &PictureSettings::Pivot);
        type.Field("pixelsPerUnit", &PictureSettings::PixelsPerUnit);
    }

    // The settings file is optional: without it the defaults above hold, and a picture needs no
    // more than its .png.
    static PictureSettings Read(const std::string& path) {
        PictureSettings settings;
        if (const auto json = Game::Current().Content.ReadJson(path + ".json")) {
            AssetReader reader(path + ".json");
            FieldTraits<PictureSettings>::Read(settings, *json, reader);
        }
        return settings;
    }
};

Asset<Texture> LoadTexture(const std::string& path) {
    auto image = ReadImage(path);
    if (!image) return nullptr;
    const auto settings = PictureSettings::Read(path);
    // A cube is six squares on top of each other, so 64 wide must be 384 high. The other shape
    // that isn't flat needs as many squares as it is wide: 16 wide must be 256 high. For a flat
    // picture the number goes unused.
    const int slices = settings.Shape == TextureShape::Cube ? 6 : image->Width;
    if (settings.Shape != TextureShape::Flat && image->Height != image->Width * slices)
        throw ContentError(path + ".png is no column of " + std::to_string(slices) + " squares.");
    // The picture is moved away here, so its width and height must be checked before.
    auto texture = std::make_shared<Texture>(std::move(*image), path);
    texture->Shape = settings.Shape;
    texture->Wrap = settings.Wrap;
    texture->Filter = settings.Filter;
    texture->Mipmaps = settings.Mipmaps;
    return texture;
}

Asset<Sprite> LoadSprite(const std::string& path) {
    auto image = ReadImage(path);
    if (!image) return nullptr;
    const auto settings = PictureSettings::Read(path);
    auto sprite = std::make_shared<Sprite>(Sprite::Of(std::move(*image), path));
    sprite->Border = settings.Border;
    sprite->Pivot = settings.Pivot;
    sprite->PixelsPerUnit = settings.PixelsPerUnit;
    return sprite;
}

/// {"shader": "unit", "queue": 2100, "values": {"_Color": "#1FA7A0", "_MainTex": "art/paper"}}: every value is of the
/// kind that the shader declares.
Asset<Material> LoadMaterial(const std::string& path) {
    const std::string file = path + ".json";
    const auto json = Game::Current().Content.ReadJson(file);
    if (!json) return nullptr;
    AssetReader reader(file);
    auto material = Material::Make((*json)["shader"].AsString());
    // What follows uses the material at once, so it relies on Fail not returning.
    if (!material) reader.Fail("there is no shader \"" + (*json)["shader"].AsString() + "\"");
    material->Name = path;
    // Without a "queue" in the file, -1 is passed on.
    material->SetQueue(static_cast<int>((*json)["queue"].AsInteger(-1)));
    for (const auto& [name, value] : (*json)["values"].Members()) {
        // While this lives, a failure is reported under the name of the value being read.
        const FieldReader::Within place(reader, name);
        const ShaderValue* declared = material->Find(name);
        if (!declared) reader.Fail("the shader has no such value");
        // The copy matters for its type: it holds the alternative that the shader declares, so the
        // visit below picks the matching reader, and the file can't change a value's kind.
        ShaderValue read = *declared;
        std::visit(
            [&]<class T>(T& typed) {
                if constexpr (std::is_same_v<T, Mat4>) {
                    reader.Fail("a matrix can't stand in a file");
                } else {
                    FieldTraits<T>::Read(typed, value, reader);
                }
            },
            read);
        material->Set(name, std::move(read));
    }
    return material;
}

Asset<Shader> LoadShader(const std::string& path) {
    // A name without the ending goes back through the asset table with it, so the reading below
    // deals with full paths only.
    if (!path.ends_with(".shader")) return AssetTable::Current().Load<Shader>(path + ".shader");
    const auto text = Game::Current().Content.ReadText(path);
    if (!text) return nullptr;
    // The shader's name is what stands between the first slash and the last dot:
    // "shaders/unit.shader" gives "unit". Without a slash, find gives npos, whose sum with 1 wraps
    // to 0, and the name starts at the beginning. The callback fetches the text of an include by
    // its name.
    return Shader::Parse(
        path.substr(path.find('/') + 1, path.rfind('.') - path.find('/') - 1), *text,
        [](const std::string& name) { return Game::Current().Content.ReadText("shaders/" + name + ".glsl"); });
}

// Prefers a model decoded ahead, and otherwise reads the .glb; null if there is neither.
Asset<Model> LoadModel(const std::string& path) {
    if (auto decoded = ReadAhead::TakeModel(path)) return decoded;
    const auto bytes = Game::Current().Content.ReadBytes(path + ".glb");
    return bytes ? Model::Read(*bytes, path) : nullptr;
}

/// A tile of 16 by 16 squares, with both sets of texture coordinates.
Asset<Mesh> MakeGrid() {
    // 16 squares need 17 points a side, so the grid has 289 points and 512 triangles.
    constexpr uint32_t squares = 16, row = squares + 1;
    auto grid = std::make_shared<Mesh>();
    grid->Name = "grid";
    for (uint32_t i = 0; i < row * row; ++i) {
        const Vec2 uv = Vec2(i % row, i / row) / static_cast<float>(squares);
        grid->Positions.Write().emplace_back(uv.x - 0.5f, 0, uv.y - 0.5f);
        grid->Uv.Write().push_back(uv);
        auto& triangles = grid->Triangles.Write();
        // Each point starts the square towards greater x and z, except those on the last column
        // and row, where a coordinate is exactly 1 and no square follows. Point 0 gives the
        // triangles 0, 17, 18 and 0, 18, 1.
        if (uv.x < 1 && uv.y < 1) triangles.insert(triangles.end(), {i, i + row, i + row + 1, i, i + row + 1, i + 1});
    }
    grid->Uv2 = grid->Uv.Read();
    grid->RecalculateNormals();
    return grid;
}

/// A mesh of a model; or "quad", the square that code uses too; or "tile", that square lying face up, its top at +Z; or
/// "grid", a tile that can be bent and painted; or "plane", a tile that is 10 across.
Asset<Mesh> LoadMesh(const std::string& path) {
    if (path == "quad") return Mesh::Quad();
    if (path == "grid") return MakeGrid();
    if (path != "tile" && path != "plane") return Model::FindMesh(path);
    const glm::mat3 turned = glm::mat3_cast(FromEuler({90, 0, 0}));
    // Combine builds a new mesh from the turned and scaled square, so the shared quad stays
    // upright and one unit wide for its other users.
    const Mesh::Placed lying[] = {{Mesh::Quad().get(), Mat4(turned * (path == "plane" ? 10.0f : 1.0f))}};
    return Mesh::Combine(lying, path);
}

}  // namespace

void RegisterRenderTypes(TypeRegistry& types) {
    types.Add<Camera, Light, SceneFog, MeshRenderer, SkinnedRenderer, SpriteRenderer, LineRenderer, TrailRenderer,
              LodGroup, BatchRenderer, ParticleSystem, Projector>();

    // The loaders go into the table that is current at this moment, so it must exist before this
    // is called.
    auto& assets = AssetTable::Current();
    assets.SetLoader<Texture>(LoadTexture);
    assets.SetLoader<Sprite>(LoadSprite);
    assets.SetLoader<Material>(LoadMaterial);
    assets.SetLoader<Shader>(LoadShader);
    assets.SetLoader<Model>(LoadModel);
    assets.SetLoader<Mesh>(LoadMesh);
}

}  // namespace Tavro::Engine
