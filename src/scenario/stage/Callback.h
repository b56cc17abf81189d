#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace pemmit::Scenario {

// Tells a script that something on the stage is over. May be empty.
using Callback = std::function<void()>;

inline void Call(const Callback& callback) {
    if (callback)
        callback();
}

// The callbacks that somebody still owes. Each comes once, whatever becomes of what it waits for.
class OwedCallbacks {
public:
    // What is returned calls back the first time it is called, and never again.
    Callback Owe(Callback callback);
    void CallAll();

private:
    std::vector<std::shared_ptr<Callback>> owed;
};

}  // namespace pemmit::Scenario
