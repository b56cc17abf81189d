/*
 * Sends HTTP requests through libcurl without holding up the frame for their answers. Send fills a
 * State, which the caller's HttpCall and Traffic share, and hands its handle to the one multi
 * handle of Traffic. Curl's callbacks then gather the reply in that State whenever transfers are
 * driven. Once a frame, at Stage::Results, Work collects what has finished, takes it out of the
 * traffic and only then wakes those waiting and calls back.
 */
#include "engine/io/Http.h"

#include <curl/curl.h>
#include <strings.h>

#include <list>
#include <optional>

#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace engine {

struct HttpCall::State {
    HttpRequest request;
    HttpReply reply;
    std::function<void(const HttpReply&)> callback;
    std::vector<Resumer> waiting;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    std::optional<CURLcode> result;  // it has arrived, and ends in the next frame
    int64_t begun = Time::frame;
    float progress = 0;
    bool done = false;

    ~State() { Close(); }
    // Can be called again, as both pointers are null afterwards. The handle goes first, since it
    // uses the header list. A handle that is in the multi handle must be taken out before, which
    // Release sees to.
    void Close() {
        if (handle)
            curl_easy_cleanup(handle);
        curl_slist_free_all(headers);
        handle = nullptr;
        headers = nullptr;
    }
};

namespace {

using State = HttpCall::State;

size_t TakeBody(char* data, size_t size, size_t count, void* user) {
    auto* call = static_cast<State*>(user);
    // Taking fewer bytes than offered makes curl break off, and the call ends as failed. With a
    // limit of 1000 and 900 there, 100 more still fit and 101 don't.
    if (call->reply.body.size() + size * count > call->request.maxReply)
        return 0;
    call->reply.body.append(data, size * count);
    return size * count;
}

size_t TakeHeader(char* data, size_t size, size_t count, void* user) {
    auto* call = static_cast<State*>(user);
    // Curl's data has no closing zero, so the length has to come along.
    std::string_view line(data, size * count);
    while (!line.empty() && (line.back() == '\n' || line.back() == '\r' || line.back() == ' '))
        line.remove_suffix(1);
    const size_t colon = line.find(':');
    if (line.starts_with("HTTP/")) {
        call->reply.headers.clear();  // an interim or earlier answer came before this one
    } else if (colon != std::string_view::npos) {
        auto value = line.substr(colon + 1);
        while (value.starts_with(' '))
            value.remove_prefix(1);
        call->reply.headers.emplace_back(line.substr(0, colon), value);
    }
    return size * count;
}

int TakeProgress(void* user, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    // The total is 0 as long as the length is unknown; the progress then stays where it was.
    if (total > 0)
        static_cast<State*>(user)->progress = static_cast<float>(now) / static_cast<float>(total);
    return 0;
}

// All calls of one run of the program.
class Traffic {
public:
    // The handles have to leave the multi handle before it is cleaned up. An HttpCall that
    // outlives this finds its handle null and doesn't free it again.
    ~Traffic() {
        for (const auto& call : calls)
            Release(*call);
        if (multi)
            curl_multi_cleanup(multi);
    }

    void Add(const std::shared_ptr<State>& call) {
        // The first call sets everything up, so Work is registered once, and a program that sends
        // nothing never starts curl.
        if (!multi) {
            curl_global_init(CURL_GLOBAL_DEFAULT);
            multi = curl_multi_init();
            World::Current().On(Stage::Results, [this] { Work(); });
        }
        // This share keeps the call going even if the caller drops its HttpCall.
        calls.push_back(call);
        curl_multi_add_handle(multi, call->handle);
        // A line on this machine stands at once: the request leaves before the frame goes on, however long it
        // takes.
        int running = 0;
        curl_multi_perform(multi, &running);
        curl_multi_perform(multi, &running);
    }

    void Remove(State& call) {
        Release(call);
        // Drops the list's share, perhaps the last: whoever goes on using the state needs one of
        // their own, as Work has in `ended`.
        std::erase_if(calls, [&](const auto& own) { return own.get() == &call; });
    }

