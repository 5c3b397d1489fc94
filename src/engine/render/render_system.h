#pragma once

#include <memory>
#include <vector>

#include "engine/core/game.h"
#include "engine/render/backend.h"
#include "engine/render/triangle_batch.h"

namespace Tavro::Engine {

class Camera;
class DrawQueue;
class ImageEffect;
class Light;
class Renderer;

/// All drawing of a game: each frame every camera draws the renderers that it sees, then come the overlays. Draws
/// nothing until it is given a back-end that does.
class RenderSystem {
public:
    explicit RenderSystem(Game& game);
    ~RenderSystem();

    /// The running game's.
    static RenderSystem& Current() { return Game::Current().System<RenderSystem>(); }

    void SetBackend(std::unique_ptr<Engine::Backend> backend);
    Engine::Backend& Backend() { return *_backend; }

    /// The screen in pixels.
    glm::ivec2 Size() const { return _backend->Size(); }
    /// Asks for another size, where the screen can have one.
    void SetSize(glm::ivec2 size) { _backend->SetSize(size); }

    /// How much may be asked of the machine, from 0 on. Whoever draws reads it when it begins.
    int QualityLevel = 2;

    /// The most that shaders may spend on detail, from 200 to 600.
    int MaxShaderLevel = 600;
    /// What the device can do; tests lower it. OpenGL ES 3 is of shader level 35.
    bool SupportsImageEffects = true;
    int DeviceShaderLevel = 35;

    /// Fog that thickens evenly between two distances; shaders read "_SceneFogColour" and "_SceneFogRange".
    struct LinearFog {
        bool IsOn = false;
        Colour Tint{0.5f, 0.5f, 0.5f, 1};
        float Start = 0, End = 300;
    } Fog;
    /// The cube map that shiny things mirror; shaders read "_Reflection".
    Asset<Texture> Reflection;

    /// Values and keywords for everything that has none of its own.
    ShaderValues Globals;

    /// Raised before any camera draws; whoever listens may draw into targets.
    Event<> OnBeforeCameras;
    /// Says there that the overlays will let nothing of this part of the screen be seen, in pixels. Cameras leave it
    /// out where it reaches along the whole lower or upper edge.
    void Hide(const Rect& part);
    /// Raised after all cameras have drawn; whoever listens draws over them.
    Event<> OnOverlay;
    /// Draws a batch over the picture, only inside OnOverlay. The matrix leads to screen pixels, origin bottom left.
    void DrawOverlay(const TriangleBatch& batch, const Mat4& toScreen = Mat4(1));

    /// Draws a part of a mesh in this frame only, for one camera or all that see the layer. The values are copied.
    void DrawMesh(const Asset<Mesh>& mesh, const Mat4& matrix, const Asset<Material>& material, int layer = 0,
                  const Camera* camera = nullptr, size_t part = 0, const ShaderValues* block = nullptr);

    /// The screen as it was drawn last.
    Image Capture() { return _backend->Read(); }

    /// The enabled camera of the object tagged "MainCamera"; else the first enabled one.
    Camera* MainCamera() const;
    /// The enabled cameras in the order in which they draw.
    std::vector<Camera*> Cameras() const;

    /// Draws a frame now. The game does so itself in each frame.
    void DrawFrame();
    /// Draws what one camera sees into its target, through the image effects of its object. It need not be enabled.
    void DrawCamera(Camera& camera);
    /// Draws only what has a shader with that tag, with another shader and without effects.
    void DrawReplaced(Camera& camera, const Asset<Shader>& replacement, const std::string& tag);
    /// Draws these renderers and no others, without effects.
    void DrawOnly(Camera& camera, const std::vector<Renderer*>& renderers);

private:
    friend class Camera;
    friend class Renderer;
    friend class Light;

    struct MeshDraw {
        Asset<Engine::Mesh> Mesh;
        Mat4 Matrix;
        Asset<Engine::Material> Material;
        int Layer;
        Ref<const Camera> Viewer;
        bool HasViewer;
        size_t Part;
        ShaderValues Block;
    };

    void BeginCamera(Camera& camera, const DrawTarget& target, const Mat4& worldToClip);
    void DrawSeen(Camera& camera, const Mat4& worldToClip);
    void DrawThroughEffects(Camera& camera, const std::vector<Ref<ImageEffect>>& effects, const DrawTarget& target,
                            const Mat4& worldToClip);
    void SetSurroundings();
    const Asset<Material>& Plain();

    std::unique_ptr<Engine::Backend> _backend;
    std::vector<Camera*> _cameras;
    std::vector<Renderer*> _renderers;
    std::vector<Light*> _lights;
    std::vector<MeshDraw> _meshDraws;  // of this frame
    Asset<Material> _plain;
    std::unique_ptr<DrawQueue> _queue;
    float _openFrom = 0, _openTo = 1e9f;  // the rows of the screen that this frame's overlays don't hide
    bool _inOverlay = false;
};

}  // namespace Tavro::Engine
