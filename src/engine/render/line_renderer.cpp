/*
 * Draws a line through points as a flat strip that faces the viewer. Draw brings the points into
 * the world, measures the way to each, puts a vertex on either side of every point and joins
 * neighbours with two triangles. The strip depends on where the viewer is, so the batch is filled
 * anew at each call.
 */
#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/renderer.h"

namespace Tavro::Engine {

void LineRenderer::Describe(Type<LineRenderer>& type) {
    type.Inherit<Renderer>();
    type.Field("points", &LineRenderer::Points);
    type.Field("inWorld", &LineRenderer::InWorld);
    type.Field("loop", &LineRenderer::Loop);
    type.Field("startWidth", &LineRenderer::StartWidth);
    type.Field("endWidth", &LineRenderer::EndWidth);
    type.Field("startColour", &LineRenderer::StartColour);
    type.Field("endColour", &LineRenderer::EndColour);
    type.Field("textureRepeat", &LineRenderer::TextureRepeat);
    type.Field("texture", &LineRenderer::Texture);
}

Bounds LineRenderer::WorldBounds() const {
    Bounds bounds = Bounds::Around(Points);
    if (!InWorld) bounds = bounds.Moved(Object().LocalToWorld());
    // Vertices stand half a width from their point, in whatever direction the viewer requires, so
    // the box grows on all axes.
    bounds.Extents += Vec3(std::max(StartWidth, EndWidth) / 2);
    return bounds;
}

void LineRenderer::Draw(DrawList& list) {
    std::vector<Vec3> points = Points;
    if (!InWorld) {
        for (Vec3& point : points)
            point = Object().ToWorld(point);
    }
    // Closes the loop with a copy of the first point, so the last stretch is drawn like the
    // others.
    if (Loop && points.size() > 2) points.push_back(points.front());
    if (points.size() < 2) return;

    float length = 0;
    std::vector<float> passed{0};
    for (size_t i = 1; i < points.size(); ++i)
        passed.push_back(length += glm::distance(points[i - 1], points[i]));
    // When all points coincide, the shares below would divide by zero.
    if (length <= 0) return;

    const Camera& viewer = list.Viewer();
    const auto alongAt = [&](size_t i) {  // at a corner, halfway between the two directions
        // The last point of a loop repeats the first, so the one before the seam is the last but
        // one. Both ends of the seam thus get the same direction and meet without a gap.
        const Vec3 before = i > 0 ? points[i] - points[i - 1] : Loop ? points[i] - points[points.size() - 2] : Vec3(0);
        const Vec3 after = i + 1 < points.size() ? points[i + 1] - points[i] : Loop ? points[1] - points[0] : Vec3(0);
        const auto unit = [](const Vec3& v) { return glm::length(v) > 0 ? glm::normalize(v) : v; };
        return unit(before) + unit(after);
    };

    std::vector<TriangleBatch::Vertex> vertices;
    std::vector<uint32_t> triangles;
    for (size_t i = 0; i < points.size(); ++i) {
        const float share = passed[i] / length;
        // An orthographic view looks the same way everywhere, so the camera's position doesn't
        // matter.
        const Vec3 toViewer = viewer.Orthographic ? -viewer.Object().Forward() : viewer.Object().Position() - points[i];
        Vec3 side = glm::cross(alongAt(i), toViewer);
        // A line that runs straight at the viewer has no side; it shrinks to no width there
        // instead of becoming NaN.
        side = glm::length(side) > 0 ? glm::normalize(side) : Vec3(0);
        side *= glm::mix(StartWidth, EndWidth, share) / 2;
        const Colour32 colour(glm::mix(StartColour, EndColour, share));
        // A repeat of 0.5 over a length of 6 runs u from 0 to 3; without one the texture is
        // stretched once over the line.
        const float u = TextureRepeat > 0 ? passed[i] * TextureRepeat : share;
        vertices.push_back({points[i] - side, {u, 0}, colour});
        vertices.push_back({points[i] + side, {u, 1}, colour});
        if (i == 0) continue;
        // The first of this point's two vertices. For the second point that is 2, which gives the
        // triangles 0 1 3 and 0 3 2.
        const auto at = static_cast<uint32_t>(i) * 2;
        triangles.insert(triangles.end(), {at - 2, at - 1, at + 1, at - 2, at + 1, at});
    }
    _batch.Clear();
    _batch.SetTexture(Texture);
    _batch.AddTriangles(vertices, triangles);
    list.Add(_batch, Mat4(1));
}

}  // namespace Tavro::Engine
