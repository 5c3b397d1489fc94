#pragma once

#include <string>
#include <vector>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane::Patch {

/// Flags: a bundle may be in several groups.
TAVRO_ENUM(BundleGroupType, int32_t, None = 0, Base = 1, Tutorial = 2, Common = 4, Chapter001 = 2048, Chapter002 = 4096,
           Chapter003 = 8192, Chapter004 = 16384, Chapter005 = 32768, Chapter006 = 65536, Chapter007 = 131072,
           Chapter008 = 262144, Chapter009 = 524288, Chapter010 = 1048576)

constexpr BundleGroupType operator|(BundleGroupType a, BundleGroupType b) {
    return static_cast<BundleGroupType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

struct BundleSetting {
    std::string BundleName;
    BundleGroupType GroupType = BundleGroupType::None;

    static void Describe(Engine::Type<BundleSetting>& type);
};

/// The asset that sorts bundles into groups, so that a patch fetches only what the player needs now. It travels in a
/// bundle itself.
class BundleGroupSettings : public Engine::Described {
public:
    static constexpr char AssetName[] = "BundleGroupListConfig";

    std::vector<BundleSetting> Settings;

    /// Those that are in at least one of the groups.
    std::vector<std::string> BundlesOf(BundleGroupType groups) const;

    static void Describe(Engine::Type<BundleGroupSettings>& type);
};

}  // namespace Tavro::Gameplay::Halvane::Patch

namespace Tavro::Engine {

/// A list of the groups' names.
template <>
struct FieldTraits<Gameplay::Halvane::Patch::BundleGroupType> : PlainField {
    static void Read(Gameplay::Halvane::Patch::BundleGroupType& groups, const Foundation::Json& json,
                     FieldReader& reader);
};

}  // namespace Tavro::Engine
