/*
 * Plays one movie at the press of a button and another, looping, as soon as its component starts.
 */
#include "debug/samples/MovieSamples.h"

#include "app/movie/InterfaceMovie.h"

using pemmit::Movie::Factory;

COMPONENT(MovieSample)
COMPONENT(MovieExample)

void MovieSample::OnButtonClick() {
    auto& player = Factory::AddMovieComponent(*playerObject);
    player.MovieName = "movie.mp4";
    player.Play();
}

void MovieExample::OnStart() {
    // Must precede AddMovieComponent: the cast below throws std::bad_cast if another creator's
    // player comes back.
    Factory::ChangeCreator(std::make_shared<N7::Movie::Creator>());
    auto& player = dynamic_cast<N7::Movie::Player&>(Factory::AddMovieComponent(*target));
    player.AutoPlay = true;
    player.Loop = true;
    player.Size = pemmit::Movie::PlaySize::FitMovie;
    player.Target = target;
    player.MovieName = "movie.usm";
}
