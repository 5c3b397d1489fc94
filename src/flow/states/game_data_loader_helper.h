#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/animation/state_behaviour.h"
#include "engine/core/routine.h"
#include "engine/core/type_registry.h"
#include "flow/scenes/scene_loaders.h"

namespace Tavro::Gameplay::Core {

/// A loader step: one piece of what a state of the flow loads while it changes scenes. It overrides the phases that it
/// needs. Pre-load and post-load run before and after the state's scenes load, time-sliced: NextFrame() may go on in
/// the same frame there, so wait with Until(). The release phases run when the next scene change begins, while the
/// state's scenes are still open, also when the step's own loading was cut short. An error that leaves a phase is
/// shown to the player, and the flow starts over.
class GameDataLoaderHelper : public Engine::StateBehaviour {
public:
    virtual void PreReleaseDelegate() {}
    virtual Engine::Routine OnReleaseHandler() { co_return; }
    virtual void PostReleaseDelegate() {}
    virtual Engine::Routine PreloadHandler() { co_return; }
    virtual Engine::Routine PostloadHandler() { co_return; }

    /// Cuts the pass: the steps after this one don't run in it.
    void SetSkipOtherHelpersOnce() { _skipOtherHelpersOnce = true; }
    /// Whether the pass is cut; it is so once.
    bool SkipOtherHelpersOnce() { return std::exchange(_skipOtherHelpersOnce, false); }

private:
    bool _skipOtherHelpersOnce = false;
};

/// The steps of a state, in their order. In the flow's file: [{"AttributeDataSelector": {"ParserNames": []}}, ...]
using GameDataLoaderHelpers = std::vector<std::shared_ptr<GameDataLoaderHelper>>;

/// Runs each phase of a scene change as one pass over the steps.
class GameDataLoader : public Framework::MultiSceneLoader {
public:
    explicit GameDataLoader(GameDataLoaderHelpers helpers);

protected:
    void PreReleaseDelegate() override { Pass(&GameDataLoaderHelper::PreReleaseDelegate); }
    Engine::Routine OnReleaseHandler() override { return Pass(&GameDataLoaderHelper::OnReleaseHandler, nullptr); }
    void PostReleaseDelegate() override { Pass(&GameDataLoaderHelper::PostReleaseDelegate); }
    Engine::Routine PreloadHandler() override { return Pass(&GameDataLoaderHelper::PreloadHandler, &PreloadProgress); }
    Engine::Routine PostloadHandler() override {
        return Pass(&GameDataLoaderHelper::PostloadHandler, &PostloadProgress);
    }

private:
    void Pass(void (GameDataLoaderHelper::*phase)());
    Engine::Routine Pass(Engine::Routine (GameDataLoaderHelper::*phase)(), float* progress);

    GameDataLoaderHelpers _gameDataLoaderHelpers;
};

/// Ends its state when the pre-load pass reaches it, while the scene change goes on.
class GameFlowFinishPreloadHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PreloadHandler() override;

    static void Describe(Engine::Type<GameFlowFinishPreloadHelper>&) {}
};

/// Ends its state when everything before it has loaded.
class GameFlowFinishPostloadHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<GameFlowFinishPostloadHelper>&) {}
};

}  // namespace Tavro::Gameplay::Core

namespace Tavro::Engine {

template <>
struct FieldTraits<std::shared_ptr<Gameplay::Core::GameDataLoaderHelper>> : PlainField {
    static void Read(std::shared_ptr<Gameplay::Core::GameDataLoaderHelper>& step, const Foundation::Json& json,
                     FieldReader& reader);
};

}  // namespace Tavro::Engine
