#pragma once

#include <functional>
#include <limits>
#include <optional>

#include "engine/input/pointer_event.h"
#include "framework/ui_scene.h"
#include "records/card_records.h"
#include "ui/view/engine_names.h"

namespace Tavro::Framework {
class SceneAdditiveHelper;
}

namespace Tavro::Gameplay::Halvane {

class DragableItem;
class UICardGroup;
class UIDeckUnit;
class UIMessageHelper;
class UIScrollDeckGroupHelper;
class UIUnit;

/// The id of a deck that stands in none of the player's slots.
inline constexpr int32_t NoSlotDeckId = std::numeric_limits<int32_t>::max();

/// The scene "UI_CopyDeck": the player drops a deck on one of the slots, or taps one, and the copy is saved there. The
/// deck is the one that is being edited, unless another is handed over.
class UICopyDeckHelper : public Core::LoadUISceneSystem::UIScene {
public:
    /// For another player's deck. When it is copied, the profile closes and the lobby turns to the decks.
    bool SetCopyDeckInfo(const HVDeckInfoData* deck);
    void ConfirmCopyDeckInfo();

    static void Describe(Engine::Type<UICopyDeckHelper>& type);

private:
    template <class T>
    using Part = Engine::Ref<T>;

    void OnCreate() override;
    void OnStart() override;
    bool InitValidation() const;
    void TryGetEditDeckInfo();
    std::vector<UIDeckUnit*> Slots() const;

    void OnToggleChangedHandler(UIUnit* unit, bool isOn);
    void OnClickHandler(UIUnit* unit);
    void OnRespDeck(HVCardAck ack);

    void OnDrag(const Engine::Pointer& pointer);
    void OnEndDrag(const Engine::Pointer&);
    void PutDragPartBack();

    Part<UIDeckUnit> _copyDeck;
    Part<Engine::SceneObject> _copyPopupUI;
    Part<UIDeckUnit> _sourceDeck, _targetDeck;
    Part<UICardGroup> _sourceCardGroup, _targetCardGroup;
    Part<Engine::Button> _confirmOverwriteButton;
    Part<Framework::SceneAdditiveHelper> _backToDeckListFromDeckEditorHelper, _backToDeckListFromPlayerInfoHelper;
    Part<UIMessageHelper> _msgActivateWaitingUI, _msgInactivateWaitingUI;

    Part<UIScrollDeckGroupHelper> _scrollGroup;
    std::optional<HVDeckInfoData> _onEditDeckInfo, _targetDeckInfo;  // the source, and its copy
    std::function<void()> _onCopyConfirmedEvents;
    bool _hasSend = false;

    Part<DragableItem> _dragableItem;
    Engine::Vec2 _defaultDeckUnitPosition{0};
    Part<UIDeckUnit> _overlapUnit;  // the slot under the finger
};

}  // namespace Tavro::Gameplay::Halvane
