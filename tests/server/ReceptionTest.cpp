#include <httplib.h>

#include <chrono>

#include "engine/base/Content.h"
#include "tests/server/Served.h"

using testing::StartsWith;

namespace {

// A caller without manners.
class Line {
public:
    explicit Line(const std::string& address) {
        sockaddr_in door{.sin_family = AF_INET,
                         .sin_port = htons(std::stoi(address.substr(address.rfind(':') + 1)))};
        door.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&door), sizeof door), 0);
    }
    ~Line() { close(socket); }
    Line(const Line&) = delete;

    void Say(const std::string& text) { send(socket, text.data(), text.size(), MSG_NOSIGNAL); }
    // Until the server hangs up.
    std::string Hear() {
        std::string all;
        char bytes[4096];
        for (ssize_t count = 0; (count = recv(socket, bytes, sizeof bytes, 0)) > 0;)
            all.append(bytes, count);
        return all;
    }

private:
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
};

}  // namespace

TEST_F(Served, NobodyWaitsForCallersWhoNeverEnd) {
    std::list<Line> lines;
    for (int i = 0; i < 500; ++i)
        lines.emplace_back(game->Address())
            .Say(i % 2 ? "GET /pages/" : "POST / HTTP/1.1\r\nContent-Length: 9\r\n\r\n");
    httplib::Client browser(game->Address());
    browser.set_read_timeout(10);
    const auto page = browser.Get("/pages/faq");
    ASSERT_TRUE(page);
    EXPECT_EQ(page->status, 200);
    EXPECT_EQ(lines.back().Hear(), "") << "he is not waited for without end, either";
}

TEST_F(Served, NobodyWaitsForCallersWhoDoNotRead) {
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    std::list<Line> lines;
    for (int i = 0; i < 70; ++i)
        lines.emplace_back(game->Address()).Say("GET /resources/banks/battle_bgm.acb HTTP/1.1\r\n\r\n");
    httplib::Client browser(game->Address());
    browser.set_read_timeout(25);
    EXPECT_TRUE(browser.Get("/pages/faq"));
    EXPECT_GT(lines.back().Hear().size(), 3'000'000) << "he gets all of it when he does";
}

TEST_F(Served, RequestsThatWouldFillTheMemoryAreRefused) {
    const std::string page = "GET /pages/faq HTTP/1.1\r\n";
    const struct {
        std::string request;
        const char* reply;
    } cases[] = {{page + "Range: bytes=0-9\r\n\r\n", "HTTP/1.1 206"},
                 {page + "rAnge:bytes=0-,0-\r\n\r\n", "HTTP/1.1 416"},
                 {std::string(20'000, 'x'), "HTTP/1.1 431"},
                 {page + "X: " + std::string(20'000, 'x'), "HTTP/1.1 431"},
                 {"POST / HTTP/1.1\r\nContent-Length: 99999999999999999999\r\n\r\n", "HTTP/1.1 400"},
                 {"POST / HTTP/1.1\r\nContent-Length: 9999999\r\n\r\n", "HTTP/1.1 413"}};
    for (const auto& [request, reply] : cases) {
        Line line(game->Address());
        line.Say(request);
        EXPECT_THAT(line.Hear(), StartsWith(reply)) << request.substr(0, 100);
    }
}

TEST_F(Served, WhoMakesManyPlayersHasToWaitAndNobodyElse) {
    using Clock = std::chrono::steady_clock;
    std::list<Line> lines;
    const auto start = Clock::now();
    for (int i = 0; i < 90; ++i)
        lines.emplace_back(game->Address())
            .Say("POST /api/v1/registrations HTTP/1.1\r\nContent-Length: 0\r\n\r\n");
    EXPECT_FALSE(Ask("GET /articles").IsNull());
    for (Line& line : lines)
        EXPECT_THAT(line.Hear(), StartsWith("HTTP/1.1 403")) << "each is answered";
    EXPECT_GT(Clock::now() - start, std::chrono::seconds(1));
}
