#include "content/Syllables.h"

#include <span>
#include <string>

#include "engine/base/Utf8.h"

namespace content {
namespace {

using Sound = Syllable::Sound;

// Consonant and vowel of ぁ to ゔ, in the order of their code points; "-" marks the small ones.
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
constexpr char32_t firstKana = U'ぁ', katakanaShift = U'ァ' - U'ぁ';

bool IsAmong(char32_t letter, std::u32string_view letters) {
    return letters.find(letter) != letters.npos;
}

Sound SoundOf(char vowel) {
    return static_cast<Sound>(std::string_view("aiueon_").find(vowel));
}

class Reader {
public:
    std::vector<Syllable> Read(std::string_view line) {
        while (!line.empty())
            Take(engine::TakeCharacter(line));
        EndSentence(0, 0);
        while (!all.empty() && all.back().sound == Sound::Silence)
            all.pop_back();
        return std::move(all);
    }

private:
    void Take(char32_t letter) {
        if (letter >= U'ァ' && letter <= U'ヴ')
            letter -= katakanaShift;
        if (letter >= firstKana && letter <= U'ゔ')
            TakeKana(letter);
        else if (letter >= 0x4E00 && letter <= 0x9FFF)
            TakeKanji(letter);
        else if (IsAmong(letter, U"ー〜～") && !all.empty())
            all.back().beats += 1;
        else if (IsAmong(letter, U"！!"))
            EndSentence(2.5, 1.5);
        else if (IsAmong(letter, U"？?"))
            EndSentence(0.5, 6);
        else if (IsAmong(letter, U"。"))
            EndSentence(0, -2);
        else if (IsAmong(letter, U"、… 　\n"))
            EndPhrase(1.2);
    }

    void TakeKana(char32_t letter) {
        const std::string_view written = kana.substr((letter - firstKana) * 2, 2);
        const Sound sound = SoundOf(written[1]);
        if (written[0] == '-' && sound != Sound::Silence && all.size() > phrase)
            all.back().sound = sound;  // きゃ is one beat
        else
            all.push_back({written[0] == ' ' || written[0] == '-' ? char{} : written[0], sound});
    }

    void TakeKanji(char32_t letter) {
        constexpr std::u32string_view first = U"かきこさしたちとなはひまみもやゆよりわ",
                                      second = U"いうんくりみ";
        TakeKana(first[letter % first.size()]);
        TakeKana(second[letter / first.size() % second.size()]);
    }

    // Low at first, then high and slowly sinking, in small waves.
    void EndPhrase(double pause) {
        const std::span spoken = std::span(all).subspan(phrase);
        if (spoken.empty())
            return;
        constexpr double waves[] = {0, 2, 2, 0, 0, 2, 0};
        for (size_t i = 0; i < spoken.size(); ++i)
            spoken[i].melody = 1 + waves[i % std::size(waves)] - 3.0 * double(i) / double(spoken.size());
        spoken.back().beats += 0.5;
        all.push_back({.beats = pause});
        phrase = all.size();
    }

    void EndSentence(double lift, double ending) {
        EndPhrase(1.8);
        if (all.size() < sentence + 2)
            return;
        for (Syllable& syllable : std::span(all).subspan(sentence))
            syllable.melody += lift;
        all[all.size() - 2].melody += ending;
        sentence = all.size();
    }

    std::vector<Syllable> all;
    size_t phrase = 0, sentence = 0;  // where the present ones begin
};

}  // namespace

std::vector<Syllable> ReadSyllables(std::string_view line) {
    return Reader().Read(line);
}

}  // namespace content
