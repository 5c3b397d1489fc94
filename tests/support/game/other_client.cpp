/*
 * Runs a second game in a child process and keeps it in step with the first over a socket pair.
 * The parent starts the test program again with the socket's number in its environment; there
 * Child takes over before any test and serves messages until the line closes. Whichever side leads
 * asks the other for one frame per frame of its own and waits for Done, so neither runs ahead.
 * Both ends must take strict turns: every Begin, Call or Frame is answered by Done, with Failures
 * allowed before the child's answers.
 */
#include "support/game/other_client.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <link.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include "support/game/lobby.h"

namespace Tavro {

namespace {

// Holds the descriptor number of the child's socket; without it the program runs as an ordinary
// test run.
constexpr const char* LineVariable = "TAVRO_OTHER_CLIENT";

enum class Word : char {
    Begin,    // to the child: its data folder, the time and the length of a frame
    Call,     // to the child: where the work is, and its arguments
    Frame,    // either way: run a frame
    Failure,  // to the parent: file, line and text
    Done,     // answers all but a failure, with a call's result
};

// Each process has its code at other addresses, so a function travels as its file and its place in that.
struct CodePlace {
    std::string File;
    uintptr_t Offset = 0;
};

// The file is loaded already, so RTLD_NOLOAD only looks it up; an empty name means the main
// program. With a base of 0x7000 here, a place at offset 0x120 is at 0x7120, wherever the sender
// had it.
uintptr_t BaseOf(const std::string& file) {
    link_map* loaded = nullptr;
    dlinfo(dlopen(file.empty() ? nullptr : file.c_str(), RTLD_LAZY | RTLD_NOLOAD), RTLD_DI_LINKMAP, &loaded);
    return loaded->l_addr;
}

CodePlace PlaceOf(void* code) {
    Dl_info symbol;
    link_map* file = nullptr;
    dladdr1(code, &symbol, reinterpret_cast<void**>(&file), RTLD_DL_LINKMAP);
    return {file->l_name, reinterpret_cast<uintptr_t>(code) - file->l_addr};
}

}  // namespace

/// One end of the socket between the two processes.
class OtherClient::Line {
public:
    struct Message {
        Word What;
        std::string Bytes;
    };

    // Owns the descriptor from here on.
    explicit Line(int socket) : _socket(socket) {}
    ~Line() { close(_socket); }

    // The values are packed first, because their total length goes ahead of them: word, length,
    // bytes. MSG_NOSIGNAL keeps a dead peer from ending this process with SIGPIPE; the loss shows
    // at the next Receive.
    template <class... Values>
    void Send(Word what, const Values&... values) {
        std::string bytes, message;
        (Pack(bytes, values), ...);
        Pack(message, what);
        Pack(message, bytes);
        send(_socket, message.data(), message.size(), MSG_NOSIGNAL);
    }
    /// Waits; none when the other end is closed.
    std::optional<Message> Receive() {
        Message message{};
        size_t size = 0;
        if (!Read(&message.What, sizeof message.What) || !Read(&size, sizeof size)) return std::nullopt;
        message.Bytes.resize(size);
        return Read(message.Bytes.data(), size) ? std::optional(std::move(message)) : std::nullopt;
    }
    /// Closes the way out, and leaves the way in.
    void HangUp() { shutdown(_socket, SHUT_WR); }

private:
    bool Read(void* bytes, size_t size) {
        // MSG_WAITALL gathers a message that arrives in pieces; a shorter count means that the
        // line has closed.
        return size == 0 || recv(_socket, bytes, size, MSG_WAITALL) == static_cast<ssize_t>(size);
    }

    int _socket;
};

/// Takes the test program over before its first test, when it was started as a client.
class OtherClient::Child : public testing::Environment, public Foundation::Tracked {
    // Sends failed results as they happen, so they reach the parent before the Done of the work
    // that caused them.
    struct Reporter : testing::EmptyTestEventListener {
        explicit Reporter(Line& line) : Parent(line) {}
        void OnTestPartResult(const testing::TestPartResult& result) override {
            if (!result.failed()) return;
            Parent.Send(Word::Failure, std::string(result.file_name() ? result.file_name() : ""), result.line_number(),
                        std::string(result.message()));
        }
        Line& Parent;
    };

    void SetUp() override {
        const char* socket = std::getenv(LineVariable);
        if (!socket) return;
        Line line(std::stoi(socket));
        // The listeners own the reporter, which refers to the local line. std::exit doesn't unwind
        // this stack, so the line outlives Serve, and failures while its game is torn down are
        // still sent.
        testing::UnitTest::GetInstance()->listeners().Append(new Reporter(line));
        Serve(line);
        std::exit(0);
    }

