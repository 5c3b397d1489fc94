#include "devserver/rules/names.h"

#include <algorithm>

#include "foundation/text.h"
#include "simulation/catalogue/word_filter.h"

namespace Tavro::DevServer {

using namespace Foundation;
using Gameplay::Halvane::HVDirtyWordSystem;

NameVerdict JudgeName(std::string_view name, size_t mostCharacters) {
    const std::u32string characters = ToCodePoints(name);
    if (characters.empty() || characters.size() > mostCharacters) return NameVerdict::WrongLength;
    const auto isForbidden = [](char32_t c) {
        return c < U' ' || (c >= 0x7F && c <= 0x9F) ||
               std::u32string_view(U",[]<>{}\\\uFFFD").find(c) != std::u32string_view::npos;
    };
    if (std::ranges::any_of(characters, isForbidden) || Trim(name) != name) return NameVerdict::WrongCharacter;
    std::string masked;
    return HVDirtyWordSystem::Check(name, masked) ? NameVerdict::DirtyWord : NameVerdict::Good;
}

std::string Tidied(std::string_view text, size_t mostCharacters) {
    const std::string cut = ToUtf8(ToCodePoints(text).substr(0, mostCharacters));
    std::string masked;
    return HVDirtyWordSystem::Check(cut, masked) ? masked : cut;
}

}  // namespace Tavro::DevServer
