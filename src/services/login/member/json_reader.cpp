#include "services/login/member/json_reader.h"

#include <charconv>
#include <optional>

namespace Tavro::Foundation {

namespace {

/// Each step gives none when the text breaks the grammar.
class NarrowParser {
public:
    explicit NarrowParser(std::string_view text) : _rest(text) {}

    std::optional<Json> ParseDocument() {
        if (PeekToken() != '{' && PeekToken() != '[') return std::nullopt;
        auto value = ParseProperty(0);
        return PeekToken() == '\0' ? value : std::nullopt;
    }

private:
    static constexpr int DeepestNesting = 64;

    char NextCharacter() {
        if (_rest.empty()) return '\0';
        const char next = _rest.front();
        _rest.remove_prefix(1);
        return next;
    }
    char PeekToken() {
        while (_rest.starts_with(' '))
            _rest.remove_prefix(1);
        return _rest.empty() ? '\0' : _rest.front();
    }
    bool Take(std::string_view word) {
        PeekToken();
        if (!_rest.starts_with(word)) return false;
        _rest.remove_prefix(word.size());
        return true;
    }

    std::optional<Json> ParseProperty(int depth) {
        if (Take("true")) return Json(true);
        if (Take("false")) return Json(false);
        if (Take("null") || Take("NULL")) return Json();
        if (PeekToken() == '"') return ParseString();
        if (depth == DeepestNesting) return ParseNumber();
        if (Take("[")) return ParseArray(depth + 1);
        if (Take("{")) return ParseObject(depth + 1);
        return ParseNumber();
    }

    std::optional<Json> ParseObject(int depth) {
        Json object = Json::Object();
        do {
            const auto name = PeekToken() == '"' ? ParseString() : std::nullopt;
            auto value = name && Take(":") ? ParseProperty(depth) : std::nullopt;
            if (!value) return std::nullopt;
            if (object.Find(name->AsString())) throw JsonError("A name stands twice in one object.");
            object.Set(name->AsString(), std::move(*value));
        } while (Take(","));
        if (!Take("}")) return std::nullopt;
        return object;
    }

    std::optional<Json> ParseArray(int depth) {
        Json array = Json::Array();
        do {
            auto item = ParseProperty(depth);
            if (!item) return std::nullopt;
            array.Add(std::move(*item));
        } while (Take(","));
        if (!Take("]")) return std::nullopt;
        return array;
    }

    std::optional<Json> ParseString() {
        NextCharacter();
        std::string text;
        for (char next = NextCharacter(); next != '"'; next = NextCharacter()) {
            if (next == '\0') return std::nullopt;
            if (next != '\\') {
                text += next;
                continue;
            }
            switch (const char escaped = NextCharacter()) {
                case '"':
                case '/':
                case '\\': text += escaped; break;
                case 'n': text += '\n'; break;
                case 't': text += '\t'; break;
                case 'u': text += "\\u"; break;
                default: return std::nullopt;
            }
        }
        return Json(std::move(text));
    }

    /// Blanks inside a number are passed over.
    std::optional<Json> ParseNumber() {
        if (PeekToken() == '.') return std::nullopt;
        std::string digits;
        while (std::string_view("-.0123456789").find(PeekToken()) != std::string_view::npos)
            digits += NextCharacter();
        const auto convert = [&](auto number) -> std::optional<Json> {
            const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
            if (error != std::errc() || end != digits.data() + digits.size()) return std::nullopt;
            return Json(number);
        };
        return digits.find('.') == std::string::npos ? convert(int64_t{}) : convert(double{});
    }

    std::string_view _rest;
};

}  // namespace

Json JsonReader::Deserialize(std::string_view text) { return NarrowParser(text).ParseDocument().value_or(Json()); }

}  // namespace Tavro::Foundation
