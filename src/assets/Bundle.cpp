/*
 * Unpacks a ZIP archive into memory and turns its files into sprites, templates, clips, animators,
 * texts and fonts when asked. The constructor reads the entries, takes the index out of them,
 * drops sprites without a file and leaves large pictures to a background thread. Templates, clips
 * and animators are parsed once and kept by full path, while sprites are shared only as long as
 * somebody holds them. The Find methods widen a search from the bundle's own Get methods to the
 * bundles it depends on, which the neighbour function supplies.
 */
#include "assets/Bundle.h"

#include <zip.h>

#include "app/storage/PathUtil.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/draw/Font.h"
#include "engine/draw/Picture.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Layout.h"

using engine::PackedPixels;
using engine::Sprite;

namespace pemmit::ABControl {
namespace {

constexpr zip_uint64_t largest = 256 << 20;  // unpacked
// Backgrounds and stills take several frames to decode.
constexpr float largePixels = 1.5e6f, mostPixelsAhead = 16e6f;

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

// The archive reads straight from the caller's bytes, which must outlive it. Once open it owns the
// source; if opening fails, the source still has to be freed here.
Archive Open(std::string_view bytes) {
    zip_source_t* source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, nullptr);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
    if (source && !archive)
        zip_source_free(source);
    if (!archive)
        throw engine::DataError("this is no bundle");
    return {archive, &zip_discard};
}

std::string ReadEntry(zip_t* archive, zip_uint64_t index, zip_uint64_t size) {
    std::string content(size, '\0');
    zip_file_t* file = zip_fopen_index(archive, index, 0);
    const zip_int64_t read = file ? zip_fread(file, content.data(), size) : -1;
    // The checksum is compared only at the end of the file.
    char more;
    const bool complete =
        read == static_cast<zip_int64_t>(size) && (size == 0 || zip_fread(file, &more, 1) == 0);
    if (file)
        zip_fclose(file);
    if (!complete)
        throw engine::DataError("the bundle is damaged");
    return content;
}

// A picture that can't be read is drawn as nothing.
PackedPixels Decode(const std::string& name, const std::string& bytes, Bundle::Detail detail) {
    try {
        PackedPixels pixels = PackedPixels::Decode(bytes);
        if (detail == Bundle::Detail::Half)
            return pixels.Halved();
        return pixels;
    } catch (const engine::DataError& error) {
        engine::LogError(name + ": " + error.what());
        return PackedPixels(engine::Pixels(1, 1));
    }
}

std::string_view Bare(std::string_view name) {
    const size_t from = name.find_first_not_of(" \t\r\n");
    return from == name.npos ? "" : name.substr(from, name.find_last_not_of(" \t\r\n") - from + 1);
}

// The name may be the file's, with or without its ending, or the whole path without it:
// ui/icon.png answers to icon.png, icon and ui/icon. Without a slash, npos + 1 is 0 and the whole
// path is the file.
bool IsFileNamed(std::string_view path, std::string_view name) {
    const std::string_view file = path.substr(path.rfind('/') + 1);
    return file == name || file.substr(0, file.rfind('.')) == name || path.substr(0, path.rfind('.')) == name;
}

}  // namespace

Bundle::Bundle(std::string_view bytes, Detail detail) : detail(detail) {
    const Archive archive = Open(bytes);
    zip_uint64_t total = 0;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
        zip_stat_t entry;
        // Each size is checked before it is added, so the sum stays within twice the limit and
        // can't wrap round. An entry that goes over is refused before memory is set aside for it.
        if (zip_stat_index(archive.get(), i, 0, &entry) != 0 || entry.size > largest ||
            (total += entry.size) > largest)
            throw engine::DataError("the bundle is too large");
        files[entry.name] = std::make_shared<const std::string>(ReadEntry(archive.get(), i, entry.size));
    }
    if (const auto list = files.extract(std::string(BundleIndex::File)))
        index = engine::FromJson<BundleIndex>(*list.mapped());
    // Later steps count on this: DecodeLargePictures takes a sprite's file out of the map and
    // PictureOf looks it up there, both without checking.
    std::erase_if(index.sprites, [&](const PackedSprite& sprite) { return !files.contains(sprite.file); });
    DecodeLargePictures();
}

