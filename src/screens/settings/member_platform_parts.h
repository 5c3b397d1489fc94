#pragma once

#include <vector>

#include "engine/core/scene_object.h"

namespace Tavro::Gameplay::Halvane {

/// Takes away what speaks of linking the account, where the servers have no member platform to link it with.
class MemberPlatformParts : public Engine::Component {
public:
    static void Describe(Engine::Type<MemberPlatformParts>& type);

private:
    void OnCreate() override;

    std::vector<Engine::Ref<Engine::SceneObject>> _parts;
};

}  // namespace Tavro::Gameplay::Halvane
