#include "net/local_servers.h"

#include <utility>

#include "foundation/files.h"
#include "foundation/json.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

std::filesystem::path FilePath() { return PersistentDataPath() / "LocalServers.json"; }

constexpr std::pair<const char*, std::string LocalServers::*> Texts[] = {
    {"ConfigUrl", &LocalServers::ConfigUrl},   {"MemberLoginUrl", &LocalServers::MemberLoginUrl},
    {"MemberUrl", &LocalServers::MemberUrl},   {"ReportUrl", &LocalServers::ReportUrl},
    {"AccountKey", &LocalServers::AccountKey}, {"MemberLoginKey", &LocalServers::MemberLoginKey},
    {"MemberKey", &LocalServers::MemberKey}};

}  // namespace

bool LocalServers::Save() const {
    Json file(
        Json::Object{{"ServerKey", Trust.ServerKey.ToString()}, {"TrustedCertificates", Trust.TrustedCertificates}});
    for (const auto& [name, text] : Texts)
        file.Set(name, this->*text);
    return WriteFile(FilePath(), file.Dump(4), FileAccess::OwnerOnly);
}

std::optional<LocalServers> LocalServers::Load() {
    const auto content = ReadFile(FilePath());
    if (!content) return std::nullopt;
    try {
        const Json file = Json::Parse(*content);
        const auto key = ServerPublicKey::Parse(file["ServerKey"].AsString());
        if (!key) return std::nullopt;
        LocalServers servers{.Trust = {*key, file["TrustedCertificates"].AsString()}};
        for (const auto& [name, text] : Texts)
            servers.*text = file[name].AsString();
        return servers;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

}  // namespace Tavro::Framework
