/*
 * Builds template paths from the configured folders and refuses empty ones before an asynchronous
 * spawn is set up.
 */
#include "assets/factories/prefab_factory.h"

namespace Tavro::Gameplay::PrefabSystem {

// Plain joining, with no separator added: "Units/" and "Knight" give "Units/Knight". The extension
// is added later by the loading code.
std::string PrefabConfig::GetPath(const std::string& name, PrefabType type) const {
    switch (type) {
        case PrefabType::Unit: return UnitFolderPath + name;
        case PrefabType::Model: return ModelFolderPath + name;
        case PrefabType::Symbol: return SymbolFolderPath + name;
        case PrefabType::EmotionIcon: return EmotionIconFolderPath + name;
    }
    // Reached only by a value outside the enum; CheckPath then refuses the empty path.
    return {};
}

void PrefabConfig::Describe(Engine::Type<PrefabConfig>& type) {
    type.Fields(TAVRO_MEMBERS(PrefabConfig, UnitFolderPath, FixUnitCount, FixedPreloadUnits, ModelFolderPath,
                              FixedModelCount, FixedPreloadModels, SymbolFolderPath, EmotionIconFolderPath,
                              CircleSpellDeployPath, RectangleSpellDeployPath, ShieldEffect, ShieldEffectOff,
                              UIStatusBarPlayerPath, UIStatusBarEnemyPath));
}

bool PrefabFactory::CheckPath(const std::string& path, std::string_view operation) {
    if (path.empty()) Framework::DebugLogger::LogError("[PrefabFactory.{0}] Path is Null or Empty.", operation);
    return !path.empty();
}

}  // namespace Tavro::Gameplay::PrefabSystem
