#pragma once

#include "engine/draw/MovieView.h"

// A movie in its own pixels on black, over everything else. It goes at its end, at a touch, and when it can't
// be played.
class FullScreenMovie : public engine::Component {
public:
    engine::Ref<engine::MovieView> view;
    MEMBERS(FullScreenMovie, Component, required(view))
    ACTIONS(Close)

    static void Play(const std::string& name);
    void Close();

    void OnUpdate() override;

private:
    void Begin();
};
