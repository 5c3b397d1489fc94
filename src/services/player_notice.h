#pragma once

#include <functional>
#include <string>

#include "foundation/tracked.h"

namespace Tavro::Gameplay::Core {

/// Shows the player a message with one button. The one that there is makes itself known as the Instance.
class IPlayerNotice {
public:
    virtual ~IPlayerNotice() = default;
    virtual void Show(const std::string& title, const std::string& content, std::function<void()> onConfirmed) = 0;

    static inline Foundation::Ref<IPlayerNotice> Instance;
};

}  // namespace Tavro::Gameplay::Core
