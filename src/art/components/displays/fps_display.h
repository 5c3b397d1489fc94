#pragma once

#include <string>

#include "engine/core/type_registry.h"
#include "engine/render/image.h"

namespace Tavro::TechArt {

/// Shows the time of a frame and the frame rate, measured in real time.
class FPSDisplay final : public Engine::Component {
public:
    float AlignHorizon = 0.5f, AlignVertical = 0;  // its upper left corner, as shares of the view
    int32_t FontSizeScale = 3;                     // per cent of the view's height
    float fpsMeasurePeriod = 0.25f;

    static void Describe(Engine::Type<FPSDisplay>& type);

private:
    void OnEnable() override;
    void OnUpdate() override;
    void OnGui() override;

    int32_t m_FpsAccumulator = 0;
    double m_FpsNextPeriod = 0;
    Engine::Rect _rect;
    std::string _textNow;
};

}  // namespace Tavro::TechArt
