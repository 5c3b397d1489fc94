#include "net/local_servers.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/files.h"
#include "foundation/format.h"
#include "foundation/json.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

std::filesystem::path FilePath() { return PersistentDataPath() / "LocalServers.json"; }

constexpr std::pair<const char*, std::string LocalServers::*> Texts[] = {
    {"ConfigUrl", &LocalServers::ConfigUrl},    {"MemberLoginUrl", &LocalServers::MemberLoginUrl},
    {"MemberUrl", &LocalServers::MemberUrl},    {"ReportUrl", &LocalServers::ReportUrl},
    {"AccountKey", &LocalServers::AccountKey},  {"MemberLoginKey", &LocalServers::MemberLoginKey},
    {"MemberKey", &LocalServers::MemberKey},    {"OperatorUrl", &LocalServers::OperatorUrl},
    {"OperatorKey", &LocalServers::OperatorKey}};
constexpr char ServerKeyName[] = "ServerKey", CertificatesName[] = "TrustedCertificates";

LocalServers Read(const Json& file) {
    LocalServers servers;
    for (const auto& [name, value] : file.Members()) {
        if (!value.IsString()) throw std::invalid_argument(name + " is no text.");
        const auto text = std::ranges::find_if(Texts, [&name](const auto& entry) { return name == entry.first; });
        if (text != std::end(Texts)) {
            servers.*text->second = value.AsString();
        } else if (name == CertificatesName) {
            servers.Trust.TrustedCertificates = value.AsString();
        } else if (name != ServerKeyName) {
            throw std::invalid_argument("It has no place for " + name + ".");
        }
    }
    const auto key = ServerPublicKey::Parse(file[ServerKeyName].AsString());
    if (!key) throw std::invalid_argument("Its ServerKey isn't the servers' 64 hexadecimal digits.");
    if (servers.ConfigUrl.empty()) throw std::invalid_argument("It lacks the ConfigUrl.");
    servers.Trust.ServerKey = *key;
    return servers;
}

}  // namespace

bool LocalServers::Save() const {
    Json file(Json::Object{{ServerKeyName, Trust.ServerKey.ToString()}, {CertificatesName, Trust.TrustedCertificates}});
    for (const auto& [name, text] : Texts)
        file.Set(name, this->*text);
    return WriteFile(FilePath(), file.Dump(4), FileAccess::OwnerOnly);
}

std::optional<LocalServers> LocalServers::Load() {
    if (!std::filesystem::exists(FilePath())) return std::nullopt;
    const auto content = ReadFile(FilePath());
    try {
        if (!content) throw std::invalid_argument("It is no file, or not yours.");
        return Read(Json::Parse(*content));
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("{0} can't be used: {1}", FilePath().string(), error.what()));
    }
}

}  // namespace Tavro::Framework
