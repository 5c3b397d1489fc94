#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/scene.h"

namespace Tavro::Gameplay::Core::LoadUISceneSystem {

/// The root of a screen. A screen is a scene of its own, loaded over whatever is open, and found by the scene's name.
class IUIScene {
public:
    virtual ~IUIScene() = default;

    virtual std::string SceneName() const = 0;
    virtual Engine::Scene* Scene() const = 0;
    virtual void UnloadSceneAsync() = 0;
    /// Called when the screen ends.
    virtual void RigistOnDestroyEvent(const Foundation::Handler<void()>& handler) = 0;
    virtual void UnRigistOnDestroyEvent(const Foundation::Handler<void()>& handler) = 0;
    /// Shows or hides all root objects of the scene.
    virtual void SetSceneActive(bool isActive) = 0;
};

/// Announces itself to whoever waits for the screen, as soon as it is created and again whenever it is asked for. A
/// screen that overrides OnCreate or OnDestroy calls these first.
class UIScene : public Engine::Component, public IUIScene {
public:
    std::string SceneName() const override { return Scene()->Name(); }
    Engine::Scene* Scene() const override { return Object().Scene(); }
    void UnloadSceneAsync() override;
    void RigistOnDestroyEvent(const Foundation::Handler<void()>& handler) override { _onDestroy.Add(handler); }
    void UnRigistOnDestroyEvent(const Foundation::Handler<void()>& handler) override { _onDestroy.Remove(handler); }
    void SetSceneActive(bool isActive) override;

    static void Describe(Engine::Type<UIScene>& type);

protected:
    void OnCreate() override;
    void OnDestroy() override;

    /// It no longer answers when it is asked for.
    void RemoveListener();

private:
    void Announce();

    std::string _listenerSceneName;
    Foundation::Event<> _onDestroy;
};

/// A screen that waits for its turn: the next one plays when the one before it has gone.
class UIPopup : public UIScene {
public:
    virtual void Play() {}
    static void Describe(Engine::Type<UIPopup>& type);

protected:
    void OnCreate() override;
    void OnDestroy() override;
};

/// The scenes of screens that code asks for by name.
namespace UIName {
inline constexpr char HV2_Login[] = "HV2_Login";
inline constexpr char UI_Account_L[] = "UI_Account_L";
inline constexpr char UI_Account_P[] = "UI_Account_P";
inline constexpr char UI_BundleDownloading_L[] = "UI_BundleDownloading_L";
inline constexpr char UI_ChannelChat_L[] = "UI_ChannelChat_L";
inline constexpr char UI_Loading[] = "UI_Loading";
inline constexpr char UI_Loading_L[] = "UI_Loading_L";
inline constexpr char UI_Loading_P[] = "UI_Loading_P";
inline constexpr char UI_Login_L[] = "UI_Login_L";
inline constexpr char UI_MainMenu_L[] = "UI_MainMenu_L";
inline constexpr char UI_PlayerCreate_L[] = "UI_PlayerCreate_L";
inline constexpr char UI_PlayerCreate_P[] = "UI_PlayerCreate_P";
inline constexpr char UI_PlayerCreate01[] = "UI_PlayerCreate01";
inline constexpr char UI_PopupConfirm[] = "UI_PopupConfirm";
inline constexpr char UI_PopupLocalization[] = "UI_PopupLocalization";
inline constexpr char UI_ShortLoading[] = "UI_ShortLoading";
inline constexpr char UI_TitleInfo[] = "UI_TitleInfo";
}  // namespace UIName

}  // namespace Tavro::Gameplay::Core::LoadUISceneSystem
