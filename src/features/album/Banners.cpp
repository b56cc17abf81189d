/*
 * Turns a category's sub-categories into banners with a picture id, a voice and a place on the
 * page. BannerOf settles the id first, because both the voice and the sorting look it up in
 * storyBanners.
 */
#include "features/album/Banners.h"

namespace N7::StoryAlbum {
namespace {

struct StoryBanner {
    int64_t image, voice;
};
// In the order of the tale.
constexpr StoryBanner storyBanners[] = {{1, 1},  {10, 9}, {2, 2}, {3, 3},   {4, 4},   {5, 5},
                                        {6, 11}, {7, 6},  {9, 7}, {11, 10}, {12, 12}, {8, 8}};

// The table's end for a banner that it does not hold.
const StoryBanner* PlaceOf(const Banner& banner) {
    return std::ranges::find(storyBanners, banner.scenario.subCategoryId, &StoryBanner::image);
}

Banner BannerOf(const ScenarioData& scenario, size_t index) {
    Banner banner{scenario, index};
    if (scenario.Is(AdventureCategory::Event))
        return banner;
    // Comes before the lookup: sub-category 8 becomes 9, finds the row {9, 7} and gets voice 7.
    if (int64_t& id = banner.scenario.subCategoryId; id == 8 || id == 9)
        id = id == 8 ? 9 : 8;
    if (const StoryBanner* known = PlaceOf(banner); known != std::end(storyBanners))
        banner.voice = known->voice;
    return banner;
}

}  // namespace

std::vector<Banner> BannersOf(const std::vector<ScenarioData>& scenarios) {
    std::vector<Banner> banners;
    // The size before the push is the place in the unsorted list, and the banner keeps it through
    // the sort.
    for (const ScenarioData& scenario : scenarios)
        banners.push_back(BannerOf(scenario, banners.size()));
    // Sorts by address within the table, so unknown banners go last, in their old order.
    if (!scenarios.empty() && scenarios.front().Is(AdventureCategory::Story))
        std::ranges::stable_sort(banners, {}, PlaceOf);
    return banners;
}

}  // namespace N7::StoryAlbum
