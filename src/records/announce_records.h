#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

/// The news articles shown in the game.
namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

namespace AnnounceCode {
enum : int16_t {
    ReqRetrieve = 0,
    RespRetrieve = 1,
};
}  // namespace AnnounceCode

TAVRO_ENUM(AnnounceType, int32_t, System = 0, Event = 1, Update = 2, News = 3)

struct ArticleData {
    int32_t Serial = 0;
    AnnounceType Type = AnnounceType::System;
    Foundation::DateTime ReleaseTime;
    Foundation::DateTime ArchiveTime;
    Foundation::DateTime ModifiedTime;
    bool OnTop = false;
    std::string Language;
    std::string BannerUrl;
    std::string Title;
    std::string Context;

    TAVRO_FIELDS(Serial, Type, ReleaseTime, ArchiveTime, ModifiedTime, OnTop, Language, BannerUrl, Title, Context)
};

/// Asks for the articles that changed since then. Of the time only the count of ticks travels, not its kind.
struct SendAnnoucementReqCmdHelper {
    using Values = Payload::KeyedPayload<Payload::At<0, int64_t>, Payload::At<1, std::string>>;

    static Foundation::Params CreatePayload(const Foundation::DateTime& lastUpdate, const std::string& language) {
        return Values::Create(lastUpdate.Ticks(), language);
    }
};

using HVAnnounceInfoDataPayloadPayloadHelper =
    Payload::ExactPayload<"HVAnnounceInfoDataPayloadPayloadHelper", "  Failed to try get ",
                          Payload::Entry<bool, "HasNewAnnouncement">,
                          Payload::Entry<Foundation::DateTime, "LastUpdateTime">,
                          Payload::Entry<WireArray<ArticleData>, "AllAnnounceData", Foundation::Bytes>>;

}  // namespace Tavro::Gameplay::Halvane
