#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace content {

// Which words stories may begin a line with, and what else their folders tell.
class StoryWords {
public:
    // The project's root: words stand in src/scenario/, functions in the scripts themselves.
    explicit StoryWords(const std::filesystem::path& root);

    // The fields of a line; none for one that says nothing to the story, like a note or a label.
    static std::vector<std::string> FieldsOf(std::string line);

    bool Has(const std::string& word) const { return words.contains(word); }
    // Of "picture:name" the picture, behind its alias. Empty for what is only known while the story runs.
    std::string Resource(const std::string& field) const;
    // It holds aliases, or what a script need not load.
    bool IsList(const std::filesystem::path& file) const { return lists.contains(file); }

private:
    std::set<std::string> words;
    std::map<std::string, std::string> aliases;
    std::set<std::filesystem::path> lists;  // relative to the root
};

}  // namespace content
