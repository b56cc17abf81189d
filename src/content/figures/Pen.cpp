/*
 * Turns the XML elements of a drawing into SVG text, gathered in an Ink. Draw starts a recursion:
 * DrawElement drops what the marks rule out and repeats the rest for its sides and places, and
 * DrawOnce sends each kind to the method that paints it. The setting is handed down by copy, so an
 * element cannot affect its siblings. Outlines are placed in the space of the figure before they
 * are styled, so a joint's size does not change the line width of a shape. Text order is paint
 * order: what is appended later lies on top.
 */
#include "content/figures/Pen.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace content {
namespace {

// A line of width 4 lies over a contour of width 10: the contour reaches 5 out from the path, the
// line hides 2 of that, and 3 show around the figure.
constexpr double ContourWidth = 2.5;  // of the inner lines
constexpr char ShadowColor[] = "#7a2f78", RimColor[] = "#fff3d0";

Color Times(Color color, Color light) {
    return {color.red * light.red, color.green * light.green, color.blue * light.blue};
}

// Shadows lean towards violet, and towards rose on what is warm and pale, like skin.
Color InShadow(Color color) {
    // Both factors must be high. Red 0.9, green 0.7 and blue 0.6 give 1.8, clamped to 1, times
    // 0.7: mostly rose. A dark brown of 0.3, 0.2 and 0.1 gives 1 times 0.2 and stays near violet.
    // What has no more red than blue gets 0.
    const double warmth = std::clamp((color.red - color.blue) * 6, 0.0, 1.0) * color.green;
    return Times(color, Color{0.78, 0.74, 0.88}.Mix({0.95, 0.80, 0.82}, warmth));
}

// A colour times itself is darker and more saturated; half of that is taken back. The fixed dark
// violet comes last, so even the line of a black shape is not quite black.
Color LineOf(Color color) {
    return Times(Times(color, color).Mix(color, 0.5), {0.44, 0.32, 0.38}).Mix({0.16, 0.08, 0.18}, 0.22);
}

std::string Path(const std::string& d, const std::string& attributes) {
    return "<path d='" + d + "' " + attributes + "/>";
}

std::string Stroke(const std::string& color, double width) {
    return "stroke='" + color + "' stroke-width='" + Number(width) + "' ";
}

std::string Moved(double x, double y) {
    return "transform='translate(" + Number(x) + ' ' + Number(y) + ")' ";
}

// The group finds its clip path by the id, so the id must be new in the whole document.
std::string Clipped(const std::string& id, const std::string& shape, const std::string& inside) {
    return "<clipPath id='" + id + "'>" + shape + "</clipPath><g clip-path='url(#" + id + ")'>" + inside +
           "</g>";
}

// The first child of a group decides for its siblings too, through groups of any depth. An empty
// group ends at a null node, whose empty name is not in the set.
bool IsOurs(const pugi::xml_node& element) {
    static const std::set<std::string_view> kinds = {"shape", "lock", "patch", "line", "shadow", "use"};
    return element.name() == std::string_view("g") ? IsOurs(element.first_child())
                                                   : kinds.contains(element.name());
}

// "0 0, 40 10 0.5, 80 0 1 30": places, each with its size and angle if it has them.
std::vector<Matrix> ReadPlaces(const std::string& text) {
    std::vector<Matrix> places;
    std::istringstream list(text);
    for (std::string one; std::getline(list, one, ',');) {
        auto numbers = ReadNumbers(one);
        // The size has to be filled in before the resize, which pads with 0: "40 10" becomes 40,
        // 10, 1, 0. Without this step it would be drawn at size 0.
        if (numbers.size() == 2)
            numbers.push_back(1);
        numbers.resize(4);
        places.push_back(Matrix::Of({numbers[0], numbers[1]}, numbers[3], {numbers[2], numbers[2]}));
    }
    return places;
}

// Three strokes of light side by side, across a lock.
std::string Gloss(const Ribbon& lock, double at, double length) {
    std::string path;
    for (const auto& [across, reach] : {std::pair{-0.46, 0.7}, {-0.02, 1.0}, {0.4, 0.55}}) {
        // With `at` 0.3 and length 0.1 the middle stroke runs from 0.2 to 0.45, as it reaches
        // further after its middle than before it. Its two ends are corners and the points between
        // them are not, so it tapers at both ends.
        Points stroke = {lock.At(at - length * reach, across), lock.At(at, across + 0.24),
                         lock.At(at + length * reach * 1.5, across), lock.At(at, across - 0.24)};
        stroke[0].corner = stroke[2].corner = true;
        path += PathThrough(stroke, true);
    }
    return path;
}

// Fine lines that run along a lock side by side.
std::string Strands(const Ribbon& lock, int count, double width) {
    std::string path;
    for (int strand = 1; strand <= count; ++strand) {
        // Spreads the strands evenly between -0.9 and 0.9 without reaching either: three of them
        // lie at -0.45, 0 and 0.45.
        const double across = 1.8 * strand / (count + 1) - 0.9;
        const bool isLong = strand % 2 == 0;
        const double from = isLong ? 0.26 : 0.16, to = isLong ? 0.93 : 0.77;
        Points there, back;
        for (int step = 0; step <= 6; ++step) {
            const Point at = lock.At(from + (to - from) * step / 6, across);
            const bool isTip = step == 0 || step == 6;
            there.push_back(isTip ? Point{at.x, at.y, true} : at - Point{width, width * 0.3});
            if (!isTip)
                back.push_back(at + Point{width, width * 0.3});
        }
        // The way back is appended in reverse, so the outline goes down one side and returns on
        // the other. The tips are in `there` alone, which makes both ends of a strand sharp.
        there.insert(there.end(), back.rbegin(), back.rend());
        path += PathThrough(there, true);
    }
    return path;
}

}  // namespace

