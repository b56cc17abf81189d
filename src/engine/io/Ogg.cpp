/*
 * Finds the pages of an Ogg file that lies whole in memory, and puts a page's header and body
 * together again.
 */
#include "engine/io/Ogg.h"

#include <memory>

namespace engine {

void ForEachOggPage(std::string_view file, const std::function<void(ogg_page&)>& use) {
    ogg_sync_state sync;
    ogg_sync_init(&sync);
    // Frees the buffer even when use throws. The pages point into it, so they must not be kept.
    const std::unique_ptr<ogg_sync_state, decltype(&ogg_sync_clear)> ending(&sync, ogg_sync_clear);
    const auto size = static_cast<long>(file.size());
    char* const buffer = ogg_sync_buffer(&sync, size);
    if (!buffer)
        return;
    file.copy(buffer, file.size());
    ogg_sync_wrote(&sync, size);
    ogg_page page;
    // A negative result means that bytes were skipped in search of a page; only 0 ends the loop.
    while (const int found = ogg_sync_pageout(&sync, &page))
        if (found > 0)
            use(page);
}

std::string BytesOf(const ogg_page& page) {
    std::string bytes(reinterpret_cast<const char*>(page.header), page.header_len);
    return bytes.append(reinterpret_cast<const char*>(page.body), page.body_len);
}

}  // namespace engine
