/*
 * Shows AP, money and diamonds in two layouts, and lets AP grow by a local clock between the
 * server's reports. A setter stores its value and calls Refresh, by which each layout redraws its
 * own widgets. SetAPRecover turns server times into a due time on the monotonic clock; OnUpdate
 * then adds the points that fall due, and OnGui draws the countdown while the AP button is held.
 */
#include "services/login/header/resource_bars.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/input/input.h"
#include "engine/panels/panels.h"
#include "engine/render/render_system.h"
#include "flow/config/web_config_loader.h"
#include "foundation/clock.h"
#include "framework/script_localization.h"
#include "services/console/command_router.h"
#include "ui/title_bar/ui_page_title_info.h"

namespace Tavro::Gameplay::Core::AccountInfo {

using Foundation::TimeSpan;

namespace {

// In steps of 100 nanoseconds, 10,000,000 to the second. Setting the device's clock does not move
// it.
int64_t MonotonicTicks() { return std::chrono::nanoseconds(Foundation::Clock::Current().Monotonic()).count() / 100; }

void ShowPart(const Engine::Ref<Engine::Component>& part, bool isShown) {
    if (part) part->Object().SetActive(isShown);
}

const char* CommandThatGives(ResourceType type) {
    switch (type) {
        case ResourceType::AP: return "Give 40001003 100";
        case ResourceType::Money: return "Give 40001001 100000";
        case ResourceType::Diamond: return "Give 40001002 100000";
        default: return "";
    }
}

}  // namespace

void ResourceBar::Set(int64_t& stored, int64_t value) {
    if (value < 0) return;
    stored = value;
    Refresh();
}

void ResourceBar::SetAPRecover(int64_t tickNow, int64_t tickLast, int32_t recoverTime) {
    if (tickLast < 0 || tickNow < tickLast || recoverTime < 0) return;
    _recoverInterval = recoverTime * TimeSpan::PerSecond;
    // The server's two times serve only to tell how much has gone by: with 300 seconds a point and
    // 100 gone, the next is due in 200. The due time may lie in the past, as OnUpdate catches up.
    _nextPoint = MonotonicTicks() + _recoverInterval - (tickNow - tickLast);
}

void ResourceBar::SetAPRecover(int64_t points) {
    // Without the test, min would cut AP that lie above the most: 120 of 100 stay 120, while 98
    // and 5 points end at 100.
    if (_ap < _baseAp) SetAP(std::min(_ap + points, _baseAp));
}

void ResourceBar::OnUpdate() {
    // An interval of 0 means unknown and must not reach the division below.
    if (_recoverInterval == 0 || MonotonicTicks() < _nextPoint) return;
    // Counts all points due by now. 400 seconds late at 300 a point makes 1 + 1 = 2 points, and
    // the due time moves on by 600 to 200 from now, so the time already spent on the next point is
    // not lost.
    const int64_t points = 1 + (MonotonicTicks() - _nextPoint) / _recoverInterval;
    _nextPoint += points * _recoverInterval;
    SetAPRecover(points);
}

void ResourceBar::ShowTipOn(const Engine::Ref<Engine::Button>& button) {
    if (!button) return;
    button->OnDown.Add(this, [this] { _showTime = true; });
    button->OnUp.Add(this, [this] { _showTime = false; });
}

void ResourceBar::OnGui() {
    if (!_showTime) return;
    const bool isRecovering = _recoverInterval > 0 && _ap < _baseAp;
    const int64_t toNext = isRecovering ? std::max<int64_t>(_nextPoint - MonotonicTicks(), 0) : 0;
    const auto timeOfDay = [](int64_t ticks) {
        const int64_t seconds = ticks / TimeSpan::PerSecond;
        return Foundation::Format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    };
    using Framework::ScriptLocalization::Get;
    std::vector<std::string> rows{Get("下次恢復體力："), timeOfDay(toNext)};
    // The next point takes toNext and each further one a whole interval: 97 of 100 with 120
    // seconds left and 300 a point makes 120 + 2 * 300 = 720, shown as 00:12:00.
    if (_ap < _baseAp)
        rows.insert(rows.end(), {Get("體力完全恢復："), timeOfDay(toNext + (_baseAp - _ap - 1) * _recoverInterval)});

    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    const Engine::Vec2 pointer = Engine::Input::Current().PointerPosition();
    const float font = std::round(screen.x * 0.025f), height = std::round(font * 1.5f);
    // The pointer's y is taken from the screen's height because it counts upwards, while the rows
    // go down.
    float top = screen.y + 50 - pointer.y;
    for (const std::string& row : rows) {
        Engine::Panels::Current().Label({pointer.x - 100, top, font * 8, height}, row,
                                        {.FontSize = font, .Ground = {0, 0, 0, 0.7f}});
        top += height;
    }
}

void ResourceBar::ShowAP(Engine::Text* ap, Engine::Text* apMax) const {
    constexpr Engine::Colour overColor{0.9765625f, 0.60546875f, 0.2578125f, 1};
    if (ap) {
        ap->SetContent(std::to_string(_ap));
        ap->SetColour(_ap > _baseAp ? overColor : Engine::Colour(1));
    }
    if (apMax) apMax->SetContent(std::to_string(_baseAp));
}

std::string ResourceBar::CurrencyText(int64_t value) {
    // 1234567 becomes 123 and the spaces, 999999 stays whole. The unit is a widget of its own that
    // Refresh shows by the same IsLarge, so number and unit change together.
    return IsLarge(value) ? Foundation::Format("{0:N0}    ", value / 10000) : Foundation::Format("{0:N0}", value);
}

void UIResource::Describe(Engine::Type<UIResource>& type) {
    type.Fields(TAVRO_MEMBERS(UIResource, Type, IconImage, ValueText, UnitText, NumeratorText, SlashText,
                              DenominatorText, TipButton, AddButton));
}

void UIResourceCustom::Describe(Engine::Type<UIResourceCustom>& type) {
    type.Inherit<UIBase>();
    type.Fields(TAVRO_MEMBERS(UIResourceCustom, _resourceUI));
}

void UIResourceCustom::OnCreate() {
    for (const UIResource& entry : _resourceUI) {
        if (entry.Type == ResourceType::AP) ShowTipOn(entry.TipButton);
        ShowPart(entry.AddButton, !WebConfigLoader::Instance().IsReleaseVersion());
        // The handler outlives the loop, so it copies the type rather than refer to the entry.
        if (entry.AddButton && entry.Type != ResourceType::None)
            entry.AddButton->OnClick.Add(
                [type = entry.Type] { Halvane::HVSimpleCmdAgent::Send(CommandThatGives(type)); });
    }
    Refresh();
}

void UIResourceCustom::Refresh() {
    for (const UIResource& entry : _resourceUI) {
        if (entry.Type == ResourceType::None) continue;
        const bool isAP = entry.Type == ResourceType::AP;
        // The comparison is the index: 1 for diamonds, 0 for the others. For AP the amount is read
        // but plays no part.
        const int64_t amount = _currency[entry.Type == ResourceType::Diamond];
        for (const auto& text : {entry.NumeratorText, entry.SlashText, entry.DenominatorText})
            ShowPart(text, isAP);
        ShowPart(entry.ValueText, !isAP);
        ShowPart(entry.UnitText, !isAP && IsLarge(amount));
        if (isAP) {
            ShowAP(entry.NumeratorText.Get(), entry.DenominatorText.Get());
        } else if (entry.ValueText) {
            entry.ValueText->SetContent(CurrencyText(amount));
        }
    }
}

void CurrencyUI::Describe(Engine::Type<CurrencyUI>& type) {
    type.Fields(TAVRO_MEMBERS(CurrencyUI, ValueInfo, BaseText));
}

void UIResourceTitle::Describe(Engine::Type<UIResourceTitle>& type) {
    using Self = UIResourceTitle;
    type.Inherit<UIBase>();
    type.Fields(TAVRO_MEMBERS(Self, _apButton, _apText, _apBaseText, _currencyUI));
}

void UIResourceTitle::OnCreate() {
    ShowTipOn(_apButton);
    Refresh();
}

void UIResourceTitle::Refresh() {
    ShowAP(_apText.Get(), _apBaseText.Get());
    // Widgets and currencies pair by position, money first; the shorter list sets the end.
    for (size_t i = 0; i < std::min(_currencyUI.size(), _currency.size()); ++i) {
        if (_currencyUI[i].ValueInfo) _currencyUI[i].ValueInfo->SetValueText(CurrencyText(_currency[i]));
        ShowPart(_currencyUI[i].BaseText, IsLarge(_currency[i]));
    }
}

}  // namespace Tavro::Gameplay::Core::AccountInfo
