#pragma once

#include <filesystem>
#include <string>

#include "tables/account_rows.h"
#include "tables/activity_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::DevServer {

namespace Rows = Gameplay::AttributeData;

/// The tables by which the servers rule, with the columns that the game doesn't read. Cards and parameters are in the
/// battle's catalogue.
struct Tables {
    template <class Row>
    using Table = Rows::BaseScriptableParser<Row, Rows::TableUse::Authoring>;

    /// Throws std::runtime_error when one is missing in the folder.
    explicit Tables(const std::filesystem::path& folder);

    Table<Rows::AccountAttrData> AccountLevels;
    Table<Rows::CardPackProbAttrData> Packs;
    Table<Rows::CardPoolProbAttrData> Pools;
    Table<Rows::CurrencyShopAttrData> Offers;
    Table<Rows::IconAvatarAttrData> HeadIcons;
    Table<Rows::InitCardsAttrData> StarterDecks;
    Table<Rows::LadderFakerAttrData> Computers;
    Table<Rows::RandomNameAttrData> NameParts;
    Table<Rows::ProductAttrData> Products;
    Table<Rows::QuestAttrData> Quests;
    Table<Rows::QuestFeedAttrData> QuestFeed;
    Table<Rows::RankSettingAttrData> Stages;
    Table<Rows::RoutineAttrData> Routines;
    Table<Rows::ScenarioAttrData> Story;
    Table<Rows::VoucherAttrData> Vouchers;

    /// Of all by which battles are fought: with another one, the same deploys may end otherwise.
    std::string BattleDigest;

    /// The nearest one for a number that no stage has.
    const Rows::RankSettingAttrData& Stage(int32_t number) const;
};

/// Throws std::runtime_error when the file can't be read.
std::string ReadContent(const std::filesystem::path& file);

}  // namespace Tavro::DevServer
