/*
 * Serves the routes for friends and requests, and the badge that tells of open requests. Asking a
 * real player puts a request into that player's Requests, while asking a resident only notes the
 * time in the caller's own askedResidents. HearResidents turns the notes that are due into
 * friendships and lets residents ask, so both lists and the badge call it before they read
 * anything. Between real players a friendship is stored on both sides, and Befriend and Remove
 * change both; with a resident only the caller's side exists.
 */
#include "data/api/Account.h"
#include "data/api/Friends.h"
#include "server/friends/People.h"
#include "server/home/Badge.h"

// Requests and friendships. A request lies with the one who is asked. Residents say yes after a while, and
// some of them ask by themselves.

using namespace N7::Entities;
using N7::Data::UserInfoData;
using Status = FellowRequestStatus;

namespace server {
namespace {

// MostRequests stops only new requests from players; those of residents are added without it.
// ListedRequests cuts the reply alone, so requests beyond the first 20 stay open and move up as
// earlier ones are answered.
constexpr size_t MostRequests = 50, ListedRequests = 20, ResidentsWhoAsk = 4;
constexpr int64_t ResidentThinks = 60, FirstVisit = 3600, BetweenVisits = 86400;

struct Request {
    int64_t id = 0, at = 0;
    std::string from;
    Status status = Status::REQUESTED;
    RECORD(Request, id, at, from, status)
};

struct Requests {
    static constexpr auto key = "fellow_requests";
    std::vector<Request> open;
    Request answered;  // the last one: its reply may have got lost
    // Counts up and is not reused, so an id still names one request after that request has left
    // the open list.
    int64_t lastId = 0;
    std::map<std::string, int64_t> askedResidents;  // when
    int32_t visits = 0;                             // so many residents have had their turn to ask
    RECORD(Requests, open, answered, lastId, askedResidents, visits)

