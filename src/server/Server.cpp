/*
 * Answers the game's calls over HTTP on this machine, and lets tests watch, delay, break or edit
 * the answers. A call goes through Answer: Open finds its session and deciphers the body, a fault
 * may hold or refuse it, its entry in Calls does the work within a round of the game, and the
 * reply is edited and enciphered. Other paths lead to pages and downloads. Entries run one at a
 * time, since `lock` is held around them, but calls that are held back wait outside it.
 */
#include "server/Server.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <deque>
#include <future>
#include <list>
#include <mutex>
#include <thread>

#include "app/Deployment.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "engine/base/Content.h"
#include "engine/base/Log.h"
#include "engine/io/Http.h"
#include "gk/ODF.h"
#include "server/Calls.h"
#include "server/Reception.h"
#include "server/Resources.h"
#include "server/store/Database.h"
#include "server/store/Store.h"
#include "server/title/Pages.h"

namespace server {
namespace {

constexpr std::string_view ApiPath = "/api/v1";
// With a full disk this call gets an empty reply instead of a bonus that was not stored.
constexpr std::string_view DayBegins = "POST /my/checkin";
constexpr int Crowd = 1024;  // how many may knock at once
// Older calls fall out of the log, and Saw, Count and Body no longer know them.
constexpr size_t Remembered = 1000;
// A longer body is logged as an empty one; the call itself still gets all of it.
constexpr size_t LongestRemembered = 32 << 10;  // bytes of a body

// The secret in "game=...;".
std::string SessionIn(std::string_view cookie) {
    // "a=1; game=xyz; b=2" gives "xyz". Without a semicolon the secret reaches to the end.
    const size_t start = cookie.find("game=");
    if (start == std::string_view::npos)
        return {};
    cookie.remove_prefix(start + 5);
    return std::string(cookie.substr(0, cookie.find(';')));
}

// Open tries one key after the other, so a text that doesn't decode is an ordinary result here and
// no error.
std::optional<std::string> Decipher(const std::string& body, const std::string& key) {
    try {
        return std::string(
            gk::AsText(gk::ODF(gk::Vantorik(key)).Decode(gk::AsBytes(body), Reception::LongestBody)));
    } catch (const gk::Error&) {
        return {};
    }
}

Refusal NoSession() {
    return {401, "A0401", "セッションの有効期限が切れました。"};
}

// Gives {"error":{"code":"A0401","message":"...","status":401}}.
std::string ErrorBody(const Refusal& refusal) {
    using engine::Json;
    return engine::ToJson(Json::Object(
        {{"error",
          Json::Object({{"code", refusal.code}, {"message", refusal.what()}, {"status", refusal.status}})}}));
}

// Promises a body, and hangs up after its first byte.
void BreakOff(httplib::Response& response, size_t length) {
    // The length is that of the whole reply, and returning false ends the transfer: the caller
    // sees a connection that broke in the middle of a body.
    response.set_content_provider(length, "application/json", [](size_t, size_t, httplib::DataSink& sink) {
        sink.write("{", 1);
        return false;
    });
}

// The limit on bodies only holds for those that say their length and come as they are; and each of a thousand
// ranges would be answered with the whole file.
httplib::Server::HandlerResponse RefuseUnbounded(const httplib::Request& request,
                                                 httplib::Response& response) {
    using enum httplib::Server::HandlerResponse;
    // This runs ahead of the routes, so Answer doesn't see what is refused here. Also a DELETE
    // without a body has to send a Content-Length, of 0.
    if (request.ranges.size() > 1)
        response.status = 416;
    else if (request.has_header("Content-Encoding") || request.has_header("Transfer-Encoding"))
        response.status = 415;
    else if (request.method != "GET" && !request.has_header("Content-Length"))
        response.status = 411;
    else
        return Unhandled;
    return Handled;
}

}  // namespace

struct Server::Inside {
    // The game is prepared without the lock, as no other thread exists yet. The port is checked
    // before the thread starts: when a constructor throws, the destructor doesn't run, and
    // destroying a joinable thread would end the program.
    explicit Inside(Options wanted) : options(std::move(wanted)) {
        game.settings = options.settings;
        game.wasDamaged = store.WasDamaged();
        game.tables = Resources::TablesVersion();
        const auto answer = [this](const httplib::Request& request, httplib::Response& response) {
            Answer(request, response);
        };
        http.Get(".*", answer).Post(".*", answer).Put(".*", answer).Delete(".*", answer);
        http.set_pre_routing_handler(RefuseUnbounded);
        http.set_tcp_nodelay(true);
        http.set_socket_options([this](socket_t socket) {
            // The library keeps its socket to itself; this is where it can be had for the call of
            // listen below.
            door = socket;
            // No other program may share the port, but a new start may take it over at once.
            const int on = 1;
            setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
        });
        // Port 0 asks for any free one. Either way a negative number means that none was bound.
        if (options.port)
            port = http.bind_to_port("127.0.0.1", options.port) ? options.port : -1;
        else
            port = http.bind_to_any_port("127.0.0.1");
        if (port < 0)
            throw std::runtime_error("port " + std::to_string(options.port) + " is taken");
        // The library listens already, with a shorter queue. Doing it again on the same socket
        // changes the length of the queue, up to what the system allows.
        listen(door, Crowd);
        thread = std::thread([this] { http.listen_after_bind(); });
        // Stopping has an effect only on a server that runs. Without this wait, one that is
        // destroyed at once could miss its stop, and join would wait for ever.
        while (!http.is_running())
            std::this_thread::yield();
    }

