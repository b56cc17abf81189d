/*
 * Sorts the player's books into a tree of category, sub-category and episode, and serves the
 * album's pages from it. SelectAdventureData empties the tree and passes the books it accepts to
 * Add, which finds or makes the branches on the way down. The getters return copies, so a page may
 * sort or keep its list without touching the tree. The stories themselves stay shared, and
 * GetADVList finds one by its pointer.
 */
#include "features/album/AlbumTree.h"

#include "data/master/MasterDataStore.h"
#include "scenario/player/StoriesForLater.h"

namespace N7::StoryAlbum {

using Data::OrEmpty;

bool ChapterData::HasNotYetWatched() const {
    return std::ranges::any_of(advs, [](const Adv& adv) { return !adv->watched; });
}

void AlbumTree::SelectAdventureData(const Books& books) {
    scenarioTree.clear();
    for (const auto& [key, book] : books) {
        const auto master = Data::MasterDataStore::GetAdventureData(book.master_id);
        // The test leans on the order of the enum's values. A book that StoriesForLater holds goes
        // in as unwatched, even when its own flag says otherwise.
        if (master && master->GetCategoryId() >= AdventureCategory::Story &&
            master->GetCategoryId() <= AdventureCategory::Birthday)
            Add(std::make_shared<IADVData>(
                IADVData{master, book.id, book.watched && !StoriesForLater::Has(OrEmpty(master->file_id))}));
    }
}

void AlbumTree::Add(const Adv& adv) {
    const Data::MasterAdventureData& master = *adv->masterData;
    auto& scenarios = scenarioTree[master.GetCategoryId()];
    // Searching and then inserting at the end keeps the order of arrival: sub-categories 5, 2, 5
    // give the list 5, 2.
    auto scenario = std::ranges::find(scenarios, master.sub_category_id, &ScenarioData::subCategoryId);
    if (scenario == scenarios.end())
        scenario = scenarios.insert(
            scenario, ScenarioData{master.sub_category_id, master.category_id, OrEmpty(master.sub_category)});
    Chapters& chapters = scenario->chapters;
    auto chapter = std::ranges::find(chapters, master.episode_id, &ChapterData::id);
    if (chapter == chapters.end())
        chapter = chapters.insert(
            chapter, ChapterData{master.episode_id, OrEmpty(master.sub_category), OrEmpty(master.episode)});
    chapter->advs.push_back(adv);
}

std::vector<ScenarioData> AlbumTree::GetScenarioTree(AdventureCategory category,
                                                     int64_t subCategoryId) const {
    std::vector<ScenarioData> scenarios;
    if (const auto found = scenarioTree.find(category); found != scenarioTree.end())
        for (const ScenarioData& scenario : found->second)
            if (subCategoryId == All || scenario.subCategoryId == subCategoryId)
                scenarios.push_back(scenario);
    return scenarios;
}

Chapters AlbumTree::GetChapterData(AdventureCategory category, int64_t subCategoryId) const {
    const auto scenarios = GetScenarioTree(category, subCategoryId);
    // With All this gives the chapters of the first sub-category, not of the whole category.
    return scenarios.empty() ? Chapters() : scenarios.front().chapters;
}

Advs AlbumTree::GetADVList(const Adv& adv, const Advs& advs) {
    // Compares pointers, so adv must be the very object held in advs. Of a, b, c, asking for b
    // gives c.
    const auto place = std::ranges::find(advs, adv);
    if (place == advs.end() || adv->masterData->GetCategoryId() == AdventureCategory::Chara)
        return {};
    return {place + 1, advs.end()};
}

}  // namespace N7::StoryAlbum
