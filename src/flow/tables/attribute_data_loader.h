#pragma once

#include <string>
#include <vector>

#include "flow/loaders/loader.h"
#include "flow/states/game_data_load_event.h"

namespace Tavro::Gameplay::AttributeData {
struct TableEntry;
}

namespace Tavro::Gameplay::Core::AttributeDataSystem {

/// Loads data tables in batches, one table after the other and one batch at a time.
class AttributeDataLoader : public Framework::BatchLoader<const AttributeData::TableEntry*> {
public:
    using Callback = Foundation::Handler<void()>;

    /// By their parsers' names, "MonsterSoParser"; unknown ones are dropped. Refused, with an error in the log, while a
    /// batch runs. A table that is missing or broken is reported, and ends the batch.
    static void Load(const std::vector<std::string>& parserNames, Callback onFinish);
    static void LoadAll(Callback onFinish);
    static bool IsAllAttrDataLoadingFinished();

    /// A batch as a part of a scene change: it ends with that, and a broken table is its error.
    static Engine::Routine LoadInSceneChange(std::vector<std::string> parserNames);

private:
    static Engine::Routine Run(std::vector<const AttributeData::TableEntry*> tables, std::string* brokenTable);
    static void Start(std::vector<const AttributeData::TableEntry*> tables, Callback onFinish);
    Engine::Routine OnPreLoad() override;
    Engine::Routine OnEachLoad(const AttributeData::TableEntry* table) override;

    std::string _brokenTable;
};

/// The loader step that loads tables.
class AttributeDataSelector : public GameDataLoaderHelper {
public:
    std::vector<std::string> ParserNames;
    Engine::Routine PreloadHandler() override { return AttributeDataLoader::LoadInSceneChange(ParserNames); }

    static void Describe(Engine::Type<AttributeDataSelector>& type);
};

}  // namespace Tavro::Gameplay::Core::AttributeDataSystem

namespace Tavro::Core::GameFlows::StateEvent {

/// A state that loads the tables of one selector, if it has one, before its scenes.
class AttributeDataEvent : public Gameplay::Core::LoadingSceneEvent {
public:
    static void Describe(Engine::Type<AttributeDataEvent>& type);

protected:
    void ChangeScene() override;

private:
    class AttrubteDataSceneLoader;

    std::shared_ptr<Gameplay::Core::GameDataLoaderHelper> _attrData;  // an AttributeDataSelector
};

}  // namespace Tavro::Core::GameFlows::StateEvent
