#pragma once

#include "content/figures/Curve.h"
#include "content/figures/Wardrobe.h"

namespace content {

// The joints of somebody of a build in a pose, standing on the ground at the origin.
class Skeleton {
public:
    struct Joint {
        std::string name, parent;
        Point at;
        double angle = 0;  // clockwise, of the joint itself and not against its parent
        Point size{1, 1};
        bool mirrored = false;

        // From the space of its drawings to that of the figure.
        Matrix Space() const { return Matrix::Of(at, angle, {mirrored ? -size.x : size.x, size.y}); }
    };

    Skeleton(const Wardrobe& wardrobe, const Facts& build, const Facts& pose);

    const Joint& operator[](const std::string& name) const;
    // Its angle against its parent.
    double TurnOf(const Joint& joint) const;

    std::vector<Joint> joints;  // parents first

private:
    void PutOnGround(const Facts& pose);
};

}  // namespace content
