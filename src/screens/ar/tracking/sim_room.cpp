/*
 * Turns the configured room into one batch of triangles, measured in tracked metres. Paint walks
 * the groups, their turns, their boxes and the repeats of a box, and PaintBox adds a quad for each
 * face that has an area. Quads are added in the order of the configuration, so what is listed
 * later is painted over what came before.
 */
#include "screens/ar/tracking/sim_room.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Tavro::Tracking {

namespace {

using Engine::Vec3;

/// A face of a box from -1 to 1, as one who stands before it sees it.
struct Face {
    Vec3 Out, Right, Up;
    Vec3 Shade;  // towards violet, as the units' is
};

// No face looks down, so a box shows nothing from below.
const Face Faces[] = {
    {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}, {1, 1, 1}},
    {{0, 0, -1}, {1, 0, 0}, {0, 1, 0}, {0.9f, 0.88f, 0.9f}},
    {{0, 0, 1}, {-1, 0, 0}, {0, 1, 0}, {0.9f, 0.88f, 0.9f}},
    {{-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0.8f, 0.77f, 0.83f}},
    {{1, 0, 0}, {0, 0, 1}, {0, 1, 0}, {0.8f, 0.77f, 0.83f}},
};

void PaintBox(Engine::TriangleBatch& batch, const SimRoom::Box& box, const Engine::Mat4& toRoom) {
    const auto sprite = box.Sprite.empty() ? nullptr : Engine::AssetTable::Current().Load<Engine::Sprite>(box.Sprite);
    batch.SetTexture(sprite ? sprite->Texture : nullptr);
    const Engine::Rect uv = sprite ? sprite->Uv : Engine::Rect{0, 0, 1, 1};
    const Vec3 half = box.Size * 0.5f;
    for (const Face& face : Faces) {
        const Vec3 out = face.Out * half, right = face.Right * half, up = face.Up * half;
        // A box without thickness loses the faces that have shrunk to a line. A size of 2, 0, 2
        // keeps just the top; 2, 1, 0 keeps front and back, in one plane.
        if (right == Vec3(0) || up == Vec3(0)) continue;
        // A picture isn't shaded by its face, but the box's colour still tints it.
        const Engine::Colour32 colour(box.Colour * Engine::Colour(sprite ? Vec3(1) : face.Shade, 1));
        const auto corner = [&](float u, float v) {
            const Vec3 place = box.At + out + right * (2 * u - 1) + up * (2 * v - 1);
            return Engine::TriangleBatch::Vertex{
                Vec3(toRoom * Engine::Vec4(place, 1)), {uv.X + u * uv.Width, uv.Y + v * uv.Height}, colour};
        };
        batch.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)});
    }
}

}  // namespace

Engine::TriangleBatch SimRoom::Paint() const {
    Engine::TriangleBatch batch;
    for (const Group& group : Groups) {
        for (const float turn : group.Turns) {
            // The scale also acts on the places of the boxes, so the whole room grows about its
            // origin.
            const Engine::Mat4 toRoom = glm::scale(glm::mat4_cast(Engine::AngleAxis(turn, {0, 1, 0})), Vec3(Scale));
            for (Box box : group.Boxes) {
                // The box is a copy, so moving it leaves the configuration alone. A count of 3
                // with a step of 1 along x paints at 0, 1 and 2.
                for (int i = 0; i < box.Count; ++i, box.At += box.Step)
                    PaintBox(batch, box, toRoom);
            }
        }
    }
    return batch;
}

void SimRoom::Box::Describe(Engine::Type<Box>& type) {
    type.Field("at", &Box::At).Field("size", &Box::Size).Field("colour", &Box::Colour);
    type.Field("count", &Box::Count).Field("step", &Box::Step).Field("sprite", &Box::Sprite);
}

void SimRoom::Group::Describe(Engine::Type<Group>& type) {
    type.Field("turns", &Group::Turns).Field("boxes", &Group::Boxes);
}

void SimRoom::Surface::Describe(Engine::Type<Surface>& type) {
    type.Field("at", &Surface::At).Field("size", &Surface::Size);
    type.Field("foundAfter", &Surface::FoundAfter).Field("growsFor", &Surface::GrowsFor);
}

void SimRoom::Describe(Engine::Type<SimRoom>& type) {
    type.Fields(
        TAVRO_MEMBERS(SimRoom, Scale, Groups, Surfaces, Light, FieldOfView, Depth, Eye, EyeAngles, EyeMin, EyeMax));
}

}  // namespace Tavro::Tracking
