#pragma once

#include <cstdint>
#include <string>

#include "engine/core/component.h"
#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(QualityLevel, int32_t, Low = 1, Medium = 2)
TAVRO_ENUM(SoundType, int32_t, Master, Music, SFX, Voice)

/// The render quality that the player has chosen.
class QualitySettingHelper : public Engine::Component {
public:
    static void SetQuality(QualityLevel q);
    /// The saved level, not the current one; Low when there is none.
    static QualityLevel GetQuality();
    static void Save();
    /// The saved level becomes the current one. One that an earlier build has saved is put back to Low.
    static void Load();

    static void Describe(Engine::Type<QualitySettingHelper>&) {}

private:
    void OnStart() override { Load(); }
};

/// The volumes that the player has chosen. The audio service stores them; keys of earlier builds are kept up to date.
class SoundSettingHelper : public Engine::Component {
public:
    /// Of the type's bus.
    static std::string GetPath(SoundType type);
    static void SetSound(SoundType type, float volume);
    /// The stored volume, which is applied to the bus as well.
    static float GetSoundVolume(SoundType type);
    static void Save();
    static void LoadSetting();

    static void Describe(Engine::Type<SoundSettingHelper>&) {}

private:
    void OnStart() override { LoadSetting(); }
};

/// Sets the target frame rate when it starts.
class FPSSettingHelper : public Engine::Component {
public:
    static void Describe(Engine::Type<FPSSettingHelper>& type);

private:
    void OnStart() override;

    int32_t _frameRate = 30;
};

}  // namespace Tavro::Gameplay::Halvane