Bundle::~Bundle() = default;

void Bundle::DependOn(const std::string& bundleName) {
    if (std::ranges::count(index.needs, bundleName) == 0)
        index.needs.push_back(bundleName);
}

// --- Pictures

void Bundle::DecodeLargePictures() {
    if (!engine::Picture::isLoadingAhead)
        return;
    float total = 0;
    for (const PackedSprite& sprite : index.sprites) {
        // Size is in canvas units: 1000 by 750 at scale 2 makes 3 million pixels. Five such
        // pictures come to 15 million and are taken; a sixth would make 18 and is left. Its pixels
        // stay in the total, so later large ones are left too.
        const float pixels = sprite.size.x * sprite.size.y * sprite.scale * sprite.scale;
        if (pixels < largePixels || decodedAhead.contains(sprite.file) || (total += pixels) > mostPixelsAhead)
            continue;
        // Nobody needs the file afterwards.
        auto decode = [name = sprite.file, bytes = files.extract(sprite.file).mapped(),
                       detail = detail]() mutable { return Decode(name, *std::exchange(bytes, {}), detail); };
        // Deferred work runs on the first thread that waits for it, be it the decoder or one that
        // needs the picture; others wait for the same result.
        decodedAhead[sprite.file] = std::async(std::launch::deferred, std::move(decode));
    }
    if (decodedAhead.empty())
        return;
    // The thread has its own copy of the futures and doesn't touch the bundle. When the bundle
    // goes, jthread asks it to stop and joins it, so pictures not yet begun are skipped.
    decoder = std::jthread([all = decodedAhead](const std::stop_token& stop) {
        engine::GiveWayToFrames();
        for (const auto& [file, pixels] : all)
            if (!stop.stop_requested())
                pixels.wait();
    });
}

std::shared_ptr<engine::Picture> Bundle::PictureOf(const PackedSprite& sprite) {
    // Halved pixels need half the scale to keep their size on the canvas: 200 pixels at scale 2
    // and 100 at scale 1 both span 100 units.
    const float scale = detail == Detail::Half ? sprite.scale / 2 : sprite.scale;
    // These files have left the map, so they must be looked for here first. Either function holds
    // what it needs and not the bundle, so it still works when the bundle is gone.
    if (const auto found = decodedAhead.find(sprite.file); found != decodedAhead.end())
        return engine::Picture::Around(sprite.size, sprite.beyond, scale,
                                       [pixels = found->second] { return pixels.get(); });
    return engine::Picture::Around(sprite.size, sprite.beyond, scale,
                                   [name = sprite.file, bytes = files.at(sprite.file), detail = detail] {
                                       return Decode(name, *bytes, detail);
                                   });
}

Sprite Bundle::GetSprite(std::string_view name) {
    // A full name wins over a file name; among several file names that fit, the first in the index
    // is taken.
    auto found = std::ranges::find(index.sprites, Bare(name), &PackedSprite::name);
    if (found == index.sprites.end())
        found = std::ranges::find_if(
            index.sprites, [&](const PackedSprite& sprite) { return IsFileNamed(sprite.name, Bare(name)); });
    if (found == index.sprites.end())
        return {};
    if (auto known = made[found->name].lock())
        return Sprite(std::move(known));
    const auto data = std::make_shared<const Sprite::Data>(
        Sprite::Data{found->name, found->size, found->pivot, found->left, found->top, found->right,
                     found->bottom, PictureOf(*found)});
    engine::Picture::LoadAhead(data->picture);
    made[found->name] = data;
    return Sprite(data);
}

// --- Files

