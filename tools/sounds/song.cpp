/*
 * Plays a song written as JSON text into two channels. Ensemble goes through the sections in the
 * order of the form; PlayPart reads the bars of one player, turns each word into keys with the
 * chord of that moment, and Strike mixes the notes in. `_beat` moves on only after all parts of a
 * section, so they start together. Times are counted in beats and become seconds in TimeOf.
 */
#include "tools/sounds/song.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include "foundation/random.h"
#include "foundation/text.h"

namespace Sounds {

namespace {

using Tavro::Foundation::Split;

std::vector<std::string> WordsOf(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

/// A text of bars, or a list of such lines.
std::vector<std::string> BarsOf(const Json& lines) {
    std::string text = lines.AsString();
    for (const Json& line : lines.Items())
        text += (text.empty() ? "" : "|") + line.AsString();
    return Split(text, '|');
}

struct Chord {
    int Root;                    // 0 is C
    std::vector<int> Intervals;  // semitones above it

    explicit Chord(const std::string& name) {
        static const std::map<std::string, std::vector<int>> kinds{
            {"", {0, 4, 7}}, {"m", {0, 3, 7}}, {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}}};
        // "F#m" splits into "F#" and "m"; a second letter counts as part of the root only if it is
        // # or b.
        const size_t letters = name.size() > 1 && (name[1] == '#' || name[1] == 'b') ? 2 : 1;
        const auto kind = kinds.find(name.substr(letters));
        if (kind == kinds.end()) throw std::runtime_error("\"" + name + "\" is no chord.");
        // The octave is there only because KeyOf wants one, and the remainder takes it off again:
        // "Cb0" is 11, the same as B.
        Root = KeyOf(name.substr(0, letters) + "0") % 12;
        Intervals = kind->second;
    }
};

/// The first key of that note from `lowest` upwards.
int From(int lowest, int note) { return lowest + ((note - lowest) % 12 + 12) % 12; }

/// "E5" is itself, "x" a stroke, "*" the chord in close position; "1", "3", "5" and "8" are its notes, an octave higher
/// for each ' and lower for each comma.
std::vector<int> KeysOf(const std::string& name, const Chord& chord, int lowest) {
    if (name == "-") return {};
    if (name == "x") return {lowest};
    if (name == "*") {
        std::vector<int> keys;
        for (const int interval : chord.Intervals)
            keys.push_back(From(lowest, chord.Root + interval));
        // Each note was moved above `lowest` on its own: G major from C4 gives 67, 71 and 62.
        // Sorting lets Strike spread the chord from the bottom up.
        std::ranges::sort(keys);
        return keys;
    }
    const size_t degree = std::string_view("1358").find(name[0]);
    if (degree == std::string_view::npos) return {KeyOf(name)};
    const auto octaves = static_cast<int>(std::ranges::count(name, '\'') - std::ranges::count(name, ','));
    // For A minor from C3 (48) the root is 57, so "3" is 60, "3'" is 72 and "3," is 48.
    return {From(lowest, chord.Root) + (degree == 3 ? 12 : chord.Intervals[degree]) + 12 * octaves};
}

// Holds the song and the instruments by reference, so both must outlive it. Play moves the sound
// out and leaves `_beat` at the end, so an ensemble plays once.
class Ensemble {
public:
    Ensemble(const Json& song, const Json& instruments) : _song(song), _instruments(instruments) {}

    Performance Play() {
        for (const std::string& name : WordsOf(_song["form"].AsString())) {
            const Json section = Section(name);
            const std::vector<std::string> chords = BarsOf(section["chords"]);
            // Parts under "always" play in each section; a section replaces one by naming the same
            // player, or silences it with null.
            const Json parts = Overlaid(_song["always"], section);
            for (const auto& [player, part] : parts.Members()) {
                if (player != "chords" && player != "like" && !part.IsNull()) PlayPart(player, BarsOf(part), chords);
            }
            _beat += _beatsInBar * static_cast<double>(chords.size());
        }
        // The length ends with the last bar, while the samples may ring on beyond it; a loop needs
        // both to fold the rest back.
        return {std::move(_sound), SamplesIn(_beat * _beatSeconds)};
    }

private:
    Json Section(const std::string& name) const {
        const Json& section = _song["sections"][name];
        if (section.IsNull()) throw std::runtime_error("There is no section \"" + name + "\".");
        return section.Find("like") ? Overlaid(Section(section["like"].AsString()), section) : section;
    }

