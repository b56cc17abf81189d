#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

namespace engine {
class Painter;
}

// How a puppet holds itself. Joints are numbered as in its rig; those beyond a list's end rest.
struct PuppetPose {
    std::vector<float> turns;  // degrees anticlockwise, against the parent
    std::vector<engine::Vec2> shifts;
    std::map<std::string, std::string, std::less<>> slots;  // "eyes" shows "closed"
    std::vector<std::string> behind;                        // parts that go behind the body
};

// How the parts in one picture make a figure: the content tool writes it beside the picture.
//   const auto rig = PuppetRig::Find("chara/01/actor");
//   rig->Paint(painter, engine::Sprite::Find(rig->picture), rig->PoseOf("wave", "happy"), color);
// Canvas units, y upwards, the origin between the feet.
struct PuppetRig {
    struct Joint {
        std::string name;
        int parent = -1;
        engine::Vec2 at;
    };
    struct Part {
        std::string name, slot, when;  // with a slot, it shows only while that has this word
        int joint = 0;
        engine::Rect cell;   // shares of the picture, from its upper left
        engine::Rect place;  // in the joint's space
    };

    // Null when there is none of that name.
    static std::shared_ptr<const PuppetRig> Find(const std::string& name);
    static PuppetRig Read(const std::string& xml);

    int JointNamed(std::string_view name) const;  // -1: none
    // A name that it does not know changes nothing.
    PuppetPose PoseOf(const std::string& pose, const std::string& mood) const;
    // `unit` is the size of a canvas unit where it is painted; a negative x mirrors.
    void Paint(engine::Painter& painter, const engine::Sprite& parts, const PuppetPose& pose,
               engine::Color color, engine::Vec2 unit = {1, 1}, engine::Vec2 feet = {}) const;
    // From each joint's space to that of the figure.
    std::vector<engine::Affine> Spaces(const PuppetPose& pose) const;
    std::vector<const Part*> Shown(const PuppetPose& pose) const;  // from back to front

    std::string picture, animation;
    float height = 0;
    std::vector<Joint> joints;  // parents first
    std::vector<Part> parts;
    std::map<std::string, PuppetPose> poses, moods;
};
