/*
 * Turns the phrases of a line into beats with consonant, vowel, length and melody. Phrases with
 * sounds add syllables and set their accent; those without are read as punctuation, which closes
 * breaths and sentences. Both work on one growing list, where breath and sentence mark the first
 * entry of the present ones. Accents are set first, then the sinking of the breath, then the lift
 * of the sentence.
 */
#include "content/Syllables.h"

#include <string_view>

#include "engine/base/Utf8.h"

namespace content {
namespace {

using Sound = Syllable::Sound;

// Consonant and vowel of ァ to ヴ, in the order of their code points; "-" marks the small ones.
constexpr std::string_view kana =
    "-a a-i i-u u-e e-o o"
    "kagakigikugukegekogo"
    "sazaSiJisuzusezesozo"
    "tadaCiJi-_Tuzutedetodo"
    "naninuneno"
    "habapahibipihubupuhebepehobopo"
    "mamimumemo"
    "-aya-uyu-oyo"
    "rarirurero"
    "-awa i e o nbu";

constexpr double height = 4;       // semitones between low and high beats
constexpr double afterFall = 0.8;  // words behind a fall rise less

bool IsAmong(char32_t letter, std::u32string_view letters) {
    return letters.find(letter) != letters.npos;
}

class Reader {
public:
    std::vector<Syllable> Read(std::span<const Phrase> line) {
        for (const Phrase& phrase : line) {
            if (!phrase.sounds.empty())
                Say(phrase);
            else
                for (std::string_view marks = phrase.text; !marks.empty();)
                    TakeMark(engine::TakeCharacter(marks));
        }
        // A line without a closing mark still needs its last breath lowered; the pause this adds
        // is cut off again below.
        EndSentence(0, 0);
        while (!all.empty() && all.back().sound == Sound::Silence)
            all.pop_back();
        return std::move(all);
    }

private:
    void Say(const Phrase& phrase) {
        const size_t first = all.size();
        for (std::string_view sounds = phrase.sounds; !sounds.empty();)
            TakeKana(engine::TakeCharacter(sounds));
        // The first beat is low and the others high, up to the fall.
        const size_t fall = phrase.fall > 0 ? static_cast<size_t>(phrase.fall) : all.size();
        for (size_t i = first; i < all.size(); ++i)
            if (const size_t beat = i - first + 1; beat <= fall && (beat > 1 || fall == 1))
                all[i].melody = rise;
        if (phrase.fall > 0)
            rise *= afterFall;
    }

    void TakeKana(char32_t letter) {
        if (letter == U'ー' && !all.empty())
            return all.push_back({.sound = all.back().sound});
        if (letter == U'’' && !all.empty())
            all.back().whispers = true;
        if (letter < U'ァ' || letter > U'ヴ')
            return;
        // カ is ten places behind ァ, so its pair stands at 20: "ka". The vowel's place in the
        // searched string becomes the Sound, so both must keep the same order.
        const std::string_view written = kana.substr((letter - U'ァ') * 2, 2);
        const auto sound = static_cast<Sound>(std::string_view("aiueon_").find(written[1]));
        // A small kana changes the syllable before it: キ and ャ become one k with A that slides, シ
        // and ャ a plain S with A. At the start of a breath there is none to change, and ッ is a
        // beat of its own.
        if (written[0] != '-' || sound == Sound::Silence || all.size() == breath) {
            all.push_back({written[0] == ' ' || written[0] == '-' ? char{} : written[0], sound});
            // いっしょ: the hiss begins a beat early.
            if (all.size() > breath + 1 && all[all.size() - 2].sound == Sound::Silence &&
                IsAmong(written[0], U"sS"))
                all[all.size() - 2].consonant = written[0];
            return;
        }
        all.back().slides = IsAmong(letter, U"ャュョ") && !IsAmong(all.back().consonant, U"SCJ");
        all.back().sound = sound;
    }

    void TakeMark(char32_t letter) {
        if (IsAmong(letter, U"〜～") && !all.empty())
            all.back().beats += 1;
        else if (IsAmong(letter, U"！!"))
            EndSentence(2.5, 1.5);
        else if (IsAmong(letter, U"？?"))
            EndSentence(0.5, 6);
        else if (IsAmong(letter, U"。"))
            EndSentence(0, -2);
        else if (IsAmong(letter, U"、…―　"))
            EndBreath(2);
    }

    void EndBreath(double pause) {
        // Two marks in a row make one pause, because the second finds nothing spoken.
        const std::span spoken = std::span(all).subspan(breath);
        if (spoken.empty())
            return;
        // Four beats sink by 0.5, 1.25, 2 and 2.75 semitones.
        for (size_t i = 0; i < spoken.size(); ++i)
            spoken[i].melody -= 0.5 + 3.0 * double(i) / double(spoken.size());
        spoken.back().beats += 0.5;
        all.push_back({.beats = pause});
        breath = all.size();
        rise = height;
    }

    void EndSentence(double lift, double ending) {
        EndBreath(3);
        // A sentence needs at least a syllable and the pause behind it. So in "！？" the first mark
        // decides and the second changes nothing.
        if (all.size() < sentence + 2)
            return;
        for (Syllable& syllable : std::span(all).subspan(sentence))
            syllable.melody += lift;
        // The last entry is the pause; the one before it is the last beat spoken.
        all[all.size() - 2].melody += ending;
        sentence = all.size();
    }

    std::vector<Syllable> all;
    size_t breath = 0, sentence = 0;  // where the present ones begin
    double rise = height;
};

}  // namespace

std::vector<Syllable> ToSyllables(std::span<const Phrase> line) {
    return Reader().Read(line);
}

}  // namespace content
