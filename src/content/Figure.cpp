/*
 * Composes SVG drawings of characters out of layered part files. The constructor loads the
 * characters, the views and the parts; Draw goes through the characters with each view's moods and
 * poses and hands every drawing to the caller. Compose has PartsFor choose the parts, sorts their
 * groups into layers, wraps these in the transforms of their joints and fills in the colors last.
 * A pose, mood, build or part that is asked for but not there throws.
 */
#include "content/Figure.h"

#include <sstream>
#include <stdexcept>

#include "content/Build.h"

namespace content {

namespace {

void Load(pugi::xml_document& document, const std::filesystem::path& file) {
    if (auto result = document.load_file(file.c_str()); !result)
        throw std::runtime_error(file.string() + ": " + result.description());
}

// Splits at any white space; an empty text gives no words.
std::vector<std::string> Words(const std::string& text) {
    std::istringstream in(text);
    return {std::istream_iterator<std::string>(in), {}};
}

// The search goes on behind the inserted text, so `by` may contain `what`. `what` must not be
// empty, as it would be found without end.
std::string Replaced(std::string text, const std::string& what, const std::string& by) {
    for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + by.size()))
        text.replace(at, what.size(), by);
    return text;
}

// An element as text. With `mirror` it is drawn a second time, turned over about that x.
std::string Markup(pugi::xml_node element) {
    const auto mirror = element.attribute("mirror");
    std::ostringstream text;
    element.print(text, "", pugi::format_raw);
    if (!mirror)
        return text.str();
    // The matrix maps x to 2 * mirror - x: with a mirror at 150, a point at 100 lands at 200.
    std::ostringstream both;
    both << text.str() << "<g transform=\"matrix(-1 0 0 1 " << 2 * mirror.as_double() << " 0)\">"
         << text.str() << "</g>";
    return both.str();
}

// A mirrored group is written whole, so its children turn over together and their own mirrors are
// not looked at. Of any other group only the children are written; its own attributes fall away.
std::string Pieces(const pugi::xml_node& group) {
    if (group.attribute("mirror"))
        return Markup(group);
    std::string text;
    for (const auto& child : group.children())
        text += Markup(child);
    return text;
}

pugi::xml_node Named(const pugi::xml_node& list, const char* kind, const std::string& name) {
    const pugi::xml_node found = list.find_child_by_attribute(kind, "name", name.c_str());
    if (!found)
        throw std::runtime_error(std::string("views.xml has no ") + kind + " \"" + name + "\"");
    return found;
}

// Small and tall people stand on the same ground.
std::string Grown(const pugi::xml_node& build, const pugi::xml_node& view) {
    // Scales about the point (300, ground), which stays put: with size 0.5 and ground 800 it is
    // translate(150 400) scale(0.5), which takes (300, 800) to itself. Size 1 gives an empty text,
    // for which Compose opens no group.
    const double size = build.attribute("size").as_double(1), ground = view.attribute("ground").as_double();
    std::ostringstream transform;
    transform << "translate(" << 300 * (1 - size) << ' ' << ground * (1 - size) << ") scale(" << size << ')';
    return size == 1 ? "" : transform.str();
}

}  // namespace

Figures::Figures(const std::filesystem::path& art, const Palette& palette) : palette(palette) {
    Load(characters, art / "characters.xml");
    Load(views, art / "figure/views.xml");
    for (auto file : FilesBelow(art / "figure", ".svg")) {
        // The key is the path without its ending, "hair/long" for "hair/long.svg", as the patterns
        // of parts write it.
        pugi::xml_document& part = parts[std::filesystem::path(file).replace_extension().generic_string()];
        Load(part, art / "figure" / file);
    }
}

// A view with two moods and three poses gives six drawings for each character; one that lists
// neither gives a single one, with "normal" and "none".
void Figures::Draw(const Use& use) const {
    const pugi::xml_node list = views.child("views");
    for (const auto& character : characters.child("characters").children("character")) {
        const std::string id = character.attribute("id").value();
        for (const auto& view : list.children("view")) {
            for (const std::string& mood : Words(view.attribute("moods").as_string("normal")))
                for (const std::string& pose : Words(view.attribute("poses").as_string("none"))) {
                    std::string name = view.attribute("name").value();
                    name = Replaced(Replaced(name, "{mood}", mood), "{pose}", pose);
                    const auto posed = Named(list, "pose", pose);
                    // A pose may bring its own mood, which then replaces the listed one in the
                    // drawing, while the name keeps the listed one.
                    const auto felt = Named(list, "mood", posed.attribute("mood").as_string(mood.c_str()));
                    use("chara/" + id + "/" + name, Compose(character, view, felt, posed), view);
                }
        }
    }
}

