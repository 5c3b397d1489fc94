#pragma once

#include <string>
#include <vector>

#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// For each card and level, the names of all that it can bring into play, also by way of skills, buffs and the units
/// that those create.
class BattlePreloadData : public Framework::Config<BattlePreloadData> {
public:
    static constexpr std::string_view Folder = "HV";
    using Names = std::vector<std::string>;

    struct PreloadData {
        int32_t CardId = 0, CardLv = 0;
        /// None empty, none twice, in the order in which they were first met.
        Names Values;

        friend bool operator==(const PreloadData&, const PreloadData&) = default;
        static void Describe(Engine::Type<PreloadData>& type);
    };
    using List = std::vector<PreloadData>;

    List ModelDatas, EffectDatas, SpriteDatas, AudioDatas;
    /// A card without entries gets them from the tables when it is first preloaded, so that they can't grow stale.
    bool FillsOnDemand = false;

    // Of the first entry of that card and level; null without one.
    const Names* TryGetModelData(int32_t cardId, int32_t cardLv) const { return Find(ModelDatas, cardId, cardLv); }
    const Names* TryGetEffectData(int32_t cardId, int32_t cardLv) const { return Find(EffectDatas, cardId, cardLv); }
    const Names* TryGetSpriteData(int32_t cardId, int32_t cardLv) const { return Find(SpriteDatas, cardId, cardLv); }
    const Names* TryGetAudioData(int32_t cardId, int32_t cardLv) const { return Find(AudioDatas, cardId, cardLv); }

    void SetModel(int32_t cardId, int32_t cardLv, const Names& values) { SetValue(ModelDatas, cardId, cardLv, values); }
    void SetEffect(int32_t cardId, int32_t cardLv, const Names& values) {
        SetValue(EffectDatas, cardId, cardLv, values);
    }
    void SetSprite(int32_t cardId, int32_t cardLv, const Names& values) {
        SetValue(SpriteDatas, cardId, cardLv, values);
    }
    void SetAudio(int32_t cardId, int32_t cardLv, const Names& values) { SetValue(AudioDatas, cardId, cardLv, values); }
    static void SetValue(List& datas, int32_t cardId, int32_t cardLv, const Names& values);

    // The walks through the loaded tables (preload_walk.cpp).
    /// Makes all lists anew.
    void RefreshPreloadData();
    void PreloadMonsterCard(int32_t cardId, int32_t cardLv);
    void PreloadSpellCard(int32_t cardId, int32_t cardLv);

    static void Describe(Engine::Type<BattlePreloadData>& type);

private:
    static const Names* Find(const List& datas, int32_t cardId, int32_t cardLv);
};

}  // namespace Tavro::Gameplay::Halvane
