#include "media/effects/effect.h"
#include "media/effects/effect_components.h"
#include "media/effects/effect_manager.h"
#include "media/effects/effect_pack.h"
#include "media/effects/effect_player.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterEffectTypes(Engine::TypeRegistry& types) {
    using namespace Framework::EffectSystem;
    types.Add<EffectConfig>();
    types.Add<EffectPack>();
    types.Add<EffectManager>();
    types.Add<EffectPlayer>();
    types.Add<TransformEffectPlayer>();
    types.Add<Attacher>();
    types.Add<TransformEffectCreater>();
    types.Add<EffectTester>();
    Engine::AssetTable::Current().SetLoader<EffectPack>(&EffectPack::Load);
}

}  // namespace Tavro
