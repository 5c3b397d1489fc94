#pragma once

#include <cstdint>

#include "foundation/enum_names.h"
#include "foundation/value.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

/// What the battle service answers.
TAVRO_ENUM(HVBattleAck, int16_t, Success, ParseReqError, ParseRespError, NoPlayer, NoBattleField, InvalidBattleField,
           BattleFieldDisposed, NoBattleCards, NoPermission, UseCardFailed, DeployAtInvalidTick, UnitNotExist,
           InvalidCamp, UnknownError)

/// The bodies of the battle's small messages: a type for each, which creates what the client sends and parses what it
/// receives. A parse leaves zeros where something is missing or of another type.
struct HVBattlePayload {
    struct ReqDeploy {
        /// The position travels in hundredths; the serial comes back with the answer.
        static Foundation::Params Create(int32_t cardIndex, int32_t posX100, int32_t posY100, int32_t targetUid,
                                         int64_t battlefieldUid, int32_t serial);
    };
    struct EmojiId {
        static Foundation::Params Create(int32_t emojiId);
    };
    struct ReqTickComplement {
        static Foundation::Params Create(int32_t firstTick);
    };

    struct Resp {
        static HVBattleAck Parse(const Foundation::Params& params);
    };
    struct RespDeploy {
        HVBattleAck Ack{};
        int64_t BattlefieldUid = 0;
        int32_t Serial = 0;
        int32_t CardIndex = 0;
        /// False when anything is missing.
        bool Parse(const Foundation::Params& params);
    };

    /// The opponent played a card of the hand.
    struct EventDeploy {
        HVCamp Camp{};
        int32_t CardIndex = 0;
        bool Parse(const Foundation::Params& params);
    };
    /// A card was dropped from a hand.
    struct EventDrop : EventDeploy {};
    struct EventEmoji {
        HVCamp Camp{};
        int32_t EmojiId = 0;
        bool Parse(const Foundation::Params& params);
    };
};

}  // namespace Tavro::Gameplay::Halvane
