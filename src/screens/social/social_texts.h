#pragma once

#include <string>
#include <string_view>

#include "foundation/date_time.h"
#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

std::string SocialTerm(std::string_view name);
/// In the current language; empty when there is no such term.
std::string SocialText(std::string_view name);

template <Foundation::NamedEnum E>
std::string SocialTerm(E value) {
    return SocialTerm(Foundation::EnumName(value));
}
template <Foundation::NamedEnum E>
std::string SocialText(E value) {
    return SocialText(Foundation::EnumName(value));
}

/// How long ago a message was written; empty beyond 100 days.
std::string MessageAgeText(Foundation::TimeSpan age);
/// What is left of a guild event, in two units at most.
std::string EventCountdownText(Foundation::TimeSpan left);

/// What another player wrote, as well-formed text on one line and short enough to be laid out.
std::string PlayerWords(std::string_view written);

}  // namespace Tavro::Gameplay::Halvane
