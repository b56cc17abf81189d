/*
 * Finds what to send for a path of the site. The rates of the gacha come first; anything else must
 * lie under /pages/ and is read from the content as a picture, a style or a page. Only pages get
 * the dates of the season filled in.
 */
#include "server/title/Pages.h"

#include "app/storage/PathUtil.h"
#include "engine/base/Content.h"
#include "engine/base/Files.h"
#include "server/Calendar.h"
#include "server/gacha/Rates.h"

namespace server {
namespace {

constexpr std::string_view site = "/pages/", pictures = "art/";

// Months count from 0 in tm: January 5th gives "1月5日".
std::string DateOf(int64_t moment) {
    const tm local = LocalTime(moment);
    return std::to_string(local.tm_mon + 1) + "月" + std::to_string(local.tm_mday) + "日";
}

std::string Filled(std::string html, int64_t now) {
    const int64_t end = EndOfPeriod(DaysOfASeason, now);
    // The end is the first moment of the next season. One less falls on the last day of this one,
    // which is the day to show.
    const std::pair<std::string_view, int64_t> moments[] = {{"{season_start}", end - DaysOfASeason * Day},
                                                            {"{season_end}", end - 1}};
    for (const auto& [mark, moment] : moments)
        for (size_t at = 0; (at = html.find(mark, at)) != html.npos;)
            html.replace(at, mark.size(), DateOf(moment));
    return html;
}

}  // namespace

std::optional<SitePage> SitePage::At(const std::string& path, int64_t now) {
    const std::string html = "text/html; charset=utf-8";
    if (const auto rates = gacha::RatesPage(path))
        return SitePage{html, *rates};
    if (!path.starts_with(site))
        return {};
    const std::string name = path.substr(site.size());
    // The name comes from the request and becomes part of a file's path, so it is checked before
    // the lookup.
    if (!N7::Utils::PathUtil::IsSafeName(name))
        return {};
    const bool isPicture = name.starts_with(pictures) && name.ends_with(".png"),
               isStyle = name.ends_with(".css");
    // "art/a.png" is looked up as it is, "a.css" as "pages/a.css", and "terms" as
    // "pages/terms.html".
    const auto file = engine::Content::Find(isPicture ? name : "pages/" + name + (isStyle ? "" : ".html"));
    if (!file)
        return {};
    const std::string bytes = engine::Files::Read(*file);
    return isPicture ? SitePage{"image/png", bytes}
           : isStyle ? SitePage{"text/css", bytes}
                     : SitePage{html, Filled(bytes, now)};
}

}  // namespace server
