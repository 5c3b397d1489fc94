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
    const LocalServers left{
        .Trust = {ServerSigningKey().PublicKey(), "a certificate"}, .ConfigUrl = "http://a", .MemberKey = "a key"};
    ASSERT_TRUE(left.Save());
    const auto found = LocalServers::Load();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->Trust.ServerKey.Bytes, left.Trust.ServerKey.Bytes);
    EXPECT_EQ(found->Trust.TrustedCertificates, left.Trust.TrustedCertificates);
    EXPECT_EQ(found->MemberKey, "a key");

    // Whoever edits the file is told of a slip, and is not led to other servers.
    const auto file = folder.Path() / "LocalServers.json";
    const std::string sound = *ReadFile(file);
    const auto with = [&sound](const std::string& old, const std::string& text) {
        return sound.substr(0, sound.find(old)) + text + sound.substr(sound.find(old) + old.size());
    };
    for (const std::string& broken :
         {std::string(), std::string("[]"), std::string("{}"), sound.substr(0, sound.size() / 2),
          with("\"http://a\"", "5"), with("http://a", ""), with("ConfigUrl", "ConfigURL"),
          with("\"ServerKey\": \"", "\"ServerKey\": \"zz")}) {
        ASSERT_TRUE(WriteFile(file, broken));
        try {
            LocalServers::Load();
            ADD_FAILURE() << broken;
        } catch (const std::runtime_error& error) {
            EXPECT_NE(std::string(error.what()).find(file.string()), std::string::npos) << error.what();
        }
    }
    SetPersistentDataPath({});
}

}  // namespace Tavro::Framework
