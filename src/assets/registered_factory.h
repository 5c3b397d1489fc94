#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

/// The way to a replaceable back-end: one creator and one releasor are registered, once in a game's life. `Named` gives
/// the `Name` of the factory and of its `Product` for the log.
template <class Named, class System, class... Arguments>
class RegisteredFactory {
public:
    using Creator = std::function<std::shared_ptr<System>(Arguments...)>;
    using Releasor = std::function<void(System&)>;

    static bool Init(Creator creator, Releasor releasor) {
        if (IsRegistered()) {
            DebugLogger::LogWarning("Attemp to setup a initialized {0} again.", Named::Name);
            return false;
        }
        if (!creator || !releasor) {
            DebugLogger::LogError("Given null {0} for {1}", creator ? "releasor" : "creator", Named::Name);
            return false;
        }
        Current() = {std::move(creator), std::move(releasor)};
        return true;
    }

    static bool IsRegistered() { return Current().Create != nullptr; }

    /// None without a creator.
    static std::shared_ptr<System> Create(Arguments... arguments) {
        if (IsRegistered()) return Current().Create(std::move(arguments)...);
        DebugLogger::LogWarning("{0} create delegate is null. Please proceed Init first.", Named::Product);
        return nullptr;
    }

    static bool Release(System& system) {
        if (IsRegistered()) {
            Current().Release(system);
            return true;
        }
        DebugLogger::LogWarning("{0} release delegate is null. Please proceed Init first.", Named::Product);
        return false;
    }

private:
    struct Registration {
        Creator Create;
        Releasor Release;
    };
    static Registration& Current() { return Engine::Game::Current().System<Registration>(); }
};

}  // namespace Tavro::Framework
