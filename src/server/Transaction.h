#pragma once

#include <algorithm>
#include <functional>

#include "server/Calls.h"

namespace server {

// A text as an argument of a template.
template <size_t size>
struct OrderName {
    char text[size];
    consteval OrderName(const char (&name)[size]) { std::copy_n(name, size, text); }
};

// What costs something takes two calls. The first checks and notes an order, any record; the second carries
// it out, once: when it comes again, even after a restart, it gets the same answer and changes nothing.
//
//     using Meals = Transaction<Meal, "Meal">;
//     Reply BeginMeal(Call& call) {
//         return Created{.transaction = {Meals::Begin(call, meal)}};
//     }
//     Reply Eat(Call& call, const Meal& meal) {
//         Pay(call, ...);
//         return Updated{...};
//     }
//     const Calls snacks{{"POST .../transactions", BeginMeal},
//                        {"PUT .../transactions/{id}", Meals::Finish<Eat>}};
//
// Much may happen between the two, so the second must check and pay for itself. When it refuses, the
// transaction stays open. A player's latest few of each kind of order are remembered, under its name: that
// stays for ever.
template <class Order, OrderName name>
struct Transaction {
    static int64_t Begin(Call& call, const Order& order);

    // The transaction's id is in the last brace of the path. Once finished, it refuses all other calls.
    template <Reply (*CarryOut)(Call&, const Order&)>
    static Reply Finish(Call& call);

    // For what has steps in between, like a battle. Nothing when it is finished or unknown.
    static std::optional<Order> FindOpen(Call& call, int64_t id);
    static void Amend(Call& call, int64_t id, const Order& order);
};

// The same with orders as JSON.
struct Ledger {
    using CarryOut = std::function<Reply(const std::string& order)>;

    static int64_t Begin(Call& call, const std::string& kind, std::string order);
    static Reply Finish(Call& call, const std::string& kind, const CarryOut& carryOut);
    static std::string* FindOpen(Call& call, const std::string& kind, int64_t id);
    static Refusal Unknown();
};

template <class Order, OrderName name>
int64_t Transaction<Order, name>::Begin(Call& call, const Order& order) {
    return Ledger::Begin(call, name.text, engine::ToJson(order));
}

template <class Order, OrderName name>
template <Reply (*CarryOut)(Call&, const Order&)>
Reply Transaction<Order, name>::Finish(Call& call) {
    return Ledger::Finish(call, name.text, [&](const std::string& order) {
        return CarryOut(call, engine::FromJson<Order>(order));
    });
}

template <class Order, OrderName name>
std::optional<Order> Transaction<Order, name>::FindOpen(Call& call, int64_t id) {
    const std::string* order = Ledger::FindOpen(call, name.text, id);
    return order ? std::optional(engine::FromJson<Order>(*order)) : std::nullopt;
}

template <class Order, OrderName name>
void Transaction<Order, name>::Amend(Call& call, int64_t id, const Order& order) {
    std::string* noted = Ledger::FindOpen(call, name.text, id);
    if (!noted)
        throw Ledger::Unknown();
    *noted = engine::ToJson(order);
}

}  // namespace server
