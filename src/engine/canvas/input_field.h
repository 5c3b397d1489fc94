#pragma once

#include "engine/canvas/control.h"
#include "engine/canvas/text.h"
#include "engine/input/input.h"

namespace Tavro::Engine {

/// What may be typed, and how it is shown. An address, of mail or else, has no blanks.
TAVRO_ENUM(InputKind, uint8_t, Any, Integer, Decimal, Password, Address)

/// A line, or several, that the player types.
class InputField : public Control, public IClickHandler, public IDragHandler {
public:
    /// With every change of the content, also by code.
    SceneEvent<std::string> OnValueChanged;
    /// With the content, when the field is left, by the return key or otherwise.
    SceneEvent<std::string> OnEndEdit;
    /// With the content, after that, when it was the return key.
    SceneEvent<std::string> OnEntered;

    const std::string& Content() const { return _content; }
    void SetContent(std::string content);
    /// The player's first tap selects all of it: what is typed takes its place.
    void Suggest(std::string content);

    /// Takes the keys, and opens the device's keyboard.
    void Activate();
    void Deactivate();
    /// Activates it with all of the content selected: what is typed takes its place.
    void SelectAll();
    bool IsActivated() const { return _active; }
    /// Whether the last edit was left by the escape key, which brings the old content back.
    bool WasCancelled() const { return _wasCancelled; }

    /// The device's keyboard comes without a line of its own.
    void SetHidesMobileInput(bool hides) { _hidesMobileInput = hides; }

    /// Bytes of the content; the selected part lies between the two.
    size_t Caret() const { return _caret; }
    void SetSelection(size_t from, size_t to);

    void OnPointerClick(const Pointer&) override;
    void OnPointerDown(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDeselect() override;
    void OnSubmit() override {}  // the strokes say so, in their order
    void OnCancel() override {}

    static void Describe(Type<InputField>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class TextMarks;

    void OnUpdate() override;

    void Type(std::string_view typed);
    void Press(const Input::Stroke& stroke);
    void Replace(std::string_view with);
    void Change(std::string content);
    void MoveCaret(CaretPlace to, bool selects);
    /// Above or below the caret.
    CaretPlace InLine(int below) const;
    /// In the caret's own line; one line is all of a field that has no more.
    CaretPlace InLineAt(float x) const;
    size_t Next(size_t at) const;
    size_t Previous(size_t at) const;
    CaretPlace CaretAt(const Vec2& screen) const;
    /// Where the caret is drawn in the text.
    Vec2 CaretPoint() const;
    /// The place of a byte of the content in what is shown, and back: a password is shown as dots.
    size_t Shown(size_t byte) const;
    CaretPlace Meant(CaretPlace shown) const;
    void End(bool cancelled);
    void Show();
    void KeepCaretInView();

    std::string _content;
    Ref<Text> _text, _placeholder;
    InputKind _kind = InputKind::Any;
    bool _multiLine = false;
    int _characterLimit = 0;  // 0 is none
    bool _hidesMobileInput = false;

    bool _active = false, _wasCancelled = false;
    bool _isSuggested = false;  // and the player hasn't touched it yet
    std::string _contentBefore;
    size_t _caret = 0, _anchor = 0;
    bool _caretEndsLine = false;
    float _scrolled = 0;          // how far the text was moved to the left; of several lines, upwards
    Ref<class TextMarks> _marks;  // caret and selection, while it is active
};

}  // namespace Tavro::Engine
