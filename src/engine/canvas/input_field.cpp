#include "engine/canvas/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/painter.h"
#include "engine/input/event_system.h"
#include "engine/text/composed.h"
#include "foundation/clock.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

constexpr std::string_view passwordDot = "•";
constexpr float farAway = 1e6f;

// Of the font size; the caret reaches a little below the line that letters stand on.
constexpr float CaretBelow = 0.24f, CaretHeight = 1.2f;

bool IsContinuation(char byte) { return (byte & 0xC0) == 0x80; }

size_t CountCharacters(std::string_view text) {
    return static_cast<size_t>(
        std::count_if(text.begin(), text.end(), [](char byte) { return !IsContinuation(byte); }));
}

/// The part of a typed text that a field takes between what stands there.
std::string Accepted(std::string_view typed, std::string_view before, std::string_view after, InputKind kind,
                     bool multiLine) {
    std::string accepted;
    const auto isThere = [&](char byte) {
        return before.find(byte) != before.npos || accepted.find(byte) != accepted.npos ||
               after.find(byte) != after.npos;
    };
    constexpr std::string_view wideBlank = "\u3000";  // of East Asian keyboards
    for (size_t i = 0; i < typed.size(); ++i) {
        const char byte = typed[i];
        if (kind == InputKind::Address && typed.substr(i).starts_with(wideBlank)) {
            i += wideBlank.size() - 1;
            continue;
        }
        bool fits = static_cast<unsigned char>(byte) >= ' ' && byte != 127;
        if (byte == '\n') fits = multiLine;
        if (byte == ' ' && kind == InputKind::Address) fits = false;
        if (kind == InputKind::Integer || kind == InputKind::Decimal) {
            fits = byte >= '0' && byte <= '9' && !after.starts_with('-');
            if (byte == '-') fits = before.empty() && accepted.empty() && !isThere('-');
            if (byte == '.') fits = kind == InputKind::Decimal && !isThere('.') && !after.starts_with('-');
        }
        if (fits) accepted += byte;
    }
    return accepted;
}

}  // namespace

/// Draws caret and selection over the text that it stands on.
class TextMarks final : public Graphic {
public:
    Ref<InputField> Field;
    double CaretMovedAt = 0;

    void Paint(Painter& painter, const Rect& place) override {
        const auto* text = Object().Parent()->Get<Text>();
        if (!Field || !text) return;
        const TextLayout& layout = text->Layout();
        const float below = layout.Size * CaretBelow, height = layout.Size * CaretHeight;
        const size_t from = Field->Shown(std::min(Field->_caret, Field->_anchor));
        const size_t to = Field->Shown(std::max(Field->_caret, Field->_anchor));
        for (const TextLine& line : layout.Lines) {
            if (from == to || line.To <= from || line.From > to) continue;
            const float left = line.From >= from ? line.Left : layout.PointOf(from).x;
            const float right = line.To <= to ? line.End : layout.PointOf(to).x;
            painter.SetColour({Vec3(Colour()), 0.25f});
            painter.Quad({place.X + left, place.Y + line.Baseline - below, right - left, height}, {0, 0, 1, 1});
        }
        if (!_caretShows) return;
        const Vec2 caret = Field->CaretPoint();
        painter.SetColour(Colour());
        painter.Quad({place.X + caret.x - 1.5f, place.Y + caret.y - below, 3, height}, {0, 0, 1, 1});
    }
    Rect Drawn(const Rect& place) const override {
        const auto* text = Object().Parent()->Get<Text>();
        return text ? text->Drawn(place) : place;
    }

    void Blink() {
        const double since = Foundation::Clock::Current().UnscaledTime() - CaretMovedAt;
        const bool shows = std::fmod(since, 1.0) < 0.55;
        if (shows != std::exchange(_caretShows, shows)) Changed();
    }
    void Follow() {
        CaretMovedAt = Foundation::Clock::Current().UnscaledTime();
        _caretShows = true;
        Changed();
    }

private:
    bool _caretShows = true;
};

void InputField::Describe(Engine::Type<InputField>& type) {
    type.Inherit<Control>();
    type.Field("text", &InputField::_content);
    type.Field("label", &InputField::_text);
    type.Field("placeholder", &InputField::_placeholder);
    type.Field("kind", &InputField::_kind);
    type.Field("multiLine", &InputField::_multiLine);
    type.Field("characterLimit", &InputField::_characterLimit);
    type.Field("hidesMobileInput", &InputField::_hidesMobileInput);
    type.Field("onValueChanged", &InputField::OnValueChanged);
    type.Field("onEndEdit", &InputField::OnEndEdit).Field("onEntered", &InputField::OnEntered);
    type.Operation("SetContent", &InputField::SetContent);
    type.Operation("Activate", &InputField::Activate);
    type.Operation("Deactivate", &InputField::Deactivate).Operation("SelectAll", &InputField::SelectAll);
}

void InputField::OnEnable() {
    Control::OnEnable();
    if (_text) _text->SetHasMarkup(false);
    Show();
}

void InputField::OnDisable() {
    End(false);
    Control::OnDisable();
}

