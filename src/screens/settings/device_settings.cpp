/*
 * Keeps the player's render quality and sound volumes, and passes them on to the renderer and the
 * audio buses. DeviceChoices holds the current values for as long as the game runs, while the
 * settings store holds what survives a restart. Setters change the current values, and the Save
 * methods write from those, so a value has to be set before it can be saved. At start each helper
 * loads the stored values and sends them through the same setters that the menu uses.
 */
#include "screens/settings/device_settings.h"

#include <array>

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "framework/debug_logger.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// The spelling is part of the saved data: under a changed key, levels that are already stored
// would no longer be found.
constexpr const char* QualityKey = "QulitySettingLevelKey";
constexpr const char* VersionKey = "HV_VersionKey";
constexpr std::array SoundTypes{SoundType::Master, SoundType::Music, SoundType::SFX, SoundType::Voice};

struct DeviceChoices {
    QualityLevel Quality = QualityLevel::Medium;
    std::array<float, SoundTypes.size()> Volumes{1, 1, 1, 1};
};

DeviceChoices& Choices() { return Engine::Game::Current().System<DeviceChoices>(); }
// The enum's number is the index, so SoundTypes has to list the types in the enum's order and
// without gaps. A number beyond the array throws.
float& VolumeOf(SoundType type) { return Choices().Volumes.at(static_cast<size_t>(type)); }
std::string LegacyKeyOf(SoundType type) { return "SoundType." + std::string(Foundation::EnumName(type)); }

}  // namespace

void QualitySettingHelper::SetQuality(QualityLevel q) {
    Choices().Quality = q;
    auto& renderer = Engine::Game::Current().System<Engine::RenderSystem>();
    renderer.QualityLevel = static_cast<int>(q);
    Framework::DebugLogger::Log("[QualitySettingHelper][SetQulity] Switch Quality To {0} , Current=> {1}",
                                Foundation::EnumName(q), renderer.QualityLevel);
}

QualityLevel QualitySettingHelper::GetQuality() {
    // The fallback differs from the Medium that DeviceChoices begins with: on a start with nothing
    // stored, Load sets Low.
    return static_cast<QualityLevel>(
        Engine::SettingsStore::Current().GetInt(QualityKey, static_cast<int32_t>(QualityLevel::Low)));
}

void QualitySettingHelper::Save() {
    auto& store = Engine::SettingsStore::Current();
    store.SetInt(QualityKey, static_cast<int32_t>(Choices().Quality));
    // Without the version, the next start would take the level for that of an earlier build.
    if (!store.Has(VersionKey)) store.SetText(VersionKey, Engine::Device::Current().Profile().Version);
    store.Flush();
}

void QualitySettingHelper::Load() {
    const auto& store = Engine::SettingsStore::Current();
    const bool isOfEarlierBuild = store.Has(QualityKey) && !store.Has(VersionKey);
    // SetQuality comes before Save, because Save writes the level in DeviceChoices and not the one
    // in the store. Save also adds the version, so the reset to Low happens once and a later
    // Medium is kept.
    SetQuality(isOfEarlierBuild ? QualityLevel::Low : GetQuality());
    if (isOfEarlierBuild) Save();
}

std::string SoundSettingHelper::GetPath(SoundType type) {
    switch (type) {
        case SoundType::Master: return "bus:/";
        case SoundType::Music: return "bus:/Music";
        case SoundType::SFX: return "bus:/SFX";
        case SoundType::Voice: return "bus:/Voice";
    }
    return {};
}

void SoundSettingHelper::SetSound(SoundType type, float volume) {
    auto& audio = *Framework::AudioManager::Instance();
    const auto bus = audio.GetBus(GetPath(type));
    if (!bus) {
        Framework::DebugLogger::LogError("[SoundHelper][SetSound] Type {0} , Volume {1} Bus Not Valid. ",
                                         Foundation::EnumName(type), volume);
        return;
    }
    // Recorded only once the bus is found, so a failed call leaves the earlier volume for Save to
    // write.
    VolumeOf(type) = volume;
    audio.SetBusVolumeWithSettingsStore(GetPath(type), volume, bus);
}

float SoundSettingHelper::GetSoundVolume(SoundType type) {
    auto& audio = *Framework::AudioManager::Instance();
    if (const auto bus = audio.GetBus(GetPath(type))) return audio.GetBusVolumeFromSettingsStore(GetPath(type), bus);
    Framework::DebugLogger::LogError("[SoundHelper][GetSoundVolume] Type {0} Bus Not Valid. ",
                                     Foundation::EnumName(type));
    return 0;
}

void SoundSettingHelper::Save() {
    auto& store = Engine::SettingsStore::Current();
    for (const SoundType type : SoundTypes) {
        // LoadSetting prefers this key to the bus path, so an outdated value would win: with 0.3
        // under the old key and 0.8 chosen since, the next start would go back to 0.3. A missing
        // key isn't created, and the flush is left to the caller.
        if (store.Has(LegacyKeyOf(type))) store.SetFloat(LegacyKeyOf(type), VolumeOf(type));
    }
}

void SoundSettingHelper::LoadSetting() {
    const auto& store = Engine::SettingsStore::Current();
    for (const SoundType type : SoundTypes) {
        const std::string key = store.Has(LegacyKeyOf(type)) ? LegacyKeyOf(type) : GetPath(type);
        // With neither key stored, SetSound isn't called and the bus stays as it is.
        if (store.Has(key)) SetSound(type, store.GetFloat(key, 1));
    }
}

// SetResolution writes the same TargetFrameRate when it starts, so where both are present the
// later start decides.
void FPSSettingHelper::OnStart() { Engine::Game::Current().TargetFrameRate = _frameRate; }

void FPSSettingHelper::Describe(Engine::Type<FPSSettingHelper>& type) {
    type.Fields(TAVRO_MEMBERS(FPSSettingHelper, _frameRate));
}

}  // namespace Tavro::Gameplay::Halvane
