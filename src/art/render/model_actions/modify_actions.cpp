#include "art/render/model_actions/modify_actions.h"

#include "engine/animation/animator.h"
#include "engine/core/asset_reader.h"
#include "engine/core/game.h"
#include "engine/render/renderer.h"
#include "framework/debug_logger.h"

namespace Tavro::TechArt::ModifyAction {

void BaseModifyAction::Describe(Engine::Type<BaseModifyAction>& type) {
    using Self = BaseModifyAction;
    type.Fields(TAVRO_MEMBERS(Self, ActionName));
}

Engine::Asset<BaseModifyAction> BaseModifyAction::Load(const std::string& path) {
    auto& game = Engine::Game::Current();
    const auto json = game.Content.ReadJson(path + ".json");
    if (!json) return nullptr;
    Engine::AssetReader reader(path + ".json");
    if (json->Members().size() != 1) reader.Fail("one member, the kind of action, expected");
    const auto& [kind, fields] = *json->Members().begin();
    auto action = game.Types.Make<BaseModifyAction>(kind);
    if (!action) reader.Fail("\"" + kind + "\" is no kind of action");
    const Engine::TypeInfo* type = game.Types.Find(kind);
    type->ReadFields(type->Cast(*action), fields, reader);
    return action;
}

void ModifyAnimatorState::Describe(Engine::Type<ModifyAnimatorState>& type) {
    using Self = ModifyAnimatorState;
    type.Inherit<BaseModifyAction>();
    type.Fields(TAVRO_MEMBERS(Self, TargetStateMethod, TargetStateName, TargetLayerName, CrossFadeDuration,
                              TriggerGroup, BoolGroup, FloatGroup, IntGroup));
}

void ModifyAnimatorState::SetupGameObject(Engine::SceneObject& myRootObj) const {
    const auto machines = myRootObj.GetAllInChildren<Engine::Animator>();
    switch (TargetStateMethod) {
        case StateMethod::Parameter: return GoState_Parameter(machines);
        case StateMethod::PlayState: return GotState_PlayState(machines);
        case StateMethod::CrossFadeState: return GotState_CrossFadeState(machines);
    }
}

void ModifyAnimatorState::GoState_Parameter(std::span<Engine::Animator* const> machines) const {
    for (Engine::Animator* machine : machines) {
        for (const std::string& trigger : TriggerGroup)
            machine->SetTrigger(trigger);
        for (const auto& [name, value] : BoolGroup)
            machine->SetBool(name, value);
        for (const auto& [name, value] : FloatGroup)
            machine->SetFloat(name, value);
        for (const auto& [name, value] : IntGroup)
            machine->SetInteger(name, value);
    }
}

// A machine without a layer of that name is played on its first.

void ModifyAnimatorState::GotState_PlayState(std::span<Engine::Animator* const> machines) const {
    for (Engine::Animator* machine : machines)
        machine->Play(TargetStateName, std::max(machine->FindLayer(TargetLayerName), 0));
}

void ModifyAnimatorState::GotState_CrossFadeState(std::span<Engine::Animator* const> machines) const {
    for (Engine::Animator* machine : machines)
        machine->CrossFade(TargetStateName, CrossFadeDuration, std::max(machine->FindLayer(TargetLayerName), 0));
}

void TextureProp::Describe(Engine::Type<TextureProp>& type) {
    using Self = TextureProp;
    type.Fields(TAVRO_MEMBERS(Self, PropertyName, MapTile, MapOffset));
}

void ModifyMaterial::Describe(Engine::Type<ModifyMaterial>& type) {
    using Self = ModifyMaterial;
    type.Inherit<BaseModifyAction>();
    type.Fields(TAVRO_MEMBERS(Self, RuleShader, ForceAllShaderWork, FloatWork, ColorWork, VectorWork, TextureWork));
}

void ModifyMaterial::SetupGameObject(Engine::SceneObject& myRootObj) const {
    for (Engine::Renderer* renderer : myRootObj.GetAllInChildren<Engine::Renderer>()) {
        for (size_t slot = 0; slot < renderer->MaterialCount(); ++slot) {
            Engine::Material* material = renderer->OwnMaterial(slot);
            if (!material) {
                Framework::DebugLogger::LogWarning("Miss Material == {0}", renderer->Object().Name());
            } else if (ForceAllShaderWork || (RuleShader && material->Shader() == RuleShader)) {
                ModifyOneMaterial(*material);
            }
        }
    }
}

void ModifyMaterial::ModifyOneMaterial(Engine::Material& material) const {
    const auto setAll = [&](const auto& work) {
        for (const auto& [name, value] : work) {
            if (material.Has(name)) material.Set(name, value);
        }
    };
    setAll(FloatWork);
    setAll(ColorWork);
    setAll(VectorWork);
    for (const TextureProp& texture : TextureWork) {
        if (material.Has(texture.PropertyName))
            material.SetTiling(texture.PropertyName, texture.MapTile, texture.MapOffset);
    }
}

}  // namespace Tavro::TechArt::ModifyAction
