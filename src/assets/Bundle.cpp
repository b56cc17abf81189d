#include "assets/Bundle.h"

#include <zip.h>

#include "engine/base/Json.h"
#include "engine/scene/Layout.h"

namespace pemmit::ABControl {
namespace {

constexpr zip_uint64_t largest = 256 << 20;  // unpacked

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;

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

}  // namespace

Bundle::Bundle(std::string_view bytes) {
    const Archive archive = Open(bytes);
    zip_uint64_t total = 0;
    for (zip_int64_t i = 0; i < zip_get_num_entries(archive.get(), 0); ++i) {
        zip_stat_t entry;
        if (zip_stat_index(archive.get(), i, 0, &entry) != 0 || entry.size > largest ||
            (total += entry.size) > largest)
            throw engine::DataError("the bundle is too large");
        files[entry.name] = ReadEntry(archive.get(), i, entry.size);
    }
    if (const auto list = files.find(PackedSprites::File); list != files.end())
        sprites = engine::FromJson<PackedSprites>(list->second).sprites;
}

engine::Sprite Bundle::GetSprite(std::string_view name) {
    if (const auto known = made.find(name); known != made.end())
        return known->second;
    const auto found = std::ranges::find(sprites, name, &PackedSprite::name);
    const auto file = found == sprites.end() ? files.end() : files.find(found->file);
    if (file == files.end())
        return {};
    engine::Sprite::Data data;
    data.name = name;
    data.size = found->size;
    data.pivot = found->pivot;
    data.left = found->left;
    data.top = found->top;
    data.right = found->right;
    data.bottom = found->bottom;
    return made[std::string(name)] = engine::Sprite::FromFile(file->second, std::move(data));
}

engine::Node* Bundle::GetTemplate(std::string_view name) {
    if (const auto known = templates.find(name); known != templates.end())
        return known->second.get();
    const std::string file = std::string(name) + ".xml";
    const auto text = files.find(file);
    if (text == files.end())
        return nullptr;
    return (templates[std::string(name)] = engine::Layout::ReadTemplate(text->second, file)).get();
}

std::optional<std::string> Bundle::GetText(std::string_view name) const {
    const auto found = files.find(name);
    return found == files.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace pemmit::ABControl
