#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

struct HttpRequest {
    std::string method = "GET";
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    size_t maxReply = size_t{512} << 20;  // a longer reply counts as a network error
};

struct HttpReply {
    int status = 0;  // 0: the request never got an answer
    std::string error;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;

    // The first header of that name, in any letter case; empty when there is none.
    std::string_view Header(std::string_view name) const;
};

// A request on its way. Any number run side by side; replies arrive in the results stage of a later frame. No
// cookies are kept, certificates are verified.
class HttpCall : public Awaitable<HttpCall> {
public:
    struct State;

    bool IsDone() const;
    const HttpReply& Reply() const;
    float Progress() const;  // 0 to 1, of the download
    // Ends the call without a reply: nobody is told.
    void Abort();

    bool await_ready() const { return IsDone(); }
    void Suspend(Resumer resume);
    const HttpReply& await_resume() const { return Reply(); }

    std::shared_ptr<State> state;
};

struct Http {
    static HttpCall Send(HttpRequest request, std::function<void(const HttpReply&)> done = {});
    static int InFlight();
    // This machine's port of each one whose reply has not arrived; 0 while it is not connected. By it a
    // server in the same program knows the request.
    static std::vector<int> PortsOfUnanswered();
    // Waits until something arrives, at most so long in real time: for runs under a virtual clock.
    static void WaitForTraffic(int milliseconds);
};

// Percent-encodes everything but letters, digits and -._~
std::string EncodeUrl(std::string_view text);
std::string DecodeUrl(const std::string& text);

}  // namespace engine
