/*
 * Shows renderers of the world among the graphics of a canvas. Gather marks the enabled ones as
 * being on the canvas, and GiveBack lifts the marks. CanvasParticles writes its particles straight
 * into the painter, while CanvasModel has a camera of its own draw into a texture and paints that
 * as a single quad. For the models Paint makes the texture and DrawTarget fills it before the
 * cameras' turn, so nothing is drawn into it until Paint has run once.
 */
#include "engine/canvas/canvas_renderers.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/painter.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

void RendererGraphic::OnDisable() {
    Graphic::OnDisable();
    // Without this the renderers would keep their mark, although nothing here shows them any
    // longer.
    GiveBack();
}

void RendererGraphic::GiveBack() {
    for (const auto& renderer : std::exchange(_renderers, {})) {
        if (renderer) renderer->IsOnCanvas = false;
    }
}

void RendererGraphic::Gather() {
    // All marks are lifted and then set anew, so a renderer that was disabled or moved elsewhere
    // since the last time is released without a comparison of lists.
    GiveBack();
    for (Renderer* renderer : Object().GetAllInChildren<Renderer>()) {
        // Where such graphics are nested, a renderer goes to the one found from its own object
        // upwards, so that two of them do not both show it.
        if (!renderer->IsEnabled() || renderer->Object().GetInParents<RendererGraphic>() != this) continue;
        renderer->IsOnCanvas = true;
        if (auto* particles = ComponentCast<ParticleSystem>(renderer)) particles->UnscaledTime = true;
        _renderers.emplace_back(renderer);
    }
}

std::vector<Renderer*> RendererGraphic::Gathered() const {
    std::vector<Renderer*> renderers;
    for (const auto& renderer : _renderers) {
        if (renderer) renderers.push_back(renderer.Get());
    }
    return renderers;
}

// ---- Particles

void CanvasParticles::OnLateUpdate() {
    Gather();
    const bool isAlive = std::ranges::any_of(Gathered(), [](Renderer* renderer) {
        auto* system = ComponentCast<ParticleSystem>(renderer);
        return system && !system->Particles().empty();
    });
    // The exchange has to stand first: after a true isAlive the second operand would be skipped
    // and _wasAlive would stay old. Its former value brings the one painting that clears the last
    // particles away.
    if (std::exchange(_wasAlive, isAlive) || isAlive) Changed();
}

void CanvasParticles::Paint(Painter& painter, const Rect&) {
    for (Renderer* renderer : Gathered()) {
        auto* system = ComponentCast<ParticleSystem>(renderer);
        if (!system || system->Mesh) continue;
        const Mat4 toOwn = Object().WorldToLocal() * system->SpaceToWorld();
        // The length of the first column tells how much the way into this object's space stretches
        // the x axis; it is used for both directions.
        const float scale = glm::length(Vec3(toOwn[0]));
        const auto& sprite = system->Sprite;
        const Rect uv = sprite ? sprite->Uv : Rect{0, 0, 1, 1};
        // The particle's size is its width, and the height follows the sprite: 64 by 32 gives 0.5.
        const float aspect = sprite && sprite->Size.x > 0 ? sprite->Size.y / sprite->Size.x : 1;
        painter.SetMaterial(system->SharedMaterial());
        painter.SetTexture(sprite ? sprite->Texture : nullptr);
        for (const Particle& particle : system->Particles()) {
            const Vec2 centre(toOwn * Vec4(particle.Position, 1));
            const float angle = glm::radians(particle.Rotation);
            // Half of the width, turned: a size of 10 at a scale of 2 gives a vector 10 long, for
            // a quad 20 wide.
            const Vec2 x = Vec2(std::cos(angle), std::sin(angle)) * (system->CurrentSize(particle) * scale / 2);
            const Vec2 y = Vec2(-x.y, x.x) * aspect;
            const std::array<Painter::Corner, 4> corners{{{centre - x - y, {uv.X, uv.Y}},
                                                          {centre - x + y, {uv.X, uv.Top()}},
                                                          {centre + x + y, {uv.Right(), uv.Top()}},
                                                          {centre + x - y, {uv.Right(), uv.Y}}}};
            painter.SetColour(system->CurrentColour(particle) * ShownColour());
            painter.Shape(corners);
        }
    }
}

// ---- Models

void CanvasModel::OnEnable() {
    Graphic::OnEnable();
    SceneObject* eye = Object().Find("Eye");  // a copy has one already
    if (!eye) eye = SceneObject::Create("Eye", &Object());
    _camera = eye->Get<Camera>() ? eye->Get<Camera>() : eye->AddComponent<Camera>();
    _camera->SetEnabled(false);  // it draws only when it is asked to
    _camera->Orthographic = true;
    _camera->Background = Engine::Colour(0);
    RenderSystem::Current().OnBeforeCameras.Add(this, &CanvasModel::DrawTarget);
}

void CanvasModel::OnDisable() {
    RendererGraphic::OnDisable();
    RenderSystem::Current().OnBeforeCameras.Remove(this, &CanvasModel::DrawTarget);
    // Lets go of the texture; Paint makes a new one when it finds none.
    if (_camera) _camera->Target = nullptr;
}

void CanvasModel::Paint(Painter& painter, const Rect& place) {
    if (!_camera) return;
    // Finer than the screen, which smooths its edges; a size that is nearly right stays while it pops or slides.
    constexpr float finer = 1.5f, nearly = 0.15f, largest = 2048;
    // A place of 200 by 100 at 2 pixels per unit wants 600 by 300. The lower limit keeps an empty
    // place from asking for a texture without a size and from a division by zero below.
    const Vec2 wanted = glm::clamp(Vec2(place.Width, place.Height) * painter.PixelsPerUnit() * finer, 1.0f, largest);
    auto& target = _camera->Target;
    // A target 600 wide stays when 660 are wanted, as it is off by 0.09, and is replaced at 750,
    // where it is off by 0.2. Without a target the 1 is above the limit and forces a new one.
    const Vec2 off = target ? glm::abs(Vec2(target->Width(), target->Height()) / wanted - 1.0f) : Vec2(1);
    if (std::max(off.x, off.y) > nearly)
        target = Texture::Target(static_cast<int>(wanted.x), static_cast<int>(wanted.y), Object().Name());
    painter.SetTexture(target);
    painter.Quad(place, {0, 0, 1, 1});
}

void CanvasModel::DrawTarget() {
    Gather();
    const Rect place = Rectangle().Local();
    // Half of the rectangle in world units. A mirrored object has a negative scale, hence the
    // absolute value.
    const Vec2 half = Vec2(place.Width, place.Height) * glm::abs(Vec2(Object().LossyScale())) / 2.0f;
    if (!_camera || !_camera->Target || half.x <= 0 || half.y <= 0) return;
    const float depth = 4 * std::max(half.x, half.y);  // to either side of the canvas
    // The camera stands back by depth and sees twice as far, which puts the canvas in the middle
    // of its range: halves of 3 and 2 give a depth of 12 and a far end at 24.
    _camera->Object().SetPosition(Rectangle().WorldCenter() - Object().Forward() * depth);
    _camera->Near = 0;
    _camera->Far = 2 * depth;
    _camera->OrthographicSize = half.y;
    // The projection was set by hand in the frame before, so it is first worked out again from the
    // values above.
    _camera->ResetProjection();
    Mat4 projection = _camera->Projection();
    projection[0][0] = 1 / half.x;  // the target has only nearly the rectangle's shape
    _camera->SetProjection(projection);
    RenderSystem::Current().DrawOnly(*_camera, Gathered());
}

}  // namespace Tavro::Engine
