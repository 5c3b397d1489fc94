#include "devserver/server.h"

#include "devserver/battles/arena.h"
#include "devserver/services/battles/battle_service.h"
#include "devserver/services/battles/match_service.h"
#include "devserver/services/battles/observer_service.h"
#include "devserver/services/battles/replay_service.h"
#include "devserver/services/battles/room_service.h"
#include "devserver/services/entry/console_service.h"
#include "devserver/services/entry/entry_service.h"
#include "devserver/services/entry/header_service.h"
#include "devserver/services/entry/login_service.h"
#include "devserver/services/entry/name_service.h"
#include "devserver/services/lobby/announcement_service.h"
#include "devserver/services/lobby/card_service.h"
#include "devserver/services/lobby/head_icon_service.h"
#include "devserver/services/lobby/progress_service.h"
#include "devserver/services/lobby/quest_service.h"
#include "devserver/services/lobby/shop_service.h"
#include "devserver/services/social/board_service.h"
#include "devserver/services/social/guild_service.h"
#include "devserver/services/social/leaderboard_service.h"
#include "devserver/services/social/mail_service.h"
#include "devserver/services/social/presence_service.h"
#include "devserver/store/secrets.h"
#include "devserver/world/boards.h"
#include "devserver/world/newcomers.h"
#include "devserver/world/seasons.h"
#include "foundation/digest.h"
#include "foundation/error_text.h"
#include "net/realtime/mail_wire_types.h"
#include "net/realtime/payload_packing_system.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {

constexpr std::string_view LoginApplication = "Login";
constexpr auto UpdateInterval = std::chrono::milliseconds(100);

void RegisterWireTypes() {
    Gameplay::Common::PayloadPackingSystem::TransitionToNewSystem();
    Framework::RegisterMailWireTypes();
}

void Refuse(const Command& command, SubsystemCategory category, Session& session, int32_t ack, const Params& request) {
    if (!command.Acks.Write) return;
    for (const int16_t code : {command.AnswerCode, command.RefusalEvent}) {
        if (code != Command::None) session.Send(category, code, command.Acks.Write(ack, request));
    }
}

}  // namespace

template <class S, class... A>
S& Server::Add(A&&... arguments) {
    return static_cast<S&>(*_services.emplace_back(std::make_unique<S>(World, std::forward<A>(arguments)...)));
}

Server::Server(ServerSettings settings, Database& store)
    : Settings(std::move(settings)),
      Passwords(Settings.PasswordRounds),
      World(Settings, store),
      Web(Settings, store, Passwords, Faults),
      Sessions(Settings.Address, Sha256(AsBytes(LastingSecret(store, "server key")))),
      _arena(std::make_unique<Arena>(World, Faults)),
      _operator(Web.Listener, store, Web.Reports, [this](const std::string& notice) { Close(notice); }) {
    RegisterWireTypes();
    Settings.HttpPort = Web.Listener.Port();
    for (auto& [mode, port] : Settings.Ports)
        port = Sessions.Listen(mode, port);

    _entry = &Add<EntryService>(Sessions);
    _login = std::make_unique<LoginService>(World, *_entry, Passwords);
    _replays = &Add<ReplayService>();
    auto& observers = Add<ObserverService>(*_arena);
    Add<ProgressService>(Add<ConsoleService>(*_arena, *_entry, observers, *_replays));
    Add<HeaderService>();
    Add<NameService>();
    Add<CardService>();
    Add<HeadIconService>();
    Add<PurchaseLimitService>();
    Add<ShopService>();
    Add<QuestService>();
    Add<AnnouncementService>(Web.Listener.UrlOf("/banners/"));
    Add<MailService>();
    Add<BoardService>();
    Add<GuildService>();
    Add<PresenceService>(*_arena);
    Add<LeaderboardService>();
    Add<MatchService>(*_arena, Faults);
    Add<RoomService>(*_arena);
    Add<BattleService>(*_arena);

    Sessions.OnCommand = [this](const auto& session, const auto& command) { OnCommand(session, command); };
    Sessions.OnEnded = [this](Session& session) { _entry->OnSessionEnded(session); };
    _arena->OnStarted = [this](Battle& battle) {
        for (const auto& service : _services)
            service->OnBattleStarted(battle);
    };
    _arena->OnEnded = [this](const BattleReport& report) {
        for (const auto& service : _services)
            service->OnBattleEnded(report);
    };

    World.Transact([this] {
        PopulateIfNew(World);
        GiveComputersFaces(World);
        Seasons::TurnIfDue(World);
        Boards::CloseAllInvitations(World);
    });
}

Server::~Server() = default;

void Server::WarmUp() {
    World.Transact([this] { _replays->StageShowBattles(); });
}

