#pragma once

#include "engine/base/Math.h"

namespace Battle {

// The finger in this frame. Places and ways are screen pixels.
struct TouchInfo {
    engine::Vec2 ScreenPosition;
    engine::Vec2 DeltaPosition;  // since the frame before
    bool IsDown = false, IsUp = false, IsDrag = false;
    // Of the trace: the last frames in which the finger was held.
    double DeltaTime = 0;
    engine::Vec2 DragDistance;

    engine::Vec2 WorldPoisition() const;
    engine::Vec2 ViewPortPoint() const;  // from 0 to 1
};

// Hears of the touches that it has accepted.
struct TouchListener {
    virtual ~TouchListener() = default;

    virtual int Order() const = 0;  // the lowest is asked first
    virtual bool IsTouchProcess(const TouchInfo& info) = 0;
    virtual void OnTouchDown(const TouchInfo& info) = 0;
    // At the release, and again in every frame until the next touch.
    virtual void OnTouchUp(const TouchInfo& info) = 0;
    virtual void OnTouchUpWithoutFlick(const TouchInfo&) {}
    virtual void OnDrag(const TouchInfo& info) = 0;
    virtual void OnFlick(const TouchInfo&, engine::Vec2 /*diff*/) {}
};

}  // namespace Battle