    // The values must be unpacked in the order Revive packs them. The empty Done ends the wait in
    // Revive.
    void Serve(Line& line) {
        const std::string beginning = line.Receive().value().Bytes;
        std::string_view rest = beginning;
        const std::string data = Unpack<std::string>(rest);
        WholeGame game{std::filesystem::path(data)};
        game.Clock.SetUtc(Unpack<Foundation::DateTime>(rest));
        game.FrameTime = Unpack<double>(rest);
        line.Send(Word::Done, std::string());

        bool isLeading = false;
        int64_t frame = 0;
        game.Servers.OnServed.Add(this, [&] {
            // Only the first serving of a frame counts, and only while a call runs here. A frame
            // the parent asked for must not ask for one in return, or both would wait for each
            // other.
            if (std::exchange(frame, game.Clock.FrameCount()) == game.Clock.FrameCount() || !isLeading) return;
            line.Send(Word::Frame);
            line.Receive();
        });
        while (const auto message = line.Receive()) {
            std::string result;
            if (message->What == Word::Frame) {
                game.Frame();
            } else {
                rest = message->Bytes;
                // File, offset and packed arguments, as Call sent them; the two processes run the
                // same program, so the offset fits here too.
                const uintptr_t base = BaseOf(Unpack<std::string>(rest));
                const auto entry = reinterpret_cast<Entry>(base + Unpack<uintptr_t>(rest));
                isLeading = true;
                result = entry(game, Unpack<std::string>(rest));
                isLeading = false;
            }
            line.Send(Word::Done, result);
        }
        // The handler refers to frame and isLeading, which are destroyed before game.
        game.Servers.OnServed.Clear();
    }
};

// Registered during static initialization, so that SetUp runs ahead of the first test. Googletest
// owns the object.
const testing::Environment* const OtherClient::_child = testing::AddGlobalTestEnvironment(new Child);

OtherClient::OtherClient(WholeGame& first) : _first(first) {
    const auto own = Foundation::PersistentDataPath();
    // Save writes to the current data path, so that is turned to the child's folder for a moment
    // and then put back.
    Foundation::SetPersistentDataPath(_data.Path());
    first.Servers.Access().Save();
    Foundation::SetPersistentDataPath(own);
    first.Servers.OnServed.Add(this, &OtherClient::Follow);
    Revive();
}

OtherClient::~OtherClient() {
    if (!_line) return;
    // The child leaves its loop, and its last failures are read until it closes its end. Only then
    // is its exit status collected.
    _line->HangUp();
    while (const auto message = _line->Receive()) {
        if (message->What == Word::Failure) Report(message->Bytes);
    }
    int status = 0;
    waitpid(_process, &status, 0);
    EXPECT_EQ(status, 0) << "The other client didn't end well.";
}

void OtherClient::Revive() {
    Kill();
    int ends[2];
    // Close-on-exec keeps the parent's end out of the new program; the child's end has the flag
    // cleared after the fork.
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("There is no socket.");
    // With ends[1] = 8 this is TAVRO_OTHER_CLIENT=8. It must live until execle, since the
    // environment only points into it.
    std::string variable = Foundation::Format("{0}={1}", LineVariable, ends[1]);
    std::vector<char*> environment{variable.data()};
    for (char** other = environ; *other; ++other)
        environment.push_back(*other);
    environment.push_back(nullptr);
    const std::string program = std::filesystem::canonical("/proc/self/exe");

    if ((_process = fork()) < 0) throw std::runtime_error("No process can be started.");
    if (_process == 0) {
        // The child must not outlive a test run that dies.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        fcntl(ends[1], F_SETFD, 0);
        execle(program.c_str(), program.c_str(), "--gtest_brief=1", nullptr, environment.data());
        _exit(1);
    }
    // With a copy of the child's end left open here, Receive would never notice that the child is
    // gone.
    close(ends[1]);
    _line = std::make_unique<Line>(ends[0]);
    _line->Send(Word::Begin, _data.Path().string(), _first.Clock.UtcNow(), _first.FrameTime);
    Attend();
}

void OtherClient::Kill() {
    if (!_line) return;
    kill(_process, SIGKILL);
    // Collects the killed process, so that no zombie stays. Without a line there is nothing to do,
    // so a second Kill is harmless.
    waitpid(_process, nullptr, 0);
    _line.reset();
}

bool OtherClient::StartAs(const std::string& playerName) {
    // The first game's servers know the account; its parts travel as arguments because the lambda
    // can't capture them.
    const DevServer::SignIn saved = _first.Servers.SignInOrAdd(playerName);
    const auto start = [](WholeGame& game, std::string account, std::string token, int64_t memberId) {
        return game.StartWith({account, token, memberId});
    };
    return Do(start, saved.Account, saved.Token, saved.MemberId);
}

bool OtherClient::EnterLobbyAs(const std::string& playerName) {
    return StartAs(playerName) && Do([](WholeGame& game) { return EnterLobby(game); });
}

std::string OtherClient::Call(Entry entry, const std::string& arguments) {
    if (!_line) {
        ADD_FAILURE() << "The other client doesn't run.";
        return {};
    }
    const CodePlace place = PlaceOf(reinterpret_cast<void*>(entry));
    _line->Send(Word::Call, place.File, place.Offset, arguments);
    // Attend runs the first game's frames on the child's request; Follow must stay out of these.
    _isLeading = true;
    std::string result = Attend();
    _isLeading = false;
    return result;
}

// The servers may be served several times in a frame.
void OtherClient::Follow() {
    // The frame is noted even when it isn't followed, so a later serving of the same frame isn't
    // taken for a new one.
    const int64_t frame = _first.Clock.FrameCount();
    if (std::exchange(_frame, frame) == frame || _isLeading || !_line) return;
    _line->Send(Word::Frame);
    Attend();
}

// Serves the child until its Done: failures are reported and the wait goes on, a Frame runs one
// here and is answered. When the line closes, Kill drops it, so later calls fail at once, and the
// empty result unpacks to an empty value.
std::string OtherClient::Attend() {
    while (const auto message = _line->Receive()) {
        std::string_view rest = message->Bytes;
        if (message->What == Word::Done) return Unpack<std::string>(rest);
        if (message->What == Word::Failure) {
            Report(rest);
        } else {
            _first.Frame();
            _line->Send(Word::Done);
        }
    }
    ADD_FAILURE() << "The other client has died.";
    Kill();
    return {};
}

void OtherClient::Report(std::string_view failure) {
    const std::string file = Unpack<std::string>(failure);
    const int line = Unpack<int>(failure);
    ADD_FAILURE_AT(file.c_str(), line) << "In the other client: " << Unpack<std::string>(failure);
}

}  // namespace Tavro
