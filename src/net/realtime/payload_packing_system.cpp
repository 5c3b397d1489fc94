/*
 * Registers seven general value types with SerializeHelper and rebuilds times from their packed
 * number. The handlers are the function pointers of PayloadPackingSystem. Each code must stay with
 * its type, since both ends have to agree on how to read the bytes.
 */
#include "net/realtime/payload_packing_system.h"

#include "net/realtime/serialize_helper.h"

namespace Tavro::Gameplay::Common {

using Foundation::DateTime;
using Framework::SerializeHelper;

void PayloadPackingSystem::TransitionToNewSystem() {
    [[maybe_unused]] static const bool registered = [] {
        SerializeHelper::RegisterCustomTypeHandler(0, SByteSerialize, SByteDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(1, UShortSerialize, UShortDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(2, UIntSerialize, UIntDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(3, ULongSerialize, ULongDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(4, GuidSerialize, GuidDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(5, DateTimeSerialize, DateTimeDeserialize);
        SerializeHelper::RegisterCustomTypeHandler(6, TimeSpanSerialize, TimeSpanDeserialize);
        return true;
    }();
}

DateTime PayloadPackingSystem::UnpackDateTime(std::span<const uint8_t> bytes) {
    // Reverses PackDateTime; fewer than eight bytes make Unpack throw.
    return Payload::TimeFromBinary(Unpack<int64_t>(bytes));
}

}  // namespace Tavro::Gameplay::Common
