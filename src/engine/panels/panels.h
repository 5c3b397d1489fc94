#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/painter.h"
#include "engine/input/pointer_caster.h"
#include "engine/render/triangle_batch.h"
#include "engine/text/text_layout.h"

namespace Tavro::Engine {

class Game;

struct PanelStyle {
    float FontSize = 22;
    Colour Ink{0.96f, 0.94f, 0.89f, 1};
    Colour Ground{0, 0, 0, 0};  // behind a label
    HorizontalAlign Align = HorizontalAlign::Left;
    VerticalAlign Vertical = VerticalAlign::Middle;
};

/// Panels for developers: controls that exist only in the call that draws them, inside a component's OnGui. What they
/// cover can't be touched through them. Places are pixels from the upper left corner of the screen.
///
///     panels.BeginWindow("Quality", place);
///     if (panels.Button("Low")) SetLevel(0);
///     scale = panels.Slider(scale, 0, 2);
///     panels.End();
class Panels final : public IPointerCaster {
public:
    explicit Panels(Game& game);
    static Panels& Current();

    // At a place of its own.
    void Label(const Rect& place, std::string_view text, const PanelStyle& style = {});
    bool Button(const Rect& place, std::string_view text, const PanelStyle& style = {});
    float Slider(const Rect& place, float value, float low, float high, float thumbWidth = 16);
    void Picture(const Rect& place, const Asset<Texture>& texture, const Colour& tint = Colour(1));

    /// What follows stands below each other from the top of the area, until End.
    void BeginArea(const Rect& place, bool hasGround = true);
    /// An area with a title by which it can be dragged; the place is kept by the caller.
    void BeginWindow(std::string_view title, Rect& place);
    /// What follows stands beside each other, until End.
    void BeginRow();
    /// A part of a row in which what follows stands below each other again, until End.
    void BeginColumn(float width);
    /// What follows scrolls in a window of that height by the offset that the caller keeps, until End.
    void BeginScroll(float height, float& offset);
    void End();

    // In the area, row or scroll that is open.
    void Label(std::string_view text, const PanelStyle& style = {});
    bool Button(std::string_view text, const PanelStyle& style = {});
    /// Answers the state that it has from now on.
    bool Toggle(std::string_view text, bool isOn);
    float Slider(float value, float low, float high);
    void Space(float size);

    /// What the last frame drew, for tests: they press a control by its text as a finger would.
    struct Drawn {
        std::string Text;
        Rect Place;  // as the input sees it: from the lower left corner
    };
    const std::vector<Drawn>& LastDrawn() const { return _lastDrawn; }

    void Cast(const Vec2& screen, std::vector<PointerHit>& hits) override;

private:
    struct Group {
        Rect Place;        // from the upper left corner
        Vec2 Next{0};      // where the next control goes
        float Extent = 0;  // of a row: its height so far
        bool IsRow = false, IsColumn = false;
        float* Offset = nullptr;  // of a scroll
        std::optional<Rect> ClipBefore;
    };

    void BeginFrame();
    Rect Take(float width, float height);  // room for the next control
    float FullWidth() const;
    Rect Flip(const Rect& place) const;
    void Fill(const Rect& place, const Colour& colour);
    void Write(const Rect& place, std::string_view text, const PanelStyle& style);
    static Vec2 SizeOf(std::string_view text, float fontSize, float maxWidth = 1e6f);
    bool IsOver(const Rect& place) const;
    /// Whether the press that is under way began on the control drawn now.
    bool Holds(const Rect& place);

    Game& _game;
    TriangleBatch _batches[2];  // the one that is drawn, and the one that is being filled
    int _filling = 0;
    std::vector<Group> _groups;
    std::optional<Rect> _clip;
    std::vector<Drawn> _drawn, _lastDrawn;
    std::vector<Rect> _covered, _lastCovered;
    int _control = 0;  // the number of the control in this frame
    int _held = 0;     // the one that the pointer holds
    Vec2 _grip{0};     // where a window was taken
};

}  // namespace Tavro::Engine
