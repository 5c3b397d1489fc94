#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/toggle.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane::PlayerInfo {

/// One head icon to choose. A locked one tells how it is earned.
class UIHeadIcon : public Engine::Component {
public:
    void SetIcon(int32_t tableId, std::string iconId, std::string unlockHint);
    void SetLock(bool isLocked);
    void SetRead(bool isRead) { _isRead = isRead; }
    void Select() { _toggle->SetIsOn(true); }

    const std::string& IconId() const { return _iconId; }
    int32_t TableId() const { return _tableId; }
    bool IsRead() const { return _isRead; }

    static void Describe(Engine::Type<UIHeadIcon>& type);

private:
    void OnCreate() override;
    void ExplainLock();

    Engine::Ref<Engine::CanvasImage> _icon;
    Engine::Ref<Engine::SceneObject> _lockObj;
    Engine::Ref<Engine::Toggle> _toggle;
    Engine::Ref<Engine::Button> _lockBtn;
    std::string _unlockExplainKey, _iconId;
    int32_t _tableId = 0;
    bool _isRead = false;
};

/// A section of the viewer: the icons of one LayoutOrder. They are named by their pictures.
class UIHeadIconGroup : public Engine::Component {
public:
    int32_t Type() const { return _typeIndex; }
    /// It starts locked.
    void AddIcon(Engine::SceneObject* object, int32_t tableId, std::string iconId, std::string unlockHint);
    UIHeadIcon* GetIcon(const std::string& iconId) const;
    void SelectIcon(const std::string& iconId);
    void SetLockAndRead(const std::string& iconId, bool isLocked, bool isRead);

    static void Describe(Engine::Type<UIHeadIconGroup>& type);

private:
    int32_t _typeIndex = 0;
    Engine::Ref<Engine::SceneObject> _iconContainer;
    std::vector<Engine::Ref<UIHeadIcon>> _icons;
};

/// The panel in which the player picks a head icon from all that there are.
class UIHeadIconViewer : public Engine::Component {
public:
    void SelectIcon(int32_t tableId);
    void SetLockAndRead(int32_t tableId, bool isLocked, bool isRead);

    static void Describe(Engine::Type<UIHeadIconViewer>& type);

private:
    /// Where an icon stands; without a group when it doesn't.
    struct Place {
        UIHeadIconGroup* Group = nullptr;
        std::string IconId;
    };

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override { UpdateIconState(); }

    void Init();
    void UpdateIconState();
    UIHeadIconGroup* GroupOf(int32_t type) const;
    Place PlaceOf(int32_t tableId) const;
    void SwitchAllOff();
    void Confirm();
    void Cancel();

    Engine::Ref<Engine::SceneObject> _iconTemp;
    Engine::Ref<Engine::Button> _confirmBtn, _cancelBtn;
    Engine::Ref<Engine::ToggleGroup> _toggleGroup;
    std::vector<Engine::Ref<UIHeadIconGroup>> _iconGroups;
};

}  // namespace Tavro::Gameplay::Halvane::PlayerInfo
