/*
 * Lets the player pick a chapter of the story and leads back to the sections whoever had left them
 * for a battle. A chapter's toggle writes its chapter and profession into ScenarioSystem, and the
 * list, listening to the same toggle after it, shows the profession it finds there. The confirm
 * button sets the mark of the section list. The scene loader reads that mark after loading and, if
 * it is set, puts the section list in place of the chapters.
 */
#include "screens/story/chapter_list.h"

#include <utility>

#include "battle/session/battle_agent.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/toggle.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/debug_logger.h"
#include "framework/scene_object_pool.h"
#include "screens/story/scenario_utilities.h"
#include "screens/story/section_list.h"
#include "services/story/scenario_system.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIScenarioChapterButton::OnCreate() {
    // Before the list listens, which reads what this picks.
    Toggle->OnValueChanged.Add(this, &UIScenarioChapterButton::OnToggle);
    // SetIsLocked acts on a change only, so a button that starts open and stays open gets its look
    // from this call.
    UpdateLock();
}

void UIScenarioChapterButton::SetIsLocked(bool isLocked) {
    if (std::exchange(_isLocked, isLocked) != isLocked) UpdateLock();
}

// Sets every property in both states, so that unlocking undoes all that locking did. The size
// changes with the sprite: 127 by 130 for the lock, 166 by 170 for the chapter's own picture.
void UIScenarioChapterButton::UpdateLock() {
    using Engine::Vec2;
    Toggle->SetInteractable(!_isLocked);
    _image->SetOverrideSprite(_isLocked ? _lockSprite : nullptr);
    _image->SetColour(_isLocked ? Engine::Colour(1) : Engine::Colour(0.5f, 0.5f, 0.5f, 1));
    _image->Rectangle().SetPosition(_isLocked ? Vec2(0, 5) : Vec2(0));
    _image->Rectangle().SetSizeDelta(_isLocked ? Vec2(127, 130) : Vec2(166, 170));
}

void UIScenarioChapterButton::OnToggle(bool isOn) {
    // Turning off is ignored, so the last pick stands until another toggle is turned on.
    if (!isOn) return;
    ScenarioSystem::Instance().SelectedChapter = Chapter;
    ScenarioSystem::Instance().CharProfession = CharProfession;
}

void UIScenarioChapterButton::Describe(Engine::Type<UIScenarioChapterButton>& type) {
    using Self = UIScenarioChapterButton;
    type.Fields(TAVRO_MEMBERS(Self, Chapter, CharProfession));
    type.Required(TAVRO_MEMBERS(Self, Toggle, _image));
    type.Fields(TAVRO_MEMBERS(Self, _lockSprite));
}

// --- The list ---

void UIScenarioChapterList::OnStart() {
    // Comes before listening for unlocks, since UnlockChapter finds its button in the vector that
    // is filled here.
    InitChaptersAndProfessions();
    ScenarioSystem::Instance().OnNewChapterUnlocked.Add(this, &UIScenarioChapterList::UnlockChapter);
    ConfirmButton->OnClick.Add(this, [] { UIScenarioSectionList::MarkShowingSectionList(); });
    // Raised last, when the buttons are known and the first pick is made.
    OnStarted();
}

void UIScenarioChapterList::InitChaptersAndProfessions() {
    auto& story = ScenarioSystem::Instance();
    // Coming back from the sections keeps the chapter that was picked there; otherwise the newest
    // one is chosen.
    const int32_t picked = UIScenarioSectionList::IsShowing() ? story.SelectedChapter : story.ProgressMain();
    // Inactive buttons count too, because a button's place among them is its chapter number for
    // ButtonOf.
    for (auto* button : ListObj->GetAllInChildren<UIScenarioChapterButton>(/*includeInactive=*/true)) {
        story.ChapterProfessionTable[button->Chapter] = button->CharProfession;
        button->Toggle->OnValueChanged.Add(this, &UIScenarioChapterList::OnClickCharButton);
        // The size, read before this button is added, is its index. With ProgressMain at 3, the
        // buttons at 0, 1 and 2 are open and those from 3 on are locked.
        button->SetIsLocked(std::ssize(_chapterButtons) >= story.ProgressMain());
        _chapterButtons.emplace_back(button);
    }
    // Must follow the loop: ButtonOf reads the finished vector, and both listeners have to be on
    // the toggle to take the pick.
    if (auto* button = ButtonOf(picked)) button->Toggle->SetIsOn(true);
}

