#pragma once

#include "battle_props.h"
#include "framework/message_cmd.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

/// The whole client with its real flow, whose battle scenes hold only the phases, a camera and a hand without a
/// picture.
class BareStage : public WholeGame {
public:
    explicit BareStage(std::string battleScene = R"([{"template": "battle/flow"}, {"Camera": {}}])") {
        FrameTime = 0.05;
        BeforeStart = [this, battleScene] {
            Game.Types.Add<PlainHand, PlainEnergyBar>();
            Game.Content.Provide("Scenes/Battle.json", battleScene);
            Game.Content.Provide("Scenes/UI_Battle.json", R"([{"PlainHand": {}, "PlainEnergyBar": {}}])");
            for (const auto* scene : {"BattleArt_Meadow", "OtherArt", "UI_BattleOpening", "UI_BattleEnding",
                                      "UI_BattleObserver", "UI_BattleReplay"})
                Game.Content.Provide(Foundation::Format("Scenes/{0}.json", scene), "[]");
        };
    }

    /// Until the battle's first tick has run.
    bool RunIntoBattle(std::string_view state, Place place = Place::current()) {
        return RunUntilSettled(state, Patience, place) &&
               RunUntil([] { return HVBattleAgent::Instance().BattleField()->CurTick > 0; }, Patience, place);
    }
};

}  // namespace Tavro::Gameplay::Halvane::SessionTest
