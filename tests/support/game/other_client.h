#pragma once

#include <sys/types.h>

#include <cstring>
#include <string>
#include <tuple>
#include <type_traits>

#include "support/game/whole_game.h"

namespace Tavro {

/// One more whole client at a game's servers. A process holds one game, so this one lives in a child process, which
/// runs the test program again. The two keep step: whichever is told to run, both do a frame at a time.
///
///     WholeGame game;
///     ASSERT_TRUE(EnterLobby(game));
///     OtherClient bob(game);
///     ASSERT_TRUE(bob.EnterLobbyAs("Bob"));
///     EXPECT_TRUE(bob.Do([](WholeGame& own, std::string name) { return own.TapText(name); }, guildName));
///
/// What fails over there fails the test, errors in the log too. The servers belong to the first game, and run only once
/// that has been started.
class OtherClient : public Foundation::Tracked {
public:
    /// The process runs, and its game is not started yet.
    explicit OtherClient(WholeGame& first);
    ~OtherClient();

    /// Runs the work with that client's game, and gives its result. The work is a lambda that captures nothing;
    /// arguments and result are texts or plain values without pointers.
    template <class Work, class... Arguments>
    auto Do(Work, const Arguments&... arguments) {
        static_assert(std::is_empty_v<Work>, "What is captured stays behind: pass it as an argument.");
        using Result = std::invoke_result_t<Work, WholeGame&, Arguments...>;
        std::string packed;
        (Pack(packed, arguments), ...);
        const std::string answer = Call(&Run<Work, Arguments...>, packed);
        std::string_view rest = answer;
        if constexpr (!std::is_void_v<Result>) return Unpack<Result>(rest);
    }

    /// As WholeGame::StartAs and EnterLobby do for the first game.
    bool StartAs(const std::string& playerName);
    bool EnterLobbyAs(const std::string& playerName);

    /// With signal 9.
    void Kill();
    /// A new process on the data of the killed one; its game is not started yet.
    void Revive();

private:
    class Line;
    class Child;
    using Entry = std::string (*)(WholeGame&, std::string_view);

    template <class T>
    static void Pack(std::string& bytes, const T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            Pack(bytes, value.size());
            bytes += value;
        } else {
            static_assert(std::is_trivially_copyable_v<T> && !std::is_pointer_v<std::decay_t<T>>);
            bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        }
    }
    /// An empty value when the bytes are missing, as after the process has died.
    template <class T>
    static T Unpack(std::string_view& bytes) {
        T value{};
        size_t size = sizeof value;
        if constexpr (std::is_same_v<T, std::string>) size = Unpack<size_t>(bytes);
        if (bytes.size() < size) return value;
        if constexpr (std::is_same_v<T, std::string>) {
            value = bytes.substr(0, size);
        } else {
            std::memcpy(&value, bytes.data(), size);
        }
        bytes.remove_prefix(size);
        return value;
    }
    template <class Work, class... Arguments>
    static std::string Run(WholeGame& game, [[maybe_unused]] std::string_view packed) {
        std::tuple<WholeGame&, Arguments...> arguments{game, Unpack<Arguments>(packed)...};
        std::string result;
        if constexpr (std::is_void_v<decltype(std::apply(Work(), arguments))>) {
            std::apply(Work(), arguments);
        } else {
            Pack(result, std::apply(Work(), arguments));
        }
        return result;
    }

    std::string Call(Entry entry, const std::string& arguments);
    void Follow();
    std::string Attend();
    static void Report(std::string_view failure);

    WholeGame& _first;
    TemporaryFolder _data;
    pid_t _process = 0;
    std::unique_ptr<Line> _line;
    int64_t _frame = 0;  // the first game's last one that was followed
    bool _isLeading = false;

    static const testing::Environment* const _child;
};

}  // namespace Tavro
