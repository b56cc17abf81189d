/*
 * Runs an HTTP server inside the test process and plays scripted answers to the client under test.
 * A request is deciphered, logged under its method and path, matched with its queue of replies,
 * and answered under the key that opened it. The handler runs on the server's worker threads while
 * the test calls from its own, so script, log and session key are shared under one mutex. A test
 * queues replies with On() before the client calls, then reads what arrived with All(). Online
 * points the client's endpoint at this server.
 */
#pragma once

#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <deque>
#include <mutex>
#include <semaphore>
#include <thread>

#include "app/Deployment.h"
#include "data/api/ApplicationInitialize.h"
#include "engine/base/Json.h"
#include "engine/scene/World.h"
#include "network/GK.h"
#include "tests/TempFolder.h"
#include "tests/Waiting.h"

// A server that answers in the real form what the test told it to, and remembers what it was asked.
class GameServer {
public:
    struct Seen {
        std::string call;  // "POST /sessions"
        std::string body;  // deciphered
        httplib::Headers headers;

        std::string Header(const char* name) const {
            const auto found = headers.find(name);
            return found == headers.end() ? "(none)" : found->second;
        }
    };
    struct Reply {
        int status = 200;
        std::string body = "{}";
        std::string type = "application/x-gk-json";
        httplib::Headers headers = {};
        bool silent = false;  // until the test says Speak()
    };

    GameServer() {
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            Answer(request, response);
        };
        server.Get(".*", answer).Post(".*", answer).Put(".*", answer).Delete(".*", answer);
        server.new_task_queue = [] { return new httplib::ThreadPool(12); };
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running())
            std::this_thread::yield();
    }
    ~GameServer() {
        // Set before stop(), because a handler waiting on a silent reply leaves its loop only on
        // this flag or a Speak(), and the shutdown waits for running handlers.
        closing = true;
        server.stop();
        thread.join();
    }

    // The next replies to that call; the last one stays.
    void On(const std::string& call, std::deque<Reply> replies) {
        std::lock_guard guard(lock);
        script[call] = std::move(replies);
    }
    // Sends one silent reply, also one that is not asked for yet.
    void Speak() { spoken.release(); }
    std::vector<Seen> All(const std::string& call) {
        std::lock_guard guard(lock);
        std::vector<Seen> found;
        for (const Seen& seen : log)
            if (seen.call == call)
                found.push_back(seen);
        return found;
    }
    std::string Url(const std::string& path = {}) const {
        return "http://127.0.0.1:" + std::to_string(port) + path;
    }

private:
    void Answer(const httplib::Request& request, httplib::Response& response) {
        const std::string call = request.method + " " + request.path;
        std::string used, body = request.body;
        {
            std::lock_guard guard(lock);
            used = key;
        }
        // The session key is tried first, then the built-in one, and a gk::Error just moves on to
        // the next. If neither fits, the body stays as it came and the answer goes out under the
        // session key.
        for (const std::string& fitting : {used, Deployment::Current().apiKey}) {
            try {
                body = gk::AsText(pemmit::Data::Crypt::GK(fitting).Decode(gk::AsBytes(request.body)));
                used = fitting;
                break;
            } catch (const gk::Error&) {
            }
        }
        Reply reply{404};
        {
            std::lock_guard guard(lock);
            // Logged before any silent wait, so a test can see the request in All() and only then
            // call Speak().
            log.push_back({call, body, request.headers});
            if (auto& replies = script[call]; !replies.empty()) {
                reply = replies.front();
                if (replies.size() > 1)
                    replies.pop_front();
            }
            // The client uses the key of a new session at once. Bodies under the built-in one are read too.
            if (call == "POST /sessions" && reply.status == 200)
                if (const auto session = engine::FromJson<engine::Json>(reply.body)["gk_key"].Text();
                    session.size() >= 16)
                    key = session;
        }
        // Waits in slices of 5 ms so that closing is noticed; each permit from Speak() lets one
        // silent reply go.
        while (reply.silent && !closing && !spoken.try_acquire_for(std::chrono::milliseconds(5))) {
        }
        response.status = reply.status;
        response.headers.merge(reply.headers);
        // A reply that starts a session is still enciphered under the key of its request, since
        // used was settled before key changed. Other content types go out as they are.
        if (reply.type == "application/x-gk-json")
            reply.body = gk::AsText(pemmit::Data::Crypt::GK(used).Encode(gk::AsBytes(reply.body)));
        response.set_content(reply.body, reply.type);
    }

    httplib::Server server;
    // Declared after server, which it binds, so the port is known before the constructor starts to
    // listen.
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread;
    std::atomic<bool> closing = false;
    std::counting_semaphore<> spoken{0};
    std::mutex lock;
    std::string key = Deployment::Current().apiKey;
    std::map<std::string, std::deque<Reply>> script;
    std::vector<Seen> log;
};

// The client's half of the conversation, set up as at the start of the program.
struct Online : testing::Test {
    Online() {
        ApplicationInitialize::Initialize();
        client().EndPoint = server.Url();
    }
    static pemmit::Network::APIClient& client() { return *pemmit::Network::APIClient::Instance(); }

    TempFolder folder;
    GameServer server;
    engine::World world;
};
