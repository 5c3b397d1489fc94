/*
 * Keeps a Text in step with a term: creation, a new term and a change of language all lead to
 * Show, which looks the term up in the current Localisation.
 */
#include "engine/canvas/localised_text.h"

#include "engine/canvas/text.h"
#include "engine/text/localisation.h"

namespace Tavro::Engine {

void LocalisedText::OnCreate() {
    Localisation::Current().OnLanguageChanged.Add(this, &LocalisedText::Show);
    Show();
}

void LocalisedText::SetTerm(const std::string& term) {
    _term = term;
    Show();
}

void LocalisedText::Show() {
    auto* text = Object().Get<Text>();
    const std::string* translation = Localisation::Current().Find(_term);
    // An object without a Text is left alone too.
    if (text && translation) text->SetContent(*translation);
}

void LocalisedText::Describe(Type<LocalisedText>& type) {
    type.Field("term", &LocalisedText::_term);
    type.Operation("SetTerm", &LocalisedText::SetTerm);
}

}  // namespace Tavro::Engine
