#pragma once

#include <cstdint>

#include "records/battle_enums.h"
#include "records/payload.h"

namespace Tavro::Gameplay::Halvane::BattleCode {
enum : int16_t {
    ReqDeploy = 0,
    ReqReinit = 2,
    ReqCheckBattling = 3,
    ReqEmoji = 4,
    ReqTickComplement = 5,
    ReqQuitObserver = 6,
    ReqClientLoadDone = 21,

    RespDeploy = 7,
    RespDropCard = 8,
    RespReinit = 9,
    RespCheckBattling = 10,
    RespEmoji = 11,
    RespTickComplement = 12,
    RespQuitObserver = 13,

    EventDeploy = 14,
    EventDrop = 15,
    EventInitInfo = 16,
    EventReinit = 17,
    EventInitCards = 18,
    EventTickSync = 19,
    EventAllFightersReady = 20,
    EventEmoji = 22,
    EventBattleResult = 23,
    EventTickComplement = 24,
    EventBattleMiscData = 25,
    EventQuitObserver = 26,
};
}  // namespace Tavro::Gameplay::Halvane::BattleCode

/// The battle's small messages; the others carry records.
namespace Tavro::Gameplay::Halvane::HVBattlePayload {

using Payload::At;
using Payload::KeyedPayload;

// --- Requests ---

/// The card's place in the hand, the position in hundredths, the target, the battle, and a serial that comes back with
/// the answer.
using ReqDeploy =
    KeyedPayload<At<1, int32_t>, At<2, int32_t>, At<3, int32_t>, At<4, int32_t>, At<7, int64_t>, At<8, int32_t>>;
using EmojiId = KeyedPayload<At<6, int32_t>>;
/// The first tick wanted.
using ReqTickComplement = KeyedPayload<At<9, int32_t>>;

// --- Answers ---

using Resp = Payload::AckPayload<HVBattleAck>;

/// Ack, battle, serial, and the card's place in the hand.
struct RespDeploy : KeyedPayload<At<0, HVBattleAck, "", int16_t>, At<7, int64_t>, At<8, int32_t>, At<1, int32_t>> {
    static bool Parse(const Foundation::Params& payload, HVBattleAck& ack, int64_t& battlefieldUid, int32_t& serial,
                      int32_t& cardIndex) {
        const bool isRead = KeyedPayload::Parse(payload, ack, battlefieldUid, serial, cardIndex);
        ack = Resp::Parse(payload);
        return isRead;
    }
};

// --- Events: whose, and which ---

/// A camp played the card at that place of its hand.
using EventDeploy = KeyedPayload<At<5, HVCamp, "", uint8_t>, At<1, int32_t>>;
/// A card was dropped from a hand.
using EventDrop = EventDeploy;
using EventEmoji = KeyedPayload<At<5, HVCamp, "", uint8_t>, At<6, int32_t>>;

}  // namespace Tavro::Gameplay::Halvane::HVBattlePayload
