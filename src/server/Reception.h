#pragma once

#include <httplib.h>

#include <mutex>
#include <set>

#include "server/Doorman.h"

namespace server {

// The HTTP library's server for the programs of one user: anybody else is hung up on before a byte is read.
class Reception : public httplib::Server {
public:
    static constexpr size_t Threads = 64;  // each keeps one call, also one that waits
    static constexpr size_t LongestBody = 1 << 20;

    Reception();

private:
    class Hall;

    bool process_and_close_socket(socket_t line) override;
    void Serve(socket_t line);
    static void Converse(auto& self, socket_t line);

    const Doorman doorman;
    Hall* hall = nullptr;  // the library's, while it listens
    std::mutex lock;
    std::set<socket_t> lines;
};

}  // namespace server
