/*
 * Places the joints of a figure one by one, each in the space of its parent, and then moves them
 * together onto the ground. Wardrobe order matters: a joint listed before its parent makes the
 * lookup throw.
 */
#include "content/figures/Skeleton.h"

#include <algorithm>
#include <stdexcept>

namespace content {

Skeleton::Skeleton(const Wardrobe& wardrobe, const Facts& build, const Facts& pose) {
    for (const auto& element : wardrobe.All("joint")) {
        Joint joint{element.attribute("name").value(), element.attribute("parent").value()};
        const Joint parent = joint.parent.empty() ? Joint() : (*this)[joint.parent];
        // "arm_l" gives "arm", so a build can size both sides at once; a size for "arm_l" itself
        // comes first, and the parent's is the last resort.
        const std::string bothSides = joint.name.substr(0, joint.name.find('_'));
        const Point at = ReadPair(build.Get(joint.name + "_at", element.attribute("at").value()));
        joint.at = parent.Space()(at);
        joint.angle = pose.Amount(joint.name, parent.angle);
        joint.size = ReadPair(build.Get(joint.name, build.Get(bothSides)), parent.size);
        joint.mirrored = element.attribute("mirrored").as_bool();
        joints.push_back(joint);
    }
    PutOnGround(pose);
}

void Skeleton::PutOnGround(const Facts& pose) {
    // Y grows downwards, so the larger value is the lower sole. With soles at 310 and 290 all but
    // the root move up by 310.
    const double soles = std::max((*this)["sole_l"].at.y, (*this)["sole_r"].at.y);
    const Point shift = ReadPair(pose.Get("shift")) - Point{0, pose.Amount("seat", soles)};
    for (Joint& joint : joints)
        if (!joint.parent.empty())
            joint.at = joint.at + shift;
}

const Skeleton::Joint& Skeleton::operator[](const std::string& name) const {
    const auto found = std::ranges::find(joints, name, &Joint::name);
    if (found == joints.end())
        throw std::runtime_error("the figures have no joint \"" + name + "\"");
    return *found;
}

double Skeleton::TurnOf(const Joint& joint) const {
    return joint.angle - (joint.parent.empty() ? 0 : (*this)[joint.parent].angle);
}

}  // namespace content
