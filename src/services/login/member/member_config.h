#pragma once

#include <string>

#include "engine/core/type_registry.h"
#include "framework/config.h"

namespace Tavro::Brakk {

/// A deployment's settings for the member platform and what belongs to it. Without an address nothing is sent.
class MemberConfig : public Framework::Config<MemberConfig> {
public:
    static constexpr std::string_view Folder = "Core";

    /// Both end with "/". The first serves until the game says that it isn't debugging.
    std::string MemberUrl, AlternateMemberUrl;
    /// Secrets: they stand in no file of the content.
    std::string HashKey, WebClientId;
    std::string PinnedThumbprint;
    std::string PolicyAddress;
    /// The game's identifiers at the install-attribution service.
    std::string AttributionAppGuid, AttributionAppGuidKindle;

    static void Describe(Engine::Type<MemberConfig>& type) {
        type.Fields(TAVRO_MEMBERS(MemberConfig, MemberUrl, AlternateMemberUrl, PinnedThumbprint, PolicyAddress,
                                  AttributionAppGuid, AttributionAppGuidKindle));
    }
};

}  // namespace Tavro::Brakk
