#pragma once

#include "foundation/value.h"
#include "records/binary_stream.h"

namespace Tavro::Framework {

/// How parameter dictionaries travel: each value after a byte that tells its exact type, arrays with the type of their
/// items also when they are empty. Registered types (see SerializeHelper) are carried like built-in ones.

/// False when a value is of a type that can't travel, or dictionaries are nested too deeply.
bool WriteParams(Gameplay::Payload::BinaryWriter& writer, const Foundation::Params& parameters);

/// Throws a DecodeError for bytes that no WriteParams made. Never allocates for more items than the bytes can hold.
Foundation::Params ReadParams(Gameplay::Payload::BinaryReader& reader);

}  // namespace Tavro::Framework
