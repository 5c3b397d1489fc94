#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/value.h"
#include "framework/data_depository_center.h"

/// What the steps of the game hand over to each other. Types of one room alone have their keys there, and things that
/// there is one of go by DataKeyOf.
namespace Tavro::Gameplay::Core::DataDepositorySystem::DataKeys {

// Who plays.
inline constexpr DataKey<int64_t> PlayerMemberID{"PlayerMemberID"};
inline constexpr DataKey<int64_t> PlayerPlayerID{"PlayerPlayerID"};

// How the player signed in: a service's token, or the password of a login by hand. They stay in memory.
inline constexpr DataKey<bool> IsChangeLogin{"IsChangeLogin"};
inline constexpr DataKey<bool> IsCustomLogin{"IsCustomLogin"};
inline constexpr DataKey<std::string> ThirdPartyAccountUID{"ThirdPartyAccountUID"};
inline constexpr DataKey<std::string> ThirdPartyDeviceID{"ThirdPartyDeviceID"};
inline constexpr DataKey<std::string> ThirdPartyLoginToken{"ThirdPartyLoginToken"};

/// A server's request to go on at another one.
inline constexpr DataKey<Foundation::Params> MigrationData{"MigrationData"};

// The next scene change.
inline constexpr DataKey<std::vector<std::string>> CustomStateLoadScene{"CustomStateLoadScene"};
inline constexpr DataKey<bool> CustomUseLoadingScene{"CustomUseLoadingScene"};
inline constexpr DataKey<std::string> CustomLoadingScene{"CustomLoadingScene"};
inline constexpr DataKey<std::string> ArtSceneName{"ArtSceneName"};

}  // namespace Tavro::Gameplay::Core::DataDepositorySystem::DataKeys
