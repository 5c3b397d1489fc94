#pragma once

#include <optional>
#include <vector>

#include "records/card_records.h"
#include "screens/decks/ui_deck_unit.h"
#include "ui/lists/ui_scroll_group_core.h"

namespace Tavro::Gameplay::Halvane {

/// The player's deck slots in a scroll view, each filled once it is in view. A deck's slot is its id.
class UIScrollDeckGroupHelper : public UIScrollGroupCore {
public:
    UIScrollDeckGroupHelper() : UIScrollGroupCore("UIScrollDeckGroup") {}

    UIDeckGroup* UIGroup() const { return _uiGroup.Get(); }

    /// With the decks that the player has now.
    void RefreshInfo();
    /// Slots whose deck isn't among them keep what they hold.
    void SetGroupInfo(const std::vector<HVDeckInfoData>& decks);
    void SetElementInfo(int slot, const HVDeckInfoData& deck);

    static void Describe(Engine::Type<UIScrollDeckGroupHelper>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    UIGroupBase* Group() const override { return _uiGroup.Get(); }
    bool HasSlots() const override { return _infoList.has_value(); }
    void FillUnit(UIUnit& unit, int slot) override;
    Foundation::ILogger& Logger() const override;
    void SetSlot(int slot, const HVDeckInfoData& deck);

    Engine::Ref<UIDeckGroup> _uiGroup;
    std::optional<std::vector<HVDeckInfoData>> _infoList;
};

}  // namespace Tavro::Gameplay::Halvane
