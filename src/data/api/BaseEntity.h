#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Members.h"
#include "engine/scene/Streams.h"
#include "network/APIClient.h"

// Every call to the game server is a class: it holds the reply, its nested Request what is sent.
//
//     struct ProfileEntity : BaseEntity<ProfileEntity> {
//         struct Request { ProfileData profile; RECORD(Request, profile) };
//         ProfileData profile;
//         RECORD(ProfileEntity, profile)
//     };
//     ProfileEntity::Put(ProfileEntity::Request{{name, comment}},
//                        [this](ProfileEntity& reply) { Show(reply.profile); }, onError, onTimeout);
//
// Its path stands in Endpoints.cpp; members of the request that the path names are filled in. Such a member
// is marked `hidden` when the body must not have it.

namespace N7::Entities {

using pemmit::Network::APIClient;

// What a call sends, made from any record. Sending nothing is sending {}.
class EntityRequest {
public:
    EntityRequest();
    template <class Record>
    requires engine::detail::HasMembers<Record> EntityRequest(Record content)
        : type(&engine::TypeOf<Record>), record(std::make_shared<Record>(std::move(content))) {
        const Record& kept = *static_cast<const Record*>(record.get());
        // A record may write its body itself, or know an address that the table can't have.
        if constexpr (requires { kept.RequestJson(); })
            body = kept.RequestJson();
        if constexpr (requires { kept.ApiFullURL(); })
            address = kept.ApiFullURL();
    }

    std::string RequestJson() const;
    // Its own address, or the path with its members in their places.
    std::string ApiFullURL(std::string_view path) const;

    bool reconnects = true;  // see APIClient::Call

private:
    const engine::Type& (*type)();
    std::shared_ptr<const void> record;
    std::string body;
    std::string address;
};

enum class APIType { GET = 0, POST = 1, PUT = 2, DELETE = 3 };

namespace detail {

// One class of replies, seen without its template.
struct EntityClass {
    std::string_view name;
    const engine::Type& (*type)();
    std::shared_ptr<void> (*make)();
    void (*take)(void* entity);  // null, or what the class does with a new reply
};
using Received = std::function<void(const std::shared_ptr<void>& entity, const std::string& json)>;

std::string_view PathOf(const EntityClass& entity);
void Send(const EntityClass& entity, APIType verb, const EntityRequest& request, Received received,
          APIClient::Failed failed, APIClient::Timeout timeout);
// The failures of the stream form: without a handler of the caller's own, the shared policy decides.
void SendWithPolicy(const EntityClass& entity, APIType verb, const EntityRequest& request, Received received,
                    APIClient::Failed failed, APIClient::Timeout timeout, std::function<void()> complete);
std::shared_ptr<void> FromResource(const EntityClass& entity, std::string_view path);

}  // namespace detail

// T is the class itself.
template <class T>
class BaseEntity {
public:
    using Success = std::function<void(T& reply)>;  // the reply is its to keep or take apart
    using Failed = APIClient::Failed;
    using Timeout = APIClient::Timeout;

    // Each call ends in one of the three; a reply that does not fit the class has failed. A read whose answer
    // is outdated when it comes is sent again first, and one from before the title screen ends in none.
    static void Get(Success success, Failed failed = {}, Timeout timeout = {}) {
        Send(APIType::GET, {}, std::move(success), std::move(failed), std::move(timeout));
    }
    static void Get(const EntityRequest& request, Success success, Failed failed = {}, Timeout timeout = {}) {
        Send(APIType::GET, request, std::move(success), std::move(failed), std::move(timeout));
    }
    static void Post(const EntityRequest& request, Success success, Failed failed = {},
                     Timeout timeout = {}) {
        Send(APIType::POST, request, std::move(success), std::move(failed), std::move(timeout));
    }
    static void Put(const EntityRequest& request, Success success, Failed failed = {}, Timeout timeout = {}) {
        Send(APIType::PUT, request, std::move(success), std::move(failed), std::move(timeout));
    }
    static void Delete(const EntityRequest& request, Success success, Failed failed = {},
                       Timeout timeout = {}) {
        Send(APIType::DELETE, request, std::move(success), std::move(failed), std::move(timeout));
    }

    struct RxResult {
        engine::Shared<T> result;  // empty when nothing had to be asked
        EntityRequest request;
        std::string jsonData;
    };
    // The same call as a stream of one value. A failure is never a value: it goes to the callbacks or, where
    // there is none, to the shared error policy. After a failure that the caller took, the stream completes
    // empty; in all other cases it stays open, since the player may try again.
    static engine::Stream<RxResult> ProcessAPIRx(const EntityRequest& request, APIType type,
                                                 Failed failed = {}, Timeout timeout = {}) {
        const auto results = std::make_shared<engine::Subject<RxResult>>();
        detail::SendWithPolicy(
            Class(), type, request,
            [results, request](const std::shared_ptr<void>& entity, const std::string& json) {
                results->Send({std::static_pointer_cast<T>(entity), request, json});
                results->Complete();
            },
            std::move(failed), std::move(timeout), [results] { results->Complete(); });
        return *results;
    }
    // Stands in a chain of calls for one whose data are there already.
    static engine::Stream<RxResult> Return(RxResult ready = {}) {
        return engine::Stream<RxResult>::Of(std::move(ready));
    }

    // A canned reply among the built-in texts; one that is missing or broken counts as an empty reply.
    static T FromJson(std::string_view path) {
        return std::move(*std::static_pointer_cast<T>(detail::FromResource(Class(), path)));
    }

    static const detail::EntityClass& Class() {
        static constexpr detail::EntityClass self = [] {
            detail::EntityClass made{engine::FullNameOf<T>(), &engine::TypeOf<T>,
                                     []() -> std::shared_ptr<void> { return std::make_shared<T>(); },
                                     nullptr};
            if constexpr (requires(T & reply) { reply.OnReceived(); })
                made.take = [](void* entity) { static_cast<T*>(entity)->OnReceived(); };
            return made;
        }();
        return self;
    }

private:
    static void Send(APIType verb, const EntityRequest& request, Success success, Failed failed,
                     Timeout timeout) {
        detail::Send(
            Class(), verb, request,
            [success = std::move(success)](const std::shared_ptr<void>& entity, const std::string&) {
                if (success)
                    success(*static_cast<T*>(entity.get()));
            },
            std::move(failed), std::move(timeout));
    }
};

}  // namespace N7::Entities
