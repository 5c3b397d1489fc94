#include "devserver/commands.h"
#include "devserver/server.h"
#include "records/battle_payloads.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

Params MatchAnswer(HVMatchAck ack) { return RecordPayload<HVMatchPayloadResp>::CreatePayload(HVMatchPayloadResp{ack}); }

bool IsPlaying(const Session& session) { return session.Player && session.Player->PlayerId != 0; }

void AddMatchCommand(CommandTable& commands, int16_t code, int16_t answerCode,
                     HVMatchAck (Arena::*request)(const Battle::Fighter&)) {
    const auto handle = [=](Server& server, Session& session, const Params&) {
        const auto ack = IsPlaying(session) ? (server.Battles.*request)(session.Player) : HVMatchAck::NoPlayer;
        session.Send(SubsystemCategory::HVMatchSystem, answerCode, MatchAnswer(ack));
    };
    const auto refuse = [](int32_t ack) { return MatchAnswer(static_cast<HVMatchAck>(ack)); };
    commands.Add(SubsystemCategory::HVMatchSystem, code, {handle, answerCode, refuse});
}

/// A request of the player's running battle; without one the answer says so.
void AddBattleCommand(CommandTable& commands, int16_t code, int16_t answerCode,
                      void (*handle)(Battle& battle, Session& session, const Params& parameters)) {
    const auto run = [=](Server& server, Session& session, const Params& parameters) {
        if (Battle* battle = server.Battles.BattleOf(session.Player)) return handle(*battle, session, parameters);
        if (answerCode >= 0)
            session.Send(SubsystemCategory::HVBattleSystem, answerCode,
                         HVBattlePayload::Resp::Create(HVBattleAck::NoBattleField));
    };
    const auto refuse = [](int32_t ack) { return HVBattlePayload::Resp::Create(static_cast<HVBattleAck>(ack)); };
    commands.Add(SubsystemCategory::HVBattleSystem, code, {run, answerCode, refuse});
}

}  // namespace

void AddBattleCommands(CommandTable& commands) {
    constexpr auto battle = SubsystemCategory::HVBattleSystem;
    constexpr int16_t noAnswer = -1, reinitAnswer = 9, checkAnswer = 10, emojiAnswer = 11, reinitEvent = 17;

    AddMatchCommand(commands, 0, 2, &Arena::Enter);
    AddMatchCommand(commands, 1, 3, &Arena::Enter);
    AddMatchCommand(commands, 4, 5, &Arena::Cancel);

    AddBattleCommand(commands, 0, 7, [](Battle& running, Session& session, const Params& parameters) {
        running.OnDeploy(session.Player, parameters);
    });
    AddBattleCommand(commands, 2, reinitAnswer, [](Battle& running, Session& session, const Params&) {
        session.Send(battle, reinitAnswer, HVBattlePayload::Resp::Create(HVBattleAck::Success));
        session.Send(battle, reinitEvent, RecordPayload<HVReinitInfoData>::CreatePayload(running.GenReinitInfo()));
    });
    AddBattleCommand(commands, 3, checkAnswer, [](Battle&, Session& session, const Params&) {
        session.Send(battle, checkAnswer, HVBattlePayload::Resp::Create(HVBattleAck::Success));
    });
    AddBattleCommand(commands, 4, emojiAnswer, [](Battle& running, Session& session, const Params& parameters) {
        int32_t emoji = 0;
        const bool isRead = HVBattlePayload::EmojiId::Parse(parameters, emoji);
        session.Send(battle, emojiAnswer,
                     HVBattlePayload::Resp::Create(isRead ? HVBattleAck::Success : HVBattleAck::ParseReqError));
        if (isRead) running.OnEmoji(session.Player, emoji);
    });
    AddBattleCommand(commands, 21, noAnswer,
                     [](Battle& running, Session& session, const Params&) { running.OnLoaded(session.Player); });
}

}  // namespace Tavro::DevServer
