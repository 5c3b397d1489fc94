#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "records/billboard_records.h"
#include "screens/lobby/list_wait.h"
#include "ui/lists/ui_scroll_group_base.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

inline std::string GetScoreText(const HVBillboardRankScoreInfoData& entry) { return std::to_string(entry.RankScore); }
inline std::string GetScoreText(const HVBillboardWinCountInfoData& entry) { return std::to_string(entry.WinCount); }

/// A player's place on a board.
class UILeaderUnit : public UIUnit {
public:
    /// Without a picture the row keeps its ground; without a stage the score tells the badge.
    void SetInfo(const HVBillboardBaseInfoData& entry, const std::string& scoreText,
                 Engine::Asset<Engine::Sprite> mainPicture, std::optional<int32_t> rankStage);
    /// The same for the player's own entry, with the badge of the player's stage.
    void SetOwnInfo(const HVBillboardBaseInfoData& entry, const std::string& scoreText);
    int64_t PlayerId() const { return _playerId; }
    int32_t Rank() const { return _rank; }

    static void Describe(Engine::Type<UILeaderUnit>& type);

private:
    Engine::Ref<Engine::Text> LeaderRankText, PlayerNameText, GuildNameText, ScoreText;
    Engine::Ref<Engine::CanvasImage> PlayerIconImage, MainImage, RankIconImage;
    std::vector<Engine::Ref<Engine::SceneObject>> _medals;  // of the first places
    int64_t _playerId = 0;
    int32_t _rank = 0;
};

class UILeaderGroup : public UIGroup<UILeaderUnit> {
public:
    static void Describe(Engine::Type<UILeaderGroup>& type) { type.Inherit<UIGroup>(); }
};

/// A board of entries of that kind.
template <class T>
class UIScrollLeaderGroupHelper : public UIScrollGroupBase<UILeaderGroup, UILeaderUnit, T> {
public:
    /// With player and place.
    Engine::Event<int64_t, int32_t> OnClickUnit;
    Engine::Ref<ListWait> Wait;

    /// Null, for a board that has not arrived, leaves it without rows.
    void Show(const std::vector<T>* board) {
        UISafeSet::SetActive(_empty, board && board->empty());
        Wait->End(/*hasCome=*/board != nullptr);
        if (_isInitialised) return this->SetGroupInfo(board ? *board : std::vector<T>{});
        if (!board) return;
        _isInitialised = true;
        this->Init(static_cast<int>(board->size()), *board);
        for (UILeaderUnit* unit : this->UIGroup()->CardList())
            unit->Object().SetActive(false);  // until they are filled, a frame later
    }

    static void Describe(Engine::Type<UIScrollLeaderGroupHelper>& type) {
        using Self = UIScrollLeaderGroupHelper;
        type.template Inherit<UIScrollGroupBase<UILeaderGroup, UILeaderUnit, T>>();
        type.Fields(TAVRO_MEMBERS(Self, _highlightUiImage, _normalUiImage, _empty));
        type.Required(TAVRO_MEMBERS(Self, Wait));
    }

private:
    static constexpr int32_t Placeholder = -1;

    T InfoInitializer() override {
        T entry;
        entry.Rank = Placeholder;
        return entry;
    }
    void RefreshElement(UILeaderUnit& unit, const T& entry) override {
        unit.Object().SetActive(entry.Rank != Placeholder);
        if (entry.Rank == Placeholder) return;
        unit.SetInfo(entry, GetScoreText(entry), entry.Rank == 1 ? _highlightUiImage : _normalUiImage, std::nullopt);
        unit.OnClick.Remove(this, &UIScrollLeaderGroupHelper::OnTap);
        unit.OnClick.Add(this, &UIScrollLeaderGroupHelper::OnTap);
    }
    void OnTap(UIUnit* unit) {
        const auto& row = static_cast<const UILeaderUnit&>(*unit);
        OnClickUnit(row.PlayerId(), row.Rank());
    }

    Engine::Asset<Engine::Sprite> _highlightUiImage, _normalUiImage;
    Engine::Ref<Engine::SceneObject> _empty;
    bool _isInitialised = false;
};

class UIScrollRankScoreGroupHelper : public UIScrollLeaderGroupHelper<HVBillboardRankScoreInfoData> {
public:
    static void Describe(Engine::Type<UIScrollRankScoreGroupHelper>& type) {
        type.Inherit<UIScrollLeaderGroupHelper>();
    }
};

class UIScrollWinCountGroupHelper : public UIScrollLeaderGroupHelper<HVBillboardWinCountInfoData> {
public:
    static void Describe(Engine::Type<UIScrollWinCountGroupHelper>& type) { type.Inherit<UIScrollLeaderGroupHelper>(); }
};

/// The panel above a board: the season's time span, and the player's own entry.
class UILeaderBoardInfoBase : public Engine::Component {
public:
    void SetSeasonTimeInfo(const std::string& text) { UISafeSet::SetText(_seasonTimeInfoUI, text); }
    /// The own entry knows no place: the board tells it, if the player is on it.
    template <class T>
    void SetPlayerInfoData(const T* entry, const std::vector<T>* board) {
        if (!entry || !_playerInfoUI) return;
        HVBillboardBaseInfoData own = *entry;
        if (board) {
            const auto row = std::ranges::find(*board, own.PlayerId, [](const T& other) { return other.PlayerId; });
            if (row != board->end()) own.Rank = row->Rank;
        }
        _playerInfoUI->SetOwnInfo(own, GetScoreText(*entry));
    }

    static void Describe(Engine::Type<UILeaderBoardInfoBase>& type);

private:
    Engine::Ref<UILeaderUnit> _playerInfoUI;
    Engine::Ref<Engine::Text> _seasonTimeInfoUI;
};

class UIRankScoreBoardInfoHelper : public UILeaderBoardInfoBase {
public:
    static void Describe(Engine::Type<UIRankScoreBoardInfoHelper>& type) { type.Inherit<UILeaderBoardInfoBase>(); }
};

class UIWinCountBoardInfoHelper : public UILeaderBoardInfoBase {
public:
    static void Describe(Engine::Type<UIWinCountBoardInfoHelper>& type) { type.Inherit<UILeaderBoardInfoBase>(); }
};

}  // namespace Tavro::Gameplay::Halvane
