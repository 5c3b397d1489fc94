#include <gtest/gtest.h>

#include "foundation/digest.h"
#include "records/binary_stream.h"
#include "support/net/record_samples.h"

namespace {

using namespace Tavro::Foundation;

TEST(EveryRecord, ComesBackAsItWasSentAndRefusesToBeCut) {
    for (const auto& [name, encoded, recode] : Tavro::Gameplay::SampleRecords()) {
        EXPECT_EQ(Hex(recode(encoded)), Hex(encoded)) << name;
        for (size_t size = 0; size < encoded.size(); ++size)
            ASSERT_THROW(recode(std::span(encoded).first(size)), Tavro::Gameplay::Payload::DecodeError) << name;
    }
}

}  // namespace
