/*
 * Owns the one running game and sets the order of work in a frame. The constructor makes the game
 * current and registers types and loaders; the destructor ends scenes, routines and systems while
 * it is still current. Frame raises the event of each step and runs the matching component hooks
 * and routines beside it, so moving a line there changes what later steps see.
 */
#include "engine/core/game.h"

#include <algorithm>
#include <stdexcept>

#include "engine/content/text_asset.h"
#include "engine/core/guard.h"
#include "engine/core/life_cycle.h"
#include "engine/core/scene_reader.h"
#include "engine/core/template.h"
#include "engine/register_types.h"
#include "engine/render/model.h"

namespace Tavro::Engine {

namespace {

Game* current = nullptr;

Asset<Template> LoadTemplate(const std::string& path) {
    const std::string file = path + ".json";
    auto description = Game::Current().Content.ReadJson(file);
    Asset<Model> model;  // held until its parts are bound
    // The ".json" file wins over a model of the same path. With neither, the answer is none rather
    // than an error.
    if (!description) {  // a model is a template as it is
        model = Game::Current().Assets.Load<Model>(path);
        if (!model) return nullptr;
        description = model->Description;
    }
    TreeReader reader(std::move(*description), file);
    reader.Work();
    auto roots = reader.TakeRoots();
    if (roots.size() != 1) throw ContentError(file + ": a template has one root object.");
    return std::make_shared<Template>(std::move(roots.front()), reader.TakeOffers());
}

}  // namespace

Game::Game() {
    if (current) throw std::logic_error("There is one game at a time.");
    current = this;
    // Physics starts from the present time, so the first frame doesn't catch up on the time before
    // the game.
    _physicsTime = Foundation::Clock::Current().Time();
    RegisterEngineTypes(Types);
    Assets.SetLoader<Template>(LoadTemplate);
    Assets.SetLoader<TextAsset>(TextAsset::Load);
}

Game::~Game() {
    _quitting = true;
    RaiseGuarded(Scenes.OnQuitting);
    Scenes.EndAll();
    Routines.StopAll();
    // Systems go in reverse order of their adding, so a later one can still use an earlier one
    // while it ends.
    while (!_order.empty()) {
        _systems.erase(_order.back());
        _order.pop_back();
    }
    current = nullptr;
}

void* Game::FindSystem(std::type_index type) const {
    const auto found = _systems.find(type);
    return found == _systems.end() ? nullptr : found->second.get();
}

void Game::AddSystem(std::type_index type, std::shared_ptr<void> made) {
    _systems[type] = std::move(made);
    _order.push_back(type);
}

Game& Game::Current() {
    if (!current) throw std::logic_error("No game is running.");
    return *current;
}

Game* Game::CurrentOrNull() { return current; }

void Game::Run(FrameStep step) { RaiseGuarded(During(step)); }

void Game::Frame() {
    auto& clock = Foundation::Clock::Current();
    clock.BeginFrame();
    Scenes.BeginFrame();
    LifeCycle& life = Scenes.Life();

    Console.Deliver();
    Run(FrameStep::Input);
    Run(FrameStep::Scenes);
    Scenes.RunChanges();

    const double step = static_cast<double>(PhysicsStepTime);
    // Catches up in whole steps and leaves the rest for later frames: with a step of 0.02 and 0.05
    // to cover, two steps run and 0.01 remains. A step of 0 would never end the loop, so it turns
    // physics off.
    while (step > 0 && _physicsTime + step <= clock.Time()) {
        _physicsTime += step;
        Run(FrameStep::Physics);
        life.RunPhysicsStep();
        Routines.RunPhysicsStep();
    }

    Run(FrameStep::Start);
    life.RunStart();
    Run(FrameStep::Update);
    life.RunUpdate();
    Run(FrameStep::Tweens);
    Run(FrameStep::Routines);
    Routines.RunFrame();
    Run(FrameStep::Animation);
    Run(FrameStep::LateUpdate);
    life.RunLateUpdate();
    Run(FrameStep::Destroy);
    // Ends run after the last update and before layout and drawing.
    life.RunEnds();
    Run(FrameStep::Layout);
    Run(FrameStep::Draw);
    Run(FrameStep::Gui);
    life.RunGui();
    Run(FrameStep::EndOfFrame);
    Routines.RunEndOfFrame();
}

}  // namespace Tavro::Engine
