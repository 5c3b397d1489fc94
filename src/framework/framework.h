#pragma once

#include "engine/core/template.h"
#include "framework/config.h"

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Framework {

class FrameworkConfig : public Config<FrameworkConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    bool UseTargetFrameRate = true;
    int TargetFrameRate = 30;

    static void Describe(Engine::Type<FrameworkConfig>& type);
};

class CoreSettingConfig : public Config<CoreSettingConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    bool ShowWaterMark = true;
    Engine::Asset<Engine::Template> WaterMarkObj;

    static void Describe(Engine::Type<CoreSettingConfig>& type);
};

class Framework {
public:
    /// Makes the running game ready for everything above: once, after its first scene has loaded and the rooms above
    /// have filled in SceneServices.
    static void Init();
};

void RegisterFrameworkTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Framework
