#include "monkey.h"

#include <chrono>
#include <iostream>

#include "devserver/services/game_service.h"
#include "engine/canvas/control.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "engine/device/device.h"
#include "engine/input/event_system.h"
#include "engine/render/render_system.h"
#include "flow/machine/game_flow.h"
#include "tools/bundles/bundle_builder.h"

namespace Tavro {

using namespace Engine;
using Foundation::Format;
using Gameplay::Halvane::HVBattleAgent;
using Gameplay::Halvane::OwnPlayerId;

namespace {

/// Ways that chance rarely follows to their end. For a while it goes for the steps of one wherever it sees them.
constexpr std::string_view Interests[] = {
    " StoryEntry OpenChapter Section1 SwitchDeck Go ",
    " FreeMatchEntry PlayInAR PlaceHere Larger Match ",
    " MenuEntry MoreTab BackToLogin SwitchAccount Forget Guest Create ",
    " RoomsEntry OpenRooms RoomRow(Clone) AsObserver AsFighter RoomReady ",
    " TournamentEntry HostTournament Match KeyWindowOk ",
    " MenuEntry MoreTab OpenHelp OpenCredits ReportProblem ArLink ",
    " MenuDecks OpenDeckCardView AddDeck EditThis OpenFilter ",
};

std::string NameIn(const std::string& path) { return path.substr(path.rfind('/') + 1); }

bool SeemsToLeadOut(const std::string& path) {
    return std::ranges::any_of(std::array{"Back", "Close", "Cancel", "Quit", "Leave", "Continue", "Skip", "Enter"},
                               [&](const char* word) { return NameIn(path).find(word) != std::string::npos; });
}

/// Leaves only the wanted ones, if there are any.
template <class Target>
void Prefer(std::vector<Target>& targets, const auto& isWanted) {
    const auto wanted = [&](const Target& target) { return isWanted(target.Path); };
    if (std::ranges::any_of(targets, wanted)) std::erase_if(targets, std::not_fn(wanted));
}

}  // namespace

Monkey::Monkey(WholeGame& game, uint64_t seed, bool garbles, MonkeyMemory& memory)
    : _game(game),
      _random(seed),
      _garbles(garbles),
      _interest(AnyOf(Interests)),
      _memory(memory),
      _bob(std::in_place, game.Servers, "Bob"),
      _cat(std::in_place, game.Servers, "Cat") {}

void Monkey::Act() {
    static constexpr std::pair<int, void (Monkey::*)()> odds[] = {
        {6, &Monkey::TapAnywhere},    {2, &Monkey::TapTwoAtOnce}, {8, &Monkey::Drag},  {3, &Monkey::PressBack},
        {2, &Monkey::Type},           {1, &Monkey::Resize},       {1, &Monkey::Pause}, {8, &Monkey::TroubleServers},
        {8, &Monkey::LetFriendsMeet}, {1, &Monkey::StopServers}};  // of a hundred; the others are taps with an aim
    if (_random.Below(60) == 0) _interest = AnyOf(Interests);
    if (HVBattleAgent::Instance().IsBattleReady() && _random.Below(2) == 0) return PlayCards();
    int roll = _random.Below(100);
    const auto deed = std::ranges::find_if(odds, [&](const auto& odd) { return (roll -= odd.first) < 0; });
    if (deed != std::end(odds)) {
        (this->*deed->second)();
    } else {
        auto targets = Targets();
        if (_random.Below(2) == 0) {
            Prefer(targets,
                   [&](const std::string& path) { return _interest.find(" " + NameIn(path) + " ") != _interest.npos; });
        }
        TapTheLeastKnown(std::move(targets));
    }

    const SceneObject* selected = EventSystem::Current().Selected();
    if (selected && selected->Get<InputField>() && _random.Below(2) == 0) Type();
    // Often too soon for a screen to have opened or an answer to have come.
    Run(AnyOf(std::array{0.0, 0.0, 0.1, 0.4, 0.4, 1.0}));
}

bool Monkey::FindLobby() {
    constexpr double Patience = 900;  // seconds: enough for the tutorial and some battles on the way
    Note("looks for the lobby");
    _game.Servers.Servers().Faults.Clear();
    _taps.clear();
    for (const double end = _game.Clock.UnscaledTime() + Patience; _game.Clock.UnscaledTime() < end; Run(1)) {
        if (IsInOpenLobby()) return true;
        if (HVBattleAgent::Instance().IsBattleReady()) PlayCards();
        auto targets = Targets();
        if (_random.Below(4) > 0) Prefer(targets, &SeemsToLeadOut);
        TapTheLeastKnown(std::move(targets));
        const SceneObject* selected = EventSystem::Current().Selected();
        if (selected && selected->Get<InputField>()) Type();
    }
    return false;
}

std::string Monkey::Story() const {
    std::string story;
    for (const std::string& deed : _deeds)
        story += "  " + deed + "\n";
    story += "  state: " + _game.State() + "\n  scenes:";
    for (const auto& scene : _game.Game.Scenes.Loaded())
        story += " " + scene->Name();
    const auto hits = EventSystem::Current().Cast(Vec2(RenderSystem::Current().Size()) / 2.0f);
    return story + Format("\n  input is {0}; topmost in the middle: {1}\n",
                          EventSystem::Current().IsEnabled() ? "on" : "off",
                          hits.empty() ? "nothing" : hits.front().Object->Path());
}

std::vector<Monkey::Target> Monkey::Targets() const {
    std::vector<Target> targets;
    if (!EventSystem::Current().IsEnabled()) return targets;
    const Vec2 screen(RenderSystem::Current().Size());
    for (Component* component : _game.Game.Scenes.FindAll<Component>()) {
        if (!dynamic_cast<IClickHandler*>(component) || !component->IsEnabled()) continue;
        const SceneObject& object = component->Object();
        if (!object.Get<Rectangle>()) continue;
        // What lies behind a dialog is met beside it.
        for (const Vec2 at : {CanvasToScreen(object, object.Get<Rectangle>()->WorldCenter()), Vec2(3, screen.y / 2)}) {
            if (at.x < 0 || at.y < 0 || at.x > screen.x || at.y > screen.y) continue;
            const auto hits = EventSystem::Current().Cast(at);
            if (hits.empty() || !hits.front().Object->IsDescendantOf(&object)) continue;
            targets.push_back({object.Path(), at});
            break;
        }
    }
    return targets;
}

bool Monkey::IsInOpenLobby() const {
    return _game.State() == "Lobby" &&
           std::ranges::any_of(Targets(), [](const Target& target) { return target.Path.ends_with("/MenuShop"); });
}

Vec2 Monkey::Somewhere() {
    return Vec2(RenderSystem::Current().Size()) * Vec2{_random.NextFloat(), _random.NextFloat()};
}

// --- Deeds ---

// The least known of a few, so that it gets about and yet comes back.
void Monkey::TapTheLeastKnown(std::vector<Target> targets) {
    if (targets.empty()) return TapAnywhere();
    _random.Shuffle(targets);
    targets.resize(std::min<size_t>(targets.size(), 3));
    const Target target = std::ranges::min(targets, {}, [&](const Target& other) { return _taps[other.Path]; });
    ++_taps[target.Path];
    _memory.TappedPaths.insert(target.Path);
    const int times = _random.Below(4) == 0 ? _random.Range(2, 4) : 1;
    Note(Format("taps {0}{1}", target.Path, times > 1 ? Format(" {0} times in haste", times) : ""));
    for (int i = 0; i < times; ++i)
        _game.Tap(target.At);
}

void Monkey::TapAnywhere() {
    const Vec2 at = Somewhere();
    Note(Format("taps {0:0}, {1:0}", at.x, at.y));
    _game.Tap(at);
}

void Monkey::TapTwoAtOnce() {
    const auto targets = Targets();
    if (targets.empty()) return;
    const Target &one = AnyOf(targets), &other = AnyOf(targets);
    Note("taps " + one.Path + " together with " + other.Path);
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        Input::Current().FeedTouch(2, phase, other.At);
        _game.Touch(phase, one.At);
    }
}

