#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "foundation/date_time.h"
#include "foundation/enum_names.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// Each of these values is the StringToHash of its name.
inline namespace UIIconEnum {

/// The kinds of icons.
TAVRO_ENUM(IconTypeEnum, int32_t, EX_ShowALL = 978438584, EX_NoBG = -577223182, EX_OnlyMain = -1463055951,
           Character = -726803703, Item = 2289459, Chest = 65074913, Fragment = -1585625488)
/// The parts of their template.
TAVRO_ENUM(IconUnitTypeEnum, int32_t, BackGround = -254861970, Button = 2001146706, Count = 65298671, Element = 1816284,
           Fragment = -1585625488, Frame = 68139341, LevelText = 347738801, LoadingImage = 1555665311, Lock = 2373963,
           MainImage = 1732411138, Mask = 2390796, OpenChestLimit = -994400444, RotateEffect = 1370433260,
           Select = -1822154468, SingleStar = -1387890982, SpecialFrame = -1123395500, SpecialText = 795450726,
           Star = 2587250)
/// The keys of what an icon keeps.
TAVRO_ENUM(IconCustomDataEnum, int32_t, Info = 2283726, RefreshHelper = -1305481655)

}  // namespace UIIconEnum

inline namespace UIIconResourcesEnum {
TAVRO_ENUM(ChestSpriteEnum, int32_t, Database, Database_copper, Database_gold, Database_Green, Database_silver)
}

TAVRO_ENUM(IconRefreshType, int32_t, Select, Hide, Info, Mask)

/// Describes an icon; it holds all that is shown. Records are held by shared pointers.
struct IconBaseData {
    virtual ~IconBaseData() = default;

    IconTypeEnum Type = IconTypeEnum::Item;
    Action OnClick;
    bool IsHide = false;
    Event<IconRefreshType> OnRefresh;
    Event<bool> OnSelect;

    /// Has all icons that are bound to it show that aspect anew.
    void Refresh(IconRefreshType type) const { OnRefresh(type); }
    void Select(bool selected) const { OnSelect(selected); }
};

class IUnit {
public:
    virtual ~IUnit() = default;
    virtual int64_t GetID() const = 0;
};

/// An item, a character or a fragment.
struct IconInfoData : IconBaseData, IUnit {
    int64_t UID = 0;
    int32_t NumberQuality = 0, Level = 0, Star = 0;
    std::string TexturePath, ElementTexturePath;
    int64_t Count = 0;
    bool IsLocked = false, IsSelected = false, IsInTeam = false, IsMasked = false;
    std::string MaskText;
    Colour MaskColor{1, 0, 0, 1};
    int32_t CurrentFragment = 0, MaxFragment = 0;
    std::string SpecialText;

    // Carried for its owner.
    int32_t Exp = 0, ID = 0;
    Foundation::DateTime CreateTime;
    std::string FrameImage, Background, LevelBackground;

    int64_t GetID() const override { return UID; }

    /// Without its ID and its callbacks.
    std::shared_ptr<IconInfoData> GetClone() const {
        auto clone = std::make_shared<IconInfoData>(*this);
        clone->ID = 0;
        clone->OnClick = nullptr;
        clone->OnRefresh.Clear();
        clone->OnSelect.Clear();
        return clone;
    }
};

using IconList = std::vector<std::shared_ptr<IconInfoData>>;

struct IconChestData : IconBaseData {
    IconChestData(ChestSpriteEnum chestType, bool isOpen, int32_t openChestLimit, bool showSingleStar, Action onClick)
        : OpenChestLimit(openChestLimit), ShowSingleStar(showSingleStar), ChestType(chestType), IsOpen(isOpen) {
        Type = IconTypeEnum::Chest;
        OnClick = std::move(onClick);
    }

    int32_t OpenChestLimit;
    bool ShowEffect = false, ShowSingleStar;
    ChestSpriteEnum ChestType;
    bool IsOpen;
};

}  // namespace Tavro::Gameplay::Core::UI
