/*
 * Holds a single switch in engine::Global storage, read and written through two functions.
 */
#include "battle/kernel/PlainViews.h"

#include "engine/scene/World.h"

namespace Battle {
namespace {

engine::Global<bool> plainViews;

}  // namespace

bool UsePlainViews() {
    return *plainViews;
}

void SetUsePlainViews(bool plain) {
    *plainViews = plain;
}

}  // namespace Battle
