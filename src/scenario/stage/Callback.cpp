/*
 * Keeps each callback in a slot shared by the returned wrapper and the list; whichever calls first
 * empties it, so the other does nothing.
 */
#include "scenario/stage/Callback.h"

#include <utility>

namespace pemmit::Scenario {

Callback OwedCallbacks::Owe(Callback callback) {
    std::erase_if(owed, [](const auto& paid) { return !*paid; });
    return [debt = owed.emplace_back(std::make_shared<Callback>(std::move(callback)))] {
        Call(std::exchange(*debt, nullptr));
    };
}

void OwedCallbacks::CallAll() {
    // The list is emptied first, since a callback may owe new ones.
    for (const auto& debt : std::exchange(owed, {}))
        Call(std::exchange(*debt, nullptr));
}

}  // namespace pemmit::Scenario
