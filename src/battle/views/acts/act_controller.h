#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

class ActBase;
class EntityUnit;
struct ActGroupData;

/// Plays one group of acts at a time on its unit.
class ActController : public Engine::Component {
public:
    /// All acts of the group have ended.
    Engine::Event<> OnEnd;

    /// Ignored while a group plays, and for an id without one.
    void CreateAct(int32_t id, EntityUnit& actor);
    void ReleaseActs();
    bool IsPlaying() const { return !_currentActs.empty(); }

    static void Describe(Engine::Type<ActController>&) {}

private:
    void OnUpdate() override;
    void InitActs(const ActGroupData& groupData, EntityUnit& actor);
    void PlayAct();
    void OnActEnd(ActBase& endAct);

    std::vector<std::shared_ptr<ActBase>> _currentActs;
    size_t _currentEndNum = 0;
};

}  // namespace Tavro::Gameplay::Halvane
