#pragma once

#include "engine/animation/animator.h"
#include "engine/render/material.h"

namespace Tavro::TechArt {

/// A developers' panel that compares three ways to fade a material.
class Switchblend final : public Engine::Component {
public:
    Engine::Asset<Engine::Material> TargetMaterial;
    Engine::Asset<Engine::Shader> DitherShader, BlendShader, DitherSinShader;

    static void Describe(Engine::Type<Switchblend>& type);

private:
    void OnGui() override;

    float _alphaNow = 1;
};

/// A developers' button that fires the trigger "Go".
class SwtichGo final : public Engine::Component {
public:
    Engine::Ref<Engine::Animator> UserAnimator;

    static void Describe(Engine::Type<SwtichGo>& type);

private:
    void OnGui() override;
};

}  // namespace Tavro::TechArt
