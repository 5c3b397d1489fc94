/*
 * Loads data tables one after the other, with a weak pointer in the game's systems as the sign
 * that a batch runs. Load and LoadAll go through Start, which refuses while that pointer is alive;
 * LoadInSceneChange waits until it has expired and turns a broken table into an exception. Both
 * ways lead to Run, whose loader first reads the wanted files ahead and then loads each table.
 * AttributeDataEvent puts a selector's step into the pre-load phase of its own scene loader.
 */
#include "flow/tables/attribute_data_loader.h"

#include <algorithm>

#include "flow/tables/table_files.h"
#include "framework/routine_extension.h"
#include "tables/all_tables.h"

namespace Tavro::Gameplay::Core::AttributeDataSystem {

using AttributeData::TableEntry;
using Engine::Routine;
using Framework::DebugLogger;

namespace {

constexpr int64_t SlowTableMilliseconds = 10;
constexpr char TableLoadedLog[] = "Attribute Data parser [{0}] is loaded. Taken [{1}] ms.";

/// The batch's routine owns it, so that a batch that is dropped with its scene change no longer counts.
struct RunningBatch {
    std::weak_ptr<AttributeDataLoader> Loader;
};

// Keeps the order of the names and also their repeats. The result points into the list of all
// tables, so that list must stay in place while a batch runs.
std::vector<const TableEntry*> TablesNamed(const std::vector<std::string>& parserNames) {
    const auto& all = AttributeData::AllTables();
    std::vector<const TableEntry*> tables;
    for (const std::string& name : parserNames) {
        const auto found = std::ranges::find(all, name, &TableEntry::ParserName);
        if (found != all.end()) tables.push_back(&*found);
    }
    return tables;
}

}  // namespace

bool AttributeDataLoader::IsAllAttrDataLoadingFinished() {
    // Also true before the first batch, since a weak pointer that was never set counts as expired.
    return Engine::Game::Current().System<RunningBatch>().Loader.expired();
}

void AttributeDataLoader::Load(const std::vector<std::string>& parserNames, Callback onFinish) {
    Start(TablesNamed(parserNames), std::move(onFinish));
}

void AttributeDataLoader::LoadAll(Callback onFinish) {
    std::vector<const TableEntry*> tables;
    for (const TableEntry& table : AttributeData::AllTables())
        tables.push_back(&table);
    Start(std::move(tables), std::move(onFinish));
}

void AttributeDataLoader::Start(std::vector<const TableEntry*> tables, Callback onFinish) {
    // A refused batch drops onFinish without calling it, so a caller that depends on the callback
    // has to ask IsAllAttrDataLoadingFinished first.
    if (!IsAllAttrDataLoadingFinished()) return DebugLogger::LogError("AttributeDataLoader still works in process.");
    // Run gets null for the broken table, so a failed batch ends like a good one here, and the
    // callback carries no sign of the failure.
    Framework::SingletonHost::StartRoutine(
        Framework::BehaviourExtension::Execute(Run(std::move(tables), nullptr), [onFinish] { onFinish.Notify(); }));
}

Routine AttributeDataLoader::LoadInSceneChange(std::vector<std::string> parserNames) {
    co_await Engine::Until(&IsAllAttrDataLoadingFinished);
    // Lives in this routine's frame, which outlasts the awaited Run, so Run can still write the
    // name after its loader has finished.
    std::string brokenTable;
    co_await Run(TablesNamed(parserNames), &brokenTable);
    if (!brokenTable.empty()) throw std::runtime_error("The table of " + brokenTable + " can't be read.");
}

Routine AttributeDataLoader::Run(std::vector<const TableEntry*> tables, std::string* brokenTable) {
    const auto loader = std::make_shared<AttributeDataLoader>();
    // Set before the first wait, so that a Load called while this batch runs finds the pointer
    // alive and is refused.
    Engine::Game::Current().System<RunningBatch>().Loader = loader;
    loader->LoadObjects = std::move(tables);
    loader->IsFullLoading = true;
    // Named with its base class because the static Load declared here hides the inherited one.
    co_await loader->Loader::Load();
    if (brokenTable) *brokenTable = loader->_brokenTable;
}

Routine AttributeDataLoader::OnPreLoad() {
    // Asked for one by one, each file would take a frame at least, and its table would count as slow.
    std::vector<std::string> wanted;
    for (const TableEntry* table : LoadObjects) {
        // Skips loaded tables and repeats: for A, A and B, with B already loaded, only the file of
        // A is read.
        if (!table->IsLoaded() && std::ranges::count(wanted, table->ParserName) == 0)
            wanted.push_back(table->ParserName);
    }
    return AssetTableSource::ReadAhead(std::move(wanted));
}

Routine AttributeDataLoader::OnEachLoad(const TableEntry* table) {
    const auto& clock = Foundation::Clock::Current();
    const int64_t start = clock.Milliseconds();
    // Shared with the callback, which may still come after this routine was dropped and would
    // otherwise write to a dead local.
    const auto isFinished = std::make_shared<bool>(false);
    table->LoadSO([isFinished] { *isFinished = true; });
    const std::function<bool()> hasReported = [isFinished] { return *isFinished; };
    co_await Engine::Until(hasReported);

    if (!table->IsLoaded() || table->IsBroken()) {
        DebugLogger::LogError("Attribute Data parser [{0}] is {1}.", table->ParserName,
                              table->IsLoaded() ? "broken" : "missing");
        table->Clear();  // the next attempt reads the file anew
        _brokenTable = table->ParserName;
        // Leaves the batch nothing more to load. Tables that were loaded before this one keep
        // their rows.
        LoadObjects.clear();
        co_return;
    }
    // Exactly 10 ms still gives a plain log line, 11 ms a warning. The time runs until the table
    // has reported.
    if (const int64_t taken = clock.Milliseconds() - start; taken > SlowTableMilliseconds) {
        DebugLogger::LogWarning(TableLoadedLog, table->ParserName, taken);
    } else {
        DebugLogger::Log(TableLoadedLog, table->ParserName, taken);
    }
    co_await Engine::NextFrame();  // once this frame's slice is used up
}

void AttributeDataSelector::Describe(Engine::Type<AttributeDataSelector>& type) {
    type.Fields(TAVRO_MEMBERS(AttributeDataSelector, ParserNames));
}

}  // namespace Tavro::Gameplay::Core::AttributeDataSystem

namespace Tavro::Core::GameFlows::StateEvent {

class AttributeDataEvent::AttrubteDataSceneLoader : public Framework::MultiSceneLoader {
public:
    std::shared_ptr<Gameplay::Core::GameDataLoaderHelper> Selector;

private:
    Engine::Routine PreloadHandler() override {
        // Without a selector the phase ends at once, and the scenes load with no tables read for
        // them.
        if (Selector) co_await Selector->PreloadHandler();
    }
};

void AttributeDataEvent::Describe(Engine::Type<AttributeDataEvent>& type) {
    type.Inherit<LoadingSceneEvent>();
    type.Fields(TAVRO_MEMBERS(AttributeDataEvent, _attrData));
}

void AttributeDataEvent::ChangeScene() {
    const auto loader = std::make_shared<AttrubteDataSceneLoader>();
    // Shared with the state, so the step stays alive for as long as the loader needs it.
    loader->Selector = _attrData;
    ChangeSceneWith(loader);
}

}  // namespace Tavro::Core::GameFlows::StateEvent
