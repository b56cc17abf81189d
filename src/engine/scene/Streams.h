#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"

// Streams of values over time. `Subject` sends, `Value` remembers, `Stream` is what others get to see:
//
//     clicks.ThrottleFirst(1).Subscribe(this, [this] { Open(); });
//     Combine(level, stamina).Subscribe(this, [this](int level, int stamina) { ... });
//
// Everything is delivered inside the call that sends it, in the order of subscription; a subscription made
// during a delivery does not see that delivery. A subscription ends with its owner (a node or component,
// active or not; nullptr: with the stream), silently. An exception in a receiver ends that one call.

namespace engine {

// The value of streams that only say "now".
struct Unit {
    bool operator==(const Unit&) const = default;
};

template <class T = Unit>
class Stream;

namespace detail {

// One subscription, shared by all steps between its source and its receiver.
struct Link {
    std::shared_ptr<Link> outer;  // a step that may end earlier than the whole hangs below it
    Owner owner;
    bool ended = false;

    bool IsWanted() const { return !ended && !owner.IsGone() && (!outer || outer->IsWanted()); }
};
using LinkPtr = std::shared_ptr<Link>;

// Values pass as bare addresses: only the two ends know their type.
struct Listener {
    std::function<void(const void*)> next;
    std::function<void()> done;
};
using Source = std::function<void(const LinkPtr&, Listener)>;
using Test = std::function<bool(const void*)>;
using Kept = std::shared_ptr<const void>;
using Keep = Kept (*)(const void*);

template <class T>
Kept KeepValue(const void* value) {
    return std::make_shared<const T>(*static_cast<const T*>(value));
}

// Those who listen to one subject.
class Hub : public std::enable_shared_from_this<Hub> {
public:
    // `first`, when there is one, goes to the new listener at once.
    void Add(const LinkPtr& link, Listener listener, const void* first = nullptr);
    void Send(const void* value);
    void Complete();
    bool IsCompleted() const { return completed; }
    bool IsHeard() const;

private:
    struct Entry;
    template <class Call>
    void Deliver(Call call);
    std::vector<std::shared_ptr<Entry>> entries;
    size_t sweepAt = 8;
    int delivering = 0;
    bool completed = false;
};

void Connect(const Source& source, const LinkPtr& link, Listener listener);
Source Where(Source from, Test test);
Source Skip(Source from, int count);
Source Take(Source from, int count);
Source TakeWhile(Source from, Test test);
Source TakeUntil(Source from, Source end);
Source Merge(std::vector<Source> all);
Source Concat(std::vector<Source> all);
Source Follow(Source from, std::function<Source(const void*)> next);
Source ThrottleFirst(Source from, double seconds, int frames);
Source Delay(Source from, Keep keep, double seconds);
Source DelayFrames(Source from, Keep keep, int frames);
Source AfterQuietFrames(Source from, Keep keep, int frames);
Source AtEndOfFrame(Source from, Keep keep);
// Hands on one value for each source: the latest of all (from when each has one), or the n-th of each.
using JoinParts = void (*)(const std::vector<Kept>&, const Listener&);
Source Combine(std::vector<Source> all, std::vector<Keep> keeps, JoinParts join);
Source Zip(std::vector<Source> all, std::vector<Keep> keeps, JoinParts join);
Source WhenAll(std::vector<Source> all);
void AwaitFirst(const Source& source, Keep keep, std::shared_ptr<Kept> result, Resumer resume);

// Receivers may take the value, the parts of a tuple, or nothing.
template <class Function, class T>
decltype(auto) Call(Function& function, const T& value) {
    if constexpr (std::is_invocable_v<Function&, const T&>)
        return function(value);
    else if constexpr (std::is_invocable_v<Function&>)
        return function();
    else
        return std::apply(function, value);
}

}  // namespace detail

// What Subscribe gives back; needed only to end a subscription before its owner ends.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(detail::LinkPtr link) : link(std::move(link)) {}
    void End() {
        if (link)
            link->ended = true;
    }
    bool IsActive() const { return link && link->IsWanted(); }

private:
    detail::LinkPtr link;
};

