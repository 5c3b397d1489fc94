/*
 * Supplies small components for a staged scene: a coloured field, a billboard, an arc, a tint and
 * an actor. RegisterStageProps adds them to the type registry, and each Describe names the fields
 * that can be set from outside. CellField and TeamPaint do their work once, on creation, so their
 * fields must be set before that; the others work anew on each update.
 */
#include "support/stage_props.h"

#include "engine/animation/animator.h"
#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "engine/render/skinned_renderer.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

void CellField::Describe(Type<CellField>& type) {
    type.Inherit<MeshRenderer>();
    type.Field("columns", &CellField::Columns);
    type.Field("rows", &CellField::Rows);
}

void CellField::OnCreate() {
    // Tips the upright quad by 90 degrees about x, so that it lies in the xz plane.
    const Mat4 lying = glm::mat4_cast(FromEuler({90, 0, 0}));
    std::vector<Mesh::Placed> cells;
    for (int row = 0; row < Rows; ++row) {
        for (int column = 0; column < Columns; ++column) {
            Mat4 place = lying;
            // Column 3 of the matrix is the translation. The field is centred on its object: 5
            // columns lie at x = -2 to 2, and 8 rows at z = -3.5 to 3.5.
            place[3] = Vec4(static_cast<float>(column) - static_cast<float>(Columns - 1) / 2, 0,
                            static_cast<float>(row) - static_cast<float>(Rows - 1) / 2, 1);
            cells.push_back({Mesh::Quad().get(), place});
        }
    }
    auto field = Mesh::Combine(cells, "cells");
    auto& colours = field->Colours.Write();
    colours.resize(field->Positions.Count());
    for (size_t i = 0; i < colours.size(); ++i) {
        // Relies on Combine keeping the order of the cells, with four vertices for each quad. With
        // 5 columns vertex 21 belongs to cell 5, which is row 1, column 0.
        const int cell = static_cast<int>(i / 4), row = cell / Columns, column = cell % Columns;
        // The neutral cell shifts by one row in odd columns, so the border zigzags. With 8 rows it
        // is row 3 in column 0 and row 4 in column 1.
        const int border = Rows / 2 - 1 + (column % 2);
        colours[i] = row < border   ? Colour32(125, 201, 193)
                     : row > border ? Colour32(243, 170, 154)
                                    : Colour32(222, 214, 198);
    }
    SetSharedMesh(field);
}

// Copies the camera's rotation instead of aiming at its position, so the object stays parallel to
// the picture plane. Without a main camera it keeps its rotation.
void FacesCamera::OnLateUpdate() {
    if (const Camera* camera = RenderSystem::Current().MainCamera()) Object().SetRotation(camera->Object().Rotation());
}

void AimLine::Describe(Type<AimLine>& type) {
    type.Inherit<LineRenderer>();
    type.Field("from", &AimLine::From);
    type.Field("to", &AimLine::To);
    type.Field("height", &AimLine::Height);
}

void AimLine::OnUpdate() {
    constexpr int Steps = 24;
    Points.clear();
    for (int i = 0; i <= Steps; ++i) {
        const float t = static_cast<float>(i) / Steps;
        // The parabola adds nothing at either end and exactly Height at t = 0.5. The 24 steps make
        // 25 points, so both ends are included.
        Points.push_back(glm::mix(From, To, t) + Vec3(0, 4 * Height * t * (1 - t), 0));
    }
    if (Material* dashes = OwnMaterial())
        dashes->SetTiling("_MainTex", Vec2(1), Vec2(-static_cast<float>(Foundation::Clock::Current().Time()), 0));
}

void TeamPaint::Describe(Type<TeamPaint>& type) { type.Field("tint", &TeamPaint::Tint); }

void TeamPaint::OnCreate() {
    for (auto* body : Object().Parent()->GetAllInChildren<SkinnedRenderer>(true))
        body->OwnMaterial()->Set("_SkinColor", Tint);
}

void StageActor::Describe(Type<StageActor>& type) {
    type.Field("walks", &StageActor::Walks);
    type.Field("strikesEvery", &StageActor::StrikesEvery);
}

void StageActor::OnUpdate() {
    // The time goes on adding up while StrikesEvery is 0, so setting it later can cause a strike
    // at once. After a strike the count restarts at 0 and drops the excess: with 2 seconds and a
    // frame that ends at 2.01, the next strike is due 2 seconds after that frame.
    auto* machine = Object().Get<Animator>();
    machine->SetBool("IsMove", Walks);
    _sinceStrike += Foundation::Clock::Current().DeltaTime();
    if (StrikesEvery <= 0 || _sinceStrike < StrikesEvery) return;
    _sinceStrike = 0;
    machine->SetTrigger("Attack");
}

void RegisterStageProps(TypeRegistry& types) { types.Add<StageActor, TeamPaint, CellField, FacesCamera, AimLine>(); }

}  // namespace Tavro::Engine
