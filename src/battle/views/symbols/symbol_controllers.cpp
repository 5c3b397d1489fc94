#include "battle/views/symbols/symbol_controllers.h"

#include "battle/views/effects/effects_factory.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void SymbolInfoData::Describe(Engine::Type<SymbolInfoData>& type) {
    using Self = SymbolInfoData;
    type.Fields(TAVRO_MEMBERS(Self, PlayerCastEffect, EnemyCastEffect, DeathTime));
}

// ---- SymbolModelController

void SymbolModelController::LoadSymbolModel(const std::string& name) {
    if (name.empty()) return;
    _modelName = name;
    const auto path = PrefabSystem::PrefabConfig::Instance().GetPath(name, PrefabSystem::PrefabType::Symbol);
    _request.Start<Engine::Animator>(path, [this](Engine::Animator* model) { OnLoadSymbolFinish(*model); });
}

void SymbolModelController::OnLoadSymbolFinish(Engine::Animator& model) {
    GiveBack(_model);
    _model = &model;
    Attach(model.Object(), Object());
    OnLoadFinishEvent(model.Object());
}

void SymbolModelController::UnloadSymbolModel() {
    _request.Cancel();
    GiveBack(_model);
}

Engine::Routine SymbolModelController::PlayDeath() {
    if (!_model) co_return;
    _model->SetTrigger("Death");
    co_await Engine::Seconds(DeathTime);
}

// ---- SymbolStatusController

void SymbolStatusController::Describe(Engine::Type<SymbolStatusController>& type) {
    using Self = SymbolStatusController;
    type.Required(TAVRO_MEMBERS(Self, _playerSprite, _enemySprite, _backgroundImage, _nameText));
}

void SymbolStatusController::Init(const ISymbolMarkerInfo& info) {
    _backgroundImage->SetSprite(info.IsOwnSide() ? _playerSprite : _enemySprite);
}

void SymbolStatusController::SetName(const std::string& name) { _nameText->SetContent(name); }
void SymbolStatusController::Release() { _backgroundImage->SetSprite(nullptr); }

// ---- SymbolEffectController

void SymbolEffectController::Describe(Engine::Type<SymbolEffectController>& type) {
    using Self = SymbolEffectController;
    type.Fields(TAVRO_MEMBERS(Self, PlayerCastEffect, EnemyCastEffect));
}

void SymbolEffectController::SetSymbolInfoData(const SymbolInfoData& infoData) {
    PlayerCastEffect = infoData.PlayerCastEffect;
    EnemyCastEffect = infoData.EnemyCastEffect;
}

void SymbolEffectController::PlayCaseEffect(bool isOwnSide) {
    EffectSystem::EffectsFactory::PlayEffect(Object(), isOwnSide ? PlayerCastEffect : EnemyCastEffect);
}

}  // namespace Tavro::Gameplay::Halvane
