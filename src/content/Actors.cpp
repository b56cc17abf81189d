// Makes the stories' actors of the figures' parts (docs/actors.md).

#include <memory>
#include <pugixml.hpp>
#include <sstream>

#include "content/Build.h"
#include "content/Steps.h"
#include "engine/base/Json.h"
#include "engine/layered/LayeredMotion.h"
#include "scenario/stage/Layered2DModelData.h"

namespace content {
namespace {

using engine::LayeredMotion;
using engine::LayeredRig;
using engine::Vec2;
using pugi::xml_node;

// Stands in for the missing limit at either end of the list of stages in AddShown.
constexpr float unbounded = 1000;
constexpr const char* groundJoint = "ground";

std::vector<std::string> WordsOf(const char* text) {
    std::istringstream words(text);
    return {std::istream_iterator<std::string>(words), {}};
}

std::vector<Vec2> PairsOf(std::string text) {
    // Commas count as spaces, so "0,1 2,3" gives two pairs. Reading ends at the first thing that
    // is no number, and a last number without a partner is dropped.
    std::ranges::replace(text, ',', ' ');
    std::istringstream numbers(text);
    std::vector<Vec2> pairs;
    for (Vec2 pair; numbers >> pair.x >> pair.y;)
        pairs.push_back(pair);
    return pairs;
}

Vec2 PairOf(const xml_node& element, const char* name, Vec2 absent = {}) {
    // A missing attribute reads as an empty text, which has no pairs and so gives the absent
    // value.
    const auto pairs = PairsOf(element.attribute(name).value());
    return pairs.empty() ? absent : pairs.front();
}

std::string NameOf(const xml_node& element) {
    return element.attribute("name").value();
}

pugi::xml_document Parse(const std::string& text, const std::string& file) {
    pugi::xml_document document;
    if (const auto result = document.load_string(text.c_str()); !result)
        throw std::runtime_error(file + ": " + result.description());
    return document;
}

// The parameter that chooses one shape of a slot: "eyes:smile". The hands of a pose are the slot "hands".
std::string Choice(const std::string& slot, const std::string& shape) {
    return slot + ":" + shape;
}

// By slot; the first of each is that of rest.
std::map<std::string, std::vector<std::string>> ShapesOf(const xml_node& rules) {
    std::map<std::string, std::vector<std::string>> shapes;
    for (const xml_node slot : rules.children("slot"))
        for (const xml_node shape : slot.children("shape"))
            shapes[NameOf(slot)].push_back(NameOf(shape));
    // Set last, so the poses replace the shapes of any slot that is itself named "hands". The
    // entry exists even if there are no poses, which lets ReadMotion ask for it with at().
    shapes["hands"] = WordsOf(rules.attribute("poses").value());
    return shapes;
}

// One figure's description, rigged by the rules.
class Rigger {
public:
    Rigger(xml_node rules, xml_node puppet) : rules(rules), puppet(puppet) {}

    LayeredRig Rig() {
        // Joints come first, because parameters, poses and parts all look them up by name. JointOf
        // also hands out references into the list of joints, which must not grow any more by then.
        AddJoints();
        for (const xml_node parameter : rules.children("parameter"))
            AddParameter(parameter);
        for (const auto& [slot, shapes] : ShapesOf(rules))
            for (const std::string& shape : shapes)
                rig.parameters.push_back({Choice(slot, shape), 0, 1, shape == shapes.front() ? 1.0f : 0.0f});
        for (const std::string& pose : poses)
            AddPose(pose);
        for (const xml_node part : puppet.children("part"))
            AddPart(part);
        engine::LayeredModel{rig};  // throws for a name that leads nowhere
        return rig;
    }

private:
    void AddJoints() {
        const float height = puppet.attribute("height").as_float();
        const float crown =
            rules.attribute("above").as_float() + rules.attribute("tallness").as_float() * height;
        // The ground lies one height below the crown. With above 10, tallness 0.5 and height 100
        // the crown is at 10 + 50 = 60 and the ground at -40. A joint that names no parent hangs
        // from the ground.
        rig.joints.push_back({groundJoint, "", {0, crown - height}});
        for (const xml_node joint : puppet.children("joint"))
            rig.joints.push_back(
                {NameOf(joint), joint.attribute("parent").as_string(groundJoint), PairOf(joint, "at")});
    }

    LayeredRig::Joint& JointOf(const xml_node& element) {
        const std::string name = element.attribute("joint").value();
        const auto found = std::ranges::find(rig.joints, name, &LayeredRig::Joint::name);
        if (found == rig.joints.end())
            throw std::runtime_error("the figures have no joint " + name);
        return *found;
    }

