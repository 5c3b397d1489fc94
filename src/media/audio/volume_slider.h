#pragma once

#include <memory>
#include <string>

#include "engine/core/type_registry.h"

namespace Tavro::Framework {

TAVRO_ENUM(UISoundType, int32_t, MasterVolume, BusVolume, VcaVolume)
TAVRO_ENUM(VolumeGroupType, int32_t, Master, Music, Ambience, SFX, Voice, UI)

/// Binds the slider of its object to the stored volume of a bus or VCA.
class UISoundVolumeSliderBase : public Engine::Component {
public:
    class IUIVolume {
    public:
        virtual ~IUIVolume() = default;
        virtual bool IsValid() const = 0;
        /// As it was stored when this was made.
        virtual float Volume() const = 0;
        virtual void SetVolume(float volume) = 0;
    };

    UISoundType Type = UISoundType::MasterVolume;
    std::string Name;

    void SetVolume(float volume);
    /// Applies the stored volume, too.
    static bool TryCreateVolumeAgent(UISoundType type, const std::string& name, std::unique_ptr<IUIVolume>& uiVolume);

    static void Describe(Engine::Type<UISoundVolumeSliderBase>& type);

protected:
    virtual void PreSliderInit() {}
    virtual void SliderInit(IUIVolume& uiVolume);

private:
    void OnStart() override;

    std::unique_ptr<IUIVolume> _uiVolume;
};

/// The same for one of the usual groups.
class UISoundVolumeSlider : public UISoundVolumeSliderBase {
public:
    VolumeGroupType VolumeGroup = VolumeGroupType::Master;

    static void GetStandardVolumeGroup(VolumeGroupType group, UISoundType& type, std::string& name);

    static void Describe(Engine::Type<UISoundVolumeSlider>& type);

private:
    void PreSliderInit() override { GetStandardVolumeGroup(VolumeGroup, Type, Name); }
};

}  // namespace Tavro::Framework