void Monkey::Drag() {
    const Vec2 from = Somewhere(), to = Somewhere();
    Note(Format("drags from {0:0}, {1:0} to {2:0}, {3:0}", from.x, from.y, to.x, to.y));
    _game.Press(from);
    _game.Run(AnyOf(std::array{0.0, 0.0, 0.7}));  // some things are picked up by holding them
    for (const float part : {0.3f, 0.7f, 1.0f})
        _game.MoveTo(glm::mix(from, to, part));
    _game.Touch(_random.Below(8) == 0 ? TouchPhase::Cancelled : TouchPhase::Ended, to);
}

void Monkey::PressBack() {
    Note("presses the back key");
    _game.Press(Key::Escape);
}

void Monkey::Type() {
    const std::string texts[] = {Format("Ape{0}", _random.Below(1000)),
                                 Format("Ape{0}", _random.Below(1000)),
                                 "ape@example.org",
                                 "1000000001",
                                 "-1",
                                 " ",
                                 "猿の名前",
                                 "<size=900><b>{0}",
                                 "../../'\"%s;",
                                 "\xC3\x28\xF0\x9F",
                                 std::string(3000, 'W')};
    const std::string& text = AnyOf(texts);
    Note("types " + text.substr(0, 20));
    if (_random.Below(2) == 0) {
        Input::Current().FeedKey(Key::LeftControl, true);
        _game.Press(Key::A);
        Input::Current().FeedKey(Key::LeftControl, false);
    }
    _game.Type(text);
    if (_random.Below(3) == 0) _game.Press(Key::Return);
}

