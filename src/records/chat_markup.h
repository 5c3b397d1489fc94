#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(HVMsgType, uint8_t, Normal = 0, Stamp = 1, System = 2, Battle = 3, Replay = 4, Donate = 5)

TAVRO_ENUM(HVMsgSubType, uint8_t, Text = 0, Stamp = 1, Join = 2, Apply = 3, Quit = 4, Expell = 5, Privilege = 6,
           Public = 7, Private = 8, Observer = 9, Expired = 10)

/// A message of the guild chat. Its kinds travel as tags around the text: "[Normal][Text]hi[/Text][/Normal]".
struct HVMsgData {
    HVMsgType Type = HVMsgType::Normal;
    HVMsgSubType SubType = HVMsgSubType::Text;
    std::string Msg;

    static std::string Pack(const HVMsgData& message);
    /// A text without valid tags is a normal text message as a whole.
    static HVMsgData Unpack(std::string_view text);
};

}  // namespace Tavro::Gameplay::Halvane
