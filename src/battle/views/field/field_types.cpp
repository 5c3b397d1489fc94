/*
 * Hands the types of the battlefield's views to the type registry, in four batches: the territory
 * with its configs and drop ground, the cameras and light, the markers and areas, and the layer
 * grid. The header only declares the registry, so that a caller doesn't pull in the many headers
 * that the full types need here.
 */
#include "battle/views/field/field_types.h"

#include "battle/views/areas/custom_circle_mesh.h"
#include "battle/views/areas/range_circle.h"
#include "battle/views/areas/spell_areas.h"
#include "battle/views/camera/camera_rig.h"
#include "battle/views/camera/camera_shake_helper.h"
#include "battle/views/camera/light_controller.h"
#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/cell_flash.h"
#include "battle/views/field/drop_area.h"
#include "battle/views/field/field_config.h"
#include "battle/views/field/field_effects.h"
#include "battle/views/field/grid_mesh_builder.h"
#include "battle/views/layers/check_layer.h"
#include "battle/views/markers/entity_markers.h"
#include "battle/views/markers/spell_marker.h"
#include "battle/views/preload/battle_preload_data.h"

namespace Tavro::Gameplay::Halvane {

void RegisterFieldTypes(Engine::TypeRegistry& types) {
    // TechArt is a sibling of Gameplay within Tavro, hence the prefix on its two types.
    types.Add<BattleFieldBuilderConfig, BattleMarkerConfig, TechArt::GridAtlasData, TechArt::GridMeshBuilder,
              BattleFieldBuilder, CellFlash, BattleFieldEffectController, BattlePreloadData, DropableItem,
              DragAndDropController>();

    // CameraConfig goes in together with the components of its batch, as the field's configs do
    // above.
    types.Add<CameraConfig, CameraController, CameraManager, GameCameraSwitcher, CameraDolly, CameraShakeHelper,
              LightController>();

    types.Add<MonsterUnitMarker, TotemUnitMarker, SpellUnitMarker, CircleSpellDeploy, RectangleSpellDeploy,
              MonsterDeploy, MarkerController, CircleAreaMarker, ChangeTintColor, CustomCircleMesh>();

    // These three come from TechArt too.
    types.Add<TechArt::LayerGridData, TechArt::LayerGridManager, TechArt::CheckLayer>();
}

}  // namespace Tavro::Gameplay::Halvane
