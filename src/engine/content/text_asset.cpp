/*
 * Makes a text asset by trying the extensions in order, each first in the read-ahead in use and
 * then in the content.
 */
#include "engine/content/text_asset.h"

#include "engine/content/read_ahead.h"
#include "engine/core/game.h"

namespace Tavro::Engine {

Asset<TextAsset> TextAsset::Load(const std::string& path) {
    for (const auto extension : Extensions) {
        const std::string file = path + std::string(extension);
        auto text = ReadAhead::TakeText(file);
        if (!text) text = Game::Current().Content.ReadText(file);
        // Without a slash, rfind gives npos; adding 1 wraps to 0, so the whole path is the name.
        if (text) return std::make_shared<TextAsset>(TextAsset{path.substr(path.rfind('/') + 1), std::move(*text)});
    }
    return nullptr;
}

}  // namespace Tavro::Engine
