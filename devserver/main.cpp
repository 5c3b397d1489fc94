#include <csignal>
#include <cstdio>
#include <filesystem>
#include <string_view>
#include <thread>

#include "devserver/server.h"
#include "foundation/log.h"
#include "foundation/text.h"
#include "net/local_servers.h"
#include "tables/battle_data.h"

namespace {

using namespace Tavro;
using namespace Tavro::Foundation;

constexpr const char* Usage =
    "devserver [--address A] [--udp PORT] [--tcp PORT] [--ws PORT] [--wss PORT] [--content DIR] [--fault WHAT]...\n"
    "Plays every server that the client needs, on this machine only unless --address names another interface.\n"
    "A fault is category/code=Refuse:code, Silent, Malformed, Drop or Delay:ms, and *times.\n";

volatile std::sig_atomic_t isEnding = 0;

class ConsoleLogger : public ILogger {
public:
    bool Passes(LogLevel level) const override { return level <= LogLevel::Info; }
    void Write(LogLevel level, std::string_view text) override {
        std::fprintf(stderr, "%s %.*s\n", EnumName(level).c_str(), static_cast<int>(text.size()), text.data());
    }
};

struct Options {
    DevServer::ServerSettings Settings;
    std::vector<DevServer::Fault> Faults;
    /// The program stands beside the content that was built with it.
    std::filesystem::path Content =
        std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "content";
};

std::optional<Options> ReadOptions(int count, char** arguments) {
    using Gameplay::ConnectionMode;
    const std::map<std::string_view, ConnectionMode> ports = {{"--udp", ConnectionMode::UDP},
                                                              {"--tcp", ConnectionMode::TCP},
                                                              {"--ws", ConnectionMode::WebSocket},
                                                              {"--wss", ConnectionMode::WebSocketSecure}};
    Options options;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view name = arguments[i], value = arguments[i + 1];
        if (name == "--address") {
            options.Settings.Address = value;
        } else if (name == "--content") {
            options.Content = value;
        } else if (const auto port = ports.find(name); port != ports.end()) {
            int32_t number = 0;
            if (!ParseNumber(value, number) || number < 0 || number > UINT16_MAX) return std::nullopt;
            options.Settings.Ports[port->second] = static_cast<uint16_t>(number);
        } else if (const auto fault = DevServer::Fault::Parse(value); name == "--fault" && fault) {
            options.Faults.push_back(*fault);
        } else {
            return std::nullopt;
        }
    }
    if (count % 2 == 0) return std::nullopt;
    return options;
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = ReadOptions(count, arguments);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    ConsoleLogger logger;
    ShareLogger::Instance().SetInner(&logger);
    std::signal(SIGINT, [](int) { isEnding = 1; });
    std::signal(SIGTERM, [](int) { isEnding = 1; });
    try {
        const auto errors = Gameplay::AttributeData::LoadGameData(options->Content / "tables");
        if (!errors.empty()) throw std::runtime_error(errors.front());
        DevServer::Server server(options->Settings);
        for (const auto& fault : options->Faults)
            server.Faults.Add(fault);
        if (!Framework::LocalServers{.Trust = server.Trust()}.Save())
            throw std::runtime_error("The client can't be told of the keys.");
        for (const auto& [mode, port] : options->Settings.Ports)
            std::printf("%s %s\n", EnumName(mode).c_str(), server.AddressOf(mode).c_str());
        std::fflush(stdout);
        while (!isEnding) {
            server.Service();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