    int Count() const { return static_cast<int>(calls.size()); }

    std::vector<int> PortsOfUnanswered() {
        // Picks up what has finished since, so that answered calls are left out although they stay
        // in the count until Work ends them.
        if (!calls.empty())
            Receive();
        std::vector<int> ports;
        for (const auto& call : calls) {
            if (call->result)
                continue;
            long port = 0;
            curl_easy_getinfo(call->handle, CURLINFO_LOCAL_PORT, &port);
            // A port that is not known is reported as 0.
            ports.push_back(static_cast<int>(std::max(port, 0L)));
        }
        return ports;
    }

    // Returns early when something stirs on a connection. It moves no data itself; that is left to
    // the next Receive. With calls in the list, the multi handle exists.
    void Wait(int milliseconds) {
        if (!calls.empty())
            curl_multi_poll(multi, nullptr, 0, milliseconds, nullptr);
    }

private:
    void Release(State& call) {
        if (call.handle)
            curl_multi_remove_handle(multi, call.handle);
        call.Close();
    }

    // Only notes the results and ends nothing, so it can run outside Stage::Results without a
    // callback coming at an odd time.
    void Receive() {
        int running = 0, left = 0;
        curl_multi_perform(multi, &running);
        while (const CURLMsg* message = curl_multi_info_read(multi, &left))
            for (const auto& call : calls)
                if (call->handle == message->easy_handle)
                    call->result = message->data.result;
    }

    void Work() {
        Receive();
        // Those of one frame end in the order in which they were sent, and none in its own, however fast the
        // answer was: a run repeats on any machine.
        std::vector<std::pair<std::shared_ptr<State>, CURLcode>> ended;
        // Collected first, with shares of their own, because Remove takes calls out of the list.
        // One sent in frame 12 ends in 13 at the earliest.
        for (const auto& call : calls)
            if (call->result && call->begun < Time::frame)
                ended.emplace_back(call, *call->result);
        for (const auto& [call, result] : ended) {
            long status = 0;
            // Has to be asked before Remove, which closes the handle.
            curl_easy_getinfo(call->handle, CURLINFO_RESPONSE_CODE, &status);
            if (result == CURLE_OK) {
                call->reply.status = static_cast<int>(status);
                call->progress = 1;
            } else {
                // Replaces the whole reply, so half a body isn't taken for an answer; status 0
                // marks the failure.
                call->reply = {0, curl_easy_strerror(result), {}, {}};
            }
            Remove(*call);
        }
        // By now every ended call is out of the list, so a callback can send or abort others
        // without disturbing this loop.
        for (const auto& [call, result] : ended) {
            if (call->done)
                continue;  // aborted by the callback of one before it
            call->done = true;
            // Emptied before it is run, so that a resumer may touch the call's list while the loop
            // goes on.
            for (const auto& resume : std::exchange(call->waiting, {}))
                resume();
            // Taken out of the state, so it runs once and what it captured is let go afterwards.
            if (const auto callback = std::exchange(call->callback, {})) {
                // An exception from one callback is logged, and the calls after it still get their
                // turn.
                try {
                    callback(call->reply);
                } catch (const std::exception& error) {
                    LogError(call->request.method + " " + call->request.url + ": " + error.what());
                }
            }
        }
    }

    CURLM* multi = nullptr;
    std::list<std::shared_ptr<State>> calls;
};

Global<Traffic> traffic;

}  // namespace

std::string_view HttpReply::Header(std::string_view name) const {
    // Case doesn't matter, and of several headers with one name the first counts. Comparing the
    // lengths first keeps "Content" from matching "Content-Type". The view points into this reply.
    for (const auto& [own, value] : headers)
        if (own.size() == name.size() && !strncasecmp(own.data(), name.data(), name.size()))
            return value;
    return {};
}

