#pragma once

#include <string>
#include <vector>

#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class Material;
class Shader;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Makes the group of the player's currencies known to the lobby for as long as it lives.
class UIResourceHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<UIResourceHelper>& type);

private:
    void OnStart() override;
    void OnDestroy() override;

    Engine::Ref<Engine::CanvasGroup> _playerInfoUI;
};

/// Keeps shaders loaded.
class InGameResource : public Engine::Component {
public:
    std::vector<Engine::Asset<Engine::Shader>> UserShaders;
    static void Describe(Engine::Type<InGameResource>& type);
};

/// Keeps materials loaded that nothing else names.
class AlwaysIncludeHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<AlwaysIncludeHelper>& type);

private:
    std::vector<Engine::Asset<Engine::Material>> _materials;
};

/// Names a file of texts that its scene depends on.
class VocraReference : public Engine::Component {
public:
    std::string LocalizeDataSourece;
    static void Describe(Engine::Type<VocraReference>& type);
};

/// Names several, and has all that shows a term look it up anew when it is created.
class VocraSourcesReference : public Engine::Component {
public:
    std::vector<std::string> VocraLanguageSource;
    static void Describe(Engine::Type<VocraSourcesReference>& type);

private:
    void OnCreate() override;
};

}  // namespace Tavro::Gameplay::Halvane
