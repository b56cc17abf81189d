#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

#include "content/Palette.h"

namespace content {

std::vector<std::string> Words(const std::string& text);
std::string Markup(const pugi::xml_node& element);

// The attributes of several elements laid over one another: a character and a card's row, a stance and a
// pair of arms.
class Facts {
public:
    Facts() = default;
    explicit Facts(const pugi::xml_node& element) { Add(element); }

    void Add(const pugi::xml_node& element);
    bool Has(const std::string& name) const { return values.contains(name); }
    std::string Get(const std::string& name, const std::string& otherwise = "") const;
    double Amount(const std::string& name, double otherwise = 0) const;
    // With the facts in place of their names in braces. "head/{head}" is said once for each word of the fact.
    std::string Fill(const std::string& text) const;
    std::string Text() const;

    std::map<std::string, std::string> values;
};

// All that people are made of: characters.xml, cards.xml, and the lists and drawings of figure/.
class Wardrobe {
public:
    Wardrobe(const std::filesystem::path& art, Palette palette);

    std::vector<Facts> Characters() const;
    // The elements of that kind in the lists, in their order.
    std::vector<pugi::xml_node> All(const char* kind) const;
    pugi::xml_node Named(const char* kind, const std::string& name) const;
    // "easy wave :happy": poses and moods, the later over the earlier. "shot_idle?" may be missing.
    Facts Pose(const std::string& names) const;

    // The drawing "hair/long".
    pugi::xml_node Drawing(const std::string& name) const;
    // What a drawing in figure/shared/ defines for all others.
    pugi::xml_node Definition(const std::string& name) const;
    // Changes with these drawings and what they use, the joints, the layers and the palette.
    uint64_t FingerprintOf(const std::vector<std::string>& names) const;

    const Palette palette;

private:
    struct File {
        pugi::xml_document document;
        std::string fingerprint;
    };
    pugi::xml_node Find(const char* kind, const std::string& name) const;
    static void Read(File& file, const std::filesystem::path& path);
    void FindUsed(const pugi::xml_node& drawing, std::set<std::string>& names) const;

    File characters, cards;
    std::map<std::string, File> lists, drawings;
    std::map<std::string, pugi::xml_node> definitions;
    std::string common;  // fingerprint
};

}  // namespace content
