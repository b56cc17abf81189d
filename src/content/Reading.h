#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace MeCab {
class Model;
class Tagger;
}  // namespace MeCab

namespace content {

// A word with all that leans on it, which a voice says in one rise and one fall.
struct Phrase {
    std::string text;    // as written
    std::string sounds;  // as heard, in katakana: ガイトーオ. Marks have none
    int fall = 0;        // the beat after which the voice falls; 0: it stays up
};

// Reads Japanese aloud, with the accents of the standard language. Many threads may ask at once.
class Reading {
public:
    // The words of content/sounds/readings.txt go before those of the dictionary.
    explicit Reading(std::string_view ownWords);
    ~Reading();

    std::vector<Phrase> Read(std::string_view line) const;

private:
    struct Word;
    struct OwnWord {
        std::string sounds;
        int fall = 0;
    };
    std::vector<Word> WordsOf(std::string_view line) const;
    std::vector<std::pair<size_t, size_t>> OwnWordsIn(std::string_view line) const;

    std::map<std::string, OwnWord, std::less<>> own;
    std::unique_ptr<const MeCab::Model> dictionary;
    std::unique_ptr<const MeCab::Tagger> tagger;
};

}  // namespace content
