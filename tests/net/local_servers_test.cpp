#include "net/local_servers.h"

#include <gtest/gtest.h>

#include "foundation/files.h"
#include "support/temporary_folder.h"

namespace Tavro::Framework {

using namespace Foundation;

TEST(LocalServers, ClientsOfThisMachineFindTheKeysThatTheServersLeft) {
    const TemporaryFolder folder;
    SetPersistentDataPath(folder.Path());
    EXPECT_FALSE(LoadLocalTrust());
    const ServerTrust left{ServerSigningKey().PublicKey(), "a certificate"};
    ASSERT_TRUE(SaveLocalTrust(left));
    const auto found = LoadLocalTrust();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->ServerKey.Bytes, left.ServerKey.Bytes);
    EXPECT_EQ(found->TrustedCertificates, left.TrustedCertificates);

    for (const auto& entry : std::filesystem::directory_iterator(folder.Path())) {
        for (const auto* broken : {"", "[]", "{}", R"({"ServerKey": 5})", R"({"ServerKey": "zz"})"}) {
            ASSERT_TRUE(WriteFile(entry.path(), broken));
            EXPECT_FALSE(LoadLocalTrust()) << broken;
        }
    }
    SetPersistentDataPath({});
}

}  // namespace Tavro::Framework
