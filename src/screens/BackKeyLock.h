#pragma once

namespace N7::Utils {

// While one lives, the device's back key does nothing. Whoever shows what must not be left holds his own, and
// the key works again when the last one is gone:
//
//     const BackKeyLock locked;             // in a routine
//     std::optional<BackKeyLock> backKey;   // in a component: backKey.emplace(), backKey.reset()
class BackKeyLock {
public:
    BackKeyLock();
    ~BackKeyLock();
    BackKeyLock(const BackKeyLock&) = delete;
    BackKeyLock& operator=(const BackKeyLock&) = delete;

    static bool IsHeld();
    // Those that live now count no longer: for the ways back to the title.
    static void LiftAll();
};

}  // namespace N7::Utils
