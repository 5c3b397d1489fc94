#pragma once

#include <string>

#include "engine/core/game.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

/// A configuration asset: one for each type, at "<Folder>/Config/<Type>.json" in the content. Its fields hold their
/// defaults until the file says otherwise.
///
///     class CameraConfig : public Config<CameraConfig> {
///     public:
///         static constexpr std::string_view Folder = "HV";
///         float Distance = 12;
///         static void Describe(Engine::Type<CameraConfig>& type) { type.Fields(TAVRO_MEMBERS(CameraConfig, Distance));
///         }
///     };
///     CameraConfig::Instance().Distance
template <class T>
class Config : public Engine::Described {
public:
    /// Found or loaded when it is first asked for. When its file is missing, that is logged once and the defaults
    /// serve.
    static T& Instance() {
        auto& held = Engine::Game::Current().System<Held>().Asset;
        if (!held) held = FindOrLoad();
        return *held;
    }

    static std::string Path() { return std::string(T::Folder) + "/Config/" + Foundation::ShortTypeName<T>(); }

private:
    struct Held {
        Engine::Asset<T> Asset;
    };

    static Engine::Asset<T> FindOrLoad() {
        auto& assets = Engine::AssetTable::Current();
        const auto loaded = assets.FindLoaded<T>();
        if (loaded.size() > 1) {
            DebugLogger::LogError(
                "[Singleton] Something went really wrong  - there should never be more than 1 singleton! Reopenning "
                "the scene might fix it.");
        } else if (!loaded.empty()) {
            DebugLogger::Log("[Singleton] Using instance already created: {0}", Foundation::TypeName<T>());
        }
        if (!loaded.empty()) return loaded.front();
        if (auto asset = assets.Load<T>(Path())) return asset;
        DebugLogger::LogError("{0} is not exists", Path());
        return std::make_shared<T>();
    }
};

}  // namespace Tavro::Framework
