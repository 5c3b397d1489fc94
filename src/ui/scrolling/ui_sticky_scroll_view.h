#pragma once

#include <optional>
#include <vector>

#include "engine/input/pointer_event.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// A carousel on a scroll view, whose pages are as wide as the screen. It always rests on its centre page: a step
/// slides to the neighbour and then takes a page from one end to the other, so that it goes round for ever. Its owner
/// fills the pages from the index of the entry that it is told. The content's first child, the pages' template, stays
/// first.
class UIStickyScrollView : public Engine::Component, public Engine::IDragHandler {
public:
    /// True is forward; none stays.
    using Direction = std::optional<bool>;

    /// With the index of the entry.
    Engine::Event<int, Direction> OnIndexChangeStart, OnIndexChangeEnd;
    float AutoScrollSpeed = 15;
    /// How many pages a drag must go to be a step.
    float Threshold = 0.1f;
    /// How near a move is at its end, in units of the world.
    float Precision = 5;

    /// Once, when the pages stand.
    void InitScrollPos(int displayIndex, int displayCount);
    void AutoScroll(int displayIndex, Direction isForward);
    /// To the next entry or the one before, round the ends.
    void DragAutoScroll(Direction isForward);

    void OnDragEnd(const Engine::Pointer&) override;

    static void Describe(Engine::Type<UIStickyScrollView>& type);

private:
    void OnLateUpdate() override;
    Engine::Vec2 ScreenMeasures() const;
    bool FitPagesToScreen();
    bool MeasurePages();
    float ContentX() const;
    void SetContentX(float x);
    void EndMove();
    void Forward() { DragAutoScroll(true); }
    void Backward() { DragAutoScroll(false); }

    Engine::Ref<Engine::ScrollView> _scrollRect;
    Engine::Ref<Engine::SceneObject> _scrollContent;
    std::vector<float> _itemPos;  // the content's x in the world for each page
    bool _isMoving = false, _hasInit = false;
    Direction _isForward;
    Engine::Vec2 _measuredFor{0};
    float _cellWidth = 0, _targetPos = 0;
    int _displayCount = 0, _displayIndex = 0, _lastIndex = -1;
    size_t _centerIndex = 0;
};

}  // namespace Tavro::Gameplay::Halvane
