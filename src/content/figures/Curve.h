#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// A place in a drawing, y downwards. A curve runs smoothly through its points except at corners.
struct Point {
    double x = 0, y = 0;
    bool corner = false;

    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
    double Length() const;
    Point Direction() const;
};
using Points = std::vector<Point>;

struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

    // Scaled, then turned clockwise, then moved.
    static Matrix Of(Point at, double degrees = 0, Point size = {1, 1});
    Matrix operator*(const Matrix& inner) const;
    Point operator()(Point point) const;
    double Width() const;  // what becomes of a step to the right
    std::string Svg() const;
};

struct Box {
    double left = 1e9, top = 1e9, right = -1e9, bottom = -1e9;

    void Add(Point point, double margin = 0);
    void Add(const Box& other);
    bool IsEmpty() const { return right < left; }
    double Width() const { return right - left; }
    double Height() const { return bottom - top; }
};

std::string Number(double value, int decimals = 1);
std::vector<double> ReadNumbers(std::string_view text);
// "0 0, 40 10, 80 0!": an exclamation mark makes a corner.
Points ReadPoints(std::string_view text);
// One number stands for both.
Point ReadPair(std::string_view text, Point otherwise = {});

// The `d` of a path through the points.
std::string PathThrough(std::span<const Point> points, bool closed);
Points Oval(Point middle, Point radius);
// The right half of something, with its left half added.
Points Completed(Points half);

// A lock of hair, a limb, a stroke of the pen: a spine whose width changes evenly from one value to the next.
class Ribbon {
public:
    Ribbon(const Points& spine, std::vector<double> widths, bool roundEnds);

    Points Outline() const;
    // The outline without the root: it begins and ends at that share of the length.
    Points OutlineFrom(double share) const;
    // `across` is -1 on one edge and 1 on the other.
    Point At(double share, double across) const;

private:
    double WidthAt(double share) const;
    Points Cap(double share) const;

    Points spine;
    std::vector<double> lengths;  // from the root to each point of the spine
    std::vector<double> widths;
    bool roundEnds;
    int steps;
};

}  // namespace content
