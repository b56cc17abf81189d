/*
 * Turns a request record into an address and a body, sends them through APIClient and reads the
 * JSON that comes back into a new entity. Send is the centre: the stream form goes through it, and
 * an outdated read enters it again from the start. CallOrder is the shared state that sets reads
 * against changes. Failures and time-outs of calls that went out mark the player's data stale
 * before a handler hears of them.
 */
#include "data/api/BaseEntity.h"

#include "data/api/APICallBack.h"
#include "data/api/CallOrder.h"
#include "data/api/DataUtil.h"
#include "data/api/Endpoints.h"
#include "data/api/UnknownEntries.h"
#include "data/player/UserGameData.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/io/Http.h"
#include "engine/scene/World.h"

namespace N7::Entities {
namespace {

struct Nothing {
    RECORD(Nothing)
};

// "N7::Entities::ProfileEntity" gives "ProfileEntity", the key for Endpoint::Of. Two classes of
// one name in different namespaces would thus share an endpoint.
std::string_view ShortName(std::string_view name) {
    const size_t colon = name.rfind(':');
    return colon == std::string_view::npos ? name : name.substr(colon + 1);
}

std::shared_ptr<void> Read(const detail::EntityClass& entity, std::string_view json) {
    const auto read = [&entity](std::string_view text) {
        const auto made = entity.make();
        engine::FromJson(text, entity.type(), made.get());
        return made;
    };
    const auto reply = read(json);
    // The first pass gives WithoutUnknown an entity to compare with the text. If it returns a new
    // text, that is read into a fresh entity and the first one is dropped.
    const auto known = WithoutUnknown(entity.type(), reply.get(), json);
    return known ? read(*known) : reply;
}

// Encoding leaves dots alone, and an id of dots would lead to another call.
bool LeavesItsPlace(const std::string& path) {
    // The added slash lets one search also find dots at the end: "/cards/.." becomes "/cards/../".
    // A name such as "a..b" passes.
    const std::string closed = path + '/';
    return closed.find("/./") != closed.npos || closed.find("/../") != closed.npos;
}

std::string EncodeParts(std::string_view path) {
    std::string encoded;
    // Each part is encoded by itself, so that "x/y" keeps its slash. The loop leaves the last part
    // for the return.
    for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1))
        encoded += engine::EncodeUrl(path.substr(0, slash)) + '/';
    return encoded + engine::EncodeUrl(path);
}

// Whoever is told of it, and also when nobody waits any more.
template <class Why>
std::function<void(Why)> MarkingStale(std::function<void(Why)> tell) {
    // The result can be called even when `tell` is empty. Marking comes first, so that whatever
    // `tell` starts finds the data stale already.
    return [tell = std::move(tell)](Why why) {
        Utils::DataUtil::MarkStale();
        if (tell)
            tell(why);
    };
}

// Indexed by the value of APIType, so both must keep the same order.
constexpr std::string_view verbs[] = {"GET", "POST", "PUT", "DELETE"};

// A read knows what was true when it was sent. `again` sends it once more.
void KeepInOrder(APIClient::Call& call, std::function<void()> again) {
    const int64_t sent = CallOrder::Next();
    call.isForgotten = [sent] { return CallOrder::IsForgotten(sent); };
    call.success = [sent, address = call.apiAction, again = std::move(again),
                    take = std::move(call.success)](const std::string& json) {
        // Sending again takes a new number from CallOrder, and the outdated answer reaches neither
        // TakeRead nor the caller.
        if (CallOrder::IsOutdated(sent, address))
            return again();
        CallOrder::TakeRead(sent, address);
        take(json);
    };
}

// One that has failed may have counted all the same. None is sent again as another player's: he may have
// cards and parties with the same ids.
void CountAsChange(APIClient::Call& call) {
    call.isForgotten = [player = LocalData::UserGameData::Instance().UUID] {
        return LocalData::UserGameData::Instance().UUID != player;
    };
    // Wraps both endings alike. The change is counted before the caller hears of it, so a read
    // started in his handler comes after it.
    const auto counting = [](auto tell) {
        return [tell = std::move(tell)](const auto& answer) {
            CallOrder::TakeChange();
            tell(answer);
        };
    };
    call.success = counting(std::move(call.success));
    call.failed = counting(std::move(call.failed));
}

}  // namespace

// An empty record instead of none: type and record are set in every request, and the functions
// below need no check for null.
EntityRequest::EntityRequest() : EntityRequest(Nothing{}) {}

std::string EntityRequest::RequestJson() const {
    return body.empty() ? engine::ToJson(type(), record.get()) : body;
}

