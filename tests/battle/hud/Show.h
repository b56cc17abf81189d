#pragma once

#include "battle/hud/BattleUI.h"
#include "battle/status/StatusManager.h"
#include "engine/controls/Swipe.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "tests/FilledCache.h"
#include "tests/battle/Arena.h"

// An Arena with its real views.
class Show : public Arena {
public:
    explicit Show(uint64_t seed = 1) : Arena(seed) { Battle::SetUsePlainViews(false); }

    static Battle::BattleUI& Ui() { return dynamic_cast<Battle::BattleUI&>(*Controller().battleUI); }
    static engine::Node& Part(const std::string& path) {
        return *engine::Ref<engine::Node>(Ui().node->Child(path));
    }
    static std::string Words(const std::string& path) { return Part(path).Get<engine::Text>()->text; }

    // A finger flicks from the middle of the node so far upward.
    void Swipe(const engine::Node& from, float height, double seconds = 0.15) {
        engine::Swipe swipe(engine::LocalToScreen(from, {}), engine::LocalToScreen(from, {0, height}),
                            seconds);
        while (swipe.Report(FrameTime))
            Frame();
    }
    // It comes to rest up there, and slips by `slip` as it lets go.
    void RestingSwipe(const engine::Node& from, float height, float slip = 0) {
        const auto at = [&](float y) { return engine::LocalToScreen(from, {0, y}); };
        engine::Input::Press(at(0));
        for (const float share : {0.0f, 0.5f, 1.0f, 1.0f}) {
            engine::Input::Move(at(height * share));
            Frame();
        }
        engine::Input::Release(at(height + slip));
        Frame();
    }
    void Tap(const engine::Node& target) { RestingSwipe(target, 0); }

private:
    FilledCache cache;
};
