#pragma once

#include <httplib.h>

#include <chrono>
#include <memory>

namespace server {

// Takes requests in for the HTTP library, which would keep a thread waiting for each caller that is slow.
// Here a request gets a thread once it has arrived whole, and the thread is free again before the reply is
// taken, so nobody waits for strangers who send or read without end, a little at a time, or nothing.
//
// A head has 16 KB at most and comes within 5 s, its body 1 MB within 20 s; one range of a file at a time.
class Reception : public httplib::Server {
public:
    static constexpr size_t Threads = 64;  // each keeps one call, also one that waits
    static constexpr size_t LongestBody = 1 << 20;

    Reception();
    ~Reception() override;

private:
    class Porter;

    bool process_and_close_socket(socket_t socket) override;
    void Serve(socket_t socket, std::string request);

    std::unique_ptr<Porter> porter;
};

}  // namespace server
