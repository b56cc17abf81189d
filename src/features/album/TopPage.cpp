/*
 * Leads from the album's buttons to the list of a category, and shows which categories hold
 * something new. Buttons and the controller's changeType both end in Open, which notes the choice
 * for the way back and picks the page. Story, memories and events share the next page and differ
 * in the AlbumData they hand over; the rest have pages of their own. Badges are drawn from what
 * the footer knows.
 */
#include "app/text/TextIds.h"
#include "features/album/AlbumPage.h"
#include "ui/bars/FooterManager.h"

namespace N7::StoryAlbum {

using engine::Ref;
using engine::Routine;
using Utils::TextData;
using Category = AdventureCategory;
using ChangeType = StoryAlbumRootController::ChangeType;
using IDs = TextData::IDs;

// One button for each category. It goes on by itself, silently, to the list that the album is opened with.
class TopPage : public AlbumPage {
public:
    Ref<BasePage> listPage, cartoonPage, birthdaySubPage;
    Ref<engine::Button> storyBtn, dayBtn, eventBtn, charaBtn, cartoonBtn, birthdayBtn;
    Ref<engine::Node> bingoBadge;
    MEMBERS(TopPage, AlbumPage,
            required(listPage, cartoonPage, birthdaySubPage, storyBtn, dayBtn, eventBtn, charaBtn, cartoonBtn,
                     birthdayBtn, bingoBadge))

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;

private:
    void ShowBadges();
    Routine RenewBadges();
    Routine Open(ChangeType list);
    Routine GotoCharaAdvList();
    void Show(BasePage& page, std::any data);
};

COMPONENT(TopPage)

namespace {

// A new object at each call is what makes the receiving page rebuild, since it compares pointers
// with the one it showed last.
engine::Shared<AlbumData> Titled(IDs title, Category category) {
    return engine::MakeShared<AlbumData>(AlbumData{TextData::Get(title).text, category});
}

}  // namespace

void TopPage::OnStart() {
    const auto leads = [this](const engine::Button& button, ChangeType list) {
        button.Clicked().Subscribe(this, [this, list] { Start(Open(list)); });
    };
    leads(*storyBtn, ChangeType::ToStage);
    leads(*dayBtn, ChangeType::ToMemories);
    leads(*eventBtn, ChangeType::ToEvent);
    leads(*charaBtn, ChangeType::ToCharacter);
    leads(*cartoonBtn, ChangeType::ToCartoon);
    leads(*birthdayBtn, ChangeType::ToBirthday);
}

void TopPage::OnAppearWindow(const std::any&) {
    // Draws what is known at once; RenewBadges draws again when the reply has come.
    ShowBadges();
    // Taking the value out makes the jump happen once. Without that, coming back to this page
    // would open the same list again.
    if (const ChangeType list = std::exchange(Album().changeType, ChangeType::None); list != ChangeType::None)
        Start(Open(list));
    else
        Start(RenewBadges());
}

Routine TopPage::RenewBadges() {
    // The footer is updated inside this call, so drawing before it ends would show the old state.
    co_await Album().RenewBadges();
    ShowBadges();
}

void TopPage::ShowBadges() {
    const auto mark = [](const engine::Button& button, Category category) {
        button.node->Child("Badge")->SetActive(StoryAlbumRootController::HasNew(category));
    };
    mark(*storyBtn, Category::Story);
    mark(*birthdayBtn, Category::Birthday);
    mark(*charaBtn, Category::Chara);
    mark(*dayBtn, Category::Day);
    mark(*eventBtn, Category::Event);
    const auto* footer = FooterManager::Instance();
    // Without a footer the mark is off, like those of the categories.
    bingoBadge->SetActive(footer && *footer->HasBingoExchangable);
}

Routine TopPage::Open(ChangeType list) {
    co_await Settle();
    // Read later by the controller's Cache and Place, which carry it over a change of scene.
    Album().opened = list;
    if (list == ChangeType::ToStage)
        GotoNextPage(Titled(IDs::Albm_Story, Category::Story));
    else if (list == ChangeType::ToMemories)
        GotoNextPage(Titled(IDs::Albm_Day, Category::Day));
    else if (list == ChangeType::ToEvent)
        GotoNextPage(Titled(IDs::Albm_Event, Category::Event));
    else if (list == ChangeType::ToBirthday)
        Show(*birthdaySubPage, Titled(IDs::Albm_Birthday, Category::Birthday));
    else if (list == ChangeType::ToCartoon)
        Show(*cartoonPage, {});
    else
        co_await GotoCharaAdvList();
}

Routine TopPage::GotoCharaAdvList() {
    // Comes first because it also renews the badges that HasNew reads next.
    co_await Album().LoadAlbumList();
    // The introductions open as one list, so the whole category is marked as seen with a single
    // call, and the call is spared when nothing is new.
    if (StoryAlbumRootController::HasNew(Category::Chara))
        co_await Album().ShowStoryBadge(static_cast<int32_t>(Category::Chara), -1);
    Show(*listPage, ChapterList{Category::Chara});
}

// For pages that are reached by their id instead of by GotoNextPage.
void TopPage::Show(BasePage& page, std::any data) {
    Album().SwitchWindow(page.pageView->pageId, pageView.get(), std::move(data));
}

}  // namespace N7::StoryAlbum
