/*
 * Builds the battle's data from tables that earlier steps have loaded, then starts on the
 * behaviour trees. PreloadHandler passes the routine rows to CalendarChecker while it fills the
 * data, and goes on to the trees only if everything fitted. LoadAi fetches the text of one tree by
 * name and hands on the parsed element.
 */
#include "flow/tables/battle_data_loader_helper.h"

#include "assets/factories/text_asset_factory.h"
#include "engine/content/text_asset.h"
#include "flow/tables/calendar_checker.h"
#include "simulation/behaviour_tree.h"
#include "tables/all_tables.h"
#include "tables/battle_data.h"

namespace Tavro::Gameplay::Halvane {

Engine::Routine BattleDataLoaderHelper::PreloadHandler() {
    using Framework::DebugLogger;
    DebugLogger::Log("[BattleDataLoaderHelper.PreloadHandler] Start");
    const bool isGood = AttributeData::FillBattleData(
        {.OnParameters = [] { DebugLogger::Log("[BattleDataLoaderHelper.PreloadHandler] HVGeneralParam Init Done"); },
         .OnRoutine = CalendarChecker::Add,
         .StopsAtError = true});
    if (!isGood) {
        for (const auto& table : AttributeData::AllTables())
            table.Clear();  // the next attempt reads them anew: a patch may have mended them
        throw std::runtime_error("The battle's tables don't fit together.");
    }
    co_await Engine::NextFrame();
    // Registered first, because LoadAllAi is given no loader of its own.
    HVAiDataMgr::RegLoader(LoadAi);
    HVAiDataMgr::LoadAllAi();
    DebugLogger::Log("[BattleDataLoaderHelper.PreloadHandler] All Done");
}

void BattleDataLoaderHelper::LoadAi(const std::string& aiName, std::function<void(Foundation::XmlElement)> onPattern) {
    using namespace TextAssetSystem;
    const std::string path = TextAssetConfig::Instance().GetPath(aiName, TextAssetType::AI);
    // Path and callback are captured as copies, since the text may arrive after LoadAi has
    // returned.
    TextAssetFactory::GetTextAsset(path, [path, onPattern](const Engine::Asset<Engine::TextAsset>& text) {
        auto root = Foundation::XmlElement::Parse(text->Text);
        // The tree is the root's first child, and further children are ignored. Calling front() on
        // an empty list would be undefined.
        if (root.Children.empty()) throw std::invalid_argument(path + " holds no behaviour tree.");
        onPattern(std::move(root.Children.front()));
    });
}

}  // namespace Tavro::Gameplay::Halvane
