/*
 * Gives a door its target and words, and cross-fades between a lit and an unlit set of icon and
 * text. SetCurrent passes on real changes only, and Light runs the fade.
 */
#include "ui/bars/FooterButton.h"

#include "data/api/Home.h"
#include "engine/controls/Button.h"
#include "screens/ScenePathList.h"

COMPONENT(FooterButton)
COMPONENT(FooterImageStocker)

using N7::Scene::ScenePathList;

namespace {

constexpr float seconds = 0.3f;

}  // namespace

void FooterButton::OnCreate() {
    // Matches isCurrent, which starts as false.
    textOn->color.a = iconON->color.a = 0;
    activeImage->fill = 0;
}

void FooterButton::SetShortCuts(ScenePathList::ShortCuts target) {
    sortcuts = target;
    sceneName = ScenePathList::GetScenePath(target);
    textOff->text = textOn->text = ScenePathList::GetDisplayName(target);
}

void FooterButton::SetCurrent(bool value) {
    // Stores the new state and compares the old one, so a repeated call does not restart the fade.
    if (std::exchange(isCurrent, value) != value)
        Light(value);
}

void FooterButton::SetupTutorial() {
    SetEnabled(true);
    node->Get<engine::Button>()->interactable = true;
    Light(false);
}

void FooterButton::SetPosition(engine::Component& target, float pos) {
    engine::Vec3 place = target.node->Position();
    if (dynamic_cast<engine::Image*>(&target))
        place.y = pos;
    else
        place.x = pos;
    target.node->SetPosition(place);
}

// The old look goes first, then the new one comes.
void FooterButton::Light(bool on) {
    // The former fade must not go on writing to the same graphics.
    change.Kill();
    using engine::Ease;
    // When lighting, the parts start at 0, 0.1 and 0.2 s, so the last ends at 0.5 s. When going
    // out, wait is 0 and all end together at 0.3 s.
    const float lit = on ? 1 : 0, wait = on ? 0.1f : 0;
    engine::Sequence fade(this);
    fade.Insert(0, FadeTo(iconOFF.get(), 1 - lit, seconds).With(Ease::Linear))
        .Insert(0, FadeTo(textOff.get(), 1 - lit, seconds).With(Ease::Linear))
        .Insert(wait, FadeTo(iconON.get(), lit, seconds).With(Ease::Linear))
        .Insert(wait, FadeTo(textOn.get(), lit, seconds).With(Ease::Linear))
        .Insert(2 * wait, FillTo(activeImage.get(), lit, seconds).With(Ease::Linear));
    change = fade.InRealTime();
}

void FooterButton::OnTap() {
    using N7::Entities::ClickCountsEntity;
    using N7::Entities::ObjectType;
    ClickCountsEntity::Post(
        ClickCountsEntity::Request{.no = static_cast<int32_t>(ObjectType::GachaSceneButton)}, {});
}
