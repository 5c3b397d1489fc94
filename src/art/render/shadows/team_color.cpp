#include "art/render/shadows/team_color.h"

#include <algorithm>

#include "engine/core/game.h"

namespace Tavro::TechArt {

void TeamColorCtrl::Describe(Engine::Type<TeamColorCtrl>& type) {
    using Self = TeamColorCtrl;
    type.Fields(TAVRO_MEMBERS(Self, TargetRenderers, TeamColorId));
    type.Operation("SetupColor", &Self::SetupColor);
}

const TeamColorPack* TeamColorCtrl::Init() {
    struct Held {
        Engine::Asset<TeamColorPack> Pack;
    };
    auto& pack = Engine::Game::Current().System<Held>().Pack;
    if (!pack) pack = Engine::AssetTable::Current().Load<TeamColorPack>("TeamColorPack");
    return pack.get();
}

void TeamColorCtrl::OnStart() {
    SetupColor();
    _isReady = true;
}

void TeamColorCtrl::SetupColor() {
    const TeamColorPack* pack = Init();
    if (!pack || pack->TeamColor.empty()) return;
    const size_t index = std::min(static_cast<size_t>(std::max(TeamColorId, 0)), pack->TeamColor.size() - 1);
    for (const auto& renderer : TargetRenderers) {
        if (Engine::Material* material = renderer ? renderer->OwnMaterial() : nullptr)
            material->Set("_SkinColor", pack->TeamColor[index]);
    }
}

}  // namespace Tavro::TechArt
