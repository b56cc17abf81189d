#pragma once

#include <functional>
#include <set>

#include "content/figures/Curve.h"
#include "content/figures/Wardrobe.h"

namespace content {

// What the pen has drawn, as pieces of SVG.
struct Ink {
    std::string paint;
    std::string contour;  // thick lines that lie below all paint, and so show only around the whole
    std::string cover;    // where there is paint: shadows fall on nothing else
    std::string shadows;  // those of `paint` alone
    Box box;

    void Add(const Ink& over);
    // Contour and paint; the mask that it defines has this id.
    std::string Svg(const std::string& mask) const;
};

// Draws the elements of the figures' drawings (docs/figures.md), all under one light from the upper left:
// each shape gets a shadow side, a warm rim and a line in a dark shade of its own colour.
class Pen {
public:
    // Where a layer's drawings go: bent by wind or the turn of the body, then placed by their joint.
    struct Space {
        Matrix place;
        std::function<Point(Point)> bend = [](Point point) { return point; };
    };

    // `marks` are what `if` and `unless` ask for.
    Pen(const Wardrobe& wardrobe, Palette colors, std::set<std::string> marks, double lineWidth);

    Ink Draw(const pugi::xml_node& piece, const Space& space);

private:
    // What an element takes over from the groups around it.
    struct Setting {
        const Space* space;
        Matrix local;
        Facts style;

        Points Placed(Points points) const;
    };
    struct Form {
        Points outline, line;  // a line only where it is not the whole outline
        std::string gloss, strands;
    };

    bool IsWanted(const pugi::xml_node& element) const;
    void DrawElement(const pugi::xml_node& element, Setting setting, Ink& ink);
    void DrawOnce(const pugi::xml_node& element, const Setting& setting, Ink& ink);
    std::string AsOne(const pugi::xml_node& element, std::string paint);
    void DrawChildren(const pugi::xml_node& element, const Setting& setting, Ink& ink);
    Form FormOf(const pugi::xml_node& element, const Setting& setting) const;
    Form RibbonOf(const pugi::xml_node& element, const Setting& setting) const;
    void DrawFlat(const Form& form, const Facts& style, Ink& ink);
    void DrawShaded(const Form& form, const Facts& style, const std::string& inside, Ink& ink);
    void DrawPlainSvg(const pugi::xml_node& element, const Setting& setting, Ink& ink);
    std::string Fill(Color color, Color below, std::string& definitions);
    std::string Glow(Color color, std::string& definitions);
    Color ColorOf(const std::string& text) const;
    std::string NewId();

    const Wardrobe& wardrobe;
    const Palette colors;
    const std::set<std::string> marks;
    const double away;  // from the light, across: the other way in what will be mirrored
    const double lineWidth;
    int ids = 0;
};

}  // namespace content
