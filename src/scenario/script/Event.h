#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Tolvar {

// Handlers that are called in the order in which they were added. They may add and remove handlers
// themselves.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    // The number by which Remove knows the handler.
    int Add(Handler handler) {
        auto changed = handlers ? std::make_shared<List>(*handlers) : std::make_shared<List>();
        changed->emplace_back(++last, std::move(handler));
        handlers = std::move(changed);
        return last;
    }
    void Remove(int number) {
        if (!handlers)
            return;
        auto changed = std::make_shared<List>(*handlers);
        std::erase_if(*changed, [&](const auto& entry) { return entry.first == number; });
        handlers = std::move(changed);
    }
    void operator()(Args... args) const {
        if (!handlers)
            return;
        const auto current = handlers;
        for (const auto& [number, handler] : *current)
            handler(args...);
    }

private:
    using List = std::vector<std::pair<int, Handler>>;

    std::shared_ptr<const List> handlers;
    int last = 0;
};

}  // namespace Tolvar
