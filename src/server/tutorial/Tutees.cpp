/*
 * Follows a player through the tutorial and gives him what it leaves behind. BeginAsTutee enrols
 * him and hands out cards, decks and gifts; later calls only move his step forward. IsTutee
 * decides from the step, the enrolment and the settings whether he is still in it.
 */
#include "server/tutorial/Tutees.h"

#include "data/api/Title.h"
#include "data/master/CardTables.h"
#include "data/rules/LogicUtil.h"
#include "server/Calls.h"
#include "server/Items.h"
#include "server/account/Beginning.h"
#include "server/decks/Decks.h"

using N7::Entities::TutorialProgressEntity;

namespace server {
namespace {

constexpr int32_t NameGiven = 200, TutorialEnd = 1000;  // steps
constexpr int64_t Prologue = 1;                         // in the album

// Kept with the player because the step alone can't tell, at NameGiven, whether he was to be led
// through the tutorial.
struct Enrolment {
    static constexpr auto key = "tutorial";
    bool isEnrolled = false;
    RECORD(Enrolment, isEnrolled)
};

// As the tutorial shows them at its end (content/resources/Json/Tutorial/deck.json).
constexpr struct {
    int64_t id, master_id;
    int32_t level;
} Cards[] = {{1, 100011, 15}, {2, 100020, 1}, {4, 100040, 1}, {5, 100050, 1}};

// An id of 0 or less means that the evolution brings no charm.
void GiveEvolutionsCharm(Call& call, const N7::Data::CardData& evolved) {
    if (const int64_t charm = evolved.MasterData()->GetEvolutionRewardAccessoryId(); charm > 0)
        Give(call, Item{ItemCategory::Accessory, charm,
                        N7::Utils::LogicUtil::GetAccessoryCountByEvolution(evolved)});
}

// These are ids from Cards, so both have to change together. A deck with fewer than three pairs
// makes at() throw.
void FormParty(Deck& deck) {
    deck.pairs.at(0).card = 1;
    deck.pairs.at(0).supporter = 2;
    deck.pairs.at(1).card = 4;
    deck.pairs.at(2).card = 5;
}

Reply GetProgress(Call& call) {
    TutorialProgressEntity reply;
    reply.progress = call.player->tutorial;
    reply.tutee = IsTutee(call.game, *call.player);
    return reply;
}

Reply PutProgress(Call& call) {
    // Steps are sent without waiting for one another, so an earlier one may arrive late.
    const auto step = call.Read<TutorialProgressEntity::Request>().progress;
    // After step 300, a late 200 leaves 300.
    call.player->tutorial = std::max(call.player->tutorial, step);
    return GetProgress(call);
}

const Calls progress{{"GET /my/tutorial_progress", GetProgress}, {"PUT /my/tutorial_progress", PutProgress}};

}  // namespace

bool IsTutee(const Game& game, const Player& player) {
    // Holds even if the tutorial is turned off in the settings.
    if (player.tutorial < NameGiven)
        return true;
    // At step 200 exactly, the enrolment decides; any later step shows by itself that he has
    // begun. From 1000 on he is through.
    const bool hasBegun = player.tutorial > NameGiven || player.Part<Enrolment>().isEnrolled;
    return game.settings.tutorial && hasBegun && player.tutorial < TutorialEnd;
}

void BeginAsTutee(Call& call) {
    Player& player = *call.player;
    player.Part<Enrolment>().isEnrolled = true;
    // Comes first, as the charm, the deeds and the parties below refer to these cards.
    for (const auto& [id, master_id, level] : Cards)
        player.cards[id] = MakeCard(id, master_id, level);
    GiveEvolutionsCharm(call, player.cards.at(1));
    // No calls arrive for what the game plays by itself, so the deeds are counted here.
    Did(call, Deed::EnhanceCard, 1, player.cards.at(1).master_id);
    Did(call, Deed::EvolveCard, 1, player.cards.at(1).master_id);
    Did(call, Deed::Draw);
    Did(call, Deed::EditDeck);
    // Each deck gets the same party, so none is left empty.
    for (Deck& deck : Decks::Of(player).all)
        FormParty(deck);
    Give(call, Item{ItemCategory::AdventureBook, Prologue});
    SendFirstPossessions(call, "チュートリアルのクリア記念です");
}

}  // namespace server
