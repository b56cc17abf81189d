#pragma once

#include "app/movie/Movie.h"
#include "engine/draw/MovieView.h"

namespace N7::Movie {

// Plays in the picture of a node, among the rest of a screen.
class Player : public pemmit::Movie::PlayerBase {
public:
    engine::Ref<engine::Node> Target;  // set it before the first frame
    MEMBERS(Player, PlayerBase, Target)

    bool IsReady() override;
    void Play() override;
    void Stop() override;
    void Pause() override;
    void Resume() override;
    void FitMovieSize() override;
    void ExpandByScreen() override;  // as wide as the reference screen, and without the back screen
    void ShrinkByScreen() override;  // as high as the reference screen

    void OnStart() override;
    void OnUpdate() override;

private:
    bool Is(engine::MovieView::Status status) const { return view && view->GetStatus() == status; }
    bool KnowsSize() const { return view && view->Info().frames > 0; }

    engine::Ref<engine::MovieView> view;
};

// Also gives the target a black screen behind it, and a picture where it has none.
struct Creator : pemmit::Movie::CreatorBase {
    static constexpr const char* BackScreenName = "MovieBackScreen";

    pemmit::Movie::PlayerBase& AddMovieComponent(engine::Node& target) override;
};

}  // namespace N7::Movie
