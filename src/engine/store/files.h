#pragma once

#include "foundation/files.h"

namespace Tavro::Engine {

using Foundation::FileAccess;
using Foundation::ReadFile;
using Foundation::WriteFile;

}  // namespace Tavro::Engine
