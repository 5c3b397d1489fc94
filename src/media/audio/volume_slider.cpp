/*
 * Connects a slider to a volume that the audio manager keeps in its settings store. At the start
 * the component settles which bus or VCA it stands for, makes an agent for it, shows the agent's
 * volume on the slider and then listens for changes. Each change runs back through SetVolume to
 * the agent, which passes its path, the new value and its handle to the manager.
 */
#include "media/audio/volume_slider.h"

#include "engine/canvas/slider.h"
#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

namespace {

class UIBusVolume final : public UISoundVolumeSliderBase::IUIVolume {
public:
    // The name "SFX" gives "bus:/SFX", and an empty name gives "bus:/", which is the path of the
    // master bus.
    explicit UIBusVolume(const std::string& name) : _path(Foundation::Format("bus:/{0}", name)) {}
    bool IsValid() const override { return _bus != nullptr; }
    float Volume() const override { return _volume; }
    void SetVolume(float volume) override {
        AudioManager::Instance()->SetBusVolumeWithSettingsStore(_path, volume, _bus);
    }

private:
    std::string _path;
    // Members are initialised in the order of their declaration: the path first, then the handle
    // found by it, then the volume, which needs both. Reordering them would read members before
    // they are set.
    AudioManager::Bus _bus = AudioManager::Instance()->GetBus(_path);
    float _volume = AudioManager::Instance()->GetBusVolumeFromSettingsStore(_path, _bus);
};

class UIVcaVolume final : public UISoundVolumeSliderBase::IUIVolume {
public:
    explicit UIVcaVolume(const std::string& name) : _path(Foundation::Format("vca:/{0}", name)) {}
    bool IsValid() const override { return _vca != nullptr; }
    float Volume() const override { return _volume; }
    void SetVolume(float volume) override {
        AudioManager::Instance()->SetVCAVolumeWithSettingsStore(_path, volume, _vca);
    }

private:
    std::string _path;
    AudioManager::Vca _vca = AudioManager::Instance()->GetVCA(_path);
    float _volume = AudioManager::Instance()->GetVCAVolumeFromSettingsStore(_path, _vca);
};

}  // namespace

void UISoundVolumeSliderBase::Describe(Engine::Type<UISoundVolumeSliderBase>& type) {
    type.Fields(TAVRO_MEMBERS(UISoundVolumeSliderBase, Type, Name));
    type.Operation("SetVolume", &UISoundVolumeSliderBase::SetVolume);
}

void UISoundVolumeSliderBase::OnStart() {
    // This must come before the agent is made, since UISoundVolumeSlider fills in Type and Name
    // here.
    PreSliderInit();
    if (TryCreateVolumeAgent(Type, Name, _uiVolume)) SliderInit(*_uiVolume);
}

bool UISoundVolumeSliderBase::TryCreateVolumeAgent(UISoundType type, const std::string& name,
                                                   std::unique_ptr<IUIVolume>& uiVolume) {
    switch (type) {
        // The name is ignored for the master volume.
        case UISoundType::MasterVolume: uiVolume = std::make_unique<UIBusVolume>(""); break;
        case UISoundType::BusVolume: uiVolume = std::make_unique<UIBusVolume>(name); break;
        case UISoundType::VcaVolume: uiVolume = std::make_unique<UIVcaVolume>(name); break;
        default: uiVolume = nullptr;
    }
    return uiVolume && uiVolume->IsValid();
}

void UISoundVolumeSliderBase::SliderInit(IUIVolume& uiVolume) {
    auto* slider = Object().Get<Engine::Slider>();
    if (!slider) return;
    // The value is set before the handler is added, so that showing the stored volume does not
    // write it back.
    slider->SetValue(uiVolume.Volume());
    slider->OnValueChanged.Add(this, &UISoundVolumeSliderBase::SetVolume);
}

void UISoundVolumeSliderBase::SetVolume(float volume) {
    if (_uiVolume) _uiVolume->SetVolume(volume);
}

void UISoundVolumeSlider::Describe(Engine::Type<UISoundVolumeSlider>& type) {
    type.Inherit<UISoundVolumeSliderBase>();
    type.Fields(TAVRO_MEMBERS(UISoundVolumeSlider, VolumeGroup));
}

// SFX becomes a VcaVolume named "SFX", so its path is "vca:/SFX". Master and undefined values
// become the master volume with an empty name.
void UISoundVolumeSlider::GetStandardVolumeGroup(VolumeGroupType group, UISoundType& type, std::string& name) {
    const bool isVca = group != VolumeGroupType::Master && Foundation::IsDefined(group);
    type = isVca ? UISoundType::VcaVolume : UISoundType::MasterVolume;
    name = isVca ? Foundation::EnumName(group) : "";
}

}  // namespace Tavro::Framework
