#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Halvane {

/// What a problem report is about.
TAVRO_ENUM(QuestionType, int32_t, Bug = 1, CantPlay, Activity, Pay, GameEvent, Recommend)

/// One choice on the screen of the problem report.
struct ReportOption {
    Halvane::QuestionType QuestionType = Halvane::QuestionType::Bug;
    Engine::Ref<Engine::Button> Btn;
    Engine::Ref<Engine::Text> Txt;

    static void Describe(Engine::Type<ReportOption>& type) {
        type.Fields(TAVRO_MEMBERS(ReportOption, QuestionType, Btn, Txt));
    }
};

}  // namespace Tavro::Gameplay::Halvane
