/*
 * Turns the XML files below sounds/ into planned Ogg files, either synthesized from notes or
 * spoken by a voice. Cues reads each file, fills in table rows where a file holds many cues, and
 * settles each cue as a piece of XML text; Add then chooses speech or notes by the "say"
 * attribute. The fingerprints cover that text, the shared tables and the code, while the sound
 * itself is made in the closures handed to the build.
 */
#include <map>
#include <optional>
#include <sstream>

#include "content/Build.h"
#include "content/Filling.h"
#include "content/Score.h"
#include "content/Speech.h"
#include "content/Steps.h"
#include "content/Synthesizer.h"
#include "data/master/MasterDataContainer.h"
#include "engine/base/Strings.h"

namespace content {
namespace {

// What somebody says in words of her own: Line("2", 1) is the first line of waykeeper 2.
class OwnLines {
public:
    // Each row is a speaker and then the lines, parted by tabs. An empty field between two tabs
    // still counts as a line, so the numbers of later ones hold; a second row for a speaker adds
    // to the first.
    explicit OwnLines(const std::string& table) {
        std::istringstream rows(table);
        for (std::string row; std::getline(rows, row);) {
            std::istringstream fields(row);
            std::string speaker;
            std::getline(fields, speaker, '\t');
            for (std::string line; std::getline(fields, line, '\t');)
                lines[speaker].push_back(line);
        }
    }

    // Numbers start at 1. With two lines, 1 and 2 find them, while 0, 3 or an unknown speaker give
    // nothing.
    std::optional<std::string> Line(const std::string& speaker, size_t number) const {
        const auto own = lines.find(speaker);
        return number > 0 && own != lines.end() && number <= own->second.size()
                   ? std::optional(own->second[number - 1])
                   : std::nullopt;
    }

private:
    std::map<std::string, std::vector<std::string>> lines;
};

// As a bubble's words are spoken. Its line breaks come out of tables as blanks.
std::string InOneLine(std::string words) {
    words = engine::Replaced(std::move(words), "\\n", "");
    std::erase(words, ' ');
    return words;
}

// Adds the cues of one file after another to the build. It lives only while planning, so the
// closures it hands out must not refer to it.
class Cues {
public:
    explicit Cues(Build& build) : build(build) {}

    // One <sound>, named like its file, or <cues> with many.
    void AddFile(const std::filesystem::path& file) {
        const std::string text = ReadFile(folder / file), sheet = file.parent_path().generic_string();
        pugi::xml_document document;
        if (const auto result = document.load_string(text.c_str()); !result)
            throw std::runtime_error("sounds/" + file.string() + ": " + result.description());
        // A lone sound takes its cue from the file name and its sheet from the folder:
        // home/bell.xml becomes sounds/home/bell.ogg. Its text is passed on as it stands, without
        // filling.
        if (!document.child("cues"))
            return Add(sheet, file.stem(), text);
        for (const auto& entry : document.child("cues").children("sound"))
            for (const Filling& filling : Filling::Of(entry, master, build.source))
                Add(filling.Fill(entry.attribute("sheet").as_string(sheet.c_str())),
                    filling.Fill(entry.attribute("name").value()), ScoreOf(entry, filling));
    }

private:
    // The text of one cue with its row filled in. With "like" it is another file's text, and the
    // entry's own notes and attributes are left out of it.
    std::string ScoreOf(pugi::xml_node entry, const Filling& filling) const {
        if (const auto like = entry.attribute("like"))
            return filling.Fill(ReadFile(folder / (filling.Fill(like.value()) + ".xml")));
        pugi::xml_document score;
        auto sound = score.append_copy(entry);
        // These serve the planning only. Left in, they would enter the fingerprint, and a mere
        // change of name or table would alter the score's text.
        for (const char* own : {"name", "sheet", "table", "rows", "each"})
            sound.remove_attribute(own);
        // A cut on <cues> holds for its sounds that have none of their own.
        if (const auto cut = entry.parent().attribute("cut"); cut && !sound.attribute("cut"))
            sound.append_copy(cut);
        std::ostringstream text;
        sound.print(text);
        return filling.Fill(text.str());
    }

    // Rows without a name for the cue have none; of those that name the same, the first counts.
    void Add(const std::string& sheet, const std::string& cue, const std::string& score) {
        // Checked before the empty cue, so a row without a name also needs a sheet.
        if (sheet.empty())
            throw std::runtime_error("the cue " + cue + " belongs in the folder of its sheet: sounds/SHEET/");
        const std::string name = "sounds/" + sheet + "/" + cue + ".ogg";
        if (cue.empty() || build.Has(name))
            return;
        pugi::xml_document document;
        document.load_string(score.c_str());
        if (const auto sound = document.child("sound"); sound.attribute("say")) {
            const std::string speaker = sound.attribute("voice").value();
            // Without "own" the number is 0, which finds no line, and the words of "say" are
            // spoken. The table is read even then.
            const auto own = LinesIn(sound.attribute("in").as_string("sounds/home"))
                                 .Line(speaker, sound.attribute("own").as_uint());
            return AddSpeech(build, name, speaker, InOneLine(own.value_or(sound.attribute("say").value())));
        }
        // The band is copied since a captured member would tie the closure to this object.
        // Instruments stay in a named variable because notes hold bare pointers to them until Play
        // is done.
        build.Add(name, Fingerprint({band, score}) ^ code, [band = band, score](const auto& path) {
            const Instruments instruments = ReadInstruments(band);
            WriteVorbis(Play(ReadScore(score, instruments)), path);
        });
    }

    // Reads each table once. References into a map stay valid when others are added.
    const OwnLines& LinesIn(const std::string& file) {
        auto lines = ownLines.find(file);
        if (lines == ownLines.end())
            lines = ownLines.emplace(file, ReadFile(build.source / (file + ".txt"))).first;
        return lines->second;
    }

    // The order counts: members are initialised from top to bottom, folder needs build, and band
    // needs folder.
    Build& build;
    const std::filesystem::path folder = build.source / "sounds";
    const std::string band = ReadFile(folder / "instruments.xml");
    std::map<std::string, OwnLines> ownLines;  // by file
    const uint64_t code = FingerprintOfCode(
        build, {"content/Loudness", "content/Score", "content/Synthesizer", "content/Vorbis"});
    MasterText master{build.source / "master"};
};

}  // namespace

void AddSpeech(Build& build, const std::string& name, const std::string& speaker, const std::string& line) {
    // Read at the first call and kept until the program ends, so the closure below can use them
    // without a copy. Both are in the fingerprint: a change in either touches all spoken cues.
    static const std::string voices = ReadFile(build.source / "sounds/voices.xml"),
                             words = ReadFile(build.source / "sounds/readings.txt");
    static const uint64_t code =
        FingerprintOfCode(build, {"content/Loudness", "content/Reading", "content/Speech",
                                  "content/Syllables", "content/Vorbis"}) ^
        Fingerprint({voices, words});
    build.Add(name, Fingerprint({speaker, line}) ^ code, [speaker, line](const auto& path) {
        static const Reading reading(words);
        WriteVorbis(Speak(line, ReadVoice(voices, speaker), reading), path);
    });
}

void PlanSounds(Build& build) {
    Cues cues(build);
    // These two are tables for the others and hold no cues.
    for (const auto& file : FilesBelow(build.source / "sounds", ".xml"))
        if (file != "instruments.xml" && file != "voices.xml")
            cues.AddFile(file);
}

}  // namespace content
