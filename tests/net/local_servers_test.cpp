#include "net/local_servers.h"

#include <gtest/gtest.h>

#include "foundation/files.h"
#include "support/temporary_folder.h"

namespace Tavro::Framework {

using namespace Foundation;

TEST(LocalServers, ClientsOfThisMachineFindTheKeysThatTheServersLeft) {
    const TemporaryFolder folder;
    SetPersistentDataPath(folder.Path());
    EXPECT_FALSE(LocalServers::Load());
    const LocalServers left{.Trust = {ServerSigningKey().PublicKey(), "a certificate"}, .MemberKey = "a key"};
    ASSERT_TRUE(left.Save());
    const auto found = LocalServers::Load();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->Trust.ServerKey.Bytes, left.Trust.ServerKey.Bytes);
    EXPECT_EQ(found->Trust.TrustedCertificates, left.Trust.TrustedCertificates);
    EXPECT_EQ(found->MemberKey, "a key");

    for (const auto& entry : std::filesystem::directory_iterator(folder.Path())) {
        for (const auto* broken : {"", "[]", "{}", R"({"ServerKey": 5})", R"({"ServerKey": "zz"})"}) {
            ASSERT_TRUE(WriteFile(entry.path(), broken));
            EXPECT_FALSE(LocalServers::Load()) << broken;
        }
    }
    SetPersistentDataPath({});
}

}  // namespace Tavro::Framework
