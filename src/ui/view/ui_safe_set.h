#pragma once

#include <cstdint>
#include <string>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Sets what a scene may or may not contain: a target that is missing or destroyed is skipped without a word.
class UISafeSet {
public:
    template <class T>
    using Target = const Engine::Ref<T>&;

    static void SetText(Target<Engine::Text> text, std::string content);
    static void SetText(Target<Engine::Text> text, int32_t number);
    static void SetText(Target<Engine::Text> text, int64_t number);
    static void SetText(Target<Engine::InputField> field, std::string content);
    /// Shows "KeyNotFound: " and the term when the language lacks it, or the text's object has no LocalisedText.
    static void SetLocalText(Target<Engine::Text> text, const std::string& term);
    static void SetLocalText(Target<Engine::LocalisedText> localised, const std::string& term);

    static void SetActive(Target<Engine::Component> component, bool active);
    static void SetActive(Target<Engine::SceneObject> object, bool active);
    /// Of the component's own object when that has no parent.
    static void SetParentActive(Target<Engine::Component> component, bool active);
    static void SetButtonInteractable(Target<Engine::Button> button, bool interactable);

    // Layouts are done anew at the end of this frame.
    static void RefreshLayout(Target<Engine::Component> component);
    static void RefreshParentLayout(Target<Engine::Component> component);
    /// Every layout group on the component's object and above it.
    static void RefreshAllParentLayout(Target<Engine::Component> component, bool includeInactive = false);
    static void RefreshAllChildrenLayout(Target<Engine::Component> component, bool includeInactive = false);
    /// At the end of this frame, on the persistent host.
    static void DoNextFrame(Core::UI::Action action);

    /// Whether a point of the world lies inside the rectangle; its edges don't count.
    static bool CheckRectContain(Target<Engine::Rectangle> rectangle, const Engine::Vec2& point);

private:
    static Engine::Routine NextFrameAction(Core::UI::Action action);
    static void RefreshLayoutOf(Engine::SceneObject& object);
};

}  // namespace Tavro::Gameplay::Halvane
