/*
 * Puts presents into a player's box and decides which of them can be seen. SendPresent checks the
 * item, drops surplus ended presents and appends the new one, which keeps the box in order of
 * arrival. IsThere hides the ended and the unknown, and the badge goes by it, so a box with
 * nothing else in it shows no badge.
 */
#include "server/presents/Presents.h"

#include "data/master/MasterDataStore.h"
#include "server/home/Badge.h"

namespace server {
namespace {

void MarkBadge(Call& call, Badge& badge) {
    const auto isThere = [&](const Present& present) { return present.IsThere(call.now); };
    badge.has_present = std::ranges::any_of(call.player->Part<Presents>().waiting, isThere);
}

const OnBadge badge{MarkBadge};

// Those whose time is over are only hidden, as the clock may have run ahead: the latest of them stay.
void DropEnded(Presents& box, int64_t now) {
    constexpr int64_t most = 100;
    const auto hasEnded = [now](const Present& present) { return present.HasEnded(now); };
    int64_t ended = std::ranges::count_if(box.waiting, hasEnded);
    // The count goes down only at ended presents, as && stops at the others. Of 103, the first
    // three see 103, 102 and 101 and go; the next sees 100 and stays.
    std::erase_if(box.waiting, [&](const Present& present) { return hasEnded(present) && ended-- > most; });
}

}  // namespace

bool Present::IsThere(int64_t now) const {
    return !HasEnded(now) && !IsUnknown();
}

bool Present::IsUnknown() const {
    return N7::Data::MasterDataStore::Lacks(item_category_id, item_id);
}

void SendPresent(Call& call, const Item& any, const std::string& title, int64_t seconds) {
    const Item item = any.Plain();
    const auto name = item.Name();
    // The upper limit keeps the narrowing to int32_t below from changing the quantity.
    if (!name || item.quantity < 1 || item.quantity > std::numeric_limits<int32_t>::max())
        throw std::logic_error("nobody can be sent " + engine::WriteText(item));
    Presents& box = call.player->Part<Presents>();
    DropEnded(box, call.now);
    box.waiting.push_back({.id = ++box.lastId,
                           .title = title,
                           .name = *name,
                           .reception_at = call.now,
                           .receivable_at = seconds ? call.now + seconds : 0,
                           .quantity = static_cast<int32_t>(item.quantity),
                           .item_category_id = item.category,
                           .item_id = item.id});
}

}  // namespace server
