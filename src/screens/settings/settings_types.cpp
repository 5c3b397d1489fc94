/*
 * Adds the settings' config and component types to the given registry in a single call.
 * VocraUtility and ScreenOrientationHelper have only static methods and aren't listed. A new
 * component has to be added here as well as described in its own class.
 */
#include "engine/core/type_registry.h"
#include "screens/settings/device_settings.h"
#include "screens/settings/language.h"
#include "screens/settings/language_popup.h"
#include "screens/settings/member_platform_parts.h"
#include "screens/settings/set_resolution.h"
#include "screens/settings/system_menu.h"
#include "screens/settings/vocra_reference_load_helper.h"

namespace Tavro::Gameplay::Halvane {

void RegisterSettingsTypes(Engine::TypeRegistry& types) {
    types.Add<VocraLanguageConfig, VocraDefaultLanguage, LanguageSettingHelper, UIPopupLocalization,
              VocraReferenceLoadHelper, QualitySettingHelper, SoundSettingHelper, FPSSettingHelper, SetResolution,
              UILanButton, UILangSwitch, UISystemMenu, MemberPlatformParts>();
}

}  // namespace Tavro::Gameplay::Halvane
