#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay {

/// The service of the server that owns a command.
TAVRO_ENUM(SubsystemCategory, uint8_t, PeerManager = 0, SimpleCmdSystem = 6, PlayerManager = 7, RandomNameSystem = 11,
           MsgBoardSubsystem = 15, PvpRoomSystem = 26, HVBattleSystem = 27, HVCardSystem = 28, HVMatchSystem = 29,
           HVReplaySystem = 30, HVMiscDataSystem = 31, HVShopCommonSystem = 32, HVCurrencyShopSystem = 33,
           HVBillboardSystem = 35, HVHeadIconSystem = 36, HVQuestSystem = 37, HVGuildSystem = 38,
           HVPlayerActivitySystem = 39, HVObserverSystem = 40, MailSystem = 41, TextMailSystem = 42,
           HVAnnounceSystem = 43)

}  // namespace Tavro::Gameplay
