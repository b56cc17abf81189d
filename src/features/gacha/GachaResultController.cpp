/*
 * Lays out what a draw gave as a row of thumbnails and leads back to the gacha it came from.
 * OnLoaded takes the handed result, keeps its gacha id for the way back, builds the thumbnails,
 * and then calls in the combining of cards. Without a result it stops after the common loading,
 * and nothing is listed. A long press on a thumbnail opens its details.
 */
#include "features/gacha/GachaResultController.h"

#include <algorithm>

#include "app/text/TextIds.h"
#include "app/touch/LongPressTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "features/common/CardThumbnail.h"
#include "features/common/ModalUtil.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/gacha/GachaScreens.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/Guide.h"

namespace N7::Gacha {

using Tutorial::TutorialRootController;
using Tutorial::TutorialState;
using Utils::ModalUtil;
using Utils::TextData;

COMPONENT(GachaResultController)

namespace {

// A kind with a count of zero is left out: 8 and 2 name both kinds, 10 and 0 only the first.
std::string Summary(int64_t cards, int64_t accessories) {
    std::string parts;
    if (cards)
        parts += TextData::Get(TextData::IDs::Hero).text + Format(" x {0}", cards);
    if (accessories)
        parts += " " + TextData::Get(TextData::IDs::Accessory).text + Format(" x {0}", accessories);
    return TextData::Format(TextData::IDs::Gh_Result_Comment, parts);
}

}  // namespace

std::string GachaResultController::OwnScene() const {
    return Scene::ScenePathList::GachaResult;
}

void GachaResultController::OnLoaded(const std::any& data) {
    Sound::Conductor::PlayBGM("bgm_home", 500);
    Sound::Conductor::StopAllVOICE();
    GlobalNavSceneRootController::OnLoaded(data);
    const auto* result = Scene::Handed<GachaResultData>(data);
    if (!result)
        return;
    // The key does nothing here, and the header's arrow leads on like the button.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return true; },
        [this] {
            if (!engine::Input::BackReleased())
                OpenGachaTop();
        });
    if (TutorialRootController::Tutee())
        StartTutorial({});
    gachaId = result->gacha_id;
    SetThumbnailData(*result);
    CardAutoCombineController::Appear();
}

void GachaResultController::OnUnload(TRANSITION_TYPE transType) {
    GlobalNavSceneRootController::OnUnload(transType);
    LeadBackThroughGachaTop();
}

void GachaResultController::StartTutorial(const Tutorial::TutorialSendData&) {
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::GachaResult);
    Tutorial::Explain(*node, TutorialState::GachaResult, 500,
                      [this] { Tutorial::PointAt(*node, TutorialState::Deck); });
}

void GachaResultController::ReturnGachaTop() {
    // A tap during a scene change is dropped, without its sound, so that a double tap doesn't load
    // the scene twice.
    if (Scene::SceneTransfer::SceneIsTransferring())
        return;
    Sound::Conductor::PlaySE(Sound::SEList::system_se_ok_button);
    OpenGachaTop();
}

void GachaResultController::OpenGachaTop() {
    Scene::SceneTransfer::LoadSceneAdditive(Scene::ScenePathList::Gacha, {}, std::to_string(gachaId));
}

void GachaResultController::SetThumbnailData(const GachaResultData& data) {
    // The items know what is new, while accessory_data has the full accessories, so the two are
    // matched by id.
    std::vector<int64_t> newCharms;
    bool hasNewCard = false;
    for (const auto& item : data.items) {
        if (item.IsCard())
            CreateCard(item);
        hasNewCard |= item.IsCard() && item.is_new;
        if (item.IsAccessory() && item.is_new)
            newCharms.push_back(item.id);
    }
    // Erasing gives the badge once per id. If 7 is new and comes twice, the first call removes it
    // and returns 1, and the second returns 0 and shows no badge.
    for (const auto& accessory : data.accessory_data)
        CreateAccessory(accessory, std::erase(newCharms, accessory.id) > 0);
    resultInfo->text = Summary(std::ranges::count_if(data.items, &AnimationItemData::IsCard),
                               std::ranges::count_if(data.items, &AnimationItemData::IsAccessory));
    // Only a new card makes the player's list worth reading again.
    if (hasNewCard)
        Start(RefreshCards());
}

// With the potential that the draw has left it.
engine::Shared<Data::CardData> GachaResultController::AsOwned(const engine::Shared<Data::CardData>& drawn) {
    // The store may hold no cards yet, or not this one; the drawn card then stands in.
    const auto owned = Data::DataStore::CardData() ? Data::DataStore::GetCardData(drawn->id) : nullptr;
    return owned ? owned : drawn;
}

// They pop up one after the other.
engine::Node* GachaResultController::AddSlot(bool isNew) {
    engine::Node& place = engine::Instantiate(*slot, gachaResultCardThumbnailContainer.get());
    place.Child("New")->SetActive(isNew);
    place.SetScale({0, 0, 1});
    // The delay grows with the place in the row: index 0 starts after 0.2 seconds, index 9 after
    // 0.2 + 0.63 = 0.83.
    engine::ScaleTo(&place, 1, 0.3f).With(engine::Ease::OutBack).Delayed(0.2f + 0.07f * place.SiblingIndex());
    return place.Child("Thumbnail");
}

void GachaResultController::CreateCard(const AnimationItemData& item) {
    const auto card = engine::MakeShared<Data::CardData>(item.id, item.master_id, -1);
    CardThumbnail& thumbnail = CardThumbnail::Create(AddSlot(item.is_new));
    thumbnail.SetData(card);
    thumbnail.SetDisplayMode(CardThumbnail::DisplayMode::Gacha);
    // The owned card is looked up at the press and not when the thumbnail is made, so a list
    // renewed in the meantime is used. The handler shares the drawn card and so keeps it alive.
    OnLongPointerDownAsObservable(thumbnail.node).Subscribe(this, [card] {
        ModalUtil::CardOpne(AsOwned(card));
    });
}

void GachaResultController::CreateAccessory(const Data::AccessoryData& accessory, bool isNew) {
    // A copy of its own, since the handler below can run long after the result data is gone.
    const auto charm = engine::MakeShared<Data::AccessoryData>(accessory);
    AccessoryThumbnail& thumbnail = AccessoryThumbnail::Create(AddSlot(isNew));
    thumbnail.SetData(charm);
    thumbnail.SetDisplayMode(AccessoryThumbnail::DisplayMode::Gacha);
    OnLongPointerDownAsObservable(thumbnail.node).Subscribe(this, [charm] {
        ModalUtil::AccessoryOpen(charm, AccessoryThumbnail::DisplayMode::Gacha);
    });
}

// Runs beside the thumbnails, which are already in place, and shows the loading sign until the
// attempt is over.
engine::Routine GachaResultController::RefreshCards() {
    loading->SetLoading(true);
    co_await TryToRenew(Data::PlayerList::Cards);
    loading->SetLoading(false);
}

}  // namespace N7::Gacha
