/*
 * Rebuilds a row of stars from two templates: SetStar clears the row and clones one star for each
 * place up to _maxStar. SetMaxStar just stores the count, which shows at the next SetStar.
 */
#include "ui/buttons/star_sign.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/text.h"

namespace Tavro::Gameplay::Core::UI {

void StarSign::SetStar(int value) {
    SceneObject& row = _layoutGroup->Object();
    for (auto* star : row.GetAllInChildren<CanvasImage>())
        star->Object().Destroy();
    // With _maxStar 3, a value of 2 gives gold, gold, grey. A value of 0 or less gives grey ones
    // alone, and one above 3 gives three gold ones.
    for (int i = 0; i < _maxStar; ++i)
        (i < value ? _goldStar : _grayStar)->Clone(&row)->SetActive(true);
}

void StarSign::SetStarInfoText(const std::string& text) {
    _starNumInfoText->SetContent(text);
    _starNumInfoText->Object().SetActive(!text.empty());
}

void StarSign::Describe(Type<StarSign>& type) {
    type.Fields(TAVRO_MEMBERS(StarSign, _layoutGroup, _maxStar, _goldStar, _grayStar, _starNumInfoText));
    type.Operation("SetMaxStar", &StarSign::SetMaxStar).Operation("SetStar", &StarSign::SetStar);
    type.Operation("SetStarInfoText", &StarSign::SetStarInfoText);
    type.Operation("TestTwoStars", &StarSign::TestTwoStars).Operation("TestNoStar", &StarSign::TestNoStar);
    type.Operation("TestInfoText", &StarSign::TestInfoText).Operation("TestNoInfoText", &StarSign::TestNoInfoText);
}

}  // namespace Tavro::Gameplay::Core::UI