// ---- The content

void InputField::SetContent(std::string content) {
    Change(std::move(content));
    MoveCaret(std::min(_caret, _content.size()), false);
}

void InputField::Suggest(std::string content) {
    SetContent(std::move(content));
    _isSuggested = true;
}

void InputField::Change(std::string content) {
    _isSuggested = false;
    if (content == _content) return;
    _content = std::move(content);
    _caret = std::min(_caret, _content.size());
    _anchor = std::min(_anchor, _content.size());
    Show();
    OnValueChanged(_content);
}

void InputField::Replace(std::string_view with) {
    const size_t from = std::min(_caret, _anchor), to = std::max(_caret, _anchor);
    std::string content = _content;
    content.replace(from, to - from, with);
    _caret = _anchor = from + with.size();
    // Before the handlers run: they may set another content.
    Change(std::move(content));
    MoveCaret(_caret, false);
}

void InputField::Type(std::string_view typed) {
    std::string composed(typed);
    // Some systems copy "が" as two characters, and some keyboards type it so, which no name may have. A password is a
    // secret to the last byte.
    if (_kind != InputKind::Password) {
        const size_t from = std::min(_caret, _anchor), last = Previous(from);
        const std::string letter = _content.substr(last, from - last);
        composed = Composed(letter + composed);
        if (composed.starts_with(letter)) {
            composed.erase(0, letter.size());
        } else {
            (_caret < _anchor ? _caret : _anchor) = last;
        }
    }
    const auto before = std::string_view(_content).substr(0, std::min(_caret, _anchor));
    const auto after = std::string_view(_content).substr(std::max(_caret, _anchor));
    std::string accepted = Accepted(composed, before, after, _kind, _multiLine);
    if (_characterLimit > 0) {
        const size_t kept = CountCharacters(before) + CountCharacters(after);
        const size_t room = static_cast<size_t>(_characterLimit) - std::min(kept, static_cast<size_t>(_characterLimit));
        while (CountCharacters(accepted) > room) {
            while (IsContinuation(accepted.back()))
                accepted.pop_back();
            accepted.pop_back();
        }
    }
    if (!accepted.empty()) Replace(accepted);
}

// ---- Keys

size_t InputField::Next(size_t at) const {
    if (at < _content.size()) ++at;
    while (at < _content.size() && IsContinuation(_content[at]))
        ++at;
    return at;
}

size_t InputField::Previous(size_t at) const {
    if (at > 0) --at;
    while (at > 0 && IsContinuation(_content[at]))
        --at;
    return at;
}

void InputField::Press(const Input::Stroke& stroke) {
    const Key key = stroke.Pressed;
    const bool selects = stroke.WithShift;
    const bool hasSelection = _caret != _anchor;
    if (stroke.WithControl) {
        if (key == Key::A) SelectAll();
        if ((key == Key::C || key == Key::X) && hasSelection && _kind != InputKind::Password) {
            const size_t from = std::min(_caret, _anchor), to = std::max(_caret, _anchor);
            Input::Current().OnCopied(_content.substr(from, to - from));
            if (key == Key::X) Replace("");
        }
    }
    switch (key) {
        case Key::Backspace:
            if (!hasSelection) _anchor = Previous(_caret);
            Replace("");
            break;
        case Key::Delete:
            if (!hasSelection) _anchor = Next(_caret);
            Replace("");
            break;
        case Key::Left:
            MoveCaret(hasSelection && !selects ? std::min(_caret, _anchor) : Previous(_caret), selects);
            break;
        case Key::Right: MoveCaret(hasSelection && !selects ? std::max(_caret, _anchor) : Next(_caret), selects); break;
        case Key::Up: MoveCaret(InLine(-1), selects); break;
        case Key::Down: MoveCaret(InLine(1), selects); break;
        case Key::Home: MoveCaret(stroke.WithControl ? 0 : InLineAt(-farAway), selects); break;
        case Key::End: MoveCaret(stroke.WithControl ? _content.size() : InLineAt(farAway), selects); break;
        case Key::Return:
            if (_multiLine) {
                Type("\n");
            } else {
                End(false);
                OnEntered(_content);
            }
            break;
        case Key::Escape: End(true); break;
        default: break;
    }
}

void InputField::OnUpdate() {
    if (!_active) return;
    const auto strokes = Input::Current().Strokes();
    for (const auto& stroke : strokes) {
        if (!_active) break;
        if (stroke.Pressed != Key::None) {
            Press(stroke);
        } else {
            Type(stroke.Text);
        }
    }
    if (_marks) _marks->Blink();
}

// ---- The caret

void InputField::SetSelection(size_t from, size_t to) {
    _anchor = std::min(from, _content.size());
    MoveCaret(to, true);
}

void InputField::MoveCaret(CaretPlace to, bool selects) {
    _caret = std::min(to.Byte, _content.size());
    _caretEndsLine = to.EndsLine;
    if (!selects) _anchor = _caret;
    KeepCaretInView();
    if (_marks) _marks->Follow();
}

