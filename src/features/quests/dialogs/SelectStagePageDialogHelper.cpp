/*
 * Opens the dialogs of the map and carries out what follows from them. A clear dialog, once its
 * turn comes, fills itself and returns the rewards it shows; these light the badge, queue offers
 * to read new stories, start the reading of combined cards and renew the player's data. When that
 * dialog is done, the combined cards are shown while the other dialogs are held back. Callbacks
 * can run long after the call that queued them, so they hold a Ref to the helper and test it
 * before use.
 */
#include "features/quests/dialogs/SelectStagePageDialogHelper.h"

#include "app/device/Platform.h"
#include "data/api/APICallBack.h"
#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "data/master/AdventureTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "engine/scene/World.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/quests/StoryReading.h"
#include "features/quests/dialogs/StageClearDialog.h"
#include "features/quests/dialogs/StageDetailDialog.h"
#include "features/quests/map/SideScreens.h"
#include "features/quests/result/CombinedCards.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7::Data;
using N7::Scene::ScenePathList;
using N7::Utils::APICallBack;

namespace N7::Story {

COMPONENT(SelectStagePageDialogHelper)

namespace {

constexpr const char* DetailBoard = "Layouts/Prefabs/Modal/StageDetailBoard";
constexpr const char* RestrictionBoard = "Layouts/Prefabs/Modal/RestrictionDetailBoard";
constexpr const char* ClearBoard = "Story/StageClearDialog";

void ShowUdonDialog(engine::Ref<StageDetailDialog> board) {
    // The answer follows the order of the two labels: 0 leads to card enhancement, 1 to the shop
    // page for more capacity. The board beneath is closed first with false, as a yes would mean a
    // sortie; it may already be gone, hence the test.
    const auto makeRoom = [board](int way) {
        if (board)
            CloseDialog(*board, false);
        if (way == 1)
            OpenOver(ScenePathList::Shop, std::string(ScenePathList::BuyBoxCapacity));
        else
            Scene::SceneTransfer::LoadSceneAdditive(
                ScenePathList::GetScenePath(ScenePathList::ShortCuts::CardEnhancement));
    };
    ModalObject::PopupExtra(ModalCreatorTemplatesName::GenericMsgBoxCancel, "Stage_Alert_FullUdonTitle",
                            "Stage_Alert_FullUdonMessage", "Stage_Alert_FullUdonGo", makeRoom, {}, false,
                            {"Stage_Alert_FullUdonEnhance", "Stage_Alert_FullUdonExpand"})
        ->SetPreferedSize({1120, 420})
        ->PushPopup();
}

// What the map had still to tell would lie over the story.
void LeaveMap() {
    ModalController::Instance()->DropAll();
}

void Read(const Row<MasterAdventureData>& book) {
    // A book whose file_id is missing or blank has no scene to load, so nothing happens and the
    // waiting dialogs are kept.
    if (book->file_id.value_or("").find_first_not_of(" \t\r\n") == std::string::npos)
        return;
    LeaveMap();
    StoryReading::LoadADVScene(*book->file_id, ScenePathList::Story_Sub,
                               std::make_shared<IADVData>(IADVData{book}));
}

void ReadFirstOf(const MasterBundleAdventureData& bundle) {
    // The album opens only when the master data lacks the bundle's first book. A first book that
    // is known but has no file ends in Read without a change of scene.
    if (const auto first = MasterDataStore::GetAdventureData(bundle.adventure_book_1_id))
        return Read(first);
    LeaveMap();
    constexpr bool leadsBack = true;
    // By its bare name it begins anew, and not with the list of an earlier visit.
    StoryReading::LoadSceneSingle(ScenePathList::GetScenePath(ScenePathList::ShortCuts::StoryAlbum), {},
                                  leadsBack);
}

// Name and action are held by the callbacks themselves, because the dialog may have to wait its
// turn until after the reward is gone.
void OfferMemory(const MasterItemData& memory, std::function<void()> read) {
    DialogInTurn<NewMemoryDialog>(
        "Story/NewMemoryDialog",
        [name = memory.name](NewMemoryDialog& dialog) { dialog.SetName(name.value_or("")); },
        [read = std::move(read)](NewMemoryDialog&) { read(); });
}

// Rewards of other categories, and ids that the master data does not know, offer nothing.
void OfferMemory(const StageReward& reward) {
    if (reward.category == ItemCategory::AdventureBook)
        if (const auto book = MasterDataStore::GetAdventureData(reward.contentId))
            OfferMemory(*book, [book] { Read(book); });
    if (reward.category == ItemCategory::BundleAdventureBook)
        if (const auto bundle = MasterDataStore::GetBundleAdventureData(reward.contentId))
            OfferMemory(*bundle, [bundle] { ReadFirstOf(*bundle); });
}

void AskForRating() {
    ModalObject::CreateModal("Story/RatingDialog")
        ->OnSuccess([](ModalComponents&) { APICallBack::OpenStorePage(); })
        ->ShowPopup();
}

}  // namespace

void SelectStagePageDialogHelper::OnStart() {
    // While cards are combining, this empty action takes the back key, so that it does nothing
    // else in the meantime.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [this] { return isCombining; }, [] {});
}

Modal SelectStagePageDialogHelper::ShowUdonFullDialog(const StageData& stage, const ChapterData& chapter) {
    const auto limit = MasterDataStore::GetLimitID(stage.MasterData()->battle_limit_table_id);
    return DialogInTurn<StageDetailDialog>(
        limit ? RestrictionBoard : DetailBoard, [=](StageDetailDialog& board) {
            if (DataStore::IsFullEnhancementItem())
                ShowUdonDialog(&board);
            board.SetupDialog(stage, stage.MasterData()->number, chapter.MasterData());
            board.SetupAutoClearButton(stage);
            if (limit)
                board.node->Get<RestrictionDetailDialog>()->SetupIcon(limit->GetEnableId());
        });
}

void SelectStagePageDialogHelper::ShowClearDialog(const StageData& stage, ClearType type) {
    const StageRow master = stage.MasterData();
    const engine::Ref<SelectStagePageDialogHelper> self(this);
    const auto fill = [=](StageClearDialog& dialog) {
        // The follow-up waits until the dialog is filled, because only then is it known which
        // rewards found a line.
        const auto rewards = dialog.SetupData(*master, type);
        if (self)
            self->FollowUp(rewards);
    };
    const auto combine = [self](StageClearDialog&) {
        // There is a reading only if PrepareCombining found a card that the player already owned;
        // otherwise the dialog ends without more ado.
        if (self && self->cardReading)
            self->Start(self->ShowCombining());
    };
    DialogInTurn<StageClearDialog>(ClearBoard, fill, combine);
    // Asks after a plain StageClear at difficulty 0 in a listed episode, on a platform with a
    // store. By default a clear in episode 1002 qualifies; the same at difficulty 1, or for its
    // stars, does not.
    if (type == ClearType::StageClear && master->difficulty == 0 && Platform::Current().HasStore() &&
        std::ranges::count(episodeIdToOpen, master->episode_id) > 0)
        engine::AfterFrames(1).Subscribe(this, [] { AskForRating(); });
}

void SelectStagePageDialogHelper::FollowUp(const std::vector<StageReward>& rewards) {
    std::vector<ItemCategory> categories;
    for (const StageReward& reward : rewards) {
        if (reward.category == ItemCategory::BraveSystem)
            openStrategyButton->ShowBadge();
        OfferMemory(reward);
        categories.push_back(reward.category);
    }
    // Looks up the owned cards before the update below is requested; afterwards a card just won
    // could pass for one owned before.
    PrepareCombining(rewards);
    Utils::DataUtil::UpdateDataByItemCategory(categories, false, false, APICallBack::Error,
                                              APICallBack::Timeout);
}

// Collects the owned form of each rewarded card and starts the reading at once, while the dialog
// is still open. With rewards of two cards, one of them owned, the list holds one entry; with none
// owned nothing is read.
void SelectStagePageDialogHelper::PrepareCombining(const std::vector<StageReward>& rewards) {
    std::vector<engine::Shared<CardData>> before;
    for (const StageReward& reward : rewards)
        if (reward.category == ItemCategory::Card)
            if (const auto card = Battle::BattleResult::OwnedFormOf(reward.contentId))
                before.push_back(card);
    // Drops the reading of an earlier dialog, which would otherwise be shown again after this one.
    cardReading.reset();
    if (before.empty())
        return;
    CardAutoCombineController::Dismiss();  // what another screen has left unshown
    cardReading = RunOn(Battle::BattleResult::ReadCombinedCards(before));
}

// The player may close the dialog before the cards have come.
engine::Routine SelectStagePageDialogHelper::ShowCombining() {
    // Set before the first wait, so that IsDone stays false and the back key is held throughout,
    // even when no dialog is open.
    isCombining = true;
    ModalController::Instance()->Stop();
    {
        // The inner block ends Busy as soon as the cards are read, before they appear.
        const Busy busy;
        co_await *cardReading;
    }
    co_await engine::Callback([](engine::Resumer resume) { CardAutoCombineController::Appear(resume); });
    // Lets the waiting dialogs go on once the cards have been dealt with; without it they would
    // stay stopped.
    ModalController::Instance()->Resume();
    isCombining = false;
}

void SelectStagePageDialogHelper::ShowStageDialog(const StageRow& prev, const StageRow& opened,
                                                  ClearType type) {
    const std::pair opening{prev->id, opened->id};
    // The exchange stands first, so the pair is recorded whatever the type. After 10 has opened
    // 11, the same pair straight again returns here, unless it comes with MaxStarClear.
    if (std::exchange(lastOpening, opening) == opening && type != ClearType::MaxStarClear)
        return;
    DialogInTurn<StageClearDialog>(ClearBoard, [=](StageClearDialog& dialog) {
        dialog.SetupDataStage(*prev, *opened, type);
    })->OnModalAppear(ModalControllerAnimation::ModalAnimFadeInUnlock);
}

void SelectStagePageDialogHelper::ShowFreeGachaDialog() {
    ModalObject::CreateModal("Layouts/Prefabs/Modal/Story/FreeGachaPopup")->ShowPopup();
}

// An empty controller is not enough, since the dialogs are stopped while the cards combine.
bool SelectStagePageDialogHelper::IsDone() const {
    return !isCombining && ModalController::Instance()->IsEmpty();
}

}  // namespace N7::Story