void Ink::Add(const Ink& over) {
    paint += over.paint;
    contour += over.contour;
    cover += over.cover;
    shadows += over.shadows;
    box.Add(over.box);
}

// The contour lies below and is not masked, the paint lies above and shows only where the cover
// is. The mask goes by alpha, so the colours of plain SVG in the cover do not matter. It spans
// 6000 units around the origin; paint beyond that is cut off.
std::string Ink::Svg(const std::string& mask) const {
    return "<g stroke-linejoin='round' stroke-linecap='round'><mask id='" + mask +
           "' maskUnits='userSpaceOnUse' x='-3000' y='-3000' width='6000' height='6000' "
           "style='mask-type:alpha'><g fill='#fff'>" +
           cover + "</g></mask><g fill='none'>" + contour + "</g><g mask='url(#" + mask + ")'>" + paint +
           "</g></g>";
}

Points Pen::Setting::Placed(Points points) const {
    for (Point& point : points) {
        // The mapped point is a new one, so the corner flag is carried over by hand; without it
        // sharp corners could be drawn as curves.
        const bool corner = point.corner;
        point = space->place(space->bend(local(point)));
        point.corner = corner;
    }
    return points;
}

// `away` asks the member `marks`, as the parameter of that name has already been moved from. This
// needs `marks` to be declared before `away` in the class.
Pen::Pen(const Wardrobe& wardrobe, Palette colors, std::set<std::string> marks, double lineWidth)
    : wardrobe(wardrobe),
      colors(std::move(colors)),
      marks(std::move(marks)),
      away(this->marks.contains("mirrored") ? -1 : 1),
      lineWidth(lineWidth) {}

Ink Pen::Draw(const pugi::xml_node& piece, const Space& space) {
    Ink ink;
    DrawElement(piece, {&space}, ink);
    return ink;
}

// One marked word of `if` is enough to draw the element, and one of `unless` is enough to leave it
// out, even when `if` is met. Without either attribute it is drawn.
bool Pen::IsWanted(const pugi::xml_node& element) const {
    const auto anyMarked = [&](const pugi::xml_attribute& list) {
        return std::ranges::any_of(Words(list.value()), [&](auto& word) { return marks.contains(word); });
    };
    const auto wanted = element.attribute("if");
    return (!wanted || anyMarked(wanted)) && !anyMarked(element.attribute("unless"));
}

