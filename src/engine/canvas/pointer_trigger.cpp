#include "engine/canvas/pointer_trigger.h"

namespace Tavro::Engine {

void PointerTrigger::Describe(Type<PointerTrigger>& type) {
    type.Field("onDown", &PointerTrigger::OnDown);
    type.Field("onUp", &PointerTrigger::OnUp);
    type.Field("onClick", &PointerTrigger::OnClick);
    type.Field("onEnter", &PointerTrigger::OnEnter);
    type.Field("onExit", &PointerTrigger::OnExit);
}

}  // namespace Tavro::Engine
