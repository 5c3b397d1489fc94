/*
 * Judges names and tidies free text, counting code points instead of bytes. JudgeName refuses a
 * bad name and gives the reason, whereas Tidied cuts and masks its text and refuses nothing. Both
 * ask the word filter last, once the length is settled.
 */
#include "devserver/rules/names.h"

#include <algorithm>

#include "foundation/text.h"
#include "simulation/catalogue/word_filter.h"

namespace Tavro::DevServer {

using namespace Foundation;
using Gameplay::Halvane::HVDirtyWordSystem;

namespace {

/// The blanks of Latin, and of Chinese and Japanese texts.
bool IsBlank(char32_t c) { return c == U' ' || c == U'\u3000'; }

/// Control characters, all other blanks, fillers, and what only joins, directs, varies or accents its neighbours.
bool IsInvisible(char32_t c) {
    // Both ends of a range are included. The two blanks that IsBlank knows are left out, because a
    // name may hold them between other characters.
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0x0000, 0x001F}, {0x007F, 0x00A0},   {0x00AD, 0x00AD},   {0x0300, 0x036F},  {0x061C, 0x061C}, {0x115F, 0x1160},
        {0x1680, 0x1680}, {0x17B4, 0x17B5},   {0x180B, 0x180F},   {0x2000, 0x200F},  {0x2028, 0x202F}, {0x205F, 0x206F},
        {0x2800, 0x2800}, {0x3099, 0x309A},   {0x3164, 0x3164},   {0xFE00, 0xFE0F},  {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0},
        {0xFFF0, 0xFFFD}, {0x1BCA0, 0x1BCA3}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
    return std::ranges::any_of(ranges, [c](const auto& range) { return c >= range.first && c <= range.second; });
}

}  // namespace

NameVerdict JudgeName(std::string_view name, size_t mostCharacters) {
    const std::u32string characters = ToCodePoints(name);
    // Must come first, as front() and back() below need at least one character.
    if (characters.empty() || characters.size() > mostCharacters) return NameVerdict::WrongLength;
    const auto isForbidden = [](char32_t c) {
        return IsInvisible(c) || std::u32string_view(U",[]<>{}\\").find(c) != std::u32string_view::npos;
    };
    // Blanks are refused only at the ends: "A B" passes, " AB" doesn't.
    if (std::ranges::any_of(characters, isForbidden) || IsBlank(characters.front()) || IsBlank(characters.back()))
        return NameVerdict::WrongCharacter;
    std::string masked;
    // Only the verdict counts here; the masked text is dropped.
    return HVDirtyWordSystem::Check(name, masked) ? NameVerdict::DirtyWord : NameVerdict::Good;
}

bool IsBlank(std::string_view text) {
    // An empty text counts as blank too.
    return std::ranges::all_of(ToCodePoints(text), [](char32_t c) { return IsBlank(c) || IsInvisible(c); });
}

std::string Tidied(std::string_view text, size_t mostCharacters) {
    // Cutting between code points never splits a character's UTF-8 bytes.
    const std::string cut = ToUtf8(ToCodePoints(text).substr(0, mostCharacters));
    std::string masked;
    return HVDirtyWordSystem::Check(cut, masked) ? masked : cut;
}

}  // namespace Tavro::DevServer