// What subjects, values and streams have in common. Each step gives a new stream and changes nothing in the
// old one; steps that count or remember do so for each subscription.
template <class Self, class T>
class Streaming {
public:
    template <class Next>
    Subscription Subscribe(const Owner& owner, Next next) const {
        return Subscribe(owner, std::move(next), nullptr);
    }
    // `done` runs when the stream completes, not when the owner or the subscription ends.
    template <class Next>
    Subscription Subscribe(const Owner& owner, Next next, std::function<void()> done) const {
        if (owner.IsGone())
            return {};
        auto link = std::make_shared<detail::Link>();
        link->owner = owner;
        detail::Connect(Get(), link,
                        {[next = std::move(next)](const void* value) mutable {
                             detail::Call(next, *static_cast<const T*>(value));
                         },
                         std::move(done)});
        return Subscription(link);
    }

    template <class Predicate>
    Stream<T> Where(Predicate predicate) const {
        return Stream<T>(detail::Where(Get(), Test(std::move(predicate))));
    }
    template <class Function>
    auto Map(Function function) const {
        using Result = std::remove_cvref_t<decltype(detail::Call(function, std::declval<const T&>()))>;
        return Stream<Result>([from = Get(), function](const detail::LinkPtr& link, detail::Listener to) {
            from(link, {[function, next = std::move(to.next)](const void* value) mutable {
                            const Result result = detail::Call(function, *static_cast<const T*>(value));
                            next(&result);
                        },
                        std::move(to.done)});
        });
    }
    // For each value the stream that the function gives, one beside the other.
    template <class Function>
    auto Follow(Function function) const {
        using Next = std::remove_cvref_t<decltype(detail::Call(function, std::declval<const T&>()))>;
        return Next(detail::Follow(Get(), [function](const void* value) mutable -> detail::Source {
            return detail::Call(function, *static_cast<const T*>(value)).Get();
        }));
    }
    // Drops what equals the value before it.
    Stream<T> Changes() const {
        return Stream<T>(detail::Where(Get(), [last = std::optional<T>()](const void* value) mutable {
            const T& now = *static_cast<const T*>(value);
            if (last && *last == now)
                return false;
            last = now;
            return true;
        }));
    }
    // Each value with the one before it.
    Stream<std::tuple<T, T>> Pairs() const {
        return Map([last = std::optional<T>()](const T& now) mutable {
                   const std::tuple<std::optional<T>, T> pair(last, now);
                   last = now;
                   return pair;
               })
            .Where([](const std::optional<T>& last, const T&) { return last.has_value(); })
            .Map([](const std::optional<T>& last, const T& now) { return std::tuple<T, T>(*last, now); });
    }

    Stream<T> Skip(int count) const { return Stream<T>(detail::Skip(Get(), count)); }
    Stream<T> Take(int count) const { return Stream<T>(detail::Take(Get(), count)); }
    Stream<T> First() const { return Take(1); }
    template <class Predicate>
    Stream<T> First(Predicate predicate) const {
        return Where(std::move(predicate)).Take(1);
    }
    template <class Predicate>
    Stream<T> TakeWhile(Predicate predicate) const {
        return Stream<T>(detail::TakeWhile(Get(), Test(std::move(predicate))));
    }
    template <class End>
    Stream<T> TakeUntil(const End& end) const {
        return Stream<T>(detail::TakeUntil(Get(), end.Get()));
    }
    // After this one has completed, the next.
    Stream<T> Then(const Stream<T>& next) const { return Stream<T>(detail::Concat({Get(), next.Get()})); }

