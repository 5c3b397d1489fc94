/*
 * One page component is taken through its whole life. It is built from JSON, fades in by a
 * routine, fills its list with clones of a template when the service's event is raised, passes on
 * which deck was clicked and is destroyed by its Back button. The order counts: clicks on the list
 * have an effect only after the fade has ended and made the group interactable.
 */
#include "engine/animation/tween.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/text.h"
#include "engine/core/template.h"
#include "support/headless_game.h"

// Class, scene, template, routine and tween at work together, with nothing but the engine.

namespace Tavro::Engine {

namespace {

/// Stands for a service that tells of the player's decks.
struct DeckAgent {
    // The agent is global and outlives the page, so a listener must not stay behind when the page
    // goes.
    Event<const std::vector<std::string>&> OnDeckList;
} agent;

/// Lists the player's decks and tells which one was chosen.
class DeckPage : public Component {
public:
    Event<const std::string&> OnChosen;
    void Close();

    static void Describe(Type<DeckPage>& type);

private:
    void OnCreate() override;
    Routine Appear();
    void ShowDecks(const std::vector<std::string>& decks);

    Ref<CanvasGroup> _group;
    Ref<SceneObject> _list;
    Asset<Template> _unit;
    float _fadeSeconds = 0.2f;
};

void DeckPage::Describe(Type<DeckPage>& type) {
    // The scene file uses these member names as its keys, so renaming a member means changing the
    // scenes too.
    type.Fields(TAVRO_MEMBERS(DeckPage, _group, _list, _unit, _fadeSeconds));
    // Lets a scene file call Close by name, as the Back button's onClick does.
    type.Operation("Close", &DeckPage::Close);
}

void DeckPage::OnCreate() {
    agent.OnDeckList.Add(this, &DeckPage::ShowDecks);  // ends with the page
    StartRoutine(Appear());
}

Routine DeckPage::Appear() {
    _group->SetAlpha(0);
    co_await TweenTo(*_group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, {_fadeSeconds});
    // Reached only when the tween is over. The scene starts the group with interactable false,
    // which holds back clicks until then.
    _group->SetInteractable(true);
}

void DeckPage::ShowDecks(const std::vector<std::string>& decks) {
    for (const auto& deck : decks) {
        SceneObject* unit = _unit->Clone(_list.Get());
        unit->GetInChildren<Text>()->SetContent(deck);
        // The deck is captured by value: the list it comes from may be gone by the time of the
        // click, as the temporary one in the test is.
        unit->Get<Button>()->OnClick.Add(this, [this, deck] { OnChosen(deck); });
    }
}

void DeckPage::Close() { Object().Destroy(); }

}  // namespace

TEST(Screen, IsOneClassAndOneSceneFile) {
    HeadlessGame game(0.1);
    game.Game.Types.Add<DeckPage>();  // a line of the room's Register…Types
    game.Game.Content.Provide("DeckUnit.json", R"({
        "name": "Unit", "Rectangle": {}, "Button": {}, "children": [{"name": "Name", "Rectangle": {}, "Text": {}}]
    })");
    game.Build(R"([{
        "name": "Decks", "Canvas": {}, "CanvasGroup": {"interactable": false},
        "DeckPage": {"_group": ".", "_list": "List", "_unit": "DeckUnit", "_fadeSeconds": 0.3},
        "children": [
            {"name": "List", "Rectangle": {}},
            {"name": "Back", "Rectangle": {}, "Button": {"onClick": [{"on": "Decks", "call": "Close"}]}}
        ]
    }])");
    std::string chosen;
    game.Find("Decks")->Get<DeckPage>()->OnChosen.Add([&](const std::string& deck) { chosen = deck; });
    agent.OnDeckList({"Dragons", "Knights"});
    // Child 1 is the second clone, since the decks are added in the order of the list.
    auto* knights = game.Find("Decks/List")->Child(1)->Get<Button>();
    knights->Click();
    EXPECT_EQ(chosen, "") << "nothing can be pressed before the page has appeared";
    // Three frames of 0.1 s make up the fade of 0.3 s.
    game.Frame(3);
    knights->Click();
    EXPECT_EQ(chosen, "Knights");

    game.Find("Decks/Back")->Get<Button>()->Click();
    game.Frame();
    EXPECT_FALSE(game.Find("Decks"));
    // Raised once more with the page gone, this would call into a destroyed object if its listener
    // were still there.
    agent.OnDeckList({"Giants"});
}

}  // namespace Tavro::Engine
