/*
 * Dresses a person for one view and draws the result as SVG. The constructor settles the view's
 * attributes, the build and the list of worn drawings; the other methods only read them. Picture
 * poses a skeleton, sorts the layers from back to front, has DrawLayer fill each from the worn
 * drawings and sets the camera around the figure. SpaceOf decides where a layer lies and how it
 * bends.
 */
#include "content/figures/Figure.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "content/Build.h"

namespace content {
namespace {

bool Lists(const std::string& words, const std::string& word) {
    // The spaces around both make whole words match: "hand" is not found in "hand_l". An empty
    // word is found in an empty list.
    return (' ' + words + ' ').find(' ' + word + ' ') != std::string::npos;
}

// The middle of something round moves aside as it turns; its edges stay.
Point Turned(Point point, double radius, double by) {
    const double across = point.x / radius;
    // With a radius of 100 and a shift of 20, x = 0 goes to 20, 50 to 65, and 100 stays. The
    // radius must not be zero.
    return {point.x + by * std::max(0.0, 1 - across * across), point.y};
}

// What hangs lower than `from` is carried aside and lifted, the more the longer it is, and waves a little.
Point Blown(Point point, double from, double wind) {
    const double hanging = std::max(0.0, point.y - from);
    // The angle nears 0.6 times the wind and has about 63 percent of that at 260 below `from`.
    const double angle = wind * (1 - std::exp(-hanging / 260)) * 0.6;
    // The wave runs across the blown direction and grows with the length, so the place of hanging
    // stays fixed.
    const double wave = std::sin(hanging / 105 + point.x / 120) * hanging * wind * 0.075;
    return {point.x + hanging * std::sin(angle) + wave * std::cos(angle),
            point.y - hanging * (1 - std::cos(angle)) - wave * std::sin(angle)};
}

}  // namespace

Box WholePicture(const std::string& size, const std::string& beyond) {
    const Point place = ReadPair(size);
    auto sides = ReadNumbers(beyond);
    // Sides left out count as zero: a size of "600 400" with "10 20 30" gives a box from -10, -20
    // to 630, 400.
    sides.resize(4);
    return {-sides[0], -sides[1], place.x + sides[2], place.y + sides[3]};
}

Figure::Figure(const Wardrobe& wardrobe, Facts someone, const pugi::xml_node& element)
    : wardrobe(wardrobe), person(std::move(someone)) {
    if (const auto like = element.attribute("like"))
        view.Add(wardrobe.Named("outline", like.value()));
    view.Add(element);
    // Has to come before the build and the parts are looked up, since their names may depend on
    // the person too.
    for (auto& [name, value] : view.values)
        value = person.Fill(value);
    build.Add(wardrobe.Named("build", view.Get("build")));
    worn = Words(view.Get("parts"));
}

uint64_t Figure::Fingerprint() const {
    // The qualifier is needed, because this method hides the function of the same name.
    return content::Fingerprint({person.Text(), view.Text(), build.Text(), Pose().Text(),
                                 std::to_string(wardrobe.FingerprintOf(worn))});
}

Pen Figure::NewPen() const {
    // A copy, so the person's colours stay out of the wardrobe's palette.
    Palette colors = wardrobe.palette;
    // Colours that are named after others come second.
    for (const char sign : {'#', '@'})
        for (const auto& [name, value] : person.values)
            if (value.starts_with(sign))
                colors.Set(name, Color::Parse(colors.Fill(value)));
    // Whatever the attribute says counts as yes, unless it is empty; Camera reads it in the same
    // way.
    const std::string mirrored = view.Get("mirrored").empty() ? "" : " mirrored";
    const auto marks = Words(view.Get("marks") + ' ' + view.Get("build") + mirrored);
    return {wardrobe, colors, {marks.begin(), marks.end()}, view.Amount("line", 3)};
}

Facts Figure::Pose(const std::string& names) const {
    return wardrobe.Pose(view.Get("pose") + ' ' + person.Fill(names));
}

Matrix Figure::Camera(const Skeleton& skeleton) const {
    const auto box = ReadNumbers(view.Get("box"));
    if (box.size() != 3)
        throw std::runtime_error("the box of a view is its left, its top and its width");
    const double width = ReadPair(view.Get("size")).x, zoom = width / box[2];
    // The joint goes to the origin first, so the tilt turns around it and the box is measured from
    // it. A box of "-50 -100 200" in a picture 400 wide zooms by 2 and puts the joint at (100,
    // 200). The height of the box follows from the picture's.
    const Matrix camera = Matrix::Of(Point{box[0], box[1]} * -zoom, view.Amount("tilt"), {zoom, zoom}) *
                          Matrix::Of(skeleton[view.Get("on", "ground")].at * -1);
    // Mirrored last, in the space of the picture: what was at x is now at width - x.
    return view.Get("mirrored").empty() ? camera : Matrix::Of({width, 0}, 0, {-1, 1}) * camera;
}

std::vector<pugi::xml_node> Figure::LayersFromBack(const Facts& pose) const {
    auto layers = wardrobe.All("layer");
    const auto body = std::ranges::find_if(layers, [](auto& layer) { return layer.attribute("hides"); });
    // Layers named in the pose's "behind" move to just before the first one that hides, and both
    // groups keep their order. With a, body, b, c and c behind, this gives a, c, body, b. Without
    // a hiding layer nothing moves.
    std::stable_partition(body, layers.end(), [&](const pugi::xml_node& layer) {
        return Lists(pose.Get("behind"), layer.attribute("name").value());
    });
    return layers;
}

Pen::Space Figure::SpaceOf(const pugi::xml_node& layer, const Skeleton& skeleton, const Facts& pose) const {
    const std::string joint = layer.attribute("joint").value();
    if (joint.empty())
        return {Matrix::Of(ReadPair(view.Get("cut")) * -1)};
    const double round = layer.attribute("round").as_double(), turn = build.Amount("turn");
    // The height where the hanging begins and the share of the wind that is felt. Both should be
    // given, since a single number would stand for both; without any the wind is zero.
    const Point hangs = ReadPair(layer.attribute("hangs").value());
    const double wind = pose.Amount("wind") * hangs.y;
    const double shortened = layer.attribute("hair") ? build.Amount("hair_length", 1) : 1;
    // Captures copies, because the function is kept in the space after this method has returned.
    // Hair is shortened before it is blown, so that the wind meets its final length: at a
    // hair_length of 0.5, a y of 220 becomes 170.
    const auto bend = [=](Point point) {
        constexpr double Chin = 120;
        if (point.y > Chin)
            point.y = Chin + (point.y - Chin) * shortened;
        if (round > 0)
            point = Turned(point, round, turn);
        return Blown(point, hangs.x, wind);
    };
    return {skeleton[joint].Space(), bend};
}

Ink Figure::DrawLayer(Pen& pen, const pugi::xml_node& layer, const Skeleton& skeleton,
                      const Facts& pose) const {
    const Pen::Space space = SpaceOf(layer, skeleton, pose);
    const std::string name = layer.attribute("name").value();
    const std::string shown = layer.attribute("shows").as_string(name.c_str());
    const std::string word = pose.Get(layer.attribute("slot").value());
    Ink ink;
    // The order of the worn drawings decides what is painted over what within a layer.
    for (const std::string& drawing : worn)
        for (const auto& piece : wardrobe.Drawing(drawing).children("g")) {
            const std::string_view own = piece.attribute("layer").value();
            const auto when = piece.attribute("when");
            if ((own == name || own == shown) && (!when || Lists(when.value(), word)))
                ink.Add(pen.Draw(piece, space));
        }
    // Widens the box without painting. PartSheet cuts its cells by that box, so this keeps room
    // free there.
    for (const Point& corner : ReadPoints(layer.attribute("reach").value()))
        ink.box.Add(space.place(corner));
    return ink;
}

std::string Figure::Picture() const {
    const Facts pose = Pose();
    const Skeleton skeleton = SkeletonIn(pose);
    const Matrix camera = Camera(skeleton);
    Pen pen = NewPen();
    std::string behind, before;
    Ink figure;
    for (const auto& layer : LayersFromBack(pose)) {
        const Ink ink = DrawLayer(pen, layer, skeleton, pose);
        // These layers are kept out of the camera and the filter, and only their paint is used.
        const std::string_view lies = layer.attribute("lies").value();
        if (lies == "behind")
            behind += ink.paint;
        else if (lies == "before")
            before += ink.paint;
        else
            figure.Add(ink);
    }
    const Box whole = WholePicture(view.Get("size"), view.Get("beyond"));
    const std::string width = Number(whole.Width()), height = Number(whole.Height());
    const std::string light = view.Get("filter");
    // The viewBox may begin at negative numbers, so that (0, 0) remains the corner of the place in
    // the layout.
    return "<svg xmlns='http://www.w3.org/2000/svg' width='" + width + "' height='" + height + "' viewBox='" +
           Number(whole.left) + ' ' + Number(whole.top) + ' ' + width + ' ' + height +
           "' stroke-linejoin='round'>" + behind +
           (light.empty() ? "<g>" : "<g filter='url(#" + light + ")'>") + "<g transform='" + camera.Svg() +
           "'>" + figure.Svg("figure") + "</g></g>" + before + "</svg>";
}

}  // namespace content
