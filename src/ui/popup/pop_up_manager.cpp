#include "ui/popup/pop_up_manager.h"

#include "ui/popup/ui_pop_up_middle_module_config.h"
#include "ui/popup/ui_pop_up_page.h"
#include "ui/popup_modules/simple_modules.h"
#include "ui/view/ui_config.h"
#include "ui/view/ui_manager.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

namespace {

struct LoadedPopUp {
    Ref<IUIManager> Manager;
    Ref<SceneObject> PageObject;
    Ref<IUIPopUpPage> Page;

    static LoadedPopUp& Current() { return Engine::Game::Current().System<LoadedPopUp>(); }
};

bool CheckPageIsReady() {
    if (!LoadedPopUp::Current().Page) DebugLogger::LogError("PopModule Not Ready...");
    return static_cast<bool>(LoadedPopUp::Current().Page);
}

}  // namespace

void PopUpManager::Load() {
    LoadedPopUp::Current().Manager = FakeUIManager::Instance();
    LoadModule();
}

void PopUpManager::LoadModule() {
    auto& loaded = LoadedPopUp::Current();
    if (loaded.Page || !loaded.Manager) return;
    loaded.Manager->LoadUI<IUIPopUpPage>(UIConfig::Instance().GetUIPrefabPath("PopUpPage"),
                                         [&loaded](SceneObject* page) {
                                             page->SetActive(false);
                                             loaded.PageObject = page;
                                             loaded.Page = page->Get<IUIPopUpPage>();
                                             loaded.Page->SetMaskButtonCallBack(&ClosePopUp);
                                         });
}

void PopUpManager::UnLoad() {
    auto& loaded = LoadedPopUp::Current();
    loaded.Page = nullptr;
    if (loaded.Manager) loaded.Manager->UnloadUI(std::exchange(loaded.PageObject, nullptr).Get());
}

bool PopUpManager::IsOpening() {
    const auto& page = LoadedPopUp::Current().PageObject;
    return page && page->IsActiveSelf();
}

void PopUpManager::PopUp(bool haveTitle, const std::string& title, const Action& onTitleClose,
                         IUIPopUpBase* middleModule, const AddButtons& addButtons) {
    if (!CheckPageIsReady()) return;
    if (IsOpening()) {
        DebugLogger::Log("另一個pop up正在開啟中...覆蓋");
        ClosePopUp();
    }
    const auto& loaded = LoadedPopUp::Current();
    if (IUITitleBar* bar = haveTitle ? loaded.Page->OpenModule<IUITitleBar>() : nullptr) {
        bar->OnCloseClick.Add(onTitleClose);
        bar->SetTitle(title);
    }
    loaded.Page->InsertModule(middleModule);
    if (auto* bottom = loaded.Page->OpenModule<IUIPopUpBottomModule>()) addButtons.Notify(*bottom);
    loaded.PageObject->Get<IUIBase>()->OpenUI();
}

void PopUpManager::ClosePopUp() {
    if (const auto& page = LoadedPopUp::Current().PageObject) page->Get<IUIBase>()->CloseUI();
}

void PopUpManager::ShowMessage(bool haveTitle, const std::string& title, const Action& onTitleClose,
                               const std::string& message, const std::vector<ButtonInfo>& buttons) {
    constexpr auto kind = PopUpEnum::PopUp::SimpleMessage;
    const auto* config = UIPopUpMiddleModuleConfig::Instance().GetModuleConfig(kind);
    if (!config) return DebugLogger::LogError("TestLoadMiddlePrefab: Can't Find Config->{0}", kind);
    if (!CheckPageIsReady()) return;
    LoadedPopUp::Current().Manager->LoadUI<IUIPopUpSimpleMessage>(config->PrefabPath, [&](SceneObject* module) {
        module->Get<IUIPopUpSimpleMessage>()->SetMessage(message);
        PopUp(haveTitle, title, onTitleClose, module->Get<IUIPopUpBase>(), [&](IUIPopUpBottomModule& bottom) {
            for (const ButtonInfo& button : buttons)
                bottom.AddButton(button);
        });
    });
}

void PopUpManager::ShowMessageBox(const std::string& title, const std::string& message) {
    ShowMessage(true, title, &ClosePopUp, message,
                {{.Identify = 1, .Style = 1, .Content = "OK", .Handler = &ClosePopUp}});
}

void PopUpManager::OpenSimpleConfirm(bool haveTitle, const std::string& title, const Action& onTitleClose,
                                     const std::string& message, const ButtonInfo& yes, const ButtonInfo& no) {
    ShowMessage(haveTitle, title, onTitleClose, message, {yes, no});
}

}  // namespace Tavro::Gameplay::Core::UI
