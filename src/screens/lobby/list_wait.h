#pragma once

#include <optional>

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// Says in the place of a list that the server is to send it, or that it didn't come.
class ListWait : public Engine::Component {
public:
    /// Anew, if it waits already. What the list shows gives way when that takes long enough to be noticed, and after
    /// five seconds the list hasn't come.
    void Begin();
    void End(bool hasCome);
    bool IsOn() const { return _since.has_value(); }

    static void Describe(Engine::Type<ListWait>& type);

private:
    void OnUpdate() override;

    Engine::Ref<Engine::SceneObject> _answer, _sign, _notLoaded;
    std::optional<double> _since;
};

}  // namespace Tavro::Gameplay::Halvane
