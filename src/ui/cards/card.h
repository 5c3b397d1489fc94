#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/event.h"

namespace Tavro::Engine {

class Material;
struct Sprite;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

class IUICard;

/// A card as the hand and the card widgets see it. It is held by shared pointers.
class ICard {
public:
    virtual ~ICard() = default;

    int32_t ID = 0;
    int32_t Level = 0;
    int32_t Cost = 0;
    /// Its slot in the battle hand; -1 when it isn't in it.
    int32_t HandCardIndex = 0;

    /// Paints itself onto a widget.
    virtual void RefreshUI(IUICard& uiCard) = 0;
};

/// The widget that a card paints itself onto: the card knows its data and the names of its pictures, the widget only
/// shows what it is given.
class IUICard {
public:
    using Picture = std::shared_ptr<Engine::Sprite>;

    virtual ~IUICard() = default;

    /// After the face picture has been set.
    Foundation::Event<> OnRefreshFinish;
    // For its owner's own use.
    int Index = 0;
    bool UseResult = false;

    /// Appended to the names of its pictures, to pick a variant of the art.
    virtual const std::string& ExpandFileName() const = 0;
    virtual bool HasFrameShader() const = 0;
    virtual const std::shared_ptr<ICard>& CardData() const = 0;

    virtual void SetCardGrey(bool isGrey) = 0;
    virtual void SetCardFace(Picture sprite) = 0;
    virtual void SetCardBG(Picture sprite) = 0;
    virtual void SetCardFrames(Picture sprite) = 0;
    /// Null is the plain one.
    virtual void SetCardFrameMaterial(std::shared_ptr<Engine::Material> material) = 0;
    virtual void SetCardSelected(Picture sprite) = 0;
    virtual void SetCardMaskOutline(Picture sprite) = 0;
    virtual void SetCost(int cost) = 0;
    virtual void SetDescription(const std::string& description) = 0;
    virtual void SetCardRarity(const std::string& rarity) = 0;
    virtual void SetCardLevel(const std::string& level) = 0;
    virtual void SetCardElement(Picture sprite) = 0;
    /// Nothing is painted until Refresh.
    virtual void SetCardData(std::shared_ptr<ICard> card) = 0;
    /// Paints its card; without one it hides.
    virtual void Refresh() = 0;
};

}  // namespace Tavro::Gameplay::Halvane
