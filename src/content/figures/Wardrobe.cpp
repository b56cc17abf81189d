/*
 * Loads the XML lists and SVG drawings of an art folder once, in the constructor, and answers
 * later lookups with pugixml nodes that point into the documents kept here, so a node must not
 * outlive its Wardrobe. Facts flattens elements into names and values, where what is added later
 * wins; characters and poses are layered with it. Each drawing also gets a fingerprint of its own
 * text and the shared definitions it reaches, which FingerprintOf combines with that of the
 * palette, joints and layers.
 */
#include "content/figures/Wardrobe.h"

#include <sstream>
#include <stdexcept>

#include "content/Build.h"
#include "content/figures/Curve.h"

namespace content {

std::vector<std::string> Words(const std::string& text) {
    std::vector<std::string> words;
    for (size_t from = text.find_first_not_of(' '); from != text.npos;) {
        const size_t end = text.find(' ', from);
        // For the last word end is npos: substr then stops at the end of the text, and the next
        // search finds nothing, which ends the loop. Runs of spaces give no empty words.
        words.push_back(text.substr(from, end - from));
        from = text.find_first_not_of(' ', end);
    }
    return words;
}

std::string Markup(const pugi::xml_node& element) {
    std::ostringstream text;
    element.print(text, "", pugi::format_raw);
    return text.str();
}

void Facts::Add(const pugi::xml_node& element) {
    for (const auto& attribute : element.attributes())
        values[attribute.name()] = attribute.value();
}

std::string Facts::Get(const std::string& name, const std::string& otherwise) const {
    const auto found = values.find(name);
    return found == values.end() ? otherwise : found->second;
}

double Facts::Amount(const std::string& name, double otherwise) const {
    return ReadPair(Get(name), {otherwise}).x;
}

std::string Facts::Fill(const std::string& text) const {
    std::string filled;
    const auto add = [&](const std::string& word) { filled += (filled.empty() ? "" : " ") + word; };
    for (const std::string& word : Words(text)) {
        // Only the first pair of braces is replaced here; the recursive Fill does the rest,
        // including braces inside the value. With a = "1 2" and b = "3 4", "{a}/{b}" becomes "1/3
        // 1/4 2/3 2/4". A word whose fact is missing or empty disappears.
        const size_t from = word.find('{'), to = word.find('}');
        if (from == word.npos) {
            add(word);
            continue;
        }
        for (const std::string& value : Words(Get(word.substr(from + 1, to - from - 1))))
            add(Fill(word.substr(0, from) + value + word.substr(to + 1)));
    }
    return filled;
}

std::string Facts::Text() const {
    std::string text;
    // The map is sorted by name, so equal facts give equal text in whatever order they were added.
    for (const auto& [name, value] : values)
        text += name + '=' + value + '\n';
    return text;
}

Wardrobe::Wardrobe(const std::filesystem::path& art, Palette palette) : palette(std::move(palette)) {
    Read(characters, art / "characters.xml");
    Read(cards, art / "cards.xml");
    for (const auto& path : FilesBelow(art / "figure", ".xml"))
        Read(lists[path], art / "figure" / path);
    for (const auto& path : FilesBelow(art / "figure", ".svg")) {
        // "hair/long.svg" is kept as "hair/long", with forward slashes on each platform.
        const std::string name = std::filesystem::path(path).replace_extension().generic_string();
        Read(drawings[name], art / "figure" / path);
        if (name.starts_with("shared/"))
            for (const auto& definition : Drawing(name).children("define"))
                definitions[definition.attribute("name").value()] = definition;
    }
    // A second pass, because a drawing may use definitions from a shared file that was read after
    // it. The set is sorted, so the same definitions are hashed in the same order each time.
    for (auto& [name, drawing] : drawings) {
        std::set<std::string> used;
        FindUsed(drawing.document, used);
        for (const std::string& definition : used)
            drawing.fingerprint += Markup(Definition(definition));
        drawing.fingerprint = std::to_string(Fingerprint({drawing.fingerprint}));
    }
    common = ReadFile(art / "palette.xml");
    for (const char* kind : {"joint", "layer"})
        for (const auto& element : All(kind))
            common += Markup(element);
    common = std::to_string(Fingerprint({common}));
}

void Wardrobe::FindUsed(const pugi::xml_node& drawing, std::set<std::string>& names) const {
    for (const auto& element : drawing.children()) {
        const std::string name = element.attribute("name").value();
        // The insertion fails for a name already seen, which keeps definitions that use each other
        // from recursing forever.
        if (element.name() == std::string_view("use") && names.insert(name).second)
            FindUsed(Definition(name), names);
        FindUsed(element, names);
    }
}

void Wardrobe::Read(File& file, const std::filesystem::path& path) {
    const std::string text = ReadFile(path);
    // load_string parses a copy, so the nodes don't need text to stay alive.
    if (const auto result = file.document.load_string(text.c_str()); !result)
        throw std::runtime_error(path.string() + ": " + result.description());
    file.fingerprint = std::to_string(Fingerprint({text}));
}

std::vector<Facts> Wardrobe::Characters() const {
    const pugi::xml_node list = characters.document.document_element();
    std::vector<Facts> all;
    // Starts from the attributes of everybody and lays the character's own over them.
    for (const auto& character : list.children("character"))
        all.emplace_back(list.child("everybody")).Add(character);
    return all;
}

std::vector<pugi::xml_node> Wardrobe::All(const char* kind) const {
    std::vector<pugi::xml_node> all;
    const auto addFrom = [&](const File& file) {
        for (const auto& element : file.document.document_element().children(kind))
            all.push_back(element);
    };
    for (const auto& [name, list] : lists)
        addFrom(list);
    addFrom(cards);
    return all;
}

pugi::xml_node Wardrobe::Find(const char* kind, const std::string& name) const {
    // The first list in path order wins and the cards come last. Without a match the result is a
    // null node, which tests as false.
    for (const auto& [file, list] : lists)
        if (const auto found =
                list.document.document_element().find_child_by_attribute(kind, "name", name.c_str()))
            return found;
    return cards.document.document_element().find_child_by_attribute(kind, "name", name.c_str());
}

pugi::xml_node Wardrobe::Named(const char* kind, const std::string& name) const {
    if (const auto found = Find(kind, name))
        return found;
    throw std::runtime_error(std::string("the figures have no ") + kind + " \"" + name + "\"");
}

Facts Wardrobe::Pose(const std::string& names) const {
    Facts pose;
    for (std::string name : Words(names)) {
        if (name.ends_with('?')) {
            name.pop_back();
            if (!Find("pose", name))
                continue;
        }
        const bool isMood = name.starts_with(':');
        const pugi::xml_node element = isMood ? Named("mood", name.substr(1)) : Named("pose", name);
        if (isMood)
            pose.values["mood"] = name.substr(1);
        // What the element is like goes down first, so that its own attributes win, but it still
        // covers facts from earlier words. Without a like attribute the text is empty and the
        // recursion ends.
        for (const auto& [fact, value] : Pose(element.attribute("like").value()).values)
            pose.values[fact] = value;
        pose.Add(element);
    }
    return pose;
}

pugi::xml_node Wardrobe::Drawing(const std::string& name) const {
    const auto found = drawings.find(name);
    if (found == drawings.end())
        throw std::runtime_error("somebody wears figure/" + name + ".svg, which is not there");
    return found->second.document.document_element();
}

pugi::xml_node Wardrobe::Definition(const std::string& name) const {
    const auto found = definitions.find(name);
    if (found == definitions.end())
        throw std::runtime_error("nothing in figure/shared/ defines \"" + name + "\"");
    return found->second;
}

uint64_t Wardrobe::FingerprintOf(const std::vector<std::string>& names) const {
    std::string all = common;
    for (const std::string& name : names) {
        // Called only for its exception, which names the drawing; at would throw a less telling
        // one.
        Drawing(name);
        all += drawings.at(name).fingerprint;
    }
    return Fingerprint({all});
}

}  // namespace content
