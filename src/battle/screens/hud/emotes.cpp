/*
 * Plays battle emotes for both sides and runs the panel from which the player picks one. Each
 * side's view loads an icon the first time it is wanted, keeps it by index and replays it
 * afterwards. The player's choice is played locally at once and sent to the battle, while incoming
 * messages reach only the enemy's view. The panel slides in and out with the fighting, and its
 * toggle closes on a card drag or the next pointer release.
 */
#include "battle/screens/hud/emotes.h"

#include <charconv>

#include "assets/factories/prefab_factory.h"
#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/canvas/toggle.h"
#include "engine/input/input.h"
#include "framework/message_cmd.h"
#include "services/chat/emoji_config.h"

namespace Tavro::Gameplay::Halvane {

void UIBattleEmoji::PlayEmoticon(int index) {
    const auto emoji = EmojiConfig::Instance().TryGetEmojiInfo(index, EmojiType::Battle);
    if (!emoji || emoji->IconName.empty()) return;
    // An index counts as known from the moment its loading starts, not only once its icon is
    // there.
    _tweenControllers.contains(index) ? PlayEmotionIcon(index) : LoadEmotionIcon(index, emoji->IconName);
}

void UIBattleEmoji::PlayEmotionIcon(int index) {
    const auto& icon = _tweenControllers[index];
    // Null while the icon is still loading; it is then played on arrival, once, however often it
    // was asked for.
    if (!icon) return;
    icon->Object().SetSiblingIndex(static_cast<int>(Object().ChildCount()));  // over one that is still to be seen
    icon->DoRestart();
}

void UIBattleEmoji::LoadEmotionIcon(int index, const std::string& iconName) {
    using Icon = Core::UI::TweenAnimationController;
    // The null entry marks the load as under way, so a repeated request doesn't spawn a second
    // icon. It has to be written before the spawn, whose callback replaces it.
    _tweenControllers[index] = nullptr;
    PrefabSystem::PrefabFactory::AutoAsyncSpawnPrefab<Icon>(
        PrefabSystem::PrefabConfig::Instance().GetPath(iconName, PrefabSystem::PrefabType::EmotionIcon),
        {this, [this, index](Icon* icon) { OnLoadEmotionIconFinish(index, icon); }});
}

void UIBattleEmoji::OnLoadEmotionIconFinish(int index, Core::UI::TweenAnimationController* icon) {
    if (!icon) return;
    // The icon takes this object as its parent without keeping its pose, and the lines below reset
    // position, rotation and scale, so it appears at this object's own origin.
    icon->Object().SetParent(&Object(), /*keepWorldPose=*/false);
    icon->Object().SetLocalPosition(Engine::Vec3(0));
    icon->Object().SetLocalEuler(Engine::Vec3(0));
    icon->Object().SetLocalScale(Engine::Vec3(1));
    _tweenControllers[index] = icon;
    PlayEmotionIcon(index);
}

void UIBattleEmoji::OnDestroy() {
    // The map is emptied first, and the loop runs over the entries taken out of it. Icons whose
    // object is already ending are not given back to the factory.
    for (const auto& [index, icon] : std::exchange(_tweenControllers, {})) {
        if (icon && !icon->Object().IsEnding()) PrefabSystem::PrefabFactory::DespawnPrefab(icon.Get());
    }
}

// --- The panel ---

void UIBattleEmoticons::Describe(Engine::Type<UIBattleEmoticons>& type) {
    using Self = UIBattleEmoticons;
    type.Required(TAVRO_MEMBERS(Self, _tweenController, _toggle, _playerEmoji, _enemyEmoji));
    // Registered by name and taking text, which is why the index has to be parsed.
    type.Operation("SendEmojiMessage", &Self::SendEmojiMessage);
}

void UIBattleEmoticons::OnCreate() {
    namespace Cmd = MessageSystem::MessageCmd;
    using MessageSystem::ReadyCollector;
    Cmd::PreBattleFighting.AddListener(this, [this](const ReadyCollector&) { _tweenController->DoPlayForward(); });
    Cmd::PostBattleFighting.AddListener(this, [this](const ReadyCollector&) { _tweenController->DoPlayBackwards(); });
    Cmd::PlayEmoticon.AddListener(this, &UIBattleEmoticons::PlayEmoticonAction);
    Cmd::CardBeginDrag.AddListener(this, [this](const Engine::Pointer&, ICard*) { _toggle->SetIsOn(false); });
    _toggle->OnValueChanged.Add(this, &UIBattleEmoticons::OnValueChangedAction);
}

void UIBattleEmoticons::SendEmojiMessage(const std::string& text) {
    int index = 0;
    const char* end = text.data() + text.size();
    // The whole text must be a number: "12" sends 12, while "12a" and an empty text send nothing.
    if (const auto read = std::from_chars(text.data(), end, index); read.ec == std::errc() && read.ptr == end)
        SendEmojiAction(index);
}

void UIBattleEmoticons::SendEmojiAction(int index) {
    // Played without waiting for the battle, so the player sees it even when it can't be sent.
    _playerEmoji->PlayEmoticon(index);
    if (HVBattleAgent::Instance().IsBattleReady()) HVBattleAgent::Instance().SendReqEmoji(index);
}

// The player's own were shown when they were sent.
void UIBattleEmoticons::PlayEmoticonAction(HVCamp camp, int index) {
    // Camps other than the two players' are dropped here, since the test below would take them for
    // the enemy.
    if (camp != HVCamp::Player1 && camp != HVCamp::Player2) return;
    if (!BaseAdapter::Instance().CheckOwnSide(camp)) _enemyEmoji->PlayEmoticon(index);
}

void UIBattleEmoticons::OnValueChangedAction(bool isOn) {
    if (isOn) StartRoutine(CheckActive());
}

Engine::Routine UIBattleEmoticons::CheckActive() {
    while (_toggle->IsOn()) {
        // The wait comes before the check, so that the release that switched the toggle on doesn't
        // close it in the same frame. The loop also ends when something else, such as a card drag,
        // switches the toggle off.
        co_await Engine::NextFrame();
        if (Engine::Input::Current().PointerWentUp()) _toggle->SetIsOn(false);
    }
}

}  // namespace Tavro::Gameplay::Halvane
