/*
 * Carries out a list of calls by looking up each live target's registered class and, in that, the
 * action named in the call.
 */
#include "engine/scene/Action.h"

#include "engine/base/Log.h"
#include "engine/scene/WorldData.h"

namespace engine {

void Action::Run(std::string_view value) const {
    // The calls may destroy the control that holds this list.
    const auto all = calls;
    for (const auto& call : all) {
        Component* const target = call.target.get();
        const ComponentType* const type = target ? ComponentType::Of(*target) : nullptr;
        if (!type)
            continue;
        Guarded(target->node, call.method, [&] {
            const ActionEntry* entry = type->info().FindAction(call.method);
            if (!entry)
                throw DataError("there is no such action");
            // The cast gives the start of the whole object, whichever base the pointer was typed
            // as.
            entry->call(dynamic_cast<void*>(target), call.value ? std::string_view(*call.value) : value);
        });
    }
}

}  // namespace engine
