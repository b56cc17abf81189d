/*
 * Checks the engine's HTTP calls against a real server in the same process: when a request leaves,
 * when its answer may be seen, what a reply carries and how calls end early. A test registers its
 * handlers on LocalServer, calls Run, and creates a World before it sends. Replies are then met by
 * stepping that world, either directly or through Until.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <future>
#include <thread>

#include "engine/io/Http.h"
#include "engine/scene/World.h"
#include "tests/Waiting.h"

using namespace engine;

namespace {

// A server on this machine for one test.
struct LocalServer {
    // The port is bound while the object is built, so Url is right even before Run. It has to be
    // declared after the server it asks.
    httplib::Server server;
    int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread;

    void Run() {
        thread = std::thread([this] { server.listen_after_bind(); });
        // Waits until the server is listening, so that a request sent right after Run finds it.
        while (!server.is_running())
            std::this_thread::yield();
    }
    // Run must have been called by now, as joining a thread that was never started throws.
    ~LocalServer() {
        server.stop();
        thread.join();
    }
    std::string Url(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }
};

// The address is taken by value because the coroutine goes on after its caller's expression has
// ended. `body` has to outlive the call.
Routine Fetch(std::string url, std::string* body) {
    auto call = Http::Send({.url = std::move(url)});
    *body = (co_await call).body;
}

}  // namespace

// A server gives up on a caller who knocks and then says nothing, and the next frame may come late.
TEST(Http, ARequestLeavesBeforeTheFrameGoesOn) {
    LocalServer local;
    std::promise<void> arrived;
    local.server.Post("/late", [&](const httplib::Request&, httplib::Response&) { arrived.set_value(); });
    local.Run();
    World world;
    const auto call = Http::Send({.method = "POST", .url = local.Url("/late"), .body = "{}"});
    // No frame is run before this wait, so the request must have left by the work of Send alone.
    EXPECT_EQ(arrived.get_future().wait_for(std::chrono::seconds(10)), std::future_status::ready);
}

// How fast a server is must not change a run.
TEST(Http, NoAnswerComesInTheFrameOfItsRequest) {
    LocalServer local;
    local.Run();
    World world;
    HttpCall call;
    // Sends once, in the first frame, and stays in that frame until no request is unanswered. The
    // reply is thus already there when the frame ends, and still may not count as done until the
    // second.
    world.On(Stage::Input, [&] {
        if (call.state)
            return;
        call = Http::Send({.url = local.Url("/")});
        while (!Http::PortsOfUnanswered().empty())
            Http::WaitForTraffic(20);
    });
    world.Frame(0.02);
    EXPECT_FALSE(call.IsDone());
    world.Frame(0.02);
    EXPECT_TRUE(call.IsDone());
}

TEST(Http, SendsBodiesAndHeadersAndTellsStatusFromNetworkErrors) {
    LocalServer local;
    local.server.Put("/echo", [](const httplib::Request& request, httplib::Response& reply) {
        reply.status = 418;
        reply.set_header("X-Seen", request.get_header_value("X-Own"));
        reply.set_header("Set-Cookie", "a=b");
        reply.set_content(request.body + request.get_header_value("Cookie"), "application/octet-stream");
    });
    local.Run();
    World world;
    int ended = 0;
    HttpReply echo, none;
    const std::string body("a\0b", 3);
    // The first reply sets a cookie. The echo appends any cookie it is sent, so the second body
    // equals the first only if none was kept.
    for (int round = 0; round < 2; ++round) {
        Http::Send({"PUT", local.Url("/echo"), {{"X-Own", "7"}}, body}, [&](const HttpReply& reply) {
            echo = reply;
            ++ended;
        });
        ::Until([&] { return ended == round + 1; });
    }
    // Nothing is expected to listen on port 1, so this ends without a status but with an error
    // text.
    Http::Send({.url = "http://127.0.0.1:1/"}, [&](const HttpReply& reply) {
        none = reply;
        ++ended;
    });
    Http::Send({.url = "file:///etc/hostname"}, [&](const HttpReply& reply) {
        EXPECT_EQ(reply.status, 0);
        ++ended;
    });
    ::Until([&] { return ended == 4; });
    // An unusual status comes through as it is; 0 is what tells a network error. The header is
    // found although its case differs.
    EXPECT_EQ(echo.status, 418);
    EXPECT_EQ(echo.body, body);
    EXPECT_EQ(echo.Header("x-seen"), "7");
    EXPECT_EQ(none.status, 0);
    EXPECT_FALSE(none.error.empty());
}

TEST(Http, CanBeAwaitedAbortedAndBounded) {
    LocalServer local;
    local.server.Get("/text", [](const httplib::Request&, httplib::Response& reply) {
        reply.set_content("hello", "text/plain");
    });
    local.Run();
    World world;
    std::string body;
    bool told = false, cut = false;
    Start(Fetch(local.Url("/text"), &body));
    Http::Send({.url = local.Url("/text")}, [&](const HttpReply&) { told = true; }).Abort();
    // "hello" has 5 bytes, more than the 3 allowed, so the call ends with status 0 as a network
    // error does.
    Http::Send({.url = local.Url("/text"), .maxReply = 3},
               [&](const HttpReply& reply) { cut = reply.status == 0; });
    ::Until([&] { return !body.empty() && cut; });
    EXPECT_EQ(body, "hello");
    EXPECT_FALSE(told);
    EXPECT_EQ(Http::InFlight(), 0);
}
