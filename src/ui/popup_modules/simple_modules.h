#pragma once

#include <string>

#include "ui/icons/icon_data.h"
#include "ui/popup/ui_pop_up_base.h"

namespace Tavro::Gameplay::Core::UI {

/// Of the icons in all modules.
inline constexpr float ModuleIconSize = 100;

/// Of some goods, for authors who look at a module alone.
std::shared_ptr<IconInfoData> SampleIcon(const std::string& goods, int64_t count);

class IUIPopUpSimpleMessage {
public:
    virtual ~IUIPopUpSimpleMessage() = default;
    virtual void SetMessage(const std::string& message) = 0;
};

/// A middle module that is a text.
class UIPopUpSimpleMessage : public UIPopUpBase, public IUIPopUpSimpleMessage {
public:
    void SetMessage(const std::string& message) override;
    void FitBackGround(float width, float, float offset) override {
        SetLayoutWidth(_layoutElement.Get(), width - 2 * offset);
    }
    void ShowSample() override { SetMessage("A message, as long as it has to be."); }

    static void Describe(Type<UIPopUpSimpleMessage>& type);

private:
    Ref<Text> _simpleMessage;
    Ref<LayoutElement> _layoutElement;
};

class IUIPopUpReward {
public:
    virtual ~IUIPopUpReward() = default;
    virtual void SetMessage(const std::string& message) = 0;
    virtual void SetTakenStatus(bool isTaken) = 0;
    virtual void SetIcon(const IconList& icons) = 0;
};

/// A middle module with a text, the icons of a reward, and a mark for one that was taken.
class UIPopUpReward : public UIPopUpBase, public IUIPopUpReward {
public:
    void SetMessage(const std::string& message) override;
    void SetTakenStatus(bool isTaken) override;
    void SetIcon(const IconList& icons) override;
    void FitBackGround(float width, float, float offset) override {
        SetLayoutWidth(_layoutElement.Get(), width - 2 * offset);
    }
    void ShowSample() override;

    static void Describe(Type<UIPopUpReward>& type);

private:
    Ref<Text> _message;
    Ref<SceneObject> _iconContainer;
    Ref<LayoutElement> _layoutElement;
    Ref<CanvasImage> _alreadyTaken;
};

}  // namespace Tavro::Gameplay::Core::UI
