/*
 * Holds what the album's pages share: the tree of books, the bingo sheets, the new marks and the
 * bookmark. Pages first await a load and then read its result, which is kept for the life of the
 * controller. The bookmark is global, so it survives the change of scene when ShowScenario leaves
 * for a story. On return OnRestore or OnLoaded sets changeType, and the top page goes on from
 * there.
 */
#include "features/album/StoryAlbumRootController.h"

#include "assets/GameResourceVersion.h"
#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/Bingo.h"
#include "data/api/Home.h"
#include "data/master/CartoonTables.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/FooterManager.h"

using namespace N7::Entities;
using engine::Routine;

namespace N7::StoryAlbum {

COMPONENT(StoryAlbumRootController)

namespace {

engine::Global<StoryAlbumRootController::Bookmark> bookmark;

// The footer keeps the new marks under the category's number as text. Without a footer nothing
// counts as new.
std::vector<int32_t> NewIn(int64_t categoryId) {
    const auto* footer = FooterManager::Instance();
    if (!footer)
        return {};
    const auto found = footer->NewStory.find(std::to_string(categoryId));
    return found == footer->NewStory.end() ? std::vector<int32_t>() : found->second;
}

}  // namespace

std::string StoryAlbumRootController::OwnScene() const {
    return Scene::ScenePathList::StoryAlbum;
}

void StoryAlbumRootController::OnRestore(const Scene::CacheObject& cache) {
    const auto* last = Scene::Handed<ChangeType>(cache.value);
    // The cached value is the list opened last. Introductions open straight from the top page and
    // have no index; the others need one to find their way. Otherwise the scroll position is
    // dropped, lest it be applied to another list.
    if (last && (*last == ChangeType::ToCharacter || Position().scenarioIndex))
        changeType = *last;
    else
        Position().storiesAt.reset();
}

void StoryAlbumRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    Sound::SoundUtil::PlayHomeBGM();
    if (const auto* left = PlaceBefore<Left>(); left && ReturnTo(left->pages)) {
        // The pages are already back, so the top page must not open a list over them. The position
        // is written back from the saved copy, as closing the scene may have cleared the global
        // one.
        changeType = ChangeType::None;
        opened = left->opened;
        Position() = left->position;
    }
    const int* list = Scene::Handed<int>(data);
    if (!CheckUpdateDate() || !list)
        return;
    // Other numbers leave changeType as it was.
    if (*list == static_cast<int>(ChangeType::ToCartoon) || *list == static_cast<int>(ChangeType::ToMemories))
        changeType = static_cast<ChangeType>(*list);
}

void StoryAlbumRootController::OnDestroy() {
    ClearIdCache();
    GlobalNavSceneRootController::OnDestroy();
}

StoryAlbumRootController::Bookmark& StoryAlbumRootController::Position() {
    return *bookmark;
}

void StoryAlbumRootController::ClearIdCache() {
    // Once ShowScenario has set the flag, closing pages and OnDestroy can no longer wipe the
    // bookmark.
    if (!notClearChaptersCache)
        Position() = {};
}

Routine StoryAlbumRootController::LoadAlbumList() {
    if (hasBooks)
        co_return;
    const Busy busy;
    const auto reply = co_await Ask<AlbumListEntity>();
    tree.SelectAdventureData(reply.adventure_books);
    co_await RenewBadges();
    // Set last, so a load that breaks off is made again at the next call.
    hasBooks = true;
}

Routine StoryAlbumRootController::RenewBadges() {
    const auto reply = co_await Ask<BadgeEntity>().Quietly().Try();
    // Without a reply the footer keeps its old badges.
    if (auto* footer = FooterManager::Instance(); footer && reply)
        footer->SetBadgeEntity(*reply);
}

Routine StoryAlbumRootController::LoadBingoSheets() {
    if (bingoSheetCache)
        co_return;
    const auto reply = co_await Ask<BingoSheetEntity>();
    Sheets sheets;
    for (const auto& [id, sheet] : reply.bingo_sheets)
        if (sheet->MasterData())  // one that is newer than our tables can't be drawn
            sheets.push_back(sheet);
    // Lower priority first; equal ones keep the order of the reply. The filter above makes the row
    // safe to read here.
    std::ranges::stable_sort(sheets, {}, [](const auto& sheet) { return sheet->MasterData()->priority; });
    bingoSheetCache = sheets;
}

bool StoryAlbumRootController::IsNew(const ScenarioData& scenario) {
    return std::ranges::count(NewIn(scenario.categoryId), scenario.subCategoryId) > 0;
}

bool StoryAlbumRootController::HasNew(AdventureCategory category) {
    return !NewIn(static_cast<int64_t>(category)).empty();
}

Routine StoryAlbumRootController::ShowStoryBadge(int32_t categoryId, int32_t subCategoryId) {
    const AlbumBadgeShowEntity::Request request{categoryId, subCategoryId};
    co_await AskPut<AlbumBadgeShowEntity>(request);
    if (auto* footer = FooterManager::Instance()) {
        // With 3, 4 and 7 marked, 4 leaves 3 and 7, and -1 leaves none. The lookup may add an
        // empty entry, which HasNew treats like a missing one.
        std::erase_if(footer->NewStory[std::to_string(categoryId)],
                      [&](int32_t id) { return subCategoryId == -1 || id == subCategoryId; });
        footer->UpdateMenuState();
    }
}

void StoryAlbumRootController::ShowScenario(const Adv& adv, const Advs& advs) {
    // Must be set before the scene changes, because the closing pages call ClearIdCache.
    notClearChaptersCache = true;
    const DownloadSetting setting{.NextScene = OwnScene(),
                                  .PrevScene = OwnScene(),
                                  .ScenarioID = adv->file_id(),
                                  .Book = adv,
                                  .NextScenarios = AlbumTree::GetADVList(adv, advs)};
    Scene::SceneTransfer::LoadSceneSingle(Scene::ScenePathList::ScenarioDownload, {}, setting, false);
}

}  // namespace N7::StoryAlbum
