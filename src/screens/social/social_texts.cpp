/*
 * Builds the localised texts of the social screens and trims what players write. A name becomes a
 * term under one prefix, which the script localisation then looks up in the current language. The
 * age and countdown texts choose their units by size and share the hour and minute parts, each of
 * which brings its own leading space.
 */
#include "screens/social/social_texts.h"

#include <algorithm>

#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/script_localization.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::TimeSpan;

int64_t DaysOf(TimeSpan span) { return span.Ticks / TimeSpan::PerDay; }

std::string HoursPart(TimeSpan span) {
    // Only the hours beyond whole days: 50 hours give 2, next to the 2 that DaysOf returns.
    return Foundation::Format(" {0,2} {1}", span.Ticks / TimeSpan::PerHour % 24, SocialText("Hours"));
}

std::string MinutesPart(TimeSpan span) {
    return Foundation::Format(" {0,2} {1}", span.Ticks / TimeSpan::PerMinute % 60, SocialText("Minutes"));
}

}  // namespace

std::string SocialTerm(std::string_view name) { return Foundation::Format("HV2/Social/{0}", name); }

std::string SocialText(std::string_view name) { return Framework::ScriptLocalization::Get(SocialTerm(name)); }

std::string MessageAgeText(TimeSpan age) {
    const std::string ago = " " + SocialText("Ago");
    // Exactly 100 days still gets a text. The tests run from large to small, so each one may rely
    // on those above it having failed; a negative age falls through to the last line.
    if (age.Ticks > 100 * TimeSpan::PerDay) return {};
    if (age.Ticks >= TimeSpan::PerDay)
        return Foundation::Format(" {0,1} {1}", DaysOf(age), SocialText("Days")) + HoursPart(age) + ago;
    if (age.Ticks >= TimeSpan::PerHour) return HoursPart(age) + MinutesPart(age) + ago;
    if (age.Ticks >= TimeSpan::PerMinute) return MinutesPart(age) + ago;
    return " " + SocialText("Just");
}

std::string EventCountdownText(TimeSpan left) {
    if (left.Ticks >= TimeSpan::PerDay)
        return Foundation::Format("{0,2} {1}", DaysOf(left), SocialText("Days")) + HoursPart(left);
    if (left.Ticks >= TimeSpan::PerHour) return HoursPart(left) + MinutesPart(left);
    if (left.Ticks >= TimeSpan::PerMinute) return MinutesPart(left);
    // From 1 to 59 seconds it reads as less than a minute; below one second, or when the time is
    // over, it is empty.
    return left.Ticks >= TimeSpan::PerSecond ? Foundation::Format("< 1 {0}", SocialText("Minutes")) : "";
}

std::string PlayerWords(std::string_view written) {
    constexpr size_t mostCharacters = 200, longestCharacter = 4;
    // UTF-8 takes at most 4 bytes a character, so 201 * 4 = 804 bytes hold at least 201 characters
    // of a longer text, enough to see that it is too long. A character split by this cut lies
    // beyond the 200 that are kept.
    std::u32string words = Foundation::ToCodePoints(written.substr(0, (mostCharacters + 1) * longestCharacter));
    if (words.size() > mostCharacters) words = words.substr(0, mostCharacters) + U'…';
    // Line breaks and tabs become spaces, which keeps the text on one line.
    std::ranges::replace_if(
        words, [](char32_t character) { return character < U' '; }, U' ');
    return Foundation::ToUtf8(words);
}

}  // namespace Tavro::Gameplay::Halvane
