/*
 * Puts quads and glyphs for controls into a batch as they are called, and answers each call at
 * once from the pointer's state. Open areas, rows, columns and scrolls form a stack of groups:
 * Take hands out room from the top one, and End closes it. A control is known only by its number
 * in the frame's order of calls, and by that number a press stays with it from frame to frame.
 * Callers count pixels from the upper left, drawing and input from the lower left, so places go
 * through Flip.
 */
#include "engine/panels/panels.h"

#include <algorithm>
#include <cmath>

#include "engine/core/game.h"
#include "engine/input/event_system.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"
#include "engine/text/game_fonts.h"

namespace Tavro::Engine {

namespace {

constexpr float PanelPadding = 8;
constexpr float PanelGap = 6;

const Colour GroundColour{0.13f, 0.19f, 0.24f, 0.92f};
const Colour TitleColour{0.09f, 0.13f, 0.17f, 1};
const Colour ControlColour{0.22f, 0.31f, 0.38f, 1};
const Colour HeldColour{0.12f, 0.65f, 0.63f, 1};
const Colour TrackColour{0.07f, 0.1f, 0.13f, 1};

constexpr float LineHeight(float fontSize) { return fontSize * 1.3f; }

}  // namespace

Panels::Panels(Game& game) : _game(game) {
    game.During(FrameStep::Gui).Add(this, &Panels::BeginFrame);
    // OnGui runs after the drawing: what it drew is seen in the next frame.
    game.System<Engine::RenderSystem>().OnOverlay.Add(
        [this] { _game.System<Engine::RenderSystem>().DrawOverlay(_batches[_filling]); });
    game.System<EventSystem>().AddCaster(*this);
}

Panels& Panels::Current() { return Game::Current().System<Panels>(); }

void Panels::BeginFrame() {
    _filling = 1 - _filling;
    _batches[_filling].Clear();
    _groups.clear();
    _clip.reset();
    _lastDrawn = std::exchange(_drawn, {});
    _lastCovered = std::exchange(_covered, {});
    _control = 0;
    // The hold must survive the frame of the release, or Button could never see it together with
    // PointerWentUp. 0 means that nothing is held, as Holds counts from 1.
    if (!_game.System<Input>().IsPointerDown() && !_game.System<Input>().PointerWentUp()) _held = 0;
}

void Panels::Cast(const Vec2& screen, std::vector<PointerHit>& hits) {
    // Until something is covered in this frame, the places of the last one still count; a touch
    // cast earlier would otherwise fall through the panels.
    const auto& covered = _covered.empty() ? _lastCovered : _covered;
    const bool isCovered =
        std::any_of(covered.begin(), covered.end(), [&](const Rect& place) { return place.Contains(screen); });
    // Nobody's object, in front of everything: the touch ends here.
    constexpr int last = std::numeric_limits<int>::max();
    if (isCovered) hits.push_back({.ScreenPosition = screen, .CameraDepth = PointerHit::Overlay, .Order = last});
}

// Turns a place from one origin to the other, and back again if done twice. On a screen 720 high,
// Y 10 with height 40 becomes 720 - 10 - 40 = 670.
Rect Panels::Flip(const Rect& place) const {
    return {place.X, static_cast<float>(_game.System<Engine::RenderSystem>().Size().y) - place.Y - place.Height,
            place.Width, place.Height};
}

void Panels::Fill(const Rect& place, const Colour& colour) {
    if (colour.a <= 0) return;
    _batches[_filling].SetTexture(nullptr);
    _batches[_filling].AddQuad(Flip(place), {0, 0, 1, 1}, Colour32(colour));
}

void Panels::Write(const Rect& place, std::string_view text, const PanelStyle& style) {
    const auto font = GameFonts::Current().Regular;
    if (!font) return;
    const TextStyle set{.Size = style.FontSize, .Horizontal = style.Align, .Vertical = style.Vertical};
    const TextLayout layout = LayOutText(*font, text, set, {place.Width, place.Height});
    Painter painter(_batches[_filling], {.Origin = Vec2(0)});
    painter.Begin(Mat4(1), Colour(1), {.Box = _clip});
    painter.SetColour(style.Ink);
    const Rect box = Flip(place);
    const int pixels = std::max(1, static_cast<int>(std::lround(layout.Size)));
    for (const PlacedGlyph& glyph : layout.Glyphs) {
        const auto pen = painter.PenAt(Vec2(box.X, box.Y) + glyph.Pen, 1);
        const GlyphPicture& picture = GameFonts::Current().Glyphs.Get(font, glyph.Face, glyph.Glyph, pixels, pen.Part);
        if (picture.Texture) painter.Glyph(pen, picture);
    }
}

Vec2 Panels::SizeOf(std::string_view text, float fontSize, float maxWidth) {
    const auto font = GameFonts::Current().Regular;
    return font ? glm::ceil(MeasureText(*font, text, {.Size = fontSize}, maxWidth)) : Vec2(0);
}

bool Panels::IsOver(const Rect& place) const {
    const Vec2 pointer = _game.System<Input>().PointerPosition();
    // The clip is kept in input coordinates too, so a control scrolled out of its window doesn't
    // react.
    return Flip(place).Contains(pointer) && (!_clip || _clip->Contains(pointer));
}

// Must run once for a control in each frame, pressed or not, since it hands out the number. If
// controls before a held one come or go during the press, the hold passes to another. Where places
// overlap, the later call wins: a button inside a scroll takes the press from it.
bool Panels::Holds(const Rect& place) {
    const int control = ++_control;
    if (_game.System<Input>().PointerWentDown() && IsOver(place)) _held = control;
    return _held == control;
}

void Panels::Label(const Rect& place, std::string_view text, const PanelStyle& style) {
    Fill(place, style.Ground);
    Write(place, text, style);
    _drawn.push_back({std::string(text), Flip(place)});
}

bool Panels::Button(const Rect& place, std::string_view text, const PanelStyle& style) {
    const bool isHeld = Holds(place);
    const bool isOver = IsOver(place);
    Fill(place, isHeld && isOver ? HeldColour : ControlColour);
    PanelStyle centred = style;
    centred.Align = HorizontalAlign::Centre;
    Write(place, text, centred);
    _covered.push_back(Flip(place));
    _drawn.push_back({std::string(text), Flip(place)});
    // Counts on release and only over the button, so sliding off before letting go cancels the
    // press.
    return isHeld && isOver && _game.System<Input>().PointerWentUp();
}

void Panels::Picture(const Rect& place, const Asset<Texture>& texture, const Colour& tint) {
    _batches[_filling].SetTexture(texture);
    _batches[_filling].AddQuad(Flip(place), {0, 0, 1, 1}, Colour32(tint));
}

void Panels::BeginArea(const Rect& place, bool hasGround) {
    if (hasGround) {
        Fill(place, GroundColour);
        _covered.push_back(Flip(place));
    }
    _groups.push_back({.Place = place, .Next = {place.X + PanelPadding, place.Y + PanelPadding}});
}

void Panels::BeginWindow(std::string_view title, Rect& place) {
    const Rect bar{place.X, place.Y, place.Width, 40};
    const Vec2 pointer = _game.System<Input>().PointerPosition();
    const Vec2 fromTop{pointer.x, static_cast<float>(_game.System<Engine::RenderSystem>().Size().y) - pointer.y};
    if (Holds(bar)) {
        // The distance of the pointer from the window's corner at the press. Taken at X 130 on a
        // window at 100 it is 30, and a pointer at 180 then puts the window at 150.
        if (_game.System<Input>().PointerWentDown()) _grip = fromTop - Vec2(place.X, place.Y);
        place.X = fromTop.x - _grip.x;
        place.Y = fromTop.y - _grip.y;
    }
    BeginArea(place);
    Label({place.X, place.Y, place.Width, 40}, title, {.Ground = TitleColour, .Align = HorizontalAlign::Centre});
    _groups.back().Next.y = place.Y + 40 + PanelPadding;
}

void Panels::BeginRow() {
    const Vec2 next = _groups.back().Next;
    _groups.push_back({.Place = {next.x, next.y, FullWidth(), 0}, .Next = next, .IsRow = true});
}

void Panels::BeginColumn(float width) {
    const Vec2 next = _groups.back().Next;
    _groups.push_back({.Place = {next.x, next.y, width, 0}, .Next = next, .IsColumn = true});
}

void Panels::BeginScroll(float height, float& offset) {
    const Rect place = Take(FullWidth(), height);
    if (IsOver(place)) offset -= _game.System<Input>().Wheel() * 40;
    // Holds stands first so that the scroll uses up its number in each frame; behind the test for
    // touches it would shift the numbers of the controls that follow.
    if (Holds(place) && !_game.System<Input>().Touches().empty())
        offset += _game.System<Input>().Touches().front().Delta.y;
    Fill(place, TrackColour);
    _groups.push_back({.Place = place,
                       .Next = {place.X + PanelPadding, place.Y + PanelPadding - offset},
                       .Offset = &offset,
                       .ClipBefore = _clip});
    _clip = Flip(place);
    _batches[_filling].SetClip(_clip);
}

void Panels::End() {
    const Group group = _groups.back();
    _groups.pop_back();
    if (group.IsRow) {
        Take(0, group.Extent);
    } else if (group.IsColumn) {
        // Next.y includes the gap after the last control. Two controls of 40 from Y 100 leave it
        // at 192, and 192 - 6 - 100 = 86 is 40 + 6 + 40. An empty column would come out negative,
        // hence the 0.
        Take(group.Place.Width, std::max(0.0f, group.Next.y - PanelGap - group.Place.Y));
    } else if (group.Offset) {
        // Adding the offset undoes the shift of BeginScroll. With Place.Y 100, offset 50 and 300
        // of controls and gaps, Next.y ends at 358 and the content is 308, so a window of 200 lets
        // the offset reach 108. Only now is that height known, so the clamp waits until here.
        const float content = group.Next.y + *group.Offset - group.Place.Y;
        *group.Offset = std::clamp(*group.Offset, 0.0f, std::max(0.0f, content - group.Place.Height));
        _clip = group.ClipBefore;
        _batches[_filling].SetClip(_clip);
    }
}

float Panels::FullWidth() const {
    const Group& group = _groups.back();
    // Rows and columns already lie inside the padding. An area at X 100, 300 wide, gives 400 - 108
    // - 8 = 284 at its start.
    return group.Place.X + group.Place.Width - group.Next.x - (group.IsRow || group.IsColumn ? 0 : PanelPadding);
}

// Needs an open group. A row moves on to the right and remembers its tallest control; the others
// move down.
Rect Panels::Take(float width, float height) {
    Group& group = _groups.back();
    const Rect place{group.Next.x, group.Next.y, width, height};
    if (group.IsRow) {
        group.Next.x += width + PanelGap;
        group.Extent = std::max(group.Extent, height);
    } else {
        group.Next.y += height + PanelGap;
    }
    return place;
}

void Panels::Label(std::string_view text, const PanelStyle& style) {
    const float width = _groups.back().IsRow ? SizeOf(text, style.FontSize).x : FullWidth();
    const float height = std::max(LineHeight(style.FontSize), SizeOf(text, style.FontSize, width).y);
    Label(Take(width, height), text, style);
}

bool Panels::Button(std::string_view text, const PanelStyle& style) {
    const bool isInRow = _groups.back().IsRow;
    const float width = isInRow ? SizeOf(text, style.FontSize).x + 4 * PanelPadding : FullWidth();
    return Button(Take(width, LineHeight(style.FontSize) + 2 * PanelPadding), text, style);
}

bool Panels::Toggle(std::string_view text, bool isOn) {
    if (Button((isOn ? "■ " : "□ ") + std::string(text))) return !isOn;
    return isOn;
}

float Panels::Slider(float value, float low, float high) {
    return Slider(Take(_groups.back().IsRow ? std::min(200.0f, FullWidth()) : FullWidth(), 32), value, low, high);
}

float Panels::Slider(const Rect& place, float value, float low, float high, float thumbWidth) {
    const bool isHeld = Holds(place);
    // The pointer needn't stay over the slider: a drag past an end is clamped there. With a range
    // of 0 to 2 and a width of 200, a pointer 50 from the left gives 0.5.
    if (isHeld && _game.System<Input>().IsPointerDown()) {
        const float share = (_game.System<Input>().PointerPosition().x - place.X) / place.Width;
        value = low + (high - low) * std::clamp(share, 0.0f, 1.0f);
    }
    // A value outside the range is drawn at the end but returned as it came; an empty range must
    // not be divided by.
    const float share = high > low ? std::clamp((value - low) / (high - low), 0.0f, 1.0f) : 0;
    const float track = place.Center().y - 4;
    Fill({place.X, track, place.Width, 8}, TrackColour);
    Fill({place.X, track, place.Width * share, 8}, HeldColour);
    Fill({place.X + (place.Width - thumbWidth) * share, place.Y + 4, thumbWidth, place.Height - 8},
         isHeld ? HeldColour : ControlColour);
    _covered.push_back(Flip(place));
    return value;
}

// Take adds its gap, so a space of 10 moves the next control by 16.
void Panels::Space(float size) { Take(_groups.back().IsRow ? size : 0, _groups.back().IsRow ? 0 : size); }

}  // namespace Tavro::Engine
