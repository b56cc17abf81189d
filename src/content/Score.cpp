/*
 * Reads instruments and scores from XML and turns each part of a score into notes with a start, a
 * length and a pitch. Instruments come first: a score looks them up by name, and its notes point
 * to them, so they must outlive it. A part is either a text of letters or a pattern laid over
 * chords; both ways end in Play, which adds the notes and moves the part's clock on. That clock
 * runs in quarters and becomes seconds as notes are stored. When a part is through, its end is
 * checked against the score's length.
 */
#include "content/Score.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

namespace content {

namespace {

pugi::xml_document Load(std::string_view xml) {
    // Nodes are mere handles into the document, so callers keep it in a variable for as long as
    // they walk through its nodes.
    pugi::xml_document document;
    if (auto result = document.load_buffer(xml.data(), xml.size()); !result)
        throw std::runtime_error(result.description());
    return document;
}

int Semitone(char letter) {
    // Counted from c, though the list starts at a: a is 9, b is 11 and c is 0. Capitals are
    // refused; Tones makes its letter small first.
    constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};
    if (letter < 'a' || letter > 'g')
        throw std::runtime_error(std::string("no note \"") + letter + "\"");
    return steps[letter - 'a'];
}

// Reads one part of a score: notes as letters, or a pattern played over chords.
class Part {
public:
    Part(const pugi::xml_node& track, const Instrument& instrument, double quarter, Score& score)
        : track(track), score(score), quarter(quarter) {
        note.instrument = &instrument;
        note.volume = track.attribute("volume").as_double(1);
        note.pan = track.attribute("pan").as_double(0);
        transpose = track.attribute("transpose").as_double(0);
        // Kept apart because "v" scales the part's own volume, not the last one set: in a part of
        // volume 0.5, v80 gives 0.4, and a second v80 gives 0.4 again.
        base = note.volume;
    }

    // c d e+ f- r: notes and rests with their length (4: a quarter, 8. one and a half eighths, 2^8 tied).
    // o4 octave, ' one up, a comma one down, l8 usual length, v80 loudness, [ceg]2 together, (...)3 repeated,
    // | for the eye only.
    void Notes(std::string_view text) {
        Read(text);
        Finish();
    }

    // One chord for each bar, or two joined by a comma. In the pattern 0 is the bass, 1 2 3 the chord's notes
    // upwards, 1+3 both, "-" holds on and "." is silent. One with fewer steps than the bar has chords is
    // repeated.
    void Chords(const std::string& chords, const std::string& pattern, double bar) {
        std::istringstream words(pattern);
        const std::vector<std::string> once{std::istream_iterator<std::string>(words), {}};
        std::istringstream bars(chords);
        octave = track.attribute("octave").as_int(4);
        for (std::string names; bars >> names;) {
            const size_t parts = std::count(names.begin(), names.end(), ',') + 1;
            std::istringstream list(names);
            std::vector<std::string> each;
            for (std::string name; std::getline(list, name, ',');)
                each.push_back(name);
            std::vector<std::string> steps = once;
            // A pattern of one step over "c,g" is doubled, so that both chords are heard. An empty
            // pattern would keep this loop going for ever, hence the first test.
            while (!once.empty() && steps.size() < parts)
                steps.insert(steps.end(), once.begin(), once.end());
            const double step = bar / static_cast<double>(steps.size());
            for (size_t i = 0; i < steps.size(); ++i) {
                // The "-" signs that follow are swallowed here and skipped below. A held step
                // keeps the chord it began with, even past the place where the next one would
                // start.
                size_t held = 1;
                while (i + held < steps.size() && steps[i + held] == "-")
                    ++held;
                // Steps are shared out evenly among the chords by whole division: with four steps
                // and two chords, steps 0 and 1 take the first, 2 and 3 the second. A "-" met here
                // has nothing to hold on to and is silent like ".".
                if (steps[i] != "." && steps[i] != "-")
                    Play(Tones(each[i * parts / steps.size()], steps[i]), step * static_cast<double>(held));
                else
                    now += step * static_cast<double>(held);
                i += held - 1;
            }
        }
        Finish();
    }

private:
    // Repeat calls this again for the text within its brackets. Octave, usual length and loudness
    // belong to the part and not to the call, so they carry over: (c')3 climbs an octave with each
    // pass.
    void Read(std::string_view text) {
        for (size_t at = 0; at < text.size();) {
            const char c = text[at++];
            if (c == 'o')
                octave = Number(text, at, 4);
            else if (c == '\'')
                ++octave;
            else if (c == ',')
                --octave;
            else if (c == 'l')
                usual = Length(text, at);
            else if (c == 'v')
                note.volume = base * Number(text, at, 100) / 100;
            else if (c == '(')
                Repeat(text, at);
            else if (c == '[')
                Together(text, at);
            else if (c == 'r')
                now += Length(text, at);
            else if (c >= 'a' && c <= 'g') {
                // Taken in a statement of its own, since both calls move `at` and the signs + and
                // - stand before the length.
                const double pitch = Pitch(c, text, at);
                Play({pitch}, Length(text, at));
            } else if (!std::isspace(static_cast<unsigned char>(c)) && c != '|')
                throw std::runtime_error(std::string("what is \"") + c + "\" in a part?");
        }
    }

