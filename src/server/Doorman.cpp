/*
 * Finds out which user owns the socket at the other end of a local TCP connection and compares him
 * with the user who runs the server. The constructor tries Ask, then Search, on a connection of
 * its own, and keeps the first that names an owner in find and that owner in self. Knows then uses
 * the kept way for each line it is given.
 */
#include "server/Doorman.h"

#include <linux/inet_diag.h>
#include <linux/sock_diag.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <fstream>
#include <sstream>
#include <string>
#include <system_error>

#include "engine/base/Log.h"

namespace server {
namespace {

// Without a port when the line is no more.
sockaddr_in Address(int (*tell)(int, sockaddr*, socklen_t*), int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    tell(socket, reinterpret_cast<sockaddr*>(&address), &size);
    return address;
}

// As the kernel's lists write it: "0100007F:1F90".
std::string Listed(const sockaddr_in& address) {
    char text[16];
    snprintf(text, sizeof text, "%08X:%04X", address.sin_addr.s_addr, ntohs(address.sin_port));
    return text;
}

}  // namespace

Doorman::Doorman(int asker) : asker(asker) {
    // What works shows with a socket of its own, which is connected with itself.
    const int own = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    // Port 0 lets the kernel choose a free one; Address reads the choice back before the socket
    // connects to itself.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    if (bind(own, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) {
        // Kept first, as close may change errno. asker is closed here too, because no destructor
        // runs when a constructor throws.
        const int reason = errno;
        close(own);
        close(asker);
        throw std::system_error(reason, std::generic_category(), "127.0.0.1 has no free port");
    }
    address = Address(getsockname, own);
    connect(own, reinterpret_cast<sockaddr*>(&address), sizeof address);
    for (const auto way : {&Doorman::Ask, &Doorman::Search})
        if (!self && (self = (this->*way)(address, address)))
            find = way;
    close(own);
    if (!find)
        engine::LogWarning("server: the system does not tell whose programs call, so all users are served");
}

Doorman::~Doorman() {
    close(asker);
}

bool Doorman::Knows(int line) const {
    // A line that has hung up gives an empty owner, which never equals self, since self is set
    // whenever find is.
    return !find || (this->*find)(Address(getpeername, line), Address(getsockname, line)) == self;
}

Doorman::Owner Doorman::Ask(const sockaddr_in& caller, const sockaddr_in& door) const {
    struct {
        nlmsghdr head{.nlmsg_len = sizeof(nlmsghdr) + sizeof(inet_diag_req_v2),
                      .nlmsg_type = SOCK_DIAG_BY_FAMILY,
                      .nlmsg_flags = NLM_F_REQUEST};
        inet_diag_req_v2 wanted{.sdiag_family = AF_INET, .sdiag_protocol = IPPROTO_TCP};
    } question;
    // Asked from the caller's side: its address is the source and the server's the destination.
    // Without cookies any socket with these two ends will do.
    question.wanted.id = {.idiag_sport = caller.sin_port,
                          .idiag_dport = door.sin_port,
                          .idiag_src = {caller.sin_addr.s_addr},
                          .idiag_dst = {door.sin_addr.s_addr},
                          .idiag_cookie = {INET_DIAG_NOCOOKIE, INET_DIAG_NOCOOKIE}};
    struct {
        nlmsghdr head;
        inet_diag_msg socket;
    } answer{};
    // The kernel answers within send, so there is nothing to wait for, and a missing answer does
    // not block the server.
    if (send(asker, &question, sizeof question, 0) < 0 ||
        recv(asker, &answer, sizeof answer, MSG_DONTWAIT) != sizeof answer)
        return {};
    const inet_diag_msg& found = answer.socket;
    // In place of a closed socket the kernel may find one that listens at the same port.
    if (answer.head.nlmsg_type != SOCK_DIAG_BY_FAMILY || found.id.idiag_dport != door.sin_port ||
        found.id.idiag_sport != caller.sin_port || !found.idiag_inode)
        return {};
    return found.idiag_uid;
}

Doorman::Owner Doorman::Search(const sockaddr_in& caller, const sockaddr_in& door) const {
    // A socket for both kinds of addresses is listed with the newer ones.
    for (const auto& [list, prefix] :
         {std::pair("/proc/net/tcp", ""), {"/proc/net/tcp6", "0000000000000000FFFF0000"}}) {
        std::ifstream file(list);
        for (std::string line; std::getline(file, line);) {
            std::istringstream words(line);
            std::string number, from, to, skipped;
            words >> number >> from >> to;
            if (from != prefix + Listed(caller) || to != prefix + Listed(door))
                continue;
            uid_t owner = 0;
            uint64_t inode = 0;
            // After the three words already read come state, queues, timer and retransmits, then
            // the user, a timeout and the inode.
            words >> skipped >> skipped >> skipped >> skipped >> owner >> skipped >> inode;
            // Inode 0 marks a socket that no program holds any more, so the user listed with it
            // does not count.
            return inode ? Owner(owner) : Owner();
        }
    }
    return {};
}

}  // namespace server
