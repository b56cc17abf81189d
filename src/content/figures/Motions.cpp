/*
 * Writes the motions of a sheet as text for the game's animator. CurvesOf poses the figure once
 * for each key and collects a row of keys per value; ClipsOf wraps these curves in two clips, one
 * for each side. AnimatorOf then doubles the elements that speak of a side and puts the clips
 * behind them.
 */
#include "content/figures/Motions.h"

namespace content {
namespace {

std::string Curve(const std::string& value, const std::string& keys) {
    return "  <curve value=\"Puppet." + value + "\" keys=\"" + keys + "\"/>\n";
}

std::string CurvesOf(const Figure& figure, const pugi::xml_node& sheet, const pugi::xml_node& motion) {
    const double unit = sheet.attribute("unit").as_double(1);
    // The view's own pose, from which the shift of the hips is measured.
    const Skeleton rest = figure.SkeletonIn(figure.Pose());
    std::map<std::string, std::string> curves;
    for (const auto& key : motion.children("key")) {
        const Facts pose = figure.Pose(key.attribute("pose").value());
        const Skeleton posed = figure.SkeletonIn(pose);
        const std::string at = key.attribute("at").value() + std::string(" ");
        const std::string ease = std::string(" ") + key.attribute("ease").as_string("InOutSine") + "; ";
        // Joints go by their index here, so the order of the skeleton's joints is part of the
        // format. The turn is the posed one with its sign flipped, while PartSheet::DescribePose
        // writes the difference from rest.
        for (size_t joint = 0; joint < posed.joints.size(); ++joint)
            curves["turns." + std::to_string(joint)] +=
                at + Number(-posed.TurnOf(posed.joints[joint])) + ease;
        // Hips 8 higher than at rest, at a unit of 0.5, give a y of -4, which is written as 4
        // because the game's y runs upwards.
        const Point shift = (posed["hips"].at - rest["hips"].at) * unit;
        curves["shift"] += at + Number(shift.x) + ' ' + Number(-shift.y) + ease;
        curves["mood"] += at + pose.Get("mood", "normal") + "; ";
    }
    std::string text;
    for (const auto& [value, keys] : curves)
        text += Curve(value, keys);
    return text;
}

std::string ForSide(const pugi::xml_node& element, bool right) {
    Facts side;
    // These stand in for the names in braces within the element's markup.
    side.values = {{"side", right ? "R" : "L"},
                   {"other", right ? "L" : "R"},
                   {"facing", right ? "flip" : "!flip"},
                   {"away", right ? "!flip" : "flip"}};
    return side.Fill(Markup(element));
}

}  // namespace

std::map<std::string, std::string> ClipsOf(const Figure& figure, const pugi::xml_node& sheet) {
    std::map<std::string, std::string> clips;
    for (const auto& motion : sheet.children("motion")) {
        // Made once and shared by both sides; the clips differ only in their name and in
        // facesRight.
        std::string curves = CurvesOf(figure, sheet, motion);
        for (const auto& call : motion.children("call"))
            curves += Markup(call);
        for (const bool right : {false, true}) {
            const std::string name = motion.attribute("name").value() + std::string(right ? "_R" : "_L");
            clips[name] = "<clip name=\"" + name + "\" loop=\"" +
                          motion.attribute("loop").as_string("false") + "\">\n" +
                          Curve("facesRight", right ? "0 true" : "0 false") + curves + "</clip>\n";
        }
    }
    return clips;
}

std::string AnimatorOf(const pugi::xml_node& sheet, const std::map<std::string, std::string>& clips) {
    std::string text = "<animator>\n";
    for (const auto& element : sheet.child("animator").children()) {
        const std::string right = ForSide(element, true), left = ForSide(element, false);
        // An element that reads the same for both sides names none, and is written once. Otherwise
        // two copies would stand in the animator.
        text += right == left ? right : right + left;
    }
    for (const auto& [name, clip] : clips)
        text += clip;
    return text + "</animator>\n";
}

}  // namespace content
