/*
 * Empties the statically held catalogue before and after each test and routes the shared logger
 * into Log, so that tests can count the errors they cause.
 */
#pragma once

#include <gtest/gtest.h>

#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/event_rewards.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/catalogue/word_filter.h"
#include "support/recording_logger.h"

namespace Tavro::Gameplay::Halvane {

/// Starts a test with nothing loaded, and keeps what the shared logger is told.
class BattleDataFixture : public testing::Test {
protected:
    BattleDataFixture() {
        Foundation::ShareLogger::Instance().SetInner(&Log);
        Clear();
    }
    // The shared logger outlives the fixture, while Log is destroyed right after this body.
    // Without the reset it would keep a pointer to a dead object.
    ~BattleDataFixture() override {
        Clear();
        Foundation::ShareLogger::Instance().SetInner(nullptr);
    }

    int Errors(std::string_view text) const { return Log.Count(Foundation::LogLevel::Error, text); }

    Foundation::RecordingLogger Log;

private:
    static void Clear() {
        HVUnitDataMgr::Clear();
        HVAiDataMgr::Clear();
        HVParameterAttrDataPostLoader::Clear();
        HVEventRewardDataMgr::Clear();
        HVDirtyWordSystem::Clear();
    }
};

}  // namespace Tavro::Gameplay::Halvane