// With id 7, "/cards/{id}/sell" gives "/cards/", then "7", and the rest "/sell" is appended after
// the loop.
std::string EntityRequest::ApiFullURL(std::string_view path) const {
    if (!address.empty())
        return address;
    const engine::Class& members = type().record();
    std::string full;
    for (size_t open; (open = path.find('{')) != std::string_view::npos;) {
        const size_t close = path.find('}', open);
        std::string_view name = path.substr(open + 1, close - open - 1);
        const bool hasParts = name.ends_with('/');  // "{type/}": its slashes stay
        name.remove_suffix(hasParts);
        const engine::Member* member = members.Find(name);
        // Path and record disagree, which no reply can cause. It is no DataError, so Send does not
        // turn it into a failed call.
        if (!member)
            throw std::logic_error("the path asks for a member " + std::string(name) + " of " +
                                   std::string(members.name));
        full += path.substr(0, open);
        const std::string value = engine::WriteText(member->type(), member->In(record.get()));
        full += hasParts ? EncodeParts(value) : engine::EncodeUrl(value);
        path.remove_prefix(close + 1);
    }
    return full.append(path);
}

std::string_view detail::PathOf(const EntityClass& entity) {
    return Endpoint::Of(ShortName(entity.name)).path;
}

void detail::Send(const EntityClass& entity, APIType verb, const EntityRequest& request, Received received,
                  APIClient::Failed failed, APIClient::Timeout timeout) {
    APIClient::Call call;
    const Endpoint& endpoint = Endpoint::Of(ShortName(entity.name));
    call.verb = verbs[static_cast<size_t>(verb)];
    call.apiAction = request.ApiFullURL(endpoint.path);
    if (LeavesItsPlace(call.apiAction)) {
        engine::LogWarning(std::string(entity.name) + " is not sent: an id of it is no id");
        // Posted, not called from within Send. Nothing went out, so nothing is marked stale.
        if (failed)
            engine::Post([failed] { failed({400, "", false}); });
        return;
    }
    if (verb != APIType::GET)
        call.requestData = request.RequestJson();
    // Must copy the handlers before they are wrapped or moved below; otherwise a repeated read
    // would wrap them twice or find them empty.
    const auto again = [=, &entity] { Send(entity, verb, request, received, failed, timeout); };
    failed = MarkingStale(std::move(failed));
    call.success = [&entity, received = std::move(received), failed](const std::string& json) {
        std::shared_ptr<void> reply;
        try {
            reply = Read(entity, json);
            // A DataError from here counts as an unreadable reply. `received` stands outside the
            // try, so one thrown by the caller's handler does not.
            if (entity.take)
                entity.take(reply.get());  // may refuse it
        } catch (const engine::DataError& error) {
            engine::LogWarning(std::string(entity.name) + " can't be read: " + error.what());
            // This `failed` is the copy from before CountAsChange, whose wrapper around success
            // has counted the change already. Code 200 tells Ask's callbacks that the server did
            // answer.
            return failed({200, json, false});
        }
        received(reply, json);
    };
    call.failed = std::move(failed);
    if (timeout)
        call.timeout = MarkingStale(std::move(timeout));
    call.reconnects = request.reconnects;
    if (verb == APIType::GET)
        KeepInOrder(call, again);
    else if (endpoint.changesPlayer)
        CountAsChange(call);
    APIClient::Instance()->Send(std::move(call));
}

void detail::SendWithPolicy(const EntityClass& entity, APIType verb, const EntityRequest& request,
                            Received received, APIClient::Failed failed, APIClient::Timeout timeout,
                            std::function<void()> complete) {
    Send(
        entity, verb, request, std::move(received),
        [failed = std::move(failed), complete = std::move(complete)](const APIClient::ErrorInfo& error) {
            // `complete` is called unchecked, so whoever passes `failed` must pass it too.
            if (failed) {
                failed(error);
                complete();
            } else {
                Utils::APICallBack::Error(error);
            }
            Utils::ScreenServices::Current().GiveTutorialItsInput();
        },
        [timeout = std::move(timeout)](const APIClient::Retry& retry) {
            if (timeout)
                timeout(retry);
            else
                Utils::APICallBack::Timeout(retry);
            Utils::ScreenServices::Current().GiveTutorialItsInput();
        });
}

std::shared_ptr<void> detail::FromResource(const EntityClass& entity, std::string_view path) {
    try {
        return Read(entity, engine::Content::Read("resources/" + std::string(path) + ".json"));
    } catch (const engine::DataError& error) {
        engine::LogError("Error Json convert : [" + std::string(path) + "], " + error.what());
        // Gives a default entity, not null. OnReceived is not run for canned replies, whether they
        // could be read or not.
        return entity.make();
    }
}

}  // namespace N7::Entities
