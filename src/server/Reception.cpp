#include "server/Reception.h"

#include "engine/base/Log.h"

namespace server {
namespace {

// Seconds without a byte. The game sends and reads between its frames, and one that loads much takes long.
constexpr time_t Patience = 20;

}  // namespace

// The threads. What the library gives them is done at once, on the thread that listens: whoever isn't known
// there takes none.
class Reception::Hall : public httplib::TaskQueue {
public:
    explicit Hall(Reception& reception) : reception(reception) {}

    // Later releases of the library want to hear whether there was room.
    using Answer = decltype(std::declval<TaskQueue&>().enqueue({}));
    Answer enqueue(std::function<void()> task) override {
        task();
        return Answer(true);
    }
    // Waits for no caller.
    void shutdown() override {
        {
            std::lock_guard guard(reception.lock);
            for (const socket_t line : reception.lines)
                ::shutdown(line, SHUT_RDWR);
        }
        threads.shutdown();
    }

    httplib::ThreadPool threads{Threads};

private:
    Reception& reception;
};

Reception::Reception() {
    new_task_queue = [this] { return hall = new Hall(*this); };
    set_payload_max_length(LongestBody);
}

bool Reception::process_and_close_socket(socket_t line) {
    if (doorman.Knows(line)) {
        hall->threads.enqueue([this, line] { Serve(line); });
        return true;
    }
    // Without a farewell, which would keep the port of the game's next call taken for a minute.
    const linger none{.l_onoff = 1, .l_linger = 0};
    setsockopt(line, SOL_SOCKET, SO_LINGER, &none, sizeof none);
    close(line);
    return false;
}

// The library's parts for a single call want to be told more in its later releases.
void Reception::Converse(auto& self, socket_t line) {
    const auto answer = [&self](httplib::Stream& stream) {
        bool isClosed = false;
        if constexpr (requires { self.process_request(stream, true, isClosed, nullptr); }) {
            return self.process_request(stream, true, isClosed, nullptr);
        } else {
            std::string caller, door;
            int callersPort = 0, doorsPort = 0;
            stream.get_remote_ip_and_port(caller, callersPort);
            stream.get_local_ip_and_port(door, doorsPort);
            return self.process_request(stream, caller, callersPort, door, doorsPort, true, isClosed,
                                        nullptr);
        }
    };
    using httplib::detail::process_client_socket;
    if constexpr (requires { process_client_socket(line, Patience, 0, Patience, 0, answer); })
        process_client_socket(line, Patience, 0, Patience, 0, answer);
    else
        process_client_socket(line, Patience, 0, Patience, 0, 0, std::chrono::steady_clock::now(), answer);
}

void Reception::Serve(socket_t line) {
    {
        std::lock_guard guard(lock);
        lines.insert(line);
    }
    try {
        if (svr_sock_ != INVALID_SOCKET)
            Converse(*this, line);
    } catch (const std::exception& error) {
        engine::LogError(std::string("server: ") + error.what());
    }
    std::lock_guard guard(lock);
    lines.erase(line);
    shutdown(line, SHUT_RDWR);
    close(line);
}

}  // namespace server