void Pen::DrawElement(const pugi::xml_node& element, Setting setting, Ink& ink) {
    if (!IsWanted(element))
        return;
    setting.style.Add(element);
    const Matrix around = setting.local;
    const Matrix size = Matrix::Of({}, 0, ReadPair(element.attribute("size").value(), {1, 1}));
    for (const double side : {-1.0, 1.0}) {
        if (side < 0 && !element.attribute("both"))
            continue;
        for (const Matrix& place : ReadPlaces(element.attribute("at").as_string("0 0"))) {
            // Read from the right: the element is sized, put in its place, mirrored if this is the
            // second side, and then follows the groups around it. With `both`, a place at 40 10 is
            // drawn at -40 10 first and then at 40 10, so the unmirrored one lies on top where
            // they meet.
            setting.local = around * Matrix::Of({}, 0, {side, 1}) * place * size;
            Ink once;
            DrawOnce(element, setting, once);
            once.paint = AsOne(element, std::move(once.paint));
            ink.Add(once);
        }
    }
}

// What fades, blurs or blends does so as a whole, not piece by piece.
std::string Pen::AsOne(const pugi::xml_node& element, std::string paint) {
    const auto opacity = element.attribute("opacity"), blend = element.attribute("blend"),
               blur = element.attribute("blur");
    // Plain SVG is left alone here because its own markup still carries these attributes, and they
    // would take effect twice. Only the paint is wrapped; cover and contour keep their full
    // strength.
    if ((!opacity && !blend && !blur) || !IsOurs(element))
        return paint;
    std::string look, filter;
    if (opacity)
        look += std::string(" opacity='") + opacity.value() + "'";
    if (blend)
        look += std::string(" style='mix-blend-mode:") + blend.value() + "'";
    if (blur) {
        const std::string id = NewId();
        look += " filter='url(#" + id + ")'";
        filter = "<filter id='" + id +
                 "' x='-50%' y='-50%' width='200%' height='200%'><feGaussianBlur stdDeviation='" +
                 blur.value() + "'/></filter>";
    }
    return filter + "<g" + look + ">" + paint + "</g>";
}

void Pen::DrawChildren(const pugi::xml_node& element, const Setting& setting, Ink& ink) {
    for (const auto& child : element.children())
        DrawElement(child, setting, ink);
}

void Pen::DrawOnce(const pugi::xml_node& element, const Setting& setting, Ink& ink) {
    const std::string_view kind = element.name();
    if (kind == "use") {
        DrawChildren(wardrobe.Definition(element.attribute("name").value()), setting, ink);
    } else if (kind == "g" && (element.attribute("layer") || IsOurs(element.first_child()))) {
        DrawChildren(element, setting, ink);
    } else if (kind == "patch" || kind == "line") {
        DrawFlat(FormOf(element, setting), setting.style, ink);
    } else if (kind == "shadow") {
        // A shadow adds no cover of its own, so the mask shows it only where something else has
        // been drawn.
        const std::string tint = std::string("fill='") + ShadowColor + "' fill-opacity='.2'";
        ink.paint += Path(PathThrough(FormOf(element, setting).outline, true), tint);
    } else if (kind == "shape" || kind == "lock") {
        // Children start with an empty style, so they do not take over the fill or line of the
        // shape they lie in. Only their paint is used: it gets clipped to the shape, whose own
        // cover, contour and box then suffice.
        Ink inside;
        DrawChildren(element, {setting.space, setting.local}, inside);
        DrawShaded(FormOf(element, setting), setting.style, inside.paint, ink);
    } else {
        DrawPlainSvg(element, setting, ink);
    }
}

Pen::Form Pen::FormOf(const pugi::xml_node& element, const Setting& setting) const {
    if (const auto radius = element.attribute("r"))
        return {setting.Placed(Oval({}, ReadPair(radius.value())))};
    const std::string_view kind = element.name();
    // Asks the element itself for `w` and not the style, so a width set on a group does not turn
    // the shapes in it into ribbons.
    if (kind == "lock" || kind == "line" || element.attribute("w"))
        return RibbonOf(element, setting);
    const Points points = ReadPoints(element.attribute("p").value());
    if (points.size() < 2)
        throw std::runtime_error("a <" + std::string(kind) + "> needs points or a radius");
    Form form{setting.Placed(element.attribute("half") ? Completed(points) : points)};
    // The fill still closes the outline, but the line is left out between the last point and the
    // first.
    if (element.attribute("open"))
        form.line = form.outline;
    return form;
}

