// What the network does off the main thread, or allows there, for the thread sanitizer to watch.
#include <gtest/gtest.h>

#include <thread>

#include "net/realtime/host_lookup.h"
#include "net/realtime/serialize_helper.h"
#include "net/realtime/value_codec.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

// Each N makes a separate type with its own code, 101 for N = 1, so that several can be registered
// independently.
template <int N>
struct Numbered {
    static Bytes Pack(const Numbered&) { return {N}; }
    static Numbered Unpack(std::span<const uint8_t>) { return {}; }
    static bool Register() { return SerializeHelper::RegisterCustomTypeHandler(100 + N, &Pack, &Unpack); }
};

}  // namespace

TEST(Threads, HostsAreFoundWhileTheGameGoesOnAndLookupsMayBeLetGo) {
    std::vector<HostLookup> lookups;
    for (int i = 0; i < 20; ++i) {
        lookups.emplace_back("localhost", true);
        // This temporary is destroyed at once, possibly while its search still runs, which must
        // disturb neither the search nor the other lookups.
        HostLookup("localhost", false);
    }
    for (const auto& lookup : lookups) {
        while (!lookup.Result())
            std::this_thread::yield();
        EXPECT_EQ(lookup.Result()->front(), "127.0.0.1");
    }
    // Asks for the result without waiting, so an address has to be answered within the
    // constructor.
    EXPECT_EQ(HostLookup("127.0.0.1", true).Result()->front(), "127.0.0.1") << "what is an address needs no search";
}

TEST(Threads, TypesAreRegisteredWhileOthersTravel) {
    std::thread registering(
        [] { EXPECT_TRUE(Numbered<1>::Register() && Numbered<2>::Register() && Numbered<3>::Register()); });
    // Writing fails until Numbered<3> is known. It is registered last, as && goes from left to
    // right, so the attempts overlap the registrations. Each attempt takes a new writer, so
    // nothing of a failed one is left over.
    for (bool isKnown = false; !isKnown;) {
        Gameplay::Payload::BinaryWriter writer;
        isKnown = WriteParams(writer, {{0, Numbered<3>()}});
    }
    registering.join();
}

}  // namespace Tavro::Framework
