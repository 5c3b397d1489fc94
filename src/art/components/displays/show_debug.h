#pragma once

#include <string>

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// The main camera's pixels, or the screen's where there is none.
Engine::Vec2 DebugViewSize();

/// A block of text for developers, at the left edge of the screen.
class ShowDebug final : public Engine::Component {
public:
    float AlignVertical = 0.5f;  // its top, as a share of the view's height from above
    int32_t CustFontSize = 25;
    Engine::Colour InfoColor{1, 0, 0, 1};
    std::string InfoText;

    static void Describe(Engine::Type<ShowDebug>& type);

private:
    void OnEnable() override;
    void OnStart() override { OnEnable(); }
    void OnGui() override;

    Engine::Colour _ink{1};
    float _camHeight = 0;
};

}  // namespace Tavro::TechArt
