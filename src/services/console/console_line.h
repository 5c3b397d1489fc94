#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

/// A line of the developer console, offered to the commands that it might name. The words after the command's own are
/// read as the command's parameters; when one is missing or malformed, that is logged and nothing is called.
///
///     ConsoleLine(words).On("ReqSelect", this, &HVHeadIconAgent::SendReqSelect).On("Say", [](std::string text) {});
class ConsoleLine {
public:
    /// The command's word stands at that place.
    explicit ConsoleLine(const std::vector<std::string>& words, size_t commandAt = 1)
        : _words(words), _commandAt(commandAt) {}

    template <class Command>
    const ConsoleLine& On(std::string_view word, Command command) const {
        if (Is(word)) Run(std::function(std::move(command)));
        return *this;
    }
    template <class Self, class R, class... P>
    const ConsoleLine& On(std::string_view word, Self* self, R (Self::*command)(P...)) const {
        return On(word, [self, command](P... arguments) { (self->*command)(arguments...); });
    }

    bool Is(std::string_view word) const { return _commandAt < _words.size() && _words[_commandAt] == word; }
    /// Logs that the line is not carried out.
    void Refuse() const;

    // False for a word that is no such value. A truth value is "True" or "False" in any letter case, an enumerator its
    // name.
    static bool Read(const std::string& word, int32_t& value);
    static bool Read(const std::string& word, int64_t& value);
    static bool Read(const std::string& word, float& value);
    static bool Read(const std::string& word, bool& value);
    static bool Read(const std::string& word, std::string& value);
    template <Foundation::NamedEnum E>
    static bool Read(const std::string& word, E& value) {
        const auto named = Foundation::ParseEnum<E>(word);
        value = named.value_or(E{});
        return named.has_value();
    }

private:
    template <class T>
    bool Next(size_t& at, T& value) const {
        return at < _words.size() && Read(_words[at++], value);
    }
    /// A list takes all words that are left.
    template <class T>
    bool Next(size_t& at, std::vector<T>& values) const {
        while (at < _words.size()) {
            if (!Next(at, values.emplace_back())) return false;
        }
        return true;
    }

    template <class R, class... P>
    void Run(const std::function<R(P...)>& command) const {
        std::tuple<std::remove_cvref_t<P>...> arguments;
        [[maybe_unused]] size_t at = _commandAt + 1;
        if (std::apply([&](auto&... argument) { return (Next(at, argument) && ...); }, arguments)) {
            std::apply(command, arguments);
        } else {
            Refuse();
        }
    }

    const std::vector<std::string>& _words;
    const size_t _commandAt;
};

}  // namespace Tavro::Gameplay::Halvane
