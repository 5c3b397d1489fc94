#pragma once

#include "engine/core/component.h"
#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::Halvane {

/// Has the device checked for push messages, where the remote configuration wants them. The loading doesn't wait.
class PushServiceCheckHelper : public Core::GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<PushServiceCheckHelper>&) {}
};

/// Notes in the log what the push service delivers.
class PushServiceHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<PushServiceHelper>&) {}

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
