/*
 * Draws a frame: hooks run first and may hide strips of the screen, then the cameras draw from the
 * lowest Depth up, then the overlay goes on top and the backend presents. Each camera sets the
 * shared Globals, lets the renderers and queued meshes that it sees add themselves to the draw
 * queue, and finishes the queue. A camera with active image effects draws into a work image first,
 * which then passes from effect to effect until the last writes to the real target. Globals, the
 * queue and the open part of the screen are shared by the cameras, so each must set up before it
 * draws.
 */
#include "engine/render/render_system.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/guard.h"
#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/draw_queue.h"
#include "engine/render/image_effect.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

namespace {

DrawTarget TargetOf(const Camera& camera) {
    return {.Target = camera.Target.get(),
            .Viewport = camera.PixelRect(),
            .ClearColour = camera.Clear == ClearMode::Colour,
            .ClearDepth = camera.Clear != ClearMode::Nothing,
            .Background = camera.Background};
}

}  // namespace

RenderSystem::RenderSystem(Game& game) {
    // With a backend from the start, _backend and _queue can be used before a real one is set.
    SetBackend(std::make_unique<NullBackend>());
    game.During(FrameStep::Draw).Add(this, &RenderSystem::DrawFrame);
}

RenderSystem::~RenderSystem() = default;

void RenderSystem::SetBackend(std::unique_ptr<Engine::Backend> backend) {
    _backend = std::move(backend);
    // The queue is built on the backend, so a new backend needs a new queue.
    _queue = std::make_unique<DrawQueue>(*_backend, Globals);
}

const Asset<Material>& RenderSystem::Plain() {
    if (!_plain) _plain = Material::Make("plain");
    return _plain;
}

// The first camera with the tag wins, else the first of all; null when there is none.
Camera* RenderSystem::MainCamera() const {
    for (Camera* camera : _cameras) {
        if (camera->Object().Tag() == "MainCamera") return camera;
    }
    return _cameras.empty() ? nullptr : _cameras.front();
}

std::vector<Camera*> RenderSystem::Cameras() const {
    auto cameras = _cameras;
    // Sorts a copy, so _cameras keeps the order that MainCamera goes by; cameras of equal depth
    // stay in that order too.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->Depth < b->Depth; });
    return cameras;
}

void RenderSystem::DrawMesh(const Asset<Mesh>& mesh, const Mat4& matrix, const Asset<Material>& material, int layer,
                            const Camera* camera, size_t part, const ShaderValues* block) {
    if (!mesh || !material) return;
    // Only noted here, and drawn by DrawSeen. Whether a camera was named is stored apart from the
    // camera itself: a draw without one is for every camera whose mask has the layer.
    _meshDraws.push_back(
        {mesh, matrix, material, layer, camera, camera != nullptr, part, block ? *block : ShaderValues()});
}

void RenderSystem::Hide(const Rect& part) {
    // Only a part that spans the full width, to within a pixel, can narrow the open strip;
    // anything slimmer leaves something to see beside it.
    if (part.X >= 1 || part.Right() <= static_cast<float>(Size().x - 1)) return;
    // The part must reach the edge of what is still open, so one in the middle changes nothing.
    // Rounding keeps a half covered row open: a part from 0 to 200.5 opens the strip at 200, not
    // 201.
    if (part.Y <= _openFrom) _openFrom = std::max(_openFrom, std::floor(part.Top()));
    if (part.Top() >= _openTo) _openTo = std::min(_openTo, std::ceil(part.Y));
}

void RenderSystem::DrawFrame() {
    // Everything is open again in each frame, so parts must be hidden anew, in OnBeforeCameras at
    // the latest.
    _openFrom = 0;
    _openTo = static_cast<float>(Size().y);
    RaiseGuarded(OnBeforeCameras);
    const auto cameras = Cameras();
    for (Camera* camera : cameras)
        Guard([&] { DrawCamera(*camera); });
    // Meshes queued after this, such as from OnOverlay, wait for the next frame's cameras.
    _meshDraws.clear();

    const Vec2 size(Size());
    // The colour is cleared only if no camera drew, as the overlay would otherwise wipe out their
    // pictures.
    _backend->Begin({.Viewport = {0, 0, size.x, size.y}, .ClearColour = cameras.empty(), .ClearDepth = true});
    Globals.Set("_WorldToClip", glm::ortho(0.0f, size.x, 0.0f, size.y, -10000.0f, 10000.0f));
    _inOverlay = true;
    RaiseGuarded(OnOverlay);
    _inOverlay = false;
    _backend->Present();
}

