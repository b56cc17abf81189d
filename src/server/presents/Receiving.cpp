/*
 * Lists the presents in a player's box and hands them over, singly or in bulk. Requests reach the
 * box through BoxOf, which first splits oversized portions, and WaitingIn gives a copy of what can
 * be seen now. A present is checked with Fits and then goes through Open, which gives the contents
 * and moves it from waiting to received. That history also lets a repeated request for one present
 * be answered without giving it again.
 */
#include <set>

#include "server/Items.h"
#include "server/presents/Presents.h"

// Opening presents. Each is given once, and whole or not at all.

namespace server {
namespace {

// MostRemembered also limits how far back ReceiveOne can recognise a present that was already
// taken.
constexpr size_t MostListed = 100, MostRemembered = 100;

struct Received : Present {
    std::vector<N7::Data::CardData> update_cards;  // the card as it is afterwards
    MEMBERS(Received, Present, update_cards)
};
struct OneGift {
    Received gift;
    RECORD(OneGift, gift)
};
struct Gifts {
    std::vector<Present> gifts;
    RECORD(Gifts, gifts)
};

// In older boxes all that lacked room at once waits as one present, which only an empty stock could take. The
// first portion keeps its number.
void ServeInPortions(Presents& box) {
    for (size_t i = 0; i < box.waiting.size(); ++i) {
        Present& present = box.waiting[i];
        if (present.item_category_id != ItemCategory::EnhancementItem ||
            present.title != Presents::LackedRoom || present.quantity <= Presents::NoodlePortion)
            continue;
        // The rest goes in right behind and is split in its turn by the next round: 35 become 10,
        // 10, 10 and 5. The insertion may move the vector's storage, so the reference to the
        // present must not be used after it.
        Present rest = present;
        rest.id = ++box.lastId;
        rest.quantity -= Presents::NoodlePortion;
        present.quantity = Presents::NoodlePortion;
        box.waiting.insert(box.waiting.begin() + static_cast<std::ptrdiff_t>(i) + 1, std::move(rest));
    }
}

Presents& BoxOf(Call& call) {
    Presents& box = call.player->Part<Presents>();
    ServeInPortions(box);
    return box;
}

std::vector<Present> WaitingIn(Call& call) {
    // A copy, so that ReceiveAll can go through it while Open erases from the box itself.
    std::vector<Present> waiting = BoxOf(call).waiting;
    std::erase_if(waiting, [&](const Present& present) { return !present.IsThere(call.now); });
    return waiting;
}

bool Fits(const Call& call, const Present& present) {
    return present.quantity <= RoomFor(*call.player, present.Contents());
}

Present Open(Call& call, Present present) {
    Give(call, present.Contents());
    Did(call, Deed::ReceivePresent, 1, present.item_id);
    present.received_at = call.now;
    Presents& box = call.player->Part<Presents>();
    // Found by id, since the present handed in is a copy and no position in the box is known.
    std::erase_if(box.waiting, [&](const Present& other) { return other.id == present.id; });
    box.received.push_back(present);
    if (box.received.size() > MostRemembered)
        box.received.erase(box.received.begin());
    return present;
}

Reply Describe(const Call& call, const Present& present) {
    OneGift reply{{present, {}}};
    // Ids that differ only in their last digit count as the same card here: 1231 and 1234 both
    // give 123. The card is thus found even if the player's copy has another last digit than the
    // present.
    if (present.item_category_id == ItemCategory::Card)
        for (const auto& [id, card] : call.player->cards)
            if (card.master_id / 10 == present.item_id / 10)
                reply.gift.update_cards.push_back(card);
    return reply;
}

// Puts the first of each kind before all others.
void PutKindsFirst(std::vector<Present>& presents) {
    // emplace reports whether the kind is new, which picks the list. Both keep their order: A1,
    // A2, B1 become A1, B1, A2.
    std::set<std::pair<ItemCategory, int64_t>> kinds;
    std::vector<Present> firsts, others;
    for (const Present& present : presents)
        (kinds.emplace(present.item_category_id, present.item_id).second ? firsts : others)
            .push_back(present);
    presents = std::move(firsts);
    std::ranges::move(others, std::back_inserter(presents));
}

Reply GetWaiting(Call& call) {
    const std::vector<Present> waiting = WaitingIn(call);
    // Turned round to show the newest first; the stable partition keeps that order within both
    // groups.
    Gifts reply{{waiting.rbegin(), waiting.rend()}};
    // First what he can take: the others may fill the whole list, and so may those of one kind.
    std::ranges::stable_partition(reply.gifts, [&](const Present& present) { return Fits(call, present); });
    // Only a list that must be cut is regrouped. As those that fit already stand in front, the
    // first of a kind is one that fits if there is any.
    if (waiting.size() > MostListed) {
        PutKindsFirst(reply.gifts);
        reply.gifts.resize(MostListed);
    }
    return reply;
}

Reply GetHistory(Call& call) {
    const auto& received = BoxOf(call).received;
    Gifts reply{{received.rbegin(), received.rend()}};
    std::erase_if(reply.gifts, [](const Present& gift) { return gift.IsUnknown(); });
    return reply;
}

Reply ReceiveOne(Call& call) {
    const Presents& box = BoxOf(call);
    // Looked up before the waiting ones, so that a request sent twice gets the same answer and not
    // a refusal.
    if (const auto again = std::ranges::find(box.received, call.Id(), &Present::id);
        again != box.received.end())
        return Describe(call, *again);
    const std::vector<Present> waiting = WaitingIn(call);
    const auto present = std::ranges::find(waiting, call.Id(), &Present::id);
    if (present == waiting.end())
        throw Refusal(400, "A0120", "このプレゼントは受け取れません。");
    if (!Fits(call, *present))
        throw Refusal(400, "A0120", "これ以上持てないため、受け取れません。");
    return Describe(call, Open(call, *present));
}

// Cards are left for ReceiveOne, whose reply can carry the updated card. Room is measured anew
// before each present, after the earlier ones were given, so a large one may stay behind while a
// smaller, later one is still taken.
Reply ReceiveAll(Call& call) {
    Gifts reply;
    const std::vector<Present> waiting = WaitingIn(call);
    for (const Present& present : waiting)
        if (present.item_category_id != ItemCategory::Card && Fits(call, present))
            reply.gifts.push_back(Open(call, present));
    return reply;
}

const Calls receiving{{"GET /my/gifts", GetWaiting},
                      {"GET /my/gifts/received", GetHistory},
                      {"PUT /my/gifts/{id}", ReceiveOne},
                      {"POST /my/gifts/bulk", ReceiveAll}};

}  // namespace
}  // namespace server
