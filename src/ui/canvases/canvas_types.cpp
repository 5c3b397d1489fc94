/*
 * Adds the component types of the canvases to the type registry, grouped by namespace; the water
 * mark base is added along with the two types whose descriptions inherit its fields.
 */
#include "engine/core/type_registry.h"
#include "ui/canvases/canvas_components.h"
#include "ui/canvases/model_view.h"
#include "ui/canvases/water_mark.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterCanvasTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UIToTopCanvas, Halvane::UISystemMsg, Halvane::UISetOrientation, Halvane::UIVersionCode,
              Halvane::UIBackgroundCanvas, Halvane::KeepAcrossScenesComp>();
    types.Add<ModelViewCanvasUtility, ModelViewTargetUtility, ModelViewCanvasUtilityTester>();
    types.Add<Utility::WaterMark, Utility::WaterMarkLabel, Utility::WaterMarkTexture>();
}

}  // namespace Tavro::Gameplay::Core::UI