    ~Inside() {
        // Ends the holds. Otherwise a silent fault would keep its thread asleep, and the library
        // waits for its threads when it stops.
        closing = true;
        http.stop();
        thread.join();
    }

    // One request between its arrival and its answer.
    struct Message {
        // Method and path below ApiPath, without the query, such as "POST /sessions".
        std::string call;
        std::string session;  // the secret, when there is such a session
        bool hasLatestToken = false;
        std::string key;  // opened the body and closes the reply; empty: all in clear
        std::string body = "{}";
        // Null when there is no such call. That is refused only after Open and the faults, so such
        // calls are logged and can be broken as well.
        const Calls::Entry* entry = nullptr;
        // As they stand in the path; they are decoded when the Call is filled.
        std::vector<std::string> ids;

        // Calls that differ only in their ids are of one kind. The view may point into this
        // message, so whoever keeps it longer has to copy it.
        std::string_view Kind() const { return entry ? entry->call : std::string_view(call); }
    };

    // What keeps a call waiting.
    struct Hold {
        // In milliseconds, as Now counts. The 0 of a fresh visit holds nothing, so it counts as
        // working.
        int64_t until = 0;
        int64_t mended = 0;  // as it was when the wait began
    };
    // Stands in the list of visits while a thread is busy with its call.
    struct Visit {
        Visit(Inside& server, int port) : server(server), port(port) {
            std::lock_guard guard(server.visiting);
            // A plain pointer to an object on the stack of the call. The destructor takes it out
            // again, also when an exception ends the call.
            server.visits.push_back(this);
        }
        ~Visit() {
            std::lock_guard guard(server.visiting);
            server.visits.remove(this);
        }

        Inside& server;
        const int port;  // the caller's
        Hold hold;
    };

    // A hold ends in three ways: the server closes, Mend raises the count, or the clock reaches
    // its end. The waiting thread asks this, and so do Holds and IsWorking from outside.
    bool Lasts(const Hold& hold) const { return !closing && mended == hold.mended && Now() < hold.until; }