HttpCall Http::Send(HttpRequest request, std::function<void(const HttpReply&)> done) {
    HttpCall call;
    call.state = std::make_shared<State>();
    State& state = *call.state;
    // Moved in before curl sees it: curl keeps a bare pointer to the body, which must stay put
    // until the transfer is over.
    state.request = std::move(request);
    state.callback = std::move(done);
    state.handle = curl_easy_init();
    // The option's argument is variadic and isn't converted, hence the 1L, 0L and curl_off_t
    // below.
    const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(state.handle, option, value); };
    set(CURLOPT_URL, state.request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_WRITEFUNCTION, TakeBody);
    set(CURLOPT_WRITEDATA, &state);
    set(CURLOPT_HEADERFUNCTION, TakeHeader);
    set(CURLOPT_HEADERDATA, &state);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFOFUNCTION, TakeProgress);
    set(CURLOPT_XFERINFODATA, &state);
    // A body given with GET is not sent. For the others the size goes along, so the body may
    // contain zero bytes, and the method's name replaces the POST that curl would write.
    if (state.request.method != "GET") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(state.request.body.size()));
        set(CURLOPT_POSTFIELDS, state.request.body.data());
        set(CURLOPT_CUSTOMREQUEST, state.request.method.c_str());
    }
    bool expects = false;
    for (const auto& [name, value] : state.request.headers) {
        // A header without a value needs the semicolon form, else it would be left out.
        const std::string line = value.empty() ? name + ";" : name + ": " + value;
        // A line break would end this header and begin another. On the throw, the state's
        // destructor frees the handle and the headers so far.
        if (line.find_first_of("\r\n") != std::string::npos)
            throw DataError("a header cannot hold a line break");
        state.headers = curl_slist_append(state.headers, line.c_str());
        expects |= !strcasecmp(name.c_str(), "Expect");
    }
    // For larger bodies curl would by itself ask with "Expect: 100-continue" and wait for a
    // go-ahead; the empty form turns that off, unless the caller set the header.
    if (!expects)
        state.headers = curl_slist_append(state.headers, "Expect:");
    set(CURLOPT_HTTPHEADER, state.headers);
    traffic->Add(call.state);
    return call;
}

int Http::InFlight() {
    return traffic->Count();
}

std::vector<int> Http::PortsOfUnanswered() {
    return traffic->PortsOfUnanswered();
}

void Http::WaitForTraffic(int milliseconds) {
    traffic->Wait(milliseconds);
}

bool HttpCall::IsDone() const {
    return state && state->done;
}

// Needs a call that was sent: a default HttpCall has no state.
const HttpReply& HttpCall::Reply() const {
    return state->reply;
}

float HttpCall::Progress() const {
    return state->progress;
}

void HttpCall::Abort() {
    if (!state || state->done)
        return;
    // Set first, so that Work passes over this call if it is already among the ended ones. The
    // callback is dropped, but those waiting are still resumed, otherwise they would hang.
    state->done = true;
    state->callback = {};
    traffic->Remove(*state);
    for (const auto& resume : std::exchange(state->waiting, {}))
        resume();
}

// Meant for a call that isn't done yet: the list is run when it ends or is aborted, not later.
void HttpCall::Suspend(Resumer resume) {
    state->waiting.push_back(std::move(resume));
}

std::string EncodeUrl(std::string_view text) {
    static constexpr char digits[] = "0123456789ABCDEF";
    std::string out;
    for (const char c : text) {
        // Where char is signed, bytes above 127 would be negative and index outside the digits.
        // The two UTF-8 bytes of "é" give "%C3%A9", and a space gives "%20".
        const auto byte = static_cast<unsigned char>(c);
        if (IsLetterOrDigit(byte) || c == '-' || c == '.' || c == '_' || c == '~') {
            out += c;
        } else {
            out += '%';
            out += digits[byte >> 4];
            out += digits[byte & 15];
        }
    }
    return out;
}

std::string DecodeUrl(const std::string& text) {
    int length = 0;
    // The length is taken from curl, not from a closing zero, as "%00" decodes to one. The memory
    // is curl's and goes back through curl_free. A "+" stays a plus.
    const std::unique_ptr<char, decltype(&curl_free)> plain(
        curl_easy_unescape(nullptr, text.data(), static_cast<int>(text.size()), &length), curl_free);
    return {plain.get(), static_cast<size_t>(length)};
}

}  // namespace engine
