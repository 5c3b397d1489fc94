#pragma once

#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// The colours that teams wear.
class TeamColorPack : public Engine::Described {
public:
    std::vector<Engine::Colour> TeamColor;

    static void Describe(Engine::Type<TeamColorPack>& type) { type.Fields(TAVRO_MEMBERS(TeamColorPack, TeamColor)); }
};

/// Dresses renderers in a team's colour when it starts.
class TeamColorCtrl final : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::Renderer>> TargetRenderers;
    int TeamColorId = 0;  // outside the pack, the nearest colour is taken

    /// Loads the pack, unless it is loaded; null when there is none.
    static const TeamColorPack* Init();
    void SetupColor();
    bool IsReady() const { return _isReady; }

    static void Describe(Engine::Type<TeamColorCtrl>& type);

private:
    void OnStart() override;

    bool _isReady = false;
};

}  // namespace Tavro::TechArt