    void Answer(const httplib::Request& request, httplib::Response& response) {
        // Comes first, so that the call is listed until its response is complete.
        Visit visit(*this, request.remote_port);
        const std::string path = request.target.substr(0, request.target.find('?'));
        // A path that ends in ".html" is a page even below ApiPath.
        if (!path.starts_with(ApiPath) || path.ends_with(".html"))
            return AnswerPage(path, response, visit);
        Message message{.call = request.method + " " + path.substr(ApiPath.size())};
        message.entry = Calls::Find(message.call, message.ids);
        // Refusals go out in clear, also when the body came enciphered. The headers are cleared
        // because a fault that strikes afterwards finds those of the real answer already set.
        const auto refuse = [&](const Refusal& refusal) {
            Tell({Moment::Refused, message.Kind(), refusal.what()});
            engine::LogDebug("server: " + message.call + ": " + std::to_string(refusal.status) + " " +
                             refusal.code);
            response.status = refusal.status;
            response.headers.clear();  // of an answer that gets lost
            response.set_content(ErrorBody(refusal), "application/json");
        };
        try {
            Open(request, message);
            // The empty name matches every call of the API. A fault that was set goes before the
            // random lateness, which is not even counted then.
            std::optional<Fault> fault = TakeFault({"", message.call, message.Kind()});
            if (!fault)
                fault = Lateness(message.Kind());
            // Told before any hold, so a watcher hears of a call that is still kept waiting.
            Tell({Moment::Arrived, message.Kind()});
            if (fault && !fault->afterwards)
                Suffer(*fault, visit);
            // A made-up reply replaces the work, unless the fault comes afterwards: then the game
            // changes as usual and only the real reply is lost. The editor doesn't see made-up
            // replies, but they are enciphered like others.
            const bool isMadeUp = fault && !fault->reply.empty();
            std::string reply;
            if (!isMadeUp || fault->afterwards)
                reply = Answer(request, message, response);
            if (isMadeUp)
                reply = fault->reply;
            else
                reply = Edited(message.Kind(), std::move(reply));
            // The work is done and stored by now. A refusal from here leaves the game changed, as
            // when a reply gets lost on its way.
            if (fault && fault->afterwards)
                Suffer(*fault, visit);
            if (fault && fault->cut)
                return BreakOff(response, reply.size());
            // Looked at only now, since the inner Answer empties the key for replies that go in
            // clear.
            if (message.key.empty())
                return response.set_content(reply, "application/json");
            const gk::Bytes sealed =
                gk::ODF(gk::Vantorik(message.key)).Encode(gk::AsBytes(reply), gk::ENCODE::VANTORIK);
            response.set_content(std::string(gk::AsText(sealed)), "application/x-gk-json");
        } catch (const Refusal& refusal) {
            refuse(refusal);
        } catch (const engine::DataError&) {
            refuse({400, "A0400", "通信内容が正しくありません。"});
        } catch (const std::exception& error) {
            engine::LogError("server: " + message.call + ": " + error.what());
            refuse({500, "A0500", "サーバーでエラーが発生しました。"});
        }
    }

    // Deciphers the body with the session's key or the built-in one, and takes a note of the call.
    void Open(const httplib::Request& request, Message& message) {
        // A pair of header name and value; only the value is compared.
        const auto credentials =
            httplib::make_basic_authentication_header(deployment.basicAuthId, deployment.basicAuthPassword);
        const bool isKnown = request.get_header_value("Authorization") == credentials.second;
        std::lock_guard guard(lock);
        const auto session = game.sessions.find(SessionIn(request.get_header_value("Cookie")));
        if (session != game.sessions.end()) {
            const std::string token = request.get_header_value("X-CSRF-Token");
            const auto& later = session->second.laterTokens;
            // Any of the session's tokens will do, as a reply with a newer one may have got lost.
            // The last one is noted apart: Caller takes it as the sign that the newest transfer
            // password has arrived.
            message.hasLatestToken = !later.empty() && later.back() == token;
            if (token == session->second.token || std::ranges::count(later, token) > 0) {
                message.session = session->first;
                message.key = session->second.key;
            }
        }
        std::optional<std::string> text;
        if (isKnown && !request.body.empty()) {
            if (!message.key.empty())
                text = Decipher(request.body, message.key);
            // The built-in key then closes the reply too. Caller compares keys and finds no
            // session for such a message, so it can't act for a player, while calls that need none
            // still work.
            if (!text) {
                message.key = deployment.apiKey;
                text = Decipher(request.body, message.key);
            }
        }
        const bool isReadable = text || request.body.empty();
        // Logged before the refusals below, so that Saw and Count know of refused calls too. A
        // body that can't be read is logged as empty.
        log.push_back({message.call, text && text->size() <= LongestRemembered ? *text : ""});
        if (log.size() > Remembered)
            log.pop_front();
        if (!isKnown)
            throw Refusal(403, "A0403", "このアプリからは接続できません。");
        if (!isReadable)
            throw NoSession();
        // Without a body it stays "{}", so that entries find an object to read.
        if (text)
            message.body = std::move(*text);
    }

    // The watcher runs under `watching`, and for Answered and Stored under `lock` as well. It must
    // not call what takes one of these, such as Saw, Change or Watch: the call would wait for
    // itself.
    void Tell(const Moment& moment) {
        std::lock_guard guard(watching);
        if (watcher)
            watcher(moment);
    }

    std::string Edited(std::string_view kind, std::string reply) {
        std::lock_guard guard(watching);
        return editor ? editor(kind, reply) : reply;
    }

