/*
 * Translates the battle's small messages between typed values and parameter tables with numbered
 * keys. The Create functions fill a table for sending, and the Parse functions read one that was
 * received and report what is missing by their result or an error code. Both sides share one set
 * of keys.
 */
#include "battle/simulation/battle_payload.h"

#include "foundation/collection_extension.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::Params;
using Foundation::TryGetAndCastValue;

// These numbers are the keys inside the messages, so changing one breaks the exchange with a peer
// that keeps the old number.
enum Key : uint8_t {
    Ack = 0,
    CardIndex = 1,
    PosX = 2,
    PosY = 3,
    TargetUid = 4,
    Camp = 5,
    EmojiId = 6,
    BattlefieldUid = 7,
    Serial = 8,
    FirstTick = 9,
};

// Reads the value only if the camp was there: a message with card 3 but no camp returns false and
// leaves the value 0.
bool ParseCampAnd(const Params& params, Key key, HVCamp& camp, int32_t& value) {
    uint8_t campId = 0;
    value = 0;
    const bool hasCamp = TryGetAndCastValue(params, Key::Camp, campId);
    camp = static_cast<HVCamp>(campId);
    return hasCamp && TryGetAndCastValue(params, key, value);
}

}  // namespace

Params HVBattlePayload::ReqDeploy::Create(int32_t cardIndex, int32_t posX100, int32_t posY100, int32_t targetUid,
                                          int64_t battlefieldUid, int32_t serial) {
    return {
        {Key::CardIndex, cardIndex},           {Key::PosX, posX100}, {Key::PosY, posY100}, {Key::TargetUid, targetUid},
        {Key::BattlefieldUid, battlefieldUid}, {Key::Serial, serial}};
}

Params HVBattlePayload::EmojiId::Create(int32_t emojiId) { return {{Key::EmojiId, emojiId}}; }

Params HVBattlePayload::ReqTickComplement::Create(int32_t firstTick) { return {{Key::FirstTick, firstTick}}; }

HVBattleAck HVBattlePayload::Resp::Parse(const Params& params) {
    int16_t ack = 0;
    return TryGetAndCastValue(params, Key::Ack, ack) ? static_cast<HVBattleAck>(ack) : HVBattleAck::ParseRespError;
}

bool HVBattlePayload::RespDeploy::Parse(const Params& params) {
    *this = {};
    int16_t ack = 0;
    if (!TryGetAndCastValue(params, Key::Ack, ack)) {
        // A missing code gets an error of its own, as the zero left by the reset would read as
        // Success.
        Ack = HVBattleAck::ParseRespError;
        return false;
    }
    Ack = static_cast<HVBattleAck>(ack);
    // Stops at the first field that fails: without a serial, BattlefieldUid is filled already and
    // CardIndex stays 0.
    return TryGetAndCastValue(params, Key::BattlefieldUid, BattlefieldUid) &&
           TryGetAndCastValue(params, Key::Serial, Serial) && TryGetAndCastValue(params, Key::CardIndex, CardIndex);
}

bool HVBattlePayload::EventDeploy::Parse(const Params& params) {
    return ParseCampAnd(params, Key::CardIndex, Camp, CardIndex);
}

bool HVBattlePayload::EventEmoji::Parse(const Params& params) {
    return ParseCampAnd(params, Key::EmojiId, Camp, EmojiId);
}

}  // namespace Tavro::Gameplay::Halvane
