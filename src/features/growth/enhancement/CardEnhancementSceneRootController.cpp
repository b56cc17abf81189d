/*
 * Runs the growth screen: it fetches the noodles and familiarity, sends a meal to the server,
 * stores what came of it, plays the cut-scene and moves between the three pages. A meal goes
 * through Enhance, which updates the shared stores before the cut-scene and calls the page back
 * after it. If the outcome of the calls is unsure, ReadAgain leads back to the card page and
 * reloads the data instead. In the tutorial a prepared answer replaces the server's, and the item
 * and familiarity requests are left out. For a visit to another screen, the place in the pages and
 * the last result are kept and handed back on return.
 */
#include "features/growth/enhancement/CardEnhancementSceneRootController.h"

#include "app/device/AdSdkManager.h"
#include "assets/SoundUtil.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "features/common/PlayerCards.h"
#include "features/common/cutscenes/CardPowerUpController.h"
#include "features/growth/enhancement/ItemInfoView.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/figures/EffectCreator.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialData.h"
#include "ui/tutorial/TutorialInput.h"

namespace N7::Card {

using namespace Enhancement;
using Data::DataStore;
using Tutorial::TutorialRootController;
using Tutorial::TutorialState;
using Create = EnhancementResultTransactionCreateEntity;
using Meal = EnhancementResultTransactionUpdateEntity::ResponceBody;

namespace {

// Taps in this time after a skip are dropped, so that a quick double tap does not also close the
// dish.
constexpr double SecondsBetweenTaps = 0.5;

// Puts the answer into the shared stores: the grown card and the familiarity of the pair, target
// first and cook second. The reloads of the header and the cards are started here, but the meal
// does not wait for them.
void Keep(const Meal& meal) {
    engine::LogDebug(meal.ToString());
    AdSdkManager::SendEnhancement();
    DataStore::KeepCard(meal.card);
    const auto& known = meal.character_familiarity;
    DataStore::SetFamiliarData(meal.target_character_master_id, meal.cooking_character_master_id,
                               engine::MakeShared<Data::FamiliarData>(
                                   Data::FamiliarData{known.familiarity, known.rank, known.assist_level}));
    if (HeaderManager* header = HeaderManager::Instance())
        header->LoadData();
    RunOn(PlayerCards::Load());
}

// Takes the eaten noodles off the local list, which must be loaded. The record itself is changed,
// so whoever shares it sees the new count. At zero the entry goes: 3 held and 3 used erases it, 5
// held and 3 used leaves 2. An unknown id changes nothing.
void UseUp(int64_t itemId, int quantity) {
    auto& items = *DataStore::EnhancementItemData();
    const auto used = items.find(itemId);
    if (used != items.end() && (used->second->quantity -= quantity) <= 0)
        items.erase(itemId);
}

// Character 1 is the cook and character 2 the one who eats. Messages and voices must keep to the
// same order, or each would speak the other's line.
void Cast(CardPowerUpParameter& parts, const Meal& meal, const Data::MasterNoodleData& dish) {
    parts.SDcharacter1ID = meal.cooking_character_master_id;
    parts.SDcharacter2ID = meal.target_character_master_id;
    parts.Character1Comment = meal.cooking_message;
    parts.Character2Comment = meal.target_message;
    parts.character1VoiceId = meal.cooking_message_voice_id;
    parts.character2VoiceId = meal.target_message_voice_id;
    parts.NoodleID = dish.image_id;
    parts.NoodleName = Data::OrEmpty(dish.name);
    parts.ObjectID = meal.room_item_number;
    parts.SetBigHit(meal.big_hit);
}

}  // namespace

COMPONENT(CardEnhancementSceneRootController)

std::string CardEnhancementSceneRootController::OwnScene() const {
    return Scene::ScenePathList::CardEnhancement;
}

void CardEnhancementSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    Sound::SoundUtil::AddDlSystemVoiceCueSheet();
    // The grid's place is handed over along with the page stack, so that the player finds both as
    // he left them.
    if (const auto* left = PlaceBefore<Left>()) {
        selectCardPage->ReturnTo(left->grid);
        ReturnTo(left->pages);
    }
    if (TutorialRootController::Tutee())
        SetupTutorial();
    else if (!DataStore::Familiarity())
        Start(LoadFamiliarity());
}

