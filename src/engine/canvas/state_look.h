#pragma once

#include <optional>

#include "engine/canvas/control.h"
#include "engine/render/sprite.h"

namespace Tavro::Engine {

/// Gives the graphic of its object another look while the control around it is on, pressed or disabled.
class StateLook : public Component {
public:
    /// What it doesn't name stays as it is.
    struct Look {
        Asset<Engine::Sprite> Sprite;
        std::optional<Engine::Colour> Colour, Outline;

        bool IsEmpty() const { return !Sprite && !Colour && !Outline; }
        static void Describe(Type<Look>& type);
    };

    static void Describe(Type<StateLook>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void Show();

    Look _on, _pressed, _disabled;  // the later ones count first
    Ref<Control> _control;
};

}  // namespace Tavro::Engine
