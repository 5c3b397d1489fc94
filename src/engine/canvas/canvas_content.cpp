/*
 * Flattens the tree below a canvas into lists of groups, masks, graphics and layouts, then paints
 * and casts from those lists without walking the tree again. Follow rebuilds them when the tree or
 * the structure number changes, and HasChanged compares a stamp of version counters to tell
 * whether a repaint is due. Groups and masks refer to their parents by index, with -1 for none,
 * and a parent stands before what is in it. The lists hold bare pointers into the tree, so after a
 * change of the tree Follow has to run before HasChanged, Paint or Cast.
 */
#include "engine/canvas/canvas_content.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/layout_queue.h"
#include "engine/canvas/painter.h"
#include "engine/canvas/vertex_effect.h"
#include "engine/render/joined_draws.h"

namespace Tavro::Engine {

namespace {

/// Tells one state of many counters from another.
class Stamp {
public:
    void Add(uint64_t counter) { _value = (_value ^ counter) * 0x100000001B3u + 1; }
    uint64_t Value() const { return _value; }

private:
    uint64_t _value = 0xCBF29CE484222325u;
};

Rect Intersection(const Rect& a, const Rect& b) {
    const float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
    // Clamped at zero: spans from 0 to 10 and from 20 to 30 would otherwise give a width of -10.
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x), std::max(0.0f, std::min(a.Top(), b.Top()) - y)};
}

/// The smallest upright rectangle around a moved one.
Rect Around(const Rect& rect, const Mat4& matrix) {
    // The corners are moved singly because a turned rectangle needs a larger box: a unit square
    // turned by 45 degrees gets one about 1.41 wide.
    Vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const Vec2 corner :
         {Vec2(rect.X, rect.Y), Vec2(rect.X, rect.Top()), Vec2(rect.Right(), rect.Top()), Vec2(rect.Right(), rect.Y)}) {
        const Vec2 moved(matrix * Vec4(corner, 0, 1));
        low = glm::min(low, moved);
        high = glm::max(high, moved);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Works for convex outlines that run counterclockwise: a point to the right of one edge is
// outside, one on an edge is inside. An outline without corners encloses everything.
bool Encloses(const std::vector<Vec2>& outline, const Vec2& point) {
    for (size_t i = 0; i < outline.size(); ++i) {
        if (LeftOf(outline[i], outline[(i + 1) % outline.size()], point) < 0) return false;
    }
    return true;
}

}  // namespace

void CanvasContent::Follow(const SceneObject& canvas, uint32_t structure) {
    std::vector<const SceneObject*> above;  // groups and masks there count for a canvas inside another
    for (const SceneObject* at = canvas.Parent(); at; at = at->Parent())
        above.push_back(at);
    // The version of the topmost object, so that a group or mask added above this canvas is
    // noticed too.
    const uint32_t treeVersion = above.empty() ? canvas.TreeVersion() : above.back()->TreeVersion();
    if (treeVersion != _treeVersion || structure != _structure) {
        _treeVersion = treeVersion;
        _structure = structure;
        _groups.clear();
        _clips.clear();
        _elements.clear();
        _layouts.clear();
        if (const auto* rectangle = canvas.Get<Rectangle>()) rectangle->SettleTree();
        int group = -1, clip = -1;
        // From the top down, so that outer groups and masks get their indices before inner ones.
        for (auto at = above.rbegin(); at != above.rend(); ++at)
            Enter(**at, group, clip);
        Collect(canvas, group, clip);
        _stamp = 0;
        // What has gone is forgotten: something new may get its address.
        std::unordered_map<const SceneObject*, uint64_t> laidOut;
        for (const auto& layout : _layouts) {
            const auto known = _laidOut.find(layout.Object);
            if (known != _laidOut.end()) laidOut.insert(*known);
        }
        _laidOut = std::move(laidOut);
    }
    for (const auto& layout : _layouts) {
        Stamp stamp;
        stamp.Add(layout.Object->TreeVersion());
        for (const auto* place : layout.Places)
            stamp.Add(place->Version());
        // A layout not seen before starts at 0 here and so gets its first request; an unchanged
        // one is skipped.
        uint64_t& known = _laidOut[layout.Object];
        if (known == stamp.Value()) continue;
        known = stamp.Value();
        RequestLayout(*layout.Object);
    }
}

void CanvasContent::Enter(const SceneObject& object, int& group, int& clip) {
    // Disabled groups and masks are entered too, since their state is looked up when the lists are
    // used; switching one needs no new collection. The group comes before the mask, so a mask on
    // the same object moves with that group's pose.
    if (const auto* found = object.Get<CanvasGroup>()) {
        _groups.push_back({found, group});
        group = static_cast<int>(_groups.size()) - 1;
    }
    const auto* mask = object.Get<Mask>();
    const auto* place = object.Get<Rectangle>();
    if (mask && place) {
        _clips.push_back({mask, place, clip, group});
        clip = static_cast<int>(_clips.size()) - 1;
    }
}