void CardEnhancementSceneRootController::OnDestroy() {
    // The scene may go while the cut-scene still runs. Without this, the flag set on
    // ModalController would stay on for the next screen.
    BlockBackKey(false);
    GlobalNavSceneRootController::OnDestroy();
}

engine::Routine CardEnhancementSceneRootController::LoadFamiliarity() {
    const Busy busy;
    co_await Renew(Data::PlayerList::Familiarities);
}

// The callback runs at once, within this call, if the cache serves or in the tutorial; otherwise
// it runs later, after the request. Callers must cope with both.
void CardEnhancementSceneRootController::UpdateEnhancementItems(Action onSuccess, bool useCache) {
    if ((useCache && hasItemCache) || TutorialRootController::Tutee())
        onSuccess();
    else
        Start(LoadItems(std::move(onSuccess)));
}

engine::Routine CardEnhancementSceneRootController::LoadItems(Action onSuccess) {
    {
        // The inner block ends Busy before onSuccess runs, so the callback is not held under it.
        const Busy busy;
        co_await Renew(Data::PlayerList::EnhancementItems);
    }
    // Set before the callback, so that a request with useCache made from within it is served at
    // once.
    hasItemCache = true;
    onSuccess();
}

// --- One meal

void CardEnhancementSceneRootController::ProcessEnhancement(int64_t cardId,
                                                            const Data::EnhancementItemData& item,
                                                            int itemQuantity, Served onSuccess) {
    Start(Enhance(cardId, item, itemQuantity, std::move(onSuccess)));
}

// The item is taken by value, because the routine goes on after the caller's reference may have
// ended. The order matters: count, stores, cut-scene, callback.
engine::Routine CardEnhancementSceneRootController::Enhance(int64_t cardId, Data::EnhancementItemData item,
                                                            int quantity, Served onSuccess) {
    Answer answer;
    // Remembered to tell after the calls whether the list has been replaced meanwhile. If it is
    // still the same one, the used noodles have to be subtracted by hand.
    const auto known = DataStore::EnhancementItemData();
    if (TutorialRootController::Tutee()) {
        TutorialRootController::Instance()->ProcessUpdateState(TutorialState::EnhancementResult);
        answer = Tutorial::TutorialData::EnhancementResult();
        // The prepared answer must name the card the player picked, since Keep stores the card it
        // contains.
        answer.card_enhancement.card->id = cardId;
    } else {
        // A meal takes two calls: the first opens a transaction with the card, item and count, and
        // `finish` builds the second from the transaction's id.
        const Create::Request order{cardId, {item.id, quantity}};
        const auto finish = [cardId](const Create& begun) {
            return Answer::Request{cardId, begun.transaction.id};
        };
        answer = co_await Transact<Create, Answer>(order, finish).IfUnsure([this] { Start(ReadAgain()); });
        BlockBackKey(true);
    }
    // A list that came during the calls may know of the meal, or not.
    if (known == DataStore::EnhancementItemData())
        UseUp(item.id, quantity);
    else
        RenewKnown(Data::PlayerList::EnhancementItems);
    Keep(answer.card_enhancement);
    co_await ShowEffect(answer.card_enhancement, item.MasterData()->image_id);
    onSuccess(answer);
}

// Nobody knows whether the card has eaten: the pages that show it and its noodles may be wrong.
engine::Routine CardEnhancementSceneRootController::ReadAgain() {
    // Cleared first, so that the next look at the items asks the server even with useCache. The
    // way back to the card page is only started here; the grid is filled again once the cards have
    // come.
    hasItemCache = false;
    GotoSelectCard();
    co_await PlayerCards::Load();
    selectCardPage->InitThumb();
    co_await LoadFamiliarity();
}

