#pragma once

namespace N7::Sound {

// Of the loudest effect at this moment, 0 to 1, with all volumes and fades.
float EffectLoudness();

}  // namespace N7::Sound
