#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/render/image.h"

namespace Tavro::Framework {

/// The last messages that were pushed, in a window over the game that a developer can open, move and scroll.
class ScreenLog {
public:
    class ScreenLogWriter;

    static void Push(std::string message);
    /// The window; made when it is first asked for, it stays over all scenes.
    static ScreenLogWriter* GetInstance();
};

class ScreenLog::ScreenLogWriter : public Engine::Component {
    void OnGui() override;

    Engine::Rect _windowRect{20, 20, 0, 0};
    float _scrollBarValue = 0;
    bool _isShow = false;
};

}  // namespace Tavro::Framework
