/*
 * Reads points from short texts, lays smooth curves through them and writes these as SVG paths.
 * Segment makes the cubic curve between two neighbouring points; PathThrough strings such curves
 * together, and Ribbon samples them for its spine. A Ribbon is measured once, when it is made, and
 * is then asked by share of its length: the outlines take both edges from At and the round ends
 * from Cap. Matrix, Box and Number serve the drawings built on top of this.
 */
#include "content/figures/Curve.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace content {
namespace {

using Bezier = std::array<Point, 4>;

// From point `index` to the next.
Bezier Segment(std::span<const Point> points, int index, bool closed) {
    const int count = std::ssize(points);
    // Places wrap around, so a closed line finds its first point after the last one. Adding the
    // count once allows for a place of -1, but no lower.
    const auto at = [&](int place) { return points[(place + count) % count]; };
    // The ends of an open line count as sharp, which also keeps heading from reaching around to
    // the other end.
    const auto isSharp = [&](int place) {
        return at(place).corner || (!closed && (place == 0 || place == count - 1));
    };
    // Both steps are brought to length one before they are added, so a far neighbour does not
    // outweigh a near one.
    const auto heading = [&](int place) {
        return ((at(place) - at(place - 1)).Direction() + (at(place + 1) - at(place)).Direction())
            .Direction();
    };
    const Point from = at(index), to = at(index + 1);
    const double reach = (to - from).Length() * 0.345;
    Point first = isSharp(index) ? from : from + heading(index) * reach;
    Point second = isSharp(index + 1) ? to : to - heading(index + 1) * reach;
    // A sharp end has no heading, so its handle goes halfway to the handle at the other end, which
    // must be set by then. With both ends sharp, from 0 to 8, the handles come to 4 and 6, and the
    // curve is a straight line.
    if (isSharp(index))
        first = (from + second) * 0.5;
    if (isSharp(index + 1))
        second = (to + first) * 0.5;
    return {from, first, second, to};
}

Point Along(const Bezier& curve, double t) {
    const double u = 1 - t;
    return curve[0] * (u * u * u) + curve[1] * (3 * u * u * t) + curve[2] * (3 * u * t * t) +
           curve[3] * (t * t * t);
}

std::string Text(Point point) {
    return Number(point.x) + ' ' + Number(point.y) + ' ';
}

}  // namespace

double Point::Length() const {
    return std::hypot(x, y);
}

Point Point::Direction() const {
    // The lower limit spares a division by zero: a point without length stays zero.
    return *this * (1 / std::max(Length(), 1e-9));
}

Matrix Matrix::Of(Point at, double degrees, Point size) {
    // Since y runs downwards, a positive angle turns clockwise. Of({10, 0}, 90, {2, 1}) takes (1,
    // 0) to (2, 0), then to (0, 2) and at last to (10, 2).
    const double angle = degrees * std::numbers::pi / 180, cos = std::cos(angle), sin = std::sin(angle);
    return {cos * size.x, sin * size.x, -sin * size.y, cos * size.y, at.x, at.y};
}

Matrix Matrix::operator*(const Matrix& inner) const {
    // The inner matrix works first, so its shift is itself scaled, turned and moved by this one.
    const Point at = (*this)({inner.x, inner.y});
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            at.x,
            at.y};
}

Point Matrix::operator()(Point point) const {
    // The corner mark is carried over here, while the sums and products of points drop it.
    return {a * point.x + c * point.y + x, b * point.x + d * point.y + y, point.corner};
}

double Matrix::Width() const {
    return std::hypot(a, b);
}

std::string Matrix::Svg() const {
    std::string text = "matrix(";
    for (const double value : {a, b, c, d, x, y})
        text += Number(value, 4) + ' ';
    // Takes the place of the space after the last number.
    text.back() = ')';
    return text;
}

void Box::Add(Point point, double margin) {
    Add(Box{point.x - margin, point.y - margin, point.x + margin, point.y + margin});
}

