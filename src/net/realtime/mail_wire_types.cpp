/*
 * Registers the codes, writers and readers with which three mail types travel as custom values.
 * RegisterMailWireTypes hands each set to RegisterMailType, which logs a warning when one is
 * refused and lets the next go on.
 */
#include "net/realtime/mail_wire_types.h"

#include "net/realtime/serialize_helper.h"
#include "records/mail_records.h"

namespace Tavro::Framework {

namespace {

template <class T>
void RegisterMailType(uint8_t code, Foundation::Bytes (*write)(const T&), T (*read)(std::span<const uint8_t>)) {
    if (SerializeHelper::RegisterCustomTypeHandler(code, write, read)) return;
    Foundation::ShareLogger::Instance().Warn("[MailAgent.~ctor] Failed to register custom {0} type handler.",
                                             Foundation::ShortTypeName<T>());
}

}  // namespace

void RegisterMailWireTypes() {
    // The initializer of the static runs once, and a thread that calls meanwhile waits until it is
    // done.
    [[maybe_unused]] static const bool registered = [] {
        using namespace Gameplay::Common::CustomSerializer;
        using namespace Gameplay::Mail::CustomSerializer;
        RegisterMailType(GroupIdentityCode, GroupIdentitySerializer, GroupIdentityDeserializer);
        RegisterMailType(MailInfoDataCode, MailInfoDataSerializer, MailInfoDataDeserializer);
        RegisterMailType(AttachmentCode, AttachmentSerializer, AttachmentDeserializer);
        return true;
    }();
}

}  // namespace Tavro::Framework
