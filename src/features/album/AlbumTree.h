#pragma once

#include <algorithm>
#include <limits>
#include <map>
#include <memory>

#include "assets/IADVData.h"
#include "data/api/Album.h"

namespace N7::StoryAlbum {

using Data::AdventureCategory;
using Adv = std::shared_ptr<IADVData>;
using Advs = std::vector<Adv>;

struct ChapterData {
    int64_t id = 0;  // of the episode
    std::string title, label;
    Advs advs;

    bool HasNotYetWatched() const;
};
using Chapters = std::vector<ChapterData>;

// A sub-category: a chapter of the story, an event, somebody's birthday.
struct ScenarioData {
    int64_t subCategoryId = 0, categoryId = 0;
    std::string subCategory;
    Chapters chapters;

    bool Is(AdventureCategory category) const { return categoryId == static_cast<int64_t>(category); }
    bool HasNotYetWatched() const { return std::ranges::any_of(chapters, &ChapterData::HasNotYetWatched); }
};

// The player's books by category, sub-category and episode. All keep the order in which their first book
// came.
class AlbumTree {
public:
    using Books = engine::OrderedMap<std::string, Entities::BookData>;
    static constexpr int64_t All = std::numeric_limits<int32_t>::max();  // of the sub-categories

    // Leaves out books without a row, and those of no category.
    void SelectAdventureData(const Books& books);
    std::vector<ScenarioData> GetScenarioTree(AdventureCategory category, int64_t subCategoryId = All) const;
    Chapters GetChapterData(AdventureCategory category, int64_t subCategoryId) const;
    // What is played after `adv`: nothing follows the last one, or a character's introduction.
    static Advs GetADVList(const Adv& adv, const Advs& advs);

private:
    void Add(const Adv& adv);

    std::map<AdventureCategory, std::vector<ScenarioData>> scenarioTree;
};

}  // namespace N7::StoryAlbum
