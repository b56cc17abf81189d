/*
 * Keeps guards in the order of their making; one that dies after LiftAll finds nothing to erase,
 * which does no harm.
 */
#include "data/api/Busy.h"

#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace {

engine::Global<std::vector<const Busy*>> held;  // the youngest last

}  // namespace

Busy::Busy() : frame(engine::Time::frame) {
    held->push_back(this);
}

Busy::~Busy() {
    std::erase(*held, this);
}

int64_t Busy::NewestFrame() {
    return held->empty() ? 0 : held->back()->frame;
}

void Busy::LiftAll() {
    held->clear();
}
