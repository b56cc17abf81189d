/*
 * Lays the parts of a figure out on one picture and describes how to put them together again. The
 * constructor draws each part in the pose at rest and packs the results into cells, shrinking them
 * until they fit. Picture paints the cells, and Description gives the matching XML: joints, parts,
 * poses and moods. Both depend on the cells and the zoom that the packing has left behind.
 */
#include "content/figures/PartSheet.h"

#include <algorithm>
#include <sstream>

namespace content {
namespace {

std::string Numbers(std::initializer_list<double> values, int decimals = 2) {
    std::string text;
    for (const double value : values)
        text += (text.empty() ? "" : " ") + Number(value, decimals);
    return text;
}

void Set(pugi::xml_node element, const char* name, const std::string& value) {
    // An empty value leaves the attribute out, so a joint without a parent or a part without a
    // word simply lacks it.
    if (!value.empty())
        element.append_attribute(name) = value.c_str();
}

}  // namespace

// The zoom is worked out from the unit, and members are initialised in the order of their
// declaration, so the unit has to be declared before it.
PartSheet::PartSheet(const Figure& figure, const pugi::xml_node& sheet)
    : figure(figure),
      sheet(sheet),
      skeleton(figure.SkeletonIn(figure.Pose())),
      size(ReadPair(sheet.attribute("size").value())),
      unit(sheet.attribute("unit").as_double(1)),
      zoom(unit * sheet.attribute("fineness").as_double(1.25)) {
    Pen pen = figure.NewPen();
    for (const auto& element : sheet.children("part")) {
        // A part without a slot is drawn once, as it is; one with a slot is drawn for each of its
        // words.
        if (!element.attribute("slot"))
            AddPart(pen, element, "");
        for (const std::string& word : Words(element.attribute("words").value()))
            AddPart(pen, element, word);
    }
    // The drawings are in the figure's own units and need not be made again; each round only
    // places them anew, 3 percent smaller.
    while (!Pack())
        zoom *= 0.97;
}

void PartSheet::AddPart(Pen& pen, const pugi::xml_node& element, const std::string& word) {
    const std::string slot = element.attribute("slot").value();
    // A mood is more than a word in a slot: it also brings a pose of its own, named with a colon
    // before the word.
    Facts pose = figure.Pose(slot == "mood" ? ':' + word : "");
    // Set after the pose has been put together, so the word wins over what the pose says.
    pose.values[element.attribute("sets").as_string(slot.c_str())] = word;
    const auto draw = [&](const std::string& layer) {
        return figure.DrawLayer(pen, figure.wardrobe.Named("layer", layer), skeleton, pose);
    };
    Ink ink;
    for (const std::string& layer :
         Words(element.attribute("layers").as_string(element.attribute("name").value())))
        ink.Add(draw(layer));
    // Layers underneath lend only their shadows, and do not widen the box.
    for (const std::string& layer : Words(element.attribute("below").value()))
        ink.paint += draw(layer).shadows;
    // A word for which nothing is drawn gets no cell and no description.
    if (!ink.box.IsEmpty())
        parts.push_back({element, word, ink});
}

// Row by row, the tallest first. False when the picture is too small.
bool PartSheet::Pack() {
    constexpr double Gap = 4;
    std::vector<Part*> tallest;
    for (Part& part : parts)
        tallest.push_back(&part);
    // Pointers are sorted, so the parts keep their own order for the description; the list must
    // not grow meanwhile.
    std::ranges::stable_sort(tallest, std::greater(), [](Part* part) { return part->ink.box.Height(); });
    Point next{Gap, Gap};
    double bottom = 0;
    for (Part* part : tallest) {
        // The gap to the right and below belongs to the extent; the gap at the left and the top
        // comes from the starting point.
        const Point extent = Point{part->ink.box.Width(), part->ink.box.Height()} * zoom + Point{Gap, Gap};
        // On a sheet 100 wide, parts of 40 start at 4 and 48. The third would reach from 92 to
        // 136, so it opens a new row below everything placed so far.
        if (next.x + extent.x > size.x)
            next = {Gap, bottom};
        part->cell = next;
        next.x += extent.x;
        bottom = std::max(bottom, next.y + extent.y);
        // Also catches a part that is wider than the sheet even at the start of a row. The cells
        // set until then are overwritten by the next attempt.
        if (next.x > size.x || bottom > size.y)
            return false;
    }
    return true;
}

// All parts share one mask, since each costs as much as the whole picture, and are cut at their cells, so
// that none shows on its neighbours.
std::string PartSheet::Picture() const {
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' width='" + Number(size.x) + "' height='" +
                      Number(size.y) + "'>";
    Ink all;
    int cells = 0;
    for (const Part& part : parts) {
        const Box& box = part.ink.box;
        const std::string cell = "cell" + std::to_string(++cells);
        svg += "<clipPath id='" + cell + "'><rect x='" + Number(box.left) + "' y='" + Number(box.top) +
               "' width='" + Number(box.Width()) + "' height='" + Number(box.Height()) + "'/></clipPath>";
        // Brings the box's upper left corner to the cell: with a left of 30, a zoom of 2 and a
        // cell at 4, x becomes 60 + 4 - 60 = 4.
        const Matrix place = Matrix::Of(part.cell - Point{box.left, box.top} * zoom, 0, {zoom, zoom});
        // SVG reads a clip path in the space of the element that uses it, its transform included,
        // so the rectangle above is given in the figure's units. Paint, contour and cover are cut
        // and placed alike, to stay on top of each other.
        const auto placed = [&](const std::string& ink) {
            return "<g clip-path='url(#" + cell + ")' transform='" + place.Svg() + "'>" + ink + "</g>";
        };
        all.Add({placed(part.ink.paint), placed(part.ink.contour), placed(part.ink.cover)});
    }
    return svg + all.Svg("parts") + "</svg>";
}

std::string PartSheet::Description(const std::string& picture) const {
    constexpr double Crown = 165;  // above the middle of the head
    pugi::xml_document document;
    pugi::xml_node puppet = document.append_child("puppet");
    Set(puppet, "picture", picture);
    // Measured upwards from y = 0: a head of size 1 at -1035 gives 165 + 1035 = 1200, which is 600
    // at a unit of 0.5.
    Set(puppet, "height", Number((Crown * skeleton["head"].size.y - skeleton["head"].at.y) * unit, 0));
    Set(puppet, "animation", figure.person.Fill(sheet.attribute("animation").value()));
    DescribeJoints(puppet);
    for (const Part& part : parts)
        DescribePart(puppet, part);
    for (const std::string& pose : Words(sheet.attribute("poses").value()))
        DescribePose(puppet, pose);
    for (const auto& mood : figure.wardrobe.All("mood"))
        puppet.append_copy(mood).attribute("frown").set_name("brows");
    std::ostringstream text;
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration);
    return text.str();
}

