/*
 * Builds one day of a stamp card: a thumbnail with its amount, the day's number and the stamp. The
 * status decides whether the stamp is absent, already there or coming down in an animation, whose
 * end runs the callback. EnableNextItemAnim is separate and is called later by the view, for the
 * slot that follows today's.
 */
#include "features/daily/LoginBonusSlot.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "features/common/CreateThumbnail.h"

COMPONENT(LoginBonusThumbnail)
COMPONENT(LoginBonusSlot)

using engine::Ease;
using N7::Data::ItemCategory;
using Item = N7::Data::LoginBonusData::BonusItem;

LoginBonusThumbnail& LoginBonusThumbnail::Create(engine::Node& parent) {
    const auto& original = engine::LoadTemplate("Layouts/Prefabs/LoginBonus/LoginBonusThumbnail");
    return *engine::Instantiate(original, &parent).Get<LoginBonusThumbnail>();
}

// The name is for callers that print it: the reward dialog does, while a slot ignores it.
std::string LoginBonusThumbnail::SetData(const Item& item) {
    stackText->text = std::to_string(item.amount);
    const Thumbnail made = CreateThumbnail(item.Type(), item.master_id, thumb.get());
    if (item.Type() == ItemCategory::Card || item.Type() == ItemCategory::Accessory)
        thumb->SetPosition({0, -16, 0});
    return N7::Utils::ResourceUtil::GetItemName(made.record.get());
}

void LoginBonusSlot::SetupData(const Item& item) {
    LoginBonusThumbnail::Create(*slotArea).SetData(item);
    day->text = Format("{0}日目", item.days);
    // Status 0 hides the stamp, 1 shows it and plays its landing, and any other value shows it at
    // rest.
    gotObject->node->SetActive(item.aquired_status != NotReceived);
    if (item.aquired_status == ReceivedNow)
        Stamp();
}

void LoginBonusSlot::Stamp() {
    constexpr float raised = 5;
    subCanvas->order = 20;
    // The copy is taken before the stamp is enlarged and made transparent. It waits at scale 0,
    // unseen, for the moment of landing.
    const engine::Ref<engine::Image> echo = Instantiate(gotObject, gotObject->node->Parent());
    echo->color = {1, 1, 1, 0.5f};
    echo->node->SetScale({0, 0, 1});
    // The stamp's own scale is kept as the end of the tween, so the layout may give it any size.
    const engine::Vec3 own = gotObject->node->Scale();
    gotObject->node->SetScale({raised, raised, 1});
    gotObject->color.a = 0;
    // After 1 s the stamp shrinks from 5 to its own scale in 0.5 s while fading in. Then the sound
    // plays and the echo grows from 1 to 5 in 0.3 s while fading out, so the callback comes about
    // 1.8 s after the start.
    engine::Sequence(this)
        .Interval(1)
        .Append(ScaleTo(gotObject->node, own, 0.5f).With(Ease::InCubic))
        .Join(FadeTo(gotObject, 1, 0.5f))
        .Append([echo] {
            N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_044);
            echo->node->SetScale({1, 1, 1});
        })
        .Append(ScaleTo(echo->node, raised, 0.3f))
        .Join(FadeTo(echo, 0, 0.3f))
        .OnComplete([this, echo] {
            // Looked up only at the end, so a callback set after SetupData still counts; the
            // view's instructions set theirs that late.
            if (callback)
                callback();
            engine::Destroy(echo->node);
        });
}

void LoginBonusSlot::EnableNextItemAnim() {
    particle->SetActive(true);
    // The swelling goes on without end, while the circle below fills just once.
    ScaleTo(slotArea, 1.1f, 1).With(Ease::OutSine).Looped(-1, engine::Loop::PingPong);
    circle->fill = 0;
    circle->node->SetActive(true);
    FillTo(circle, 1, 1).With(Ease::OutSine);
}
