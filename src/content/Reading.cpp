/*
 * Turns a line of Japanese into phrases, each with its sounds in katakana and the beat after which
 * the voice falls. The line is first brought into the dictionary's spelling, then MeCab splits it,
 * held to the caller's own words where they occur. Numbers and their counters change their sounds
 * next, and last the words that lean on the one before join its phrase, which may move its fall.
 * The constructor sets up what all readings share; afterwards it is just read, and each parse
 * works in a lattice of its own.
 */
#include "content/Reading.h"

#include <mecab.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <stdexcept>

#include "content/Build.h"
#include "engine/base/Utf8.h"

namespace fs = std::filesystem;

namespace content {

struct Reading::Word {
    std::string text, kind, sort, form;  // た, 助動詞, *, 特殊・タ
    std::string sounds;
    int fall = 0;
    std::string joins;  // how it changes the fall of what it leans on: "名詞%F1/動詞%F2@0", "C3"

    bool Is(std::string_view wanted) const { return kind == wanted || sort == wanted; }

    static void Count(Word& number, Word& counted);
    bool LeansOn(const Word& before) const;
    int FallBehind(const std::string& kindBefore, bool isPrefixed, int beats, int before) const;
};

namespace {

constexpr const char* dictionaryFolder = "/var/lib/mecab/dic/open-jtalk/naist-jdic";

bool Holds(std::u32string_view letters, char32_t letter) {
    return letters.find(letter) != letters.npos;
}

bool IsKatakana(char32_t letter) {
    return (letter >= U'ァ' && letter <= U'ヴ') || letter == U'ー';
}

bool IsKatakanaAt(std::string_view line, size_t at) {
    std::string_view rest = at < line.size() ? line.substr(at) : "";
    return !rest.empty() && IsKatakana(engine::TakeCharacter(rest));
}

// One letter for each beat: キャ is one, as キ.
std::u32string BeatsOf(std::string_view sounds) {
    // ッ, ン and ー are beats of their own, so ガッコー has four. Other signs are passed over, hence a
    // mark has none.
    std::u32string beats;
    while (!sounds.empty())
        if (const char32_t letter = engine::TakeCharacter(sounds);
            IsKatakana(letter) && !Holds(U"ァィゥェォャュョ", letter))
            beats += letter;
    return beats;
}

// What kana say by themselves. Nothing for all else.
std::string SoundsOf(std::string_view text) {
    std::string sounds;
    while (!text.empty()) {
        char32_t letter = engine::TakeCharacter(text);
        if (letter >= U'ぁ' && letter <= U'ゔ')
            letter += U'ァ' - U'ぁ';
        if (!IsKatakana(letter))
            return {};
        engine::AppendCharacter(sounds, letter);
    }
    return sounds;
}

// A line as the dictionary expects it: with wide blanks, and with ですー for ですぅ.
std::string AsPrinted(std::string_view line) {
    std::string printed;
    for (char32_t before = 0; !line.empty();) {
        const char32_t letter = engine::TakeCharacter(line);
        // A small vowel draws out the letter before it, unless the two make one sound, as in ふぁ or
        // てぃ. At the start of the line there is nothing to draw out.
        const bool isDrawn = before && Holds(U"ぁぃぅぇぉ", letter) && !Holds(U"ふうてで", before);
        engine::AppendCharacter(printed, isDrawn ? U'ー' : letter <= U' ' ? U'　' : letter);
        before = letter;
    }
    return printed;
}

// The package's folder lacks the file that describes it: the library is shown one with links to the rest.
const MeCab::Model* OpenDictionary() {
    std::string folder = (fs::temp_directory_path() / "dictionary-XXXXXX").string();
    if (!fs::exists(dictionaryFolder) || !mkdtemp(folder.data()))
        throw std::runtime_error(std::string("no dictionary in ") + dictionaryFolder);
    for (const auto& file : fs::directory_iterator(dictionaryFolder))
        fs::create_symlink(file.path(), folder / file.path().filename());
    WriteFile(fs::path(folder) / "dicrc",
              "cost-factor = 800\nbos-feature = BOS/EOS,*,*,*,*,*,*,*,*\neval-size = 8\nunk-eval-size = 4\n"
              "config-charset = UTF-8\n");
    // createModel takes its arguments as main does, the first being the program's name. With
    // /dev/null as the settings file, none installed on the machine has a say.
    std::string words[] = {"", "-r", "/dev/null", "-d", folder};
    char* pointers[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), words[4].data()};
    const MeCab::Model* model = MeCab::createModel(std::size(pointers), pointers);
    // Stands before the test, so that the folder goes whether or not the model opened. This
    // deletes the links, not the files behind them.
    fs::remove_all(folder);
    if (!model)
        throw std::runtime_error(std::string("the dictionary cannot be opened: ") + MeCab::getLastError());
    return model;
}

}  // namespace

