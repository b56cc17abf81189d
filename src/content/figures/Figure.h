#pragma once

#include "content/figures/Pen.h"
#include "content/figures/Skeleton.h"

namespace content {

// A view's picture against the place of that size which it takes up in a layout. It may go beyond it by so
// much on the left, above, on the right and below.
Box WholePicture(const std::string& size, const std::string& beyond);

// Somebody dressed for one of the views of figure/views.xml.
class Figure {
public:
    // The view's attributes may name the person's in braces.
    Figure(const Wardrobe& wardrobe, Facts person, const pugi::xml_node& view);

    // The view's picture, as SVG.
    std::string Picture() const;
    uint64_t Fingerprint() const;

    Pen NewPen() const;
    // The view's own pose with these over it.
    Facts Pose(const std::string& names = "") const;
    Skeleton SkeletonIn(const Facts& pose) const { return {wardrobe, build, pose}; }
    // In the figure's space; layers without a joint in that of the picture.
    Ink DrawLayer(Pen& pen, const pugi::xml_node& layer, const Skeleton& skeleton, const Facts& pose) const;

    const Wardrobe& wardrobe;
    const Facts person;

private:
    Matrix Camera(const Skeleton& skeleton) const;
    std::vector<pugi::xml_node> LayersFromBack(const Facts& pose) const;
    Pen::Space SpaceOf(const pugi::xml_node& layer, const Skeleton& skeleton, const Facts& pose) const;

    Facts view, build;
    std::vector<std::string> worn;
};

}  // namespace content
