#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "tables/so_parser.h"

namespace Tavro::Gameplay::AttributeData {

// The tables of the player's account and of the first screens.

/// What each account level asks for and gives.
struct AccountAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "AccountAttrData";
    static const std::vector<Column<AccountAttrData>>& Columns();

    int32_t Lv = 0;
    int32_t RequiredExp = 0;  ///< the top of the experience bar
    int32_t MaxAP = 0;
    int32_t LevelUpGiveAP = 0;  ///< on rising from this level
};

/// Items that come with mails and rewards besides currencies and cards. The key is the item id.
struct VoucherAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "VoucherAttrData";
    static const std::vector<Column<VoucherAttrData>>& Columns();

    std::string IconID;
    std::string Name;
};

/// Head icons. The key is the id that player records carry.
struct IconAvatarAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "IconAvatarAttrData";
    static const std::vector<Column<IconAvatarAttrData>>& Columns();

    int32_t ConditionType = 0;
    int32_t ConditionID = 0;  ///< the card whose first copy unlocks the icon
    std::string IconId;
    int32_t LayoutOrder = 0;  ///< the group of the picker that shows it
    std::string UnlockHint;
};

/// The deck that a new player of a profession begins with.
struct InitCardsAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "InitCardsAttrData";
    static const std::vector<Column<InitCardsAttrData>>& Columns();

    std::string Name;
    int32_t Class = 0;  ///< an HVProfession
    std::vector<int32_t> CardId;
};

/// Parts of player names. Each list has an entry for each language.
struct RandomNameAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "RandomNameAttrData";
    static const std::vector<Column<RandomNameAttrData>>& Columns();

    std::vector<std::string> Name;
    std::vector<int32_t> Position;  ///< where the part may stand
    std::vector<int32_t> Type;      ///< which names it suits
};

struct LoginErrorMsgAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "LoginErrorMsgAttrData";
    static const std::vector<Column<LoginErrorMsgAttrData>>& Columns();

    std::string Msg;
};

/// Made-up opponents of the ladder. The game knows them by key alone.
struct LadderFakerAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "LadderFakerAttrData";
    static const std::vector<Column<LadderFakerAttrData>>& Columns();

    std::string Name;
    int32_t InitScore = 0;
    int32_t WinCount = 0;
    int32_t LoseCount = 0;
    int32_t DrawCount = 0;
    int32_t AiId = 0;
    std::vector<int32_t> CardIdMod;
    std::vector<int32_t> CardLvMod;
};

/// Characters, which nothing reads.
struct CharacterAttrData : BaseScriptable {
    static constexpr std::string_view XmlFileName = "CharacterAttrData";
    static const std::vector<Column<CharacterAttrData>>& Columns();

    std::string Name;
    int32_t NumberQuality = 0;
    std::string Tip;
    int32_t Show = 0;
    int32_t Icon = 0;
    int32_t Card = 0;
    int32_t Drama = 0;
    int32_t Model = 0;
    int32_t ExpType = 0;
    int32_t RankUpID = 0;
    int32_t DefaultHP = 0;
    int32_t GrowingHP = 0;
    int32_t DefaultATK = 0;
    int32_t GrowingATK = 0;
    int32_t DefaultDEF = 0;
    int32_t GrowingDEF = 0;
    int32_t FiveElement = 0;
    int32_t NormalAttack = 0;
    int32_t NormalSkill = 0;
    int32_t SuperSkill = 0;
    int32_t PassiveSkill1 = 0;
    int32_t PassiveSkill2 = 0;
    int32_t PassiveSkill2LearnLv = 0;
    int32_t Innate = 0;
    int32_t GroundOffSetX = 0;
    int32_t GroundOffSetY = 0;
    int32_t GroundOffSetZ = 0;
    int32_t Feed = 0;
    int32_t Feedup = 0;
    int32_t FragmentID = 0;
    int32_t FragmentCount = 0;
};

using AccountSoParser = BaseScriptableParser<AccountAttrData>;
using VoucherSoParser = BaseScriptableParser<VoucherAttrData>;
using IconAvatarSoParser = BaseScriptableParser<IconAvatarAttrData>;
using InitCardsSoParser = BaseScriptableParser<InitCardsAttrData>;
using RandomNameSoParser = BaseScriptableParser<RandomNameAttrData>;
using LoginErrorMsgSoParser = BaseScriptableParser<LoginErrorMsgAttrData>;
using LadderFakerSoParser = BaseScriptableParser<LadderFakerAttrData>;
using CharacterSoParser = BaseScriptableParser<CharacterAttrData>;

}  // namespace Tavro::Gameplay::AttributeData
