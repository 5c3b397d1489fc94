#pragma once

#include <cstdint>

namespace Tavro::Gameplay::AttributeData {

/// What a row of the table Routine schedules: its Id.
enum class RoutineKind : int32_t { Sale = 101, PurchaseLimit = 102, Season = 201, QuestCycle = 301, GuildEvent = 401 };

}  // namespace Tavro::Gameplay::AttributeData
