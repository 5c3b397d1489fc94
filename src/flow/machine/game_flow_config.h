/*
 * Holds the start-up switches as a configuration asset, with setters through which a configuration
 * update can change them.
 */
#pragma once

#include <string>

#include "framework/config.h"
#include "framework/config_update.h"

namespace Tavro::Gameplay::Core {

/// Where a build has its content from.
TAVRO_ENUM(BuildLoadType, int32_t, resources = 0, assetBundle = 1)

/// The switches of the start-up.
class GameFlowConfig : public Framework::Config<GameFlowConfig>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    // Unless the asset or a setter says otherwise, the three steps are skipped.
    bool SkipWebConfig = true;
    // Change it through OnSetLoadType; a direct write doesn't reach LoadConfig.
    bool SkipAssetBundle = true;
    bool SkipLogin = true;
    // The operation-support service.
    bool UesVarsk = false;
    std::string VarskGameCode = "60";
    bool IsVarskDebug = true;

    void OnSetSkipWebConfig(bool skip) { SkipWebConfig = skip; }
    void OnSetSkipLogin(bool skip) { SkipLogin = skip; }
    void OnSetUseVarsk(bool use) { UesVarsk = use; }
    // Sets no field of its own for the type: it is kept only as SkipAssetBundle.
    void OnSetLoadType(BuildLoadType loadType);

    static void Describe(Engine::Type<GameFlowConfig>& type);
};

}  // namespace Tavro::Gameplay::Core
