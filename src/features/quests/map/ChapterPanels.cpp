/*
 * Decides which buttons, labels and side screens a chapter offers beside its map. SetupPanels
 * stores the chapter and the address of its detail page, then switches each panel by the kind of
 * chapter. The button handlers read that stored state later, so it has to be set before they are
 * used. Event items are read in routines of their own and reach the header when the answer
 * arrives.
 */
#include "features/quests/map/ChapterPanels.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "features/quests/event/RewardRootController.h"
#include "features/quests/map/MapNames.h"
#include "features/quests/map/SideScreens.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/WebViewDialogs.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using N7::Scene::ScenePathList;
using N7::Story::OpenOver;
using N7::Utils::TextData;

COMPONENT(ChapterPanels)

namespace {

constexpr int64_t MostPointsShown = 99'999'999;
constexpr engine::Vec2 DetailPageSize{1580, 600};

// A chapter that is no event counts as main story, whatever type its row carries.
StoryEventType KindOf(const ChapterData& chapter) {
    const auto master = chapter.MasterData();
    return master->is_event ? master->EventType() : StoryEventType::MainScenario;
}

// Three help pages. A collaboration takes precedence over a rerun: it keeps pictures 901 to 903
// and changes just the title of the third page, while a rerun takes 911 to 913 and has its own
// third title.
std::vector<CommonHelpPopup::PageData> HelpFor(const ChapterData& chapter) {
    const bool isCollaboration = chapter.MasterData()->IsCollabEvent();
    const bool isRerun = !isCollaboration && chapter.isPlayback();
    const int64_t firstPicture = isRerun ? 911 : 901;
    const std::string booth = isCollaboration ? "コラボ限定交換所について"
                              : isRerun       ? "復刻イベント交換所について"
                                        : TextData::Get(TextData::IDs::ScenarioEvent_HelpPopup_Title3).text;
    return {{TextData::Get(TextData::IDs::ScenarioEvent_HelpPopup_Title1).text, firstPicture},
            {TextData::Get(TextData::IDs::ScenarioEvent_HelpPopup_Title2).text, firstPicture + 1},
            {booth, firstPicture + 2}};
}

}  // namespace

void ChapterPanels::SetupPanels(const ChapterData& shownChapter, const EpisodeData& episode) {
    using enum StoryEventType;
    // A copy, so the handlers do not depend on the caller's object.
    chapter = shownChapter;
    detailUrl = episode.detail_url;
    const bool isEvent = chapter.MasterData()->is_event;
    const StoryEventType kind = KindOf(chapter);

    // The range relies on the order of the enumerators: a type placed between DropEvent and
    // ScenarioEvent would get the button too. Events are not checked for a page address, whereas
    // story chapters show the button only if they have one.
    eventDetailButton->SetActive(isEvent ? kind >= DropEvent && kind <= ScenarioEvent : !detailUrl.empty());
    eventDetailText->text = isEvent ? "イベント詳細" : "ソラネの手帳";
    // Hidden for events, and for story chapters while a tutorial is running.
    openSubScenarioButton->SetActive(!isEvent && !N7::Tutorial::TutorialRootController::Tutee());
    subScenarioIcon->sprite =
        N7::GameResourceManager::Instance()->GetStoryIconImage(0, MapNames::ScenarioOpen);
    staminaDisplayButton->SetActive(kind == DailyDungeon);
    pointBase->SetActive(kind == CollectEvent);
    // Cut for display only; OpenRewards hands over the full points.
    pointText->text = ToText(std::min(chapter.stack_point, MostPointsShown), "N0");
    openSubCartoonButton->SetActive(kind == CartoonEvent);
    openSubExchangeBoothButton->SetActive(kind == ScenarioEvent);
    openscenarioEventPopupButton->SetActive(kind == ScenarioEvent);
    scenarioEventHeader->node->SetActive(kind == ScenarioEvent);
}

void ChapterPanels::ExplainOnce(const ChapterData& shownChapter) {
    // Stored first because ScenarioEventPopUp builds its pages from the member.
    chapter = shownChapter;
    // The kind is tested before the exchange, so visiting another kind of chapter does not use up
    // the one explanation. The exchange marks it as shown and tells whether it already was.
    if (KindOf(chapter) != StoryEventType::ScenarioEvent ||
        std::exchange(UserManager::Cache().AlreadyShowScenarioEventHelp, true))
        return;
    UserManager::SaveCache();
    ScenarioEventPopUp();
}

// Starts two independent routines and returns at once; neither waits for the other.
void ChapterPanels::UpdateUpdateEnhancementItems(int64_t chapterId) {
    Start(N7::Data::Renew(N7::Data::PlayerList::EnhancementItems));
    Start(ReadEventItems(chapterId));
}

engine::Routine ChapterPanels::ReadEventItems(int64_t chapterId) {
    // The header is filled after the answer. The id was passed by value, so a change of chapter in
    // the meantime does not alter it.
    scenarioEventHeader->Init(co_await Ask<N7::Entities::EventItemsEntity>().Quietly(), chapterId);
}

void ChapterPanels::OpenNews() {
    Dialog<GenericWebViewDialog>(
        "Layouts/Prefabs/Modal/Story/EventDetails",
        [url = detailUrl, title = eventDetailText->text](GenericWebViewDialog& dialog) {
            dialog.SetupHeader(title);
            dialog.SetUpWebview(url, {}, DetailPageSize);
        });
}

void ChapterPanels::OpenRewards() {
    // The reward screen looks for rewards by this master id, and marks them as reached by the
    // points.
    OpenOver(ScenePathList::Reward, N7::Event::RewardChapterData{chapter.master_id, chapter.stack_point});
}

void ChapterPanels::OpenAlbum(int category) {
    N7::Scene::SceneTransfer::LoadSceneSingle(ScenePathList::StoryAlbum, {}, category);
}

void ChapterPanels::OpenExchangeBooth() {
    OpenOver(ScenePathList::ExchangeBooth, BoothOfEvent{chapter.master_id});
}

void ChapterPanels::ScenarioEventPopUp() {
    Instantiate(*scenarioEventPopup).GetInChildren<CommonHelpPopup>()->SetData(HelpFor(chapter));
}
