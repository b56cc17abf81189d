#pragma once

#include "content/figures/Figure.h"

namespace content {

// A figure taken apart at its joints: one picture of all parts, and the description by which the game puts
// them together again (ui/figures/PuppetRig.h).
class PartSheet {
public:
    PartSheet(const Figure& figure, const pugi::xml_node& sheet);

    std::string Picture() const;
    std::string Description(const std::string& picture) const;

private:
    struct Part {
        pugi::xml_node element;
        std::string word;  // of its slot
        Ink ink;
        Point cell;  // upper left corner in the picture
    };

    void AddPart(Pen& pen, const pugi::xml_node& element, const std::string& word);
    bool Pack();
    void DescribeJoints(pugi::xml_node puppet) const;
    void DescribePart(pugi::xml_node puppet, const Part& part) const;
    void DescribePose(pugi::xml_node puppet, const std::string& name) const;

    const Figure& figure;
    const pugi::xml_node sheet;
    const Skeleton skeleton;
    const Point size;
    const double unit;  // canvas units for one of the figure's
    double zoom;        // of the parts in the picture
    std::vector<Part> parts;
};

}  // namespace content
