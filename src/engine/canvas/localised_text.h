#pragma once

#include <string>

#include "engine/core/component.h"

namespace Tavro::Engine {

/// Shows a term's text in the Text of its object, and follows the language.
class LocalisedText : public Component {
public:
    const std::string& Term() const { return _term; }
    /// A term without a text in the current language leaves the old one standing.
    void SetTerm(const std::string& term);

    static void Describe(Type<LocalisedText>& type);

private:
    void OnCreate() override;
    void Show();

    std::string _term;
};

}  // namespace Tavro::Engine
