#pragma once

#include "screens/dialogue/flowchart.h"

namespace Tavro::Engine {
class Renderer;
}

// Commands that change how a puppet is drawn, through the values of the shader "puppet".
namespace Tavro::Gameplay::Dialogue {

/// Fades a renderer out between two heights.
class SetAlpha : public Command {
public:
    /// Switches all of these commands.
    static inline bool Usable = true;

    Engine::Ref<Engine::Renderer> TargetRenderer;
    float OpaqueBound = 0.5f, TransparentBound = 0.5f;

    void OnEnter() override;
    std::string GetSummary() const override;
    static void Describe(Engine::Type<SetAlpha>& type);
};

/// Mixes a colour into a renderer, at once or over some time.
class FillColor : public Command {
public:
    void OnEnter() override;
    std::string GetSummary() const override;
    Engine::Colour GetButtonColor() const override { return FromBytes(50, 168, 199); }
    static void Describe(Engine::Type<FillColor>& type);

private:
    Engine::Ref<Engine::Renderer> _targetRenderer;
    ColourData _targetColor;
    float _ratio = 0;
    float _time = 0;
    bool _toWait = false;
};

}  // namespace Tavro::Gameplay::Dialogue
