#pragma once

#include <memory>
#include <utility>

#include "foundation/tracked.h"

namespace Tavro::Gameplay::Core::UI {

/// A request for something that arrives later. Making one outdates all earlier ones for the same target, so that a
/// widget that was recycled meanwhile never gets what it asked for before.
class NewestRequest {
public:
    explicit NewestRequest(const Foundation::Tracked& target);

    /// Whether its target lives and has asked for nothing else since.
    bool Stands() const { return *_stands && !_target.expired(); }

    /// A callback that passes on only while the request stands.
    template <class F>
    auto Guard(F call) const {
        return [request = *this, call = std::move(call)](auto arrived) {
            if (request.Stands()) call(std::move(arrived));
        };
    }

private:
    std::shared_ptr<bool> _stands = std::make_shared<bool>(true);
    std::weak_ptr<const void> _target;
};

}  // namespace Tavro::Gameplay::Core::UI
