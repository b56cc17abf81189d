/*
 * Shows card pictures one at a time and turns through them by swipe or button. Setup has the cards
 * made into portraits, fills viewInfo with their pictures, and CommonProcess shows the first. From
 * then on ChangeImage moves index and runs one sequence: fade out, Show, voice, fade in. SwipeView
 * does the drawing, and Show hands it the entry at index. PicturesOf goes through the same
 * PortraitsOf, so it names the pictures that Setup will ask for.
 */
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
    // Relies on the order of the enum. What gets past this is at least SR and below SSR.
    if (RarityOf(*master) >= CardRarity::SSR || RarityOf(*master) < CardRarity::SR)
        return RarityOf(*master) >= CardRarity::SSR;
    // A negative value means that potential plays no part: whole picture everywhere but at home.
    // With a value of 3, potential 2 shows the figure and 3 the whole picture, at home too.
    return master->extra_image_potential < 0 ? !isAtHome : card.potential >= master->extra_image_potential;
}

struct Portrait {
    Data::Row<MasterCardData> card;
    Art kind{};

    ArtId Picture() const { return {kind, card->image_id}; }
};

Portrait PortraitOf(const Data::CardData& card, bool isAtHome) {
    return {card.MasterData(), ShowsFullSize(card, isAtHome) ? Art::CardFullSize : Art::CardCharacter};
}

// A card that looks different after its evolutions also brings its first picture.
std::vector<Portrait> PortraitsOf(const SwipeController::Cards& cards, std::string_view sceneName) {
    std::vector<Portrait> all;
    for (const auto& card : cards) {
        if (card->master_id <= 0)
            continue;
        all.push_back(PortraitOf(*card, sceneName == Scene::ScenePathList::Home));
        const auto master = card->MasterData();
        const auto base = MasterDataStore::GetCardData(master->base_card_id);
        // An evolved card with a new image and a scaling other than 0 yields three portraits: its
        // own, the zoom and the base card's.
        if (master->evolution_level < 2 || base->image_id == master->image_id)
            continue;
        if (master->scaling != 0)
            all.push_back({master, Art::CardZoom});
        all.push_back({base, Art::CardFullSize});
    }
    return all;
}

SwipeController::ViewInfo EntryOf(const Portrait& portrait) {
    // The id belongs to the portrait's own master record, so a first picture carries the base
    // card's id. A zoom counts as full size too.
    return {portrait.card->id, GameResourceManager::Instance()->GetPicture(portrait.Picture()),
            RarityOf(*portrait.card), portrait.kind != Art::CardCharacter};
}

}  // namespace

void SwipeView::ChangeBG(CardRarity rarity) {
    if (rarity < CardRarity::R)
        return;
    rBG->SetActive(rarity == CardRarity::R);
    srBG->SetActive(rarity == CardRarity::SR);
    mrBG->SetActive(rarity == CardRarity::MR);
    cardEffect->SetActive(rarity == CardRarity::UR);
    // The effect is measured by the picture in mainImage, so ShowPicture has to run before this.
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
    // A picture of 800 by 1200 in a place 600 high gives 400 by 600. Without a height the width is
    // 0, which avoids a division by zero.
    return {picture.y > 0 ? picture.x / picture.y * height : 0, height};
}

void SwipeView::ShowPicture(const engine::Sprite& picture, bool isFullSize) {
    constexpr engine::Vec2 border{28, 28};
    mainImage->sprite = picture;
    // After the sprite is set, because PictureSize reads it: 400 by 600 makes a frame of 428 by
    // 628.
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
    // Joined, so the frame fades along with the picture and not after it.
    if (frame)
        fade.Join(FadeTo(frame, alpha, seconds).With(Ease::Linear));
    return fade;
}

void SwipeController::OnStart() {
    swipeView->onSwipe.Subscribe(this, [this](engine::Vec3 way) { ChangeImage(way.x < 0); });
    swipeView->onTap.Subscribe(this, [this] {
        // A tap before there are entries is dropped.
        if (!viewInfo.empty())
            onTapObserver.Send(ShownCard());
    });
    if (nextButton)
        nextButton->Clicked().Subscribe(this, [this] { ChangeImage(true); });
    if (prevButton)
        prevButton->Clicked().Subscribe(this, [this] { ChangeImage(false); });
}

std::vector<ArtId> SwipeController::PicturesOf(const Cards& cards, std::string_view sceneName) {
    std::vector<ArtId> all;
    std::ranges::transform(PortraitsOf(cards, sceneName), std::back_inserter(all), &Portrait::Picture);
    return all;
}

void SwipeController::Setup(const Cards& cards, std::string_view sceneName) {
    std::ranges::transform(PortraitsOf(cards, sceneName), std::back_inserter(viewInfo), EntryOf);
    CommonProcess();
}

void SwipeController::Setup(const Data::CardData& card, bool isEvolutionBefore, std::string_view sceneName) {
    const auto base = MasterDataStore::GetCardData(card.MasterData()->base_card_id);
    // A single entry, so ChangeImage has nothing to turn to.
    viewInfo = {EntryOf(isEvolutionBefore ? Portrait{base, Art::CardFullSize}
                                          : PortraitOf(card, sceneName == Scene::ScenePathList::Home))};
    CommonProcess();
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
    // Adding size - 1 goes back by one without dropping below zero: with 3 entries, 0 leads to 2,
    // and forward from 2 leads to 0.
    index = (index + (foward ? 1 : viewInfo.size() - 1)) % viewInfo.size();
    // The index has already moved, so quick swipes add up: the stopped sequence is replaced by one
    // that shows the newest entry.
    changeMotion.Kill();
    Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
    Conductor::StopAllVOICE();
    changeMotion = engine::Sequence(this)
                       .Append(swipeView->Fade(0, 0.3f))
                       .Append([this] {
                           // Runs between the fades, while the picture is invisible, so the
                           // exchange is not seen.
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