void Monkey::Resize() {
    constexpr glm::ivec2 sizes[] = {{720, 1280}, {720, 1600}, {960, 1280}, {300, 700}, {1080, 1920}};
    const glm::ivec2 size = AnyOf(sizes);
    Note(Format("resizes to {0} × {1}", size.x, size.y));
    RenderSystem::Current().SetBackend(std::make_unique<NullBackend>(size));
    _game.Frame();
}

// The servers go on without the client.
void Monkey::Pause() {
    const int seconds = AnyOf(std::array{1, 1, 5, 40, 200});
    Note(Format("pauses for {0} s", seconds));
    RaiseGuarded(Device::Current().OnPause, true);
    for (int step = 0; step < 10 * seconds; ++step) {
        _game.Clock.AdvanceSeconds(0.1);
        _game.Servers.Service();
    }
    RaiseGuarded(Device::Current().OnPause, false);
    _game.Frame();
}

void Monkey::TroubleServers() {
    using DevServer::FaultKind;
    // Also while the player waits in a room or for an opponent, and asks for nothing.
    if (_random.Below(8) == 0) {
        const auto session = _game.Servers.Servers().World.Clients.SessionOf(OwnPlayerId());
        if (!session || !session->Link()) return;
        Note("cuts the link");
        return session->Link()->Drop();
    }
    auto& servers = _game.Servers.Servers();
    if (_random.Below(10) == 0) {
        const DevServer::Fault fault{AnyOf(std::array{"config", "account", "bundles"}), FaultKind::Refuse, 500};
        Note(Format("orders {0}=Refuse:500", fault.Target));
        return servers.Faults.Add(fault);
    }
    const auto& service = *AnyOf(servers.Services());
    if (service.Commands().empty()) return;
    const auto& [code, command] =
        *std::next(service.Commands().begin(), _random.Below(static_cast<int32_t>(service.Commands().size())));
    std::vector kinds{FaultKind::Delay, FaultKind::Drop};
    if (command.Acks.Write) kinds.insert(kinds.end(), 2, FaultKind::Refuse);
    if (_garbles) kinds.insert(kinds.end(), {FaultKind::Silent, FaultKind::Malformed, FaultKind::Malformed});
    const FaultKind kind = AnyOf(kinds);
    const DevServer::Fault fault{Format("{0}/{1}", static_cast<int>(service.Category), code), kind,
                                 kind == FaultKind::Delay ? _random.Range(200, 8000) : _random.Range(1, 6)};
    Note(Format("orders {0}={1}:{2}", fault.Target, Foundation::EnumName(kind), fault.Value));
    servers.Faults.Add(fault);
}

// With a notice or without a word, for a moment or for longer than a client waits.
void Monkey::StopServers() {
    const double seconds = AnyOf(std::array{0.0, 0.5, 1.5, 10.0, 60.0});
    const bool isAnnounced = _random.Below(3) == 0;
    Note(Format("{0} the servers for {1} s", isAnnounced ? "closes" : "stops", seconds));
    if (isAnnounced) _game.Servers.Servers().Close("Back soon");
    _game.Run(isAnnounced ? seconds : 0);
    _game.Servers.Stop();
    _game.Run(isAnnounced ? 0 : seconds);
    _game.Servers.Configure("MaintainMsg", "");
    _game.Servers.Start();
    _bob.emplace(_game.Servers, "Bob");
    _cat.emplace(_game.Servers, "Cat");
}

