#include "engine/core/layers.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

namespace {

struct LayerNames {
    explicit LayerNames(Game& game) : Numbers(game.Content.ReadJson("layers.json").value_or(Foundation::Json())) {}
    Foundation::Json Numbers;
};

}  // namespace

int LayerOf(std::string_view name) {
    const int64_t number = Game::Current().System<LayerNames>().Numbers[name].AsInteger(name == "Default" ? 0 : -1);
    return number >= 0 && number < 32 ? static_cast<int>(number) : -1;
}

LayerMask LayerMask::Of(std::span<const std::string> names) {
    LayerMask mask;
    for (const auto& name : names) {
        const int layer = LayerOf(name);
        if (layer >= 0) mask.Bits |= 1u << layer;
    }
    return mask;
}

void FieldTraits<LayerMask>::Read(LayerMask& mask, const Foundation::Json& json, FieldReader& reader) {
    if (json.IsInteger()) {
        mask.Bits = static_cast<uint32_t>(json.AsInteger());
        return;
    }
    std::vector<std::string> names;
    if (json.IsString()) {
        names.push_back(json.AsString());
    } else {
        FieldTraits<std::vector<std::string>>::Read(names, json, reader);
    }
    for (const auto& name : names) {
        if (LayerOf(name) < 0) reader.Fail("there is no layer \"" + name + "\"");
    }
    mask = LayerMask::Of(names);
}

}  // namespace Tavro::Engine
