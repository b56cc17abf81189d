#pragma once

#include <functional>
#include <memory>

#include "content/figures/Curve.h"
#include "content/figures/Wardrobe.h"

namespace content {

// What decides how a card looks, unless cards.xml has a row for its picture.
struct CardSubject {
    int64_t image = 0, character = 0;
    int rarity = 0;
};

// The character as the card shows her: dressed, posed and placed by its rarity, its evolution and its row.
Facts PersonOnCard(const Wardrobe& wardrobe, const CardSubject& card);

// All files that are made of people. Each is drawn only when `text` is called.
struct Portraits {
    struct File {
        std::string name;
        uint64_t fingerprint;
        std::function<std::string()> text;
        pugi::xml_node view;  // of pictures: size, scale, pivot
    };

    Portraits(std::shared_ptr<const Wardrobe> wardrobe, const std::vector<CardSubject>& cards);

    const File& Named(const std::string& picture) const;

    std::vector<File> pictures;                    // "chara/01/stand", "card/100010/icon"
    std::vector<File> descriptions;                // "art/chara/01/small.xml"
    std::map<std::string, std::string> animators;  // "animations/Small/swing.xml"
    std::map<std::string, std::string> clips;      // for bundles: "animations/Small/01/Run_L.xml"

private:
    void AddViews(const char* kind, const std::string& folder, const Facts& person);
    void AddSheet(const std::string& folder, const Facts& person, const pugi::xml_node& sheet);
    void AddMotions(const Facts& person, const pugi::xml_node& sheet);

    std::shared_ptr<const Wardrobe> wardrobe;
    std::map<std::string, std::map<std::string, std::string>> clipsByAnimator;
};

// A drawing within another one, so that the names of its gradients meet no others.
std::string Embedded(const std::string& svg, const Box& place);
// Somebody in her place, with the hair that reaches out of it.
std::string Embedded(const Portraits::File& person, Point at, double width);

}  // namespace content
