/*
 * Runs the mission screen: loads both lists, answers taps on missions and shows the rewards. A tap
 * on a completed mission goes to Report, which sends it, updates the possessions, shows the
 * rewards step by step and then reads the lists anew. A tap on any other goes to OfferToTry, which
 * may lead to another screen. LoadMission is what fills the view, and errand holds the routine of
 * the last tap, so that a change in stamina items does not reload the lists in the midst of it.
 */
#include "features/missions/MissionSceneRootController.h"

#include "app/text/TextIds.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/common/Destination.h"
#include "features/missions/BotamochiGetController.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/figures/EffectCreator.h"
#include "ui/overlays/EffectOnStage.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::Mission {

COMPONENT(MissionSceneRootController)

namespace {

using Scene::SceneTransfer;
using Utils::TextData;
using IDs = TextData::IDs;

// The lambda captures its values by copy, so the dialog needs nothing from the caller once this
// returns.
Modal ShowRewards(std::vector<MissionReward> rewards, IDs title, std::string message) {
    return Dialog<ModalComponent>("Layouts/Prefabs/Modal/EmptyRewardDialog", [=](ModalComponent&,
                                                                                 ModalComponents& parts) {
        parts["title"]->SetText(title);
        parts["desc"]->SetText(message);
        engine::Node& grid = *engine::Instantiate(engine::LoadTemplate("Layouts/Prefabs/Mission/RewardGrid"),
                                                  parts["base"]->node)
                                  .Child("View/Content/Rewards");
        const engine::Node& cell = engine::LoadTemplate("Layouts/Prefabs/Mission/RewardCell");
        for (const MissionReward& reward : rewards)
            engine::Instantiate(cell, &grid).Get<MissionRewardReport>()->SetItemData(reward);
    });
}

// The menu of the cards goes on to the parties by itself.
std::string NameOf(const Scene::APISceneInfo& where) {
    using Scene::ScenePathList;
    return where.sceneParam == "deck" ? ScenePathList::GetDisplayName(ScenePathList::ShortCuts::Deck)
                                      : where.sceneName;
}

}  // namespace

std::string MissionSceneRootController::OwnScene() const {
    return Scene::ScenePathList::Mission;
}

void MissionSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    missionPageView->Selected().Subscribe(
        this, [this](const std::tuple<MissionCategory, MissionData>& choice) {
            const auto& [category, mission] = choice;
            // The arguments are copied into the routine, which may still run when the reference to
            // the choice is gone.
            errand = Start(mission.Completed() ? Report(category, mission.id) : OfferToTry(mission));
        });
    // The counterpart of Place: the type asked for here has to match what Place stores. Without a
    // kept page the pointer is null and the scroll stays where it is.
    if (const auto* box = PlaceBefore<int>())
        missionPageView->MissionPageScroll->CurrentPage() = *box;
    Start(LoadMission());
    Scene::Destination::AfterEachShopVisit(*this, [this] { Start(LoadMission()); });
    // The header serves snacks above this screen. A report reads the lists itself, after its rewards.
    Data::DataStore::Changes(Data::PlayerList::StaminaItems).AtEndOfFrame().Subscribe(this, [this] {
        if (!errand.IsRunning())
            Start(LoadMission());
    });
}

std::any MissionSceneRootController::Place() {
    // Empty when there is no view left to ask, as Hide may have destroyed it.
    return missionPageView ? std::any(*missionPageView->MissionPageScroll->CurrentPage()) : std::any();
}

void MissionSceneRootController::CloseMission() {
    SceneTransfer::Back();
}

void MissionSceneRootController::Hide() {
    if (missionPageView)
        engine::Destroy(missionPageView->node);
}

void MissionSceneRootController::OnDoMission(const Scene::APISceneInfo& sceneInfo) {
    Scene::Destination::Open(sceneInfo);
}

engine::Routine MissionSceneRootController::LoadMission() {
    // Both replies are in hand before the view is touched, so the two boxes are redrawn together.
    const auto missionResult = co_await Ask<MissionListEntity>();
    const auto dailyMissionResult = co_await Ask<DailyMissionListEntity>();
    UserManager::Cache().mission_beginner_complete = missionResult.beginner_complete;
    UserManager::SaveCache();
    // The view may have gone while the replies were awaited; the cache above is saved even then.
    if (!missionPageView)
        co_return;
    // Daily goes first because boxes keep the order in which they are first drawn. If the daily
    // list is empty at the first load, the normal box takes the first tab and keeps it.
    missionPageView->SetData(dailyMissionResult);
    missionPageView->SetData(missionResult);
}

