#include "battle/views/acts/act_setting.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void ActData::Describe(Engine::Type<ActData>& type) {
    type.Fields(TAVRO_MEMBERS(ActData, DelayTime, ActType, StartType, Curve, SwitchRendererState, Args));
}

void ActGroupData::Describe(Engine::Type<ActGroupData>& type) {
    type.Fields(TAVRO_MEMBERS(ActGroupData, ID, ActDatas));
}

void ActSetting::Describe(Engine::Type<ActSetting>& type) { type.Fields(TAVRO_MEMBERS(ActSetting, ActGroupDatas)); }

const ActGroupData* ActSetting::GetData(int32_t id) const {
    const auto found = std::ranges::find(ActGroupDatas, id, &ActGroupData::ID);
    return found == ActGroupDatas.end() ? nullptr : &*found;
}

}  // namespace Tavro::Gameplay::Halvane