// Goes through the tree parent first and children in order, which is the painting order. Group and
// clip are passed by value, so what one child enters doesn't reach its siblings.
void CanvasContent::Collect(const SceneObject& object, int group, int clip) {
    const int clipAround = clip;  // a mask doesn't cut its own object
    Enter(object, group, clip);
    if (const auto* place = object.Get<Rectangle>()) {
        for (const auto& component : object.Components()) {
            if (auto* graphic = ComponentCast<Graphic>(component.get()))
                _elements.push_back({graphic, place, group, clipAround, object.Get<VertexEffect>()});
        }
    }
    CollectLayout(object);
    for (const auto& child : object.Children()) {
        const auto* canvas = child->Get<Canvas>();
        const bool drawsItself = canvas && canvas->IsEnabled() && canvas->HasOwnOrder();
        if (child->IsActiveSelf() && !drawsItself) Collect(*child, group, clip);
    }
}

void CanvasContent::CollectLayout(const SceneObject& object) {
    if (!object.Get<LayoutGroup>() && !object.Get<ContentFitter>()) return;
    Layout layout{.Object = &object, .Places = {}};
    if (const auto* place = object.Get<Rectangle>()) layout.Places.push_back(place);
    for (const auto& child : object.Children()) {
        if (const auto* place = child->Get<Rectangle>()) layout.Places.push_back(place);
    }
    _layouts.push_back(std::move(layout));
}

bool CanvasContent::HasChanged() {
    Stamp stamp;
    for (const auto& group : _groups)
        stamp.Add(group.Source->Version());
    for (const auto& clip : _clips) {
        stamp.Add(clip.Source->IsEnabled());
        stamp.Add(clip.Place->Version());
        stamp.Add(clip.Place->Object().PoseVersion());
    }
    for (const auto& element : _elements) {
        stamp.Add(element.Graphic->Version());
        stamp.Add(element.Place->Version());
        stamp.Add(element.Place->Object().PoseVersion());
    }
    if (stamp.Value() == _stamp) return false;
    _stamp = stamp.Value();
    return true;
}

float CanvasContent::AlphaOf(int group) const {
    float alpha = 1;
    while (group >= 0) {
        const Group& at = _groups[static_cast<size_t>(group)];
        group = at.Parent;
        if (!at.Source->IsEnabled()) continue;
        alpha *= at.Source->Alpha() * at.Source->Pose().Alpha;
        if (at.Source->IgnoresParents()) break;
    }
    return alpha;
}

bool CanvasContent::TakesHits(int group) const {
    while (group >= 0) {
        const Group& at = _groups[static_cast<size_t>(group)];
        group = at.Parent;
        if (!at.Source->IsEnabled()) continue;
        if (!at.Source->TakesHits()) return false;
        if (at.Source->IgnoresParents()) break;
    }
    return true;
}

std::vector<Mat4> CanvasContent::PosesIn(const Mat4& worldToBatch) const {
    std::vector<Mat4> poses{worldToBatch};
    for (const auto& group : _groups) {
        // Index 0 is the place outside the groups, so a parent of -1 lands there and the others
        // are shifted by one.
        Mat4 toBatch = poses[static_cast<size_t>(group.Parent + 1)];
        if (const GroupPose& pose = group.Source->Pose(); pose.Shift != Vec2(0) || pose.Scale != 1) {
            // Read from the right: into the group's space, scaled about its origin and shifted in
            // its units, back to the world, then to the batch with the outer poses. The last
            // column is set afterwards because Mat4(scale) puts the scale into its corner as well.
            Mat4 moved(pose.Scale);
            moved[3] = Vec4(pose.Shift, 0, 1);
            toBatch *= group.Source->Object().LocalToWorld() * moved * group.Source->Object().WorldToLocal();
        }
        poses.push_back(toBatch);
    }
    return poses;
}

