#include "records/mail_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Mail {

using namespace Foundation;
using Payload::BinaryReader;
using Payload::BinaryWriter;
using Payload::PayloadSerializer;

std::string ToText(const MailInfoData& mail) {
    const auto& [content, state] = mail;
    std::string text =
        Format("Sender : {0} Sender Name : {1} Receiver Group : {2} Mail Id : {3} Title : {4} Content : {5} Read ? {6}",
               content.Sender, content.Sender.DisplayName, content.Receiver, content.MailId, content.Title,
               content.Content, state.HasRead);
    for (size_t i = 0; i < content.Attachments.size(); ++i) {
        const auto& [itemId, amount] = content.Attachments[i];
        const bool hasGot = i < state.GotAttachements.size() && state.GotAttachements[i];
        text += Format(" Attachment {0} Id : {1} Amount : {2} Got ? {3}", i, itemId, amount, hasGot);
    }
    return text + Format(" Send Time {0} Deadline {1}", content.SendTime, content.DeadlineTime);
}

Bytes CustomSerializer::AttachmentSerializer(const Attachment& attachment) {
    BinaryWriter writer;
    PayloadSerializer::WriteFields(writer, attachment);
    return writer.Take();
}

Attachment CustomSerializer::AttachmentDeserializer(std::span<const uint8_t> bytes) {
    BinaryReader reader(bytes);
    Attachment attachment;
    PayloadSerializer::ReadFields(reader, attachment);
    return attachment;
}

Bytes CustomSerializer::MailInfoDataSerializer(const MailInfoData& mail) {
    const auto& [content, state] = mail;
    BinaryWriter writer;
    Write(writer, content.Sender);
    Write(writer, content.Receiver);
    writer.Write(content.MailId);
    writer.Write(content.Title);
    writer.Write(content.Content);
    writer.Write(content.SendTime);
    writer.Write(content.DeadlineTime);
    writer.Write(state.HasRead);
    writer.Write(static_cast<int32_t>(content.Attachments.size()));
    for (size_t i = 0; i < content.Attachments.size(); ++i) {
        PayloadSerializer::WriteFields(writer, content.Attachments[i]);
        writer.Write(i < state.GotAttachements.size() && state.GotAttachements[i]);
    }
    return writer.Take();
}

MailInfoData CustomSerializer::MailInfoDataDeserializer(std::span<const uint8_t> bytes) {
    BinaryReader reader(bytes);
    MailInfoData mail;
    auto& [content, state] = mail;
    content.Sender = Common::ReadGroupIdentity(reader);
    content.Receiver = Common::ReadGroupIdentity(reader);
    reader.Read(content.MailId);
    reader.Read(content.Title);
    reader.Read(content.Content);
    reader.Read(content.SendTime);
    reader.Read(content.DeadlineTime);
    reader.Read(state.HasRead);
    for (size_t count = reader.ReadCount(); count > 0; --count) {
        PayloadSerializer::ReadFields(reader, content.Attachments.emplace_back());
        bool hasGot = false;
        reader.Read(hasGot);
        state.GotAttachements.push_back(hasGot);
    }
    return mail;
}

}  // namespace Tavro::Gameplay::Mail
