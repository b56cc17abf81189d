#include "features/quests/QuestSession.h"

#include "engine/scene/World.h"
#include "features/decks/PlayerDecks.h"

namespace {

engine::Global<QuestSession> session;

}  // namespace

QuestSession& QuestSession::Get() {
    return *session;
}

int& QuestSession::LastPage() {
    return N7::Deck::DeckHandover::Get().LastPage;
}
