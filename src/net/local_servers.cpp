#include "net/local_servers.h"

#include "foundation/files.h"
#include "foundation/json.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {
std::filesystem::path FilePath() { return PersistentDataPath() / "LocalServers.json"; }
}  // namespace

bool SaveLocalTrust(const ServerTrust& trust) {
    const Json file(
        Json::Object{{"ServerKey", trust.ServerKey.ToString()}, {"TrustedCertificates", trust.TrustedCertificates}});
    return WriteFile(FilePath(), file.Dump(4), FileAccess::OwnerOnly);
}

std::optional<ServerTrust> LoadLocalTrust() {
    const auto text = ReadFile(FilePath());
    if (!text) return std::nullopt;
    try {
        const Json file = Json::Parse(*text);
        const auto key = ServerPublicKey::Parse(file["ServerKey"].AsString());
        if (!key) return std::nullopt;
        return ServerTrust{*key, file["TrustedCertificates"].AsString()};
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

}  // namespace Tavro::Framework
