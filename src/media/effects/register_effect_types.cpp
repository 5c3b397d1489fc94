/*
 * Adds the effect types to the given registry and sets EffectPack::Load as the loader for packs in
 * the asset table that is current at the time of the call.
 */
#include "media/effects/effect.h"
#include "media/effects/effect_components.h"
#include "media/effects/effect_manager.h"
#include "media/effects/effect_pack.h"
#include "media/effects/effect_player.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterEffectTypes(Engine::TypeRegistry& types) {
    using namespace Framework::EffectSystem;
    types.Add<EffectConfig, EffectPack, EffectManager, EffectPlayer, TransformEffectPlayer, Attacher,
              TransformEffectCreater, EffectTester>();
    Engine::AssetTable::Current().SetLoader<EffectPack>(&EffectPack::Load);
}

}  // namespace Tavro