CaretPlace InputField::InLine(int below) const {
    if (!_text || !_multiLine) return _caret;
    const TextLayout& layout = _text->Layout();
    if (layout.Lines.empty()) return _caret;
    const Vec2 caret = CaretPoint() - Vec2(0, static_cast<float>(below) * layout.LineHeight);
    if (caret.y > layout.Lines.front().Baseline + 1) return 0;
    if (caret.y < layout.Lines.back().Baseline - 1) return _content.size();
    return Meant(layout.CaretAt(caret));
}

CaretPlace InputField::InLineAt(float x) const {
    if (!_text || !_multiLine) return x < 0 ? 0 : _content.size();
    return Meant(_text->Layout().CaretAt({x, CaretPoint().y}));
}

size_t InputField::Shown(size_t byte) const {
    if (_kind != InputKind::Password) return byte;
    return CountCharacters(std::string_view(_content).substr(0, byte)) * passwordDot.size();
}

CaretPlace InputField::Meant(CaretPlace shown) const {
    if (_kind != InputKind::Password) return shown;
    size_t byte = 0;
    for (size_t dots = shown.Byte / passwordDot.size(); dots > 0; --dots)
        byte = Next(byte);
    return byte;
}

CaretPlace InputField::CaretAt(const Vec2& screen) const {
    if (!_text) return 0;
    const Rect place = _text->Rectangle().Local();
    return Meant(_text->Layout().CaretAt(ScreenToLocal(_text->Object(), screen) - Vec2(place.X, place.Y)));
}

Vec2 InputField::CaretPoint() const { return _text->Layout().PointOf({Shown(_caret), _caretEndsLine}); }

void InputField::KeepCaretInView() {
    if (!_text) return;
    Rectangle& place = _text->Rectangle();
    float scrolled = 0;
    if (_active) {
        const TextLayout& layout = _text->Layout();
        const auto leastFor = [&](const Vec2& caret) {
            return _multiLine ? layout.Size * CaretBelow - caret.y : caret.x - place.Width();
        };
        const Vec2 caret = CaretPoint();
        const float least = leastFor(caret);
        const float most = _multiLine ? place.Height() - caret.y - layout.Size * (CaretHeight - CaretBelow) : caret.x;
        // Once the text has grown shorter, no further than it still reaches.
        const float reaches = std::max(0.0f, leastFor(layout.PointOf(Shown(_content.size()))));
        scrolled = std::clamp(std::min(_scrolled, reaches), least, std::max(least, most));
    }
    const float by = scrolled - std::exchange(_scrolled, scrolled);
    if (by != 0) place.SetPosition(place.Position() + (_multiLine ? Vec2(0, by) : Vec2(-by, 0)));
}

// ---- From the first stroke to the last

void InputField::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    if (_active && !_isSuggested) MoveCaret(CaretAt(pointer->Position), false);
}

void InputField::OnPointerClick(const Pointer& pointer) {
    if (!IsInteractable()) return;
    const bool isHidden = _kind == InputKind::Password && !_active;  // its dots don't show where to go on
    if (std::exchange(_isSuggested, false) || isHidden) return SelectAll();
    if (_active) return;
    Activate();
    MoveCaret(CaretAt(pointer->Position), false);
}

void InputField::OnDrag(const Pointer& pointer) {
    if (_active) MoveCaret(CaretAt(pointer->Position), true);
}

void InputField::Activate() {
    if (_active || !IsActiveAndEnabled() || !IsInteractable()) return;
    Select();
    _active = true;
    _wasCancelled = false;
    _contentBefore = _content;
    if (_text) {
        auto* marks = SceneObject::Create("Caret", &_text->Object());
        auto* place = marks->AddComponent<Engine::Rectangle>();
        place->SetAnchors(Vec2(0), Vec2(1));
        place->SetSizeDelta(Vec2(0));
        _marks = marks->AddComponent<TextMarks>();
        _marks->Field = this;
        _marks->SetColour(_text->Colour());
        _marks->SetTakesHits(false);
    }
    Input::Current().ShowScreenKeyboard(true);
    Show();
    MoveCaret(_content.size(), false);
}

void InputField::Deactivate() { End(false); }

void InputField::SelectAll() {
    Activate();
    SetSelection(0, _content.size());
}

void InputField::OnDeselect() {
    Control::OnDeselect();
    End(false);
}

void InputField::End(bool cancelled) {
    if (!std::exchange(_active, false)) return;
    _wasCancelled = cancelled;
    if (_marks) _marks->Object().Destroy();
    Input::Current().ShowScreenKeyboard(false);
    if (cancelled) Change(_contentBefore);
    MoveCaret(0, false);
    Show();
    OnEndEdit(_content);
}

void InputField::Show() {
    std::string shown = _content;
    if (_kind == InputKind::Password) {
        shown.clear();
        for (size_t i = CountCharacters(_content); i > 0; --i)
            shown += passwordDot;
    }
    if (_text) _text->SetContent(std::move(shown));
    if (_placeholder) _placeholder->SetEnabled(_content.empty());
}

}  // namespace Tavro::Engine
