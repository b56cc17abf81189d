/*
 * Shows one sub-category in two levels on a single page: its chapters, then the stories of the
 * chapter that is tapped. Load fetches the chapters and either reopens the remembered chapter or
 * lets SetData choose the level to begin with. The way back lives in the controller's bookmark:
 * the chapter is noted on a tap, the scroll position just before a story starts. Leaving the page
 * clears the bookmark unless a story was started.
 */
#include "features/album/AlbumPage.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"

namespace N7::StoryAlbum {

using Data::OrEmpty;
using engine::Routine;

// The chapters of a sub-category, then the stories of one. Birthdays and introductions have stories only.
class ListPage : public RowsPage {
public:
    engine::Ref<engine::Button> backBtn;
    MEMBERS(ListPage, RowsPage, required(backBtn))

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    Routine Load(ChapterList list);
    void SetData(AdventureCategory category);
    // Opens the chapter from which a story was started. False when there is none.
    bool RebuildPage();
    void ShowChapters();
    void OnTapChapter(const ChapterData& chapter);
    void ShowAdvs(const std::string& title, Advs stories);
    Routine OnTapADV(Adv adv);
    // Needs a chapter to exist. That is enough, since the tree makes a chapter together with its
    // first story.
    const Data::MasterAdventureData& First() const { return *chapters.front().advs.front()->masterData; }

    // The handlers of the chapter rows refer to elements of this vector, so whoever replaces it
    // must rebuild the rows at once, as Load does.
    Chapters chapters;
    Advs advs;  // whose rows are shown
    bool isShown = false, isInChapter = false;
};

COMPONENT(ListPage)

void ListPage::OnStart() {
    // One handler serves both the button and the back key: from a chapter's stories to the
    // chapters, otherwise to the page before.
    const auto goBack = [this] { isInChapter ? ShowChapters() : GotoBackPage(); };
    backBtn->Clicked().Subscribe(this, goBack);
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [this] { return isShown && ModalController::Instance()->IsEmpty(); }, goBack);
}

void ListPage::OnAppearWindow(const std::any& data) {
    const auto* handed = Scene::Handed<ChapterList>(data);
    if (!handed)
        return;
    isShown = true;
    isInChapter = false;
    // Hidden until ShowChapters or OnTapChapter turns it on. It stays hidden for lists that
    // SetData opens straight at the stories.
    backBtn->node->SetActive(false);
    Start(Load(*handed));
}

Routine ListPage::Load(ChapterList list) {
    co_await Album().LoadAlbumList();
    chapters = Album().Tree().GetChapterData(list.category, list.subCategoryId);
    // The bookmark holds a place, not an id, so it is worked out anew: with one sub-category added
    // in front, 2 becomes 3. If the id is gone, the index equals the size of the list, which
    // StagePage rejects.
    if (auto& index = Album().Position().scenarioIndex) {
        // On the way back others may have come before it.
        const auto all = Album().Tree().GetScenarioTree(list.category);
        index = std::ranges::find(all, list.subCategoryId, &ScenarioData::subCategoryId) - all.begin();
    }
    if (!RebuildPage())
        SetData(list.category);
}

void ListPage::OnDissapearWindow() {
    // The exchange lets a page that was shown clear the bookmark once, and one that got no list
    // leave it alone.
    if (std::exchange(isShown, false))
        Album().ClearIdCache();
}

bool ListPage::RebuildPage() {
    const auto id = Album().Position().selectChapterId;
    const auto chapter = id ? std::ranges::find(chapters, *id, &ChapterData::id) : chapters.end();
    // The first test also covers an empty list, for which First() must not be called.
    if (chapter == chapters.end() || First().GetCategoryId() == AdventureCategory::Chara)
        return false;
    OnTapChapter(*chapter);
    return true;
}

void ListPage::SetData(AdventureCategory category) {
    if (chapters.empty())
        ShowAdvs(category == AdventureCategory::Chara ? "自己紹介" : "", {});
    else if (First().GetCategoryId() == AdventureCategory::Chara)
        ShowAdvs(OrEmpty(First().category), chapters.front().advs);
    else if (First().GetCategoryId() == AdventureCategory::Birthday)
        ShowAdvs(OrEmpty(First().sub_category), chapters.front().advs);
    else
        ShowChapters();
}

void ListPage::ShowChapters() {
    isInChapter = false;
    // Forgets the chapter, so that RebuildPage does not open it again.
    Album().Position().selectChapterId.reset();
    backBtn->node->SetActive(true);
    titleTxt->text = OrEmpty(First().chapter_name);
    RemoveAllItem();
    for (const ChapterData& chapter : chapters) {
        auto* row = &AddRow(chapter.title, chapter.label, chapter.HasNotYetWatched(), PictureOf(chapter));
        row->node->name = "Episode";  // a second quick tap on it must not open the story in its place
        row->button->Clicked().Subscribe(row, [this, &chapter] { OnTapChapter(chapter); });
    }
}

void ListPage::OnTapChapter(const ChapterData& chapter) {
    isInChapter = true;
    backBtn->node->SetActive(true);
    Album().Position().selectChapterId = chapter.id;
    ShowAdvs(chapter.title, chapter.advs);
}

// Takes the stories by value: the chapter keeps its own list for the next visit, while advs
// becomes the queue that OnTapADV passes on.
void ListPage::ShowAdvs(const std::string& title, Advs stories) {
    advs = std::move(stories);
    titleTxt->text = title;
    RemoveAllItem();
    for (const Adv& adv : advs) {
        auto* row = &AddRow(adv->title(), adv->label(), !adv->watched, PictureOf(*adv));
        row->button->Clicked().Subscribe(row, [this, adv] { Start(OnTapADV(adv)); });
    }
    ShowEmptyNote();
    // Taking the value out applies it to one list; the next one opens without it.
    if (const auto scrolled = std::exchange(Album().Position().storiesAt, {}))
        list->SetVertical(*scrolled);
}

Routine ListPage::OnTapADV(Adv adv) {
    if (!co_await Confirm(adv->label(), adv->title(), "Ok", "Cancel")->SetSpends(false))
        co_return;
    // Has to be noted before the scene is left, as the bookmark is what outlives it.
    Album().Position().storiesAt = list->Position().y;
    Album().ShowScenario(adv, advs);
}

}  // namespace N7::StoryAlbum
