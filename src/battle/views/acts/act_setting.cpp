#include "battle/views/acts/act_setting.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void ActData::Describe(Engine::Type<ActData>& type) {
    type.Field("DelayTime", &ActData::DelayTime).Field("ActType", &ActData::ActType);
    type.Field("StartType", &ActData::StartType).Field("Curve", &ActData::Curve);
    type.Field("SwitchRendererState", &ActData::SwitchRendererState).Field("Args", &ActData::Args);
}

void ActGroupData::Describe(Engine::Type<ActGroupData>& type) {
    type.Field("ID", &ActGroupData::ID).Field("ActDatas", &ActGroupData::ActDatas);
}

void ActSetting::Describe(Engine::Type<ActSetting>& type) { type.Field("ActGroupDatas", &ActSetting::ActGroupDatas); }

const ActGroupData* ActSetting::GetData(int32_t id) const {
    const auto found = std::ranges::find(ActGroupDatas, id, &ActGroupData::ID);
    return found == ActGroupDatas.end() ? nullptr : &*found;
}

}  // namespace Tavro::Gameplay::Halvane
