/*
 * Reads a rig from XML and draws its parts as textured quads. Read fills joints, then parts, then
 * poses and moods, since the later steps look up names from the earlier ones. For painting, Spaces
 * chains the joints' turns and shifts into transforms to the figure's space, Shown picks and
 * orders the parts by slot words, and Paint maps each part's cell onto its place through its
 * joint.
 */
#include "ui/figures/PuppetRig.h"

#include <algorithm>
#include <iterator>
#include <pugixml.hpp>
#include <sstream>

#include "engine/base/Content.h"
#include "engine/draw/Painter.h"

using engine::Affine;
using engine::Vec2;

namespace {

// What a pose puts behind the body is drawn just before this part, and so still over cape and hair.
constexpr std::string_view FirstOfBody = "arm_r";

// Missing numbers keep their defaults, so a joint's "at" may give two and use only min.
engine::Rect ReadRect(const pugi::xml_attribute& attribute) {
    engine::Rect rect;
    std::istringstream(attribute.value()) >> rect.min.x >> rect.min.y >> rect.size.x >> rect.size.y;
    return rect;
}

// Joints and parts must be read already: turns are stored by joint number, and slot words are
// found by asking for an attribute named after each part's slot. An unknown joint throws, because
// -1 is out of range for at(). An empty element gives the rest pose.
PuppetPose ReadPose(const pugi::xml_node& element, const PuppetRig& rig) {
    PuppetPose pose;
    pose.turns.resize(rig.joints.size());
    pose.shifts.resize(rig.joints.size());
    for (const auto& turn : element.children("turn"))
        pose.turns.at(rig.JointNamed(turn.attribute("joint").value())) = turn.attribute("by").as_float();
    for (const auto& part : rig.parts)
        if (const auto word = element.attribute(part.slot.c_str()))
            pose.slots[part.slot] = word.value();
    std::istringstream behind(element.attribute("behind").value());
    pose.behind.assign(std::istream_iterator<std::string>(behind), {});
    return pose;
}

}  // namespace

std::shared_ptr<const PuppetRig> PuppetRig::Find(const std::string& name) {
    const std::string file = "art/" + name + ".xml";
    if (!engine::Content::Find(file))
        return nullptr;
    return std::make_shared<PuppetRig>(Read(engine::Content::Read(file)));
}

PuppetRig PuppetRig::Read(const std::string& xml) {
    pugi::xml_document document;
    document.load_string(xml.c_str());
    const pugi::xml_node root = document.child("puppet");
    PuppetRig rig{root.attribute("picture").value(), root.attribute("animation").value(),
                  root.attribute("height").as_float()};
    // The parent is looked up among the joints read so far, so it must stand earlier in the XML; a
    // root names none and gets -1.
    for (const auto& joint : root.children("joint"))
        rig.joints.push_back({joint.attribute("name").value(),
                              rig.JointNamed(joint.attribute("parent").value()),
                              ReadRect(joint.attribute("at")).min});
    for (const auto& part : root.children("part"))
        rig.parts.push_back({part.attribute("name").value(), part.attribute("slot").value(),
                             part.attribute("when").value(), rig.JointNamed(part.attribute("joint").value()),
                             ReadRect(part.attribute("cell")), ReadRect(part.attribute("place"))});
    for (const auto& pose : root.children("pose"))
        rig.poses[pose.attribute("name").value()] = ReadPose(pose, rig);
    for (const auto& mood : root.children("mood"))
        rig.moods[mood.attribute("name").value()] = ReadPose(mood, rig);
    return rig;
}

int PuppetRig::JointNamed(std::string_view name) const {
    const auto found = std::ranges::find(joints, name, &Joint::name);
    return found == joints.end() ? -1 : static_cast<int>(found - joints.begin());
}

PuppetPose PuppetRig::PoseOf(const std::string& poseName, const std::string& moodName) const {
    PuppetPose pose = poses.contains(poseName) ? poses.at(poseName) : ReadPose({}, *this);
    // insert leaves existing keys alone, so the pose wins: eyes closed in the pose, with eyes open
    // and mouth smile in the mood, give closed eyes and a smile. Only the mood's slots are used.
    if (const auto mood = moods.find(moodName); mood != moods.end())
        pose.slots.insert(mood->second.slots.begin(), mood->second.slots.end());
    return pose;
}

std::vector<Affine> PuppetRig::Spaces(const PuppetPose& pose) const {
    std::vector<Affine> spaces;
    for (size_t index = 0; index < joints.size(); ++index) {
        const Joint& joint = joints[index];
        const Vec2 at = joint.at + (index < pose.shifts.size() ? pose.shifts[index] : Vec2{});
        const float turn = index < pose.turns.size() ? pose.turns[index] : 0;
        const Affine own = Affine::Of({at.x, at.y, 0}, {0, 0, turn}, {1, 1, 1});
        // With a parent at (0, 100) turned by 90 and a child at (10, 0), the child ends up at (0,
        // 110).
        spaces.push_back(joint.parent < 0 ? own : spaces[joint.parent] * own);
    }
    return spaces;
}

std::vector<const PuppetRig::Part*> PuppetRig::Shown(const PuppetPose& pose) const {
    std::vector<const Part*> shown;
    for (const Part& part : parts) {
        const auto word = pose.slots.find(part.slot);
        if (part.slot.empty() || (word != pose.slots.end() && word->second == part.when))
            shown.push_back(&part);
    }
    // Cape, arm_r, head, sword with the sword behind become cape, sword, arm_r, head; the others
    // keep their order. When arm_r is not shown, nothing moves.
    const auto body = std::ranges::find(shown, FirstOfBody, &Part::name);
    std::stable_partition(body, shown.end(),
                          [&](const Part* part) { return std::ranges::count(pose.behind, part->name) > 0; });
    return shown;
}

void PuppetRig::Paint(engine::Painter& painter, const engine::Sprite& sprite, const PuppetPose& pose,
                      engine::Color color, Vec2 unit, Vec2 feet) const {
    if (!sprite)
        return;
    const std::vector<Affine> spaces = Spaces(pose);
    for (const Part* part : Shown(pose)) {
        // The cell is measured from the top and the place from the bottom, hence 1 - up. Scaling
        // comes after the joint's transform, so a negative unit.x mirrors the whole figure about
        // the feet.
        const auto corner = [&](float right, float up) {
            const Vec2 own = part->place.min + part->place.size * Vec2(right, up);
            const engine::Vec3 at = spaces.at(part->joint) * engine::Vec3{own.x, own.y, 0};
            return engine::Painter::Corner{feet + Vec2(at.x, at.y) * unit,
                                           part->cell.min + part->cell.size * Vec2(right, 1 - up), color};
        };
        const engine::Painter::Corner corners[] = {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)};
        painter.Polygon(sprite->picture, corners);
    }
}
