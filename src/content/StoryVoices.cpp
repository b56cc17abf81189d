/*
 * Turns story scripts into a list of spoken lines and plans speech for those the build does not
 * hold yet. StoryLines feeds the scripts line by line to a StoryReader, which pairs messages with
 * their cues and appends to one shared list. Every script gets a new reader, so prepared cues and
 * known voices do not pass from one story to the next.
 */
#include <map>
#include <regex>
#include <sstream>

#include "app/storage/PathUtil.h"
#include "content/Build.h"
#include "content/Steps.h"

// Every line of a story that names a voice gets a cue in which its speaker says it.

namespace content {
namespace {

using Fields = std::vector<std::string>;

// Blanks at both ends go first, so an indented command still lands in field 0. Padding to four
// fields lets Read use indexes 0 to 3 unchecked, even for an empty line.
Fields FieldsOf(const std::string& line) {
    static const std::regex blanks(R"(^\s+|\s+$)");
    Fields fields;
    std::istringstream rest(std::regex_replace(line, blanks, ""));
    for (std::string field; std::getline(rest, field, '\t');)
        fields.push_back(field);
    fields.resize(std::max<size_t>(fields.size(), 4));
    return fields;
}

std::string Spoken(const std::string& message) {
    static const std::regex marks(R"(@[bi]\{|@[cs][^{]*\{|\\n|[}@~])");
    return std::regex_replace(message, marks, "");
}

// "vo_07_012" is in the voice of 7.
std::string SpeakerOf(const std::string& cue) {
    // One leading zero is skipped where a digit follows it; a cue without a number in this place
    // belongs to speaker 0.
    static const std::regex number(R"(^...0?(\d+))");
    std::smatch found;
    return std::regex_search(cue, found, number) ? found[1].str() : "0";
}

class StoryReader {
public:
    StoryReader(std::string story, std::vector<StoryLine>& all) : story(std::move(story)), all(all) {}

    void Read(const Fields& fields) {
        const std::string& word = fields[0];
        const std::string actor = fields[1].substr(0, fields[1].find(':'));
        if (word == "voice") {
            prepared[actor] = fields[2];
        } else if (word == "mes" || word == "mes_auto") {
            // The prepared cue is taken out even when the message brings its own, which wins;
            // otherwise it would stick to the actor's next message.
            const std::string earlier = std::exchange(prepared[actor], {});
            Say(fields[2].empty() ? earlier : fields[2], Spoken(fields[3]));
        }
    }

private:
    void Say(const std::string& cue, const std::string& line) {
        if (cue.empty() || cue.starts_with("null") || cue.starts_with(':'))
            return;
        if (!N7::Utils::PathUtil::IsSafeName(cue) || cue.find('/') != cue.npos)
            throw std::runtime_error(story + ": no voice can be named " + cue);
        // The same cue with the same words gives one entry; with other words it is an error, as
        // both would need the same file.
        if (const auto [known, isNew] = lines.try_emplace(cue, line); isNew)
            all.push_back({"sounds/scenario/" + story + "/" + cue + ".ogg", SpeakerOf(cue), line});
        else if (known->second != line)
            throw std::runtime_error(story + ": two lines have the voice " + cue);
    }

    const std::string story;
    std::vector<StoryLine>& all;
    std::map<std::string, std::string> prepared;  // by actor: the voice of his next line
    std::map<std::string, std::string> lines;     // by voice
};

}  // namespace

std::vector<StoryLine> StoryLines(const std::filesystem::path& source) {
    std::vector<StoryLine> lines;
    const auto folder = source / "stories";
    for (const auto& file : FilesBelow(folder, ".txt")) {
        const std::string story = file.parent_path();
        // Of the files below, one/one_script.txt passes and one/notes.txt does not.
        if (file.filename() != story + "_script.txt")
            continue;
        StoryReader reader(story, lines);
        std::istringstream script(ReadFile(folder / file));
        for (std::string line; std::getline(script, line);)
            reader.Read(FieldsOf(line));
    }
    return lines;
}

void PlanStoryVoices(Build& build) {
    for (const StoryLine& line : StoryLines(build.source))
        if (!build.Has(line.file))  // one that content/sounds/ describes stays
            AddSpeech(build, line.file, line.speaker, line.text);
}

}  // namespace content