void PartSheet::DescribeJoints(pugi::xml_node puppet) const {
    for (const auto& joint : skeleton.joints) {
        // From the parent to the joint at rest, or from the origin without a parent. A parent at
        // (10, -100) and a joint at (30, -60) give "10 -20" at a unit of 0.5, as y is written
        // upwards.
        const Point at = (joint.at - (joint.parent.empty() ? Point() : skeleton[joint.parent].at)) * unit;
        pugi::xml_node element = puppet.append_child("joint");
        Set(element, "name", joint.name);
        Set(element, "parent", joint.parent);
        Set(element, "at", Numbers({at.x, -at.y}));
    }
}

void PartSheet::DescribePart(pugi::xml_node puppet, const Part& part) const {
    const std::string name = part.element.attribute("name").value();
    const std::string joint = part.element.attribute("joint").as_string(name.c_str());
    const Box& box = part.ink.box;
    // The lower left corner as seen from the joint, because y runs upwards in the description.
    const Point corner = (Point{box.left, box.bottom} - skeleton[joint].at) * unit;
    pugi::xml_node element = puppet.append_child("part");
    Set(element, "name", name);
    Set(element, "joint", joint);
    Set(element, "slot", part.element.attribute("slot").value());
    Set(element, "when", part.word);
    // Shares of the whole picture, counted from its upper left corner. Only these depend on the
    // zoom; the place below does not, so tighter packing costs sharpness but not size.
    Set(element, "cell",
        Numbers({part.cell.x / size.x, part.cell.y / size.y, box.Width() * zoom / size.x,
                 box.Height() * zoom / size.y},
                5));
    Set(element, "place", Numbers({corner.x, -corner.y, box.Width() * unit, box.Height() * unit}));
}

void PartSheet::DescribePose(pugi::xml_node puppet, const std::string& name) const {
    const Facts pose = figure.Pose(name);
    const Skeleton posed = figure.SkeletonIn(pose);
    pugi::xml_node element = puppet.append_child("pose");
    Set(element, "name", name);
    Set(element, "hand_l", pose.Get("fingers_l"));
    Set(element, "hand_r", pose.Get("fingers_r"));
    Set(element, "behind", pose.Get("behind"));
    for (const auto& joint : posed.joints) {
        // Rest minus posed, which flips the sign for a y that runs upwards. Joints that turn as
        // they do at rest are left out.
        const double by = skeleton.TurnOf(skeleton[joint.name]) - posed.TurnOf(joint);
        if (by == 0)
            continue;
        pugi::xml_node turn = element.append_child("turn");
        Set(turn, "joint", joint.name);
        Set(turn, "by", Number(by));
    }
}

}  // namespace content
