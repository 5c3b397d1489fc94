#pragma once

#include <string>

#include "assets/factories/sprite_factory.h"
#include "battle/screens/cards/ui_card.h"
#include "engine/animation/ease.h"
#include "engine/core/component.h"
#include "engine/core/math.h"
#include "engine/core/scene_event.h"
#include "foundation/event.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Engine {

class CanvasImage;
class LocalisedText;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// What one day of the sign-in gives.
struct UIWeeklyLoginInfo {
    Halvane::HVRewardType HVRewardType = Halvane::HVRewardType::None;
    SpriteSystem::SpriteType SpriteType = SpriteSystem::SpriteType::Merchants;
    std::shared_ptr<BattleCard> CardData;
    std::string IconName;
    std::string DescTerm, DescText;  ///< the second for a day without a term
    bool IsSign = false;
};

/// The tile of a day.
class UIWeeklyLoginElement : public Engine::Component {
public:
    void RefreshInfo(const UIWeeklyLoginInfo& info);
    /// Stamps the day, and goes on when the stamp has stood for a moment.
    void PlaySignAnim(Foundation::Handler<void()> then);

    static void Describe(Engine::Type<UIWeeklyLoginElement>& type);

private:
    bool IsRefreshIconByData = true;
    Engine::Ref<Engine::CanvasImage> Icon;
    Engine::Ref<Engine::LocalisedText> DescText;
    Engine::Ref<Halvane::UICard> UICard;
    Engine::SceneEvent<> PlaySignAnimEvent, OnSignedEvent, OnUnsignedEvent;
    int64_t _playSignDuration = 1000;  // milliseconds
};

/// The stamp on a day's tile.
class UISignIcon : public Engine::Component {
public:
    void PlaySignAnim();
    /// As it stands after its animation.
    void Signed();

    static void Describe(Engine::Type<UISignIcon>& type);

private:
    Engine::Colour _colorForm{1, 1, 1, 0}, _colorTo{1};
    Engine::Vec3 _scaleFrom{5}, _scaleTo{1};
    Engine::Vec3 _rotaionFrom{0}, _rotaionTo{0, 0, 360};  // the second is a turn from the first
    float _colorDuration = 0.2f, _scaleDuration = 0.2f, _rotaionDuraion = 0.2f;
    Engine::Ease _colorEase = Engine::Ease::Linear, _scaleEase = Engine::Ease::ExpoIn,
                 _rotaionEase = Engine::Ease::Linear;
    Engine::SceneEvent<> _playSignStart;
};

}  // namespace Tavro::Gameplay::Halvane