    /// A part that is shorter than the section comes again.
    void PlayPart(const std::string& playerName, const std::vector<std::string>& bars,
                  const std::vector<std::string>& chords) {
        const Json& player = _song["players"][playerName];
        if (player.IsNull()) throw std::runtime_error("There is no player \"" + playerName + "\".");
        const int lowest = KeyOf(player.Find("lowest") ? player["lowest"].AsString() : "C4");
        // Stands outside the loops because a length holds until the next one, even across bars: in
        // "C4:2 D4" both last two beats.
        double beats = 1;
        for (size_t bar = 0; bar < chords.size(); ++bar) {
            const std::vector<std::string> harmony = WordsOf(chords[bar]);
            double inBar = 0;
            for (std::string word : WordsOf(bars[bar % bars.size()])) {
                const double force = word.back() == '!' ? 1.35 : word.back() == '?' ? 0.55 : 1;
                if (force != 1) word.pop_back();
                const std::vector<std::string> nameAndBeats = Split(word, ':');
                if (nameAndBeats.size() > 1) beats = std::stod(nameAndBeats[1]);
                // The chords of a bar share it evenly: with "C G" in four beats, beat 1.5 gives 0
                // and beat 2 gives 1, the G.
                const auto change = static_cast<size_t>(inBar / _beatsInBar * static_cast<double>(harmony.size()));
                const Chord chord(harmony[std::min(change, harmony.size() - 1)]);
                const double start = _beat + _beatsInBar * static_cast<double>(bar) + inBar;
                Strike(player, KeysOf(nameAndBeats[0], chord, lowest), start, beats, force * (inBar == 0 ? 1.08 : 1));
                inBar += beats;
            }
            // The tolerance leaves room for rounded lengths: twelve notes of 0.333 make 3.996
            // beats, which passes for four.
            if (std::abs(inBar - _beatsInBar) > 0.01)
                throw std::runtime_error(playerName + ": the bar \"" + bars[bar % bars.size()] +
                                         "\" has the wrong length.");
        }
    }

    /// With swing the second half of each beat comes late.
    double TimeOf(double beat) const {
        // Whole beats stay in place and the middle moves most: with swing 0.2, beat 2.5 sounds at
        // 2.6.
        const double part = beat - std::floor(beat);
        return (beat + _song["swing"].AsNumber() * std::min(part, 1 - part)) * _beatSeconds;
    }

    /// No two strokes of a hand are quite alike, and a chord is spread a little.
    void Strike(const Json& player, const std::vector<int>& keys, double beat, double beats, double force) {
        const std::string& instrument = player["instrument"].AsString();
        const int shift = static_cast<int>(_song["transpose"].AsInteger() + player["octave"].AsInteger() * 12);
        const double seconds = (TimeOf(beat + beats) - TimeOf(beat)) * player["legato"].AsNumber(0.9);
        // An angle from 0 to a quarter turn. Its cosine and sine keep the power equal wherever the
        // player sits: pan 0 gives 0.707 on both sides, -1 only the left.
        const double side = (player["pan"].AsNumber() + 1) * std::numbers::pi / 4;
        double time = TimeOf(beat) + _random.NextDouble() * 0.008;
        for (const int key : keys) {
            // Lengths are rounded to hundredths of a second, so nearly equal notes share one
            // sound. A new entry starts empty, which is the sign to make it.
            Samples& note = _notes[{instrument, key + shift, std::lround(seconds * 100)}];
            if (note.empty()) note = PlayNote(_instruments[instrument], HertzOf(key + shift), seconds);
            const double gain = force * player["volume"].AsNumber(1) * _random.Range(0.9f, 1.05f);
            MixInto(_sound[0], note, SamplesIn(time), gain * std::cos(side));
            MixInto(_sound[1], note, SamplesIn(time), gain * std::sin(side));
            time += 0.009;
        }
    }

    const Json& _song;
    const Json& _instruments;
    // These read `_song` as the object is built, so they must stay declared after it.
    const double _beatSeconds = 60 / _song["tempo"].AsNumber(100), _beatsInBar = _song["beats"].AsNumber(4);
    double _beat = 0;  // where the section begins
    Channels _sound = Channels(2);
    std::map<std::tuple<std::string, int, long>, Samples> _notes;  // each is made once
    // A fixed seed, so the same song comes out the same each time.
    Tavro::Foundation::Random _random{1};
};

}  // namespace

Performance PlaySong(const Json& song, const Json& instruments) { return Ensemble(song, instruments).Play(); }

}  // namespace Sounds
