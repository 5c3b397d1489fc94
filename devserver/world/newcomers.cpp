/*
 * Makes the records that members and computer players start with, and fills a store that has never
 * been filled. Both kinds begin as the same beginner; a computer player then takes its score,
 * deck, card levels and wins from its table row, while a member gets a hero, items, quests and
 * welcome mails. Filling goes from computer players to guilds to channels, because founders, guild
 * members and speakers are looked up among the computer players. The faces are chosen in a
 * separate pass over computer players that are already stored.
 */
#include "devserver/world/newcomers.h"

#include "devserver/battles/computer_player.h"
#include "devserver/rules/ladder.h"
#include "devserver/world/boards.h"
#include "devserver/world/guilds.h"
#include "devserver/world/inventory.h"
#include "devserver/world/mailbox.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

/// The cards of all starter decks with their head icons, and decks that leave half of the slots free.
Player Beginner(World& world, int64_t id, const std::string& name) {
    Player player{.Id = id, .Name = name, .CreateTime = World::Now()};
    const int32_t slots = HVParameterAttrDataPostLoader::Param(ParamType::HVCardConst, 0);
    for (const auto& deck : world.Tables.StarterDecks.Data()) {
        const auto slot = static_cast<int32_t>(player.Decks.size());
        // Deck ids count up from 0 in the order of the table. The first deck goes in whatever the
        // number of slots; with 10 slots, decks 0 to 4 are added and later ones are left out,
        // though their cards are still given below.
        if (slot == 0 || slot < slots / 2) player.Decks.push_back({slot, deck.Name, deck.Class, deck.CardId});
        // The entry is assigned, not added to, so a card that lies in two decks ends up the same
        // as a card that lies in one.
        for (const int32_t card : deck.CardId)
            EnsureEntry(player.Cards, &HVCardInfoData::CardId, card) = {card, 1, 1, 0};
    }
    // This has to follow the cards: an icon with a condition is given only if its ConditionID is a
    // card the player now has.
    for (const auto& icon : world.Tables.HeadIcons.Data()) {
        if (icon.ConditionType == 0 || FindEntry(player.Cards, &HVCardInfoData::CardId, icon.ConditionID))
            player.HeadIcons.push_back({icon.ID, true});
    }

    auto& progress = player.Progress;
    // Only a first choice; CreatePlayer and GiveComputersFaces put a fitting portrait in its place
    // where they find one.
    if (!player.HeadIcons.empty()) progress.SelectedHeadIconId = player.HeadIcons.front().HeadIconId;
    progress.IsValidPlayer = true;
    // Since RankStageMax starts at 1, Seasons::Score sends its first rank-up ticket for stage 2 at
    // the earliest.
    progress.RankStage = progress.RankStageMax = progress.RankStageMaxRead = 1;
    progress.ScenarioProgressMain = progress.ScenarioProgressSub = 1;
    progress.DailyRewardLevel = progress.NewbieRewardLevel = 1;
    // Due, also by a client whose idea of the server's time lags a little.
    progress.DailyRewardTime = progress.NewbieRewardTime = progress.GridRewardTime =
        player.CreateTime - Foundation::TimeSpan::FromSeconds(60);
    return player;
}

// The icon table is searched by this text, so it must match IconId exactly: profession 3 gives
// "head_profession_3".
std::string PortraitOf(int32_t profession) { return Foundation::Format("head_profession_{0}", profession); }

/// The row's AiId names a starter deck; its pairs of card and level take the places of that deck's first cards.
void AddComputer(World& world, const Rows::LadderFakerAttrData& row) {
    Player player = Beginner(world, Players::IdOfComputer(row.ID), row.Name);
    player.IsComputer = true;
    // The score comes before the cards, whose level is worked out from the rank stage that belongs
    // to it.
    SetRankScore(world.Tables, player.Progress, row.InitScore);
    const auto* starter = world.Tables.StarterDecks.TryGetData(row.AiId);
    // A known starter deck replaces all the beginner's decks and becomes deck 0. With an unknown
    // AiId those decks stay, and the first of them is the one changed below.
    if (starter) player.Decks = {{0, starter->Name, starter->Class, starter->CardId}};
    // This refers into player.Decks, so no deck may be added or removed while it is in use.
    HVDeckInfoData& deck = player.Decks.front();

    const auto level = static_cast<uint8_t>(ComputerPlayer::CardLevelAt(player.Progress.RankStage));
    for (HVCardInfoData& card : player.Cards)
        card.CardLevel = level;
    // Runs after the general level is set, which would otherwise overwrite the levels given here.
    // The shortest list decides where it ends: three card ids with two levels replace only the
    // first two cards of the deck.
    for (size_t i = 0; i < std::min({row.CardIdMod.size(), row.CardLvMod.size(), deck.CardList.size()}); ++i) {
        deck.CardList[i] = row.CardIdMod[i];
        EnsureEntry(player.Cards, &HVCardInfoData::CardId, row.CardIdMod[i]).CardLevel =
            static_cast<uint8_t>(row.CardLvMod[i]);
    }
    player.BattleCount = row.WinCount + row.LoseCount + row.DrawCount;
    // All wins count for the one profession of the deck. The early wins are a fifth of them,
    // rounded down: 57 wins give 11.
    player.WinCounts = {{deck.Profession, row.WinCount}, {EarlyWins, row.WinCount / 5}, {AllWins, row.WinCount}};
    world.Players.Add(std::move(player));
}

