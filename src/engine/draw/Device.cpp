/*
 * Draws textured triangles through SDL and manages the textures they need. Small pictures share
 * atlas pages and large ones get textures of their own; the Region that Add returns carries a
 * generation, by which Holds can tell later whether the picture is still there. Triangles wait in
 * corners and indices until Flush, which comes before a change of target or clip and before any
 * direct drawing. NextFrame moves on the count by which pages and idle textures are judged old.
 */
#include "engine/draw/Device.h"

#include <cstring>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Screen.h"

namespace engine {
namespace {

constexpr int pageSize = 2048;
// A full atlas forgets one page after the other. It only grows beyond its usual size for a screen that needs
// more at one time.
constexpr size_t usualPages = 3, mostPages = 8;
constexpr int leastFramesBeforeForgottenAgain = 2;
constexpr int keptFrames = 2;
constexpr size_t mostIdleBytes = 24 << 20;  // in own textures that are not being drawn
constexpr int whiteSize = 4;
constexpr int edge = 1;  // each picture's outermost pixels are doubled, so that neighbours never shine in

Device* current = nullptr;
// Shared by devices, pages and own textures and not reset for a new device, so that an old region
// does not pass for a new one.
uint32_t lastGeneration = 0;

// The source factor is one because alpha is already in the colour. With an alpha of 0 the target
// keeps its full share, so the same mode adds: 0.2 on 0.5 gives 0.7.
SDL_BlendMode Mode(Blend blend) {
    // Colours arrive multiplied by alpha. Additive ones come with an alpha of 0.
    static const SDL_BlendMode over = SDL_ComposeCustomBlendMode(
        SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
        SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    // Half-transparent white arrives as 0.5 with alpha 0.5 and leaves a target d unchanged: 0.5 d
    // + 0.5 d. The target's own alpha stays as it is.
    static const SDL_BlendMode multiply = SDL_ComposeCustomBlendMode(
        SDL_BLENDFACTOR_DST_COLOR, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
        SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD);
    return blend == Blend::Multiply ? multiply : over;
}

Pixels WithEdge(const Pixels& inner) {
    Pixels outer(inner.width + 2 * edge, inner.height + 2 * edge);
    for (int y = 0; y < outer.height; ++y) {
        // With three rows inside, the outer rows 0 to 4 copy the inner rows 0, 0, 1, 2 and 2, so
        // the corners are filled as well.
        const int from = std::clamp(y - edge, 0, inner.height - 1);
        std::memcpy(outer.At(edge, y), inner.At(0, from), size_t(inner.width) * 4);
        std::memcpy(outer.At(0, y), inner.At(0, from), 4);
        std::memcpy(outer.At(outer.width - 1, y), inner.At(inner.width - 1, from), 4);
    }
    return outer;
}

}  // namespace

// --- Textures

Device::Device(SDL_Window* window, Vec2 size) : targetSize(size) {
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    // SDL reads this hint while it makes the renderer, so it has to be set before.
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // Asked for these, SDL may still hand out a renderer that lacks them.
    constexpr unsigned needed = SDL_RENDERER_ACCELERATED | SDL_RENDERER_TARGETTEXTURE;
    renderer = SDL_CreateRenderer(window, -1, needed);
    SDL_RendererInfo info{};
    if (!renderer || SDL_GetRendererInfo(renderer, &info) || (info.flags & needed) != needed) {
        const std::string reason = renderer ? std::string("not by ") + info.name : SDL_GetError();
        // The destructor does not run when the constructor throws, so the renderer has to go here.
        SDL_DestroyRenderer(renderer);
        throw NoDriver("the game can't be drawn: " + reason);
    }
    largestSide = info.max_texture_width;
    generation = ++lastGeneration;
    current = this;
}

Device::~Device() {
    current = nullptr;
    SDL_DestroyRenderer(renderer);  // and its textures
}

Device* Device::Current() {
    return current;
}

// Tells by the name of the OpenGL renderer whether a software driver is drawing. Without OpenGL,
// or without a name, the answer is false.
bool Device::DrawsInOwnMemory() const {
    constexpr unsigned nameOfRenderer = 0x1F01;
    using Tell = const char* (*)(unsigned);
    const auto tell = reinterpret_cast<Tell>(SDL_GL_GetProcAddress("glGetString"));
    const char* const name = tell ? tell(nameOfRenderer) : nullptr;
    return name && std::strstr(name, "pipe");  // llvmpipe, softpipe
}

SDL_Texture* Device::MakeTexture(int width, int height, int access) {
    SDL_Texture* made = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!made)
        throw std::runtime_error(std::string("no texture: ") + SDL_GetError());
    SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
    return made;
}

void Device::Upload(SDL_Texture* to, const SDL_Rect* area, const Pixels& pixels) {
    pixelsAddedInFrame += size_t(pixels.width) * pixels.height;
    SDL_UpdateTexture(to, area, pixels.bytes.data(), pixels.width * 4);
}

Device::Page& Device::AddPage() {
    // The vector may move its pages here, so references to other pages don't outlast this call.
    // Regions therefore keep an index.
    Page& page = pages.emplace_back();
    page.texture = MakeTexture(pageSize, pageSize, SDL_TEXTUREACCESS_STATIC);
    page.generation = ++lastGeneration;
    // This white corner serves triangles without a picture, so they can be drawn with any page. It
    // lies in the first row, which Clear keeps.
    Pixels white(whiteSize, whiteSize);
    white.bytes.assign(white.bytes.size(), 255);
    const SDL_Rect corner{0, 0, whiteSize, whiteSize};
    Upload(page.texture, &corner, white);
    page.rows.push_back({0, whiteSize, whiteSize});
    return page;
}

void Device::MakeUsualRoom() {
    while (pages.size() < usualPages)
        AddPage();
}

std::optional<SDL_Rect> Device::Page::TakeRoom(int width, int height) {
    // Only a gap of exactly the same size is used again; gaps are neither split nor joined.
    const auto fits = [=](const SDL_Rect& gap) { return gap.w == width && gap.h == height; };
    if (const auto gap = std::find_if(gaps.begin(), gaps.end(), fits); gap != gaps.end()) {
        const SDL_Rect area = *gap;
        gaps.erase(gap);
        return area;
    }
    Row* best = nullptr;
    // Takes the lowest row that wastes little: a height of 40 accepts rows from 40 to 52.
    // Otherwise a new row begins below the last one, as long as the page has room.
    for (Row& row : rows)
        if (row.height >= height && row.height <= height + height / 4 + 2 && row.used + width <= pageSize &&
            (!best || row.height < best->height))
            best = &row;
    if (!best) {
        const int top = rows.back().y + rows.back().height;
        if (top + height > pageSize)
            return std::nullopt;
        best = &rows.emplace_back(Row{top, height, 0});
    }
    best->used += width;
    return SDL_Rect{best->used - width, best->y, width, height};
}

// Only the bookkeeping is emptied. The old pixels stay in the texture until new pictures cover
// them.
void Device::Page::Clear() {
    rows.resize(1);
    gaps.clear();
    pictures = 0;
}

bool Device::Place(Page& page, const Pixels& pixels, Region& region) {
    const auto room = page.TakeRoom(pixels.width + 2 * edge, pixels.height + 2 * edge);
    if (!room)
        return false;
    const SDL_Rect& area = *room;
    ++page.pictures;
    Upload(page.texture, &area, WithEdge(pixels));
    region.texture = page.texture;
    // The region leaves out the doubled edge: an area 66 wide at x 100 gives 101 / 2048 and a
    // width of 64 / 2048.
    region.from = Vec2(area.x + edge, area.y + edge) / pageSize;
    region.size = Vec2(pixels.width, pixels.height) / pageSize;
    // The index comes from the page's address, so the page must be an element of pages and not a
    // copy.
    region.page = static_cast<int>(&page - pages.data());
    region.generation = page.generation;
    return true;
}

Region Device::Add(const Pixels& pixels) {
    Region region;
    if (std::max(pixels.width, pixels.height) > largestOnPage) {
        region = MakeOwn(pixels.width, pixels.height);
        Upload(region.texture, nullptr, pixels);
        return region;
    }
    const auto takes = [&](Page& page) { return Place(page, pixels, region); };
    // Asking a page already places the picture, and none_of stops at the first page that takes it.
    // Otherwise a page is added or cleared and all are asked again, which relies on largestOnPage
    // and the edges fitting into an empty page.
    while (std::ranges::none_of(pages, takes))
        MakeRoomInAtlas();
    return region;
}

Region Device::Add(const PackedPixels& pixels) {
    if (std::max(pixels.width, pixels.height) <= largestOnPage)
        return Add(pixels.Unpacked());
    const Region region = MakeOwn(pixels.width, pixels.height);
    // A large picture goes up band by band, so it is never passed on unpacked as a whole.
    pixels.ForEachBand([&](const Pixels& band, int top) {
        const SDL_Rect area{0, top, band.width, band.height};
        Upload(region.texture, &area, band);
    });
    return region;
}

void Device::MakeRoomInAtlas() {
    // An empty lastForgotten sorts before any number, so pages that were never cleared go first,
    // the earliest made before the others.
    Page* const oldest = pages.empty() ? nullptr : &*std::ranges::min_element(pages, {}, &Page::lastForgotten);
    // If even this page was cleared less than two frames ago, the screen needs more than the pages
    // hold. Cleared in frame 10 and wanted again in 11, it lets the atlas grow up to 8 pages; in
    // frame 12 it is just cleared again.
    const bool isTooSmall = oldest && oldest->lastForgotten &&
                            frame - *oldest->lastForgotten < leastFramesBeforeForgottenAgain;
    if (pages.size() < (isTooSmall ? mostPages : usualPages)) {
        AddPage();
        return;
    }
    // Whatever is still on the screen comes back at once, the rest was old.
    generation = oldest->generation = ++lastGeneration;
    oldest->lastForgotten = frame;
    // Regions handed out for this page still carry its old generation, so Holds refuses them from
    // now on.
    oldest->Clear();
}

Region Device::MakeOwn(int width, int height) {
    const size_t bytes = size_t(width) * height * 4;
    // Idle textures go before the new one is made, so that both need not be in memory together.
    ForgetIdle(bytes);
    const Region region{.texture = MakeTexture(width, height, SDL_TEXTUREACCESS_STATIC),
                        .size = {1, 1},
                        .generation = ++lastGeneration};
    own[region.texture] = {bytes, region.generation, frame};
    return region;
}

void Device::Keep(SDL_Texture* needed) {
    if (const auto found = own.find(needed); found != own.end())
        found->second.lastFrame = frame;
}

// Marks an own texture as one that may go once it lies idle. ForgetIdle passes over those without
// the mark, however old they are.
void Device::KeepForNow(const Region& region) {
    if (const auto found = own.find(region.texture); found != own.end()) {
        found->second.lastFrame = frame;
        found->second.mayBeForgotten = true;
    }
}

// Those that have lain longest go first.
void Device::ForgetIdle(size_t comingBytes) {
    std::multimap<int64_t, SDL_Texture*> idle;
    // The coming texture counts too: with 20 MB idle and 8 MB coming, the oldest go until the sum
    // is at most 24 MB. If the new one alone is larger, all idle ones go.
    size_t bytes = comingBytes;
    for (const auto& [its, kept] : own)
        if (kept.mayBeForgotten && kept.lastFrame + keptFrames <= frame) {
            // A texture last used in frame 10 counts as idle from frame 12. The map sorts by that
            // frame and allows equal ones.
            idle.emplace(kept.lastFrame, its);
            bytes += kept.bytes;
        }
    for (auto oldest = idle.begin(); oldest != idle.end() && bytes > mostIdleBytes; ++oldest) {
        bytes -= own.extract(oldest->second).mapped().bytes;
        SDL_DestroyTexture(oldest->second);
    }
}

bool Device::Holds(const Region& region) const {
    if (region.page >= 0)
        return region.page < std::ssize(pages) && region.generation == pages[region.page].generation;
    // The address alone is not enough, since SDL may give a new texture the address of a destroyed
    // one.
    const auto found = own.find(region.texture);
    return found != own.end() && found->second.generation == region.generation;
}

void Device::Remove(const Region& region) {
    if (!Holds(region))
        return;
    if (region.page < 0) {
        own.erase(region.texture);
        SDL_DestroyTexture(region.texture);
        return;
    }
    Page& page = pages[region.page];
    // With its last picture gone, the whole page is free again, which also does away with its
    // gaps. A region on a page may be given back only once, because the page's generation stays
    // the same here.
    if (--page.pictures == 0)
        return page.Clear();
    // Turns shares back into pixels and adds the edge again: 101 / 2048 and 64 / 2048 become a gap
    // at 100 that is 66 wide.
    const auto whole = [](float share) { return static_cast<int>(std::lround(share * pageSize)); };
    page.gaps.push_back({whole(region.from.x) - edge, whole(region.from.y) - edge,
                         whole(region.size.x) + 2 * edge, whole(region.size.y) + 2 * edge});
}

SDL_Texture* Device::Target(const std::string& name, Vec2 size) {
    // A new name gets an empty entry. Its size then counts as 0 by 0, which differs from any
    // wanted size, so the texture is made below. A change of size destroys the old texture, and
    // pointers to it must not be used afterwards.
    SDL_Texture*& target = targets[name];
    int width = 0, height = 0;
    if (target)
        SDL_QueryTexture(target, nullptr, nullptr, &width, &height);
    const int wantedWidth = std::max(1, static_cast<int>(size.x));
    const int wantedHeight = std::max(1, static_cast<int>(size.y));
    if (width != wantedWidth || height != wantedHeight) {
        if (target)
            SDL_DestroyTexture(target);
        target = MakeTexture(wantedWidth, wantedHeight, SDL_TEXTUREACCESS_TARGET);
    }
    return target;
}

SDL_Texture* Device::FindTarget(const std::string& name) const {
    const auto found = targets.find(name);
    return found == targets.end() ? nullptr : found->second;
}

void Device::RemoveTarget(const std::string& name) {
    if (const auto entry = targets.extract(name))
        SDL_DestroyTexture(entry.mapped());
}

// --- Drawing

void Device::NextFrame() {
    frame = std::max(frame + 1, Time::frame);  // those that nobody saw count, too
    pixelsAddedInFrame = 0;
}

void Device::Begin(SDL_Texture* target, Vec2 size) {
    // What is waiting belongs to the old target and has to be drawn there first.
    Flush();
    SDL_SetRenderTarget(renderer, target);
    targetSize = size;
    SetClip(nullptr);
}

void Device::Clear(Color color) {
    Flush();
    const auto byte = [&](float f) {
        // Multiplies by alpha, as blending expects: a red of 1 with alpha 0.5 becomes 128. byte(1)
        // is therefore alpha itself.
        return static_cast<uint8_t>(std::clamp(f * std::clamp(color.a, 0.0f, 1.0f), 0.0f, 1.0f) * 255 + 0.5f);
    };
    SDL_SetRenderDrawColor(renderer, byte(color.r), byte(color.g), byte(color.b), byte(1));
    SDL_RenderClear(renderer);
}

void Device::SetClip(const Rect* clip) {
    Flush();
    if (!clip) {
        SDL_RenderSetClipRect(renderer, nullptr);
        return;
    }
    // Rounds the edges and not the size, so that neighbouring clips meet without a gap. SDL counts
    // from the top: on a target 1080 high, y from 100 to 300 becomes 780 to 980.
    const int left = static_cast<int>(std::lround(clip->min.x));
    const int right = static_cast<int>(std::lround(clip->Max().x));
    const int top = static_cast<int>(std::lround(targetSize.y - clip->Max().y));
    const int bottom = static_cast<int>(std::lround(targetSize.y - clip->min.y));
    // An empty rectangle would mean no clipping.
    const SDL_Rect area = right > left && bottom > top ? SDL_Rect{left, top, right - left, bottom - top}
                                                       : SDL_Rect{-2, -2, 1, 1};
    SDL_RenderSetClipRect(renderer, &area);
}

void Device::Add(SDL_Texture* wanted, Blend wantedBlend, const SDL_Vertex* newCorners, size_t cornerCount,
                 const int* newIndices, size_t indexCount) {
    // Only Multiply has a blend mode of its own; all others can wait together.
    const bool sameBlend = (wantedBlend == Blend::Multiply) == (blend == Blend::Multiply);
    const auto isPage = [&](SDL_Texture* one) {
        return std::any_of(pages.begin(), pages.end(), [&](const Page& page) { return page.texture == one; });
    };
    // Triangles without a picture go with any page because of its white corner, whichever comes
    // first. An own texture has no such corner, so there they need a Flush between.
    const bool fits = texture == wanted || (!wanted && isPage(texture)) || (!texture && isPage(wanted));
    if (!indices.empty() && !(sameBlend && fits))
        Flush();
    if (indices.empty())
        texture = nullptr;
    if (wanted && wanted != texture)
        Keep(texture = wanted);
    blend = wantedBlend;
    const int first = static_cast<int>(corners.size());
    corners.insert(corners.end(), newCorners, newCorners + cornerCount);
    // New indices count from 0, so they move behind the corners already waiting: after four of
    // them, 2 becomes 6.
    for (size_t i = 0; i < indexCount; ++i)
        indices.push_back(first + newIndices[i]);
}

void Device::Flush() {
    if (indices.empty())
        return;
    // Nothing in this batch named a picture, so the white corner of any page will do.
    if (!texture)
        texture = (pages.empty() ? AddPage() : pages.front()).texture;
    SDL_SetTextureBlendMode(texture, Mode(blend));
    SDL_RenderGeometry(renderer, texture, corners.data(), static_cast<int>(corners.size()), indices.data(),
                       static_cast<int>(indices.size()));
    corners.clear();
    indices.clear();
}

void Device::Erase(Rect area) {
    Flush();
    const SDL_FRect place{area.min.x, targetSize.y - area.Max().y, area.size.x, area.size.y};
    // Without blending, the zeros replace what is there; blended, they would leave it unchanged.
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
    SDL_RenderFillRectF(renderer, &place);
}

// The part of the picture that would lie in the area if it covered the whole target.
void Device::Stamp(SDL_Texture* picture, Rect area, float alpha, SDL_BlendMode mode) {
    Flush();
    // Colour and alpha are scaled alike because the picture's colours are already multiplied by
    // alpha.
    const auto share = static_cast<uint8_t>(std::clamp(alpha, 0.0f, 1.0f) * 255 + 0.5f);
    const auto corner = [&](float x, float y) {
        const float down = targetSize.y - y;
        return SDL_Vertex{{x, down}, {share, share, share, share}, {x / targetSize.x, down / targetSize.y}};
    };
    const Vec2 min = area.min, max = area.Max();
    const SDL_Vertex quad[] = {corner(min.x, max.y), corner(max.x, max.y), corner(max.x, min.y),
                               corner(min.x, min.y)};
    const int order[] = {0, 1, 2, 0, 2, 3};
    SDL_SetTextureBlendMode(picture, mode);
    SDL_RenderGeometry(renderer, picture, quad, 4, order, 6);
}

void Device::Lay(SDL_Texture* picture, Rect area, float alpha) {
    Stamp(picture, area, alpha, Mode(Blend::Normal));
}

void Device::CutOut(SDL_Texture* shape, Rect area, bool inverted) {
    // The target is multiplied by the shape's alpha, or by what is missing to 1: with a shape of
    // 0.25, a target of 0.8 becomes 0.2, or 0.6 when inverted.
    const SDL_BlendFactor kept = inverted ? SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA : SDL_BLENDFACTOR_SRC_ALPHA;
    Stamp(shape, area, 1,
          SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, kept, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ZERO,
                                     kept, SDL_BLENDOPERATION_ADD));
}

