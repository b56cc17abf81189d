/*
 * Keeps orders and answers as text in the player's own data. Begin files an open entry, FindOpen
 * lends its order for reading or rewriting, and Finish replaces the order with the answer, which a
 * repeated call then gets back. They all reach the entries through EntriesOf, which first gathers
 * those filed under older names.
 */
#include "server/Transaction.h"

namespace server {
namespace {

// With ids 2, 5, 6 and 9 kept, a new order 10 drops 2, finished or not, and finishing 2 is then
// refused as unknown.
constexpr size_t Remembered = 4;  // of each kind

struct Entry {
    std::string order;
    std::string finishedBy, answer;  // the call's name; empty while it is open
    RECORD(Entry, order, finishedBy, answer)
};

struct Transactions {
    static constexpr auto key = "transactions";

    // Counts for all kinds together and only grows, so the first entry in a kind's map is its
    // oldest.
    int64_t lastId = 0;
    std::map<std::string, std::map<int64_t, Entry>> kinds;
    RECORD(Transactions, lastId, kinds)
};

// Earlier versions kept them under the full name of the order's class, as the compiler spelled it. An
// errand's haste has the class of another call.
std::map<int64_t, Entry>& EntriesOf(Call& call, const std::string& kind) {
    const bool isHaste = kind == "ClubWorkingForceCompleteTransactionCreateEntity::Request";
    // The leading "::" makes whole names match: "Meal" takes over "a::Meal", but neither
    // "a::BigMeal" nor its own key. A new kind must therefore not end in "::" and the name of
    // another.
    const std::string classOfOrder = "::" + (isHaste ? "ClubWorkingRewardEntity::Request" : kind);
    auto& kinds = call.player->Part<Transactions>().kinds;
    auto& entries = kinds[kind];
    std::erase_if(kinds, [&](const auto& other) {
        const bool isSame = other.first.ends_with(classOfOrder);
        if (isSame)
            entries.insert(other.second.begin(), other.second.end());
        return isSame;
    });
    return entries;
}

Entry* Find(Call& call, const std::string& kind, int64_t id) {
    auto& entries = EntriesOf(call, kind);
    const auto found = entries.find(id);
    return found == entries.end() ? nullptr : &found->second;
}

}  // namespace

int64_t Ledger::Begin(Call& call, const std::string& kind, std::string order) {
    auto& all = call.player->Part<Transactions>();
    auto& entries = EntriesOf(call, kind);
    entries[++all.lastId].order = std::move(order);
    if (entries.size() > Remembered)
        entries.erase(entries.begin());
    return all.lastId;
}

Reply Ledger::Finish(Call& call, const std::string& kind, const CarryOut& carryOut) {
    const int64_t id = call.Id(call.ids.size() - 1);
    const Entry* entry = Find(call, kind, id);
    if (entry && entry->finishedBy == call.name)
        return Reply::OfText(entry->answer);
    if (!entry || !entry->finishedBy.empty())
        throw Unknown();
    const Reply reply = carryOut(entry->order);
    // Looked up anew, since an order begun within carryOut could have pushed the entry out and
    // left the pointer dangling.
    call.player->Part<Transactions>().kinds[kind][id] = {.finishedBy = call.name, .answer = reply.json};
    return reply;
}

std::string* Ledger::FindOpen(Call& call, const std::string& kind, int64_t id) {
    Entry* entry = Find(call, kind, id);
    return entry && entry->finishedBy.empty() ? &entry->order : nullptr;
}

Refusal Ledger::Unknown() {
    return {400, "A0120", "この操作は有効期限が切れています。\nもう一度やり直してください。"};
}

}  // namespace server
