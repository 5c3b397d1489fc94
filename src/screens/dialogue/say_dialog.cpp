/*
 * Writes a line letter by letter and reports when it is over. Say stores the line and the
 * callback, OnUpdate raises the count of written letters, and Show draws that many and leaves the
 * rest clear. The callback then ends the wait of the command that spoke. The active dialog and the
 * enabled tags are shared through SayState, one per game.
 */
#include "screens/dialogue/say_dialog.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/appear.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "engine/core/type_registry.h"
#include "engine/input/input.h"
#include "engine/text/localisation.h"
#include "screens/dialogue/flowchart.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Dialogue {

namespace {

struct SayState {
    Engine::Ref<SayDialog> ActiveDialog;
    std::vector<const CustomTag*> Tags;
    static SayState& Current() { return Engine::Game::Current().System<SayState>(); }
};

// In UTF-8 the later bytes of a character have the form 10xxxxxx. é is C3 A9: C3 counts and A9
// doesn't, so it is one letter.
bool BeginsLetter(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; }

size_t CountLetters(const std::string& line) {
    return static_cast<size_t>(std::ranges::count_if(Engine::ReadMarkup(line).Plain, BeginsLetter));
}

/// The letters from that one on are there but clear, so that no word jumps to the next row while it is written.
std::string HideFrom(std::string_view line, size_t shown) {
    std::string text;
    while (!line.empty()) {
        // A round takes the text up to the next colour tag, then the tag unchanged, so clear parts
        // nest inside the author's colours. With 3 letters shown of ab and a red cd, c appears in
        // red and just d turns clear.
        const size_t tag = std::min({line.find("<color="), line.find("</color>"), line.size()});
        size_t cut = 0;
        // Later bytes of a letter pass even when none is left to show, so a letter isn't cut in
        // two.
        for (; cut < tag && (shown > 0 || !BeginsLetter(line[cut])); ++cut)
            shown -= BeginsLetter(line[cut]);
        text += line.substr(0, cut);
        if (cut < tag) text += Foundation::Format("<color=clear>{0}</color>", line.substr(cut, tag - cut));
        // A tag without its closing bracket takes the rest of the line along. At least one byte is
        // removed, so the loop ends.
        const size_t end = std::min(line.find('>', tag), line.size() - 1) + 1;
        text += line.substr(tag, end - tag);
        line.remove_prefix(end);
    }
    return text;
}

bool AsksToGoOn() {
    const auto& input = Engine::Input::Current();
    return input.PointerWentDown() || input.WentDown(Engine::Key::Space) || input.WentDown(Engine::Key::Return);
}

}  // namespace

std::string Character::NameText() const {
    const std::string* translation = Engine::Localisation::Current().Find(_name);
    return translation ? *translation : _name;
}

void Character::Describe(Engine::Type<Character>& type) {
    type.Fields(TAVRO_MEMBERS(Character, _name, SetSayDialog, OnSpeak));
}

// --- Tags ---

void CustomTag::OnEnable() { SayState::Current().Tags.push_back(this); }
// The list holds plain pointers, so a tag must leave it before it is gone.
void CustomTag::OnDisable() { std::erase(SayState::Current().Tags, this); }

std::string CustomTag::ReplaceAll(std::string text) {
    for (const CustomTag* tag : SayState::Current().Tags) {
        text = Replaced(text, tag->TagStartSymbol, tag->ReplaceTagStartWith);
        // A start symbol may be replaced by nothing, which removes it; an end symbol without a
        // replacement stays in the text.
        if (!tag->TagEndSymbol.empty() && !tag->ReplaceTagEndWith.empty())
            text = Replaced(text, tag->TagEndSymbol, tag->ReplaceTagEndWith);
    }
    return text;
}

void CustomTag::Describe(Engine::Type<CustomTag>& type) {
    type.Required(TAVRO_MEMBERS(CustomTag, TagStartSymbol));
    type.Fields(TAVRO_MEMBERS(CustomTag, TagEndSymbol, ReplaceTagStartWith, ReplaceTagEndWith));
}

// --- The dialog ---

SayDialog* SayDialog::GetSayDialog() {
    auto& active = SayState::Current().ActiveDialog;
    if (!active) active = Engine::Game::Current().Scenes.FindFirst<SayDialog>(/*includeInactive=*/true);
    return active.Get();
}

void SayDialog::SetActiveSayDialog(SayDialog* dialog) {
    const auto before = std::exchange(SayState::Current().ActiveDialog, dialog);
    if (before && before.Get() != dialog) before->SetActive(false);
}

void SayDialog::SetCharacter(const Character* character) {
    Halvane::UISafeSet::SetActive(_namePlate, character != nullptr);
    Halvane::UISafeSet::SetText(_nameText, character ? character->NameText() : "");
}

void SayDialog::Say(const std::string& text, const Options& options, Foundation::Handler<void()> onComplete) {
    if (options.ClearPrevious) _line.clear();
    // Text already there counts as written: after Hello, adding three letters starts at 5 of 8.
    _written = static_cast<float>(CountLetters(_line));
    _line += text;
    _letters = CountLetters(_line);
    _options = options;
    _onComplete = std::move(onComplete);
    _isSaying = true;
    // A press that led here is still down in this frame and would complete the new line at once.
    _beganInFrame = Foundation::Clock::Current().FrameCount();
    Show();
}

void SayDialog::Stop() {
    _isSaying = false;
    _onComplete = {};
    Halvane::UISafeSet::SetActive(_continueMark, false);
}

void SayDialog::OnUpdate() {
    const auto& clock = Foundation::Clock::Current();
    if (!_isSaying || clock.FrameCount() == _beganInFrame) return;
    // A press while writing just completes the line; returning keeps the same press from also
    // going on.
    if (IsWriting()) {
        _written =
            AsksToGoOn() ? static_cast<float>(_letters) : _written + _lettersPerSecond * clock.UnscaledDeltaTime();
        return Show();
    }
    if (_options.WaitForInput && !AsksToGoOn()) return;
    // Copied, as Stop clears the member. The call comes last because it can lead straight to the
    // next Say on this dialog, which stopping or hiding afterwards would undo.
    const auto onComplete = _onComplete;
    Stop();
    if (_options.FadeWhenDone) {
        auto* appear = Object().Get<Engine::Appear>();
        appear ? appear->Hide() : SetActive(false);
    }
    onComplete.Notify();
}

void SayDialog::Show() {
    _storyText->SetContent(HideFrom(_line, static_cast<size_t>(_written)));
    Halvane::UISafeSet::SetActive(_continueMark, !IsWriting() && _options.WaitForInput);
}

void SayDialog::Describe(Engine::Type<SayDialog>& type) {
    type.Required(TAVRO_MEMBERS(SayDialog, _storyText));
    type.Fields(TAVRO_MEMBERS(SayDialog, _nameText, _namePlate, _continueMark, _lettersPerSecond));
}

}  // namespace Tavro::Gameplay::Dialogue