void Box::Add(const Box& other) {
    // A fresh box is inside out, its left at 1e9 and its right at -1e9, so adding an empty box
    // changes nothing.
    left = std::min(left, other.left);
    top = std::min(top, other.top);
    right = std::max(right, other.right);
    bottom = std::max(bottom, other.bottom);
}

std::string Number(double value, int decimals) {
    const double fineness = std::pow(10, decimals);
    const double rounded = std::round(value * fineness) / fineness + 0.0;  // the sum has no minus zero
    char text[64];
    // Without a precision the shortest digits are written: 2.50 becomes "2.5" and 3.0 becomes "3".
    return {text, std::to_chars(text, text + sizeof text, rounded, std::chars_format::fixed).ptr};
}

std::vector<double> ReadNumbers(std::string_view text) {
    std::vector<double> numbers;
    const char* end = text.data() + text.size();
    for (const char* at = text.data(); at != end;) {
        // The corner mark is passed over like a space; ReadPoints looks for it separately. A tab
        // or a comma ends in the exception below.
        if (*at == ' ' || *at == '\n' || *at == '!') {
            ++at;
            continue;
        }
        const auto read = std::from_chars(at, end, numbers.emplace_back());
        if (read.ec != std::errc())
            throw std::runtime_error("not numbers: \"" + std::string(text) + "\"");
        at = read.ptr;
    }
    return numbers;
}

Points ReadPoints(std::string_view text) {
    Points points;
    while (!text.empty()) {
        const std::string_view one = text.substr(0, text.find(','));
        const auto numbers = ReadNumbers(one);
        if (numbers.size() != 2)
            throw std::runtime_error("not a point: \"" + std::string(one) + "\"");
        points.push_back({numbers[0], numbers[1], one.find('!') != one.npos});
        // Takes the comma along, if there is one. A comma at the very end is therefore allowed,
        // but an empty piece between two commas is not a point.
        text.remove_prefix(std::min(one.size() + 1, text.size()));
    }
    return points;
}

Point ReadPair(std::string_view text, Point otherwise) {
    const auto numbers = ReadNumbers(text);
    return numbers.empty() ? otherwise : Point{numbers.front(), numbers.back()};
}

std::string PathThrough(std::span<const Point> points, bool closed) {
    std::string path = 'M' + Text(points.front());
    // Four points make four curves when closed, the last leading back to the first, and three when
    // open. There must be at least one point.
    for (int index = 0; index < std::ssize(points) - !closed; ++index) {
        const Bezier curve = Segment(points, index, closed);
        path += 'C' + Text(curve[1]) + Text(curve[2]) + Text(curve[3]);
    }
    return closed ? path + 'z' : path;
}

Points Oval(Point middle, Point radius) {
    Points points;
    // Twelve points, 30 degrees apart. The first is not repeated at the end, so the path through
    // them has to be closed.
    for (int step = 0; step < 12; ++step) {
        const double angle = step * std::numbers::pi / 6;
        points.push_back(middle + Point{radius.x * std::cos(angle), radius.y * std::sin(angle)});
    }
    return points;
}

Points Completed(Points half) {
    // Going backwards continues the outline around the other side. Points on the axis are not
    // doubled: (0, -5), (4, 0), (0, 5) gains only (-4, 0). The point is copied before push_back,
    // which may move the whole list.
    for (int index = std::ssize(half) - 1; index >= 0; --index)
        if (const Point point = half[index]; point.x != 0)
            half.push_back({-point.x, point.y, point.corner});
    return half;
}

Ribbon::Ribbon(const Points& through, std::vector<double> widths, bool roundEnds)
    : widths(std::move(widths)), roundEnds(roundEnds) {
    // The parameter of the same name has already been moved from, so the member is asked.
    if (through.size() < 2 || this->widths.empty())
        throw std::runtime_error("a lock or line needs two points and a width");
    constexpr int Fineness = 10;
    // Four steps for each gap between points or between widths, whichever are more: 3 points with
    // 5 widths give 16.
    steps = 4 * std::max(through.size() - 1, this->widths.size() - 1);
    spine = {through.front()};
    lengths = {0};
    for (int index = 0; index + 1 < std::ssize(through); ++index) {
        const Bezier curve = Segment(through, index, false);
        for (int step = 1; step <= Fineness; ++step) {
            const Point next = Along(curve, static_cast<double>(step) / Fineness);
            // Grows in step with the spine, so that both share their indexes; At relies on this.
            lengths.push_back(lengths.back() + (next - spine.back()).Length());
            spine.push_back(next);
        }
    }
}

