#pragma once

#include <vector>

#include "engine/core/scene_event.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// One of the things that a cycling button does in turn.
struct ClickEvent {
    Engine::SceneEvent<> OnClick;
    static void Describe(Type<ClickEvent>& type) { type.Fields(TAVRO_MEMBERS(ClickEvent, OnClick)); }
};
using SwitchClick = ClickEvent;

/// A button that does the next of its actions at each click, and then shows the next of its texts and sprites.
class SwitchButtonHelper : public Component {
public:
    std::vector<ClickEvent> EventList;
    std::vector<Ref<Text>> TextList;
    Ref<CanvasImage> ImageTarget;
    std::vector<Asset<Sprite>> SpriteList;
    int EventIndex = 0, TextIndex = 0, SpriteIndex = 0;  // what comes next

    void Click();
    void SetText();
    void SetSprite();

    static void Describe(Type<SwitchButtonHelper>& type);

private:
    void OnStart() override;
};

/// The same with actions alone.
class UISwitchButton : public Component {
public:
    std::vector<SwitchClick> ClickList;

    void Click();

    static void Describe(Type<UISwitchButton>& type);

private:
    void OnStart() override;

    int currentBtn = 0;
};

}  // namespace Tavro::Gameplay::Core::UI
