#pragma once

#include <optional>
#include <vector>

#include "engine/core/routine.h"
#include "framework/message_cmd.h"
#include "records/card_records.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

class UICard;
class UICardLevelUpAttr;
class UIExpBar;

/// One card with its texts and attributes. The player's own can be raised a level for Dust, which plays a show; while
/// the flag "IsOtherPlayerInfo" is set, a card counts as somebody else's. It hides itself until it is opened.
class UICardInfoHelper : public UIHelper {
public:
    static constexpr char MonsterCardTypeTerm[] = "HV2/CardEditor/CardTypeMonsterCard";
    static constexpr char TotemCardTypeTerm[] = "HV2/CardEditor/CardTypeTotem";
    static constexpr char SpellCardTypeTerm[] = "HV2/CardEditor/CardTypeSpell";

    /// Whether a level-up is offered now.
    bool CanEnhance = true;

    void Start() override;
    /// The empty card closes it.
    void SetCard(const BattleCard& card);

    // The level-up button, and the two answers of its confirmation.
    void OnClickCardEnhace();
    void OnConfirmLevelUp();
    void OnCancelLevelUp();

    void DestroyObject(Engine::SceneObject* object);

    /// Whether all members of the show's present phase are ready.
    bool CheckReady() const;
    void CollectCheckReadyAction(MessageSystem::ICheckReady* member);

    static void Describe(Engine::Type<UICardInfoHelper>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;

    void OnCreate() override;
    void OnDisable() override;

    void SetUnitTypeName(HVUnitType type);
    void SetExp(const HVCardInfoData* owned);
    bool EnhanceAvailable();
    void CreateAttrUI();
    void HideAttrs();

    /// Offers the level-up again once no answer can come any more.
    Engine::Routine GiveUp();
    /// Whether this detail has asked.
    bool OnAnswer();
    void OnRespLevelUp(HVCardAck ack);
    void OnCardToExp(const HVCardInfoData* raised);
    Engine::Routine Run(std::optional<HVCardInfoData> raised);
    void OnExpBarFinish();

    Part<UICard> _cardObj;
    Part<UIExpBar> _uiExpBar;
    Part<Engine::SceneObject> _privateInfo, _priceInfo, _topLevelTip;
    Part<Engine::LocalisedText> _locCardName, _locCardDesc, _unitTypeName;
    Part<Engine::Text> _cardrarity, _carddustnow, _carddustneed, _askdustneed;
    Part<Engine::Button> _cardenhace;
    Part<Engine::SceneObject> _attrSource;
    float _attrLevelUpDuration = 0.5f;  // of one row, and from one row to the next
    float _attrLevelUpDelay = 1;        // before the first row

    std::vector<Part<MessageSystem::ICheckReady>> _checkReadys;
    std::vector<Part<UICardLevelUpAttr>> _attrs;
    std::optional<BattleCard> _battleCard;
    const HVCardData *_cardData = nullptr, *_cardDataNextLv = nullptr;
    float _maxExp = 0, _nextLvMaxExp = 0, _currentExp = 0;
    bool _isOtherPlayer = false;
    int32_t _askedCardId = 0;  // whose level-up awaits its answer
    Engine::Routine _givingUp;
};

}  // namespace Tavro::Gameplay::Halvane