// A tap skips to the dish, and a tap on the dish ends it.
engine::Routine CardEnhancementSceneRootController::ShowEffect(Meal meal, int64_t sourceImageId) {
    // Without a known dish there is no cut-scene, and Enhance goes straight on to its callback.
    const auto dish = FindDish(meal.noodle_master_id);
    if (!dish)
        co_return;
    FillingPage();
    const engine::Ref<CardPowerUpController> effect =
        EffectCreator::Create<CardPowerUpController>(CardPowerUpController::Path, node);
    Cast(*effect->cpup, meal, *dish);
    effect->cpup->NoodleSourceID = sourceImageId;
    effect->SetupAspectView();
    // The pointer at the dialog's button takes a tutee's input when it goes, which may be after this.
    if (TutorialRootController::Tutee())
        engine::AfterFrames().Subscribe(effect, [] { Tutorial::TutorialInput::Give(); });

    // The subscription is bound to the controller, not to this routine. The flag is therefore
    // shared, as a plain local could be gone when a tap comes.
    const auto tapped = std::make_shared<bool>(false);
    effect->Tapped().Subscribe(this, [tapped] { *tapped = true; });
    const auto isTapped = [tapped] { return *tapped; };
    co_await engine::Until(isTapped);
    // Each true from SkipAnimation() asks for one more tap. If it returns true once, the first tap
    // skips, the pause passes, the flag is reset, and the second tap gets false and ends the
    // scene.
    while (effect->SkipAnimation()) {
        co_await engine::Seconds(SecondsBetweenTaps);
        *tapped = false;
        co_await engine::Until(isTapped);
    }
    engine::Destroy(effect->node);
}

void CardEnhancementSceneRootController::BlockBackKey(bool block) {
    // Nothing happens if the state is already the wanted one. A call with false therefore leaves
    // ModalController's flag alone when this screen holds no lock.
    if (backKeyLock.has_value() == block)
        return;
    backKeyLock.reset();
    if (block)
        backKeyLock.emplace();
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = block;
}

// --- Between the pages

void CardEnhancementSceneRootController::GotoSelectItem() {
    // Pops just the top page, so it leads to the items only from the page that lies directly above
    // them.
    PopWindow();
}

void CardEnhancementSceneRootController::GotoSelectCard() {
    Start(StartOver());
}

// A page may ask for it while it is still coming in, when no switch would be heard.
engine::Routine CardEnhancementSceneRootController::StartOver() {
    ClearHistory();
    co_await engine::Until([this] { return IsStackEmpty(); });
    SwitchWindow(selectCardPage->windowId.Id);
}

void CardEnhancementSceneRootController::SetCache(SettingModel item, ResultModel result) {
    cache.value = CacheData{std::move(item), std::move(result)};
}

// Reads back what SetCache stored; anything else, or nothing, leaves the pages as they are. The
// item page gets the card's id and the setting page the whole model, each the kind of data that
// page expects, and the result is then shown on top.
void CardEnhancementSceneRootController::OnRestore(const Scene::CacheObject& saved) {
    const auto* left = Scene::Handed<CacheData>(saved.value);
    if (!left)
        return;
    AddPageOverride({selectItemPage->windowId.Id, left->item.cardData->id});
    AddPageOverride({itemSettingPage->windowId.Id, left->item});
    itemSettingPage->ShowResult(left->result);
}

// --- The tutorial

void CardEnhancementSceneRootController::SetupTutorial() {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::Enhancement);
    selectCardPage->PointAtCard(*node);
    selectCardPage->SetTutorial();
}

void CardEnhancementSceneRootController::ItemPageDialog(engine::Ref<engine::Node> button) {
    // The steps are chained: first the explanation, then the pointer at the button, and after that
    // the setting page's own tutorial.
    const auto leadOn = [this] { itemSettingPage->SetTutorial(); };
    Tutorial::Explain(*node, TutorialState::Enhancement, 500,
                      engine::WhenAlive(button, [this, button, leadOn] { NextUI(*button, leadOn); }));
}

void CardEnhancementSceneRootController::NextUI(engine::Node& button, Action callBack) {
    Tutorial::PointAt(*node, button, std::move(callBack));
}

void CardEnhancementSceneRootController::TutorialEnhancementResult(Action onCallback) {
    Tutorial::Explain(*node, TutorialState::EnhancementResult, 3500,
                      [this, onCallback] { Tutorial::PointAt(*node, TutorialState::Evolution, onCallback); });
}

}  // namespace N7::Card
