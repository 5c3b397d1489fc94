/*
 * Drives the real client from a test, with its servers in the same process and on a manual clock.
 * Start prepares the content and frame hooks of the current Game and then hands over to StartGame;
 * after that the client advances as the waits and taps call Frame. The RunUntil methods and the
 * taps on names or texts rest on Wait, which steps frames until a condition holds or its game time
 * is up, and reports a failure at the Place handed down from the test. EndClient replaces the Game
 * but keeps the servers, the clock, the data folder and the log entries, so that Start can follow
 * again.
 */
#include "support/game/whole_game.h"

#include <thread>

#include "app/start_game.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text.h"
#include "engine/device/device.h"
#include "engine/device/http.h"
#include "engine/input/event_system.h"
#include "engine/text/localisation.h"
#include "flow/machine/game_flow.h"
#include "flow/scenes/multi_scene_manager.h"
#include "foundation/message_manager.h"
#include "foundation/messenger.h"
#include "framework/data_depository_center.h"
#include "screens/lobby/entry_checks.h"
#include "services/login/login_records.h"
#include "tables/all_tables.h"
#include "tables/battle_data.h"
#include "ui/dialog/ui_popup_confirm.h"
#include "ui/loading/ui_loading_screen.h"

namespace Tavro {

using namespace Engine;
using Foundation::Format;
using Gameplay::Halvane::GameFlow;

namespace {

// Null counts as not visible, so a failed search can be passed straight in. IsActive is asked of
// the object alone, while the climb looks at the fade of the object and its ancestors. Only an
// alpha of exactly 0 hides: at 0.01 the object still counts as visible.
bool IsVisible(const SceneObject* object) {
    if (!object || !object->IsActive()) return false;
    for (; object; object = object->Parent()) {
        if (const auto* group = object->Get<CanvasGroup>(); group && group->Alpha() == 0) return false;
    }
    return true;
}

/// What a finger meets there, unless that is the object itself or something on its way to the object's control.
const SceneObject* CoverOf(const SceneObject& object, const Vec2& screen) {
    // Only the first hit matters. A label inside a button or a panel around it is no cover, but a
    // separate panel in front is. With no hit at all the answer is null as well.
    const auto hits = EventSystem::Current().Cast(screen);
    const SceneObject* met = hits.empty() ? nullptr : hits.front().Object.Get();
    return met && !met->IsDescendantOf(&object) && !object.IsDescendantOf(met) ? met : nullptr;
}

Framework::LocalServers ServersLeftIn(const std::filesystem::path& data) {
    Foundation::SetPersistentDataPath(data);
    return Framework::LocalServers::Load().value();
}

/// What belongs to the process, and would be new with a new one.
void ForgetProcessState() {
    // These are statics, which RenewGame doesn't reach; what one client left in them would still
    // be there for the next one in this process.
    Gameplay::Core::DataDepositorySystem::DataDepositoryCenter::ClearData();
    Gameplay::MessageSystem::MessageManager::Cleanup();
    Foundation::Utilities::MessageManager::Cleanup();
    Framework::DebugLogger::SetOutputToConsole(true);
    Framework::DebugLogger::SetLevel(Foundation::LogLevel::Debug);
}

}  // namespace

WholeGame::WholeGame(DevServer::ServerSettings servers) : Servers(std::move(servers)) {}

// The base constructor has already pointed the persistent data at its temporary folder.
// ServersLeftIn points it at the given folder instead, before Servers is built from what it loads
// there.
WholeGame::WholeGame(const std::filesystem::path& data) : Servers(ServersLeftIn(data)) {}

WholeGame::~WholeGame() {
    // Ending the client comes first, so that errors logged while it shuts down are among the
    // entries checked below. Entries of type Exception are left to the base class's destructor,
    // which runs after this one.
    EndClient();
    for (const ConsoleEntry& entry : Entries) {
        if (entry.Type == ConsoleEntryType::Error) ADD_FAILURE() << "In the log: " << entry.Text;
    }
    // Start cleared the tables, which are shared by the whole process, so they are filled again
    // here.
    if (ReadsOwnTables) Gameplay::AttributeData::LoadGameData(BinaryDir() / "content/tables");  // for the next test
}

void WholeGame::Start(const std::string& scene) {
    // RenewGame puts in a new Game, so the hooks and the provided content have to be set again at
    // every start.
    Game.During(FrameStep::Input).Add(this, &WholeGame::Serve);
    if (!ShowsTitle) {
        Game.Content.Provide("Scenes/Logo.json", R"([{"LogoPlayer": {}}])");
        Game.Content.Provide("Scenes/UI_PatchChecking.json", "[]");
        Game.During(FrameStep::Update).Add(this, &WholeGame::PassTitle);
    }
    // The tables may still be filled from the servers or an earlier test; emptied, they hold only
    // what is loaded from here on.
    if (ReadsOwnTables) {
        for (const auto& table : Gameplay::AttributeData::AllTables())
            table.Clear();
    }
    Game.Content.AddRoot(BinaryDir() / "content");
    DeviceProfile profile = Device::Current().Profile();
    profile.SystemLanguage = "English";  // whatever this machine speaks
    Device::Current().SetProfile(profile);
    Localisation::Current().SetLanguage("English");
    if (!ShowsTutorial)
        Game.Content.Provide("tutorial/steps.json", R"({"UITutorialStart": {}, "UITutorialEnter": {}})");
    // This has to follow AddRoot, because the flow's configuration is read from the content and
    // provided again with one value changed, which keeps its other settings.
    if (LoadsBundles) {
        auto flow = *Game.Content.ReadJson("Core/Config/GameFlowConfig.json");
        flow.Set("SkipAssetBundle", false);
        Game.Content.Provide("Core/Config/GameFlowConfig.json", flow.Dump());
        Game.Content.Provide("Framework/Config/LoadConfig.json", R"({"LoadSequence": ["AssetBundle", "Resources"]})");
    }
    // Called once the content root and the settings above are in place, so a test can read the
    // content and build on it, but before StartGame runs any of the client.
    if (BeforeStart) BeforeStart();
    StartGame(Game, {.Servers = Servers.Access(), .Scene = scene});
}

// Allows up to two waits of Patience, one to reach the state and one to settle in it, so up to
// about 40 s of game time.
bool WholeGame::StartIn(std::string_view state, Place place) {
    Start();
    return RunUntilSettled(state, Patience, place);
}

bool WholeGame::StartAs(const std::string& playerName, Place place) {
    return StartWith(Servers.SignInOrAdd(playerName), place);
}

void WholeGame::SaveSignIn(const DevServer::SignIn& saved) {
    // Not used by name: it is kept for its lifetime, which spans both saves.
    const GameModel::LoginSystem::SettingsStoreHelper store;
    GameModel::LoginSystem::AccountInfo().SaveRecord(saved.Account, saved.Token);
    GameModel::LoginSystem::PlayerInfo().SaveMemberId(saved.MemberId);
}

bool WholeGame::StartWith(const DevServer::SignIn& saved, Place place) {
    // Saved before the start, so that the client finds the account when it comes to the login.
    SaveSignIn(saved);
    if (!StartIn("Login", place)) return false;
    Gameplay::Halvane::UIAnnounceChecker::MarkShownToday();  // or they would cover the lobby
    return Tap("Enter", place) &&
           RunUntil([this] { return State() != "Login" && State() != "PlayerCreate"; }, Patience, place);
}

bool WholeGame::StartAtScene(const std::string& scene, Place place) {
    Start(scene);
    return RunUntilSettled("DeveloperScene", Patience, place);
}

void WholeGame::Restart(const std::string& scene) {
    EndClient();
    Start(scene);
}

void WholeGame::EndClient() {
    // Both events are raised while the old Game still exists, so its handlers can save and send.
    // RenewGame then destroys it, and only after that are the servers serviced and the statics
    // cleared.
    RaiseGuarded(Device::Current().OnPause, true);
    RaiseGuarded(Device::Current().OnQuit);
    RenewGame();
    Servers.Service();  // they hear the client's last words
    ForgetProcessState();
    // The clock outlives the Game, so a time scale set by the old client would carry over to the
    // next.
    Clock.SetTimeScale(1);
}

// Datagrams on this machine arrive within the call that sends them, but HTTP runs on threads, in real time: while a
// request is under way, game time passes no faster than that.
void WholeGame::Serve() {
    // With the default step of 1/64 s, a frame waits at most about 15.6 ms of real time. With no
    // request under way it doesn't wait at all, and frames run as fast as the machine allows.
    const auto frameEnd = std::chrono::steady_clock::now() + std::chrono::duration<double>(FrameTime);
    Servers.Service();
    while (Game.System<Http>().IsBusy() && std::chrono::steady_clock::now() < frameEnd) {
        std::this_thread::sleep_for(std::chrono::microseconds(200));
        // The servers are serviced inside the loop too, so that they can go on working while the
        // request is under way.
        Servers.Service();
    }
}

void WholeGame::PassTitle() {
    Animator* flow = GameFlow::Controller();
    // Checked at every update instead of once, since the flow may not exist yet at the first ones
    // and can come back to this state later.
    if (flow && flow->CurrentState().IsName("Start")) flow->SetBool(GameFlow::IsPatchCheckingAnimFinish, true);
}

std::string WholeGame::State() const {
    const Animator* flow = GameFlow::Controller();
    if (!flow) return {};
    const auto machine = Game.Content.ReadJson("Flow/GameFlow.json").value();
    // The current state is only compared with names here, so each name in the flow's file is tried
    // in turn. The result is empty before the flow exists or when no name matches.
    for (const auto& [name, state] : machine["states"].Members()) {
        if (flow->CurrentState().IsName(name)) return name;
    }
    return {};
}

bool WholeGame::Wait(const std::function<bool()>& condition, double seconds,
                     const std::function<std::string()>& missing, Place place) {
    // Unscaled time, so that a client that slows or stops its own time can't hold up the deadline.
    // At 1/64 s a frame, 20 s are 1280 frames.
    const double end = Clock.UnscaledTime() + seconds;
    // The condition is tested before the time, so one that already holds costs no frame, and the
    // last frame's result still counts.
    while (!condition()) {
        if (Clock.UnscaledTime() < end) {
            Frame();
            continue;
        }
        std::string scenes, texts;
        for (const auto& scene : Game.Scenes.Loaded())
            scenes += " " + scene->Name();
        for (const Text* text : Game.Scenes.FindAll<Text>()) {
            if (IsVisible(&text->Object()) && !text->Content().empty()) texts += " \"" + text->Content() + "\"";
        }
        // This doesn't stop the test, so a caller that can't go on has to act on the false. The
        // description is made only now and tells how things stand at the end of the wait.
        ADD_FAILURE_AT(place.file_name(), static_cast<int>(place.line())) << Format(
            "After {0} s {1}.\n  state: {2}\n  scenes:{3}\n  texts:{4}", seconds, missing(), State(), scenes, texts);
        return false;
    }
    return true;
}

bool WholeGame::RunUntil(const std::function<bool()>& condition, double seconds, Place place) {
    const auto missing = [] { return "the condition doesn't hold"; };
    return Wait(condition, seconds, missing, place);
}

bool WholeGame::RunUntilState(std::string_view state, double seconds, Place place) {
    // There is no controller until the flow has been set up, and the wait may begin before that.
    const auto isThere = [&] { return GameFlow::Controller() && GameFlow::Controller()->CurrentState().IsName(state); };
    const auto missing = [&] { return Format("the flow is not in {0}", state); };
    return Wait(isThere, seconds, missing, place);
}

bool WholeGame::RunUntilSettled(std::string_view state, double seconds, Place place) {
    const auto isSettled = [&] {
        // The controller needs no null check here, as RunUntilState has already seen it by the
        // time this is called.
        return GameFlow::Controller()->CurrentState().IsName(state) &&
               Framework::MultiSceneManager::Instance()->CurrentSceneState == Framework::SceneState::Ready &&
               !ShowsLoadingScreen();
    };
    const auto missing = [&] { return Format("the flow has not settled in {0}", state); };
    if (!RunUntilState(state, seconds, place)) return false;
    // Between the state's entry and its loading screen, which is there two frames later, all is quiet too.
    int quietFrames = 0;
    // Four quiet looks in a row are needed, and a busy one starts the count again: quiet, quiet,
    // busy and four quiet give 1, 2, 0, 1, 2, 3, 4. The first look comes before any frame, so at
    // least three frames pass, enough for the loading screen to turn up.
    return Wait([&] { return (quietFrames = isSettled() ? quietFrames + 1 : 0) > 3; }, seconds, missing, place);
}

bool WholeGame::RunUntilShown(std::string_view nameOrPath, double seconds, Place place) {
    const auto missing = [&] { return Format("{0} is not shown: {1}", nameOrPath, WhereIs(nameOrPath)); };
    return Wait([&] { return IsShown(nameOrPath); }, seconds, missing, place);
}

bool WholeGame::RunUntilGone(std::string_view nameOrPath, double seconds, Place place) {
    const auto missing = [&] { return Format("{0} is still shown: {1}", nameOrPath, WhereIs(nameOrPath)); };
    // An object that was never there counts as gone, so this can succeed at once; wait until it is
    // shown first if that matters.
    return Wait([&] { return !IsShown(nameOrPath); }, seconds, missing, place);
}

bool WholeGame::RunUntilText(std::string_view textOrTerm, double seconds, Place place) {
    const auto missing = [&] { return Format("no text says \"{0}\"", textOrTerm); };
    return Wait([&] { return ShowsText(textOrTerm); }, seconds, missing, place);
}

bool WholeGame::IsShown(std::string_view nameOrPath) const { return IsVisible(Find(nameOrPath)); }

bool WholeGame::ShowsLoadingScreen() const {
    // Its mere presence counts, even when it is faded out.
    return Game.Scenes.FindFirst<Gameplay::Core::UI::UILoadingScreen>() != nullptr;
}

bool WholeGame::ShowsText(std::string_view textOrTerm) const { return FindText(textOrTerm) != nullptr; }

// A text that says just this is better than one that contains it, and of two the later stands above.
SceneObject* WholeGame::FindText(std::string_view textOrTerm) const {
    // Null means that the argument is no term, and it is then searched for as it stands.
    const std::string* translation = Localisation::Current().Find(textOrTerm);
    const std::string_view wanted = translation ? *translation : textOrTerm;
    SceneObject *equal = nullptr, *containing = nullptr;
    for (const Text* text : Game.Scenes.FindAll<Text>()) {
        // The loop doesn't stop at a match, so later texts replace earlier ones of the same rank.
        // For "OK" among "OK", "OK, go" and "OK", the last one wins.
        if (text->Content().find(wanted) != std::string::npos && IsVisible(&text->Object()))
            (text->Content() == wanted ? equal : containing) = &text->Object();
    }
    return equal ? equal : containing;
}

std::string WholeGame::TextOf(std::string_view nameOrPath, Place place) const {
    // Looks at the present frame only, without waiting, and doesn't ask whether the object is
    // visible.
    const SceneObject* object = Find(nameOrPath);
    if (const Text* text = object ? object->GetInChildren<Text>() : nullptr) return text->Content();
    ADD_FAILURE_AT(place.file_name(), static_cast<int>(place.line()))
        << "No text stands there: " << WhereIs(nameOrPath);
    return {};
}

bool WholeGame::Tap(std::string_view nameOrPath, Place place) {
    const auto where = [&] { return WhereIs(nameOrPath); };
    // The search is handed over as a function and repeated at each look, so the object may appear
    // or be replaced during the wait.
    return TapFound([&] { return Find(nameOrPath); }, where, place);
}

bool WholeGame::TapText(std::string_view textOrTerm, Place place) {
    const auto findControl = [&] {
        SceneObject* text = FindText(textOrTerm);
        // A label usually lies inside its button, so the nearest control above it is what gets
        // tapped. Without one the text itself is the target, and without a text the null keeps
        // TapFound waiting.
        const Control* control = text ? text->GetInParents<Control>() : nullptr;
        return control ? &control->Object() : text;
    };
    const auto text = [&] { return Format("the text \"{0}\"", textOrTerm); };
    return TapFound(findControl, text, place);
}

bool WholeGame::Confirm(Place place) { return Answer(/*side=*/1, place); }

bool WholeGame::Cancel(Place place) { return Answer(/*side=*/-1, place); }

bool WholeGame::Answer(float side, Place place) {
    // Kept outside the search, so that the last line can wait for the very dialog that was tapped;
    // another that opens after it doesn't prolong the wait.
    Ref<Component> dialog;
    const auto findButton = [&]() -> SceneObject* {
        dialog = Game.Scenes.FindFirst<Gameplay::Core::UI::UIPopupConfirm>();
        const auto buttons = dialog ? dialog->Object().GetAllInChildren<Button>() : std::vector<Button*>();
        // The outermost of the lowest row.
        const auto found = std::ranges::min_element(buttons, {}, [&](const Button* button) {
            const Vec3 centre = Rectangle::Of(button->Object()).WorldCenter();
            // Height weighs ten times as much as the sideways position, and the smallest value
            // wins. With buttons at (300, 200) and (500, 200), side 1 gives 1700 and 1500 and
            // picks the right one; side -1 gives 2300 and 2500 and picks the left one. A single
            // button is found from either side.
            return 10 * centre.y - side * centre.x;
        });
        return found == buttons.end() ? nullptr : &(*found)->Object();
    };
    const auto missing = [] { return "the dialog is still there"; };
    const auto button = [] { return "the dialog's button"; };
    return TapFound(findButton, button, place) && Wait([&] { return !dialog; }, Patience, missing, place);
}

bool WholeGame::TapFound(const std::function<SceneObject*()>& find, const std::function<std::string()>& what,
                         Place place) {
    Vec2 at(-1);
    std::string obstacle;
    const auto isReachable = [&] {
        const SceneObject* object = find();
        // Rewritten at each look, so that a failure names what stood in the way at the last one.
        obstacle = "it is not shown";
        if (!IsVisible(object) || !object->Get<Rectangle>()) return false;
        // Stores the new position and yields that of the look before. An object that slides 5
        // pixels a frame is refused until it moves less than 2.
        const Vec2 before = std::exchange(at, CanvasToScreen(*object, object->Get<Rectangle>()->WorldCenter()));
        const SceneObject* cover = CoverOf(*object, at);
        obstacle = cover ? cover->Path() + " covers it" : "it keeps moving, or input is off";
        const auto& events = EventSystem::Current();
        return !cover && glm::distance(before, at) < 2 && events.IsEnabled() && !events.IsSecondTap(at);
    };
    const auto missing = [&] { return Format("it can't be tapped: {0}; {1}", what(), obstacle); };
    // The second look is in a later frame than the first.
    isReachable();
    // Without this frame, Wait would look again at once, find no movement, and accept an object
    // that is still sliding.
    Frame();
    if (!Wait(isReachable, Patience, missing, place)) return false;
    Tap(at);
    return true;
}

int WholeGame::TakeErrors(std::string_view text) {
    // Both kinds have to go: the destructor here fails the test for the first and the base class's
    // for the second. An empty text matches every entry.
    return Take(ConsoleEntryType::Error, text) + Take(ConsoleEntryType::Exception, text);
}

}  // namespace Tavro
