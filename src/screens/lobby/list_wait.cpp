/*
 * Switches between a list, a waiting sign and a "not loaded" notice. Begin starts the clock,
 * OnUpdate acts on the time that has passed, and End settles on the list or the notice.
 */
#include "screens/lobby/list_wait.h"

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

void ListWait::Begin() {
    _since = Foundation::Clock::Current().UnscaledTime();
    _notLoaded->SetActive(false);
}

void ListWait::End(bool hasCome) {
    if (!hasCome && !IsOn()) return;  // another's request has failed
    _since.reset();
    _sign->SetActive(false);
    _notLoaded->SetActive(!hasCome);
    _answer->SetActive(hasCome);
}

void ListWait::OnUpdate() {
    if (!IsOn()) return;
    constexpr double noticed = 0.4, patience = 5;
    const double waited = Foundation::Clock::Current().UnscaledTime() - *_since;
    if (waited >= patience) return End(/*hasCome=*/false);
    // An answer within 0.4 s leaves the old list in view until then, and the sign never flickers
    // up.
    _sign->SetActive(waited >= noticed);
    if (waited >= noticed) _answer->SetActive(false);
}

void ListWait::Describe(Engine::Type<ListWait>& type) {
    type.Required(TAVRO_MEMBERS(ListWait, _answer, _sign, _notLoaded));
}

}  // namespace Tavro::Gameplay::Halvane
