#pragma once

#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

class TweenAnimationController;

}  // namespace Tavro::Gameplay::Core::UI

namespace Tavro::Gameplay::Halvane {

/// Lifts its object onto another canvas when a message with its id asks for that, and puts it back.
class UIToTopCanvas : public Engine::Component {
public:
    /// An index below 0 leaves it last.
    void ToTopCanvas(const std::string& id, bool lift, int index);

    static void Describe(Engine::Type<UIToTopCanvas>& type);

private:
    void OnStart() override;

    Engine::Ref<Engine::Canvas> _topCanvas;
    std::string _id;
    Engine::Ref<Engine::SceneObject> _oriParent;
    int _oriIndex = 0;
};

/// Shows the term of a "SystemMsg" with a short animation.
class UISystemMsg : public Engine::Component {
public:
    void OnMsg(const std::string& term);
    void TestFunc();

    static void Describe(Engine::Type<UISystemMsg>& type);

private:
    void OnCreate() override;

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    Engine::Ref<Engine::LocalisedText> _text;
    std::string _testKey;
};

/// Turns the screen, and says whether the boundary is shown then.
class UISetOrientation : public Engine::Component {
public:
    void SetOrientationPortrait(bool portrait);

    static void Describe(Engine::Type<UISetOrientation>& type);

private:
    bool _portraitShowBoundary = true, _landscapeShowBoundary = false;
};

/// Shows the version of the program.
class UIVersionCode : public Engine::Component {
public:
    static void Describe(Engine::Type<UIVersionCode>& type);

private:
    void OnStart() override;

    Engine::Ref<Engine::Text> _text;  // else that of its object
};

/// Marks a canvas that fills the screen where others fit into it.
class UIBackgroundCanvas : public Engine::Component {
public:
    static void Describe(Engine::Type<UIBackgroundCanvas>&) {}
};

class KeepAcrossScenesComp : public Engine::Component {
public:
    static void Describe(Engine::Type<KeepAcrossScenesComp>&) {}

private:
    void OnStart() override { Object().KeepAcrossScenes(); }
};

}  // namespace Tavro::Gameplay::Halvane
