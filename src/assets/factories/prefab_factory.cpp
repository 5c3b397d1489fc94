#include "assets/factories/prefab_factory.h"

namespace Tavro::Gameplay::PrefabSystem {

std::string PrefabConfig::GetPath(const std::string& name, PrefabType type) const {
    switch (type) {
        case PrefabType::Unit: return UnitFolderPath + name;
        case PrefabType::Model: return ModelFolderPath + name;
        case PrefabType::Symbol: return SymbolFolderPath + name;
        case PrefabType::EmotionIcon: return EmotionIconFolderPath + name;
    }
    return {};
}

void PrefabConfig::Describe(Engine::Type<PrefabConfig>& type) {
    type.Field("UnitFolderPath", &PrefabConfig::UnitFolderPath);
    type.Field("FixUnitCount", &PrefabConfig::FixUnitCount);
    type.Field("FixedPreloadUnits", &PrefabConfig::FixedPreloadUnits);
    type.Field("ModelFolderPath", &PrefabConfig::ModelFolderPath);
    type.Field("FixedModelCount", &PrefabConfig::FixedModelCount);
    type.Field("FixedPreloadModels", &PrefabConfig::FixedPreloadModels);
    type.Field("SymbolFolderPath", &PrefabConfig::SymbolFolderPath);
    type.Field("EmotionIconFolderPath", &PrefabConfig::EmotionIconFolderPath);
    type.Field("CircleSpellDeployPath", &PrefabConfig::CircleSpellDeployPath);
    type.Field("RectangleSpellDeployPath", &PrefabConfig::RectangleSpellDeployPath);
    type.Field("ShieldEffect", &PrefabConfig::ShieldEffect);
    type.Field("ShieldEffectOff", &PrefabConfig::ShieldEffectOff);
    type.Field("UIStatusBarPlayerPath", &PrefabConfig::UIStatusBarPlayerPath);
    type.Field("UIStatusBarEnemyPath", &PrefabConfig::UIStatusBarEnemyPath);
}

bool PrefabFactory::CheckPath(const std::string& path, std::string_view operation) {
    if (path.empty()) Framework::DebugLogger::LogError("[PrefabFactory.{0}] Path is Null or Empty.", operation);
    return !path.empty();
}

}  // namespace Tavro::Gameplay::PrefabSystem
