#pragma once

#include <cstdint>
#include <string>

namespace N7::Entities {

// Which call came before which. An answer tells what was true when the server gave it; on a slow line that is
// seconds ago, and the game has gone on. BaseEntity asks outdated reads again, so no screen ever sees one.
struct CallOrder {
    static int64_t Next();  // the place of a call that is sent now

    // Since then a change was answered, or a later read of the same address.
    static bool IsOutdated(int64_t sent, const std::string& address);
    static void TakeRead(int64_t sent, const std::string& address);
    // Whether such a read was answered after that place.
    static bool WasReadSince(int64_t place, const std::string& address);
    static void TakeChange();

    // A change, named by its address and body, began then. One that has failed may have counted all the same:
    // who sends it again is told the same once more, so the player's numbers may have it since the first try.
    // That is noted until this very change is answered, whatever else is answered or refused meanwhile.
    static void TakeFailedChange(const std::string& change, int64_t begun);
    static int64_t TakeAnsweredChange(const std::string& change, int64_t begun);  // when its tries began

    // The title opens. Nobody waits any more for the reads that are on their way, and routines that wait for
    // any call end.
    static void Forget();
    static bool IsForgotten(int64_t sent);
};

}  // namespace N7::Entities
