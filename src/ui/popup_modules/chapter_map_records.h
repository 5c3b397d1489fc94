/*
 * Plain records for the nodes of a chapter's map, and one for the figures of an evolution. Stages
 * and treasures share id, position, type and click handler through BaseNodeData; neither sets Type
 * itself, so it is None until the code that fills the record sets it.
 */
#pragma once

#include <string>

#include "ui/icons/icon_data.h"

namespace Tavro::Gameplay::Core::UI {

TAVRO_ENUM(NodeType, int32_t, None, Stage, Treasure)

/// What shows a node of a chapter's map.
template <class TData>
class IUINode;

struct BaseNodeData {
    int32_t NodeID = 0;
    Vec2 Position{0};
    NodeType Type = NodeType::None;
    /// With the node's id.
    Handler<void(int32_t)> OnClick;
};

struct StageNodeData : BaseNodeData {
    int32_t MaxStar = 0, Star = 0;
    bool IsLock = false;
    std::string NodeName;
    int32_t RequireStage = 0;
    Ref<IUINode<StageNodeData>> Instance;
};

struct TreasureNodeData : BaseNodeData {
    // The constructor below would otherwise suppress the default one.
    TreasureNodeData() = default;
    TreasureNodeData(ChestSpriteEnum sprite, bool isOpen, int32_t openStarRequire, bool showStar,
                     Handler<void(int32_t)> onClick)
        : OpenStarRequire(openStarRequire), ShowStar(showStar), TreasureSpriteType(sprite), IsOpen(isOpen) {
        // OnClick belongs to the base, so it can't stand in the initializer list. NodeID, Position
        // and RequireStage keep their zeros.
        OnClick = std::move(onClick);
    }

    int32_t OpenStarRequire = 0;
    bool ShowEffect = false, ShowStar = false;
    int32_t RequireStage = 0;
    ChestSpriteEnum TreasureSpriteType{};
    bool IsOpen = false;
};

struct EvolutionInfoData {
    int32_t Level = 0, LevelMax = 0, HitPoint = 0, AtkValue = 0, DefValue = 0;
};

}  // namespace Tavro::Gameplay::Core::UI
