#pragma once

namespace play {

// From now on prints each sound of the game as it begins and as it ends (docs/scripts.md).
void PrintSounds();

}  // namespace play
