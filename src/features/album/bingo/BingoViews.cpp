/*
 * Draws one sheet and plays what an exchange changed on it. ShowContents fills the page, makes a
 * cell for each square and waits while the cells animate themselves, then presents the card prizes
 * one after another. The cells run on their own timers, so the delays in ShowContents and
 * SetupView have to match. The prize view tells its end only by turning its node inactive, which
 * ShowContents waits for. A tap on a square with an unlocked story opens the dialog with its
 * frames.
 */
#include "features/album/bingo/BingoViews.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/master/CartoonTables.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "features/album/bingo/BingoSheet.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/figures/EffectCreator.h"
#include "ui/overlays/FullScreenTap.h"

namespace N7::Cartoon {

COMPONENT(CartoonModal)
COMPONENT(BingoCellView)
COMPONENT(BingoCardGetAnimationController)
COMPONENT(BingoBoxView)

using namespace Data;
using engine::Routine;
using engine::Seconds;
using engine::Shared;

namespace {

// Compares base_card_id and not the card's own id, so another card of the same line counts as
// owned. When the store has no card list the answer is false, and the card passes as new.
bool IsOwned(int64_t cardId) {
    const int64_t line = MasterDataStore::GetCardData(cardId)->base_card_id;
    const auto cards = DataStore::CardData();
    return cards && std::ranges::any_of(*cards, [line](const auto& entry) {
               return entry.second->MasterData()->base_card_id == line;
           });
}

// The first card of the prize that the player has never had; 0 for none.
int64_t NewcomerIn(const std::vector<BingoRewardItem>& prize) {
    for (const BingoRewardItem& item : prize)
        if (item.item_category == static_cast<int32_t>(ItemCategory::Card) && !IsOwned(item.item_master_id))
            return item.item_master_id;
    return 0;
}

}  // namespace

void CartoonModal::Show(const MasterCartoonStoryData& storyData) {
    titleText->text = OrEmpty(storyData.title);
    const auto frames = storyData.GetCartoonFrameData();
    // The slots set the limit: with four slots and three frames the fourth is hidden, and frames
    // beyond the last slot are not shown.
    for (size_t i = 0; i < cartoonImages.size(); ++i) {
        cartoonImages[i]->node->SetActive(i < frames.size());
        if (i < frames.size())
            cartoonImages[i]->sprite = GameResourceManager::Instance()->GetCartoonFrameImage(
                storyData.cartoon_chapter_id, frames[i]->id);
    }
}

// --- A square

void BingoCellView::SetData(const Shared<BingoSquareData>& data) {
    Start(SetupView(data));
    button->Clicked().Subscribe(this, [data] {
        if (!data->story_unlocked)
            return;
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
        DialogInTurn<CartoonModal>(ModalCreatorTemplatesName::CartoonDialog,
                                   [data](CartoonModal& modal) { modal.Show(*data->GetCartoonStoryData()); });
    });
}

Routine BingoCellView::SetupView(Shared<BingoSquareData> data) {
    const auto square = data->MasterData();
    // A square with news is first drawn as it was: veiled if it is opening, dim if only its story
    // unlocks. One that does both goes from veiled straight to the full picture at the end.
    if (data->IsOpenNow() || data->IsStoryUnlockNow()) {
        UpdateView(*square, !data->IsOpenNow(), false);
        co_await Seconds(0.2);
        if (data->IsOpenNow())
            EffectCreator::Create("Effects/Prefabs/Bingo_CellOpen", node);
        co_await Seconds(1.13);
    }
    UpdateView(*square, data->opened, data->story_unlocked);
}

void BingoCellView::UpdateView(const MasterBingoSquareData& square, bool cellOpened, bool storyUnlocked) {
    cartoonImage->node->SetActive(cellOpened);
    lockedObj->SetActive(!cellOpened);
    const auto frame = square.GetCartoonFrameData();
    const int64_t chapter = frame->GetCartoonStory()->cartoon_chapter_id;
    const auto resources = GameResourceManager::Instance();
    if (!cellOpened) {
        const int lastRow = static_cast<int>(lockBgSprites.size()) - 1;
        // Positions count from 1, so 1 to 4 give row 0 and 7 gives 6 / 4 = 1. The clamp keeps rows
        // past the last sprite on that sprite; the list must hold at least one.
        lockedBgImage->sprite = lockBgSprites[std::clamp((square.position - 1) / 4, 0, lastRow)];
        veiledImage->sprite = resources->GetCartoonFrameThumbImage(chapter, frame->id);
        itemImage->sprite = Utils::ResourceUtil::GetItemSprite(square.GetBingoOpenItemData()->image_id);
        priceText->text = "×" + std::to_string(square.bingo_open_item_num);
        return;
    }
    cartoonImage->sprite = storyUnlocked ? resources->GetCartoonFrameThumbImage(chapter, frame->id)
                                         : resources->GetCartoonFrameThumbLockedImage(chapter, frame->id);
}

// --- The prize

void BingoCardGetAnimationController::Show(int64_t cardId, bool isNew) {
    constexpr int HighestWithoutPicture = 400;
    constexpr double BeforeSheSpeaks = 0.5;
    const auto card = MasterDataStore::GetCardData(cardId);
    node->SetActive(true);
    Start(SetFullScreenTap());
    ShowThumbnail(*card);
    charaName->sprite = Utils::ResourceUtil::GetCharacterNameImage(card->character_id);
    charaName->node->SetActive(static_cast<bool>(charaName->sprite));
    const auto resources = GameResourceManager::Instance();
    cardImage->sprite = card->rarity <= HighestWithoutPicture
                            ? resources->GetCardCharacterImage(card->image_id)
                            : resources->GetCardFullSizeImage(card->image_id);
    Sound::Conductor::PlaySE(Sound::SEList::system_se_023);
    if (isNew)
        engine::After(BeforeSheSpeaks, this, [cardId] { Sound::SoundUtil::PlayGetVoice(cardId); });
}

void BingoCardGetAnimationController::ShowThumbnail(const MasterCardData& card) {
    // Show may run several times for one prize, so the former thumbnail has to go before the next
    // is put into the same icon.
    if (thumbnail)
        engine::Destroy(thumbnail);
    CardThumbnail& made = CardThumbnail::Create(icon.get(), false);
    // The look comes from the card whose id equals image_id; if the master data has none, the card
    // itself is used.
    const auto pictured = Data::IfKnown([&] { return MasterDataStore::GetCardData(card.image_id); });
    made.SetData(pictured ? *pictured : card);
    FitThumbnail(*made.node);
    thumbnail = made.node;
}

Routine BingoCardGetAnimationController::SetFullScreenTap() {
    // catchesTaps remembers that ON was called, so that OnDisable answers it with one OFF.
    // mayClose is set back because it is still true from a card shown before, and a tap would
    // close the next one too early.
    catchesTaps = true;
    mayClose = false;
    UI::FullScreenTap::ON(true);
    co_await Seconds(3);
    mayClose = true;
}

void BingoCardGetAnimationController::OnStart() {
    UI::FullScreenTap::OnTapObservable().Subscribe(this, [this] {
        if (mayClose)
            node->SetActive(false);
    });
}

void BingoCardGetAnimationController::OnDisable() {
    if (std::exchange(catchesTaps, false))
        UI::FullScreenTap::OFF();
}

// --- A sheet

void BingoBoxView::ShowLoading(bool show) {
    loadingItem->SetActive(show);
    contents->SetActive(!show);
    reloadItem->SetActive(false);
}

void BingoBoxView::ShowFailure() {
    loadingItem->SetActive(false);
    reloadItem->SetActive(true);
}

Routine BingoBoxView::ShowContents(Shared<BingoSheetData> data,
                                   engine::Ref<BingoCardGetAnimationController> cardGet) {
    ShowLoading(false);
    UpdateChapterView(*data);
    UpdateStoryTitles(*data);
    CreateCellList(*data);
    const auto& rewards = data->completion_reward_items;
    int64_t newcomer = NewcomerIn(rewards);  // while she is shown, the player's cards may come anew
    // Cells with news change their picture after 0.2 + 1.13 = 1.33 seconds, and the sound comes at
    // 1.3; the further 0.7 lets the picture stand before a prize covers it. Without a newly opened
    // square both waits are skipped.
    if (std::ranges::any_of(data->bingo_squares, [](const auto& square) { return square->IsOpenNow(); })) {
        co_await Seconds(1.3);
        Sound::Conductor::PlaySE(Sound::SEList::system_se_020);  // one for all, with their pictures
        co_await Seconds(0.7);
    }
    if (!rewards.empty())
        co_await Seconds(0.5);
    for (const BingoRewardItem& reward : rewards) {
        if (reward.item_category != static_cast<int32_t>(ItemCategory::Card))
            continue;
        cardGet->Show(reward.item_master_id, std::exchange(newcomer, 0) == reward.item_master_id);
        // The cards share one view, so the next may be shown only when a tap has hidden this one.
        co_await engine::Until([&] { return !cardGet->node->IsActive(); });
    }
}

void BingoBoxView::UpdateChapterView(const BingoSheetData& data) {
    const BingoExecutedSheet& sheet = data.sheet;
    stateCompleteOn->SetActive(sheet.lap_count > 0);
    stateCompleteOff->SetActive(sheet.lap_count <= 0);
    chapterImage->sprite = GameResourceManager::Instance()->GetCartoonChapterInfoImage(data.bingo_sheet_id);
    progressContainer->SetActive(sheet.lap_count != 0);
    // The max avoids a division by zero when nothing is required, and the min stops an overfull
    // count at the end of the bar: 30 of 40 gives 0.75, 50 of 40 gives 1.
    itemNumProgressBar->fill = std::min(
        1.f, static_cast<float>(sheet.current_item_quantity) / std::max(1, sheet.required_item_quantity));
    againText->text = Format("筆{0}本で道守をもう1枚", sheet.required_item_quantity);
    itemNumText->text = std::to_string(sheet.current_item_quantity);
    brushText->text = "×" + itemNumText->text;
}

void BingoBoxView::UpdateStoryTitles(const BingoSheetData& data) {
    const auto stories = data.GetCartoonStories();
    for (size_t i = 0; i < storyTitleTexts.size(); ++i)
        storyTitleTexts[i]->text = i < stories.size() ? OrEmpty(stories[i]->title) : "";
}

void BingoBoxView::CreateCellList(const BingoSheetData& data) {
    // BuildSheet leaves out squares without a frame, so the count can fall short. Then no cells
    // are made and only the log tells, because a gap would move the later squares to wrong places.
    if (data.bingo_squares.size() != SquaresInSheet)
        return engine::LogError("4コマデータ数が不正:" + std::to_string(data.bingo_squares.size()));
    for (const auto& square : data.bingo_squares) {
        engine::Node& cell = engine::Instantiate(*cellViewPrefab, cellViewContainer.get());
        cell.SetActive(true);
        cell.Get<BingoCellView>()->SetData(square);
    }
}

}  // namespace N7::Cartoon
