/*
 * Destroys the listed scene objects as soon as the component is created, unless UesVarsk is set in
 * the game flow's configuration; then they stay.
 */
#include "screens/settings/member_platform_parts.h"

#include "engine/core/type_registry.h"
#include "flow/machine/game_flow_config.h"

namespace Tavro::Gameplay::Halvane {

void MemberPlatformParts::OnCreate() {
    if (Core::GameFlowConfig::Instance().UesVarsk) return;
    for (const auto& part : _parts)
        part->Destroy();
}

void MemberPlatformParts::Describe(Engine::Type<MemberPlatformParts>& type) {
    type.Fields(TAVRO_MEMBERS(MemberPlatformParts, _parts));
}

}  // namespace Tavro::Gameplay::Halvane
