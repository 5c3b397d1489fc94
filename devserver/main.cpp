/*
 * Starts the development server, or sends one command to servers already running with the same
 * data folder. The arguments are read into Options first; then the data folder is set, because
 * both ways depend on it. Serving opens the store, loads the tables, builds the server, saves the
 * access data and prints the addresses, and then calls Service until a signal sets the ending
 * flag. Errors come up as exceptions and end in main with exit code 1, while wrong usage gives 2.
 */
#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <string_view>
#include <thread>

#include "devserver/rules/patched_tables.h"
#include "devserver/server.h"
#include "devserver/world/allowance.h"
#include "foundation/clock.h"
#include "foundation/files.h"
#include "foundation/log.h"
#include "foundation/text.h"
#include "records/web_config.h"
#include "tables/battle_data.h"

namespace {

using namespace Tavro;
using namespace Tavro::Foundation;

constexpr const char* Usage =
    "devserver [--address A] [--http PORT] [--udp PORT] [--tcp PORT] [--ws PORT] [--wss PORT] [--data DIR]\n"
    "          [--content DIR] [--bundles DIR] [--set NAME=VALUE]... [--fault WHAT]...\n"
    "Plays every server that the client needs, for this machine only unless --address names another of its addresses.\n"
    "Players elsewhere can sign in only through an HTTPS proxy: devserver/README.md shows one.\n"
    "--data is the folder for the store and for word to the client; --set changes the remote configuration.\n"
    "A fault is category/code or a web service, then =Refuse:code, Silent, Malformed, Drop or Delay:ms, and *times.\n"
    "\n"
    "devserver reports|close NOTICE|open [--data DIR]\n"
    "Asks the servers that run with that data: for the players' problem reports, a line each; to end all sessions and\n"
    "show whoever comes that notice; and to let players in again.\n";

// The signal handlers write this and the loop in Serve reads it; a handler may do little more than
// set a flag of this type.
volatile std::sig_atomic_t isEnding = 0;

/// Many lines tell what clients did wrong. So that no client can fill the disk, each level has so many at once and then
/// one a second.
class ConsoleLogger : public ILogger {
public:
    bool Passes(LogLevel level) const override { return level <= LogLevel::Info; }
    void Write(LogLevel level, std::string_view text) override {
        int& leftOut = _leftOut[level];
        // The level is the key, so a flood on one level doesn't use up the lines of another.
        if (!_allowance.Take(static_cast<int64_t>(level))) {
            ++leftOut;
            return;
        }
        // Told just before the next line that passes, and exchange sets the count back to 0: after
        // 5 dropped lines it prints 5 once.
        if (leftOut > 0) Print(level, Format("({0} lines were left out.)", std::exchange(leftOut, 0)));
        Print(level, text);
    }

private:
    static void Print(LogLevel level, std::string_view text) {
        const std::string time = Clock::Current().Now().ToString("yyyy-MM-dd HH:mm:ss");
        // A string_view needn't end with a zero, so the length is passed along with the data.
        std::fprintf(stderr, "%s %s %.*s\n", time.c_str(), EnumName(level).c_str(), static_cast<int>(text.size()),
                     text.data());
    }

