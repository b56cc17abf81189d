/*
 * Operations that a kind of player doesn't override end in a warning, and the default player just
 * hands its movie's name to FullScreenMovie.
 */
#include "app/movie/Movie.h"

#include "app/movie/FullScreenMovie.h"
#include "engine/base/Log.h"

namespace pemmit::Movie {

COMPONENT(Player)

bool PlayerBase::IsReady() {
    Lacks("IsReady");
    return false;
}

void PlayerBase::Lacks(const std::string& operation) {
    engine::LogWarning("Not implemented function. [MoviePlayerBase." + operation + "]");
}

void Player::Play() {
    FullScreenMovie::Play(MovieName);
}

}  // namespace pemmit::Movie
