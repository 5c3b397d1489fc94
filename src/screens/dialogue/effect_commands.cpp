/*
 * Changes how a renderer is drawn by writing named values into its shader block. SetAlpha writes
 * two fade bounds and is done at once. FillColor writes a colour and moves its phase to a ratio,
 * over time if asked, and may hold the block until that is finished. Both let the block continue
 * when they have no renderer.
 */
#include "screens/dialogue/effect_commands.h"

#include "engine/animation/tween.h"
#include "engine/core/console.h"
#include "engine/core/type_registry.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Dialogue {

namespace {

constexpr char NoRenderer[] = "Error: No target renderer selected";

}  // namespace

void SetAlpha::OnEnter() {
    // Skips only the effect; ContinueBlock below runs either way, so switching Usable off doesn't
    // stall the dialogue.
    if (Usable && TargetRenderer) {
        Engine::ShaderValues& block = TargetRenderer->Block;
        block.Set("_FadeStart", OpaqueBound);
        block.Set("_FadeComplete", TransparentBound);
        auto& console = Engine::Console::Current();
        // The values are read back from the block, so the console shows what it holds after the
        // change.
        console.Warn("_FillColor: {0}", ColourData{block.Get<Engine::Colour>("_FillColor")}.ToText());
        console.Warn("_FadeStart: {0}", block.Get<float>("_FadeStart"));
        console.Warn("_FadeComplete: {0}", block.Get<float>("_FadeComplete"));
    }
    ContinueBlock();
}

std::string SetAlpha::GetSummary() const {
    if (!TargetRenderer) return NoRenderer;
    return Foundation::Format("{0}: Fading from {1} to {2}.", TargetRenderer->Object().Name(), OpaqueBound,
                              TransparentBound);
}

void SetAlpha::Describe(Engine::Type<SetAlpha>& type) {
    type.Fields(TAVRO_MEMBERS(SetAlpha, TargetRenderer, OpaqueBound, TransparentBound));
}

void FillColor::OnEnter() {
    Engine::Renderer* renderer = _targetRenderer.Get();
    if (!renderer) return ContinueBlock();
    // The colour changes at once even when a time is given; only the phase moves gradually.
    renderer->Block.Set("_FillColor", _targetColor.In(GetFlowchart()));
    const auto getPhase = [renderer] { return renderer->Block.Get<float>("_FillPhase"); };
    const auto setPhase = [renderer](float phase) { renderer->Block.Set("_FillPhase", phase); };
    if (_time > 0) {
        // Starts from the phase that the block holds now: from 0.2 with a ratio of 0.8 it climbs
        // by 0.6 over _time seconds.
        const auto tween = Engine::TweenTo(renderer, getPhase, setPhase, _ratio, {_time});
        if (_toWait) {
            // The end of the tween continues the block, hence the return; going on to
            // ContinueBlock below would continue it now and once more at the end.
            tween->OnComplete.Add(Continuation());
            return;
        }
    } else {
        // Without a time there is nothing to wait for, so _toWait has no effect here.
        setPhase(_ratio);
    }
    ContinueBlock();
}

std::string FillColor::GetSummary() const {
    if (!_targetRenderer) return NoRenderer;
    const std::string& name = _targetRenderer->Object().Name();
    // Uses the same limit as OnEnter, where a time of 0 or less also means at once.
    if (_time <= 0) return Foundation::Format("{0}: {1} * {2} instantly.", name, _targetColor.ToText(), _ratio);
    return Foundation::Format("{0}: {1} * {2} over {3} sec.{4}", name, _targetColor.ToText(), _ratio, _time,
                              _toWait ? "" : "(No Waiting)");
}

void FillColor::Describe(Engine::Type<FillColor>& type) {
    type.Fields(TAVRO_MEMBERS(FillColor, _targetRenderer, _targetColor, _ratio, _time, _toWait));
}

}  // namespace Tavro::Gameplay::Dialogue
