#pragma once

#include "foundation/event.h"
#include "foundation/tracked.h"

namespace Tavro::Engine {

using Foundation::Event;
using Foundation::Ref;

/// The root of everything that files can name: components, configuration assets, state behaviours.
class Described : public Foundation::Tracked {
public:
    virtual ~Described();
};

}  // namespace Tavro::Engine
