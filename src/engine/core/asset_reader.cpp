/*
 * Makes a configuration asset by creating its described type and filling the fields from JSON;
 * references to scene objects fail.
 */
#include "engine/core/asset_reader.h"

#include "engine/core/game.h"

namespace Tavro::Engine {

SceneObject* AssetReader::FindObject(const std::string&) { Fail("only scenes and templates have objects"); }

std::shared_ptr<void> LoadDescribed(std::type_index type, const std::string& path) {
    Game& game = Game::Current();
    const TypeInfo* info = game.Types.Find(type);
    if (!info || !info->Create) return nullptr;
    const std::string file = path + ".json";
    const auto json = game.Content.ReadJson(file);
    if (!json) return nullptr;
    const std::shared_ptr<Described> made = info->Create();
    AssetReader reader(file);
    info->ReadFields(info->Cast(*made), *json, reader);
    // The result points at the object as the type that was asked for, but shares ownership with
    // `made`, whose address may differ.
    return {made, info->Cast(*made)};
}

}  // namespace Tavro::Engine
