#pragma once

#include <cstdint>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Halvane {

/// The place, from 1, of the last row of the rank table whose minimum the score reaches; 1 when there is none.
int32_t RankStageOfScore(int32_t score);

// The badge may arrive later. A stage that the table lacks leaves the image as it is.
void LoadRankIcon(int32_t rankStage, const Engine::Ref<Engine::CanvasImage>& image);
void LoadRankIconByScore(int32_t score, const Engine::Ref<Engine::CanvasImage>& image);

/// Shows the player's own rank stage, as a badge and as a number.
class UIOwnRank : public Engine::Component {
public:
    static void Describe(Engine::Type<UIOwnRank>& type);

private:
    void OnStart() override;
    void Show();

    Engine::Ref<Engine::CanvasImage> _badge;
    Engine::Ref<Engine::Text> _stage;
};

}  // namespace Tavro::Gameplay::Halvane
