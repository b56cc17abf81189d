#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "data/api/BaseEntity.h"
#include "data/api/Busy.h"
#include "engine/scene/Routine.h"

// Server calls in a routine (docs/screens.md):
//
//     const auto cards = co_await Ask<CardsEntity>();
//     co_await AskPut<ProfileEntity>(ProfileEntity::Request{profile});
//     const auto done = co_await Transact<Create, Update>(Create::Request{item}, [&](const Create& begun) {
//         return Update::Request{begun.transaction.id, item};
//     });
//
// The line after it runs only with a reply. Meanwhile the screen is Busy. A time-out offers to try again, and
// the routine waits on. After a failure the screen's ApiErrorCallback tells the player, all covers lift, and
// the routine ends where it stands. A routine that has ended, as with its screen, hears nothing more.

namespace N7::Entities {

namespace detail {

// One wait for the server, seen without its template.
struct Question {
    struct Step {
        const EntityClass* entity;
        APIType verb;
        std::function<EntityRequest(const void* earlierReply)> request;
    };
    std::vector<Step> steps;
    bool quiet = false;
    bool goesOn = false;  // after a failure
    APIClient::Failed onError;
    std::function<void()> afterError, ifUnsure;

    std::optional<Busy> busy;
    std::shared_ptr<void> reply;  // of the last step
    APIClient::ErrorInfo error;
};
void Begin(const std::shared_ptr<Question>& question, engine::Resumer resume);

}  // namespace detail

// The reply, or why there is none.
template <class Entity>
struct Outcome {
    engine::Shared<Entity> reply;
    APIClient::ErrorInfo error;

    explicit operator bool() const { return reply != nullptr; }
    Entity* operator->() const { return reply.operator->(); }
    Entity& operator*() const { return *reply; }
};

template <class Entity>
class [[nodiscard]] Trying : public engine::Awaitable<Trying<Entity>> {
public:
    explicit Trying(std::shared_ptr<detail::Question> question) : question(std::move(question)) {}

    void Suspend(engine::Resumer resume) { detail::Begin(question, std::move(resume)); }
    Outcome<Entity> await_resume() const {
        return {std::static_pointer_cast<Entity>(question->reply), question->error};
    }

private:
    std::shared_ptr<detail::Question> question;
};

// A call that is sent when it is awaited.
template <class Entity>
class [[nodiscard]] Asking : public engine::Awaitable<Asking<Entity>> {
public:
    explicit Asking(std::vector<detail::Question::Step> steps) { question->steps = std::move(steps); }

    // Behind the player's back: the screen is not Busy.
    Asking Quietly() && {
        question->quiet = true;
        return std::move(*this);
    }
    // Tells the player in place of the screen's ApiErrorCallback. The routine ends all the same.
    Asking OnError(APIClient::Failed tell) && {
        question->onError = std::move(tell);
        return std::move(*this);
    }
    // Puts things back after a failure, before the routine ends.
    Asking AfterError(std::function<void()> undo) && {
        question->afterError = std::move(undo);
        return std::move(*this);
    }
    // When the second step of a transaction has failed, nobody knows whether it counted. The header reads its
    // numbers again by itself; here the screen does so with its own, or closes what shows them.
    Asking IfUnsure(std::function<void()> readAgain) && {
        question->ifUnsure = std::move(readAgain);
        return std::move(*this);
    }
    // Gives an Outcome: a failure is the routine's own matter, and nobody is told of it. A quiet call takes a
    // time-out for one.
    Trying<Entity> Try() && {
        question->goesOn = true;
        return Trying<Entity>(std::move(question));
    }

    void Suspend(engine::Resumer resume) { detail::Begin(question, std::move(resume)); }
    Entity await_resume() const { return std::move(*static_cast<Entity*>(question->reply.get())); }

private:
    std::shared_ptr<detail::Question> question = std::make_shared<detail::Question>();
};

namespace detail {

template <class Entity>
Question::Step StepOf(APIType verb, EntityRequest request) {
    return {&Entity::Class(), verb, [request = std::move(request)](const void*) { return request; }};
}

}  // namespace detail
}  // namespace N7::Entities

// GET, unless another verb is named.
template <class Entity>
auto Ask(N7::Entities::EntityRequest request = {}, N7::Entities::APIType verb = N7::Entities::APIType::GET) {
    return N7::Entities::Asking<Entity>({N7::Entities::detail::StepOf<Entity>(verb, std::move(request))});
}
template <class Entity>
auto AskPost(N7::Entities::EntityRequest request = {}) {
    return Ask<Entity>(std::move(request), N7::Entities::APIType::POST);
}
template <class Entity>
auto AskPut(N7::Entities::EntityRequest request = {}) {
    return Ask<Entity>(std::move(request), N7::Entities::APIType::PUT);
}
template <class Entity>
auto AskDelete(N7::Entities::EntityRequest request = {}) {
    return Ask<Entity>(std::move(request), N7::Entities::APIType::DELETE);
}

// Opens a transaction (POST) and carries it out (PUT) with the request that `second` makes of the first
// reply.
template <class Create, class Update, class Second>
auto Transact(N7::Entities::EntityRequest first, Second second) {
    using namespace N7::Entities;
    return Asking<Update>({N7::Entities::detail::StepOf<Create>(APIType::POST, std::move(first)),
                           {&Update::Class(), APIType::PUT, [second = std::move(second)](const void* begun) {
                                return EntityRequest(second(*static_cast<const Create*>(begun)));
                            }}});
}

// Starts a chain that does not end with its screen, such as one that fills the cache. It must not touch the
// screen. Nobody is told when a quiet call of it fails, since the player may be in a battle by then; but with a
// Busy guard he waits for it, and is told.
inline engine::RoutineRef RunOn(engine::Routine chain) {
    return engine::Start(std::move(chain));
}
