#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

#include "ui/lists/ui_scroll_group_core.h"

namespace Tavro::Gameplay::Halvane {

/// A long list in a scroll view: every entry has a unit of its own, which is filled only once it is in view. It stays
/// disabled until Init.
template <class TGroup, class TUnit, class TInfo>
class UIScrollGroupBase : public UIScrollGroupCore {
public:
    /// Whether a new info belongs into the slot that holds another.
    using Matcher = std::function<bool(const TInfo& held, const TInfo& info)>;

    TGroup* UIGroup() const { return _uiGroup.Get(); }

    /// So many empty slots; the infos go into them, one by one or where they match, a frame after the list has started.
    void Init(int capacity, std::vector<TInfo> infos) { Init(nullptr, capacity, std::move(infos)); }
    void Init(int capacity, std::vector<TInfo> infos, Matcher matcher) {
        Init(nullptr, capacity, std::move(infos), std::move(matcher));
    }
    void Init(Foundation::ILogger* logger, int capacity, std::vector<TInfo> infos) {
        InitHandler(logger, capacity, [this, infos = std::move(infos)] { FillByIndex(infos); });
    }
    void Init(Foundation::ILogger* logger, int capacity, std::vector<TInfo> infos, Matcher matcher) {
        if (!matcher) {
            (logger ? *logger : Logger())
                .Error("[UIScrollGroupBase.Init] Null info match check delegate: {0}", Object().Name());
            return;
        }
        InitHandler(logger, capacity, [this, infos = std::move(infos), matcher] { FillByMatch(infos, matcher); });
    }

    /// A longer list gets more units, a shorter one hides those that are over.
    void SetGroupInfo(const std::vector<TInfo>& infos) {
        if (!BeginChange()) return;
        FillByIndex(infos);
        LayOutAndRefresh();
    }
    void SetGroupInfo(const std::vector<TInfo>& infos, const Matcher& matcher) {
        if (!BeginChange()) return;
        FillByMatch(infos, matcher);
        LayOutAndRefresh();
    }
    void SetElementInfo(int slot, TInfo info) {
        if (!BeginChange()) return;
        if (slot < 0 || std::cmp_greater_equal(slot, _infoList->size())) {
            Logger().Error("[UIScrollGroupBase.SetElementInfo] Out of range unitId {0} vs {1}", slot,
                           _infoList->size());
            return;
        }
        SetSlot(slot, std::move(info));
        RefreshPass();
    }

    /// Until the next Init.
    void Release() {
        _infoList.reset();
        _initInfoListHandler = nullptr;
        ResetPending(0);
        _logger = nullptr;
        SetEnabled(false);
    }

    static void Describe(Engine::Type<UIScrollGroupBase>& type) {
        type.template Inherit<UIScrollGroupCore>();
        type.Fields(TAVRO_MEMBERS(UIScrollGroupBase, _uiGroup));
    }

protected:
    UIScrollGroupBase() : UIScrollGroupCore("UIScrollGroupBase") {}

    /// What an empty slot holds.
    virtual TInfo InfoInitializer() = 0;
    /// The costly part.
    virtual void RefreshElement(TUnit& unit, const TInfo& info) = 0;
    /// Whenever a slot gets an info, in view or not.
    virtual void OnSetUnitInfo(TUnit*, const TInfo&) {}
    virtual void OnAwaked() {}
    virtual void OnEnabled() {}
    virtual Engine::Routine OnStarted() { co_return; }
    virtual void BeforeDisabled() {}
    virtual void BeforeDestroyed() {}

private:
    void OnCreate() final {
        if (!_infoList) SetEnabled(false);  // the screen above it may have called Init already
        if (CheckParts()) OnAwaked();
    }
    void OnEnable() final {
        UIScrollGroupCore::OnEnable();
        if (_start && !_start.IsDone()) StartRoutine(_start);  // it was hidden meanwhile
        OnEnabled();
    }
    void OnStart() final { _start = StartRoutine(Start()); }
    void OnDisable() final {
        BeforeDisabled();
        UIScrollGroupCore::OnDisable();
    }
    void OnDestroy() final { BeforeDestroyed(); }

    UIGroupBase* Group() const final { return _uiGroup.Get(); }
    bool HasSlots() const final { return _infoList.has_value(); }
    void FillUnit(UIUnit& unit, int slot) final {
        RefreshElement(static_cast<TUnit&>(unit), TInfo((*_infoList)[static_cast<size_t>(slot)]));
    }
    Foundation::ILogger& Logger() const final { return _logger ? *_logger : Foundation::ShareLogger::Instance(); }

    Engine::Routine Start() {
        co_await Engine::NextFrame();
        MeasureMask();
        RunFirstFill();
        RunOwedPass();
        co_await OnStarted();
    }

    void InitHandler(Foundation::ILogger* logger, int capacity, std::function<void()> firstFill) {
        _logger = logger;
        _infoList.emplace();
        if (!IsValid()) return;
        Grow(capacity);
        ResetPending(capacity);
        _initInfoListHandler = std::move(firstFill);
        SetEnabled(true);
        if (!_start || !_start.IsDone()) return;
        RunFirstFill();  // there is no second start to do it
        LayOutAndRefresh();
    }

    void RunFirstFill() {
        if (const auto fill = std::exchange(_initInfoListHandler, nullptr)) fill();
    }
    /// Newer infos go over those of Init, never the other way round.
    bool BeginChange() {
        if (!IsValid()) return false;
        RunFirstFill();
        return true;
    }

    void Grow(int count) {
        _uiGroup->SetCardAmount(count);
        while (std::cmp_less(_infoList->size(), count))
            _infoList->push_back(InfoInitializer());
    }

    void FillByIndex(const std::vector<TInfo>& infos) {
        const int count = static_cast<int>(infos.size());
        if (_uiGroup->CardAmount() < count) Grow(count);
        for (TUnit* unit : _uiGroup->CardList())
            unit->Object().SetActive(unit->Index <= count);
        for (int slot = 0; slot < count; ++slot)
            SetSlot(slot, infos[static_cast<size_t>(slot)]);
    }

    void FillByMatch(const std::vector<TInfo>& infos, const Matcher& matcher) {
        for (const TInfo& info : infos) {
            const auto slot = std::ranges::find_if(*_infoList, [&](const TInfo& held) { return matcher(held, info); });
            if (slot == _infoList->end()) {
                Logger().Error("[UIScrollGroupBase.TryGetElementInfoId] No info matched.");
            } else {
                SetSlot(static_cast<int>(slot - _infoList->begin()), info);
            }
        }
    }

    void SetSlot(int slot, TInfo info) {
        (*_infoList)[static_cast<size_t>(slot)] = info;
        MarkPending(slot);
        OnSetUnitInfo(_uiGroup->GetCard(slot + 1), info);
    }

    Engine::Ref<TGroup> _uiGroup;
    std::optional<std::vector<TInfo>> _infoList;
    std::function<void()> _initInfoListHandler;
    Foundation::ILogger* _logger = nullptr;
    Engine::Routine _start;
};

}  // namespace Tavro::Gameplay::Halvane
