#pragma once

#include <optional>
#include <string>
#include <vector>

#include "battle/views/settings/art_setting.h"
#include "engine/core/routine.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {
class Material;
class Renderer;
class Shader;
class Texture;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Flags; a model shows the look of the highest one that is set.
TAVRO_ENUM(RendererState, uint16_t, None = 0, Default = 1, OnHit = 2, OnGlow = 4, OnBuff = 8, OnBuffBorn = 16,
           InSpellRange = 32, Born = 64, Death = 128, TouchDown = 256)

constexpr RendererState operator|(RendererState a, RendererState b) {
    return static_cast<RendererState>(static_cast<uint16_t>(a) | static_cast<uint16_t>(b));
}

constexpr bool HasFlag(RendererState flags, RendererState any) {
    return (static_cast<uint16_t>(flags) & static_cast<uint16_t>(any)) != 0;
}

struct RendererSwitch {
    RendererState Flags;
    /// The look to apply; none when it stays as it is.
    std::optional<RendererState> Look;
};

/// What comes of switching some flags off and then one on.
RendererSwitch SwitchRendererFlags(RendererState flags, RendererState state, RendererState switchOffFlags);

/// Gives a model's renderers the look of what happens to its unit: the dissolves of birth and death, the flash of a
/// hit, a buff's tint. What it has started ends when it is disposed of.
class EntityRendererController {
public:
    /// With the state that was asked for, after each switch that changed the look.
    Foundation::Event<RendererState> OnChangeState;

    /// Runs the switches that were asked for before.
    void Init(const std::vector<Engine::Renderer*>& renderers, const std::string& modelName, bool isOwnCamp);
    /// The renderers get their materials back.
    void Dispose();
    bool IsReady() const { return _life.has_value(); }
    RendererState CurrentState() const { return _currentState; }

    void SwitchState(RendererState state, RendererState switchOffFlags);
    void ForceReturnDefaultState();
    void SetOnGlowRenderer(const std::string& glowTexName);
    /// The tint is told from others by its address, and must outlive its buff.
    void SetOnBuffRenderer(const ShaderSetting* setting);
    /// Until it is told 1. A callback applies the fade in place of the controller, once.
    void SetOnBuffBornAlpha(float alpha, Foundation::Handler<void(float)> callback = nullptr);

    /// The renderer writes depth for a while longer.
    void ZWriteControl(Engine::Renderer& renderer);
    static void SetShaderProperty(Engine::Material& material, const ShaderSetting& setting);

private:
    struct Life : Foundation::Tracked {};
    struct Part {
        Engine::Ref<Engine::Renderer> Renderer;
        Engine::Asset<Engine::Material> DefaultMaterial;
        Engine::Asset<Engine::Shader> TransparentShader;
    };

    void Enter(RendererState look);
    void EnterDefault();
    void EnterOnhit();
    void EnterOnGlow(const std::string& name);
    void EnterOnBuffAlpha();
    void EnterDissolve(const std::string& materialPath);
    void GlowFlash(float duration, const Engine::Asset<Engine::Texture>& texture);
    void PlayShaderEffect(const Engine::Asset<Engine::Material>& material);
    void TweenMaterialCutoff();
    void PlayCampColorChange(const CampShaderSetting& setting);

    /// The new material takes over the textures of the one that the renderer shows.
    void ChangeMaterial(const Engine::Asset<Engine::Material>& material);
    void Tint(const ShaderSetting& setting);
    template <class Action>
    void ForEachMaterial(const Action& action);
    template <class Action>
    Engine::Routine After(float seconds, Action action);

    std::optional<Life> _life;      // from Init to Dispose; owns loads and countdowns
    std::optional<Life> _dissolve;  // owns the tweens of the latest dissolve
    std::vector<Part> _parts;
    std::vector<std::pair<RendererState, RendererState>> _cachedOnReadyEvents;
    RendererState _currentState = RendererState::None;
    bool _isOwnCamp = false;
    const ShaderSetting* _currentOnBuffSetting = nullptr;
    std::string _currentOnGlowTexName;
    Engine::Routine _glowTexPerform;
    float _overallAlpha = 1;
    Foundation::Event<float> _overallAlphaCallback;
};

}  // namespace Tavro::Gameplay::Halvane
