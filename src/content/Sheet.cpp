/*
 * Lays the matching pictures of the built index out in rows as one SVG drawing, each with its name
 * below, and turns that into a PNG by way of a temporary file beside the pictures.
 */
#include "content/Sheet.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "content/Pictures.h"
#include "content/figures/Figure.h"

namespace content {

void WriteSheet(const std::filesystem::path& output, const std::filesystem::path& png,
                const std::string& prefix) {
    pugi::xml_document index;
    if (!index.load_file((output / "art/sprites.xml").c_str()))
        throw std::runtime_error("no built pictures in " + output.string());

    constexpr double Width = 2000, Gap = 16, Label = 18, Largest = 420;
    std::ostringstream body;
    double x = Gap, y = Gap, row = 0;
    for (const auto& sprite : index.child("sprites").children("sprite")) {
        const std::string name = sprite.attribute("name").value();
        if (!name.starts_with(prefix))
            continue;
        double width = 0, height = 0;
        std::istringstream(sprite.attribute("size").value()) >> width >> height;
        // Judged by the size without what lies beyond it: 840 by 600 is halved to 420 by 300.
        // Nothing is enlarged, and a size of 0 divides to infinity, which leaves 1.
        const double shrink = std::min(1.0, Largest / std::max(width, height));
        const Box whole = WholePicture(sprite.attribute("size").value(), sprite.attribute("beyond").value());
        width = whole.Width() * shrink;
        height = whole.Height() * shrink;
        // A long name may need more room than its picture: at an estimated 7.5 units a byte, 40
        // bytes reserve 300.
        const double cell = std::max(width, name.size() * 7.5);
        if (x + cell + Gap > Width) {
            x = Gap;
            y += row + Label + Gap;
            row = 0;
        }
        body << "<image href=\"" << name << ".png\" x=\"" << x << "\" y=\"" << y << "\" width=\"" << width
             << "\" height=\"" << height << "\"/><text x=\"" << x << "\" y=\"" << y + height + 14 << "\">"
             << name << "</text>";
        x += cell + Gap;
        row = std::max(row, height);
    }
    // Put together last because the height is known only now: y is still the top of the last row,
    // so that row's height and label are added.
    std::ostringstream svg;
    svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << Width << "\" height=\""
        << y + row + Label + Gap
        << "\" font-family=\"'M PLUS 2'\" font-size=\"12\"><rect width=\"100%\" height=\"100%\" "
           "fill=\"#8fa3bd\"/>"
        << body.str() << "</svg>";
    // Pictures are found beside the drawing only, so it is drawn there.
    const auto sheet = output / "art/.sheet.png";
    Rasterise(svg.str(), sheet, 1);
    std::filesystem::copy_file(sheet, png, std::filesystem::copy_options::overwrite_existing);
    std::filesystem::remove(sheet);
}

}  // namespace content
