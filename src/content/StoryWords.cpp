/*
 * Collects the words a story line may begin with and the aliases that stand for resources. The
 * constructor takes command words from the sources, then function names and list files from the
 * scripts, and last the aliases from those lists. The lookups answer from what it gathered.
 */
#include "content/StoryWords.h"

#include <sstream>

#include "content/Build.h"
#include "engine/base/Strings.h"

namespace fs = std::filesystem;

namespace content {
namespace {

template <class Look>
void EachLine(const fs::path& file, Look look) {
    std::istringstream text(ReadFile(file));
    for (std::string line; std::getline(text, line);)
        look(line);
}

}  // namespace

StoryWords::StoryWords(const fs::path& root) {
    // {"bg", Make<AliasBGCommand>},
    for (const fs::path& file : FilesBelow(root / "src/scenario", ".cpp"))
        EachLine(root / "src/scenario" / file, [this](const std::string& line) {
            // With open at 4 and close at 8, two letters are cut out from 6 on: bg.
            const size_t open = line.find("{\""), close = line.find("\", Make<");
            if (open != line.npos && close != line.npos)
                words.insert(line.substr(open + 2, close - open - 2));
        });

    for (const fs::path folder : {"content/stories", "content/story_common", "content/story_dev"})
        for (const fs::path& file : FilesBelow(root / folder, ".txt"))
            EachLine(root / folder / file, [&](const std::string& line) {
                const auto fields = FieldsOf(line);
                if (fields.size() < 2)
                    return;
                // A list lies beside the script that names it. Its path stays relative to the
                // root, and IsList expects the same form.
                const fs::path list = (folder / file).parent_path() / (fields[1] + ".txt");
                if (fields[0] == "function")
                    words.insert(fields[1]);
                else if ((fields[0] == "alias_text" || fields[0] == "auto_load") && fs::exists(root / list))
                    lists.insert(list);
            });
    for (const fs::path& list : lists)
        EachLine(root / list, [this](const std::string& line) {
            // A later alias replaces an earlier one of the same name; the sorted set decides which
            // is later, not the order in which scripts were found.
            if (const auto fields = FieldsOf(line); fields.size() == 2)
                aliases[fields[0]] = fields[1];
        });
}

std::vector<std::string> StoryWords::FieldsOf(std::string line) {
    line.erase(0, line.find_first_not_of('\t'));
    // If nothing but such blanks is left, npos + 1 is 0 and the whole line goes.
    line.erase(line.find_last_not_of("\r\t ") + 1);
    if (line.empty() || line.starts_with('#') || line.starts_with("//"))
        return {};
    auto fields = engine::SplitAt(line, '\t');
    if (fields[0].ends_with(':'))
        fields.clear();
    return fields;
}

std::string StoryWords::Resource(const std::string& field) const {
    const std::string name = field.substr(0, field.find(':'));
    const auto alias = aliases.find(name);
    // One step only: an alias that leads to another alias is not followed further.
    return alias == aliases.end() ? name : alias->second;
}

}  // namespace content
