/*
 * Plays one spoken line. OnEnter picks the dialog, SetTalkers brings the speaker's puppet forward
 * and darkens the others, and SetDialog hands the finished text to the dialog, whose callback
 * moves the block on. The puppets that have spoken are kept in one list per game, which the
 * commands share.
 */
#include "screens/dialogue/say_command.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/core/type_registry.h"
#include "engine/render/renderer.h"
#include "engine/text/localisation.h"
#include "screens/dialogue/say_dialog.h"

namespace Tavro::Gameplay::Dialogue {

void LocalizationSetting::Describe(Engine::Type<LocalizationSetting>& type) {
    type.Fields(TAVRO_MEMBERS(LocalizationSetting, Text, Mode, Term, Preview));
}

struct HVSayCommand::Talkers {
    std::vector<Engine::Ref<Engine::Renderer>> OnStage;
    Engine::Ref<Engine::Renderer> Last;

    static std::shared_ptr<Talkers> Current() {
        auto& shared = Engine::Game::Current().System<std::shared_ptr<Talkers>>();
        if (!shared) shared = std::make_shared<Talkers>();
        return shared;
    }
};

HVSayCommand::~HVSayCommand() {
    // The list is emptied in place, so the game and the other commands see it empty too. A command
    // that never got to SetTalkers holds no list and clears nothing.
    if (_talkers) *_talkers = {};
}

Character* HVSayCommand::Character() const { return _character.Get(); }

void HVSayCommand::OnEnter() {
    // With _showCount 1 the first run finds 0 and shows the line, the second finds 1 and goes
    // straight on, until OnReset.
    if (!_showAlways && _executionCount >= _showCount) return ContinueBlock();
    ++_executionCount;
    // The command's own dialog is set second, so that it wins over the character's.
    if (_character && _character->SetSayDialog) SayDialog::SetActiveSayDialog(_character->SetSayDialog.Get());
    if (_setSayDialog) SayDialog::SetActiveSayDialog(_setSayDialog.Get());
    SetTalkers();
}

void HVSayCommand::OnStopExecuting() {
    // Otherwise the dialog would go on writing a line that no block waits for.
    if (auto* dialog = SayDialog::GetSayDialog()) dialog->Stop();
}

void HVSayCommand::SetTalkers() {
    constexpr float darkened = 0.6f;
    _talkers = Talkers::Current();
    // Lowered before the new speaker is raised, so one who speaks twice in a row ends at 3, not 1.
    if (_talkers->Last) _talkers->Last->SortingOrder = 1;
    _talkers->Last = _skeletonAnimation;
    if (_skeletonAnimation) {
        _skeletonAnimation->SortingOrder = 3;
        if (std::ranges::count(_talkers->OnStage, _skeletonAnimation) == 0)
            _talkers->OnStage.push_back(_skeletonAnimation);
    }
    for (const auto& talker : _talkers->OnStage) {
        if (!talker) continue;
        const auto phase = talker->Block.Get<float>("_FillPhase");
        if (talker == _skeletonAnimation) {
            // The exact comparison works for a phase that was set below from the same constant;
            // other phases of the speaker stay as they are.
            if (phase == darkened) talker->Block.Set("_FillPhase", 0.0f);
        } else if (phase < darkened) {
            talker->Block.Set("_FillColor", Engine::Colour(0.075f, 0.035f, 0.027f, 1));
            talker->Block.Set("_FillPhase", darkened);
        }
    }
    SetDialog();
}

void HVSayCommand::SetDialog() {
    SayDialog* dialog = SayDialog::GetSayDialog();
    if (!dialog) return ContinueBlock();
    dialog->SetActive(true);
    dialog->SetCharacter(_character.Get());
    // Translation comes first, then tags, then variables, so a variable's value isn't searched for
    // tags.
    dialog->Say(GetFlowchart().SubstituteVariables(CustomTag::ReplaceAll(TryGetLocalize())),
                {.ClearPrevious = !_extendPrevious, .WaitForInput = _waitForClick}, Continuation());
    if (_character) _character->OnSpeak();
}

std::string HVSayCommand::TryGetLocalize() const {
    switch (_localizeSetting.Mode) {
        case LocalizationMode::No:
        case LocalizationMode::Add: return _localizeSetting.Text;
        case LocalizationMode::Use:
        case LocalizationMode::Update: {
            const std::string translation = Engine::Localisation::Current().Translate(_localizeSetting.Term);
            return translation.empty() ? _localizeSetting.Text : translation;
        }
    }
    return {};
}

std::string HVSayCommand::GetSummary() const {
    const std::string prefix = _extendPrevious ? "EXTEND: " : _character ? _character->NameText() + ": " : "";
    return Foundation::Format("{0}\"{1}\"", prefix, TryGetLocalize());
}

void HVSayCommand::Describe(Engine::Type<HVSayCommand>& type) {
    using Self = HVSayCommand;
    type.Fields(TAVRO_MEMBERS(Self, _character, _skeletonAnimation, _setSayDialog, _localizeSetting, _description,
                              _showAlways, _showCount, _extendPrevious, _waitForClick));
}

}  // namespace Tavro::Gameplay::Dialogue
