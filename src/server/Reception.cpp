#include "server/Reception.h"

#include "engine/base/Log.h"

namespace server {
namespace {

// Seconds without a byte. The game sends and reads between its frames, and one that loads much takes long.
constexpr time_t Patience = 20;

}  // namespace

// The threads. What the library gives them is done at once, on the thread that listens: whoever isn't known
// there takes none.
class Reception::Hall : public httplib::ThreadPool {
public:
    explicit Hall(Reception& reception) : ThreadPool(Threads), reception(reception) {}

    void enqueue(std::function<void()> task) override { task(); }
    // Waits for no caller.
    void shutdown() override {
        {
            std::lock_guard guard(reception.lock);
            for (const socket_t line : reception.lines)
                ::shutdown(line, SHUT_RDWR);
        }
        ThreadPool::shutdown();
    }

private:
    Reception& reception;
};

Reception::Reception() {
    new_task_queue = [this] { return hall = new Hall(*this); };
    set_payload_max_length(LongestBody);
}

bool Reception::process_and_close_socket(socket_t line) {
    if (doorman.Knows(line)) {
        hall->ThreadPool::enqueue([this, line] { Serve(line); });
        return true;
    }
    // Without a farewell, which would keep the port of the game's next call taken for a minute.
    const linger none{.l_onoff = 1, .l_linger = 0};
    setsockopt(line, SOL_SOCKET, SO_LINGER, &none, sizeof none);
    close(line);
    return false;
}

void Reception::Serve(socket_t line) {
    {
        std::lock_guard guard(lock);
        lines.insert(line);
    }
    try {
        const auto answer = [this](httplib::Stream& stream) {
            bool isClosed = false;
            return process_request(stream, true, isClosed, nullptr);
        };
        if (svr_sock_ != INVALID_SOCKET)
            httplib::detail::process_client_socket(line, Patience, 0, Patience, 0, answer);
    } catch (const std::exception& error) {
        engine::LogError(std::string("server: ") + error.what());
    }
    std::lock_guard guard(lock);
    lines.erase(line);
    shutdown(line, SHUT_RDWR);
    close(line);
}

}  // namespace server
