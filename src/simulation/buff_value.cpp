/*
 * Adds one buff record's values, kind by kind, to a holder's running sums.
 */
#include "simulation/buff_value.h"

#include "foundation/log.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

void HVBuffValue::SumUp(int32_t buffId, int32_t buffLv) {
    const auto* buff = HVUnitDataMgr::GetBuffData(buffId, buffLv);
    if (!buff) {
        Foundation::ShareLogger::Instance().Error("[HVBuffValue.SumUp] invalid buffId = {0}, buffLv = {1}", buffId,
                                                  buffLv);
        return;
    }
    // Nothing is reset here: summing a buff worth 30 twice gives 60, so a fresh sum needs Clear
    // first.
    for (size_t kind = 0; kind < ValueList.size(); ++kind)
        ValueList[kind] += buff->OwnBuffValue.ValueList[kind];
}

}  // namespace Tavro::Gameplay::Halvane
