#pragma once

#include <optional>

#include "engine/motion/Tween.h"
#include "engine/scene/Layout.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CardThumbnail.h"

namespace N7::Deck {

// One place of a pair: a card or an accessory, or the sign that it is open or locked. Its id and what it
// shows are set apart; the owner keeps them in step.
//
//     slot->SetLockType(DeckSlot::Status::UNUSED);
//     slot->Setup(card, false, false);
class DeckSlot : public engine::Component {
public:
    enum class Status { NORMAL, UNUSED, LOCKED };
    using Card = engine::Shared<Data::CardData>;
    using Accessory = engine::Shared<Data::AccessoryData>;

    engine::Template thumbnail;  // of a card or of an accessory
    engine::Ref<engine::Image> unusedImage, lockedImage;
    engine::Ref<engine::Image> activeImage;  // may be missing
    float scale = 1;                         // of the thumbnail
    MEMBERS(DeckSlot, Component, required(thumbnail, unusedImage, lockedImage), activeImage, scale)

    // None empties it. A thumbnail that was there before pops, unless `animateAlways`. The first one decides
    // for good what a long press does: on the player's own it opens the detail, on a friend's it is only
    // told.
    void Setup(const Card& data, bool animateAlways, bool isFriend);
    void Setup(const Accessory& data, bool animateAlways, bool isFriend);
    void HideBadges();

    void SetLockType(Status stat, const std::string& why = "");  // a layout may lack the label for it
    void SetActive(bool act);  // the highlight of the slot that is being edited
    void CheckAndSetActive(bool isTheOne);
    void SetInUse(bool inUse);

    void SetId(std::optional<int64_t> id) { Id = id; }
    int64_t GetId() const { return Id->value_or(0); }
    std::optional<int64_t> Held() const { return *Id; }
    engine::Stream<std::optional<int64_t>> AsObservable() const { return Id; }
    // False for a tap, true for a long press.
    engine::Stream<bool> AsClickObservable() const { return clicks; }

    // Null before the first one was shown.
    CardThumbnail* CardThumb() const { return cardThumb.get(); }
    AccessoryThumbnail* AccThumb() const { return accThumb.get(); }

    void OnCreate() override;
    void OnDestroy() override { clicks.Complete(); }

private:
    engine::Node& MakeThumbnail(float drop, bool isFriend, std::function<void()> openDetail);
    void Pop(engine::Node& thumb, float from, float seconds, engine::Ease ease) const;
    bool ShowsThumbnail() const;
    void Pulse();

    engine::Ref<CardThumbnail> cardThumb;
    engine::Ref<AccessoryThumbnail> accThumb;
    engine::Value<std::optional<int64_t>> Id;
    engine::Subject<bool> clicks;
};

}  // namespace N7::Deck
