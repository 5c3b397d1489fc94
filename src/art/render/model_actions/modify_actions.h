#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/core/type_registry.h"
#include "engine/render/material.h"

namespace Tavro::Engine {
class Animator;
}

namespace Tavro::TechArt::ModifyAction {

/// One change to all that is active of a model. Its file names its kind: {"ModifyMaterial": {...}}.
class BaseModifyAction : public Engine::Described {
public:
    std::string ActionName;

    virtual void SetupGameObject(Engine::SceneObject& myRootObj) const = 0;

    /// None when there is no such file.
    static Engine::Asset<BaseModifyAction> Load(const std::string& path);
    static void Describe(Engine::Type<BaseModifyAction>& type);
};

/// A value with the name of what it is for; in files that name is called `Key`.
template <class T, const char* Key>
struct Named {
    std::string Name;
    T Value{};

    static void Describe(Engine::Type<Named>& type) {
        type.Field(Key, &Named::Name);
        type.Fields(TAVRO_MEMBERS(Named, Value));
    }
};
inline constexpr char BoolName[] = "BoolName", FloatName[] = "FloatName", IntName[] = "IntName";
inline constexpr char PropertyName[] = "PropertyName";

using BoolParameter = Named<bool, BoolName>;
using FloatParameter = Named<float, FloatName>;
using IntParameter = Named<int32_t, IntName>;
using FloatProp = Named<float, PropertyName>;
using ColorProp = Named<Engine::Colour, PropertyName>;
using VectorProp = Named<Engine::Vec4, PropertyName>;

TAVRO_ENUM(StateMethod, int32_t, Parameter, PlayState, CrossFadeState)

/// Drives a model's animation machines.
class ModifyAnimatorState final : public BaseModifyAction {
public:
    StateMethod TargetStateMethod = StateMethod::Parameter;
    std::string TargetStateName, TargetLayerName = "Base Layer";
    float CrossFadeDuration = 0.3f;  // a share of the current state's length
    std::vector<std::string> TriggerGroup;
    std::vector<BoolParameter> BoolGroup;
    std::vector<FloatParameter> FloatGroup;
    std::vector<IntParameter> IntGroup;

    void SetupGameObject(Engine::SceneObject& myRootObj) const override;
    void GoState_Parameter(std::span<Engine::Animator* const> machines) const;
    void GotState_PlayState(std::span<Engine::Animator* const> machines) const;
    void GotState_CrossFadeState(std::span<Engine::Animator* const> machines) const;
    static void Describe(Engine::Type<ModifyAnimatorState>& type);
};

struct TextureProp {
    std::string PropertyName;
    Engine::Vec2 MapTile{0}, MapOffset{0};

    static void Describe(Engine::Type<TextureProp>& type);
};

/// Overwrites values of a model's own materials, where their shader has them.
class ModifyMaterial final : public BaseModifyAction {
public:
    Engine::Asset<Engine::Shader> RuleShader;  // only materials of this one
    bool ForceAllShaderWork = false;
    std::vector<FloatProp> FloatWork;
    std::vector<ColorProp> ColorWork;
    std::vector<VectorProp> VectorWork;
    std::vector<TextureProp> TextureWork;

    void SetupGameObject(Engine::SceneObject& myRootObj) const override;
    void ModifyOneMaterial(Engine::Material& material) const;
    static void Describe(Engine::Type<ModifyMaterial>& type);
};

}  // namespace Tavro::TechArt::ModifyAction
