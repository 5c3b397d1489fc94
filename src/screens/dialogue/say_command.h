#pragma once

#include <memory>

#include "screens/dialogue/flowchart.h"

namespace Tavro::Engine {
class Renderer;
}

namespace Tavro::Gameplay::Dialogue {

class Character;
class SayDialog;

/// No and Add show the text, Use and Update the term. Add and Update ask the exporter to write the term.
TAVRO_ENUM(LocalizationMode, int32_t, No = 0, Add = 1, Use = 2, Update = 3)

struct LocalizationSetting {
    std::string Text;
    LocalizationMode Mode = LocalizationMode::Add;
    std::string Term;
    std::string Preview;  ///< for authors only

    static void Describe(Engine::Type<LocalizationSetting>& type);
};

/// Shows a line, brings its speaker to the front and darkens all others who have spoken.
class HVSayCommand : public Command {
public:
    ~HVSayCommand() override;

    Dialogue::Character* Character() const;
    bool ExtendPrevious() const { return _extendPrevious; }
    LocalizationSetting& LocSetting() { return _localizeSetting; }

    void OnStopExecuting() override;
    void OnEnter() override;
    void OnReset() override { _executionCount = 0; }
    std::string GetSummary() const override;
    Engine::Colour GetButtonColor() const override { return FromBytes(184, 210, 235); }

    void SetTalkers();
    void SetDialog();
    std::string TryGetLocalize() const;

    static void Describe(Engine::Type<HVSayCommand>& type);

private:
    struct Talkers;

    std::shared_ptr<Talkers> _talkers;  // shared by all that have run
    Engine::Ref<Dialogue::Character> _character;
    Engine::Ref<Engine::Renderer> _skeletonAnimation;  // the speaker's puppet; a voice from the wings has none
    Engine::Ref<SayDialog> _setSayDialog;
    LocalizationSetting _localizeSetting;
    std::string _description;  // for authors only
    bool _showAlways = true;
    int _showCount = 1;
    bool _extendPrevious = false;
    bool _waitForClick = true;
    int _executionCount = 0;
};

}  // namespace Tavro::Gameplay::Dialogue