// 一 and 回 are イッカイ together, 十 and 分 ジュップン, 三 and 本 サンボン.
void Reading::Word::Count(Word& number, Word& counted) {
    constexpr std::u32string_view hard = U"カキクケコサシスセソタチツテトハヒフヘホ",
                                  few = U"カキクケコハヒフヘホ", soft = U"ハヒフヘホ";
    static const std::pair<std::string_view, std::u32string_view> changing[] = {
        {"イチ", hard},  {"ハチ", hard}, {"ジュー", hard}, {"ロク", few},
        {"ヒャク", few}, {"サン", soft}, {"ナン", soft}};
    std::string_view rest = counted.sounds;
    char32_t first = engine::TakeCharacter(rest);
    for (const auto& [end, starts] : changing) {
        if (!number.sounds.ends_with(end) || !Holds(starts, first))
            continue;
        const bool hums = end.ends_with("ン");
        // イチ before カイ loses its last kana to ッ and becomes イッ. サン and ナン keep their ン.
        if (!hums)
            number.sounds.replace(number.sounds.size() - std::string_view("ー").size(), std::string::npos,
                                  "ッ");
        // After ン it is one step, ホン to ボン, save for フ and 歩, which take two: サンプン, サンポ. After ッ
        // it is two, as in ジュップン.
        if (Holds(soft, first))  // ハ, バ and パ follow one another
            first += hums && first != U'フ' && counted.text != "歩" ? 1 : 2;
        // Built apart, because `rest` still points into counted.sounds.
        std::string sounds;
        engine::AppendCharacter(sounds, first);
        counted.sounds = sounds.append(rest);
        return;
    }
}

bool Reading::Word::LeansOn(const Word& before) const {
    if (Is("助詞") || Is("助動詞") || Is("接尾") || Is("非自立") || before.Is("接頭詞"))
        return true;
    if (Is("動詞"))
        return before.Is("サ変接続");
    // Nouns in a row make one compound, but a pronoun, or a noun that can serve as an adverb,
    // neither joins the noun before it nor takes in a plain one behind it.
    const auto standsAlone = [](const Word& noun) { return noun.Is("副詞可能") || noun.Is("代名詞"); };
    return Is("名詞") && before.Is("名詞") && !standsAlone(before) && !standsAlone(*this);
}

// Where the voice falls once the word follows so many beats of a phrase that fell after `before`.
int Reading::Word::FallBehind(const std::string& kindBefore, bool isPrefixed, int beats, int before) const {
    // Falls count from the start of the phrase: behind three beats, a word with fall 2 falls after
    // beat 5. Without a fall it stays 0, not 3.
    const int own = fall > 0 ? beats + fall : 0;
    // "動詞%F2@1": behind a verb, rule 2 with 1.
    if (const size_t found = joins.find(kindBefore + "%F"); found != std::string::npos) {
        const char* rule = joins.c_str() + found + kindBefore.size() + 2;
        // The number behind "@" is added to the beats in front: with three of them, "F2@1" gives
        // 4. atoi stops at the "/" before the next rule.
        const int there = beats + (rule[1] == '@' ? std::atoi(rule + 2) : 0);
        switch (*rule) {
            case '2':
                // A fall that is already there wins, and た leaves a flat verb flat.
                return before > 0 || form == "特殊・タ" ? before : there;
            case '3':
                return before > 0 ? there : 0;
            case '4':
                return there;
            default:
                return before;
        }
    }
    // No rule names that kind, so the class decides. With three beats in front and an own fall of
    // 2, C1 gives 5, C2 gives 4, C3 gives 3 and C4 no fall. Behind a prefix the own fall counts,
    // whatever the class.
    if (isPrefixed || joins == "C1")
        return own;
    if (joins == "C2")
        return beats + 1;
    if (joins == "C3")
        return beats;
    if (joins == "C4")
        return 0;
    return before > 0 ? before : own;
}

// Members are set up in the order of their declaration and taken down in reverse. The tagger is
// made from the dictionary, so `dictionary` must stay declared above it.
Reading::Reading(std::string_view ownWords)
    : dictionary(OpenDictionary()), tagger(dictionary->createTagger()) {
    std::istringstream lines{std::string(ownWords)};
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        std::istringstream fields(line);
        std::string text;
        OwnWord word;
        if (!(fields >> text >> word.sounds >> word.fall))
            throw std::runtime_error("readings.txt: a word has its sounds and its fall: " + line);
        own[text] = word;
    }
}

// Defined here because unique_ptr needs MeCab's types whole to delete them, and the header just
// names them.
Reading::~Reading() = default;

