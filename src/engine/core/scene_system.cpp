/*
 * Queues requests to load and unload scenes and carries them out in the order they came. A request
 * hands back an operation to watch; BeginFrame fixes how many queued changes are due, and
 * RunChanges passes the front one to Prepare, which may build a load's objects over several calls,
 * and then to Run, which ends old scenes, enters the new one and raises the events. The kept scene
 * is put first in _scenes by the constructor and is never unloaded, so End has a scene left to
 * make active.
 */
#include <algorithm>
#include <optional>

#include "engine/content/background_loader.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "engine/core/life_cycle.h"
#include "engine/core/scene.h"
#include "engine/core/scene_reader.h"

namespace Tavro::Engine {

namespace {

constexpr std::string_view EmptyScene = "Empty";

/// How long a frame may work on scenes that are being built.
constexpr std::chrono::milliseconds BuildTime{8};

// Drops the folders and the last extension, so "Scenes/Cave.json" and "Cave" both give "Cave".
// Without a dot, rfind gives npos and substr takes the whole rest.
std::string SceneName(std::string_view path) {
    const auto slash = path.find_last_of("/\\");
    if (slash != std::string_view::npos) path.remove_prefix(slash + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

std::string ScenePath(const std::string& name) { return "Scenes/" + name; }

// Searches depth first, parents before children. An inactive object hides its whole subtree, so
// checking each object's own flag on the way down is enough.
SceneObject* FindActive(SceneObject& tree, std::string_view name) {
    if (!tree.IsActiveSelf()) return nullptr;
    if (tree.Name() == name) return &tree;
    for (const auto& child : tree.Children()) {
        if (SceneObject* found = FindActive(*child, name)) return found;
    }
    return nullptr;
}

}  // namespace

// The scene is set on the whole tree before the root joins the list; after the move only _roots
// owns it, hence the call through back().
void Scene::Adopt(std::unique_ptr<SceneObject> root) {
    root->SetSceneOfTree(this);
    _roots.push_back(std::move(root));
    _roots.back()->MarkMoved();
}

struct SceneSystem::Change {
    std::shared_ptr<SceneOperation> Operation;
    bool IsUnload = false;
    LoadMode Mode = LoadMode::Single;
    std::unique_ptr<TreeReader> Reader;
    std::optional<Ref<Scene>> Target{};  // what an unload ends; without it, the first of that name
    std::shared_ptr<ReadAhead> Ahead{};  // of a load
};

SceneSystem::SceneSystem() : _life(std::make_unique<LifeCycle>()) {
    _scenes.push_back(std::make_unique<Scene>("Kept"));
    _scenes.front()->_loaded = true;
    _active = _scenes.front().get();
}

SceneSystem::~SceneSystem() = default;

bool SceneSystem::CanLoad(std::string_view path) const {
    const std::string name = SceneName(path);
    return name == EmptyScene || Game::Current().Content.Exists(ScenePath(name) + ".json");
}

std::vector<std::string> SceneSystem::Names() const { return Game::Current().Content.List("Scenes", ".json"); }

std::shared_ptr<const SceneOperation> SceneSystem::Load(std::string_view path, LoadMode mode) {
    return LoadFrom({}, path, mode);
}

// The folder is put directly before "Scenes/", so it must bring its own separator: "extra/" gives
// "extra/Scenes/Cave.json".
std::shared_ptr<const SceneOperation> SceneSystem::LoadFrom(const std::string& folder, std::string_view path,
                                                            LoadMode mode) {
    auto operation = std::make_shared<SceneOperation>();
    operation->SceneName = SceneName(path);
    const std::string scene = ScenePath(operation->SceneName);
    if (CanLoad(path) || Game::Current().Content.Exists(folder + scene + ".json")) {
        _changes.push_back({operation, false, mode, nullptr, {}, BackgroundLoader::Current().Read(scene, folder)});
    } else {
        Console::Current().Error("There is no scene \"{0}\".", operation->SceneName);
        operation->Done = operation->Failed = true;
        // This is raised before the caller holds the operation, which is already done and failed
        // when it is returned.
        RaiseGuarded(OnFailed, operation->SceneName);
    }
    return operation;
}

std::shared_ptr<const SceneOperation> SceneSystem::Unload(std::string_view path) {
    auto operation = std::make_shared<SceneOperation>();
    operation->SceneName = SceneName(path);
    // A load still in the queue counts too: it runs before this unload, which looks up the scene
    // by name only when its turn comes.
    const bool isComing = std::any_of(_changes.begin(), _changes.end(), [&](const Change& change) {
        return !change.IsUnload && change.Operation->SceneName == operation->SceneName;
    });
    if (isComing || Find(operation->SceneName)) {
        _changes.push_back({operation, true, LoadMode::Additive, nullptr});
    } else {
        Console::Current().Warn("The scene \"{0}\" is not loaded.", operation->SceneName);
        operation->Progress = 1;
        // Unloading what isn't there counts as done, not as failed.
        operation->Done = true;
    }
    return operation;
}

std::shared_ptr<const SceneOperation> SceneSystem::Unload(Scene& scene) {
    auto operation = std::make_shared<SceneOperation>();
    operation->SceneName = scene.Name();
    _changes.push_back({operation, true, LoadMode::Additive, nullptr, &scene});
    return operation;
}

Scene* SceneSystem::Find(std::string_view path) const {
    const std::string name = SceneName(path);
    // Starts at 1 to pass over the kept scene, which therefore can't be found or unloaded by name.
    for (size_t i = 1; i < _scenes.size(); ++i) {
        if (_scenes[i]->_name == name) return _scenes[i].get();
    }
    return nullptr;
}

void SceneSystem::SetActive(Scene* scene) {
    if (!scene || scene == _active) return;
    Scene* old = std::exchange(_active, scene);
    RaiseGuarded(OnActiveChanged, old, scene);
}

// Changes queued after this call wait for the next one. With 3 in the queue, a handler of the
// first may add a fourth, but RunChanges stops after 3.
void SceneSystem::BeginFrame() { _dueChanges = _changes.size(); }

void SceneSystem::RunChanges() {
    const auto& clock = Foundation::Clock::Current();
    const auto end = clock.Monotonic() + BuildTime;
    for (; _dueChanges > 0; --_dueChanges) {
        // A load that isn't ready stays at the front and holds back everything behind it, which
        // keeps the order of requests. The time left shrinks with each change, as all share one
        // BuildTime.
        if (!Prepare(_changes.front(), end - clock.Monotonic())) return;
        // Taken out of the queue before it runs, because Run raises events whose handlers may
        // queue further changes.
        const Change change = std::move(_changes.front());
        _changes.erase(_changes.begin());
        Run(change);
    }
}

// Tells whether the change can run now. The reader is kept in the change, so a later call goes on
// where this one stopped instead of reading the file again.
bool SceneSystem::Prepare(Change& change, std::chrono::nanoseconds atMost) {
    if (change.IsUnload) return true;
    if (!change.Ahead->IsDone()) return false;
    const ReadAhead::Use use(*change.Ahead);
    SceneOperation& operation = *change.Operation;
    // Stays true if the guarded work fails, so that a failed load goes on to Run, which reports
    // it, and doesn't block the queue.
    bool ready = true;
    operation.Failed = !Guard([&] {
        const std::string file = change.Ahead->Resolve(ScenePath(operation.SceneName)) + ".json";
        if (!change.Reader) {
            auto description = Game::Current().Content.ReadJson(file);
            change.Reader =
                std::make_unique<TreeReader>(std::move(description).value_or(Foundation::Json::Array{}), file);
        }
        ready = change.Reader->Work(atMost);
        operation.Progress = change.Reader->Progress() * 0.99f;  // 1 once it has taken effect
    });
    return ready;
}

void SceneSystem::Run(const Change& change) {
    SceneOperation& operation = *change.Operation;
    Scene* old = _active;
    Scene* entered = nullptr;
    std::vector<std::unique_ptr<Scene>> ended;
    if (change.IsUnload) {
        // The scene may have gone since the request, so null is allowed here; the operation still
        // ends as done.
        Scene* scene = change.Target ? change.Target->Get() : Find(operation.SceneName);
        if (scene && scene != &Kept()) ended = End({scene});
    } else if (!operation.Failed) {
        if (change.Mode == LoadMode::Single) {
            std::vector<Scene*> all;
            // Leaves out the kept scene at index 0, whose objects outlive a Single load. A failed
            // load never gets here, so the old scenes stay.
            for (size_t i = 1; i < _scenes.size(); ++i)
                all.push_back(_scenes[i].get());
            ended = End(all);
        }
        // After a Single load's End only the kept scene is left and active, so Enter makes the new
        // scene the active one.
        entered = Enter(operation.SceneName, change.Reader->TakeRoots());
    }
    // A failed load keeps the progress it had reached. The operation is complete before any event,
    // so handlers already see it as done.
    operation.Progress = operation.Failed ? operation.Progress : 1;
    operation.Done = true;

    // The old active scene, if it ended, lives on until everybody has been told.
    for (const auto& scene : ended)
        RaiseGuarded(OnUnloaded, scene->Name());
    if (_active != old) RaiseGuarded(OnActiveChanged, old, _active);
    if (entered) RaiseGuarded(OnLoaded, *entered, change.Mode);
    if (operation.Failed) RaiseGuarded(OnFailed, operation.SceneName);
}

Scene* SceneSystem::Enter(std::string name, std::vector<std::unique_ptr<SceneObject>> roots) {
    _scenes.push_back(std::make_unique<Scene>(std::move(name)));
    Scene* scene = _scenes.back().get();
    // Only takes over from the kept scene; an additive load beside another active scene leaves
    // that one active.
    if (_active == &Kept()) _active = scene;
    std::vector<SceneObject*> trees;
    for (auto& root : roots) {
        trees.push_back(root.get());
        scene->Adopt(std::move(root));
    }
    // Activated only once every root is in the scene, and before _loaded is set. The plain
    // pointers were gathered because the roots have been moved away.
    _life->Activate(trees);
    scene->_loaded = true;
    return scene;
}

// Returns the ended scenes so that the caller decides how long they live. Each scene passed must
// be in _scenes, and only once, as the search result is used unchecked.
std::vector<std::unique_ptr<Scene>> SceneSystem::End(const std::vector<Scene*>& scenes) {
    std::vector<std::unique_ptr<Scene>> ended;
    // All are marked before the first object is destroyed, so whatever runs during destruction
    // finds every one of them already ending.
    for (Scene* scene : scenes)
        scene->_isEnding = true;
    for (Scene* scene : scenes) {
        // Relies on DestroyNow taking the root out of _roots. Reading the front anew each time
        // holds no iterator across the call.
        while (!scene->_roots.empty())
            scene->_roots.front()->DestroyNow();
    }
    for (Scene* scene : scenes) {
        const auto at =
            std::find_if(_scenes.begin(), _scenes.end(), [&](const auto& one) { return one.get() == scene; });
        ended.push_back(std::move(*at));
        _scenes.erase(at);
        if (_active == scene) _active = nullptr;
    }
    // The latest scene that remains takes over: with the kept scene, A, B and an active C, ending
    // C makes B active.
    if (!_active) _active = _scenes.back().get();
    return ended;
}

// Ends the newest scene first and the kept one last, without raising events. The kept scene loses
// its objects but stays in _scenes.
void SceneSystem::EndAll() {
    while (_scenes.size() > 1)
        End({_scenes.back().get()});
    Kept()._isEnding = true;
    while (!Kept()._roots.empty())
        Kept()._roots.front()->DestroyNow();
    _life->FreeEnded();
}

// A plain name is searched for at any depth; "Hud/Panel/Title" needs a root "Hud" and looks up
// "Panel/Title" from there. An inactive result is dropped and the search goes on with the next
// root.
SceneObject* SceneSystem::FindObject(std::string_view nameOrPath) const {
    const auto slash = nameOrPath.find('/');
    SceneObject* found = nullptr;
    ForEachRoot([&](SceneObject& root) {
        if (slash == std::string_view::npos) {
            found = FindActive(root, nameOrPath);
        } else if (root.IsActiveSelf() && root.Name() == nameOrPath.substr(0, slash)) {
            found = root.Find(nameOrPath.substr(slash + 1));
            if (found && !found->IsActive()) found = nullptr;
        }
        return found != nullptr;
    });
    return found;
}

// Visits the kept scene's roots first and stops when the visit returns true. The visit must not
// add or remove roots or scenes, because the loops run over the lists themselves.
void SceneSystem::ForEachRoot(const std::function<bool(SceneObject&)>& visit) const {
    for (const auto& scene : _scenes) {
        for (const auto& root : scene->_roots) {
            if (visit(*root)) return;
        }
    }
}

// Works at once, past the queue, and ends no other scene. An exception from the reader isn't
// caught as in Prepare; it reaches the caller before any scene is added.
Scene* SceneSystem::Build(std::string name, const Foundation::Json& description, const std::string& source) {
    TreeReader reader(description, source);
    reader.Work();
    Scene* old = _active;
    Scene* scene = Enter(std::move(name), reader.TakeRoots());
    if (_active != old) RaiseGuarded(OnActiveChanged, old, _active);
    RaiseGuarded(OnLoaded, *scene, LoadMode::Additive);
    return scene;
}

}  // namespace Tavro::Engine
