#pragma once

#include <array>
#include <vector>

#include "services/login/header/account_info_controller.h"
#include "ui/view/ui_base.h"

namespace Tavro::Engine {
class Button;
class CanvasImage;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {
class UIPageTitleValueInfo;
}

namespace Tavro::Gameplay::Core::AccountInfo {

/// What both resource bars share: the values, AP that come back over time, and the tip that tells when.
class ResourceBar : public UI::UIBase, public IUIAccountResource {
public:
    int64_t AP() const { return _ap; }
    int64_t APMax() const { return _baseAp; }
    int64_t Money() const { return _currency[0]; }
    int64_t Diamond() const { return _currency[1]; }

    void SetAP(int64_t ap) override { Set(_ap, ap); }
    void SetAPMax(int64_t apMax) override { Set(_baseAp, apMax); }
    void SetMoney(int64_t money) override { Set(_currency[0], money); }
    void SetDiamond(int64_t diamond) override { Set(_currency[1], diamond); }
    void SetAPRecover(int64_t tickNow, int64_t tickLast, int32_t recoverTime) override;
    /// Adds points, never beyond the most.
    void SetAPRecover(int64_t points);

protected:
    virtual void Refresh() = 0;
    /// While a finger rests on the button, the tip shows.
    void ShowTipOn(const Engine::Ref<Engine::Button>& button);
    void ShowAP(Engine::Text* ap, Engine::Text* apMax) const;
    /// From a million on it counts in ten thousands, and leaves room for their unit.
    static std::string CurrencyText(int64_t value);
    static bool IsLarge(int64_t value) { return value >= 1000000; }

    std::array<int64_t, 2> _currency{};  // money, diamonds

private:
    void OnUpdate() override;
    void OnGui() override;
    void Set(int64_t& stored, int64_t value);

    int64_t _ap = 65, _baseAp = 100;
    // In ticks: what a point takes, 0 until it is known, and when the next one is due by the monotonic clock.
    int64_t _recoverInterval = 0, _nextPoint = 0;
    bool _showTime = false;
};

TAVRO_ENUM(ResourceType, int32_t, None = 0, AP = 1, Money = 2, Diamond = 3)

struct UIResource {
    ResourceType Type = ResourceType::None;
    Engine::Ref<Engine::CanvasImage> IconImage;
    Engine::Ref<Engine::Text> ValueText, UnitText, NumeratorText, SlashText, DenominatorText;
    Engine::Ref<Engine::Button> TipButton, AddButton;

    static void Describe(Engine::Type<UIResource>& type);
};

/// An entry for each resource. Its "+" buttons send console commands, so a release hides them.
class UIResourceCustom : public ResourceBar {
public:
    static void Describe(Engine::Type<UIResourceCustom>& type);

private:
    void OnCreate() override;
    void Refresh() override;

    std::vector<UIResource> _resourceUI;
};

struct CurrencyUI {
    Engine::Ref<UI::UIPageTitleValueInfo> ValueInfo;
    Engine::Ref<Engine::Text> BaseText;  ///< the unit of ten thousand

    static void Describe(Engine::Type<CurrencyUI>& type);
};

/// The same on the value widgets of a page's title bar.
class UIResourceTitle : public ResourceBar {
public:
    static void Describe(Engine::Type<UIResourceTitle>& type);

private:
    void OnCreate() override;
    void Refresh() override;

    Engine::Ref<Engine::Button> _apButton;
    Engine::Ref<Engine::Text> _apText, _apBaseText;
    std::vector<CurrencyUI> _currencyUI;  // money, diamonds
};

}  // namespace Tavro::Gameplay::Core::AccountInfo
