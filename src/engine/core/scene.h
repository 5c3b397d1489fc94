#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/scene_object.h"
#include "foundation/json.h"

namespace Tavro::Engine {

class LifeCycle;

/// A loaded scene: a name and its root objects.
class Scene final : public Described {
public:
    explicit Scene(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return _roots; }
    bool IsLoaded() const { return _loaded; }
    bool IsEnding() const { return _isEnding; }

private:
    friend class SceneObject;
    friend class SceneSystem;

    /// Takes a tree that was made outside as a root, without running a hook.
    void Adopt(std::unique_ptr<SceneObject> root);

    std::string _name;
    std::vector<std::unique_ptr<SceneObject>> _roots;
    bool _loaded = false;
    bool _isEnding = false;
};

/// A running load or unload; also something a routine can wait for.
struct SceneOperation {
    std::string SceneName;
    float Progress = 0;  // 1 when done
    bool Done = false;
    bool Failed = false;  // there is no such scene, or it is broken
    bool IsDone() const { return Done; }
};

enum class LoadMode : uint8_t { Single, Additive };

/// The loaded scenes, and the hooks of all components in them. A load never takes effect in the frame that asks for it.
class SceneSystem {
public:
    SceneSystem();
    ~SceneSystem();

    /// Whether content has a scene of that name. A path is taken by its file name without the extension.
    bool CanLoad(std::string_view name) const;
    std::shared_ptr<const SceneOperation> Load(std::string_view name, LoadMode mode = LoadMode::Single);
    /// Takes the scene, and each thing that it names, from below that folder of the content where it stands there.
    std::shared_ptr<const SceneOperation> LoadFrom(const std::string& folder, std::string_view name, LoadMode mode);
    /// A scene that is not loaded is done at once, with a warning.
    std::shared_ptr<const SceneOperation> Unload(std::string_view name);
    /// That very scene, where others may have the same name.
    std::shared_ptr<const SceneOperation> Unload(Scene& scene);

    Scene* Find(std::string_view name) const;
    const std::vector<std::unique_ptr<Scene>>& Loaded() const { return _scenes; }
    /// Holds what is kept across scenes; never unloaded.
    Scene& Kept() const { return *_scenes.front(); }
    /// The names of all scenes of the content, in alphabetical order.
    std::vector<std::string> Names() const;
    /// New objects go into the active scene.
    Scene* Active() const { return _active; }
    void SetActive(Scene* scene);

    /// After the scene's hooks have run; after the last destroy hook of an unloaded one.
    Event<Scene&, LoadMode> OnLoaded;
    Event<const std::string&> OnUnloaded;
    /// The scene of that name was asked for and won't come.
    Event<const std::string&> OnFailed;
    Event<Scene*, Scene*> OnActiveChanged;  // old, new
    /// Before anything is destroyed at the end of the program.
    Event<> OnQuitting;

    /// First in all loaded scenes, in hierarchy order; class or interface.
    template <class T>
    T* FindFirst(bool includeInactive = false) const {
        T* found = nullptr;
        ForEachRoot([&](SceneObject& root) { return (found = root.GetInChildren<T>(includeInactive)) != nullptr; });
        return found;
    }
    template <class T>
    std::vector<T*> FindAll(bool includeInactive = false) const {
        std::vector<T*> found;
        ForEachRoot([&](SceneObject& root) {
            for (T* one : root.GetAllInChildren<T>(includeInactive))
                found.push_back(one);
            return false;
        });
        return found;
    }
    /// The first active object of that name, or at that path from a root.
    SceneObject* FindObject(std::string_view nameOrPath) const;

    /// Adds a scene from its description at once; for tests and tools. Throws a ContentError that names the source and
    /// the place in it.
    Scene* Build(std::string name, const Foundation::Json& description, const std::string& source);

    /// The hooks of everything in the scenes.
    LifeCycle& Life() { return *_life; }

private:
    friend class Game;

    /// A load or unload that was asked for.
    struct Change;

    void BeginFrame();  // what is asked for from now on waits for the next frame
    void RunChanges();
    bool Prepare(Change& change, std::chrono::nanoseconds atMost);  // true when it can take effect
    void Run(const Change& change);
    Scene* Enter(std::string name, std::vector<std::unique_ptr<SceneObject>> roots);
    std::vector<std::unique_ptr<Scene>> End(const std::vector<Scene*>& scenes);
    void EndAll();
    void ForEachRoot(const std::function<bool(SceneObject&)>& visit) const;  // until it answers true

    std::unique_ptr<LifeCycle> _life;
    std::vector<std::unique_ptr<Scene>> _scenes;
    Scene* _active = nullptr;
    std::vector<Change> _changes;
    size_t _dueChanges = 0;
};

}  // namespace Tavro::Engine
