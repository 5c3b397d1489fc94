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
                     HVMatchAck (*request)(Arena& arena, const Battle::Fighter& player)) {
    const auto handle = [=](Server& server, Session& session, const Params&) {
        const auto ack = IsPlaying(session) ? request(server.Battles, session.Player) : HVMatchAck::NoPlayer;
        session.Send(SubsystemCategory::HVMatchSystem, answerCode, MatchAnswer(ack));
    };
    const auto refuse = [](int32_t ack, const Params&) { return MatchAnswer(static_cast<HVMatchAck>(ack)); };
    commands.Add(SubsystemCategory::HVMatchSystem, code, {handle, answerCode, refuse});
}

Params Refuse(int32_t ack, const Params&) { return HVBattlePayload::Resp::Create(static_cast<HVBattleAck>(ack)); }

/// The client waits for an answer with the serial of its request.
Params RefuseDeploy(int32_t ack, const Params& request) {
    int32_t card = 0, x = 0, y = 0, target = 0, serial = 0;
    int64_t uid = 0;
    HVBattlePayload::ReqDeploy::Parse(request, card, x, y, target, uid, serial);
    return HVBattlePayload::RespDeploy::Create(static_cast<HVBattleAck>(ack), uid, serial, card);
}

/// A request of the player's running battle; without one it is refused.
void AddBattleCommand(CommandTable& commands, int16_t code, int16_t answerCode,
                      void (*handle)(Battle& battle, Session& session, const Params& parameters),
                      Params (*refuse)(int32_t ack, const Params& request) = Refuse) {
    const auto run = [=](Server& server, Session& session, const Params& parameters) {
        if (Battle* battle = server.Battles.BattleOf(session.Player)) return handle(*battle, session, parameters);
        if (answerCode >= 0)
            session.Send(SubsystemCategory::HVBattleSystem, answerCode,
                         refuse(static_cast<int32_t>(HVBattleAck::NoBattleField), parameters));
    };
    commands.Add(SubsystemCategory::HVBattleSystem, code, {run, answerCode, refuse});
}

}  // namespace

void AddBattleCommands(CommandTable& commands) {
    constexpr auto battle = SubsystemCategory::HVBattleSystem;
    constexpr int16_t noAnswer = -1, deployAnswer = 7, reinitAnswer = 9, checkAnswer = 10, emojiAnswer = 11,
                      reinitEvent = 17;

    AddMatchCommand(commands, 0, 2, [](Arena& arena, const auto& player) { return arena.Enter(player, false); });
    AddMatchCommand(commands, 1, 3, [](Arena& arena, const auto& player) { return arena.Enter(player, true); });
    AddMatchCommand(commands, 4, 5, [](Arena& arena, const auto& player) { return arena.Cancel(player); });

    const auto deploy = [](Battle& running, Session& session, const Params& parameters) {
        const HVBattleAck ack = running.OnDeploy(session.Player, parameters);
        if (ack != HVBattleAck::Success)
            session.Send(battle, deployAnswer, RefuseDeploy(static_cast<int32_t>(ack), parameters));
    };
    AddBattleCommand(commands, 0, deployAnswer, deploy, RefuseDeploy);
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