    // The order in which Break was called decides, not how exactly a name fits. A fault whose
    // times are used up stays in the list and is passed over.
    std::optional<Fault> TakeFault(std::initializer_list<std::string_view> names) {
        std::lock_guard guard(lock);
        const auto found = std::ranges::find_if(faults, [&](const auto& entry) {
            return std::ranges::count(names, entry.first) > 0 && entry.second.times > 0;
        });
        if (found == faults.end())
            return {};
        --found->second.times;
        return found->second;
    }

    // The same call of the same kind is always as late, whatever came between.
    std::optional<Fault> Lateness(std::string_view kind) {
        constexpr int64_t parts = 1000;
        std::lock_guard guard(lock);
        if (longestDelay <= 0)
            return {};
        Dice dice;
        // The dice depend on the seed, the kind and how many calls of that kind came before, so a
        // run can be repeated.
        dice.Seed(lateSeed, kind, lateCalls[std::string(kind)]++);
        const double luck = static_cast<double>(dice.Between(0, parts)) / parts;
        // The third power makes long delays rare: 500 of 1000 is a luck of 0.5, and 0.125 of the
        // longest delay, so 1 second of 8.
        return Fault{.delay = longestDelay * luck * luck * luck, .afterwards = true};
    }

    // Lets happen what a test wants to happen.
    void Suffer(const Fault& fault, Visit& visit) {
        constexpr int64_t never = std::numeric_limits<int64_t>::max();
        {
            std::lock_guard guard(visiting);
            // Set under `visiting`, as Holds and IsWorking read it from other threads. The delay
            // is in seconds: 1.5 holds for 1500 milliseconds. The count of mends is taken along,
            // so that a later Mend is noticed.
            visit.hold = {fault.silent ? never : Now() + std::llround(fault.delay * 1000), mended};
        }
        // No lock is held here, so other calls go on. After SetClock the time stands still, and a
        // delay ends only when the clock is set further.
        while (Lasts(visit.hold))
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // A silent fault gets here only through Mend or the end of the server. One with neither
        // silence nor status was merely late, and the call goes on.
        if (fault.silent || closing)
            throw Refusal(503, "", "");
        if (fault.status)
            throw Refusal(fault.status, fault.code, fault.message);
    }

    std::string Answer(const httplib::Request& request, Message& message, httplib::Response& response) {
        const Calls::Entry* entry = message.entry;
        if (!entry) {
            engine::LogWarning("server: there is no call " + message.call);
            throw Refusal(501, "A0501", "この操作には対応していません。");
        }
        // Held until the reply is made and stored: the entry, its round and the player it points
        // to need the game to themselves.
        std::lock_guard guard(lock);
        Game::Round round = BeginRound(entry->call);
        Call call{.game = game,
                  .name = message.call,
                  .body = std::move(message.body),
                  .now = game.now,
                  .server = Address(),
                  .version = request.get_header_value("X-APP-VERSION")};
        for (const std::string& id : message.ids)
            call.ids.push_back(engine::DecodeUrl(id));
        if (entry->access == Calls::Players)
            call.player = &Caller(message);
        else if (request.method == "GET") {
            // GET calls that are not for players only are answered in clear. A session is welcome
            // there but not needed: without one the entry gets no player.
            message.key.clear();
            if (const auto session = game.sessions.find(message.session); session != game.sessions.end())
                call.player = game.PlayerOf(session->second);
        }
        const Reply reply = entry->answer(call);
        Tell({Moment::Answered, entry->call, {}, call.player, call.now});
        // Stored before anything is sent, so a reply doesn't promise what the store lacks, but for
        // the calls that Commit lets pass.
        const bool isStored = Commit(round, *entry);
        Tell({Moment::Stored, entry->call, {}, call.player, call.now});
        for (const auto& [name, value] : call.headers)
            response.set_header(name, value);
        engine::LogDebug("server: " + message.call);
        // A check-in that wasn't stored must not show its bonus. The other calls that Commit lets
        // pass keep their full reply.
        return isStored || entry->call != DayBegins ? reply.json : "{}";
    }

    // Whether all that has changed is stored. With a full disk players may still come in and look around; the
    // day's bonus waits until there is room for it.
    static bool Commit(Game::Round& round, const Calls::Entry& entry) {
        try {
            round.Commit();
            return true;
        } catch (const DiskFull& error) {
            engine::LogWarning(std::string("server: ") + error.what());
            const std::string_view call = entry.call;
            // These can be answered although nothing was stored. For the rest a success would be
            // untrue, so they are refused.
            if (call.starts_with("GET ") || call == "POST /sessions" || call == DayBegins)
                return false;
            throw Refusal(507, "A0120",
                          "空き容量が足りないため、保存できませんでした。\n"
                          "端末の空き容量を増やしてから、もう一度お試しください。");
        }
    }

