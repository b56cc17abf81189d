/*
 * Presents the rewards of a finished errand. A RewardModel starts it: texts, portraits, boxes and
 * buttons are set up first, and if a card is among the rewards the player's cards are reloaded
 * before the animation starts. The sequence opens the boxes, lets both characters jump and plays
 * the familiarity gauge. Completion and a tap meet in End, which puts everything in its final
 * state and then shows the combining of duplicate cards.
 */
#include "features/club/ResultPage.h"

#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "data/api/Busy.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/player/DataStore.h"
#include "data/rules/CharacterUtil.h"
#include "engine/scene/World.h"
#include "features/club/RootController.h"
#include "features/common/PairInfo.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"

namespace N7::ClubWorking {

using Data::DataStore;

namespace {

const engine::Vec3 movedPos{0, -334, 0};  // of the only button

bool IsGuest(int64_t character) {
    return Utils::CharacterUtil::CheckOfCollaborationCharacter(
        static_cast<Battle::BattleMain::PlayerCharaType>(character));
}

bool IsCard(const Data::ClubWorkingRewardItemData& item) {
    return item.item_category == Data::ItemCategory::Card;
}

}  // namespace

COMPONENT(ResultPage)

void ResultPage::OnCreate() {
    // The placing methods work from these stored positions, so shifts from several results don't
    // add up.
    originalCharaLPos = charaLRoot->At();
    originalCharaRPos = charaRRoot->At();
    normalPos = okButton->Position();
}

void ResultPage::OnAppearWindow(const std::any& data) {
    // Data of another type leaves the page as it is; even the base class isn't told.
    const auto* model = Scene::Handed<RewardModel>(data);
    if (!model)
        return;
    BaseClubPage::OnAppearWindow(data);
    Screen().ClearHistory();
    // A copy of its own, because OpenFamiliarity later hands the whole model to the scene cache.
    rewardModel = *model;
    ShowRewards(rewardModel.club_working_result);
}

void ResultPage::OnDissapearWindow() {
    BaseClubPage::OnDissapearWindow();
    Sound::Conductor::PlaySE(Sound::SEList::system_se_ok_button);
    // Stopped before the thumbs are destroyed, since its steps still play them.
    seq.Kill();
    // The exchange empties the member first, so the next result starts with no views and can't
    // reach destroyed ones.
    for (const auto& thumb : std::exchange(thumbs, {}))
        engine::Destroy(thumb->node);
}

void ResultPage::OnBackKey() {
    // Asks the base class on purpose, since the override here is true in any case. The answer
    // decides between skipping to the end and leaving the page.
    if (BaseClubPage::TakesBackKey())
        End();
    else
        Close();
}

void ResultPage::ShowRewards(const Data::ClubWorkingRewardResult& result) {
    // Entries left from an earlier result would otherwise be combined again in End.
    combData.clear();
    title->text = Format("依頼「{0}」を完了しました！", Data::OrEmpty(slotData->GetOrderMasterData()->title));
    charaLImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(slotData->GetPrimaryCharaId());
    charaRImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(slotData->GetSecondaryCharaId());
    overflowNote->SetActive(result.lacked_room);
    SetupFamiliarityInfo(result.character_familiarity);
    CreateThumb();
    PlaceCharacters();
    PlaceButtons();
    // Only cards need the reload, because their combining compares the state before and after.
    if (std::ranges::any_of(result.reward_items, IsCard))
        Start(LoadCards());
    else
        ShowCompleteAnimation();
}

void ResultPage::SetupFamiliarityInfo(const Data::ClubWorkingFamiliarityResult& known) {
    // The third argument is the gain: from 120 to 150 it is 30.
    familiarityInfo->Setup(known.before_rank, known.rank, known.familiarity - known.before_familiarity,
                           known.familiarity);
    familiarityInfo->ShowAndResetHeart();
}

void ResultPage::CreateThumb() {
    for (const auto& item : rewardModel.club_working_result.reward_items) {
        thumbs.emplace_back(engine::Instantiate(*rewardTemplate, itemContainer.get()).Get<RewardItemView>());
        thumbs.back()->SetData(item);
    }
}

// They stand nearer to fewer boxes.
void ResultPage::PlaceCharacters() {
    if (thumbs.empty() || thumbs.size() > 3)
        return;
    constexpr std::array<float, 3> steps{80, 100, 0};
    // One box moves each character 80 inwards, two boxes 100; three give 0, which puts them back
    // at their original places.
    const engine::Vec2 step{steps[thumbs.size() - 1], 0};
    charaLRoot->SetAt(originalCharaLPos + step);
    charaRRoot->SetAt(originalCharaRPos - step);
}

// Guests have no place in the list of familiarities.
void ResultPage::PlaceButtons() {
    const bool hasGuest = IsGuest(slotData->GetPrimaryCharaId()) || IsGuest(slotData->GetSecondaryCharaId());
    familiarityDetailButton->SetActive(!hasGuest);
    // Both cases set the position, so a result without guests undoes the move made for an earlier
    // one.
    okButton->SetPosition(hasGuest ? movedPos : normalPos);
}

engine::Routine ResultPage::LoadCards() {
    // Must be collected before Renew, while the store still has the old cards. The shared pointers
    // keep them for the comparison.
    const auto stock = SelectAutoCombCard();
    {
        // Lives only in this block, so it is gone before the animation starts.
        const Busy busy;
        co_await Renew(Data::PlayerList::Cards);
    }
    RenewKnown(Data::PlayerList::Accessories);  // an evolved card's duplicate brings its charm
    for (const auto& before : stock)
        combData[before->id] = {before, DataStore::GetCardData(before->id)};
    ShowCompleteAnimation();
}

// The player's cards of which the boxes hold duplicates.
std::vector<engine::Shared<Data::CardData>> ResultPage::SelectAutoCombCard() const {
    std::vector<engine::Shared<Data::CardData>> stock;
    for (const auto& item : rewardModel.club_working_result.reward_items)
        for (const auto& [id, card] : *DataStore::CardData())
            if (IsCard(item) && card->MasterData()->base_card_id == item.item_master_id) {
                stock.push_back(card);
                // One owned card per box is enough; the search then goes on with the next box.
                break;
            }
    return stock;
}

void ResultPage::ShowCompleteAnimation() {
    // From here on a tap skips straight to End.
    CatchTaps([this] { End(); });
    engine::Sequence show(this);
    show.Interval(1);
    // With three boxes they open at 1.0, 1.2 and 1.4 seconds, the left character jumps at 2.1 and
    // the right one at 2.3, followed directly by the gauge.
    for (const auto& thumb : thumbs)
        show.Append([thumb] { thumb->Play(); }).Interval(0.2f);
    show.Interval(0.5f).Append([this] { charaL->SetTrigger("Jump"); });
    show.Interval(0.2f).Append([this] { charaR->SetTrigger("Jump"); });
    seq = show.Append([this] { familiarityInfo->Play().OnComplete([this] { End(); }); });
}

void ResultPage::End() {
    ReleaseTaps();
    // Killed before the skips, so no later step can start a box or a jump again.
    seq.Kill();
    // Also opens boxes whose turn had not come.
    for (const auto& thumb : thumbs)
        thumb->Skip();
    familiarityInfo->Skip();
    ShowCardCombAnimation();
}

void ResultPage::ShowCardCombAnimation() {
    // Nothing to combine, or the page has been hidden in the meantime.
    if (combData.empty() || !node->IsActiveInTree())
        return;
    CardAutoCombineController::SetData(combData);
    CardAutoCombineController::Appear();
}

void ResultPage::OpenFamiliarity() {
    // Saved before the other scene loads; the root controller's OnRestore passes it to a page
    // again, so the result needn't be requested twice.
    Screen().SetCache(rewardModel);
    Scene::SceneTransfer::LoadSceneAdditive(
        Scene::ScenePathList::FamiliarityList, {},
        Familiarity::PairInfo(slotData->GetPrimaryCharaId(), slotData->GetSecondaryCharaId()));
}

}  // namespace N7::ClubWorking
