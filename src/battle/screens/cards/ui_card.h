#pragma once

#include <optional>
#include <vector>

#include "ui/cards/card.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class UICardUnit;
class UIUnit;

/// The face of a card, wherever one is drawn: the template "cards/card". Each of its parts may be missing.
class UICard : public Engine::Component, public IUICard {
public:
    /// That of a list's unit.
    static UICard& Of(const UIUnit& unit);

    /// Takes a card and paints it; none hides the widget.
    void Show(std::shared_ptr<ICard> card, bool addUpdateEvent = false);

    const std::string& ExpandFileName() const override { return _expandFileName; }
    bool HasFrameShader() const override { return _hasFrameShader; }
    const std::shared_ptr<ICard>& CardData() const override { return _cardData; }
    void SetCardData(std::shared_ptr<ICard> card) override { SetCardData(std::move(card), false); }
    /// With `addUpdateEvent` it follows the player's copy of that card from now on.
    void SetCardData(std::shared_ptr<ICard> card, bool addUpdateEvent);
    void Refresh() override;

    void SetCardGrey(bool isGrey) override;
    void SetCardFace(Picture sprite) override;
    void SetCardBG(Picture sprite) override;
    void SetCardBGAlpha(float alpha);
    void SetCardFrames(Picture sprite) override;
    void SetCardFrameMaterial(Engine::Asset<Engine::Material> material) override;
    void SetCardSelected(Picture sprite) override;
    void SetCardSelected(bool isSelected);
    void SetCardMaskOutline(Picture sprite) override;
    void SetCardElement(Picture sprite) override;
    void SetCost(int cost) override;
    void SetDescription(const std::string& description) override;
    void SetCardRarity(const std::string& rarity) override;
    void SetCardLevel(const std::string& level) override;
    void SetCardLevel(const char* level) { SetCardLevel(std::string(level)); }  // else it would count as a switch
    void SetCardLevel(bool active);

    void SetCanEnhanceTip(bool active);
    void SetLevelUpTip(bool active);
    void SetNewTip(bool active);
    void SetCardLockTip(bool active);
    void SetCardLackTip(bool active);
    /// One below 1 leaves the caption as it is.
    void SetUnlockRank(int unlockLevel);
    void SetUnlockRank(bool active);

    void AddChangeEvent();
    void RemoveChangeEvent();
    /// Shows the card at the level at which the player has it now.
    void OnChangeEvent();
    void SetSelected(UIUnit* unit);

    static void Describe(Engine::Type<UICard>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;

    void OnCreate() override;
    void OnStart() override;
    void ApplyMaterials();

    Part<UICardUnit> _cardUnit;
    Part<Engine::Text> _cost, _description, _cardRarity, _cardLevel, _unlockRank;
    Part<Engine::CanvasImage> _cardBG, _cardFace, _cardFrames, _cardLevelImage, _cardElement;
    std::vector<Part<Engine::CanvasImage>> _greyParts;  // lose their colours with the picture
    Part<Engine::SceneObject> _cardSelected, _lockTip, _lackTip, _canEnhanceTip, _levelUpTip, _newTip;
    std::string _expandFileName;
    bool _hasFrameShader = true;

    std::shared_ptr<ICard> _cardData;
    std::optional<int32_t> _followedId;  // whose changes it hears of
    bool _isGrey = false;
    Engine::Asset<Engine::Material> _greyMaterial, _frameMaterial;
};

}  // namespace Tavro::Gameplay::Halvane