Pen::Form Pen::RibbonOf(const pugi::xml_node& element, const Setting& setting) const {
    const Facts& style = setting.style;
    auto widths = ReadNumbers(style.Get("w", "0 4 0"));
    // The ribbon is built from points that are already placed and bent, so its widths must be
    // scaled to the same space. At a scale of 0.5 the default "0 4 0" becomes 0, 2, 0.
    for (double& width : widths)
        width *= (setting.space->place * setting.local).Width();
    const Ribbon ribbon(setting.Placed(ReadPoints(element.attribute("p").value())), widths,
                        style.Has("round"));
    Form form{ribbon.Outline()};
    if (style.Has("open"))
        form.line = ribbon.OutlineFrom(style.Amount("open"));
    if (const auto shine = ReadNumbers(style.Get("shine")); shine.size() == 2)
        form.gloss = Gloss(ribbon, shine[0], shine[1]);
    if (style.Has("strands") && !marks.contains("small"))
        form.strands =
            Strands(ribbon, static_cast<int>(style.Amount("strands")), std::ranges::max(widths) * 0.022);
    return form;
}

std::string Pen::Fill(Color color, Color below, std::string& definitions) {
    // Equal colours need no gradient and leave the definitions as they are. Otherwise the gradient
    // is written to them at once, while the caller gets only the attribute that refers to it.
    if (color.Hex() == below.Hex())
        return "fill='" + color.Hex() + "' ";
    const std::string id = NewId();
    definitions += "<linearGradient id='" + id + "' x2='0' y2='1'><stop offset='.25' stop-color='" +
                   color.Hex() + "'/><stop offset='1' stop-color='" + below.Hex() + "'/></linearGradient>";
    return "fill='url(#" + id + ")' ";
}

std::string Pen::Glow(Color color, std::string& definitions) {
    const std::string id = NewId(), stop = "stop-color='" + color.Hex() + "'";
    definitions += "<radialGradient id='" + id + "'><stop " + stop + "/><stop offset='.5' " + stop +
                   " stop-opacity='.4'/><stop offset='1' " + stop + " stop-opacity='0'/></radialGradient>";
    return "fill='url(#" + id + ")' ";
}

void Pen::DrawFlat(const Form& form, const Facts& style, Ink& ink) {
    const std::string path = PathThrough(form.outline, true);
    const Color color = style.Has("on") ? LineOf(ColorOf(style.Get("on"))) : ColorOf(style.Get("fill"));
    const std::string fill =
        style.Has("soft") ? Glow(color, ink.paint)
                          : Fill(color, style.Has("fade") ? ColorOf(style.Get("fade")) : color, ink.paint);
    ink.paint += Path(path, fill + "fill-opacity='" + style.Get("alpha", "1") + "'");
    // The stroke makes the cover half a unit wider than the paint, so the mask does not thin out
    // the soft edge of the patch a second time.
    ink.cover += Path(path, Stroke("#fff", 1));
    for (const Point& point : form.outline)
        ink.box.Add(point, 6);
}

