#include "features/common/SwipeController.h"

#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "screens/ScenePathList.h"

namespace N7::Home {

COMPONENT(SwipeView)
COMPONENT(SwipeController)

using Data::CardRarity;
using Data::MasterCardData;
using Data::MasterDataStore;
using engine::Ease;
using Sound::Conductor;

namespace {

CardRarity RarityOf(const MasterCardData& master) {
    return static_cast<CardRarity>(master.rarity);
}

// Whether the whole picture is shown, or the figure alone.
bool ShowsFullSize(const Data::CardData& card, bool isAtHome) {
    const auto master = card.MasterData();
    if (RarityOf(*master) >= CardRarity::SSR || RarityOf(*master) < CardRarity::SR)
        return RarityOf(*master) >= CardRarity::SSR;
    return master->extra_image_potential < 0 ? !isAtHome : card.potential >= master->extra_image_potential;
}

SwipeController::ViewInfo EntryOf(const MasterCardData& master) {
    return {master.id, GameResourceManager::Instance()->GetCardFullSizeImage(master.image_id),
            RarityOf(master)};
}

SwipeController::ViewInfo EntryOf(const Data::CardData& card, bool isAtHome) {
    const auto master = card.MasterData();
    if (ShowsFullSize(card, isAtHome))
        return EntryOf(*master);
    return {master->id, GameResourceManager::Instance()->GetCardCharacterImage(master->image_id),
            RarityOf(*master), false};
}

}  // namespace

void SwipeView::ChangeBG(CardRarity rarity) {
    if (rarity < CardRarity::R)
        return;
    rBG->SetActive(rarity == CardRarity::R);
    srBG->SetActive(rarity == CardRarity::SR);
    mrBG->SetActive(rarity == CardRarity::MR);
    cardEffect->SetActive(rarity == CardRarity::UR);
    if (rarity == CardRarity::UR)
        SetCardEffectSize();
}

void SwipeView::SetCardEffectSize() {
    cardEffect->SetSize(PictureSize());
}

// As it is displayed: in the full height of its place.
engine::Vec2 SwipeView::PictureSize() const {
    const engine::Vec2 picture = mainImage->sprite.Size();
    const float height = mainImage->node->Size().y;
    return {picture.y > 0 ? picture.x / picture.y * height : 0, height};
}

void SwipeView::ShowPicture(const engine::Sprite& picture, bool isFullSize) {
    constexpr engine::Vec2 border{28, 28};
    mainImage->sprite = picture;
    if (frame) {
        frame->node->SetActive(isFullSize);
        frame->node->SetSize(PictureSize() + border);
    }
    if (backdrop && isFullSize)
        backdrop->sprite = picture;
}

engine::Tween SwipeView::Fade(float alpha, float seconds) {
    engine::Sequence fade(this);
    fade.Append(FadeTo(mainImage, alpha, seconds).With(Ease::Linear));
    if (frame)
        fade.Join(FadeTo(frame, alpha, seconds).With(Ease::Linear));
    return fade;
}

void SwipeController::OnStart() {
    swipeView->onSwipe.Subscribe(this, [this](engine::Vec3 way) { ChangeImage(way.x < 0); });
    swipeView->onTap.Subscribe(this, [this] {
        if (!viewInfo.empty())
            onTapObserver.Send(ShownCard());
    });
    if (nextButton)
        nextButton->Clicked().Subscribe(this, [this] { ChangeImage(true); });
    if (prevButton)
        prevButton->Clicked().Subscribe(this, [this] { ChangeImage(false); });
}

void SwipeController::Setup(const std::vector<engine::Shared<Data::CardData>>& cards,
                            std::string_view sceneName) {
    for (const auto& card : cards)
        if (card->master_id > 0)
            Add(*card, sceneName == Scene::ScenePathList::Home);
    CommonProcess();
}

void SwipeController::Setup(const Data::CardData& card, bool isEvolutionBefore, std::string_view sceneName) {
    viewInfo = {isEvolutionBefore ? EntryOf(*MasterDataStore::GetCardData(card.MasterData()->base_card_id))
                                  : EntryOf(card, sceneName == Scene::ScenePathList::Home)};
    CommonProcess();
}

void SwipeController::Add(const Data::CardData& card, bool isAtHome) {
    viewInfo.push_back(EntryOf(card, isAtHome));
    const auto master = card.MasterData();
    const auto base = MasterDataStore::GetCardData(master->base_card_id);
    if (master->evolution_level < 2 || base->image_id == master->image_id)
        return;
    if (master->scaling != 0)
        viewInfo.push_back({master->id,
                            GameResourceManager::Instance()->GetZoomCardFullSizeImage(master->image_id),
                            RarityOf(*master)});
    viewInfo.push_back(EntryOf(*base));
}

void SwipeController::CommonProcess() {
    index = 0;
    if (viewInfo.empty())
        return;
    Show();
    swipeView->Fade(1, 0.1f);
}

void SwipeController::Show() {
    swipeView->ShowPicture(viewInfo[index].image, viewInfo[index].isFullSize);
    swipeView->ChangeBG(viewInfo[index].rarity);
}

void SwipeController::ChangeImage(bool foward) {
    if (viewInfo.size() < 2)
        return;
    index = (index + (foward ? 1 : viewInfo.size() - 1)) % viewInfo.size();
    changeMotion.Kill();
    Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
    Conductor::StopAllVOICE();
    changeMotion = engine::Sequence(this)
                       .Append(swipeView->Fade(0, 0.3f))
                       .Append([this] {
                           Show();
                           PlayFirstVoice();
                       })
                       .Interval(0.2f)
                       .Append(swipeView->Fade(1, 0.3f));
}

void SwipeController::PlayFirstVoice() {
    if (viewInfo.empty())
        return;
    Conductor::StopAllVOICE();
    Sound::SoundUtil::PlayHomeVoice(ShownCard());
}

}  // namespace N7::Home
