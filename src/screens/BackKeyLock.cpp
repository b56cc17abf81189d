/*
 * Keeps the addresses of the living locks in one shared list.
 */
#include "screens/BackKeyLock.h"

#include "engine/scene/World.h"

namespace N7::Utils {
namespace {

engine::Global<std::vector<const BackKeyLock*>> held;

}  // namespace

BackKeyLock::BackKeyLock() {
    held->push_back(this);
}

BackKeyLock::~BackKeyLock() {
    // After LiftAll the lock is no longer in the list, and erasing it changes nothing.
    std::erase(*held, this);
}

bool BackKeyLock::IsHeld() {
    return !held->empty();
}

void BackKeyLock::LiftAll() {
    held->clear();
}

}  // namespace N7::Utils
