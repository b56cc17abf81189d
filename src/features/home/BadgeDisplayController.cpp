/*
 * Shows the running badges one after another in an endless round. StartAnimation builds one
 * sequence from the end times in _data, and its completion builds the next, so a badge that ends
 * in the middle of a round still finishes its turn.
 */
#include "features/home/BadgeDisplayController.h"

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "engine/base/Time.h"
#include "engine/scene/Node.h"

COMPONENT(BadgeDisplayController)

using engine::Ease;
using N7::Utils::TextData;

void BadgeDisplayController::OnStart() {
    // Read once, before the first jump, as each jump starts from and lands on this height.
    baseHeight = node->At().y;
    for (const auto& badge : {_badge_quorin, _badge_event, _badge_playback_event, _badge_collab_event})
        badge->alpha = 0;
    StartAnimation();
}

void BadgeDisplayController::StartAnimation() {
    const int64_t now = engine::Time::WallSeconds();
    if (now < _data.end_at_exchange)
        exchangeBadgeText->text =
            TextData::Get(TextData::IDs::Remaining).text +
            N7::Utils::TimeUtil::ConvertFuzzyRemainingTime(_data.end_at_exchange, false, false);
    engine::Sequence round(this);
    for (const auto& [end, badge] : {std::pair(_data.end_at_exchange, _badge_quorin),
                                     {_data.end_at_event, _badge_event},
                                     {_data.end_at_playback_event, _badge_playback_event},
                                     {_data.end_at_collab_event, _badge_collab_event}})
        if (now < end)
            AddTurn(round, badge);
    round.OnComplete([this] { StartAnimation(); });
}

void BadgeDisplayController::AddTurn(engine::Sequence& round, const engine::Ref<engine::CanvasGroup>& badge) {
    // With the default times the fade in takes 0.125 s and the interval 0.125 + 1 + 3 = 4.125 s,
    // so the badge rests for 3 s after landing. The fade out brings the turn to 4.5 s.
    round.Append([this] { PlayPongAnimation(); })
        .Append(FadeTo(badge, 1, _up_time / 2).With(Ease::OutSine))
        .Interval(_up_time / 2 + _fall_time + _interval_time)
        .Append(FadeTo(badge, 0, _fadeout_time));
}

void BadgeDisplayController::PlayPongAnimation() {
    // Two jumps must not move the node at once. The targets are absolute, so one that was cut
    // short does not shift the next.
    _sequence_pong.Kill();
    _sequence_pong = engine::Sequence(this)
                         .Append(SlideYTo(node, baseHeight + _pong_power, _up_time).With(Ease::OutSine))
                         .Append(SlideYTo(node, baseHeight, _fall_time).With(Ease::OutBounce));
}
