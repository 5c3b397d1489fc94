#include "assets/patch/bundle_group_settings.h"

namespace Tavro::Gameplay::Halvane::Patch {

void BundleSetting::Describe(Engine::Type<BundleSetting>& type) {
    type.Fields(TAVRO_MEMBERS(BundleSetting, BundleName, GroupType));
}

std::vector<std::string> BundleGroupSettings::BundlesOf(BundleGroupType groups) const {
    std::vector<std::string> names;
    for (const auto& setting : Settings) {
        if (static_cast<int32_t>(setting.GroupType) & static_cast<int32_t>(groups)) names.push_back(setting.BundleName);
    }
    return names;
}

void BundleGroupSettings::Describe(Engine::Type<BundleGroupSettings>& type) {
    type.Fields(TAVRO_MEMBERS(BundleGroupSettings, Settings));
}

}  // namespace Tavro::Gameplay::Halvane::Patch

namespace Tavro::Engine {

using Gameplay::Halvane::Patch::BundleGroupType;

void FieldTraits<BundleGroupType>::Read(BundleGroupType& groups, const Foundation::Json& json, FieldReader& reader) {
    if (!json.IsArray()) reader.Fail("a list of groups expected");
    groups = BundleGroupType::None;
    for (const auto& name : json.Items()) {
        const auto group = Foundation::ParseEnum<BundleGroupType>(name.AsString());
        if (!group) reader.Fail("there is no group \"" + name.AsString() + "\"");
        groups = groups | *group;
    }
}

}  // namespace Tavro::Engine
