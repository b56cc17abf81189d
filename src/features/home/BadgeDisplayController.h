#pragma once

#include "data/api/Home.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"

// The timed badges of the exchange's button: those whose time has not ended take turns, each with a jump.
class BadgeDisplayController : public engine::Component {
public:
    float _pong_power = 24;
    float _up_time = 0.25f, _fall_time = 1, _interval_time = 3, _fadeout_time = 0.25f;
    engine::Ref<engine::CanvasGroup> _badge_quorin, _badge_event, _badge_playback_event, _badge_collab_event;
    engine::Ref<engine::Text> exchangeBadgeText;
    MEMBERS(BadgeDisplayController, Component, _pong_power, _up_time, _fall_time, _interval_time,
            _fadeout_time,
            required(_badge_quorin, _badge_event, _badge_playback_event, _badge_collab_event,
                     exchangeBadgeText))

    // Counts from the next round on.
    void Init(const N7::Entities::BadgeEntity::BadgeData& d) { _data = d; }

    void OnStart() override;

private:
    void StartAnimation();
    void AddTurn(engine::Sequence& round, const engine::Ref<engine::CanvasGroup>& badge);
    void PlayPongAnimation();

    N7::Entities::BadgeEntity::BadgeData _data;
    engine::Tween _sequence_pong;
    float baseHeight = 0;
};
