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

/// A record with a wider or another field still comes back here, but no other program can read it any more.
TEST(EveryRecord, HasTheLayoutThatOtherProgramsKnow) {
    Bytes all;
    for (const auto& sample : Tavro::Gameplay::SampleRecords())
        all.insert(all.end(), sample.Encoded.begin(), sample.Encoded.end());
    EXPECT_EQ(Hex(Md5(all)), "8c75af7a1a1707bd7599d0494912e86c") << "Only a new record, or new servers, may change it.";
}

}  // namespace
