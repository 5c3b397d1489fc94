#include "ui/pictures/newest_request.h"

#include <unordered_map>

#include "engine/core/game.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

struct OpenRequests {
    std::unordered_map<const Foundation::Tracked*, std::weak_ptr<bool>> ByTarget;
    size_t TidyAt = 0;
};

}  // namespace

NewestRequest::NewestRequest(const Foundation::Tracked& target) : _target(target.Lifetime()) {
    auto& open = Engine::Game::Current().System<OpenRequests>();
    if (const auto earlier = std::exchange(open.ByTarget[&target], _stands).lock()) *earlier = false;
    if (open.ByTarget.size() < open.TidyAt) return;
    std::erase_if(open.ByTarget, [](const auto& entry) { return entry.second.expired(); });
    open.TidyAt = 2 * open.ByTarget.size() + 64;
}

}  // namespace Tavro::Gameplay::Core::UI