// A pattern "hair/{hair}" with hair="long tail" on the character gives "hair/long" and
// "hair/tail"; without that attribute it gives nothing. Only the first pair of braces in a pattern
// is filled.
std::vector<std::string> Figures::PartsFor(const pugi::xml_node& character,
                                           const std::string& patterns) const {
    std::vector<std::string> names;
    for (const std::string& pattern : Words(patterns)) {
        const size_t from = pattern.find('{'), to = pattern.find('}');
        if (from == std::string::npos) {
            names.push_back(pattern);
            continue;
        }
        const std::string field = pattern.substr(from + 1, to - from - 1);
        for (const std::string& word : Words(character.attribute(field.c_str()).value()))
            names.push_back(pattern.substr(0, from) + word + pattern.substr(to + 1));
    }
    // Checked here, where the character can be named; Compose relies on it when it looks the parts
    // up.
    for (const std::string& name : names)
        if (!parts.contains(name))
            throw std::runtime_error(std::string(character.attribute("id").value()) + " wears figure/" +
                                     name + ".svg, which is not there");
    return names;
}

std::string Figures::Compose(const pugi::xml_node& character, const pugi::xml_node& view,
                             const pugi::xml_node& mood, const pugi::xml_node& pose) const {
    // A copy, so that one character's colors don't reach the next. A value with '@' is looked up
    // in the common palette, not in the copy, so the order of the attributes doesn't matter.
    Palette colors = palette;
    for (const auto& attribute : character.attributes()) {
        const std::string_view value = attribute.value();
        if (value.starts_with('#'))
            colors.Set(attribute.name(), Color::Parse(value));
        else if (value.starts_with('@'))
            colors.Set(attribute.name(), palette.Get(std::string(value.substr(1))));
    }

    const auto build = Named(views.child("views"), "build", character.attribute("build").as_string("normal"));
    const auto worn = PartsFor(
        character, std::string(view.attribute("parts").value()) + " " + pose.attribute("parts").value());
    // Width and height; `at` throws when the view gives fewer than two words.
    const auto size = Words(view.attribute("size").value());
    std::ostringstream svg;
    svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << size.at(0) << "\" height=\"" << size.at(1)
        << "\" viewBox=\"" << view.attribute("box").value() << "\">";
    // SVG paints later elements over earlier ones, so the order of the layers decides what covers
    // what, and within a layer the order of the parts.
    for (const auto& layer : views.child("views").children("layer")) {
        const std::string name = layer.attribute("name").value();
        std::string pieces;
        for (const std::string& part : worn)
            for (const auto& piece : parts.at(part).child("svg").children("g")) {
                const auto when = piece.attribute("when");
                std::string_view felt = mood.attribute(name.c_str()).value();
                // The character's look replaces only "open"; a mood that sets the eyes otherwise
                // wins.
                if (felt == "open" && name == "eyes")
                    felt = character.attribute("look").as_string("open");
                // A piece without `when` is drawn in any mood; one with it only when the mood's
                // attribute named like the layer has that value.
                if (name == piece.attribute("layer").value() && (!when || felt == when.value()))
                    pieces += Pieces(piece);
            }
        if (pieces.empty())
            continue;
        // From the whole figure inwards to the joint; in each, the view's place and the pose.
        size_t open = 0;
        // Opens a group only for a transform that says something; `open` counts them, so that as
        // many are closed below.
        const auto move = [&](const std::string& transform) {
            if (transform.empty())
                return;
            svg << "<g transform=\"" << transform << "\">";
            ++open;
        };
        const std::vector<std::string> joints = Words(layer.attribute("joint").value());
        // A layer without joints stays where the view has it: neither the build's size nor the
        // pose moves it.
        if (!joints.empty()) {
            move(view.attribute("figure").value());
            move(Grown(build, view));
            move(pose.attribute("figure").value());
        }
        // Joints are written from the outside in: with "shoulder elbow", whatever turns the
        // shoulder carries the elbow along.
        for (const std::string& joint : joints) {
            move(view.attribute(joint.c_str()).value());
            move(pose.attribute(joint.c_str()).value());
        }
        svg << pieces;
        while (open--)
            svg << "</g>";
    }
    svg << "</svg>";
    return colors.Fill(svg.str());
}

}  // namespace content
