#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/mask.h"
#include "engine/render/camera.h"
#include "engine/render/triangle_batch.h"

namespace Tavro::Engine {

struct Clipping;
class VertexEffect;
struct PixelGrid;

/// What stands on one canvas, in the order in which it is drawn. It is collected again only when the tree has changed,
/// and drawn again only when something in it has.
class CanvasContent {
public:
    /// Follows changes of the tree that the canvas on this object is in, and asks for the layouts that they touch.
    /// `structure` is a number that changes with the canvases in the tree.
    void Follow(const SceneObject& canvas, uint32_t structure);
    /// Whether anything has changed since this was last asked.
    bool HasChanged();
    void Paint(TriangleBatch& batch, const Mat4& worldToBatch, const PixelGrid& grid) const;

    /// The graphics that take hits at the place where a ray meets their planes, topmost first.
    struct Hit {
        Engine::Graphic* Graphic;
        Vec3 Point;
        float Distance;
    };
    std::vector<Hit> Cast(const Ray& ray) const;

private:
    struct Group {
        const CanvasGroup* Source;
        int Parent;
    };
    struct Clip {
        const Mask* Source;
        const Rectangle* Place;
        int Parent, Group;
    };
    struct Element {
        Engine::Graphic* Graphic;
        const Rectangle* Place;
        int Group, Clip;
        const VertexEffect* Effect;
    };
    /// An object with a layout, and the rectangles whose sizes matter to it: its own and its children's.
    struct Layout {
        const SceneObject* Object;
        std::vector<const Rectangle*> Places;
        uint64_t Stamp = 0;
    };

    void Collect(const SceneObject& object, int group, int clip);
    /// Makes the object's group and mask, if it has them, the current ones.
    void Enter(const SceneObject& object, int& group, int& clip);
    void CollectLayout(const SceneObject& object);
    /// The way from the world to the batch outside all groups, then for what stands in each, with its pose.
    std::vector<Mat4> PosesIn(const Mat4& worldToBatch) const;
    std::vector<Clipping> ClipsIn(const std::vector<Mat4>& poses) const;
    float AlphaOf(int group) const;
    bool TakesHits(int group) const;

    std::vector<Group> _groups;
    std::vector<Clip> _clips;
    std::vector<Element> _elements;
    std::vector<Layout> _layouts;
    std::unordered_map<const SceneObject*, uint64_t> _laidOut;  // the stamp of each layout when it was last asked for
    uint32_t _treeVersion = 0, _structure = 0;
    uint64_t _stamp = 0;
};

}  // namespace Tavro::Engine
