#include "data/api/Account.h"

#include "server/Calls.h"
#include "server/Secrets.h"
#include "server/account/Beginning.h"
#include "server/quests/Advance.h"
#include "server/quests/Progress.h"

// Accounts: made, opened, and moved to another device.

using namespace N7::Entities;

namespace server {
namespace {

constexpr size_t PasswordLength = 10;
constexpr size_t MostPromises = 10;  // replies that got lost, of links and of transfer passwords

template <class T>
void KeepLatest(std::vector<T>& list, T next) {
    if (list.size() == MostPromises)
        list.erase(list.begin());
    list.push_back(std::move(next));
}

// The identity that a device made for itself.
void CheckNew(std::string_view uuid) {
    if (uuid.size() != 64 || uuid.find_first_not_of(Secrets::hexadecimal) != std::string_view::npos)
        throw engine::DataError("no identity");
}

Refusal WrongPassword() {
    return {400, "A0301", "IDまたはパスワードが正しくありません。"};
}

// A request whose reply got lost comes again: it must not make a second account.
Reply Register(Call& call) {
    const std::string uuid = call.Read<RegistrationsEntity::Request>().uuid;
    CheckNew(uuid);
    Player* player = call.game.FindByUuid(uuid);
    if (!player)
        player = &call.game.Register(uuid, call.now);
    return RegistrationsEntity{.uuid = uuid, .code = player->code, .unixtime = call.now};
}

// The first login after damage to the store fails with the news; the next one goes on.
void TellOfDamage(Game& game, const Player* player, std::string_view uuid) {
    const bool isHit = player ? player->isRestored : game.wasDamaged;
    if (!isHit || !game.toldOfDamage.insert(Secrets::Digest(uuid)).second)
        return;
    throw Refusal(409, "A1321",
                  player ? "セーブデータが壊れていたため、\nバックアップから復元しました。\n最近のプレイ内容"
                           "が失われている場合があります。"
                         : "セーブデータが壊れていたため、\nプレイヤーを復元できませんでした。\n新しいプレイ"
                           "ヤーとして始めます。");
}

Reply OpenSession(Call& call) {
    const std::string uuid = call.Read<SessionsEntity::Reqeust>().uuid;
    Player* player = call.game.FindByUuid(uuid);
    TellOfDamage(call.game, player, uuid);
    if (!player && call.game.wasDamaged) {  // his device knows no other way in than this identity
        CheckNew(uuid);
        player = &call.game.Register(uuid, call.now);
    }
    if (!player)
        throw Refusal(401, "A0401", "プレイヤーが見つかりません。");
    if (const std::string identity = Secrets::Digest(uuid); identity != player->identity) {
        player->MoveTo(identity);
        player->link = {};
    }
    player->accessedAt = call.now;
    player->isRestored = player->isMoving = false;
    CatchUpCollection(*player);
    Call his = Call::For(call.game, *player);
    CatchUpStories(his);
    CatchUpWhatIsOpen(his);
    const std::string id = call.game.OpenSession(*player);
    const Session& session = call.game.sessions.at(id);
    call.headers = {{"SET-COOKIE", "game=" + id}, {"SET-TOKEN", session.token}};
    return SessionsEntity{
        .code = player->code, .session_id = id, .unixtime = call.now, .gk_key = session.key};
}

Reply IssueTransferPassword(Call& call) {
    const std::string password = Secrets::Make(PasswordLength, Secrets::readable);
    // The one before goes on counting until a call shows that the new one has arrived, or one of them is
    // used.
    if (Pass& last = call.player->transfer; last.IsUnused(call.now))
        KeepLatest(call.player->earlierTransfers, last);
    // He may need it only when a device is lost, years later.
    call.player->transfer = {Secrets::Digest(password), std::numeric_limits<int64_t>::max()};
    call.headers = {{"SET-TOKEN", call.game.RenewToken(*call.player)}};
    return MenuUserTransferEntity{.inherited_password = password};
}

Reply Transfer(Call& call) {
    const auto request = call.Read<InheritedExcuteEntity::Request>();
    CheckNew(request.uuid);
    Player* found = call.game.Find(request.code);
    if (!found)
        throw WrongPassword();
    Player& player = *found;
    const Player* owner = call.game.FindByUuid(request.uuid);
    // A device that has the account already has missed the reply, and may ask again days later. So may any
    // other until one has logged in.
    const int64_t moment = owner == &player || player.isMoving ? 0 : call.now;
    const auto opens = [&](Pass pass) {
        if (player.isMoving)
            pass.taker.clear();
        return pass.Opens(request.inherited_password, request.uuid, moment);
    };
    if (const auto earlier = std::ranges::find_if(player.earlierTransfers, opens);
        earlier != player.earlierTransfers.end())
        player.transfer = *earlier;
    if (!opens(player.transfer))
        throw WrongPassword();
    if (owner && owner != &player)
        throw WrongPassword();
    player.earlierTransfers.clear();
    player.transfer.Take(request.uuid, call.now);
    if (owner != &player) {
        player.isMoving = true;
        player.link = {};  // whoever has the old device may know it
    }
    player.MoveTo(Secrets::Digest(request.uuid));
    return InheritedExcuteEntity{.uuid = request.uuid};
}

std::string MomentText(int64_t moment) {
    const tm local = LocalTime(moment);
    char text[32];
    return {text, strftime(text, sizeof text, "%Y/%m/%d %H:%M", &local)};
}

Reply IssueLink(Call& call) {
    const std::string password = Secrets::Make(PasswordLength, Secrets::readable);
    call.player->linkId = Secrets::Make(PasswordLength, Secrets::digits);
    call.player->link = {Secrets::Digest(password), call.now + Day};
    return CooperationIssueEntity{
        .id = call.player->linkId, .password = password, .expire_at = MomentText(call.now + Day)};
}

struct LinkRequest {
    std::string coop_id, password, uuid;
    RECORD(LinkRequest, coop_id, password, uuid)
};

Player& FindLinked(Call& call, const LinkRequest& request) {
    for (Player* player : call.game.FindByLinkId(request.coop_id))
        if (player->link.Opens(request.password, request.uuid, call.now))
            return *player;
    throw WrongPassword();
}

Reply ConfirmLink(Call& call) {
    const auto request = call.Read<LinkRequest>();
    const Player& player = FindLinked(call, request);
    CooperationConfirmEntity reply{.coop_id = player.code,  // shown as the ID of the one who comes
                                   .user_code = player.code,
                                   .level = player.Level().level,
                                   .nickname = player.nickname,
                                   .expire_at = MomentText(player.link.expires)};
    if (const Player* present = call.game.FindByUuid(request.uuid)) {
        reply.old_level = present->Level().level;
        reply.old_nickname = present->nickname;
    }
    return reply;
}

Reply ExecuteLink(Call& call) {
    const auto request = call.Read<LinkRequest>();
    Player& player = FindLinked(call, request);
    const std::string uuid = Secrets::Make(64);
    KeepLatest(player.promised, Secrets::Digest(uuid));
    return CooperationExecuteEntity{
        .uuid = uuid, .user_code = player.code, .level = player.Level().level, .nickname = player.nickname};
}

const Calls account{{"POST /registrations", Register, Calls::Everybody},
                    {"POST /sessions", OpenSession, Calls::Everybody},
                    {"POST /my/inherited_password", IssueTransferPassword},
                    {"POST /inherited_executions", Transfer, Calls::Everybody},
                    {"POST /portalsite/cooperations", IssueLink},
                    {"POST /portalsite/cooperations/confirm", ConfirmLink, Calls::Everybody},
                    {"POST /portalsite/cooperations/execute", ExecuteLink, Calls::Everybody}};

}  // namespace
}  // namespace server