void RenderSystem::DrawOverlay(const TriangleBatch& batch, const Mat4& toScreen) {
    // Outside OnOverlay, Globals may hold some camera's matrix instead of pixels, so the call is
    // ignored.
    if (_inOverlay) _queue->DrawBatch(batch, toScreen, Plain(), nullptr);
}

void RenderSystem::SetSurroundings() {
    // Stands in when the scene has no light. It belongs to no object, which is why the direction
    // is chosen separately.
    static const Light standard;
    const Light& light = _lights.empty() ? standard : *_lights.front();
    const Vec3 direction = _lights.empty() ? glm::normalize(Vec3(0.4f, -1, 0.6f)) : light.Object().Forward();
    Globals.Set("_LightDirection", Vec4(direction, 0));
    Globals.Set("_LightColour", light.Tint * light.Intensity);
    Globals.Set("_AmbientColour", light.Ambient);
    Globals.Set("_SceneFogColour", Fog.Tint);
    // The second number is one over the fog's depth: from 10 to 60 it is 0.02. Zero turns the fog
    // off, and the lower limit avoids a division by zero.
    Globals.Set("_SceneFogRange", Vec4(Fog.Start, Fog.IsOn ? 1 / std::max(Fog.End - Fog.Start, 0.001f) : 0, 0, 0));
    Globals.Set("_Reflection", Reflection);
}

void RenderSystem::BeginCamera(Camera& camera, const DrawTarget& target, const Mat4& worldToClip) {
    const Mat4 view = camera.View();
    _backend->Begin(target);

    const auto& clock = Foundation::Clock::Current();
    Globals.Set("_WorldToClip", worldToClip);
    Globals.Set("_View", view);
    Globals.Set("_CameraPosition", Vec4(camera.Object().Position(), 1));
    Globals.Set("_Time", static_cast<float>(clock.Time()));
    SetSurroundings();
    _queue->Begin(camera, view, Plain());
}

// Draws exactly the given renderers, with no test of layer or frustum and without queued meshes or
// effects.
void RenderSystem::DrawOnly(Camera& camera, const std::vector<Renderer*>& renderers) {
    BeginCamera(camera, TargetOf(camera), camera.Projection() * camera.View());
    for (Renderer* renderer : renderers) {
        _queue->SetSource(*renderer);
        renderer->Draw(*_queue);
    }
    _queue->Finish();
}

void RenderSystem::DrawCamera(Camera& camera) {
    std::vector<Ref<ImageEffect>> effects;
    for (ImageEffect* effect : camera.Object().GetAll<ImageEffect>()) {
        if (effect->IsActiveAndEnabled()) effects.emplace_back(effect);
    }
    DrawTarget target = TargetOf(camera);
    Mat4 worldToClip = camera.Projection() * camera.View();
    const auto seesWhole = [](const Ref<ImageEffect>& effect) { return effect->SeesWholePicture(); };
    // Rows that are hidden needn't be drawn, but only on the screen itself, and not when an effect
    // needs the whole picture.
    if (!camera.Target && std::ranges::none_of(effects, seesWhole)) {
        const Rect whole = target.Viewport;
        Rect& open = target.Viewport;
        open.Y = std::max(whole.Y, _openFrom);
        open.Height = std::min(whole.Top(), _openTo) - open.Y;
        if (open.Height <= 0) return;
        // The matrix is stretched and shifted so that the smaller viewport shows the same picture
        // as before, merely cut. With 1280 rows open from 200 to 1100, stretch is 1.42 and shift
        // -0.022: row 200, at -0.6875 before, lands on -1. DrawSeen culls with this matrix too, so
        // what lies wholly behind the hidden rows is skipped.
        const float stretch = whole.Height / open.Height;
        const float shift = 2 * (whole.Center().y - open.Center().y) / open.Height;
        worldToClip = glm::scale(glm::translate(Mat4(1), Vec3(0, shift, 0)), Vec3(1, stretch, 1)) * worldToClip;
    }
    if (!effects.empty()) return DrawThroughEffects(camera, effects, target, worldToClip);
    BeginCamera(camera, target, worldToClip);
    DrawSeen(camera, worldToClip);
}

void RenderSystem::DrawReplaced(Camera& camera, const Asset<Shader>& replacement, const std::string& tag) {
    const Mat4 worldToClip = camera.Projection() * camera.View();
    BeginCamera(camera, TargetOf(camera), worldToClip);
    // Must come before DrawSeen, which queues and finishes the draws.
    _queue->Replace(replacement, tag);
    DrawSeen(camera, worldToClip);
}