double Ribbon::WidthAt(double share) const {
    const int last = std::ssize(widths) - 1;
    if (last == 0)
        return widths[0];
    // The widths are spread evenly over the length. The limit puts a share of 1 at the end of the
    // last gap instead of beyond it.
    const int index = std::min(static_cast<int>(share * last), last - 1);
    const double from = widths[index], to = widths[index + 1];
    // Beyond either end the widths are imagined to go on in a straight line. Widths 10 and 4 thus
    // give 10, 8, 6, 4 for the curve, an even taper with 7 in the middle.
    const double before = index > 0 ? widths[index - 1] : 2 * from - to;
    const double after = index + 1 < last ? widths[index + 2] : 2 * to - from;
    const Bezier swell = {Point{from}, {from + (to - before) / 6}, {to - (after - from) / 6}, {to}};
    // The curve may swing below its values, but a width may not be negative.
    return std::max(0.0, Along(swell, share * last - index).x);
}

Point Ribbon::At(double share, double across) const {
    share = std::clamp(share, 0.0, 1.0);
    const double length = share * lengths.back();
    const int last = std::ssize(spine) - 1;
    // At least 1, so that there is a point before it even at the root.
    const int next = std::clamp<int>(std::ranges::lower_bound(lengths, length) - lengths.begin(), 1, last);
    const double part = (length - lengths[next - 1]) / std::max(lengths[next] - lengths[next - 1], 1e-9);
    // Measured across both neighbours and blended below, so the edges do not jump where two pieces
    // of the spine meet.
    const auto heading = [&](int index) {
        return (spine[std::min(index + 1, last)] - spine[std::max(index - 1, 0)]).Direction();
    };
    const Point way = (heading(next - 1) * (1 - part) + heading(next) * part).Direction();
    const Point middle = spine[next - 1] * (1 - part) + spine[next] * part;
    // On a spine running to the right, 1 is the upper edge: with a width of 6 it lies 3 above the
    // middle.
    return middle + Point{way.y, -way.x} * (across * WidthAt(share) / 2);
}

// What lies between the two edges at the root (0) or the tip (1).
Points Ribbon::Cap(double share) const {
    if (!roundEnds || WidthAt(share) == 0)
        return {};
    // Starts from the edge where the outline arrives, -1 at the root and 1 at the tip, and turns
    // clockwise around the end towards the other edge.
    const Point middle = At(share, 0), edge = At(share, share == 0 ? -1 : 1) - middle;
    return {Matrix::Of(middle, 45)(edge), Matrix::Of(middle, 90)(edge), Matrix::Of(middle, 135)(edge)};
}

Points Ribbon::OutlineFrom(double share) const {
    Points points;
    const auto addEdge = [&](int step, double side) {
        points.push_back(At(share + (1 - share) * step / steps, side));
        const bool isEnd = step == 0 || step == steps;
        // A pointed end stays a corner even with round ends, since Cap adds nothing there.
        points.back().corner = isEnd && (!roundEnds || WidthAt(step == 0 ? 0 : 1) == 0);
    };
    for (int step = 0; step <= steps; ++step)
        addEdge(step, 1);
    for (const Point& point : Cap(1))
        points.push_back(point);
    for (int step = steps; step >= 0; --step)
        addEdge(step, -1);
    return points;
}

Points Ribbon::Outline() const {
    // The cap of the root comes last and leads from edge -1 back to the first point, so the
    // outline is to be drawn closed.
    Points points = OutlineFrom(0);
    for (const Point& point : Cap(0))
        points.push_back(point);
    return points;
}

}  // namespace content