    DevServer::Allowance _allowance{100, std::chrono::seconds(1)};
    std::map<LogLevel, int> _leftOut;
};

// What the command line says, with defaults for what it leaves out. An empty Command means to
// serve.
struct Options {
    std::string Command, Text;  // for running servers
    DevServer::ServerSettings Settings;
    std::vector<DevServer::Fault> Faults;
    std::filesystem::path Data = PersistentDataPath();
};

/// Whether there is such an option, and it takes that value.
bool TakeOption(Options& options, std::string_view name, std::string_view value) {
    using enum Gameplay::ConnectionMode;
    auto& settings = options.Settings;
    // The maps point at the members themselves, so finding a name is enough to write its value.
    const std::map<std::string_view, uint16_t*> ports = {{"--http", &settings.HttpPort},
                                                         {"--udp", &settings.Ports[UDP]},
                                                         {"--tcp", &settings.Ports[TCP]},
                                                         {"--ws", &settings.Ports[WebSocket]},
                                                         {"--wss", &settings.Ports[WebSocketSecure]}};
    const std::map<std::string_view, std::filesystem::path*> folders = {
        {"--data", &options.Data}, {"--content", &settings.Content}, {"--bundles", &settings.Bundles}};
    if (name == "--address") {
        settings.Address = value;
    } else if (folders.contains(name)) {
        *folders.at(name) = value;
    } else if (ports.contains(name)) {
        int32_t number = 0;
        // Read as a wider number first, so that 70000 is refused and doesn't wrap round to 4464.
        if (!ParseNumber(value, number) || !std::in_range<uint16_t>(number)) return false;
        *ports.at(name) = static_cast<uint16_t>(number);
    } else if (const size_t equals = value.find('='); name == "--set" && equals != value.npos) {
        // Cut at the first equals sign, so the value may hold more of them: "A=B=C" sets A to
        // "B=C".
        const std::string member(value.substr(0, equals)), text(value.substr(equals + 1));
        if (!Gameplay::Core::WebConfig::CanHold(member, text)) return false;
        settings.Configuration[member] = text;
    } else if (const auto fault = DevServer::Fault::Parse(value); name == "--fault" && fault) {
        options.Faults.push_back(*fault);
    } else {
        // An unknown name and a value that doesn't fit end here alike; ReadOptions names both in
        // its error.
        return false;
    }
    return true;
}

/// None when they ask for help, or are no pairs.
std::optional<Options> ReadOptions(int count, char** arguments) {
    Options options;
    // The program stands beside the content that was built with it.
    options.Settings.Content = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "content";
    int next = 1;
    // A first argument without leading dashes is the command, and the options begin behind it.
    if (count > 1 && !std::string_view(arguments[1]).starts_with("--")) options.Command = arguments[next++];
    if (options.Command == "close" && next < count) options.Text = arguments[next++];
    // What remains must be pairs of name and value. "close" without a notice, or with an empty
    // one, leads to the usage text as well.
    if ((count - next) % 2 != 0 || (options.Command == "close" && options.Text.empty())) return std::nullopt;
    for (; next < count; next += 2) {
        if (!TakeOption(options, arguments[next], arguments[next + 1]))
            throw std::invalid_argument(Format("devserver takes no {0} {1}.", arguments[next], arguments[next + 1]));
    }
    return options;
}

void AskRunningServers(const std::string& command, const std::string& text) {
    // Nothing is started here: without the record of an earlier run there is nobody to ask.
    const auto servers = Framework::LocalServers::Load();
    if (!servers) throw std::runtime_error(Format("No servers have run with {0}.", PersistentDataPath().string()));
    const Json answer = DevServer::OperatorDesk::Ask(*servers, command, text);
    for (const Json& report : answer["Reports"].Items())
        std::puts(report.Dump().c_str());
}

/// Each connection takes a file, and the usual limit is for programs that have few.
void AllowManyFiles() {
    // Raises the soft limit to the hard one, which a process may do without special rights.
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
}

void Serve(Options options) {
    auto& settings = options.Settings;
    if (!std::filesystem::exists(settings.Content / "tables"))
        throw std::runtime_error(Format("{0} isn't the game's content.", settings.Content.string()));
    DevServer::Database store(options.Data / "LocalServers/world.db");  // first: whoever has it is alone here
    if (!settings.Bundles.empty()) {
        // With bundles, the tables are copied into the data folder and the content stays as it
        // was. This has to come before Tables() is asked below.
        settings.PatchedTables = options.Data / "LocalServers/tables";
        DevServer::CopyPatchedTables(settings.Content / "tables", settings.Bundles, settings.PatchedTables);
    }
    const auto errors = Gameplay::AttributeData::LoadGameData(settings.Tables());
    if (!errors.empty()) throw std::runtime_error(errors.front());
    // Built only after the game data has loaded without errors.
    DevServer::Server server(settings, store);
    server.WarmUp();
    for (const auto& fault : options.Faults)
        server.Faults.Add(fault);
    // Saved before "Ready" is printed, so that whoever waits for that word finds the access data
    // in place.
    if (!server.Access().Save()) throw std::runtime_error("The client can't be told of the keys.");

    std::printf("HTTP %s\n", server.Access().ConfigUrl.c_str());
    for (const auto& [mode, port] : server.Settings.Ports)
        std::printf("%s %s\n", EnumName(mode).c_str(), server.Sessions.AddressOf(mode).c_str());
    std::puts("Ready");
    // Into a pipe or file the output is buffered, and a waiting program would not see "Ready"
    // without this.
    std::fflush(stdout);
    while (!isEnding) {
        server.Service();
        // The short sleep keeps an idle server from taking a whole processor core.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const auto options = ReadOptions(count, arguments);
        if (!options) {
            std::fputs(Usage, stderr);
            return 2;
        }
        // Must come before either way below, since the path is shared by the whole process.
        SetPersistentDataPath(options->Data);
        if (!options->Command.empty()) {
            AskRunningServers(options->Command, options->Text);
            return 0;
        }
        ConsoleLogger logger;
        ShareLogger::Instance().SetInner(&logger);
        // The handler only sets the flag, so Serve finishes its current round and returns, and its
        // server and store are destroyed in the usual way.
        std::signal(SIGINT, [](int) { isEnding = 1; });
        std::signal(SIGTERM, [](int) { isEnding = 1; });
        AllowManyFiles();
        Serve(*options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
