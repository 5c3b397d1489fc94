#pragma once

#include <vector>

#include "engine/render/lod_group.h"

namespace Tavro::Art {

/// Holds every group of detail levels on and below its object at the finest one, and never lets go.
class LODctrl final : public Engine::Component {
public:
    int32_t ForceLodState = 0;  // only stored

    static void Describe(Engine::Type<LODctrl>& type) { type.Fields(TAVRO_MEMBERS(LODctrl, ForceLodState)); }

private:
    void OnStart() override {
        const auto groups = Object().GetAllInChildren<Engine::LodGroup>();
        _tempLODs.assign(groups.begin(), groups.end());
    }
    void OnUpdate() override {
        for (const auto& group : _tempLODs) {
            if (group) group->ForcedLevel = 0;
        }
    }

    std::vector<Engine::Ref<Engine::LodGroup>> _tempLODs;
};

}  // namespace Tavro::Art
