/*
 * Gives code that knows the tables only by name one list of them, made by turning each parser type
 * into an entry of its name and static functions.
 */
#include "tables/all_tables.h"

#include "tables/account_rows.h"
#include "tables/activity_rows.h"
#include "tables/battle_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

template <class... Parsers>
std::vector<TableEntry> List() {
    // The pack expands in the order of the template arguments, so loops over the list load and
    // clear the tables in the order written below.
    return {{Parsers::ParserName(), Parsers::LoadSO, Parsers::IsLoaded, Parsers::IsBroken, Parsers::Unload,
             Parsers::Clear}...};
}

}  // namespace

const std::vector<TableEntry>& AllTables() {
    // Built on the first call and shared from then on. A parser left out here is passed over by
    // the loops of LoadGameData and ForgetGameData.
    static const auto tables =
        List<ParameterSoParser, SkillSoParser, SkillTriggerSoParser, AttackPatternSoParser, MonsterSoParser,
             MonsterCardSoParser, SpellAffectSoParser, SpellSoParser, AutoDeploySoParser, BuffSoParser, TotemSoParser,
             RankSettingSoParser, EventRewardSoParser, DirtyCharSoParser, RoutineSoParser, ReplayAiSoParser,
             AccountSoParser, VoucherSoParser, IconAvatarSoParser, InitCardsSoParser, RandomNameSoParser,
             LoginErrorMsgSoParser, LadderFakerSoParser, CharacterSoParser, ProductSoParser, CurrencyShopSoParser,
             CardPackProbSoParser, CardPoolProbSoParser, QuestSoParser, QuestFeedSoParser, ScenarioSoParser,
             TestCommandSoParser, FAQSoParser, BattleArtSceneSoParser>();
    return tables;
}

}  // namespace Tavro::Gameplay::AttributeData
