/*
 * Describes other players in one form, whether they are real or rows of the residents table.
 * People::Describe looks among the residents first, then among the players of the game, and adds
 * what depends on the caller. A resident's leading pair is built from his row on each request,
 * with the same supporter and accessories that a player's pair can have. Check holds each row to
 * the rules for players, so no resident shows a pair that nobody could form. Friends tells who has
 * room for one more.
 */
#include "server/friends/People.h"

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/DeckConstants.h"
#include "data/rules/LogicUtil.h"
#include "server/Table.h"
#include "server/decks/Decks.h"

using namespace N7::Data;
using engine::MakeShared;
using engine::Shared;

namespace server {
namespace {

constexpr int64_t Hour = 3600;

// A zero for card, supporter or title means that he has none. His last visit is not a fixed time
// but lies hours before now: with hours at 2 he was always here 7200 seconds ago.
struct Resident {
    int64_t id = 0;
    std::string code, nickname, comment;
    int32_t level = 0, hours = 0, title = 0;
    int64_t card = 0, supporter = 0;
    int32_t card_level = 0;
    std::vector<int64_t> charms;
    RECORD(Resident, id, code, nickname, comment, level, hours, title, card, supporter, card_level, charms)

    Shared<CardDataWithSupport> Card(int64_t masterId) const {
        if (masterId == 0)
            return MakeShared<CardDataWithSupport>();
        // One card_level serves the card and its supporter, each cut to its own highest level: 80
        // becomes 60 on a card that ends at 60.
        const int32_t highest = MasterDataStore::GetCardData(masterId)->max_level;
        const auto made = MakeShared<CardDataWithSupport>(masterId, masterId, std::min(card_level, highest));
        made->user_card_id = masterId;
        return made;
    }
    Shared<CardDataWithSupport> Pair() const {
        const auto pair = Card(card);
        pair->support = Card(supporter);
        for (const int64_t charm : charms)
            pair->accessories.push_back(MakeShared<AccessoryData>(charm, charm));
        return pair;
    }
    // Zero ids count as known, since they stand for an empty place. Describe asks this before it
    // builds the pair, so a resident whose cards or charms are missing from the master data is
    // treated as an unknown code.
    bool IsKnown() const {
        const auto has = [](ItemCategory kind, int64_t id) {
            return id == 0 || !MasterDataStore::Lacks(kind, id);
        };
        return has(ItemCategory::Card, card) && has(ItemCategory::Card, supporter) &&
               std::ranges::all_of(charms,
                                   [&](int64_t charm) { return has(ItemCategory::Accessory, charm); });
    }
    void Check() const {
        // The leading zero keeps the codes of residents apart from those of players. Describe
        // looks at residents first, so a shared code would hide the real player.
        if (code.size() != 9 || code.front() != '0')
            throw engine::DataError("a real player could have the code " + code);
        if (title != 0)
            MasterDataStore::GetRecordTitleData(title);
        if (!IsPossible(*Pair()))
            throw engine::DataError("no player can form the pair of " + nickname);
    }
    // By the rules of the party screen.
    bool IsPossible(const CardDataWithSupport& pair) const {
        using N7::Utils::LogicUtil;
        using Slots = N7::Deck::DeckConstants;
        // The open slots follow from the evolution of the main card and are worked out once for
        // all the questions below.
        const auto isOpen = [open = LogicUtil::CheckOpenSlotByEvolution(&pair)](Slots::SlotType slot) {
            return LogicUtil::CheckIsSlotOpen(slot, open);
        };
        const auto main = pair.MasterData();
        // A supporter needs an open slot and must be another character than the main card.
        if (supporter &&
            (!isOpen(Slots::SUPPORTER) || pair.support->MasterData()->character_id == main->character_id))
            return false;
        int32_t load = supporter ? pair.support->cost : 0;
        for (const auto& charm : pair.accessories) {
            load += charm->cost;
            if (static_cast<int>(charm->MasterData()->element) != main->element)
                return false;
        }
        const int places = isOpen(Slots::ACC_1) + isOpen(Slots::ACC_2);
        // Supporter and charms share the support points of the main card: costs of 8, 3 and 2 make
        // 13 and just fit into 13. The open slots, added as 0 or 1 each, allow two charms at most.
        return std::ssize(charms) <= places && load <= pair.support_point;
    }
};

const Table<Resident> residents{"friends/residents"};

FriendPropertyData Introduce(const Resident& resident, int64_t now) {
    FriendPropertyData person{.level = resident.level,
                              .nickname = resident.nickname,
                              .accessed_at = now - resident.hours * Hour,
                              .leader_card = resident.Pair(),
                              .title_item_id = resident.title};
    person.profile.comment = resident.comment;
    return person;
}

FriendPropertyData Introduce(Player& player) {
    FriendPropertyData person{
        .level = player.Level().level,
        .nickname = player.nickname,
        .accessed_at = player.accessedAt,
        .leader_card = MakeShared<CardDataWithSupport>(Describe(player, Decks::Leading(player))),
        .title_item_id = player.titleItem};
    person.profile.comment = player.comment;
    return person;
}

}  // namespace

bool Friends::HasRoom(const Player& player) {
    // Residents among the friends take places too. With a max_fellow of 30, the 30th friend still
    // fits and the 31st does not.
    return std::ssize(player.Part<Friends>().codes) < player.Level().max_fellow;
}

bool Friends::BothHaveRoom(Call& call, const std::string& code) {
    const Player* other = call.game.Find(code);
    return HasRoom(*call.player) && (!other || HasRoom(*other));
}

// Keeps the order of the table. HearResidents uses its stored count of visits as an index into
// this list, so moving rows changes who asks next.
std::vector<std::string> People::Residents() {
    std::vector<std::string> codes;
    for (const Resident& resident : residents)
        codes.push_back(resident.code);
    return codes;
}

bool People::IsResident(const std::string& code) {
    return !residents.Where(&Resident::code, code).empty();
}

std::optional<FriendPropertyData> People::Describe(Call& call, const std::string& code) {
    FriendPropertyData person;
    const auto rows = residents.Where(&Resident::code, code);
    if (!rows.empty() && !rows.front().IsKnown())
        return {};
    if (!rows.empty())
        person = Introduce(rows.front(), call.now);
    else if (Player* player = call.game.Find(code))
        person = Introduce(*player);
    else
        return {};
    // The number loses a leading zero: "012345678" becomes 12345678. The full code stays in
    // user_id, which is the one to look people up by.
    person.id = std::stoi(code);
    person.user_id = code;
    person.last_login = person.accessed_at;
    person.profile.nickname = person.nickname;
    // Tells whether the caller has this person as a friend, so a description made for one caller
    // does not suit another.
    person.fellow = call.player->Part<Friends>().Has(code);
    return person;
}

}  // namespace server