const std::pair<const std::string, Bundle::Bytes>* Bundle::File(std::string_view name,
                                                                std::string_view ending) const {
    // With the ending .xml, menu finds menu.xml at once, or else the first path in the map's order
    // that fits, such as ui/menu.xml. The second search also serves names that already have their
    // ending.
    auto found = files.find(std::string(Bare(name)).append(ending));
    if (found == files.end())
        found = std::ranges::find_if(files, [&](const auto& file) {
            return file.first.ends_with(ending) && IsFileNamed(file.first, Bare(name));
        });
    return found == files.end() ? nullptr : &*found;
}

// Known but empty while it is read: nothing can be a part of itself.
template <class Made, class Read>
const Made& Bundle::ReadOnce(ByName<Made>& known, std::string_view name, std::string_view ending, Read read) {
    static const Made none;
    const auto* file = File(name, ending);
    if (!file)
        return none;
    // The key is the full path, so different short names for one file share an entry. Map entries
    // don't move, so place stays good while the reading adds others.
    const auto [place, isNew] = known.try_emplace(file->first);
    if (!isNew)
        return place->second;
    try {
        const Use own(this);
        return place->second = read(*file->second, file->first);
    } catch (...) {
        // Otherwise a file that failed once would be taken for known and given out empty.
        known.erase(place);
        throw;
    }
}

engine::Node* Bundle::GetTemplate(std::string_view name) {
    return ReadOnce(templates, name, BundleIndex::TemplateEnding, engine::Layout::ReadTemplate).get();
}

engine::ClipPtr Bundle::GetClip(std::string_view name) {
    return ReadOnce(clips, name, BundleIndex::ClipEnding, engine::AnimationClip::Read);
}

std::shared_ptr<const engine::AnimationSet> Bundle::GetAnimator(std::string_view name) {
    return ReadOnce(animators, name, BundleIndex::AnimatorEnding, engine::AnimationSet::Read);
}

std::optional<std::string> Bundle::GetText(std::string_view name) const {
    const auto* file = File(name, "");
    return file ? std::optional(*file->second) : std::nullopt;
}

std::string Bundle::GetFont(std::string_view name) const {
    const auto* file = File(name, "");
    if (!file)
        return {};
    if (file->first.ends_with(".family"))  // names an installed one
        return std::string(Bare(*file->second));
    // Two bundles may each have a font of that name.
    const std::string family = file->first + " " + N7::Utils::PathUtil::ToMD5Hash(*file->second);
    try {
        engine::Font::Add(family, file->second);
    } catch (const std::runtime_error& error) {
        throw engine::DataError(file->first + ": " + error.what());
    }
    return family;
}

// --- What its templates and clips name

template <class Result>
Result Bundle::HereOrNeeded(Result (Bundle::*get)(std::string_view), std::string_view name) {
    // Searches breadth first over a list that grows meanwhile: if A needs B and C, and B needs D,
    // the order is A, B, C, D. Bundles already listed aren't added again, which ends circles of
    // dependence. The loop counts by index because push_back may move the list.
    std::vector<Bundle*> bundles{this};
    for (size_t next = 0; next < bundles.size(); ++next) {
        if (Result found = (bundles[next]->*get)(name))
            return found;
        for (const std::string& need : bundles[next]->index.needs)
            if (Bundle* other = neighbour ? neighbour(need) : nullptr;
                other && std::ranges::count(bundles, other) == 0)
                bundles.push_back(other);
    }
    return {};
}

Sprite Bundle::FindSprite(std::string_view name) {
    return HereOrNeeded(&Bundle::GetSprite, name);
}
engine::Node* Bundle::FindTemplate(std::string_view name) {
    return HereOrNeeded(&Bundle::GetTemplate, name);
}
engine::ClipPtr Bundle::FindClip(std::string_view name) {
    return HereOrNeeded(&Bundle::GetClip, name);
}
std::shared_ptr<const engine::AnimationSet> Bundle::FindAnimator(std::string_view name) {
    return HereOrNeeded(&Bundle::GetAnimator, name);
}

}  // namespace pemmit::ABControl
