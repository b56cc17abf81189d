/*
 * Keeps one table of calls and finds the entry that answers a request. Each Calls object adds its
 * entries when it is constructed; Find holds every pattern against the path by means of Fit, which
 * collects what stands in place of the braces, and Call::Id later reads those texts as numbers.
 */
#include "server/Calls.h"

#include <optional>

#include "engine/base/Log.h"

namespace server {
namespace {

std::vector<Calls::Entry>& All() {
    // Made at first use, so global Calls objects in several files can add to it in whatever order
    // they are constructed.
    static std::vector<Calls::Entry> entries;
    return entries;
}

std::string_view TakePart(std::string_view& path) {
    const std::string_view part = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(part.size() + 1, path.size()));
    return part;
}

std::optional<std::vector<std::string>> Fit(std::string_view pattern, std::string_view call) {
    // TakePart swallows the slash, so without this count "GET /shops/" would fit "GET /shops".
    if (std::ranges::count(pattern, '/') != std::ranges::count(call, '/'))
        return {};
    std::vector<std::string> ids;
    while (!pattern.empty() || !call.empty()) {
        const std::string_view wanted = TakePart(pattern), part = TakePart(call);
        if (wanted.starts_with('{') && !part.empty())
            ids.emplace_back(part);
        else if (wanted != part)
            return {};
    }
    return ids;
}

}  // namespace

int64_t Call::Id(size_t brace) const {
    int64_t id = 0;
    if (!engine::ReadText(id, ids.at(brace)))
        throw engine::DataError("no id");
    return id;
}

Reply Reply::OfText(std::string json) {
    Reply reply = engine::Json();
    reply.json = std::move(json);
    return reply;
}

Calls::Calls(std::initializer_list<Entry> entries) {
    All().insert(All().end(), entries);
}

const Calls::Entry* Calls::Find(std::string_view call, std::vector<std::string>& ids) {
    const Entry* best = nullptr;
    for (const Entry& entry : All())
        if (auto found = Fit(entry.call, call); found && (!best || found->size() < ids.size())) {
            best = &entry;
            // From here on ids belongs to best, and its size is the number of braces that a later
            // entry must beat.
            ids = std::move(*found);
        } else if (found && entry.call == best->call) {
            engine::LogError("server: two functions answer " + std::string(entry.call));
        }
    return best;
}

}  // namespace server