    // The first value at once, then none for so many real seconds, or frames.
    Stream<T> ThrottleFirst(double seconds) const {
        return Stream<T>(detail::ThrottleFirst(Get(), seconds, 0));
    }
    Stream<T> ThrottleFirstFrames(int frames) const {
        return Stream<T>(detail::ThrottleFirst(Get(), 0, frames));
    }
    // The last value, once no other has come for so many frames.
    Stream<T> AfterQuietFrames(int frames = 1) const {
        return Stream<T>(detail::AfterQuietFrames(Get(), &detail::KeepValue<T>, frames));
    }
    // The last value of each frame, at its end.
    Stream<T> AtEndOfFrame() const { return Stream<T>(detail::AtEndOfFrame(Get(), &detail::KeepValue<T>)); }
    Stream<T> Delay(double seconds) const {
        return Stream<T>(detail::Delay(Get(), &detail::KeepValue<T>, seconds));
    }
    Stream<T> DelayFrames(int frames) const {
        return Stream<T>(detail::DelayFrames(Get(), &detail::KeepValue<T>, frames));
    }

    // In a routine: the next value; none when the stream completes without one.
    auto operator co_await() const {
        struct Next : Awaitable<Next> {
            explicit Next(detail::Source source) : source(std::move(source)) {}
            void Suspend(Resumer resume) {
                detail::AwaitFirst(source, &detail::KeepValue<T>, result, std::move(resume));
            }
            std::optional<T> await_resume() const {
                return *result ? std::optional<T>(*static_cast<const T*>(result->get())) : std::nullopt;
            }
            detail::Source source;
            std::shared_ptr<detail::Kept> result = std::make_shared<detail::Kept>();
        };
        return Next(Get());
    }

    detail::Source Get() const { return static_cast<const Self*>(this)->AsSource(); }

private:
    template <class Predicate>
    static detail::Test Test(Predicate predicate) {
        return [predicate = std::move(predicate)](const void* value) mutable -> bool {
            return detail::Call(predicate, *static_cast<const T*>(value));
        };
    }
};

template <class T>
class Stream : public Streaming<Stream<T>, T> {
public:
    explicit Stream(detail::Source source) : source(std::move(source)) {}
    template <class Self>
    Stream(const Streaming<Self, T>& other) : source(other.Get()) {}

    static Stream Of(T value) {
        return Stream([value = std::move(value)](const detail::LinkPtr& link, const detail::Listener& to) {
            to.next(&value);
            if (link->IsWanted())
                to.done();
        });
    }
    static Stream Empty() {
        return Stream([](const detail::LinkPtr&, const detail::Listener& to) { to.done(); });
    }
    static Stream Never() {
        return Stream([](const detail::LinkPtr&, const detail::Listener&) {});
    }

    const detail::Source& AsSource() const { return source; }

private:
    detail::Source source;
};

// Sends to all who subscribed. A copy begins without subscribers; they move along to another place.
template <class T = Unit>
class Subject : public Streaming<Subject<T>, T> {
public:
    Subject() = default;
    Subject(const Subject&) {}
    Subject(Subject&&) = default;
    Subject& operator=(const Subject&) { return *this; }

    void Send(T value = {}) const {
        if (const auto kept = hub)
            kept->Send(&value);
    }
    // Tells the end; later subscribers are told at once.
    void Complete() const { Open()->Complete(); }
    bool IsHeard() const { return hub && hub->IsHeard(); }

    detail::Source AsSource() const {
        return [hub = Open()](const detail::LinkPtr& link, detail::Listener to) {
            hub->Add(link, std::move(to));
        };
    }

private:
    template <class>
    friend class Value;
    const std::shared_ptr<detail::Hub>& Open() const {
        if (!hub)
            hub = std::make_shared<detail::Hub>();
        return hub;
    }
    mutable std::shared_ptr<detail::Hub> hub;
};

