/*
 * Holds the QuestSession that Get returns by reference, so callers share writes.
 */
#include "features/quests/QuestSession.h"

#include "engine/scene/World.h"

namespace {

engine::Global<QuestSession> session;

}  // namespace

QuestSession& QuestSession::Get() {
    return *session;
}
