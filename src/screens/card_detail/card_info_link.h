#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/scene_event.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

class UIUnit;

/// BattleCard::EmptyCard stands for none.
using VexoBattleCardEvent = Engine::SceneEvent<BattleCard>;

/// The card that a list's unit shows, or the empty one.
BattleCard CardOfUnit(const UIUnit* unit);

/// Hands the card of a list's unit to the card detail, also to one whose scene is still loading. The one whose event is
/// wired receives; a list takes the template "card_detail/link".
class UICardInfoMessageHelper : public Engine::Component {
public:
    static constexpr std::string_view MessagePrefix = "UICardInfoMessageHelper_";
    static constexpr std::string_view ReBroadcastPrefix = "Re_";

    void SendMessage(UIUnit* unit);
    void OnReceiveMessage(const BattleCard& card);
    /// Answers a receiver that came late.
    void ReBroadcastMessage(UICardInfoMessageHelper* receiver);

    static void Describe(Engine::Type<UICardInfoMessageHelper>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    Engine::Ref<Engine::SceneObject> _window;
    std::string _message;
    VexoBattleCardEvent _onReceiveMessage;

    std::string _fullMessage, _reBroadcastMessage;
    bool _reBroadcastAdded = false;
    std::optional<BattleCard> _cardInfo;  // until a receiver has it: many lists share one name
};

}  // namespace Tavro::Gameplay::Halvane