// Both lists: a daily report counts for other missions too.
engine::Routine MissionSceneRootController::RefleshData() {
    HeaderManager::Instance()->LoadData();
    co_await LoadMission();
}

// What other screens read from the cache, and the footer's badge of a new title.
void MissionSceneRootController::UpdatePossessions(const UpdateEntityData& result) {
    // One entry for each reward, so a category can appear more than once: two rewards of one kind
    // and a title give three entries.
    std::vector<Data::ItemCategory> kinds;
    for (const auto* rewards : {&result.mission_rewards, &result.achievement_count_rewards})
        for (const MissionReward& reward : *rewards)
            kinds.push_back(reward.item_category);
    // The answers can come after this screen is gone, hence the wrapped callbacks.
    Utils::DataUtil::UpdateDataByItemCategory(
        kinds, false, true,
        engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); }),
        engine::WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }));
    FooterManager* const footer = FooterManager::Instance();
    if (footer && std::ranges::count(kinds, Data::ItemCategory::RecordTitle))
        footer->UpdateBadge();
}

// Takes one mission from the request to the redrawn lists. Each co_await holds back the next step
// until the one before is over, so the dialogs never overlap.
engine::Routine MissionSceneRootController::Report(MissionCategory category, int64_t id) {
    const bool isDaily = category == MissionCategory::Daily;
    // Only daily missions hang on the date; a report of one ends here, before any request, when
    // the check fails.
    if (isDaily && !CheckUpdateDate())
        co_return;
    const UpdateEntityData::Request request{id};
    const auto refused = [this](const ErrorInfo& error) {
        ApiErrorCallback(error);
        // An error without a code leaves the lists as they are.
        if (!error.errorCode.empty())  // to the server the day may be over already
            Start(RefleshData());
    };
    // Both kinds of reply end up in one type, so the steps below need not tell them apart, save
    // for the title.
    UpdateEntityData result;
    if (isDaily)
        result = co_await AskPut<DailyMissionUpdateEntity>(request).OnError(refused);
    else
        result = co_await AskPut<MissionUpdateEntity>(request).OnError(refused);
    // Comes before the dialogs, so the update is under way while the player still looks at the
    // rewards.
    UpdatePossessions(result);
    co_await ShowRewards(result.mission_rewards,
                         isDaily ? IDs::Mission_Daily_Reward_title : IDs::Mission_Reward_title,
                         result.reward_message);
    // Rewards for the number of missions done follow those of the mission itself: first the effect
    // until a tap, then half a second of real time, then a dialog of their own.
    if (!result.achievement_count_rewards.empty()) {
        co_await ShowEffect(result.achievement_count_animation);
        const Busy busy;
        co_await engine::RealSeconds(0.5);
        co_await ShowRewards(result.achievement_count_rewards, IDs::Mission_AchiementReward_title,
                             result.reward_message);
    }
    // Waits for the last dialog, so the lists do not change while rewards are on show.
    co_await RefleshData();
}

// Until a tap.
engine::Routine MissionSceneRootController::ShowEffect(Animation cast) {
    const engine::Ref<BotamochiGetController> effect =
        EffectCreator::Create<BotamochiGetController>("Effects/Prefabs/Edit_Home_BotamochiGet_001");
    effect->bgp = {static_cast<int32_t>(cast.making_character_master_id),
                   static_cast<int32_t>(cast.target_character_master_id), cast.target_voice_id};
    // A local of the routine, so it lasts through the wait below and goes when the tap ends the
    // routine.
    const UI::EffectOnStage onStage(effect->node);
    co_await UI::FullScreenTap::OnTapObservable();
}

// A mission with no screen to go to gets just a notice with its title. Otherwise the scene changes
// only after the player agrees. The mission is taken by value because the routine outlives the tap
// that began it.
engine::Routine MissionSceneRootController::OfferToTry(MissionData mission) {
    const auto where = Scene::ScenePathList::GetSceneInfo(mission.transition_screen_kind);
    if (where.IsEmpty())
        co_await Notice("Confirm", TextData::Format(IDs::Mission_Confirm_Try, mission.title));
    else if (co_await Confirm("Confirm", TextData::Format(IDs::Mission_Confirm_Move, NameOf(where)), "Ok",
                              "Cancel")
                 ->SetSpends(false))
        OnDoMission(where);
}

}  // namespace N7::Mission
