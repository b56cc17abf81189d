#pragma once

namespace engine {

// While limited, standard error gets only errors, unless debug lines are switched on. Sinks and listeners
// still get everything.
void LimitLogToErrors(bool limited);

}  // namespace engine