    xml_node PoseNamed(const std::string& name) const {
        const xml_node pose = puppet.find_child_by_attribute("pose", "name", name.c_str());
        if (!pose)
            throw std::runtime_error("the figures have no pose " + name);
        return pose;
    }

    void AddParameter(const xml_node& parameter) {
        const std::string name = NameOf(parameter);
        const Vec2 range = PairOf(parameter, "range", {0, 1});
        // Without a range the parameter runs from 0 to 1, and without an initial value it starts
        // at 0.
        rig.parameters.push_back({name, range.x, range.y, parameter.attribute("initial").as_float()});
        // One parameter may move several joints. A turn, shift or stretch that is not given reads
        // as zero.
        for (const xml_node move : parameter.children("move"))
            JointOf(move).moves.push_back(
                {name, move.attribute("turn").as_float(), PairOf(move, "shift"), PairOf(move, "stretch")});
    }

    void AddPose(const std::string& name) {
        // Each pose has two parameters: "hands:NAME", added with the slots in Rig, shows its
        // drawings, and "arms:NAME" turns its joints. Both start at 1 for the first pose and at 0
        // for the others.
        rig.parameters.push_back({Choice("arms", name), 0, 1, name == poses.front() ? 1.0f : 0.0f});
        for (const xml_node turn : PoseNamed(name).children("turn"))
            JointOf(turn).moves.push_back({Choice("arms", name), turn.attribute("by").as_float()});
    }

    // A drawing of a slot stands in the rig once for each occasion on which it shows.
    void AddPart(const xml_node& element) {
        // Cell and place need two pairs each; at() throws if one is missing.
        const auto cell = PairsOf(element.attribute("cell").value());
        const auto place = PairsOf(element.attribute("place").value());
        const LayeredRig::Part part{JointOf(element).name, 0,          cell.at(0), cell.at(1),
                                    place.at(0),           place.at(1)};
        const std::string slot = element.attribute("slot").value(), word = element.attribute("when").value();
        // A part without a slot belongs to the figure at all times and is added once, with no
        // opacity parameter.
        if (slot.empty())
            return rig.parts.push_back(part);
        // A pose may name the word of a slot in an attribute called like the slot. A part with
        // slot "left" and when "fist" is added once for each pose that has left="fist", and shows
        // with that pose's hands.
        for (const std::string& pose : poses)
            if (PoseNamed(pose).attribute(slot.c_str()).value() == word)
                rig.parts.emplace_back(part).opacity = Choice("hands", pose);
        // If the rules have no such slot, the search gives an empty node without children and
        // nothing is added here.
        for (const xml_node shape : rules.find_child_by_attribute("slot", "name", slot.c_str()).children())
            AddShown(part, word, shape);
    }

    void AddShown(LayeredRig::Part part, const std::string& word, const xml_node& shape) {
        part.opacity = Choice(NameOf(shape.parent()), NameOf(shape));
        // Words stand at even places with the limits between them. "open 0.5 half 0.8 shut" shows
        // open up to 0.5, half from 0.5 to 0.8 and shut from there on, measured by the parameter
        // that the slot names in "by". Without "shows" the shape's own name is the single word.
        const auto stages = WordsOf(shape.attribute("shows").as_string(shape.attribute("name").value()));
        for (size_t i = 0; i < stages.size(); i += 2) {
            if (stages[i] != word)
                continue;
            // A single word has no limits, so its part depends on the opacity parameter alone.
            if (stages.size() > 1)
                part.shown = {{shape.parent().attribute("by").value(),
                               i > 0 ? std::stof(stages[i - 1]) : -unbounded,
                               i + 1 < stages.size() ? std::stof(stages[i + 1]) : unbounded}};
            rig.parts.push_back(part);
        }
    }

