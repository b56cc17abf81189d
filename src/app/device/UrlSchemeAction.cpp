/*
 * Keeps one pending link under a single preferences key and hands it over once. Receive overwrites
 * whatever was waiting, while Perse removes the link, takes it apart and calls back with the first
 * segment as target and the rest as arguments.
 */
#include "app/device/UrlSchemeAction.h"

#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Strings.h"

namespace {

constexpr std::string_view LinkKey = "GachasController";
constexpr std::string_view Scheme = "verdane";

// The target and its arguments; nothing for a link that leads nowhere.
std::vector<std::string> TakeApart(const std::string& link) {
    const auto parts = engine::SplitAt(link, ':');
    if (parts[0] != Scheme) {
        engine::LogWarning("Incorrect protocol : " + parts[0]);
        return {};
    }
    if (parts.size() < 2 || !parts[1].starts_with("//") || parts[1].size() == 2) {
        engine::LogWarning("Scheme parameter is empty");
        return {};
    }
    return engine::SplitAt(std::string_view(parts[1]).substr(2), '/');
}

}  // namespace

void UrlSchemeAction::Receive(std::string_view link) {
    engine::Preferences::Set(LinkKey, link);
}

void UrlSchemeAction::Perse(const Complete& completeCallback) {
    std::vector<std::string> parts;
    if (const std::string link = engine::Preferences::Get(LinkKey); !link.empty()) {
        // Deleted before it is taken apart, so a malformed link is not met again, and a link
        // received during the callback is not wiped.
        ClearUrlScheme();
        parts = TakeApart(link);
    }
    if (!completeCallback)
        return;
    if (parts.empty())
        completeCallback({}, {});
    else
        completeCallback(parts[0], {parts.begin() + 1, parts.end()});
}

void UrlSchemeAction::ClearUrlScheme() {
    engine::Preferences::Delete(LinkKey);
}