    Request Add(const std::string& from, int64_t now) {
        // One sender has at most one open request here. Asking again gives back the first one with
        // its old id and time.
        if (const auto known = std::ranges::find(open, from, &Request::from); known != open.end())
            return *known;
        return open.emplace_back(Request{++lastId, now, from});
    }
};

Refusal Refused(const std::string& message) {
    return {400, "A0120", message};
}

UserInfoData UserOf(Call& call, const std::string& code) {
    const auto person = People::Describe(call, code);
    if (!person)
        throw Refusal(404, "A0201", "プレイヤーが見つかりません。");
    // For a resident the count can only be the caller: 1 when they are friends, otherwise 0.
    const Player* real = call.game.Find(code);
    UserInfoData user{
        .id = code,
        .nickname = person->nickname,
        .comment = person->profile.comment,
        .level = person->level,
        .accessed_at = person->accessed_at,
        .fellowship_count = real ? static_cast<int32_t>(real->Part<Friends>().codes.size()) : person->fellow,
        .title_item_id = person->title_item_id};
    if (person->leader_card->master_id != 0)
        user.leader_card = person->leader_card;
    return user;
}

FellowRequestData Describe(Call& call, const Request& request) {
    return {request.id, request.status, request.at, UserOf(call, request.from)};
}

void RequireRoom(Call& call, const std::string& code) {
    // The caller is checked first, so when BothHaveRoom fails after this, it must be the other
    // side that is full, and the message can say so.
    if (!Friends::HasRoom(*call.player))
        throw Refused("フレンドの数が上限に達しています。");
    if (!Friends::BothHaveRoom(call, code))
        throw Refused("相手のフレンドの数が上限に達しています。");
}

// One side of a friendship. What the two still ask of each other is settled by it.
void AddFriend(Call& call, const std::string& code) {
    // Clears the open request and the note before the test for an existing friendship, so
    // leftovers go even when the two are friends already. In that case no second code is stored
    // and no deed is counted.
    Requests& requests = call.player->Part<Requests>();
    std::erase_if(requests.open, [&](const Request& request) { return request.from == code; });
    requests.askedResidents.erase(code);
    if (call.player->Part<Friends>().Has(code))
        return;
    call.player->Part<Friends>().codes.push_back(code);
    Did(call, Deed::MakeFriend);
}

Reply GetUser(Call& call) {
    return UserInfoEntity{.user = UserOf(call, call.ids[0])};
}

Reply ListFriends(Call& call) {
    HearResidents(call);
    FriendEntity list;
    // UserOf throws for a code that cannot be described, and one such friend would fail the whole
    // list. He is left out of the reply but keeps his place in codes.
    for (const std::string& code : call.player->Part<Friends>().codes)
        if (People::Describe(call, code))
            list.fellowships[code] = UserOf(call, code);
    return list;
}

Reply ListRequests(Call& call) {
    HearResidents(call);
    FellowRequestEntity list;
    for (const Request& request : call.player->Part<Requests>().open)
        if (list.fellow_requests.size() < ListedRequests && People::Describe(call, request.from))
            list.fellow_requests[std::to_string(request.id)] = Describe(call, request);
    return list;
}

// The result of a battle names its supporter by number, which has lost a resident's leading zero.
std::string WholeCode(const std::string& code) {
    // "12345678" becomes "012345678" if a resident has that code; any other code is returned as it
    // came.
    return People::IsResident("0" + code) ? "0" + code : code;
}

Reply Send(Call& call) {
    // UserOf also proves that the person exists: an unknown code ends in a 404 before anything is
    // stored.
    const std::string code = UserOf(call, WholeCode(call.ids[0])).id;
    if (code == call.player->code)
        throw Refused("自分のIDには申請できません。");
    if (call.player->Part<Friends>().Has(code))
        throw Refused("すでにフレンドです。");
    RequireRoom(call, code);

    // For a resident this goes into the reply as it is, with id 0, since no request is stored for
    // him.
    Request request{.at = call.now, .from = call.player->code};
    bool isNew = false;
    if (Player* other = call.game.Find(code)) {
        Requests& theirs = other->Part<Requests>();
        // Must be found out before Add, after which the sender is always in the list. A repeated
        // request passes even when the other's list is full, because it takes no new place.
        isNew = std::ranges::count(theirs.open, request.from, &Request::from) == 0;
        if (isNew && theirs.open.size() >= MostRequests)
            throw Refused("相手に届いている申請が上限に達しています。");
        request = theirs.Add(request.from, call.now);
    } else {
        // emplace keeps the time of the first request, so asking again neither restarts the wait
        // nor counts as a new deed.
        isNew = call.player->Part<Requests>().askedResidents.emplace(code, call.now).second;
    }
    if (isNew)
        Did(call, Deed::AskFriend);
    return SendFellowRequestEntity{.fellow_request = Describe(call, request)};
}

void Befriend(Call& call, const std::string& code) {
    // Room is checked on both sides before either is written, so a refusal cannot leave a
    // friendship with one half.
    RequireRoom(call, code);
    AddFriend(call, code);
    if (Player* other = call.game.Find(code)) {
        // AddFriend works on the player of its call, so the other side needs a call of its own.
        Call theirs = Call::For(call.game, *other);
        AddFriend(theirs, call.player->code);
    }
}

Reply Answer(Call& call) {
    const Status status = call.Read<UpdateFellowRequestEntity::Request>().fellow_request.status;
    if (status != Status::ACCEPTED && status != Status::REJECTED)
        throw engine::DataError("no answer to a request");
    Requests& requests = call.player->Part<Requests>();
    if (const auto found = std::ranges::find(requests.open, call.Id(), &Request::id);
        found != requests.open.end()) {
        // The request is copied and erased before Befriend runs, because AddFriend erases from the
        // same list and would leave the iterator dangling.
        requests.answered = *found;
        requests.answered.status = status;
        requests.open.erase(found);
        if (status == Status::ACCEPTED)
            Befriend(call, requests.answered.from);
    }
    // When the same answer is sent again, nothing is open any more, but the id and status match
    // the last answer and the reply is repeated. The opposite answer, or an id answered before the
    // last one, gets the 404.
    if (requests.answered.id != call.Id() || requests.answered.status != status)
        throw Refusal(404, "A0120", "この申請は見つかりません。");
    return UpdateFellowRequestEntity{.fellow_request = Describe(call, requests.answered)};
}

Reply Remove(Call& call) {
    std::erase(call.player->Part<Friends>().codes, call.ids[0]);
    if (Player* other = call.game.Find(call.ids[0]))
        std::erase(other->Part<Friends>().codes, call.player->code);
    return engine::Json::Object({});
}

void TellRequests(Call& call, Badge& badge) {
    HearResidents(call);
    badge.has_fellow_request =
        std::ranges::any_of(call.player->Part<Requests>().open, [&](const Request& request) {
            return People::Describe(call, request.from).has_value();  // as the list has it
        });
}

const OnBadge badge{TellRequests};
const Calls fellows{{"GET /users/{code}", GetUser},
                    {"GET /my/fellowships", ListFriends},
                    {"POST /my/fellowships/{code}/removal", Remove},
                    {"GET /my/fellow_requests", ListRequests},
                    {"PUT /my/fellow_requests/{id}", Answer},
                    {"POST /users/{code}/fellow_requests", Send}};

}  // namespace

void HearResidents(Call& call) {
    Requests& requests = call.player->Part<Requests>();
    for (auto& [code, askedAt] : requests.askedResidents)
        askedAt = std::min(askedAt, call.now);  // the clock may have run ahead
    // Walks over a copy because AddFriend erases from askedResidents. Room is tested anew for each
    // resident, as each takes a place; those who find none keep their note and are tried again
    // next time.
    for (const auto& [code, askedAt] : std::map(requests.askedResidents))
        if (call.now >= askedAt + ResidentThinks && Friends::HasRoom(*call.player))
            AddFriend(call, code);

    const auto residents = People::Residents();
    // Visit 0 is due 3600 seconds after registration, visit 1 after 90000 and visit 2 after
    // 176400. With four residents or more, visit 3 is the last.
    const auto isDue = [&](size_t visit) {
        return visit < std::min(ResidentsWhoAsk, residents.size()) &&
               call.now >=
                   call.player->registeredAt + FirstVisit + static_cast<int64_t>(visit) * BetweenVisits;
    };
    // Catches up on all visits due since the last call, so several residents may ask at once. The
    // count is stored, so one who was refused does not ask again, and one who is already a friend
    // uses up his turn.
    for (; isDue(requests.visits); ++requests.visits)
        if (const std::string& code = residents[requests.visits]; !call.player->Part<Friends>().Has(code))
            requests.Add(code, call.now);
}

}  // namespace server