UIScenarioChapterButton* UIScenarioChapterList::ButtonOf(int32_t chapter) const {
    // Chapters count from 1, so chapter 3 is at index 2, while 0 or a number past the last button
    // gives null.
    return chapter >= 1 && chapter <= std::ssize(_chapterButtons)
               ? _chapterButtons[static_cast<size_t>(chapter - 1)].Get()
               : nullptr;
}

void UIScenarioChapterList::UnlockChapter() {
    // Opens just the chapter that ProgressMain has reached; the earlier ones were opened when the
    // list was filled.
    if (auto* button = ButtonOf(ScenarioSystem::Instance().ProgressMain())) button->SetIsLocked(false);
}

void UIScenarioChapterList::OnClickCharButton(bool isOn) {
    if (!isOn) return;
    // The button's own listener has already stored its profession by now, which is why it has to
    // be registered first.
    UpdateProfessionTexts(ScenarioSystem::Instance().CharProfession);
    UpdateProfessionIcons(ScenarioSystem::Instance().CharProfession);
}

void UIScenarioChapterList::UpdateProfessionTexts(HVProfession profession) {
    UISafeSet::SetLocalText(ProfessionName, UIScenarioUtilities::CharacterTerm(profession, "Name"));
    UISafeSet::SetLocalText(ProfessionDesc, UIScenarioUtilities::CharacterTerm(profession, "Desc"));
}

void UIScenarioChapterList::UpdateProfessionIcons(HVProfession profession) {
    UIScenarioUtilities::SetElementIcons(ProfElementAttr1, ProfElementAttr2, profession);
    UIScenarioUtilities::SetFigure(_figure, profession);
}

void UIScenarioChapterList::Describe(Engine::Type<UIScenarioChapterList>& type) {
    using Self = UIScenarioChapterList;
    type.Required(TAVRO_MEMBERS(Self, ListObj, ConfirmButton));
    type.Fields(TAVRO_MEMBERS(Self, ProfessionName, ProfessionDesc, ProfElementAttr1, ProfElementAttr2, _figure));
    // The name OnStart is taken by the method, so the event has another name in code and gets its
    // scene name here.
    type.Field("OnStart", &Self::OnStarted);
}

// --- Loading ---

void ScenarioListSceneLoader::PreReleaseDelegate() {
    Framework::SceneObjectPool::Clear();
    Framework::DebugLogger::Log("[ScenarioListSceneLoader.PreReleaseDelegate] Done @ {0}.",
                                Foundation::Clock::Current().Now());
}

Engine::Routine ScenarioListSceneLoader::PreloadHandler() { co_await Engine::NextFrame(); }

Engine::Routine ScenarioListSceneLoader::PostloadHandler() {
    using Scenes = Framework::LoadSceneAdditiveUtility;
    if (!UIScenarioSectionList::IsShowing()) co_return;
    // A ranked one that came in the middle of the story's has ended that, and waits for its player.
    HVBattleAgent::Instance().SendReqCheckBattling();
    // The chapters are hidden before the wait for the section list, so the two don't show
    // together.
    Scenes::SetSceneActive("UI_Lobby_Story_CharacterList", false);
    Scenes::Names sectionList{"UI_Lobby_Story_MissionList"};
    co_await Scenes::ILoadSceneAdditive(std::move(sectionList));
}

}  // namespace Tavro::Gameplay::Halvane
