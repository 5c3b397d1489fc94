#pragma once

#include <vector>

#include "engine/canvas/spinner.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "records/guild_records.h"

namespace Tavro::Gameplay::Halvane {

/// The choices that founding a guild and setting it up have in common: badge, least rank score and admission.
class GuildForm : public Engine::Component {
public:
    int32_t Badge() const;
    int32_t ScoreLimit() const { return _ruleRankScore->Value(); }
    HVGuildValidateType ApplyMethod() const { return static_cast<HVGuildValidateType>(_ruleApplyMethod->Value() - 1); }

    // To start from what a guild has now.
    void SetupSetGuildBadgeIndex(int32_t badge);
    void SetupSetScoreLimit(int64_t limit) { _ruleRankScore->SetValue(static_cast<int>(limit)); }
    void SetupSetApplyMethod(HVGuildValidateType rule) { _ruleApplyMethod->SetValue(static_cast<int>(rule) + 1); }

    static void Describe(Engine::Type<GuildForm>& type);

private:
    void OnStart() override;
    void SetApplyMethodName();
    std::vector<Engine::Toggle*> Badges() const;

    Engine::Ref<Engine::ToggleGroup> _badges;
    Engine::Ref<Engine::Spinner> _ruleRankScore, _ruleApplyMethod;  // the rules count from 1
    Engine::Ref<Engine::Text> _ruleName;
};

}  // namespace Tavro::Gameplay::Halvane
