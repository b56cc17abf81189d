/*
 * Shows a card or an accessory in one deck slot and merges the touches on it into the one stream
 * `clicks`. Each kind of thumbnail is made at its first non-null Setup; later calls only hide,
 * show and refill it, so its press handler stays the one bound at creation. While neither
 * thumbnail is visible, the image behind reports touches instead. SetInUse and HideBadges reach
 * only thumbnails that already exist, so they belong after Setup.
 */
#include "features/decks/views/DeckSlot.h"

#include "app/touch/LongPressTrigger.h"
#include "data/player/DataStore.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "features/common/ModalUtil.h"
#include "screens/SceneTransfer.h"

namespace N7::Deck {

using Data::DataStore;
using Utils::ModalUtil;

COMPONENT(DeckSlot)

void DeckSlot::OnCreate() {
    OnLongPointerDownAsObservable(unusedImage->node).Subscribe(this, [this](bool isHeld) {
        // A visible thumbnail has its own handler, so without this test one touch could be
        // reported by both.
        if (!ShowsThumbnail())
            clicks.Send(isHeld);
    });
    SetActive(false);
    if (activeImage)
        Pulse();
}

void DeckSlot::Pulse() {
    // The start values come first, as the tweens run from here up to full size and opacity, one
    // second each way.
    activeImage->node->SetScale({0.98f, 0.98f, 1});
    activeImage->color.a = 0.5f;
    engine::Sequence(this)
        .Append(engine::FadeTo(activeImage, 1, 1).With(engine::Ease::OutCubic))
        .Join(engine::ScaleTo(activeImage->node, 1, 1).With(engine::Ease::OutCubic))
        .Looped(-1, engine::Loop::PingPong);
}

void DeckSlot::Setup(const Card& data, bool animateAlways, bool isFriend) {
    // Null only hides the thumbnail: its old data and the slot's Id stay, and the image behind
    // takes touches again.
    if (cardThumb)
        cardThumb->node->SetActive(data != nullptr);
    if (!data)
        return;
    if (!cardThumb)
        cardThumb = MakeThumbnail(16, isFriend, [this] {
                        // The id is read at the press, not at creation, so the detail follows
                        // later SetData calls.
                        if (const auto card = DataStore::GetCardData(cardThumb->CardId))
                            ModalUtil::CardOpne(card, nullptr, 0, true);
                    }).Get<CardThumbnail>();
    else if (!animateAlways)
        Pop(*cardThumb->node, scale * 1.1f, 0.4f, engine::Ease::OutSine);
    cardThumb->SetData(data);
    if (isFriend)
        HideBadges();
}

// Leaves the card thumbnail alone; a slot that changes kind also needs the card overload called
// with null.
void DeckSlot::Setup(const Accessory& data, bool animateAlways, bool isFriend) {
    if (accThumb)
        accThumb->node->SetActive(data != nullptr);
    if (!data)
        return;
    if (!accThumb)
        accThumb = MakeThumbnail(18, isFriend, [this] {
                       if (const auto accessory = DataStore::GetAccessoryData(accThumb->AccessoryId))
                           ModalUtil::AccessoryOpen(accessory, AccessoryThumbnail::DisplayMode::Gacha);
                   }).Get<AccessoryThumbnail>();
    else if (!animateAlways)
        Pop(*accThumb->node, 1.1f, 0.3f, engine::Ease::OutQuad);
    accThumb->SetData(data);
    accThumb->SetDisplayMode(AccessoryThumbnail::DisplayMode::HideBarAndAnimation);
}

engine::Node& DeckSlot::MakeThumbnail(float drop, bool isFriend, std::function<void()> openDetail) {
    engine::Node& made = engine::Instantiate(*thumbnail, node);
    // The drop shrinks with the thumbnail: 16 at scale 0.5 gives a y of -8.
    made.SetAnchoring({.at = {0, -drop * scale}, .size = made.Size()});
    made.SetScale({scale, scale, 1});
    OnLongPointerDownAsObservable(&made).Subscribe(this, [this, isFriend, openDetail](bool isHeld) {
        if (Scene::SceneTransfer::SceneIsTransferring())
            return;
        // Opening the detail replaces the click: true reaches `clicks` from a thumbnail only when
        // it was made for a friend.
        isHeld && !isFriend ? openDetail() : clicks.Send(isHeld);
    });
    return made;
}

void DeckSlot::Pop(engine::Node& thumb, float from, float seconds, engine::Ease ease) const {
    // An unfinished pop would otherwise go on writing the scale against the new one.
    engine::KillTweens(&thumb);
    thumb.SetScale({from, from, 1});
    engine::ScaleTo(&thumb, scale, seconds).With(ease);
}

void DeckSlot::HideBadges() {
    if (!cardThumb)
        return;
    cardThumb->SetExchangePointBonusBadge(false);
    cardThumb->SetDummyEffectBadge(false);
}

bool DeckSlot::ShowsThumbnail() const {
    return (cardThumb && cardThumb->node->IsActive()) || (accThumb && accThumb->node->IsActive());
}

void DeckSlot::SetLockType(Status stat, const std::string& why) {
    if (auto* label = lockedImage->node->GetInChildren<engine::Text>(true))
        label->text = why;
    // NORMAL hides both images.
    unusedImage->node->SetActive(stat == Status::UNUSED);
    lockedImage->node->SetActive(stat == Status::LOCKED);
}

void DeckSlot::SetActive(bool act) {
    if (activeImage)
        activeImage->node->SetActive(act);
}

void DeckSlot::CheckAndSetActive(bool isTheOne) {
    SetActive(isTheOne);
    // The two marks are opposites: the highlighted slot is the one not marked as in use.
    SetInUse(!isTheOne);
}

void DeckSlot::SetInUse(bool inUse) {
    if (cardThumb)
        cardThumb->SetCurrentyInUsed(inUse);
    if (accThumb)
        accThumb->SetCurrentyInUsed(inUse);
}

}  // namespace N7::Deck