std::vector<Phrase> Reading::Read(std::string_view line) const {
    std::vector<Word> words = WordsOf(AsPrinted(line));
    // Must come before the phrases copy the sounds. 百 is a numeral itself but changes like a
    // counter: サン and ヒャク become サンビャク.
    for (size_t i = 1; i < words.size(); ++i)
        if (words[i - 1].sort == "数" && (words[i].sort == "接尾" || words[i].text == "百"))
            Word::Count(words[i - 1], words[i]);

    std::vector<Phrase> phrases;
    // Null at the start and behind a mark, which has no sounds: the next word then opens a phrase,
    // even one that would lean.
    const Word* before = nullptr;
    std::string kind;  // of what the next word leans on: behind auxiliaries, still that of the verb
    for (const Word& word : words) {
        if (!before || word.sounds.empty() || !word.LeansOn(*before)) {
            phrases.push_back({word.text, word.sounds, word.fall});
        } else {
            Phrase& phrase = phrases.back();
            const int beats = static_cast<int>(BeatsOf(phrase.sounds).size());
            phrase.fall = word.FallBehind(kind, before->Is("接頭詞"), beats, phrase.fall);
            phrase.text += word.text;
            phrase.sounds += word.sounds;
        }
        if (!word.Is("助動詞"))
            kind = word.kind;
        before = word.sounds.empty() ? nullptr : &word;
    }
    for (Phrase& phrase : phrases) {
        const std::u32string beats = BeatsOf(phrase.sounds);
        // A rule may point past the last beat. The bound also gives marks 0, so the loop below
        // doesn't look into an empty string.
        phrase.fall = std::min(phrase.fall, static_cast<int>(beats.size()));
        // In ガイトーオ a fall of 4 would lie on ー and goes back to 3. It stops at 1, since 0 would
        // mean no fall.
        while (phrase.fall > 1 && Holds(U"ーンッ", beats[phrase.fall - 1]))
            --phrase.fall;  // never within a long beat
    }
    return phrases;
}

std::vector<Reading::Word> Reading::WordsOf(std::string_view line) const {
    const std::unique_ptr<MeCab::Lattice> lattice(dictionary->createLattice());
    lattice->set_sentence(line.data(), line.size());
    // MeCab must take these bytes as one word with this feature. Its sounds and fall are filled in
    // below from `own`; C1 lets that fall count when the word joins a phrase.
    for (const auto& [from, to] : OwnWordsIn(line))
        lattice->set_feature_constraint(from, to, "名詞,固有名詞,*,*,*,*,*,*,*,*,C1");
    if (!tagger->parse(lattice.get()))
        throw std::runtime_error(std::string("cannot be read: ") + lattice->what());

    std::vector<Word> words;
    for (const MeCab::Node* node = lattice->bos_node(); node; node = node->next) {
        if (node->stat == MECAB_BOS_NODE || node->stat == MECAB_EOS_NODE)
            continue;
        std::vector<std::string> fields;
        std::istringstream features(node->feature);
        for (std::string field; std::getline(features, field, ',');)
            fields.push_back(field);
        // Words the dictionary doesn't know come with fewer fields. The empty ones read as no
        // sounds and, through atoi, as fall 0.
        fields.resize(std::max<size_t>(fields.size(), 11));
        Word word{.text = {node->surface, node->length},
                  .kind = fields[0],
                  .sort = fields[1],
                  .form = fields[4],
                  .sounds = fields[8],
                  .fall = std::atoi(fields[9].c_str()),
                  .joins = fields[10]};
        // This also reaches own words that OwnWordsIn passes over, wherever the dictionary made a
        // word of them. Their class stays the dictionary's.
        if (const auto known = own.find(word.text); known != own.end()) {
            word.sounds = known->second.sounds;
            word.fall = known->second.fall;
        } else if (BeatsOf(word.sounds).empty()) {
            word.sounds = SoundsOf(word.text);
        } else if (word.Is("助動詞") && word.text == "う") {
            word.sounds = "ー";  // 行こう
        }
        words.push_back(std::move(word));
    }
    return words;
}

// Where they begin and end. Of those that overlap, the longest counts. One kanji or a few hiragana may be
// part of anything: the dictionary says where they are a word.
std::vector<std::pair<size_t, size_t>> Reading::OwnWordsIn(std::string_view line) const {
    std::vector<std::pair<size_t, size_t>> found;
    for (const auto& [text, word] : own) {
        // SoundsOf tells whether the word is kana throughout, its first letter which kind: さくら is
        // passed over, サクラ is looked for.
        if (engine::CountCharacters(text) == 1 || (!SoundsOf(text).empty() && !IsKatakanaAt(text, 0)))
            continue;
        for (size_t at = 0; (at = line.find(text, at)) != line.npos; at += text.size()) {
            const size_t end = at + text.size(), kana = std::string_view("ア").size();
            // A place between two katakana letters lies inside a longer word: アル isn't cut out of
            // アルバム. Katakana take three bytes each in UTF-8, so the letter before starts that far
            // back.
            const auto cutsKatakana = [&](size_t place) {
                return place >= kana && IsKatakanaAt(line, place - kana) && IsKatakanaAt(line, place);
            };
            if (!cutsKatakana(at) && !cutsKatakana(end))
                found.emplace_back(at, end);
        }
    }
    // With the longest first, a place once kept is never pushed out by a later one. The result is
    // therefore ordered by length, not by position.
    std::ranges::stable_sort(found, std::greater(),
                             [](const auto& place) { return place.second - place.first; });
    std::vector<std::pair<size_t, size_t>> kept;
    for (const auto& place : found)
        if (std::ranges::all_of(kept, [&](const auto& other) {
                return place.second <= other.first || other.second <= place.first;
            }))
            kept.push_back(place);
    return kept;
}

}  // namespace content