// Tells its content on subscription and afterwards each real change. A copy takes the content along, not the
// subscribers; assigning from another one sets the content.
template <class T>
class Value : public Streaming<Value<T>, T> {
public:
    Value() : content(std::make_shared<T>()) {}
    Value(T first) : content(std::make_shared<T>(std::move(first))) {}
    Value(const Value& other) : Value(*other.content) {}
    Value& operator=(const Value& other) { return *this = *other.content; }
    Value& operator=(T value) {
        Set(std::move(value));
        return *this;
    }

    const T& operator*() const { return *content; }
    const T* operator->() const { return content.get(); }
    operator const T&() const { return *content; }

    void Set(T value) {
        if constexpr (requires { value == value; })
            if (*content == value)
                return;
        SetAndTell(std::move(value));
    }
    // Tells also when nothing has changed.
    void SetAndTell(T value) {
        *content = value;
        changes.Send(std::move(value));
    }
    void Tell() { SetAndTell(*content); }
    void Complete() const { changes.Complete(); }

    // Without the content at subscription.
    Stream<T> Later() const { return changes; }

    detail::Source AsSource() const {
        return [content = content, hub = changes.Open()](const detail::LinkPtr& link, detail::Listener to) {
            const T now = *content;
            hub->Add(link, std::move(to), &now);
        };
    }

private:
    std::shared_ptr<T> content;
    Subject<T> changes;
};

// --- Joining streams

template <class First, class... Others>
auto Merge(const First& first, const Others&... others) {
    return decltype(first.Take(0))(detail::Merge({first.Get(), others.Get()...}));
}

namespace detail {

template <class Self, class T>
T ElementOf(const Streaming<Self, T>&);

template <class... T, size_t... I>
std::tuple<T...> Untie(const std::vector<Kept>& parts, std::index_sequence<I...>) {
    return {*static_cast<const T*>(parts[I].get())...};
}

template <class... T>
void Join(const std::vector<Kept>& parts, const Listener& to) {
    const auto all = Untie<T...>(parts, std::index_sequence_for<T...>());
    to.next(&all);
}

}  // namespace detail

// The latest value of each, whenever one of them sends, from when all have one.
template <class... Streams>
auto Combine(const Streams&... streams) {
    return Stream<std::tuple<decltype(detail::ElementOf(streams))...>>(
        detail::Combine({streams.Get()...}, {&detail::KeepValue<decltype(detail::ElementOf(streams))>...},
                        &detail::Join<decltype(detail::ElementOf(streams))...>));
}
// The first values of all together, then the second ones, and so on.
template <class... Streams>
auto Zip(const Streams&... streams) {
    return Stream<std::tuple<decltype(detail::ElementOf(streams))...>>(
        detail::Zip({streams.Get()...}, {&detail::KeepValue<decltype(detail::ElementOf(streams))>...},
                    &detail::Join<decltype(detail::ElementOf(streams))...>));
}
// Says "now" once all have completed, with or without values; at once when there are none.
template <class T>
Stream<> WhenAll(const std::vector<Stream<T>>& streams) {
    std::vector<detail::Source> sources;
    for (const auto& stream : streams)
        sources.push_back(stream.Get());
    return Stream<>(detail::WhenAll(std::move(sources)));
}
template <class... Streams>
Stream<> WhenAll(const Streams&... streams) {
    return Stream<>(detail::WhenAll({streams.Get()...}));
}

// --- Streams of time. They begin with the subscription.

// Once, after so many seconds of game time, or of real time.
Stream<> Timer(double seconds);
Stream<> RealTimer(double seconds);
// Again and again; the value counts from 0. The first one comes after one interval.
Stream<int64_t> Interval(double seconds);
Stream<int64_t> RealInterval(double seconds);
// In each frame, after OnUpdate.
Stream<> EveryFrame();
// Once, so many frames later.
Stream<> AfterFrames(int frames = 1);
// Once, when the routine ends, however it ends.
Stream<> EndOf(const RoutineRef& routine);

}  // namespace engine
