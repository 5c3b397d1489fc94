#pragma once

#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"

namespace Tavro::Art {

/// A test panel that compares a new shader with an old one on two groups of a screen's images.
class CamCtrl final : public Engine::Component {
public:
    Engine::Ref<Engine::Canvas> TargetCanvas;
    Engine::Asset<Engine::Material> MatNew1, MatNew2, MatOld1, MatOld2;
    std::vector<Engine::Ref<Engine::CanvasImage>> ImageGroup1, ImageGroup2;
    Engine::Ref<Engine::Text> TxtInfo;

    void ShowCanvas(bool on);
    void ChangeNewMaterial(bool on);

    static void Describe(Engine::Type<CamCtrl>& type);

private:
    void OnEnable() override;
};

}  // namespace Tavro::Art
