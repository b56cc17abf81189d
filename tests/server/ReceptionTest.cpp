/*
 * Calls the server over bare sockets, to check whom it answers and that bad callers can't hold it
 * up. SocketOf makes sockets that belong to a chosen user, and Line speaks through one without
 * keeping to the protocol. The tests of Doorman ask it directly about accepted connections, those
 * of Served go through the whole server. Several need root, to act as another user or to have
 * ports of their own.
 */
#include <httplib.h>
#include <sys/fsuid.h>

#include <chrono>
#include <fstream>

#include "engine/base/Content.h"
#include "server/Doorman.h"
#include "server/Reception.h"
#include "tests/server/Served.h"

using testing::StartsWith;

namespace {

constexpr uid_t Stranger = 65534;

// A socket belongs to the user that the thread has for files when it is made. Without root the
// switch fails silently and the socket stays the caller's own, which the cases below take into
// account.
int SocketOf(uid_t owner, int family = AF_INET) {
    const int self = setfsuid(owner);  // only for this thread
    const int made = socket(family, SOCK_STREAM, 0);
    setfsuid(self);
    return made;
}

// Uses only the port after the last colon; the host is always this machine.
sockaddr_in PortOf(const std::string& address) {
    return {.sin_family = AF_INET,
            .sin_port = htons(std::stoi(address.substr(address.rfind(':') + 1))),
            .sin_addr = {htonl(INADDR_LOOPBACK)}};
}

// A caller without manners.
class Line {
public:
    explicit Line(const std::string& address, uid_t owner = geteuid()) : socket(SocketOf(owner)) {
        const sockaddr_in door = PortOf(address);
        EXPECT_EQ(connect(socket, reinterpret_cast<const sockaddr*>(&door), sizeof door), 0);
    }
    ~Line() { close(socket); }
    Line(const Line&) = delete;

    // Without the flag, writing to a server that has hung up would end the whole test program with
    // a signal.
    void Say(const std::string& text) { send(socket, text.data(), text.size(), MSG_NOSIGNAL); }
    // Until the server hangs up.
    std::string Hear() {
        std::string all;
        char bytes[4096];
        // An orderly end gives 0 and a broken connection -1; both end the loop and keep what came
        // before.
        for (ssize_t count = 0; (count = recv(socket, bytes, sizeof bytes, 0)) > 0;)
            all.append(bytes, count);
        return all;
    }

private:
    const int socket;
};

}  // namespace