    const xml_node rules, puppet;
    // Must stay declared below rules: members are initialised in the order of their declaration,
    // and this one reads rules.
    const std::vector<std::string> poses = WordsOf(rules.attribute("poses").value());
    LayeredRig rig;
};

// Level curves that choose one of the shapes and put the others aside.
void Choose(LayeredMotion& motion, const std::string& slot, const std::vector<std::string>& shapes,
            const pugi::xml_attribute& chosen) {
    // A motion that does not mention the slot adds no curves for it, so those copied from the
    // motion it is like stay as they are.
    if (!chosen)
        return;
    if (std::ranges::find(shapes, chosen.value()) == shapes.end())
        throw std::runtime_error("actors/motions.xml: no " + slot + " are " + chosen.value());
    // One key at time 0 for every shape, 1 for the chosen one and 0 for the rest.
    for (const std::string& shape : shapes)
        motion.curves.push_back({Choice(slot, shape), {{0, shape == chosen.value() ? 1.0f : 0.0f}}});
}

LayeredMotion ReadMotion(const xml_node& element, const xml_node& rules, LayeredMotion motion) {
    motion.seconds = element.attribute("seconds").as_float(motion.seconds);
    // The length is taken over from the motion this one is like, but the fade is not: without the
    // attribute it falls back to that of a fresh LayeredMotion.
    motion.fadeIn = element.attribute("fade").as_float(LayeredMotion().fadeIn);
    const auto slots = ShapesOf(rules);
    for (const auto& [slot, shapes] : slots)
        Choose(motion, slot, shapes, element.attribute(slot == "hands" ? "pose" : slot.c_str()));
    // The attribute "pose" chooses twice, the drawings of the hands in the loop above and the
    // turns of the arms here, so that both change together.
    Choose(motion, "arms", slots.at("hands"), element.attribute("pose"));
    for (const xml_node curve : element.children("curve")) {
        const char* const parameter = curve.attribute("parameter").value();
        // Only the parameters written out in the rules can have curves of keys; shapes are chosen
        // by attributes.
        if (!rules.find_child_by_attribute("parameter", "name", parameter))
            throw std::runtime_error(std::string("actors/motions.xml: there is no parameter ") + parameter);
        motion.curves.push_back({parameter, PairsOf(curve.attribute("keys").value())});
    }
    return motion;
}

void AddText(Build& build, const std::string& name, const std::string& text) {
    // The text is complete when the job is planned, so its own fingerprint tells of every change
    // to the rules or to this code. The job keeps a copy, because it runs after the caller's text
    // is gone.
    build.Add(name, Fingerprint({text}), [text](const auto& file) { WriteFile(file, text); });
}

void PlanWhatAllShare(Build& build, const xml_node& rules) {
    pemmit::Scenario::Common::Layered2DModelDataJson files{
        .model = "model.rig", .textures = {"model_tex/texture_00"}, .pose = "pose.json"};
    const auto list = Parse(ReadFile(build.source / "actors/motions.xml"), "actors/motions.xml");
    // The empty name holds a default motion, which is what a motion without "like" starts from.
    std::map<std::string, LayeredMotion> motions{{"", {}}};
    for (const xml_node element : list.child("motions").children("motion")) {
        const auto like = motions.find(element.attribute("like").value());
        if (like == motions.end())
            throw std::runtime_error("actors/motions.xml: " + NameOf(element) + " is like none above it");
        const LayeredMotion& motion = motions[NameOf(element)] = ReadMotion(element, rules, like->second);
        const std::string file = "motion/" + NameOf(element) + ".json";
        AddText(build, "actors/all/" + file, engine::ToJson(motion));
        files.motions[NameOf(element)] = {{file}};
    }
    AddText(build, "actors/all/model.json", engine::ToJson(files));

    engine::LayeredPose pose;
    // Each slot becomes one group of the parameters that stand for its shapes.
    for (const auto& [slot, shapes] : ShapesOf(rules)) {
        auto& group = pose.groups.emplace_back();
        for (const std::string& shape : shapes)
            group.parameters.push_back(Choice(slot, shape));
    }
    AddText(build, "actors/all/pose.json", engine::ToJson(pose));
}

}  // namespace

void PlanActors(Build& build) {
    const std::string text = ReadFile(build.source / "actors/rig.xml");
    // Nodes only point into their document, and the jobs below run after this function has
    // returned. Each of them therefore shares ownership of it.
    const auto rules = std::make_shared<pugi::xml_document>(Parse(text, "actors/rig.xml"));
    PlanWhatAllShare(build, rules->child("rig"));

    // A change to the rules or to the named code makes every rig anew; AddFrom mixes in the
    // fingerprint of the figure itself.
    const uint64_t fingerprint =
        Fingerprint({text}) ^ FingerprintOfCode(build, {"content/Actors", "engine/layered/LayeredModel.h"});
    // Beginning knows only the files planned so far, so the figures' art has to be planned before
    // this.
    for (const std::filesystem::path figure : build.Beginning("art/chara/")) {
        if (figure.filename() != "actor.xml")
            continue;
        // "art/chara/012/actor.xml" gives "actors/chara012/model.rig".
        const std::string name = "actors/chara" + figure.parent_path().filename().string() + "/model.rig";
        build.AddFrom({figure}, name, fingerprint, [rules, built = build.output / figure](const auto& file) {
            const auto puppet = Parse(ReadFile(built), built);
            WriteFile(file, engine::ToJson(Rigger(rules->child("rig"), puppet.child("puppet")).Rig()));
        });
    }
}

}  // namespace content
