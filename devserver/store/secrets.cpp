#include "devserver/store/secrets.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>

#include "devserver/store/database.h"
#include "foundation/digest.h"

namespace Tavro::DevServer {

std::string NewSecret(size_t bytes) {
    std::vector<uint8_t> secret(bytes);
    if (RAND_bytes(secret.data(), static_cast<int>(bytes)) != 1) throw std::runtime_error("No random bytes.");
    return Foundation::Hex(secret);
}

bool IsSameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string LastingSecret(Database& store, std::string_view name) {
    store.Run("INSERT OR IGNORE INTO secrets VALUES (?, ?)", {name, NewSecret(32)});
    return store.First("SELECT secret FROM secrets WHERE name = ?", {name})->Text(0);
}

}  // namespace Tavro::DevServer