TEST(Doorman, KnowsOnlyProgramsOfTheSameUserThatAreStillThere) {
    const int door = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(listen(door, 9), 0);  // at any port
    sockaddr_in address{}, taken{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    sockaddr_in6 mapped{.sin6_family = AF_INET6, .sin6_port = address.sin_port};
    inet_pton(AF_INET6, "::ffff:127.0.0.1", &mapped.sin6_addr);
    // The kernel completes the connection while it waits in the queue, so one thread can connect
    // first and accept afterwards.
    const auto call = [&](int caller, const auto& to) {
        EXPECT_EQ(connect(caller, reinterpret_cast<const sockaddr*>(&to), sizeof to), 0);
        return accept(door, nullptr, nullptr);
    };

    const int gone = SocketOf(geteuid()), replaced = SocketOf(geteuid()), heir = SocketOf(geteuid());
    // These two share a port that nobody else gets.
    for (const int caller : {replaced, heir}) {
        // Both need this before they are bound. The first is bound to port 0 and gets a free one,
        // which getsockname writes into `taken` for the second.
        const int shares = 1;
        setsockopt(caller, SOL_SOCKET, SO_REUSEADDR, &shares, sizeof shares);
        ASSERT_EQ(bind(caller, reinterpret_cast<sockaddr*>(&taken), sizeof taken), 0);
        getsockname(caller, reinterpret_cast<sockaddr*>(&taken), &size);
    }
    const int lineOfGone = call(gone, address), lineOfReplaced = call(replaced, address);
    close(gone);
    // With a linger of 0 closing resets the connection at once. Otherwise its pair of ports would
    // stay taken for a while and the heir couldn't connect from the same one.
    const linger none{.l_onoff = 1, .l_linger = 0};
    setsockopt(replaced, SOL_SOCKET, SO_LINGER, &none, sizeof none);
    close(replaced);

    const server::Doorman asking, searching(-1);  // as on a kernel that can't be asked
    const struct {
        const char* who;
        int line;
        bool isKnown;
    } cases[] = {
        {"the same user", call(SocketOf(geteuid()), address), true},
        {"the same user by an address of the newer kind", call(SocketOf(geteuid(), AF_INET6), mapped), true},
        {"another user, whom only root can play", call(SocketOf(Stranger), address), geteuid() != 0},
        {"one who has hung up", lineOfGone, false},
        {"one who has the port of another", call(heir, address), true},
        {"that other one", lineOfReplaced, false}};
    // The heir connects only while the cases are built, after the other has closed. Both lines
    // then show the same two ports, yet only the heir's has a living program behind it.
    for (const auto& [who, line, isKnown] : cases) {
        EXPECT_EQ(asking.Knows(line), isKnown) << who;
        EXPECT_EQ(searching.Knows(line), isKnown) << who;
    }
}

TEST(Doorman, DoesNotServeEverybodyWhenNoPortIsFree) {
    std::thread([] {
        // This has to succeed before the range is written, or the whole machine would be left with
        // one port. The change holds for this thread alone and ends with it.
        const bool isAlone = unshare(CLONE_NEWNET) == 0;  // this thread, with ports of its own
        if (!isAlone ||
            !(std::ofstream("/proc/sys/net/ipv4/ip_local_port_range") << "2000 2000" << std::flush))
            GTEST_SKIP() << "only root can do that";
        // Takes the only port of the range, so the Doorman finds none and must throw.
        const int last = SocketOf(geteuid());
        ASSERT_EQ(listen(last, 9), 0);
        EXPECT_THROW(server::Doorman(), std::system_error);
        close(last);
    }).join();
}

TEST_F(Served, OtherUsersAreNotServed) {
    if (geteuid() != 0)
        GTEST_SKIP() << "only root can call as another user";
    // A Line can be neither copied nor moved, and a list never moves its elements.
    std::list<Line> known, strangers;
    for (size_t i = 0; i < server::Reception::Threads; ++i)
        known.emplace_back(game->Address());  // keeps a thread
    for (int i = 0; i < 200; ++i)
        strangers.emplace_back(game->Address(), Stranger).Say("GET /api/v1/articles HTTP/1.1\r\n\r\n");
    const auto start = std::chrono::steady_clock::now();
    // All threads are kept by the known callers, so 200 strangers can be turned away in time only
    // if none of them needs a thread.
    for (Line& line : strangers)
        EXPECT_EQ(line.Hear(), "");
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10))
        << "they waited for a thread";
    known.clear();
    EXPECT_FALSE(Ask("GET /articles").IsNull());
    // Only the request just made counts; those of the strangers were never handled.
    EXPECT_EQ(game->Count("GET /articles"), 1);
}

TEST_F(Served, RequestsThatWouldFillTheMemoryAreRefused) {
    const std::string page = "GET /pages/faq HTTP/1.1\r\n";
    const struct {
        std::string request;
        const char* reply;
    } cases[] = {
        {page + "Range: bytes=0-9\r\n\r\n", "HTTP/1.1 206"},
        {page + "rAnge:bytes=0-,0-\r\n\r\n", "HTTP/1.1 416"},
        {page + "Range: bytes=0-%2C0-\r\n\r\n", "HTTP/1.1 416"},
        {"POST / HTTP/1.1\r\nContent-Length: 1048577\r\n\r\n" + std::string(1'048'577, 'x'), "HTTP/1.1 413"}};
    // A single range is served, but two are refused however the header is spelled, even with an
    // encoded comma. The body is one byte longer than 1024 * 1024.
    for (const auto& [request, reply] : cases) {
        Line line(game->Address());
        line.Say(request);
        EXPECT_THAT(line.Hear(), StartsWith(reply)) << request.substr(0, 100);
    }
}

TEST_F(Served, TheEndWaitsForNobody) {
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    Line sending(game->Address()), reading(game->Address());
    // Announces nine bytes and sends none, while the other line asks for a file and never reads
    // it.
    sending.Say("POST / HTTP/1.1\r\nContent-Length: 9\r\n\r\n");
    reading.Say("GET /resources/banks/battle_bgm.acb HTTP/1.1\r\n\r\n");
    game->Break("GET /articles", {.silent = true});
    APIClient::Instance()->Get("/articles", {});
    // The server must already hold the unanswered request when it is stopped, or this case
    // wouldn't be tried.
    Until([&] { return game->Count("GET /articles") == 1; });
    const auto start = std::chrono::steady_clock::now();
    game.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << "it waits 20 for a byte";
}