    // Reads digits alone and leaves `at` behind them; a dot or sign is left to the caller.
    // `otherwise` is for a place without digits.
    static double Number(std::string_view text, size_t& at, double otherwise) {
        double number = 0;
        const size_t from = at;
        while (at < text.size() && std::isdigit(static_cast<unsigned char>(text[at])))
            number = number * 10 + (text[at++] - '0');
        return at == from ? otherwise : number;
    }

    // In quarters.
    double Length(std::string_view text, size_t& at) {
        const double number = Number(text, at, 0);
        // 8 is 4 / 8 = 0.5 quarters, and "8." adds half of that for 0.75; a second dot would add
        // 0.125. The tie calls this again: 2^8 is 2 + 0.5. No number, or 0, means the usual
        // length.
        double length = number > 0 ? 4 / number : usual;
        for (double dot = length / 2; at < text.size() && text[at] == '.'; ++at, dot /= 2)
            length += dot;
        if (at < text.size() && text[at] == '^')
            length += Length(text, ++at);
        return length;
    }

    double Pitch(char letter, std::string_view text, size_t& at) {
        // Semitones as MIDI counts them: c in octave 4 is 12 * 5 + 0 = 60, and f+ there is 66.
        double pitch = 12 * (octave + 1) + Semitone(letter);
        for (; at < text.size() && (text[at] == '+' || text[at] == '-'); ++at)
            pitch += text[at] == '+' ? 1 : -1;
        return pitch;
    }

    void Together(std::string_view text, size_t& at) {
        std::vector<double> pitches;
        // Shifts within the brackets hold for this chord alone: after [c'e] the octave is what it
        // was before.
        const double before = octave;
        while (at < text.size() && text[at] != ']') {
            const char c = text[at++];
            if (c == '\'' || c == ',')
                octave += c == '\'' ? 1 : -1;
            else if (c != ' ')
                pitches.push_back(Pitch(c, text, at));
        }
        octave = before;
        const double length = Length(text, ++at);
        Play(pitches, length);
    }

    void Repeat(std::string_view text, size_t& at) {
        // Counting the depth finds the bracket that belongs to this one, so repeats may stand
        // within repeats.
        size_t end = at;
        for (int depth = 1; end < text.size(); ++end)
            if (text[end] == '(')
                ++depth;
            else if (text[end] == ')' && --depth == 0)
                break;
        if (end >= text.size())
            throw std::runtime_error("a repeat is not closed");
        const std::string_view inner = text.substr(at, end - at);
        at = end + 1;
        // The count is read once, behind the bracket, and leaves `at` after it. Without one the
        // text is played twice; with 0 it is left out.
        for (double times = Number(text, at, 2); times > 0; --times)
            Read(inner);
    }

    std::vector<double> Tones(const std::string& chord, const std::string& step) const {
        const size_t slash = chord.find('/');
        size_t at = 1;
        // `next` starts behind the letter and ends behind its signs, which is where the chord's
        // kind begins. Thus "bbm7" has the root 11 - 1 = 10 and the kind "m7".
        const auto pitch = [&](const std::string& name, size_t& next) {
            double root = Semitone(static_cast<char>(std::tolower(name[0])));
            for (; next < name.size() && (name[next] == '#' || name[next] == 'b'); ++next)
                root += name[next] == '#' ? 1 : -1;
            return root;
        };
        const double root = pitch(chord, at);
        static const std::map<std::string, std::vector<double>> kinds = {
            {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}}, {"m7", {0, 3, 7, 10}},
            {"M7", {0, 4, 7, 11}}, {"sus4", {0, 5, 7}},     {"dim", {0, 3, 6}},   {"6", {0, 4, 7, 9}},
            {"m6", {0, 3, 7, 9}},  {"add9", {0, 4, 7, 14}}, {"sus2", {0, 2, 7}},  {"aug", {0, 4, 8}},
            {"5", {0, 7}},         {"m7-5", {0, 3, 6, 10}},
        };
        // The kind is what lies between the root and the slash, or the end. An empty one is the
        // major chord.
        const auto kind = kinds.find(chord.substr(at, slash == std::string::npos ? slash : slash - at));
        if (kind == kinds.end())
            throw std::runtime_error("no chord " + chord);
        double bass = root;
        if (slash != std::string::npos) {
            size_t next = 1;
            bass = pitch(chord.substr(slash + 1), next);
        }
        std::vector<double> tones;
        std::istringstream list(step);
        for (std::string digit; std::getline(list, digit, '+');) {
            const int index = std::stoi(digit), count = static_cast<int>(kind->second.size());
            // 0 is the bass an octave down, the root unless a slash names another. Numbers beyond
            // the chord's notes go on in the next octave: in a chord of three, 4 is its first note
            // plus 12, so for c in octave 4 that is 72.
            const double tone = index == 0
                                    ? bass - 12
                                    : root + kind->second[(index - 1) % count] + 12 * ((index - 1) / count);
            tones.push_back(12 * (octave + 1) + tone);
        }
        return tones;
    }

