#include "engine/core/type_registry.h"
#include "ui/canvases/canvas_components.h"
#include "ui/canvases/model_view.h"
#include "ui/canvases/water_mark.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterCanvasTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UIToTopCanvas>();
    types.Add<Halvane::UISystemMsg>();
    types.Add<Halvane::UISetOrientation>();
    types.Add<Halvane::UIVersionCode>();
    types.Add<Halvane::UIBackgroundCanvas>();
    types.Add<Halvane::KeepAcrossScenesComp>();
    types.Add<ModelViewCanvasUtility>();
    types.Add<ModelViewTargetUtility>();
    types.Add<ModelViewCanvasUtilityTester>();
    types.Add<Utility::WaterMark>();
    types.Add<Utility::WaterMarkLabel>();
    types.Add<Utility::WaterMarkTexture>();
}

}  // namespace Tavro::Gameplay::Core::UI
