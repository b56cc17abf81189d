#pragma once

#include <linux/netlink.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <optional>

namespace server {

// Tells the programs of the user who runs this one from all others on the machine: the kernel knows whose
// socket is at the other end of a line.
class Doorman {
public:
    // The socket by which the kernel is asked. Where it has no answer, its lists of all sockets are searched.
    explicit Doorman(int asker = socket(AF_NETLINK, SOCK_RAW | SOCK_CLOEXEC, NETLINK_SOCK_DIAG));
    ~Doorman();
    Doorman(const Doorman&) = delete;
    Doorman& operator=(const Doorman&) = delete;

    // Whether the caller is the same user's and has not hung up. Where nothing tells, everybody is known, or
    // no game could start.
    bool Knows(int line) const;

private:
    // Whose socket it is that has this address and is connected with that one; nobody's once it was closed.
    using Owner = std::optional<uid_t>;
    Owner Ask(const sockaddr_in& caller, const sockaddr_in& door) const;
    Owner Search(const sockaddr_in& caller, const sockaddr_in& door) const;

    const int asker;
    Owner (Doorman::*find)(const sockaddr_in&, const sockaddr_in&) const = nullptr;
    Owner self;
};

}  // namespace server
