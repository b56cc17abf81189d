/*
 * Declares the page that shows a chapter as a map and holds what it remembers between visits. One
 * object serves many arrivals: OnStart hooks up the controls, OnAppearWindow reads and builds
 * anew, and OnDissapearWindow clears the map but leaves the fields. The routines wait for the
 * server and for dialogs, so the handlers check doneLoading or the dialogs before they act.
 */
#pragma once

#include "features/quests/QuestSession.h"
#include "features/quests/dialogs/SelectStagePageDialogHelper.h"
#include "features/quests/map/ChapterPanels.h"
#include "features/quests/map/EpisodeBoardView.h"
#include "features/quests/map/MapBackground.h"
#include "features/quests/map/StageMap.h"
#include "screens/BaseView.h"
#include "ui/figures/NavigatorBehaiviour.h"

// The map of the selected chapter, where a stage is chosen and its result is told.
class SelectStagePage : public N7::View::BaseView,
                        public N7::View::IPageViewOnAppear,
                        public N7::View::IPageViewOnDissapear {
public:
    engine::Ref<StageMap> map;
    engine::Ref<MapBackground> scenery;
    engine::Ref<ChapterPanels> panels;
    // Until its IsDone is true, a press on a stage is ignored and the loading after a battle
    // waits.
    engine::Ref<N7::Story::SelectStagePageDialogHelper> dialogHlp;
    engine::Ref<EpisodeBoardView> episodeBoardView;
    engine::Ref<NavigatorBehaiviour> naviChara;
    engine::Ref<engine::Text> starCount, clearAlertText;
    // Its node is active exactly as long as an announcement runs, so nothing else should switch
    // it.
    engine::Ref<engine::CanvasGroup> clearAlert;
    engine::Ref<engine::Node> difficultyBase;
    // The place in the list is the difficulty. It needs at least MapContentItem::Difficulties
    // entries, as the loops reach them with at().
    std::vector<engine::Ref<engine::Button>> difficultyButton;
    engine::Ref<engine::Button> openStrategyButton;
    engine::Ref<engine::Node> reloadButton;  // stands there when the map could not be read
    MEMBERS(SelectStagePage, BaseView,
            required(map, scenery, panels, dialogHlp, episodeBoardView, naviChara, starCount, clearAlertText,
                     clearAlert, difficultyBase, difficultyButton, openStrategyButton, reloadButton))
    ACTIONS(SetDifficulty, Reload, ResetPageAndPos)

    void SetDifficulty(int diff);
    // Goes through the whole arrival again, which also hides the reload button. The empty argument
    // does no harm, since OnAppearWindow does not read it.
    void Reload() { OnAppearWindow({}); }
    // Changes nothing on the screen, and overrideCharPos stays.
    void ResetPageAndPos() { cache = {}; }  // forgets page, figure and difficulty

    void OnStart() override;
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;
    void OnDestroy() override;

private:
    // --- Coming to the map
    engine::Routine Appear();
    engine::Routine Load();
    engine::Routine Open(int64_t chapterId);
    engine::Routine ReadProgressOf(int64_t chapterId);
    engine::Routine ReturnWith(N7::Data::StoryResultData result);
    bool Tell(const N7::Data::StoryResultData& result);  // true when episodes may have opened
    engine::Routine AllIsTold();
    void TakeOverPosition();
    // False when the chapter is unknown and the page is already being left.
    bool Enter(int64_t chapterId);
    // The last step of Open and ReturnWith; needs currentChapter.
    engine::Routine LoadQuests();
    void TakeSavedPosition();

    // --- Showing it
    void ChangeStory();
    void ShowPage(int page);
    void UpdateViewOnPageChange(int page);
    void ShowNavigator(const N7::Data::AbstractMasterEpisodeData& episode);
    void ShowDifficulties(const MapContentItem& page);
    void TellWhatOpensNextEpisode();
    void Announce(const std::string& condition);  // nothing while another one is in sight

    // --- Leaving it
    void OnPressStage(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);
    engine::Routine OfferBattle(N7::Data::StageData stage, N7::Data::EpisodeData episode);
    engine::Routine OfferStory(N7::Data::StageData stage, N7::Data::EpisodeData episode);
    void BattleConfirmation(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);
    void NoFriendBattleConfirmation(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);
    void BattleAutoPlayConfirmation(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);
    void BattleConfirmationSettings(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);
    void Select(const N7::Data::StageData& stage, const N7::Data::EpisodeData& episode);

    // Empty until Enter has succeeded for the first time.
    engine::Shared<N7::Data::ChapterNode> currentChapter;
    // The index is also the page number on the map.
    StageMap::Episodes episodeList;  // by number
    // What is on show now; copied to the session at each change of page and each choice of a
    // stage.
    SelectQuestCache cache;
    // Empty too when that position lies in another chapter than the selected one.
    std::optional<SelectQuestCache> loadedCache;  // from before the sortie
    int64_t overrideCharPos = -1;                 // the figure stands there rather than on the newest stage
    // Set at the very end of LoadQuests, so Appear takes it as the sign of success.
    bool doneLoading = false;
};
