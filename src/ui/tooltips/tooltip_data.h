#pragma once

#include <cstdint>
#include <string>
#include <unordered_map>

#include "engine/core/math.h"

namespace Tavro::Gameplay::Core::Tooltip {

/// Where a tooltip gets its id.
class IIntKey {
public:
    virtual ~IIntKey() = default;
    virtual int32_t GetKey() const = 0;
};

/// And where its texts.
class ITextContent {
public:
    virtual ~ITextContent() = default;
    virtual std::string GetDescriptionText(int32_t id) const = 0;
    virtual std::string GetTitleText(int32_t id) const = 0;
    virtual Engine::Colour GetTitleTextColor(int32_t id) const = 0;
};

class SimpleToolTipIDProvider : public IIntKey {
public:
    int32_t TooltipID = 0;
    int32_t GetKey() const override { return TooltipID; }
};

/// The texts of tips by their ids. An unknown id is warned of, and reads as empty and black.
class TooltipDataUtilities : public ITextContent {
public:
    struct TipData {
        int32_t TipID;
        std::string TitleText, DescriptionText;
        /// 1 green, 2 blue, 3 violet, 4 gold; else white.
        int32_t ColorIndex;
    };

    /// The first of an id stays.
    void AddTipData(int32_t tipID, std::string titleText, std::string descriptionText, int32_t colorIndex);
    bool ContainTipData(int32_t tipID) const { return _tipDataDict.contains(tipID); }
    /// Null when there is none.
    const TipData* TryGetTipData(int32_t tipID) const;

    std::string GetDescriptionText(int32_t tipID) const override;
    std::string GetTitleText(int32_t tipID) const override;
    Engine::Colour GetTitleTextColor(int32_t tipID) const override;

private:
    const TipData* FindOrWarn(int32_t tipID) const;

    std::unordered_map<int32_t, TipData> _tipDataDict;
};

}  // namespace Tavro::Gameplay::Core::Tooltip