std::vector<Clipping> CanvasContent::ClipsIn(const std::vector<Mat4>& poses) const {
    std::vector<Clipping> clips(1);  // the first is that of what stands in no mask
    for (const auto& clip : _clips) {
        Clipping clipping = clips[static_cast<size_t>(clip.Parent + 1)];
        if (clip.Source->IsEnabled()) {
            const Mat4 toBatch = poses[static_cast<size_t>(clip.Group + 1)] * clip.Place->Object().LocalToWorld();
            const Rect own = Around(clip.Place->Local(), toBatch);
            clipping.Box = clipping.Box ? Intersection(*clipping.Box, own) : own;
            std::vector<Vec2> outline = clip.Source->OutlineIn(clip.Place->Local());
            for (Vec2& corner : outline)
                corner = Vec2(toBatch * Vec4(corner, 0, 1));
            // Mirroring turns the outline's direction round; reversing it keeps the inside on the
            // left of the edges.
            if (LeftOf(Vec2(0), Vec2(toBatch[0]), Vec2(toBatch[1])) < 0) std::ranges::reverse(outline);  // mirrored
            for (size_t i = 0; i < outline.size(); ++i)
                clipping.Edges.push_back({outline[i], outline[(i + 1) % outline.size()]});
        }
        clips.push_back(std::move(clipping));
    }
    return clips;
}

void CanvasContent::Paint(TriangleBatch& batch, const Mat4& worldToBatch, const PixelGrid& grid) const {
    batch.Clear();
    Painter painter(batch, grid);
    const auto poses = PosesIn(worldToBatch);
    const auto clips = ClipsIn(poses);
    for (const auto& element : _elements) {
        if (!element.Graphic->IsEnabled()) continue;
        Colour tint = element.Graphic->Tint();
        tint.a *= AlphaOf(element.Group);
        // Skips what is as good as invisible: 0.05 in a group at 0.03 gives 0.0015.
        if (tint.a * element.Graphic->ShownColour().a < 0.002f) continue;

        const Mat4 toBatch = poses[static_cast<size_t>(element.Group + 1)] * element.Place->Object().LocalToWorld();
        const Rect place = element.Place->Local();
        const Clipping& clip = clips[static_cast<size_t>(element.Clip + 1)];
        if (clip.Box) {
            // Tests what the graphic draws, not its bare rectangle; a box without width or height
            // means that nothing of it shows.
            const Rect seen = Intersection(*clip.Box, Around(element.Graphic->Drawn(place), toBatch));
            if (seen.Width <= 0 || seen.Height <= 0) continue;
        }
        painter.Begin(toBatch, tint, clip);
        const auto paintWith = [&](Painter& with) {
            with.SetColour(element.Graphic->ShownColour());
            with.SetMaterial(element.Graphic->Material());
            element.Graphic->Paint(with, place);
        };
        if (element.Effect && element.Effect->IsEnabled()) {
            // The effect gets the graphic's triangles by themselves, painted with a white tint
            // into a batch of their own; the real tint is handed to Apply.
            TriangleBatch drawn;
            Painter aside(drawn, grid);
            aside.Begin(toBatch, Colour(1), {});
            paintWith(aside);
            element.Effect->Apply(drawn, tint, batch);
        } else {
            paintWith(painter);
        }
    }
    JoinDraws(batch);
}

std::vector<CanvasContent::Hit> CanvasContent::Cast(const Ray& ray) const {
    std::vector<Hit> hits;
    // Where the ray meets a rectangle's plane, in the rectangle's space; z is how far along the ray that is.
    const auto meets = [&](const Rectangle& place) -> std::optional<Vec3> {
        const Mat4& world = place.Object().LocalToWorld();
        // Not normalised: its length stands in both the slope and the numerator below and cancels
        // out.
        const Vec3 normal = glm::cross(Vec3(world[0]), Vec3(world[1]));
        const float slope = glm::dot(normal, ray.Direction);
        if (slope == 0) return std::nullopt;
        const float distance = glm::dot(normal, Vec3(world[3]) - ray.Origin) / slope;
        if (distance < 0) return std::nullopt;
        const Vec3 local = place.Object().ToLocal(ray.At(distance));
        if (!place.Local().Contains(Vec2(local))) return std::nullopt;
        return Vec3(Vec2(local), distance);
    };
    // Backwards through the painting order gives the topmost first. Rectangles are met where they
    // stand, without group poses, so an entrance in progress doesn't move what can be pressed.
    for (auto element = _elements.rbegin(); element != _elements.rend(); ++element) {
        if (!element->Graphic->IsEnabled() || !element->Graphic->TakesHits() || !TakesHits(element->Group)) continue;
        const auto met = meets(*element->Place);
        if (!met) continue;
        bool isVisible = true;
        for (int clip = element->Clip; clip >= 0; clip = _clips[static_cast<size_t>(clip)].Parent) {
            const Clip& at = _clips[static_cast<size_t>(clip)];
            if (!at.Source->IsEnabled()) continue;
            const auto inMask = meets(*at.Place);
            // A ray that misses the mask's rectangle ends the test before the empty point is read.
            isVisible &= inMask && Encloses(at.Source->OutlineIn(at.Place->Local()), Vec2(*inMask));
        }
        if (isVisible) hits.push_back({element->Graphic, ray.At(met->z), met->z});
    }
    return hits;
}

}  // namespace Tavro::Engine