Framework::LocalServers Server::Access() const {
    Framework::LocalServers access = Web.Access();
    access.Trust = Sessions.Trust();
    access.OperatorUrl = _operator.Url;
    access.OperatorKey = _operator.Key;
    return access;
}

void Server::Close(const std::string& notice) {
    Settings.Configuration["MaintainMsg"] = notice;
    if (notice.empty()) return ShareLogger::Instance().Info("The servers are open.");
    ShareLogger::Instance().Info("The servers are closed: {0}", notice);
    _arena->CallOff();
    Sessions.StopAll();
}

void Server::Service() {
    if (Clock::Current().Monotonic() >= _nextUpdate) Update();
    Web.Listener.Service();
    Passwords.Service();
    _delayed.DispatchAllTasks();
    Sessions.Service();
    SeeOffLeavers();
    try {
        _arena->Run();
    } catch (const std::exception&) {
        OnFailure("A battle");
    }
}

void Server::Update() {
    _nextUpdate = Clock::Current().Monotonic() + UpdateInterval;
    SeeOffLeavers();
    Attempt([this] { Seasons::TurnIfDue(World); });
    for (const auto& service : _services)
        Attempt([&service] { service->Update(); });
}

void Server::SeeOffLeavers() {
    for (const int64_t playerId : _entry->TakeLeavers()) {
        for (const auto& service : _services)
            Attempt([&] { service->OnLeft(playerId); });
    }
}

void Server::Attempt(const std::function<void()>& work) {
    try {
        World.Transact(work);
    } catch (const std::exception&) {
        OnFailure("The servers' own work");
    }
}

void Server::OnFailure(std::string_view what) {
    ++_failures;
    ShareLogger::Instance().Error("{0} has failed: {1}", what, ErrorText());
}

// --- Commands ---

void Server::OnCommand(const std::shared_ptr<Session>& session, const Framework::ExternalCommandCmdHelper& command) {
    const auto fault = Faults.Take(command.SubsystemCategory, command.CommandCode);
    if (fault && fault->Kind == FaultKind::Drop) return session->Link()->Drop();
    session->OnReceived(command.SN);
    session->OnSpoken(command.SubsystemCategory);

    const auto category = static_cast<SubsystemCategory>(command.SubsystemCategory);
    const auto find = [&](const GameService& service) -> const Command* {
        const auto found = service.Commands().find(command.CommandCode);
        return service.Category == category && found != service.Commands().end() ? &found->second : nullptr;
    };
    const bool isLogin = session->Application == LoginApplication;
    const Command* known = isLogin ? find(*_login) : nullptr;
    for (auto service = _services.begin(); !isLogin && !known && service != _services.end(); ++service)
        known = find(**service);
    if (!known)
        return ShareLogger::Instance().Warn("Nobody answers command {0}/{1}.", command.SubsystemCategory,
                                            command.CommandCode);

    const Params content = command.CommandParams.value_or(Params());
    if (!fault) return Run(*known, category, *session, content);
    switch (fault->Kind) {
        case FaultKind::Refuse: Refuse(*known, category, *session, fault->Value, content); break;
        case FaultKind::Malformed:
            session->IsDistorting = true;
            Run(*known, category, *session, content);
            session->IsDistorting = false;
            break;
        case FaultKind::Delay:
            _delayed.Schedule([=, this] { Run(*known, category, *session, content); }, fault->Value);
            break;
        case FaultKind::Silent:
        case FaultKind::Drop: break;
    }
}

void Server::Run(const Command& command, SubsystemCategory category, Session& session, const Params& parameters) {
    if (session.HasEnded || session.IsOverrun()) return;
    SeeOffLeavers();  // the asker may be one of them, back already

    Answer answer;
    const auto handle = [&] {
        answer = command.Handle(Request(World, session, category, parameters));
        return answer.Ack == 0;
    };
    const auto confirm = [&] {
        if (!answer.IsDue || command.AnswerCode == Command::None) return;
        session.Send(category, command.AnswerCode,
                     answer.Payload ? *answer.Payload : command.Acks.Write(0, parameters));
    };
    try {
        if (command.NeedsPlayer && session.PlayerId == 0) {
            answer.Ack = command.Acks.NoPlayer;
        } else if (World.TryTransact(handle, confirm)) {
            return;
        }
    } catch (const Gameplay::Payload::DecodeError&) {
        answer.Ack = command.Acks.Unreadable;
    } catch (const std::exception&) {
        OnFailure(Format("A command of {0}", category));
        answer.Ack = command.Acks.Failed;
    }
    Refuse(command, category, session, answer.Ack, parameters);
}

}  // namespace Tavro::DevServer
