/*
 * Requests one file over HTTP on construction, and tells while it runs whether it has stalled and
 * afterwards whether it came.
 */
#include "assets/Transfer.h"

#include "app/device/Platform.h"
#include "engine/base/Time.h"

namespace pemmit::Network {

Transfer::Transfer(std::string address, int64_t filesize)
    : url(std::move(address)), lastNews(engine::Time::real) {
    engine::HttpRequest request{.url = url};
    // Without a known size the request keeps its default limit.
    if (filesize > 0)
        request.maxReply = static_cast<size_t>(filesize);
    call = engine::Http::Send(std::move(request));
}

bool Transfer::IsCutOff() {
    // Not by the progress: a reply that doesn't tell its length has none.
    if (std::exchange(received, Body().size()) != Body().size())
        lastNews = engine::Time::real;
    // Tested after the clock is reset, so bytes that have just arrived count.
    return !Platform::Current().CanReach(url) || engine::Time::real - lastNews > LongestSilence;
}

std::string Transfer::Error() const {
    const engine::HttpReply& reply = call.Reply();
    if (reply.status == 200)
        return {};
    // Status 0 means that no reply came, so the error text takes the number's place.
    return url + ": " + (reply.status ? std::to_string(reply.status) : reply.error);
}

}  // namespace pemmit::Network
