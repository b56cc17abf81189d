#include "features/quests/QuestSession.h"

#include "battle/session/BattlePrepareController.h"
#include "engine/scene/World.h"
#include "features/decks/PlayerDecks.h"

namespace {

engine::Global<QuestSession> session;

}  // namespace

QuestSession& QuestSession::Get() {
    return *session;
}

int64_t& QuestSession::SelectedChapterId() {
    return Battle::BattlePrepareController::SelectedChapterId();
}

bool& QuestSession::ShowScenario() {
    return Battle::BattlePrepareController::ShowScenario();
}

int& QuestSession::LastPage() {
    return N7::Deck::DeckHandover::Get().LastPage;
}

void QuestSession::Select(std::optional<QuestSelection> selection) {
    battleData = std::move(selection);
    showsStories.reset();
    N7::Deck::DeckHandover::Get().stage = battleData ? std::optional(battleData->stage) : std::nullopt;
}
