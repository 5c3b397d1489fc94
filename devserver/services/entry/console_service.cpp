#include "devserver/services/entry/console_service.h"

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "devserver/services/battles/observer_service.h"
#include "devserver/services/battles/replay_service.h"
#include "devserver/services/entry/entry_service.h"
#include "devserver/services/entry/header_service.h"
#include "devserver/world/inventory.h"
#include "devserver/world/seasons.h"
#include "foundation/digest.h"
#include "records/account_payloads.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Common;
using namespace Gameplay::Halvane;

namespace {

using ConsoleText = Gameplay::Payload::KeyedPayload<Gameplay::Payload::At<0, std::string>>;

constexpr const char* ConsoleHelp =
    "Give ITEM AMOUNT, SetRank SCORE, UnitDeploy CAMP CARD LEVEL X Y, PreRegisterObserver, UnregisterObserver, "
    "DumpReplay ID, Migrate, Echo TEXT";

/// By which the header's buttons name what they ask for.
enum HeaderItem : int32_t { HeaderMoney = 40001001, HeaderDiamond = 40001002, HeaderActionPoints = 40001003 };

/// The words after the first, if there are just so many and all are numbers.
template <class... T>
bool ReadNumbers(const std::vector<std::string>& words, T&... numbers) {
    size_t next = 1;
    return words.size() == 1 + sizeof...(T) && (ParseNumber(words[next++], numbers) && ...);
}

}  // namespace

ConsoleService::ConsoleService(World& world, Arena& arena, EntryService& entry, ObserverService& observers,
                               ReplayService& replays)
    : GameService(world, SubsystemCategory::SimpleCmdSystem,
                  {[](int32_t, const Params&) { return ConsoleText::Create("The command was refused."); }}),
      _arena(arena),
      _entry(entry),
      _observers(observers),
      _replays(replays) {
    On(SimpleCmdCode::ReqStringInput, SimpleCmdCode::EventStringMsg, &ConsoleService::OnText);
}

Answer ConsoleService::OnText(const Request& request) {
    const std::string outcome = Run(request, request.Read<ConsoleText, std::string>());
    return outcome.empty() ? Answer::Later() : Answer(ConsoleText::Create(outcome));
}

std::string ConsoleService::Run(const Request& request, const std::string& line) {
    if (_world.Settings.IsRelease()) return "This server takes no commands.";
    const Words words = Split(line, ' ');
    const std::string command = words.empty() ? "" : words[0];
    const std::string rest = line.substr(std::min(line.size(), command.size() + 1));

    if (command == "Echo") return rest;
    if (command == "Give") return Give(request, words);
    if (command == "UnitDeploy") return UnitDeploy(request, words);
    if (command == "DumpReplay") return DumpReplay(request, words);
    if (command.starts_with("DumpClientReplay")) return CompareDump(request, command, rest);
    if (int32_t score = 0; command == "SetRank" && ReadNumbers(words, score)) {
        Seasons::Score(_world, request.Me(), score);
        _world.TellProgress(request.Me());
        return Format("Stage {0}.", request.Me().Progress.RankStage);
    }
    if (command == "PreRegisterObserver") {
        _observers.WatchAnybody(request.PlayerId);
        return "You will watch the next battle.";
    }
    if (command == "UnregisterObserver") {
        _observers.OnLeft(request.PlayerId);
        return "You wait for no battle.";
    }
    if (command == "Migrate") {
        _entry.Migrate(request.From);
        return "";
    }
    return Format("Commands: {0}", ConsoleHelp);
}

std::string ConsoleService::Give(const Request& request, const Words& words) {
    Item item;
    if (!ReadNumbers(words, item.Id, item.Amount)) return "Give ITEM AMOUNT";
    Player& me = request.Me();
    if (item.Id == HeaderMoney) item = {HVCurrencyType::Money, item.Amount};
    if (item.Id == HeaderDiamond) item = {HVCurrencyType::Diamond, item.Amount};
    if (item.Id == HeaderActionPoints && item.Amount > 0 && item.Amount <= Inventory::MostOfAnItem - me.ActionPoints) {
        me.ActionPoints += item.Amount;
        const int64_t points = HeaderService::ActionPointsOf(me, _world.Tables.AccountLevels.Data().front().MaxAP);
        _world.Clients.Notify(
            me.Id, SubsystemCategory::PlayerManager, PlayerInfoDataPropLongCmdHelper::Code,
            PlayerInfoDataPropLongCmdHelper::CreatePayload(PlayerInfoDataPropertyLongType::AP, 0, points));
    } else if (!Inventory::Give(_world, me, item)) {
        return "That can't be given.";
    }
    return Format("Gave {0} of {1}.", item.Amount, item.Id);
}

std::string ConsoleService::UnitDeploy(const Request& request, const Words& words) {
    int32_t camp = 0;
    HVBattleCardInfoData card;
    float x = 0, y = 0;
    if (!ReadNumbers(words, camp, card.CardId, card.CardLevel, x, y) || camp < 1 || camp > 2)
        return "UnitDeploy CAMP CARD LEVEL X Y";
    Battle* battle = _arena.FoughtBy(request.PlayerId);
    if (!battle) return "You are in no battle.";
    if (!HVUnitDataMgr::GetCardData(card.CardId, card.CardLevel)) return "There is no such card.";
    return battle->Conjure({static_cast<uint8_t>(camp), card, x, y}) ? "Deployed." : "Not now.";
}

/// The client runs the replay and sends its dump back: where the two differ, the simulations have gone apart.
std::string ConsoleService::DumpReplay(const Request& request, const Words& words) {
    int64_t id = 0;
    const auto replay = ReadNumbers(words, id) ? _replays.Find(id) : std::nullopt;
    if (!replay) return "There is no such replay.";
    const Dump& dump = _dumps[request.PlayerId] = {HVBattleField::RunAndDump(replay->ReplayData)};
    _world.Clients.Tell(request.PlayerId, SubsystemCategory::HVReplaySystem, ReplayCode::EventDump,
                        HVReplayPayload::EventDump::Create(replay->ReplayData, Hex(Sha256(AsBytes(dump.Expected)))));
    return "Waiting for the client's dump.";
}

std::string ConsoleService::CompareDump(const Request& request, const std::string& command, std::string_view piece) {
    const auto found = _dumps.find(request.PlayerId);
    if (found == _dumps.end()) return command == "DumpClientReplayEnd" ? "No dump was asked for." : "";
    Dump& dump = found->second;
    if (command == "DumpClientReplayProcessing" && !dump.Differs) {
        const std::string_view expected = std::string_view(dump.Expected).substr(dump.Matched);
        const auto same = static_cast<size_t>(std::ranges::mismatch(piece, expected).in1 - piece.begin());
        dump.Matched += same;
        dump.Differs = same < piece.size();
    }
    if (command != "DumpClientReplayEnd") return "";
    const Dump ended = std::move(_dumps.extract(found).mapped());
    if (!ended.Differs && ended.Matched == ended.Expected.size()) return "The dumps are the same.";
    return Format("The dumps differ from byte {0} on.", ended.Matched);
}

}  // namespace Tavro::DevServer
