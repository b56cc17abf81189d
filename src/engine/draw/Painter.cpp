/*
 * Turns shapes into textured triangles that are appended to a Mesh. Quad, Sliced and Polygon first
 * estimate how many picture pixels fall on one screen pixel, so that Load can choose a fitting
 * size. Load or Use then makes the texture current, and only after that may AddQuad or AddCorner
 * add to the mesh, because indices count from the first corner of the last part. Places have y
 * upwards but shares of a picture count y downwards, so top and bottom are crossed wherever
 * corners are made.
 */
#include "engine/draw/Painter.h"

#include "engine/draw/Font.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Picture.h"

namespace engine {
namespace {

// Adding 0.5 before the cast rounds to the nearest: 0.5 becomes 127.5 + 0.5 = 128. The clamp keeps
// a channel outside 0 to 1 from overflowing its byte.
SDL_Color Bytes(Color color) {
    const auto byte = [](float f) { return static_cast<uint8_t>(std::clamp(f, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

// Its place in the texture: a part of it may go beyond.
Region PlaceOf(const Painter::PictureRef& picture, const Region& region) {
    if (!picture || picture->place.size == Vec2(1, 1))
        return region;
    Region place = region;
    place.from = region.from + region.size * picture->place.min;
    place.size = region.size * picture->place.size;
    return place;
}

// Where a part reaches an edge of the place, what the picture has beyond that edge comes with it.
void AddWhatIsBeyond(const Picture& picture, Rect& place, Rect& part) {
    const Rect& own = picture.place;
    if (own.size == Vec2(1, 1))
        return;
    // Only an edge at exactly 0 or 1 is moved out to the edge of the whole. With own.min 0.25 and
    // own.size 0.5, 0 becomes -0.5 and 1 becomes 1.5, which PlaceOf maps back to 0 and 1 of the
    // whole.
    const auto edge = [](float at, float before, float size) {
        return at == 0 ? -before / size : at == 1 ? (1 - before) / size : at;
    };
    // Units of the place for one share of the part. Taken before either changes, so the scale
    // stays: a part of 1 on 100 units that grows to 2 gets 200 units.
    const Vec2 unit{place.size.x / part.size.x, place.size.y / part.size.y};
    const Vec2 from{edge(part.min.x, own.min.x, own.size.x), edge(part.min.y, own.min.y, own.size.y)};
    const Vec2 to{edge(part.Max().x, own.min.x, own.size.x), edge(part.Max().y, own.min.y, own.size.y)};
    place.min += Vec2(from.x - part.min.x, part.Max().y - to.y) * unit;
    part = {from, to - from};
    place.size = part.size * unit;
}

// With size 0 each share lands on the same white point, so only the corner colours show.
const Region white{nullptr, {whitePoint, whitePoint}, {0, 0}};

}  // namespace

void Painter::Use(SDL_Texture* texture) {
    // Only the last part is compared, which keeps the painting order: textures A, B, A make three
    // parts, while A, A shares one.
    if (mesh.parts.empty() || mesh.parts.back().texture != texture)
        mesh.parts.push_back({texture, mesh.corners.size(), mesh.indices.size()});
}

const Region& Painter::Load(const PictureRef& picture, float shrunk) {
    if (!picture) {
        Use(nullptr);
        return white;
    }
    if (mesh.pictures.empty() || mesh.pictures.back() != picture)
        mesh.pictures.push_back(picture);
    const Region& region = picture->IsLarge() ? NoteLarge(*picture, shrunk) : picture->On(device, shrunk);
    Use(region.texture);
    return region;
}

const Region& Painter::NoteLarge(Picture& picture, float shrunk) {
    // A large picture isn't loaded here. Whatever size the device holds already is used, or plain
    // white in the tint's colour if there is none, and the wish goes into mesh.large with the
    // region used, empty when there was none.
    const Region* const region = picture.NearestOn(device, shrunk);
    mesh.large.push_back({&picture, shrunk, region ? *region : Region{}});
    return region ? *region : white;
}

void Painter::AddCorner(Vec2 at, Vec2 inTexture, Color color) {
    // The renderer draws nothing of a mesh that leaves its texture, be it by a rounding.
    const Vec2 inside{std::clamp(inTexture.x, 0.0f, 1.0f), std::clamp(inTexture.y, 0.0f, 1.0f)};
    mesh.corners.push_back({at, inside, Bytes(color)});
}

void Painter::AddQuad(const Region& region, Rect place, Rect part, Color color) {
    // Needs a part, so Use must have run before; indices are relative to that part's first corner.
    const int first = static_cast<int>(mesh.corners.size() - mesh.parts.back().firstCorner);
    const Vec2 from = region.from + region.size * part.min, to = region.from + region.size * part.Max();
    const Vec2 min = place.min, max = place.Max();
    // Clockwise from the upper left, where the picture's `from` belongs; the triangles 0 1 2 and 0
    // 2 3 share the diagonal.
    AddCorner({min.x, max.y}, from, color);
    AddCorner(max, {to.x, from.y}, color);
    AddCorner({max.x, min.y}, to, color);
    AddCorner(min, {from.x, to.y}, color);
    for (const int corner : {0, 1, 2, 0, 2, 3})
        mesh.indices.push_back(first + corner);
}

void Painter::Quad(const PictureRef& picture, Rect place, Color color, Rect part) {
    float shrunk = 1;
    if (picture) {
        AddWhatIsBeyond(*picture, place, part);
        // The root of the ratio of areas: 512 x 512 picture pixels on 128 x 128 units at 2 pixels
        // a unit cover 256 x 256, so shrunk is 2. Mirrored parts have negative sizes, hence abs,
        // and the lower bound avoids dividing by zero for an empty place.
        const Vec2 from = picture->size * picture->place.size * part.size, to = place.size * pixels;
        shrunk = std::sqrt(std::abs(from.x * from.y / std::max(std::abs(to.x * to.y), 1e-3f)));
    }
    AddQuad(PlaceOf(picture, Load(picture, shrunk)), place, part, color);
}

void Painter::Blurred(const PictureRef& picture, Rect place, Color color, Rect part) {
    // The picture must not be null here, unlike in Quad.
    const Region region = PlaceOf(picture, picture->BlurredOn(device));
    mesh.pictures.push_back(picture);
    Use(region.texture);
    AddQuad(region, place, part, color);
}

void Painter::Sliced(const Sprite& sprite, Rect place, Color color, Rect visible, float unit) {
    static const engine::Sprite::Data plain{"", {1, 1}};
    const auto& data = sprite ? *sprite : plain;
    // A picture that is only a part of its whole is painted without borders, as one quad cut to
    // what is visible. The share in y is measured from the top.
    if (data.picture && data.picture->place.size != Vec2(1, 1)) {
        const Vec2 share{visible.size.x / place.size.x, visible.size.y / place.size.y};
        const Vec2 from{(visible.min.x - place.min.x) / place.size.x,
                        (place.Max().y - visible.Max().y) / place.size.y};
        return Quad(data.picture, visible, color, {from, share});
    }
    const Vec2 size = data.size;
    // Too small a place shrinks the borders.
    const Vec2 borders = Vec2(data.left + data.right, data.top + data.bottom) * unit;
    // One factor serves both axes, so borders keep their proportions. Borders of 40 units in a
    // place 20 wide halve the unit; the 1 keeps them from growing when there is room.
    unit *= std::min(
        {1.0f, place.size.x / std::max(borders.x, 1e-3f), place.size.y / std::max(borders.y, 1e-3f)});
    const float xs[] = {place.min.x, place.min.x + data.left * unit, place.Max().x - data.right * unit,
                        place.Max().x};
    const float ys[] = {place.Max().y, place.Max().y - data.top * unit, place.min.y + data.bottom * unit,
                        place.min.y};
    const float us[] = {0, data.left / size.x, 1 - data.right / size.x, 1};
    const float vs[] = {0, data.top / size.y, 1 - data.bottom / size.y, 1};
    // With a left or top border the scale is that of the borders, since they are not stretched
    // with the place; otherwise the picture's width is compared with the whole place on the
    // screen.
    const float shrunk = !data.picture           ? 1
                         : data.left || data.top ? data.picture->size.x / (size.x * unit * pixels)
                                                 : data.picture->size.x / (place.size.x * pixels);
    const Region& region = Load(data.picture, shrunk);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Vec2 from{xs[column], ys[row + 1]}, to{xs[column + 1], ys[row]};
            const Vec2 min{std::max(from.x, visible.min.x), std::max(from.y, visible.min.y)};
            const Vec2 max{std::min(to.x, visible.Max().x), std::min(to.y, visible.Max().y)};
            // Drops cells outside `visible` and cells without extent, such as those of a missing
            // border. The divisions in u and v rely on that.
            if (max.x <= min.x || max.y <= min.y)
                continue;
            const auto u = [&](float x) {
                return Lerp(us[column], us[column + 1], (x - from.x) / (to.x - from.x));
            };
            const auto v = [&](float y) {
                return Lerp(vs[row + 1], vs[row], (y - from.y) / (to.y - from.y));
            };
            AddQuad(region, {min, max - min},
                    {{u(min.x), v(max.y)}, {u(max.x) - u(min.x), v(min.y) - v(max.y)}}, color);
        }
}

void Painter::Polygon(const PictureRef& picture, std::span<const Corner> corners) {
    if (corners.size() < 3)
        return;
    float shrunk = 1;
    if (picture) {
        // Twice the area by the shoelace sum; the doubling cancels in the ratio below. The modulo
        // closes the outline from the last corner to the first, and abs makes the direction of
        // turning irrelevant.
        const auto area = [&](auto place) {
            float sum = 0;
            for (size_t i = 0; i < corners.size(); ++i) {
                const Vec2 a = place(corners[i]), b = place(corners[(i + 1) % corners.size()]);
                sum += a.x * b.y - a.y * b.x;
            }
            return std::abs(sum);
        };
        const float from = area([&](const Corner& corner) { return corner.inPicture * picture->size; });
        const float to = area([&](const Corner& corner) { return corner.at * pixels; });
        shrunk = std::sqrt(from / std::max(to, 1e-3f));
    }
    const Region region = PlaceOf(picture, Load(picture, shrunk));
    const int first = static_cast<int>(mesh.corners.size() - mesh.parts.back().firstCorner);
    for (const Corner& corner : corners)
        AddCorner(corner.at, region.from + region.size * corner.inPicture, corner.color);
    // A fan around corner 0: five corners give 0 1 2, 0 2 3 and 0 3 4, which covers the shape only
    // if it has no dents.
    for (int i = 2; i < std::ssize(corners); ++i)
        for (const int corner : {0, i - 1, i})
            mesh.indices.push_back(first + corner);
}

void Painter::Line(std::span<const Vec2> points, float width, Color color) {
    // Thinner than a pixel means fainter.
    const float least = 1 / pixels;
    color.a *= std::min(width / least, 1.0f);
    const float half = std::max(width, least) / 2, soft = least / 2;
    // Distances from the middle line with their alpha. At one pixel a unit and width 3, half is
    // 1.5 and soft 0.5: full colour from -1 to 1, fading to nothing at -2 and 2.
    const std::pair<float, float> edges[] = {
        {half + soft, 0}, {half - soft, color.a}, {soft - half, color.a}, {-half - soft, 0}};
    const auto aside = [&](size_t from) {
        const Vec2 along = points[from + 1] - points[from];
        return Vec2(-along.y, along.x) / std::max(along.Length(), 1e-6f);
    };
    // Where two parts meet, their edges do too; at very sharp turns each ends by itself.
    const auto joint = [&](Vec2 own, Vec2 other) {
        // Scaled so that the edges keep their distance from both parts: (0, 1) and (1, 0) give (1,
        // 1). The sharper the turn, the longer this gets, without bound on a full reversal; the
        // limit of 0.3 caps it at about 3.7 times the distance.
        const Vec2 middle = own + other;
        const float length = middle.x * middle.x + middle.y * middle.y;
        return length > 0.3f ? middle * (2 / length) : own;
    };
    const Region& region = Load(nullptr, 1);
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const int first = static_cast<int>(mesh.corners.size() - mesh.parts.back().firstCorner);
        const Vec2 own = aside(i);
        const Vec2 begin = i > 0 ? joint(own, aside(i - 1)) : own;
        const Vec2 end = i + 2 < points.size() ? joint(own, aside(i + 1)) : own;
        for (const auto& [distance, alpha] : edges) {
            AddCorner(points[i] + begin * distance, region.from, color.WithAlpha(alpha));
            AddCorner(points[i + 1] + end * distance, region.from, color.WithAlpha(alpha));
        }
        // Each edge has added two corners, begin and end, so edge n starts at 2n; three strips
        // join the four edges.
        for (int edge = 0; edge < 3; ++edge)
            for (const int corner : {0, 1, 3, 0, 3, 2})
                mesh.indices.push_back(first + edge * 2 + corner);
    }
}

void Painter::Letter(Font& font, uint32_t glyph, Vec2 pen, float size, float around, bool slanted,
                     Color color) {
    const auto shape = font.Draw(device, glyph, {size * pixels, around * pixels, slanted});
    // The pen snaps to whole screen pixels before the letter's own offset is added: at 2 pixels a
    // unit, 10.3 becomes 20.6, then 21, which is 10.5 units.
    const Vec2 from = Vec2(std::round(pen.x * pixels), std::round(pen.y * pixels)) + shape.from;
    Use(shape.region->texture);
    AddQuad(*shape.region, {from / pixels, shape.size / pixels}, {{0, 0}, {1, 1}}, color);
    mesh.onWholePixels = true;
}

void Painter::Target(const std::string& name, Rect place, Color color, Rect part) {
    Region region;
    region.texture = device.FindTarget(name);
    if (!region.texture)
        return;
    region.size = {1, 1};
    Use(region.texture);
    AddQuad(region, place, part, color);
}

}  // namespace engine
