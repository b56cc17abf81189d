/*
 * Offers people who lend a pair for a sortie, then brings the chosen one along and rewards the
 * player for him. The list gives each person a lasting pair id and stores what was shown of him in
 * the player's Lenders. A sortie hands back only that id, from which SupporterOf rebuilds the
 * person and lays the stored offer over his present state. Somebody must therefore have been
 * listed before a sortie can name him.
 */
#include "server/sortie/Supporters.h"

#include "server/Items.h"
#include "server/battle/Party.h"
#include "server/decks/Decks.h"
#include "server/friends/People.h"

// Who comes along: all friends, and some guests of about the player's level.

using namespace N7::Data;
using Battle::BattleMain::FriendType;

namespace server {
namespace {

constexpr int32_t FriendPoints = 20, GuestPoints = 10;
// The candidates are those nearest in level, and the guests are drawn from them by chance.
constexpr size_t Guests = 6, Candidates = 8;
constexpr int RecentPlayers = 20;
constexpr int64_t FirstPairId = 1001;  // above those of the player's own pairs

// What the player has seen of somebody. He comes along like that, also when he has changed his party or ended
// the friendship since.
struct Offer {
    bool fellow = false;
    Pair pair;  // none for a resident
    RECORD(Offer, fellow, pair)
};

// A sortie names only the pair, so each person's gets an id of its own, for good: a rematch names it again.
struct Lenders {
    static constexpr auto key = "lenders";
    std::vector<std::string> codes;       // in the order of the ids
    std::map<std::string, Offer> offers;  // of the last list that each was on, by code
    RECORD(Lenders, codes, offers)

    int64_t PairIdOf(const std::string& code) {
        // The id follows from the place in the list: the first code has 1001, the third 1003.
        // Codes may only be added at the end, since removing or moving one would make old ids name
        // other people. For a new code the place equals the old size, which is where it is then
        // put.
        const auto place = std::ranges::find(codes, code) - codes.begin();
        if (place == std::ssize(codes))
            codes.push_back(code);
        return FirstPairId + place;
    }
};

// Nothing for somebody without a pair.
std::optional<FriendPropertyData> Lender(Call& call, const std::string& code) {
    auto person = People::Describe(call, code);
    if (!person || !person->leader_card->user_card_id)
        return {};
    person->friend_point = person->fellow ? FriendPoints : GuestPoints;
    return person;
}

void KeepOffer(Call& call, const Offer& offer, FriendPropertyData& person) {
    // The offer can only turn a guest into a friend. Somebody who was listed as a guest and has
    // become a friend since stays one.
    if (offer.fellow) {
        person.fellow = true;
        person.friend_point = FriendPoints;
    }
    // Without a player behind the id there is no stored pair to show, so the card from Lender
    // stays.
    const Player* lender = call.game.Find(person.user_id);
    if (!lender)
        return;
    // If the offered pair no longer has a card, the lender's present one is kept.
    if (const auto pair = Describe(*lender, offer.pair); pair.user_card_id)
        person.leader_card = engine::MakeShared<CardDataWithSupport>(pair);
}

std::optional<FriendPropertyData> SupporterOf(Call& call, const Sortie& sortie) {
    const auto& [codes, offers] = call.player->Part<Lenders>();
    const int64_t pairId = sortie.choice.supporting_deck_card_id;
    // With 3 codes only the ids 1001 to 1003 pass. The range has to be checked before the id is
    // used as an index.
    if (sortie.choice.no_friend || pairId < FirstPairId || pairId - FirstPairId >= std::ssize(codes))
        return {};
    const std::string& code = codes[pairId - FirstPairId];
    auto supporter = Lender(call, code);
    if (!supporter)
        return {};
    if (const auto offer = offers.find(code); offer != offers.end())
        KeepOffer(call, offer->second, *supporter);
    // This comes last because KeepOffer may have put another card in place.
    supporter->leader_card->id = pairId;
    return supporter;
}

std::vector<FriendPropertyData> DrawGuests(Call& call) {
    std::vector<std::string> codes = People::Residents();
    // The player himself is skipped, and so is anybody who has no nickname yet.
    for (const Player* other : call.game.FindRecent(RecentPlayers))
        if (other->code != call.player->code && !other->nickname.empty())
            codes.push_back(other->code);
    std::vector<FriendPropertyData> guests;
    // Friends are left out here, as the list takes them from the player's friends.
    for (const std::string& code : codes)
        if (auto person = Lender(call, code); person && !person->fellow)
            guests.push_back(std::move(*person));

    const int32_t level = call.player->Level().level;
    // At level 30, guests of 28 and 32 are equally near. The stable sort then keeps their order,
    // in which residents come before players.
    std::ranges::stable_sort(guests, {}, [&](const auto& guest) { return std::abs(guest.level - level); });
    // Without the minimum, resizing a short list would fill it up with blank guests.
    guests.resize(std::min(guests.size(), Candidates));
    // Shuffles the nearest, so that the cut below doesn't simply keep the closest ones.
    for (int64_t last = std::ssize(guests) - 1; last > 0; --last)
        std::swap(guests[last], guests[call.game.dice.Between(0, last)]);
    guests.resize(std::min(guests.size(), Guests));
    return guests;
}

Reply GetSupporters(Call& call) {
    HearResidents(call);
    N7::Entities::GuestEntity reply;
    Lenders& lenders = call.player->Part<Lenders>();
    const auto offer = [&](const FriendPropertyData& person) {
        Player* lender = call.game.Find(person.user_id);
        // Each new list overwrites the earlier offer to the same person, so the latest one counts.
        lenders.offers[person.user_id] = {person.fellow, lender ? Decks::Leading(*lender) : Pair()};
        // The person is const, but the card is reached through a pointer, so the copy made next
        // shows this id too.
        person.leader_card->id = lenders.PairIdOf(person.user_id);
        const auto offered = engine::MakeShared<FriendPropertyData>(person);
        reply.supporters[person.user_id] = offered;
        (person.fellow ? reply.friends : reply.guest)[person.user_id] = offered;
    };
    // A friend who has no pair to lend is passed over.
    for (const std::string& code : call.player->Part<Friends>().codes)
        if (const auto person = Lender(call, code))
            offer(*person);
    for (const FriendPropertyData& guest : DrawGuests(call))
        offer(guest);
    return reply;
}

// When no supporter is named or found, the party sets out without one.
void BringSupporter(Call& call, Sortie& sortie) {
    if (const auto supporter = SupporterOf(call, sortie))
        AddSupporter(sortie.encounter.setUp.deck, *supporter->leader_card,
                     supporter->fellow ? FriendType::FRIEND : FriendType::GUEST);
}

const OnSortie bringing{BringSupporter};
const Calls supporters{{"GET /my/supporters", GetSupporters}};

}  // namespace

std::vector<BattleResultSuppoter> ThankSupporter(Call& call, const Sortie& sortie) {
    HearResidents(call);
    const auto supporter = SupporterOf(call, sortie);
    if (!supporter)
        return {};
    // The points come from the same lookup as the supporter in battle, so a friend who was listed
    // as one still earns 20, even if the friendship has ended.
    Give(call, Item{ItemCategory::FriendPoint, 0, supporter->friend_point});
    Did(call, Deed::BringSupporter);
    // The flag beside the person is true only for a guest, and only while both sides have room for
    // another friend.
    return {{*supporter, !supporter->fellow && Friends::BothHaveRoom(call, supporter->user_id)}};
}

}  // namespace server
