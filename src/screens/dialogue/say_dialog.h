#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {
class CanvasImage;
class Text;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Dialogue {

class SayDialog;

/// Somebody who speaks.
class Character : public Engine::Component {
public:
    /// Where its lines are shown; none for the active dialog.
    Engine::Ref<SayDialog> SetSayDialog;
    /// What a stage shows of it; none until it has been on one.
    Engine::Ref<Engine::CanvasImage> PortraitImage;
    /// With each of its lines.
    Engine::SceneEvent<> OnSpeak;

    /// In the current language.
    std::string NameText() const;

    static void Describe(Engine::Type<Character>& type);

private:
    std::string _name;  // a term, or the name itself
};

/// A short mark in lines that stands for longer markup.
class CustomTag : public Engine::Component {
public:
    std::string TagStartSymbol, TagEndSymbol, ReplaceTagStartWith, ReplaceTagEndWith;

    /// Applies all that are enabled, in the order in which they were.
    static std::string ReplaceAll(std::string text);

    static void Describe(Engine::Type<CustomTag>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
};

/// The box in which lines are written out letter by letter. It reads taps and keys itself, since the event system is
/// off while a battle's opening plays.
class SayDialog : public Engine::Component {
public:
    struct Options {
        bool ClearPrevious = true;
        bool WaitForInput = true;
        bool FadeWhenDone = false;
    };

    /// The one that was set last, or else the first of the open scenes. Null when there is none.
    static SayDialog* GetSayDialog();
    /// The one before it leaves the screen.
    static void SetActiveSayDialog(SayDialog* dialog);

    void SetActive(bool active) { Object().SetActive(active); }
    /// None shows no name.
    void SetCharacter(const Character* character);
    /// A tap shows the whole line at once, and the next one ends it.
    void Say(const std::string& text, const Options& options, Foundation::Handler<void()> onComplete);
    /// Ends the line without its callback.
    void Stop();

    /// With its markup.
    const std::string& Line() const { return _line; }
    bool IsWaitingForInput() const { return _isSaying && !IsWriting(); }

    static void Describe(Engine::Type<SayDialog>& type);

private:
    void OnUpdate() override;
    bool IsWriting() const { return _written < static_cast<float>(_letters); }
    void Show();

    Engine::Ref<Engine::Text> _nameText, _storyText;
    Engine::Ref<Engine::SceneObject> _namePlate, _continueMark;
    float _lettersPerSecond = 50;

    std::string _line;
    size_t _letters = 0;
    float _written = 0;
    bool _isSaying = false;
    int64_t _beganInFrame = -1;  // the tap that ended the line before is not this one's
    Options _options;
    Foundation::Handler<void()> _onComplete;
};

}  // namespace Tavro::Gameplay::Dialogue
