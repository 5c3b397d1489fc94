#pragma once

#include <string>
#include <vector>

#include "foundation/log.h"
#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

/// What the lists that fill a unit only once it is in view have in common: which slots are pending, where the mask is,
/// and the pass that fills. Slot i belongs to the unit with the Index i + 1.
class UIScrollGroupCore : public Engine::Component {
public:
    /// False, with an error in the log, while something is missing.
    bool IsValid() const;
    /// Whether the unit with that Index lies in the mask on both axes.
    bool IsInView(int unitIndex) const;

    static void Describe(Engine::Type<UIScrollGroupCore>& type);

protected:
    /// `name` is what its messages begin with.
    explicit UIScrollGroupCore(const char* name) : _name(name) {}

    void OnEnable() override;
    void OnDisable() override;

    virtual UIGroupBase* Group() const = 0;
    virtual bool HasSlots() const = 0;
    virtual void FillUnit(UIUnit& unit, int slot) = 0;
    virtual Foundation::ILogger& Logger() const = 0;

    /// Whether scroll view, group and mask are there; what is missing is logged.
    bool CheckParts();
    /// Once: moving the scroll view later doesn't move the bounds.
    void MeasureMask();
    void MarkPending(int slot);
    /// These slots and no others.
    void ResetPending(int count);
    /// Fills the pending units that are in view. Asked for before the mask is measured, it is owed.
    void RefreshPass();
    /// The same after the units were laid out, for when their number has changed.
    void LayOutAndRefresh();
    void RunOwedPass();

private:
    void OnScrolled(Engine::Vec2) { RefreshPass(); }
    /// On one axis; touching edges count.
    bool Overlaps(const Engine::Rectangle& unit, int axis) const;

    const char* const _name;
    Engine::Ref<Engine::ScrollView> _uiScroll;
    bool _loadInViewVertical = false, _loadInViewHorizontal = false;
    Engine::Ref<Engine::Rectangle> _scrollMask;
    Engine::Vec2 _lowerBounds{0}, _upperBounds{0};  // of the mask, in the world
    bool _isMeasured = false, _owesPass = false;
    std::vector<int> _refreshIdList;  // in the order in which they were marked
};

}  // namespace Tavro::Gameplay::Halvane