// Halved again and again and a little way back: each step mixes neighbours.
SDL_Texture* Device::Blurred(SDL_Texture* picture, Vec2 size) {
    // For 1600 by 900 the steps are 800 by 450, 400 by 225, 200 by 113, 100 by 57 and back to 400
    // by 225. The result is a target that the next call draws over, and it is still the one being
    // drawn on, so Begin must follow before other drawing.
    for (const int shrunk : {2, 4, 8, 16, 8, 4}) {
        const Vec2 small{std::ceil(size.x / shrunk), std::ceil(size.y / shrunk)};
        SDL_Texture* const next = Target("blur " + std::to_string(shrunk), small);
        Begin(next, small);
        Stamp(picture, {{}, small}, 1, SDL_BLENDMODE_NONE);
        picture = next;
    }
    return picture;
}

void Device::Show() {
    Flush();
    SDL_RenderPresent(renderer);
}

Pixels Device::Read(Vec2 size) {
    // Reads from the present target, so waiting triangles must be drawn first. For the screen this
    // has to happen before Show, after which SDL no longer vouches for the contents.
    Flush();
    Pixels pixels(static_cast<int>(size.x), static_cast<int>(size.y));
    const SDL_Rect area{0, 0, pixels.width, pixels.height};
    if (SDL_RenderReadPixels(renderer, &area, SDL_PIXELFORMAT_RGBA32, pixels.bytes.data(), pixels.width * 4))
        throw std::runtime_error(std::string("the frame cannot be read: ") + SDL_GetError());
    return pixels;
}

}  // namespace engine
