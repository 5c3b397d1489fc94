/*
 * Compares height-to-width ratios once, when the component starts, so a later change of the
 * screen's size doesn't change the picture.
 */
#include "framework/image_picker.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/render/render_system.h"

namespace Tavro::Framework {

void ImagePicker::OnStart() {
    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    const auto distance = [wanted = screen.y / screen.x](const Engine::Asset<Engine::Texture>& image) {
        // A missing picture gets the largest distance, so one with a usable ratio wins over it.
        if (!image) return std::numeric_limits<float>::max();
        return std::abs(wanted - static_cast<float>(image->Height()) / static_cast<float>(image->Width()));
    };
    // A 1080 by 1920 screen wants 1.78: a picture of ratio 2 (off by 0.22) beats one of 1.5 (off
    // by 0.28). On a tie the earlier one wins.
    const auto best = std::min_element(_images.begin(), _images.end(),
                                       [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    auto* image = Object().Get<Engine::RawImage>();
    if (image && best != _images.end()) image->SetTexture(*best);
}

void ImagePicker::Describe(Engine::Type<ImagePicker>& type) { type.Field("Images", &ImagePicker::_images); }

}  // namespace Tavro::Framework