    // Needs `lock`, and the player is good only while it is held.
    Player& Caller(const Message& message) {
        const auto session = game.sessions.find(message.session);
        // The keys differ when the body could be opened only with the built-in one.
        if (session == game.sessions.end() || session->second.key != message.key)
            throw NoSession();
        Player* player = game.PlayerOf(session->second);
        if (!player)
            throw NoSession();
        if (message.hasLatestToken)
            player->earlierTransfers.clear();  // the newest password has arrived
        return *player;
    }

    // With a seed, each kind of call has luck of its own: which of two arrives first changes nothing.
    Game::Round BeginRound(std::string_view kind) {
        // The game on this machine may have loaded others, on its own thread.
        N7::Data::MasterDataStore::Install(Tables());
        if (options.seed)
            game.dice.Seed(*options.seed, kind, rounds[kind]++);
        // The game counts in seconds, Now in milliseconds.
        return Game::Round(game, Now() / 1000);
    }

    void AnswerPage(const std::string& path, httplib::Response& response, Visit& visit) {
        {
            // The lock is for Tables, which may load them now. Pages and files are put together
            // after it is released, so a slow one holds up no call.
            std::lock_guard guard(lock);
            N7::Data::MasterDataStore::Install(Tables());
        }
        if (const auto page = SitePage::At(path, Now() / 1000))
            return response.set_content(page->bytes, page->type);
        if (const auto resource = Resources::At(path, Address()))
            return AnswerFile(path, *resource, response, visit);
        response.status = 404;
        response.set_content("<!DOCTYPE html><title>404</title><h1>ページが見つかりません</h1>",
                             "text/html; charset=utf-8");
    }

    void AnswerFile(const std::string& path, const std::string& bytes, httplib::Response& response,
                    Visit& visit) {
        // Files have faults of their own, by their full path, as in "GET
        // /resources/master/a.db.compress". The empty name doesn't reach them, and `afterwards`
        // makes no difference.
        const Fault fault = TakeFault({"GET " + path}).value_or(Fault{});
        try {
            if (fault.delay > 0 || fault.silent || fault.status)
                Suffer(fault, visit);
        } catch (const Refusal& refusal) {
            // A file has no error body: only the status is kept of the refusal.
            response.status = refusal.status;
            return;
        }
        if (fault.cut)
            return BreakOff(response, bytes.size());
        response.set_content(fault.reply.empty() ? bytes : fault.reply, "application/octet-stream");
    }

    // Without them the server still answers, and players have no level.
    std::shared_ptr<const N7::Data::MasterDataContainer> Tables() {
        // Needs `lock`. They are loaded once; after a failure the empty ones stay for good, and
        // loading isn't tried again.
        if (tables)
            return tables;
        try {
            if (options.master.empty())
                engine::LogWarning("server: the master tables have not been built");
            else
                tables = N7::Data::LoadMasterData(options.master);
        } catch (const std::exception& error) {
            engine::LogError(std::string("server: ") + error.what());
        }
        if (!tables)
            tables = std::make_shared<N7::Data::MasterDataContainer>();
        return tables;
    }

    int64_t Now() const {
        using namespace std::chrono;
        // Milliseconds; 0 stands for the system's clock. It is read once, since SetClock may
        // change it between the test and the return.
        if (const int64_t told = clock)
            return told;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }

    struct Seen {
        std::string call;
        std::string body;
        bool isTold = false;
    };

    // The order of the members counts: the store is opened with the options, and the game is built
    // on the store.
    const Options options;
    const Deployment deployment = Deployment::Current();

    std::mutex lock;  // for everything up to the blank line
    Store store{options.players};
    Game game{store};
    // The keys are views, so they must outlast the server's use of them: the text of an entry or a
    // literal, not that of a message.
    std::map<std::string_view, uint32_t> rounds;  // how many there were of each kind
    std::shared_ptr<const N7::Data::MasterDataContainer> tables;
    std::deque<Seen> log;
    std::vector<std::pair<std::string, Fault>> faults;
    uint64_t lateSeed = 0;
    double longestDelay = 0;
    // Owns its keys, unlike `rounds`, since the kind of an unknown call is a view into its
    // message.
    std::map<std::string, uint32_t> lateCalls;  // how many there were of each kind

