#include "ui/tooltips/tooltip_data.h"

#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core::Tooltip {

void TooltipDataUtilities::AddTipData(int32_t tipID, std::string titleText, std::string descriptionText,
                                      int32_t colorIndex) {
    if (!_tipDataDict.emplace(tipID, TipData{tipID, std::move(titleText), std::move(descriptionText), colorIndex})
             .second)
        Framework::DebugLogger::LogError("Tip ID [{0}] already exists.", tipID);
}

auto TooltipDataUtilities::TryGetTipData(int32_t tipID) const -> const TipData* {
    const auto found = _tipDataDict.find(tipID);
    return found == _tipDataDict.end() ? nullptr : &found->second;
}

auto TooltipDataUtilities::FindOrWarn(int32_t tipID) const -> const TipData* {
    const TipData* tip = TryGetTipData(tipID);
    if (!tip) Framework::DebugLogger::LogWarning("Tip data of ID [{0}] is missing.", tipID);
    return tip;
}

std::string TooltipDataUtilities::GetDescriptionText(int32_t tipID) const {
    const TipData* tip = FindOrWarn(tipID);
    return tip ? tip->DescriptionText : std::string();
}

std::string TooltipDataUtilities::GetTitleText(int32_t tipID) const {
    const TipData* tip = FindOrWarn(tipID);
    return tip ? tip->TitleText : std::string();
}

Engine::Colour TooltipDataUtilities::GetTitleTextColor(int32_t tipID) const {
    const TipData* tip = FindOrWarn(tipID);
    if (!tip) return {0, 0, 0, 1};
    switch (tip->ColorIndex) {
        case 1: return {0, 1, 0, 1};
        case 2: return {0, 0, 1, 1};
        case 3: return Engine::Colour(162, 32, 255, 255) / 255.0f;
        case 4: return Engine::Colour(255, 215, 0, 255) / 255.0f;
        default: return Engine::Colour(1);
    }
}

}  // namespace Tavro::Gameplay::Core::Tooltip
