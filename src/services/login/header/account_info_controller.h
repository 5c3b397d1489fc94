#pragma once

#include <memory>
#include <optional>
#include <string>

#include "framework/ui_scene.h"
#include "services/agents/account_info_agent.h"

// The account's header: name, level and experience in one part; action points (AP), money and diamonds in the other.
namespace Tavro::Gameplay::Core::AccountInfo {

class IUIAccountInfo {
public:
    virtual ~IUIAccountInfo() = default;
    virtual void SetHeroIcon(int32_t id) = 0;
    virtual void SetPlayerName(const std::string& name) = 0;
    virtual void SetExp(int32_t exp) = 0;
    virtual void SetExpMax(int32_t expMax) = 0;
    /// `showUI` opens the level-up window when the level is another.
    virtual void SetLv(int32_t lv, int32_t ap, bool showUI) = 0;
};

/// Negative values are ignored.
class IUIAccountResource {
public:
    virtual ~IUIAccountResource() = default;
    virtual void SetAP(int64_t ap) = 0;
    virtual void SetAPMax(int64_t apMax) = 0;
    virtual void SetMoney(int64_t money) = 0;
    virtual void SetDiamond(int64_t diamond) = 0;
    /// The server's time and that of the last point, in ticks; the seconds that a point takes.
    virtual void SetAPRecover(int64_t tickNow, int64_t tickLast, int32_t recoverTime) = 0;
};

/// Keeps the header's values as the agent tells them, and shows them in the parts that are visible.
class AccountInfoController : public Foundation::Tracked {
public:
    /// Either view may be missing.
    void Init(PlayerAccount::AccountInfoAgent& agent, Engine::Ref<IUIAccountInfo> infoUI,
              Engine::Ref<IUIAccountResource> resourceUI);
    /// A part that is shown again catches up.
    void SetUIActive(std::optional<bool> infoUI, std::optional<bool> resourceUI);

    void OnLongInfoRefresh(Common::PlayerInfoDataPropertyLongType type, int64_t value);
    void OnStringInfoRefresh(Common::PlayerInfoDataPropertyStringType type, const std::string& value);
    void OnCheckTime(int64_t time);

private:
    void LvUpRefresh(int32_t level);
    void ShowInfo();
    void ShowResources();
    void ShowRecovery();

    Engine::Ref<IUIAccountInfo> _infoUI;
    Engine::Ref<IUIAccountResource> _resourceUI;
    std::string _playerName;
    int32_t _heroID = 0, _exp = 0, _expMax = 0, _lv = 0, _ap = 0, _apMax = 0, _apTime = 0, _diamond = 0;
    int64_t _gold = 0, _timeNow = -1, _timeLast = -1;
    bool _showLvUp = false, _showInfo = false, _showResource = true;
};

class UIAccountTitle;
class UIResourceCustom;

/// Puts agent, controller and the two views of a screen together.
class AccountInfoHelper : public LoadUISceneSystem::UIScene {
public:
    void SetAccountUIActive(bool isActive);
    void SetResourceUIActive(bool isActive);

    static void Describe(Engine::Type<AccountInfoHelper>& type);

private:
    void OnCreate() override;

    Engine::Ref<UIAccountTitle> _infoUI;
    Engine::Ref<UIResourceCustom> _resourceUI;
    std::unique_ptr<PlayerAccount::AccountInfoAgent> _accountAgent;
    AccountInfoController _controller;
};

}  // namespace Tavro::Gameplay::Core::AccountInfo
