#include "net/realtime/client.h"

namespace Tavro::Framework {

namespace {
ClientFactory& Installed() {
    static ClientFactory factory;
    return factory;
}
}  // namespace

const ClientFactory& DefaultClientFactory() { return Installed(); }
void SetDefaultClientFactory(ClientFactory factory) { Installed() = std::move(factory); }

}  // namespace Tavro::Framework