    std::mutex watching;
    std::function<void(const Moment&)> watcher;
    std::function<std::string(std::string_view, const std::string&)> editor;

    std::mutex visiting;  // also for their holds
    std::list<const Visit*> visits;

    // This and the next two are atomic because Lasts reads them without `lock`.
    std::atomic<int64_t> clock = 0;
    std::atomic<int64_t> mended = 0;
    std::atomic<bool> closing = false;
    int port = 0;
    socket_t door = INVALID_SOCKET;
    Reception http;
    std::thread thread;
};

Server::Server(Options options) : inside(std::make_unique<Inside>(std::move(options))) {}

Server::~Server() = default;

std::string Server::Address() const {
    return inside->Address();
}

std::string Server::EndPoint() const {
    return Address() + std::string(ApiPath);
}

// Goes through the whole log and marks each match as told. After two arrivals the first question
// gets true and the next one false, until the call comes again.
bool Server::Saw(const std::string& call) {
    std::lock_guard guard(inside->lock);
    bool any = false;
    for (auto& seen : inside->log)
        if (seen.call == call && !std::exchange(seen.isTold, true))
            any = true;
    return any;
}

int Server::Count(const std::string& call) const {
    std::lock_guard guard(inside->lock);
    return static_cast<int>(std::ranges::count(inside->log, call, &Inside::Seen::call));
}

engine::Json Server::Body(const std::string& call) const {
    std::lock_guard guard(inside->lock);
    // From the newest back. A body that was empty, unreadable or too long for the log gives an
    // empty Json, like a call that isn't there.
    for (auto seen = inside->log.rbegin(); seen != inside->log.rend(); ++seen)
        if (seen->call == call)
            return seen->body.empty() ? engine::Json() : engine::FromJson<engine::Json>(seen->body);
    return {};
}

void Server::Break(const std::string& call, Fault fault) {
    std::lock_guard guard(inside->lock);
    // Added at the end: several faults for one call strike in the order in which they were set.
    inside->faults.emplace_back(call, std::move(fault));
}

void Server::BeLate(uint64_t seed, double seconds) {
    std::lock_guard guard(inside->lock);
    inside->lateSeed = seed;
    inside->longestDelay = seconds;
    // Counting starts anew, so the same seed gives the same delays again. With 0 seconds or less
    // nothing is late.
    inside->lateCalls.clear();
}

void Server::Mend() {
    std::lock_guard guard(inside->lock);
    inside->faults.clear();
    // Clearing the list only helps calls to come; the count releases those that wait now. A status
    // that their fault carries still reaches them. What BeLate has set stays.
    ++inside->mended;
}

void Server::LoseSessions() {
    Change([](Game& game) { game.sessions.clear(); });
}

void Server::Edit(std::function<std::string(std::string_view, const std::string&)> editor) {
    std::lock_guard guard(inside->watching);
    // An empty function ends the editing.
    inside->editor = std::move(editor);
}

void Server::Watch(std::function<void(const Moment&)> watcher) {
    std::lock_guard guard(inside->watching);
    inside->watcher = std::move(watcher);
}

void Server::Change(const std::function<void(Game&)>& change) {
    // On a thread of its own: the caller keeps his master tables.
    std::async(std::launch::async, [&] {
        // The caller waits for this thread, so he must not hold `lock` himself. An exception, also
        // that of a full disk, comes back to him through get.
        std::lock_guard guard(inside->lock);
        Game::Round round = inside->BeginRound("change");
        inside->game.FindAll();
        change(inside->game);
        round.Commit();
    }).get();
}

void Server::SetClock(int64_t milliseconds) {
    inside->clock = milliseconds;
}

bool Server::Holds(int port) const {
    std::lock_guard guard(inside->visiting);
    size_t held = 0;
    // A held call counts for its own port. When all 64 threads are held, a call from any other
    // port can't even be listed, so it is held as well.
    for (const auto* visit : inside->visits) {
        if (!inside->Lasts(visit->hold))
            continue;
        if (visit->port == port)
            return true;
        ++held;
    }
    return held == Reception::Threads;  // no thread is left to look at it
}

bool Server::IsWorking() const {
    std::lock_guard guard(inside->visiting);
    // A visit without a hold, or whose hold has ended, has a thread at work on it.
    return std::ranges::any_of(inside->visits, [&](auto* visit) { return !inside->Lasts(visit->hold); });
}

}  // namespace server
