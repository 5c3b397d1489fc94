#pragma once

#include <memory>
#include <vector>

#include "engine/core/routine.h"
#include "foundation/event.h"

namespace Tavro::Framework {

class SceneSequenceMultiLoaderBase;

/// One stage of a scene change: a routine with a progress from 0 to 1.
class SceneSequenceFrame {
public:
    virtual ~SceneSequenceFrame() = default;

    Engine::Routine ProceedSequence();
    float Progress() const { return _progress; }
    void ResetProgress() { _progress = 0; }

protected:
    virtual Engine::Routine MainSceneSequence() = 0;

    float _progress = 0;
};

/// A stage that runs a list of routines in order. One that has run is used up, also when it stays in the list.
class SceneSequenceBasic : public SceneSequenceFrame {
public:
    void AddSceneSequenceHandlers(const Engine::Routine& handler);
    void RemoveSceneSequenceHandlers(const Engine::Routine& handler) { std::erase(_sceneSequenceHandlers, handler); }
    virtual void Clear() { _sceneSequenceHandlers.clear(); }

protected:
    Engine::Routine MainSceneSequence() override;

private:
    std::vector<Engine::Routine> _sceneSequenceHandlers;
};

/// Lets the loaders of the last change give back what they hold, then clears the old scenes' things away.
class SequenceOnRelease : public SceneSequenceBasic {
public:
    bool LoadEmptyScene = false;

private:
    Engine::Routine MainSceneSequence() override;
    Engine::Routine ClearSceneAssets();
};

class SequenceOnLoadStart : public SceneSequenceBasic {
public:
    Foundation::Event<> OnSequenceStartEvents;
    void Clear() override;

private:
    Engine::Routine MainSceneSequence() override;
};

class SequenceOnLoadEnd : public SceneSequenceBasic {
public:
    Foundation::Event<> OnSequenceEndEvents;
    void Clear() override;

private:
    Engine::Routine MainSceneSequence() override;
};

/// Runs a staged loader, if it has one.
class SequenceOnLoading : public SceneSequenceFrame {
public:
    std::shared_ptr<SceneSequenceMultiLoaderBase> Loader;

private:
    Engine::Routine MainSceneSequence() override;
};

}  // namespace Tavro::Framework
