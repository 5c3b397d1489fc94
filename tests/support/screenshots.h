#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/render/image.h"

namespace Tavro::Engine {

class HeadlessGame;

/// Draws the next frame with real GL, writes it to screenshots/<name>.png in the build folder and hands it over. The
/// game goes on without drawing, in the size that it had.
Image Screenshot(HeadlessGame& game, const std::string& name);

/// Shows what stands on the screen in three languages and three shapes, and fails the test on every text that doesn't
/// fit and every term that a language lacks. All nine are checked. Drawn are English in 720 × 1280, to
/// screenshots/screens/<name>.png, Chinese in 720 × 1600 and Japanese in 960 × 1280 beside it; all nine when the
/// environment has TAVRO_ALL_SCREENSHOTS. Motion gets half a second to end first. `repaint` is called after each
/// change of the language, for texts that code puts together.
void ScreenshotScreen(HeadlessGame& game, const std::string& name, const std::function<void()>& repaint = nullptr);

/// Fails the test on every text that doesn't fit after `show`, in each language, without a picture: for a place that
/// shows one text after another.
void ExpectTextsFit(HeadlessGame& game, const std::function<void()>& show);

/// What is wrong with the texts that can be seen now, a line each.
std::vector<std::string> FindUnfitTexts();

}  // namespace Tavro::Engine