void Monkey::PublishPatch() {
    const char* content =
        AnyOf(std::array{"sprites/characters/*.png", "sprites/goods/*.png", "Scenes/UI_Lobby_*.vexo"});
    Note(Format("publishes a patch with {0}", content));
    const Foundation::Json::Object bundle{{"groups", Foundation::Json::Array{"Base"}},
                                          {"content", Foundation::Json::Array{content}}};
    Tools::BuildBundles(
        Foundation::Json::Object{{"version", 1}, {"bundles", Foundation::Json::Object{{"news", bundle}}}},
        BinaryDir() / "content", _game.Servers.Servers().Settings.Bundles);
}

// There is a room to join, and now and then a battle to fight in or to watch.
void Monkey::LetFriendsMeet() {
    using namespace Gameplay::Halvane;
    // A patch takes away the tables, which the servers share with this client: no battle may run then.
    const Animator* flow = GameFlow::Controller();
    if (_game.LoadsBundles && (!flow || !flow->GetBool(GameFlow::IsPatched))) return;
    Note("lets friends meet");
    if (_bob->Ask(HVPvpRoomReqStartMatchInfoData{}) == 0) return;
    _bob->Ask(HVPvpRoomReqCreateInfoData{.RoomName = "Bob's"});
    _bob->Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    if (_random.Below(2) == 0) return;
    try {
        _cat->Ask(HVPvpRoomReqGetListInfoData{});
        const auto rooms = _cat->Last<HVPvpRoomEventGetListInfoData>(Gameplay::SubsystemCategory::PvpRoomSystem,
                                                                     HVPvpRoomProxyCommand::EventGetList);
        if (!rooms.RoomList || rooms.RoomList->RoomList.empty()) return;
        _cat->Ask(HVPvpRoomReqJoinInfoData{.CustomKey = rooms.RoomList->RoomList.front().RoomKey});
        _cat->Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    } catch (const std::runtime_error&) {  // the list was refused or garbled
    }
}

void Monkey::PlayCards() {
    Note("plays cards");
    Finger finger;
    const double end = _game.Clock.UnscaledTime() + 5;
    while (_game.Clock.UnscaledTime() < end || Input::Current().IsPointerDown()) {
        finger.Step();
        _game.Frame();
    }
}

void Monkey::Note(std::string deed) {
    _deeds.push_back(Format("{0:0.0} s, {1}: {2}", _game.Clock.UnscaledTime(), _game.State(), deed));
    if (std::getenv("TAVRO_MONKEY_TALKS")) std::cerr << _deeds.back() << "\n";
}

void Monkey::Run(double seconds) {
    _game.Run(seconds);
    for (const auto& scene : _game.Game.Scenes.Loaded())
        _memory.Scenes.insert(scene->Name());
    if (!_game.Game.QuitAsked()) return;
    Note("starts the game again");
    _game.Restart();
    _game.Frame();
}

int PlayRounds(int count, char** arguments, void (*play)(uint64_t seed, MonkeyMemory& memory)) {
    std::map<std::string, uint64_t> options{{"--seconds", 60}, {"--seed", 1}, {"--rounds", 1'000'000}};
    for (int i = 1; i < count; i += 2) {
        if (!options.contains(arguments[i]) || i + 1 == count) {
            std::cerr << arguments[0] << " [--seconds N] [--seed N] [--rounds N]\n";
            return 2;
        }
        options[arguments[i]] = std::stoull(arguments[i + 1]);
    }
    testing::InitGoogleTest();
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(options["--seconds"]);
    MonkeyMemory memory;
    uint64_t round = 0;
    for (; round < options["--rounds"] && std::chrono::steady_clock::now() < end; ++round)
        play(options["--seed"] + round, memory);
    std::cout << round << " rounds; " << memory.TappedPaths.size() << " things were tapped in these scenes:";
    for (const std::string& scene : memory.Scenes)
        std::cout << " " << scene;
    std::cout << std::endl;
    return testing::UnitTest::GetInstance()->Failed() ? 1 : 0;
}

}  // namespace Tavro