void Pen::DrawShaded(const Form& form, const Facts& style, const std::string& inside, Ink& ink) {
    const std::string path = PathThrough(form.outline, true);
    for (const Point& point : form.outline)
        ink.box.Add(point, 8 + lineWidth * ContourWidth);
    // Such a shape is only a window for its children: they are clipped to it, and it gets no
    // shadow, shading, line or contour.
    if (style.Get("fill") == "none") {
        ink.paint += Clipped(NewId(), Path(path, ""), inside);
        ink.cover += Path(path, "");
        return;
    }
    if (const double cast = style.Amount("cast"); cast > 0) {
        // Falls down and away from the light: a cast of 10 moves it 3.5 across and 10 down. It is
        // painted before the shape and so lies beneath it.
        const std::string shadow =
            Path(path, Moved(cast * 0.35 * away, cast) + "fill='" + ShadowColor + "' fill-opacity='.2'");
        ink.paint += shadow;
        ink.shadows += shadow;
    }

    const Color color = ColorOf(style.Get("fill")), below = ColorOf(style.Get("fade", style.Get("fill")));
    const std::string line = form.line.empty() ? path : PathThrough(form.line, false);
    const double shade = style.Amount("shade", 11), width = lineWidth * style.Amount("line", 1);
    const std::string dark = Fill(InShadow(color), InShadow(below), ink.paint);
    const std::string lit = Fill(color, below, ink.paint);
    // The whole shape is painted dark further down; this lit copy, moved towards the light and
    // clipped to the shape, leaves a dark edge on the far side. The default shade of 11 moves it
    // by 11 across and 6.05 up. Children come after it, so that it does not hide them.
    std::string within = shade > 0 ? Path(path, Moved(-shade * away, -shade * 0.55) + lit) + inside : inside;
    if (!form.strands.empty())
        within += Path(form.strands, "fill='" + LineOf(color).Hex() + "' fill-opacity='.5'");
    if (!form.gloss.empty())
        within += Path(form.gloss, "fill='" + color.Shade(1.35).Mix({1, 1, 1}, 0.4).Hex() + "'");
    // The rim is the line once more, moved inwards from the lit side. It is clipped with the rest,
    // and the dark line painted later covers part of it.
    if (shade > 0 && width > 0)
        within += Path(line, Moved(width * away, width * 0.7) + Stroke(RimColor, width * 1.2) +
                                 "fill='none' stroke-opacity='.33'");
    ink.paint += Path(path, shade > 0 ? dark : lit);
    if (!within.empty())
        ink.paint += Clipped(NewId(), Path(path, ""), within);
    // Half of the line lies outside the path, so the cover needs the same stroke or the mask would
    // cut that half off.
    ink.cover += Path(path, Stroke("#fff", width));
    if (width == 0)
        return;
    const Color lineColor = LineOf(ColorOf(style.Get("on", style.Get("fill"))));
    ink.paint += Path(line, "fill='none' " + Stroke(lineColor.Mix(color, 0.12).Hex(), width));
    ink.contour += Path(line, Stroke(lineColor.Shade(0.8).Hex(), width * ContourWidth));
}

// It moves with its joint but does not bend. What has a colour and a line gets a shadow side too.
void Pen::DrawPlainSvg(const pugi::xml_node& element, const Setting& setting, Ink& ink) {
    const std::string group = "<g transform='" + (setting.space->place * setting.local).Svg() + "'>";
    const std::string plain = colors.Fill(Markup(element));
    ink.cover += group + plain + "</g>";
    const std::string fill = colors.Fill(element.attribute("fill").value());
    // Only a childless element with a stroke and a fill of the form "#rrggbb" can be shaded; all
    // others are painted as they are.
    if (fill.size() != 7 || !element.attribute("stroke") || element.first_child()) {
        ink.paint += group + plain + "</g>";
        return;
    }
    pugi::xml_document scratch;
    pugi::xml_node bare = scratch.append_copy(element);
    // Works on a copy, as the element belongs to the wardrobe. Its fill has to go, because an
    // attribute of its own would win over the one of the group around it.
    bare.remove_attribute("fill");
    const std::string lined = colors.Fill(Markup(bare));
    bare.remove_attribute("stroke");
    const std::string shape = Markup(bare);
    // From below: the shape in its shadow colour, the lit copy moved by 11 and 8 and clipped to
    // the shape, then the stroke. The moves are made inside the group, so they turn and scale with
    // the joint.
    ink.paint +=
        group + "<g fill='" + InShadow(Color::Parse(fill)).Hex() + "'>" + shape + "</g>" +
        Clipped(NewId(), shape, "<g " + Moved(-11 * away, -8) + "fill='" + fill + "'>" + shape + "</g>") +
        "<g fill='none'>" + lined + "</g></g>";
}

Color Pen::ColorOf(const std::string& text) const {
    return Color::Parse(colors.Fill(text));
}

// Counts on through all calls of Draw, so pieces by one pen can share a document. Two pens give
// out the same ids.
std::string Pen::NewId() {
    return 'i' + std::to_string(++ids);
}

}  // namespace content
