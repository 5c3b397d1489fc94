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
    types.Add<BattleFieldBuilderConfig>();
    types.Add<BattleMarkerConfig>();
    types.Add<TechArt::GridAtlasData>();
    types.Add<TechArt::GridMeshBuilder>();
    types.Add<BattleFieldBuilder>();
    types.Add<CellFlash>();
    types.Add<BattleFieldEffectController>();
    types.Add<BattlePreloadData>();
    types.Add<DropableItem>();
    types.Add<DragAndDropController>();

    types.Add<CameraConfig>();
    types.Add<CameraController>();
    types.Add<CameraManager>();
    types.Add<GameCameraSwitcher>();
    types.Add<CameraDolly>();
    types.Add<CameraShakeHelper>();
    types.Add<LightController>();

    types.Add<MonsterUnitMarker>();
    types.Add<TotemUnitMarker>();
    types.Add<SpellUnitMarker>();
    types.Add<CircleSpellDeploy>();
    types.Add<RectangleSpellDeploy>();
    types.Add<MonsterDeploy>();
    types.Add<MarkerController>();
    types.Add<CircleAreaMarker>();
    types.Add<ChangeTintColor>();
    types.Add<CustomCircleMesh>();

    types.Add<TechArt::LayerGridData>();
    types.Add<TechArt::LayerGridManager>();
    types.Add<TechArt::CheckLayer>();
}

}  // namespace Tavro::Gameplay::Halvane
