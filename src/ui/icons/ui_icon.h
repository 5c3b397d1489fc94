#pragma once

#include <any>
#include <map>
#include <string>
#include <vector>

#include "ui/icons/icon_units.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Core::UI {

/// An icon by its parts. A part that is missing, or of another kind than asked for, is logged and skipped.
class IUIIcon {
public:
    virtual ~IUIIcon() = default;

    virtual IconTypeEnum IconType() const = 0;
    /// Shows the parts of that kind and no others, unless it is of that kind already.
    virtual void SetIconType(IconTypeEnum type) = 0;
    virtual CanvasImage* GetCanvasImage(IconUnitTypeEnum part) const = 0;
    virtual void SetImageSprite(IconUnitTypeEnum part, Asset<Sprite> sprite) = 0;
    virtual void SetImageColor(IconUnitTypeEnum part, const Colour& colour) = 0;
    virtual Text* GetCanvasText(IconUnitTypeEnum part) const = 0;
    virtual void SetTextText(IconUnitTypeEnum part, const std::string& text) = 0;
    virtual void SetTextColor(IconUnitTypeEnum part, const Colour& colour) = 0;
    virtual SceneObject* GetOther(IconUnitTypeEnum part) const = 0;
};

/// What an icon keeps, by key.
class IUIIconData {
public:
    virtual ~IUIIconData() = default;

    void Set(IconCustomDataEnum key, std::any data) { _iconData[key] = std::move(data); }
    /// Null when nothing is kept; throws std::bad_any_cast when something else is.
    template <class T>
    const T* Get(IconCustomDataEnum key) const {
        const auto found = _iconData.find(key);
        return found != _iconData.end() && found->second.has_value() ? &std::any_cast<const T&>(found->second)
                                                                     : nullptr;
    }

private:
    std::map<IconCustomDataEnum, std::any> _iconData;
};

/// The root of the template "Icon", which has every part that any kind of icon can show. UIIconHelper fills it.
class UIIcon : public SceneBehaviour<UIBase>, public IUIIcon, public IUIIconData {
public:
    IconTypeEnum IconType() const override { return _iconType; }
    void SetIconType(IconTypeEnum type) override;
    CanvasImage* GetCanvasImage(IconUnitTypeEnum part) const override;
    void SetImageSprite(IconUnitTypeEnum part, Asset<Sprite> sprite) override;
    void SetImageColor(IconUnitTypeEnum part, const Colour& colour) override;
    Text* GetCanvasText(IconUnitTypeEnum part) const override;
    void SetTextText(IconUnitTypeEnum part, const std::string& text) override;
    void SetTextColor(IconUnitTypeEnum part, const Colour& colour) override;
    SceneObject* GetOther(IconUnitTypeEnum part) const override;
    /// Shows or hides a part, whatever it is.
    void SetPartActive(IconUnitTypeEnum part, bool active);

    static void Describe(Type<UIIcon>& type);

private:
    UIIconUnit* FindUnit(IconUnitTypeEnum part, std::string_view operation) const;
    template <class Graphic>
    Graphic* OrFail(Graphic* graphic, std::string_view operation) const;

    IconTypeEnum _iconType = IconTypeEnum::EX_ShowALL;
    std::vector<Ref<UIIconUnit>> _defaultContent;
};

}  // namespace Tavro::Gameplay::Core::UI