    void Play(const std::vector<double>& pitches, double length) {
        for (double pitch : pitches) {
            // All pitches start at the same moment, and the clock moves on once, behind them. At a
            // tempo of 120 a quarter is 0.5 seconds, so a note at quarter 3 starts at 1.5.
            note.start = now * quarter;
            note.length = length * quarter;
            note.pitch = pitch + transpose;
            score.notes.push_back(note);
        }
        now += length;
    }

    // In a loop all parts must end together: one that doesn't has a slip in it.
    void Finish() {
        const double end = now * quarter;
        // The first part finds no length yet and sets it; later ones are measured against it. The
        // margin of a millisecond allows for lengths such as 4 / 12, which add up with rounding
        // errors. Without a loop the longest part decides.
        if (score.loop && score.length > 0 && std::abs(score.length - end) > 0.001)
            throw std::runtime_error("the part of the " + std::string(track.attribute("instrument").value()) +
                                     " has " + std::to_string(now) + " quarters, not " +
                                     std::to_string(score.length / quarter));
        score.length = std::max(score.length, end);
    }

    const pugi::xml_node track;
    Score& score;
    const double quarter;  // seconds
    // A pattern for the notes to come: Play changes its time and pitch and stores a copy, while
    // instrument, pan and volume stay.
    Note note;
    double base = 1, transpose = 0, octave = 4, usual = 1;
    double now = 0;  // quarters since the beginning
};

}  // namespace

Instruments ReadInstruments(std::string_view xml) {
    Instruments instruments;
    const pugi::xml_document document = Load(xml);
    for (const auto& node : document.child("instruments").children("instrument")) {
        Instrument& instrument = instruments[node.attribute("name").value()];
        // Copied before the attributes are read, so that the instrument's own values replace those
        // it takes over, wherever `like` stands among them. The model must come earlier in the
        // file.
        if (const auto like = instruments.find(node.attribute("like").value()); like != instruments.end())
            instrument = like->second;
        // Built anew for each instrument, because the references lead to the fields of this one.
        const std::pair<const char*, double&> numbers[] = {
            {"volume", instrument.volume},   {"attack", instrument.attack},
            {"decay", instrument.decay},     {"sustain", instrument.sustain},
            {"release", instrument.release}, {"ratio", instrument.ratio},
            {"index", instrument.index},     {"fade", instrument.fade},
            {"slide", instrument.slide},     {"slidetime", instrument.slidetime},
            {"vibrato", instrument.vibrato}, {"rate", instrument.rate},
            {"detune", instrument.detune},   {"cutoff", instrument.cutoff},
            {"reverb", instrument.reverb},
        };
        for (const auto& attribute : node.attributes()) {
            const std::string_view name = attribute.name();
            const auto number = std::find_if(std::begin(numbers), std::end(numbers),
                                             [&](const auto& entry) { return entry.first == name; });
            if (number != std::end(numbers))
                number->second = attribute.as_double();
            else if (name == "wave")
                instrument.wave = attribute.value();
            else if (name != "name" && name != "like")
                throw std::runtime_error("an instrument has no \"" + std::string(name) + "\"");
        }
    }
    return instruments;
}

Score ReadScore(std::string_view xml, const Instruments& instruments) {
    const pugi::xml_document document = Load(xml);
    const pugi::xml_node root = document.child("sound");
    Score score;
    // The value the score already has serves as the default when the attribute is absent.
    score.volume = root.attribute("volume").as_double(score.volume);
    score.room = root.attribute("room").as_double(score.room);
    score.cut = root.attribute("cut").as_double(score.cut);
    // Must be known before the first part is read, for Finish asks for it.
    score.loop = root.attribute("loop").as_bool();
    const double quarter = 60 / root.attribute("tempo").as_double(120);
    const double bar = root.attribute("bar").as_double(4);
    for (const auto& track : root.children("part")) {
        const auto instrument = instruments.find(std::string_view(track.attribute("instrument").value()));
        if (instrument == instruments.end())
            throw std::runtime_error(std::string("no instrument ") + track.attribute("instrument").value());
        Part part(track, instrument->second, quarter, score);
        if (const auto pattern = track.attribute("pattern")) {
            std::string chords;
            std::istringstream names(track.attribute("chords").value());
            // Each name stands for a list of bars kept elsewhere in the score, and a name may come
            // again. The blank behind each list keeps its last bar apart from the first of the
            // next. A name without a list adds no bars.
            for (std::string name; names >> name;)
                chords +=
                    std::string(root.find_child_by_attribute("chords", "name", name.c_str()).child_value()) +
                    ' ';
            part.Chords(chords, pattern.value(), bar);
        } else
            part.Notes(track.child_value());
    }
    return score;
}

}  // namespace content
