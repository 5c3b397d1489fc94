#pragma once

#include <optional>
#include <string>

#include "battle/views/markers/deploy_mask.h"
#include "engine/input/pointer_event.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::Halvane {

class ICard;
enum class ClickResult : int32_t;
struct HVCardData;

/// A deploy marker: it shows where the dragged card will land, and the card is played where it stands. A battle has
/// one for each type of card; all hear of every drag, and the one whose type it is opens. The marker of a card that
/// waits for energy stays where it is, until the card is played or the next drag begins.
class UnitBaseMarker : public Engine::Component {
public:
    /// Null outside a battle.
    static UnitBaseMarker* Instance(HVUnitType type);

    virtual HVUnitType UnitType() const = 0;
    /// The card that is dragged, or waits, is this marker's.
    bool IsActive() const { return _isActive; }
    /// What lies on the ground: the root sprite, or the rectangle in its place.
    Engine::Renderer& AreaSprite() const;
    /// Where it stands on the ground; zero for other types than its own.
    Engine::Vec3 GetMarkerPos(HVUnitType type) const;

    static void Describe(Engine::Type<UnitBaseMarker>& type);

protected:
    void OnCreate() override;
    void OnStart() override { CloseRootSprite(); }

    /// Prepares for a card of its own type, by the record of level 1; false when that can't be shown.
    virtual bool CheckAvailable(const HVCardData& data) = 0;
    /// The pointer has moved: to a point of the ground, or off it.
    virtual void OnRaycast(const std::optional<Engine::Vec3>& hit) = 0;
    /// Its card has been let go of, whatever became of it.
    virtual void OnDragEnd() {}
    /// It shows nothing any more.
    virtual void OnClose() {}

    /// Gives both sprites the colour of spell areas.
    void TintAsArea();

    Engine::Ref<Engine::Renderer> _rootSprite, _rectangleSprite;
    bool _showsRectangle = false;

private:
    void OnClickHandCard(int id, int level);
    void OnDragStart(const Engine::Pointer& pointer, ICard* card);
    void OnDragging(const Engine::Pointer& pointer, bool onPlayGround);
    void OnCardEndDrag(const Engine::Pointer& pointer, ClickResult useResult);
    void SetKeepPos(const std::optional<Engine::Vec2>& pos) { _keepPos = pos; }

    void OpenMask(const HVCardData& card);
    void OpenRootSprite(const HVCardData& card);
    void CloseRootSprite();
    void Close();

    DeployMaskHelper _deployMaskHelper;
    std::optional<Engine::Vec2> _keepPos;  // where the tutorial pins it
    bool _isActive = false;
    Engine::Pointer _dragging, _waiting;  // of the card in the player's fingers, and of the one that waits for energy
};

}  // namespace Tavro::Gameplay::Halvane
