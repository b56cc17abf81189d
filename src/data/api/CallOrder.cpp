/*
 * Numbers calls and answers from one shared counter, so that comparing two numbers tells which
 * came first. Sending takes a number from Next, and TakeRead and TakeChange draw a fresh one for
 * the answer.
 */
#include "data/api/CallOrder.h"

#include <unordered_map>

#include "engine/scene/World.h"

namespace N7::Entities {
namespace {

struct Order {
    int64_t last = 0;
    int64_t change = 0;  // when the latest one was answered
    int64_t title = 0;
    std::unordered_map<std::string, int64_t> reads;    // by address: the latest that was answered
    std::unordered_map<std::string, int64_t> answers;  // and when that was
    std::unordered_map<std::string, int64_t> failed;   // by change: when its first try began
};
engine::Global<Order> order;

}  // namespace

int64_t CallOrder::Next() {
    return ++order->last;
}

bool CallOrder::IsOutdated(int64_t sent, const std::string& address) {
    const auto read = order->reads.find(address);
    return sent < order->change || (read != order->reads.end() && sent < read->second);
}

void CallOrder::TakeRead(int64_t sent, const std::string& address) {
    order->reads[address] = sent;
    // A read sent at 3 and answered at 7 leaves 3 in reads and 7 in answers, so WasReadSince(5) is
    // true.
    order->answers[address] = Next();
}

bool CallOrder::WasReadSince(int64_t place, const std::string& address) {
    const auto answer = order->answers.find(address);
    return answer != order->answers.end() && answer->second > place;
}

void CallOrder::TakeChange() {
    order->change = Next();
}

void CallOrder::TakeFailedChange(const std::string& change, int64_t begun) {
    // try_emplace keeps the number of the first try when the same change fails again.
    order->failed.try_emplace(change, begun);
}

int64_t CallOrder::TakeAnsweredChange(const std::string& change, int64_t begun) {
    const auto tried = order->failed.extract(change);
    return tried ? tried.mapped() : begun;
}

void CallOrder::Forget() {
    order->title = Next();
    // The answers stay and the counter runs on, so older places still compare rightly.
    order->reads.clear();
    order->failed.clear();
}

bool CallOrder::IsForgotten(int64_t sent) {
    return sent < order->title;
}

}  // namespace N7::Entities
