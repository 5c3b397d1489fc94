/*
 * Runs a flow state's loader steps phase by phase: each phase of a scene change becomes one Pass
 * over the steps in their listed order. A step can cut the pass it is in, and the next phase
 * begins with the first step again. The reader at the end builds a step from JSON by its
 * registered type name and then fills in its fields.
 */
#include "flow/states/game_data_loader_helper.h"

#include "engine/core/game.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Core {

GameDataLoader::GameDataLoader(GameDataLoaderHelpers helpers) : _gameDataLoaderHelpers(std::move(helpers)) {
    SetProgressWeights(0.25f, 0.5f, 0.25f);
}

void GameDataLoader::Pass(void (GameDataLoaderHelper::*phase)()) {
    for (const auto& step : _gameDataLoaderHelpers) {
        (*step.*phase)();
        // Asked after the step's phase has run, so a flag that the step sets there cuts this very
        // pass. Asking also resets it.
        if (step->SkipOtherHelpersOnce()) return;
    }
}

Engine::Routine GameDataLoader::Pass(Engine::Routine (GameDataLoaderHelper::*phase)(), float* progress) {
    const size_t count = _gameDataLoaderHelpers.size();
    for (size_t index = 0; index < count; ++index) {
        // The share of steps already done: with four steps it reads 0, 0.25, 0.5 and 0.75, and the
        // pass itself never writes 1.
        if (progress) *progress = static_cast<float>(index) / static_cast<float>(count);
        GameDataLoaderHelper& step = *_gameDataLoaderHelpers[index];
        co_await (step.*phase)();
        if (step.SkipOtherHelpersOnce()) co_return;
    }
}

Engine::Routine GameFlowFinishPreloadHelper::PreloadHandler() {
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    co_await Engine::NextFrame();
}

Engine::Routine GameFlowFinishPostloadHelper::PostloadHandler() {
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    co_return;
}

}  // namespace Tavro::Gameplay::Core

namespace Tavro::Engine {

using Gameplay::Core::GameDataLoaderHelper;

void FieldTraits<std::shared_ptr<GameDataLoaderHelper>>::Read(std::shared_ptr<GameDataLoaderHelper>& step,
                                                              const Foundation::Json& json, FieldReader& reader) {
    if (json.Members().size() != 1) reader.Fail("one step expected, as {\"Type\": {fields}}");
    const auto& [name, fields] = json.Members().front();
    const FieldReader::Within place(reader, name);
    const TypeRegistry& types = Game::Current().Types;
    step = types.Make<GameDataLoaderHelper>(name);
    if (!step) reader.Fail("there is no such loader step");
    const TypeInfo* type = types.Find(name);
    type->ReadFields(type->Cast(*step), fields, reader);
}

}  // namespace Tavro::Engine