void PostTalk(World& world, int64_t boardId, const std::vector<Seed::Remark>& talk) {
    for (const Seed::Remark& remark : talk) {
        // A channel takes the bare text, while any other board, such as a guild's, takes it packed
        // as a message record.
        const std::string text = Boards::IsChannel(boardId) ? remark.Text : HVMsgData::Pack({.Msg = remark.Text});
        auto message = Boards::Draft(world.Players.Get(Players::IdOfComputer(remark.Speaker)), text);
        // RecordTime counts seconds, so a remark made 5 minutes ago is dated 300 earlier than the
        // draft.
        message.RecordTime -= remark.MinutesAgo * 60;
        Boards::Post(world, boardId, std::move(message));
    }
}

void AddGuild(World& world, const Seed::Guild& seed) {
    using enum HVGuildPrivilege;
    // Looks the player up anew for each place. A place beyond the list throws, so a guild in the
    // seed needs at least one member, its founder.
    const auto member = [&](size_t place) -> Player& {
        return world.Players.Get(Players::IdOfComputer(seed.Members.at(place)));
    };
    const Guild guild =
        Guilds::Found(world,
                      {.Name = seed.Name,
                       .Announcement = seed.Announcement,
                       .Badge = seed.Badge,
                       .ScoreLimit = seed.ScoreLimit,
                       .Language = seed.Language,
                       .ValidateType = seed.NeedsApproval ? HVGuildValidateType::Approval : HVGuildValidateType::Free},
                      member(0));
    // The order of the seed's list decides the ranks: with five members, the first founds the
    // guild, the second is vice president, the third manager, and the last two are plain members.
    for (size_t place = 1; place < seed.Members.size(); ++place)
        Guilds::Admit(world, guild.Id, member(place), place == 1 ? VicePresident : place == 2 ? Manager : Member);
    PostTalk(world, guild.Id, seed.Talk);
}

}  // namespace

Player& CreatePlayer(World& world, int64_t memberId, const std::string& name, HVProfession hero) {
    Player& player = world.Players.Add(Beginner(world, Players::IdOfMember(memberId), name));
    const auto profession = static_cast<int32_t>(hero);
    // Beginner may have left this hero's deck out for want of slots; the selected deck then stays
    // as it was.
    if (const auto* deck = FindEntry(player.Decks, &HVDeckInfoData::Profession, profession))
        player.SelectedDeckId = deck->DeckId;
    if (const auto* icon =
            FindEntry(world.Tables.HeadIcons.Data(), &Rows::IconAvatarAttrData::IconId, PortraitOf(profession)))
        player.Progress.SelectedHeadIconId = icon->ID;
    for (const Item& item : world.Seed.StartItems)
        Inventory::Give(world, player, item);
    for (const int32_t quest : HVGeneralParam::AccountInitialQuests)
        player.Quests.push_back({.QuestId = quest, .CreateTime = player.CreateTime});
    player.Progress.MaxCreateQuestTime = player.CreateTime;
    for (const Seed::Gift& gift : world.Seed.WelcomeMails)
        Mailbox(world, player.Id).AddGifts(gift.Term, {{gift.Id, gift.Amount}});
    // The hook comes last, so it gets the player with items, quests and selections in place and
    // can still change them.
    if (world.Settings.PrepareNewPlayer) world.Settings.PrepareNewPlayer(player);
    return player;
}

void PopulateIfNew(World& world) {
    if (world.Counter("founded") != 0) return;
    // The mark is set before the work, which is sound only inside a transaction: if anything below
    // throws, the mark is rolled back too and the next start tries again.
    world.SetCounter("founded", World::Now().Ticks());
    for (const auto& row : world.Tables.Computers.Data())
        AddComputer(world, row);
    world.Players.PutBack();
    for (const Seed::Guild& guild : world.Seed.Guilds) {
        AddGuild(world, guild);
        world.Players.PutBack();
    }
    for (const Seed::Channel& channel : world.Seed.Channels)
        PostTalk(world, channel.Id, channel.Talk);
}

void GiveComputersFaces(World& world) {
    for (const auto& row : world.Tables.Computers.Data()) {
        // A row of the table may have no player, for instance when it was added after the store
        // was filled; it is passed over.
        Player* computer = world.Players.Find(Players::IdOfComputer(row.ID));
        if (!computer) continue;
        const HVDeckInfoData& deck = computer->SelectedDeck();
        // The deck is searched first, so the catalogue is asked only about cards that lie in it.
        // Spells and other cards that aren't creatures give no face.
        const auto isCreatureOfDeck = [&deck](int32_t id) {
            const auto* card = std::ranges::count(deck.CardList, id) > 0 ? HVUnitDataMgr::GetCardData(id, 1) : nullptr;
            return card && card->UnitType == HVUnitType::Monster;
        };
        std::vector<int32_t> faces;
        for (const auto& icon : world.Tables.HeadIcons.Data()) {
            if (icon.IconId == PortraitOf(deck.Profession) || isCreatureOfDeck(icon.ConditionID))
                faces.push_back(icon.ID);
        }
        // The choice depends only on the row, the deck and the icon table, so repeated runs agree:
        // ID 17 with 5 faces takes the one at index 2. Without a fitting face the old icon stays.
        if (!faces.empty()) computer->Progress.SelectedHeadIconId = faces[static_cast<size_t>(row.ID) % faces.size()];
    }
    world.Players.PutBack();
}

}  // namespace Tavro::DevServer
