/*
 * Counts frames and, at the end of each period of real time, turns the count into the text that
 * OnGui draws. Enabling sets the label's place and the end of the first period, until which the
 * text stays empty.
 */
#include "art/components/displays/fps_display.h"

#include "art/components/displays/show_debug.h"
#include "engine/panels/panels.h"
#include "foundation/clock.h"
#include "foundation/format.h"

namespace Tavro::TechArt {

namespace {

double RealSeconds() { return std::chrono::duration<double>(Foundation::Clock::Current().Monotonic()).count(); }

}  // namespace

void FPSDisplay::Describe(Engine::Type<FPSDisplay>& type) {
    type.Fields(TAVRO_MEMBERS(FPSDisplay, AlignHorizon, AlignVertical, FontSizeScale, fpsMeasurePeriod));
}

void FPSDisplay::OnEnable() {
    const Engine::Vec2 view = DebugViewSize();
    const Engine::Vec2 corner = view * glm::clamp(Engine::Vec2(AlignHorizon, AlignVertical), 0.0f, 1.0f);
    // Whole-number arithmetic: a view 1080 high at 3 per cent gives 32, and so a label of 480 by
    // 32.
    const auto height = static_cast<float>(static_cast<int32_t>(view.y) * FontSizeScale / 100);
    _rect = {corner.x, corner.y, height * 15, height};
    m_FpsNextPeriod = RealSeconds() + static_cast<double>(fpsMeasurePeriod);
}

void FPSDisplay::OnUpdate() {
    ++m_FpsAccumulator;
    // A period of zero or less switches the measurement off, which also keeps it out of the
    // division below.
    if (RealSeconds() <= m_FpsNextPeriod || fpsMeasurePeriod <= 0) return;
    // 15 frames in 0.25 seconds make 60 fps, shown as "16.7 ms (60 fps)".
    const auto fps = static_cast<int32_t>(static_cast<float>(m_FpsAccumulator) / fpsMeasurePeriod);
    m_FpsAccumulator = 0;
    // Counted from the planned end, not from now, so that late frames don't add up to a drift.
    m_FpsNextPeriod += static_cast<double>(fpsMeasurePeriod);
    _textNow = Foundation::Format("{0:0.0} ms ({1:0.} fps)", 1000.0f / static_cast<float>(fps), fps);
}

void FPSDisplay::OnGui() {
    Engine::Panels::Current().Label(
        _rect, _textNow, {.FontSize = _rect.Height, .Ink = {0, 0, 1, 1}, .Vertical = Engine::VerticalAlign::Top});
}

}  // namespace Tavro::TechArt
