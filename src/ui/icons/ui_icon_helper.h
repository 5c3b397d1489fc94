#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/icons/ui_icon.h"

namespace Tavro::Gameplay::Core::UI {

/// Makes the square icons of items, characters, fragments and chests from their records. The icon of a character or a
/// fragment stays bound to its record, and follows its Refresh.
class UIIconHelper {
public:
    using Info = std::shared_ptr<IconInfoData>;
    /// The icon has no parent yet. None is made once the owner of the callback has ended.
    template <class T>
    using OnIcon = std::type_identity_t<Handler<void(const std::shared_ptr<T>&, UIIcon&)>>;

    /// Of a pool that exists from then on.
    static std::string IconAssetPoolName();

    template <class T>
    static void LoadIconAsync(const std::shared_ptr<T>& record, const OnIcon<T>& callback, float size) {
        LoadTemplate([=](const Template& source) {
            if (!callback.IsGone()) callback.Notify(record, MakeIcon(source, record, size));
        });
    }
    template <class T>
    static void LoadIconsAsync(const std::vector<std::shared_ptr<T>>& records, const OnIcon<T>& callback, float size) {
        for (const auto& record : records)
            LoadIconAsync(record, callback, size);
    }

    /// Fills an icon by the class and kind of its record.
    static void SetIconInfo(UIIcon& icon, const std::shared_ptr<IconBaseData>& record);
    static void SetItem(UIIcon& icon, const Info& info);
    static void SetCharacter(UIIcon& icon, const Info& info);
    static void SetFragment(UIIcon& icon, const Info& info);
    static void SetChest(UIIcon& icon, const IconChestData& chest);

    static void RefreshCharacter(UIIcon& icon, const Info& info);
    // What follows a record's Refresh.
    static void HideCharacter(UIIcon& icon, const Info& info, IconRefreshType type);
    static void RefreshFragment(UIIcon& icon, const Info& info, IconRefreshType type);

    /// Grey for a level that has none.
    static Colour GetQualityColor(int32_t level);
    static void SetLayout(UIIcon& icon, float size);
    static void SetChestEffect(UIIcon& icon, bool show) { icon.SetPartActive(IconUnitTypeEnum::RotateEffect, show); }
    /// At the end of the frame.
    static void ClearIconContainer(SceneObject& container);

private:
    static void LoadTemplate(std::function<void(const Template&)> onLoaded);
    static UIIcon& MakeIcon(const Template& source, const std::shared_ptr<IconBaseData>& record, float size);
};

}  // namespace Tavro::Gameplay::Core::UI