void RenderSystem::DrawThroughEffects(Camera& camera, const std::vector<Ref<ImageEffect>>& effects,
                                      const DrawTarget& target, const Mat4& worldToClip) {
    for (const auto& effect : effects) {
        // A hook may remove a later effect, so each reference is tested just before its use.
        if (effect) Guard(effect.Get(), [&] { effect->OnPreCull(); });
    }

    // Later cameras find no depth there, rather than that of some earlier frame.
    const DrawTarget end{.Target = target.Target, .Viewport = target.Viewport, .ClearDepth = true};
    const glm::ivec2 size(end.Viewport.Width, end.Viewport.Height);
    const WorkImage seen(size, /*hasDepth=*/true);
    DrawTarget first = target;
    first.Target = seen.Get().get();
    first.Viewport = seen.Whole().Viewport;
    first.ClearDepth = true;
    if (!first.ClearColour) {  // what earlier cameras drew is part of the picture
        const WorkImage below(size);
        // This has to happen before BeginCamera, which then keeps the colour and clears only the
        // depth.
        _backend->Copy(end, *below.Get());
        Blit(*below.Get(), seen.Whole());
    }
    BeginCamera(camera, first, worldToClip);
    DrawSeen(camera, worldToClip);

    const auto runs = [](const Ref<ImageEffect>& effect) { return effect && effect->IsActiveAndEnabled(); };
    // The first image is never written again, because its depth is read to the end.
    WorkImage source;
    Colour tint(1);
    for (const auto& effect : effects) {
        const auto* next = &effect == &effects.back() ? nullptr : &effect + 1;
        // An effect that merely tints needs no pass of its own if the next one can multiply the
        // colour in: it is skipped and its tint handed on.
        if (next && runs(effect) && runs(*next) && (*next)->TakesTint() && effect->Tint()) {
            tint = *effect->Tint();
            continue;
        }
        // The last effect gets no image and so writes to the real target. Three effects go from
        // seen to one image, to a second, to the end.
        WorkImage image = next ? WorkImage(size) : WorkImage();
        const Asset<Texture>& from = source ? source.Get() : seen.Get();
        const DrawTarget to = image ? image.Whole() : end;
        // An earlier hook may have drawn another camera, or switched this one off.
        Globals.Set("_CameraDepthTexture",
                    camera.DepthTexture == DepthTextureMode::None ? nullptr : seen.Get()->Depth());
        Globals.Set("_CameraPlanes", Vec4(camera.Near, camera.Far, camera.Orthographic ? 1 : 0, 0));
        // The exchange sets the tint back to white, so it counts for one pass only.
        Globals.Set("_PictureTint", std::exchange(tint, Colour(1)));
        // An effect that is gone, switched off or failing is replaced by a plain copy, so the
        // picture still reaches the next step.
        if (!runs(effect) || !Guard(effect.Get(), [&] { effect->OnRenderImage(from, to); })) Blit(*from, to);
        source = std::move(image);
    }
    // The work image is given up on return, so later draws must not find its depth here.
    Globals.Set("_CameraDepthTexture", Asset<Texture>());
}

void RenderSystem::DrawSeen(Camera& camera, const Mat4& worldToClip) {
    const Frustum frustum(worldToClip);
    // Layer 5 is seen if bit 5 of the mask is set. The range is tested first because the mask has
    // only 32 layers to shift through.
    const auto sees = [&](int layer) { return layer >= 0 && layer < 32 && (camera.CullingMask >> layer & 1) != 0; };
    for (Renderer* renderer : _renderers) {
        // The bounds come last, since a renderer may have to work them out on each call.
        if (renderer->IsOnCanvas || !sees(renderer->Object().Layer()) || !frustum.Touches(renderer->WorldBounds()))
            continue;
        _queue->SetSource(*renderer);
        renderer->Draw(*_queue);
    }
    for (const MeshDraw& draw : _meshDraws) {
        // Queued meshes are chosen by layer and camera alone; their bounds aren't tested against
        // the frustum.
        if (!sees(draw.Layer) || (draw.HasViewer && draw.Viewer != &camera)) continue;
        _queue->AddPart(*draw.Mesh, draw.Part, draw.Matrix, draw.Material, &draw.Block, 0, Vec3(draw.Matrix[3]));
    }
    _queue->Finish();
}

}  // namespace Tavro::Engine
