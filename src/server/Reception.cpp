#include "server/Reception.h"

#include <poll.h>
#include <sys/eventfd.h>

#include <atomic>
#include <list>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Members.h"
#include "engine/base/Strings.h"

using namespace std::chrono_literals;

namespace server {
namespace {

using Clock = std::chrono::steady_clock;

constexpr size_t LongestHead = 16 << 10;
constexpr auto HeadTime = 5s, BodyTime = 20s, ReplyTime = 30s;
// Lines that are open at once. Each takes a file's place in a program that opens many.
constexpr size_t Crowd = 400;
// What callers have not taken yet, of all their replies together.
constexpr size_t MostUntaken = 256 << 20;

// New players come one by one, and a program that makes thousands has to wait; its calls are all answered.
// The last of a whole crowd has his answer before a game gives up waiting, after 20 s.
constexpr std::string_view Registration = "POST /api/v1/registrations ";
constexpr int AtOnce = 50;
constexpr auto Pause = 40ms;

// The value of a header, or nothing.
std::string_view ValueOf(std::string_view name, std::string_view loweredHead) {
    const size_t at = loweredHead.find("\r\n" + std::string(name) + ":");
    if (at == std::string_view::npos)
        return {};
    loweredHead.remove_prefix(at + name.size() + 3);
    loweredHead.remove_prefix(std::min(loweredHead.find_first_not_of(" \t"), loweredHead.size()));
    return loweredHead.substr(0, loweredHead.find("\r\n"));
}

// A caller from his first byte until his request is whole.
struct Line {
    explicit Line(socket_t socket) : socket(socket) {}

    socket_t socket;
    std::string request;
    size_t length = 0;  // of the whole request; 0 until its head has arrived
    Clock::time_point end = Clock::now() + HeadTime;
    Clock::time_point turn;  // when it is served, once it is whole
    bool isRefused = false;  // the rest is thrown away, so that he can read why
    bool isGone = false;

    bool IsWhole() const { return length && request.size() >= length; }

    void Refuse(const char* status) {
        const std::string reply =
            std::string("HTTP/1.1 ") + status + "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
        isGone = send(socket, reply.data(), reply.size(), MSG_NOSIGNAL | MSG_DONTWAIT) < 0;
        shutdown(socket, SHUT_WR);
        isRefused = true;
        request = {};
    }

    void Receive() {
        char bytes[16 << 10];
        while (!isGone && !IsWhole()) {
            const ssize_t count = recv(socket, bytes, sizeof bytes, MSG_DONTWAIT);
            if (count < 0 && (errno == EAGAIN || errno == EINTR))
                return;
            isGone = count <= 0;
            if (isGone || isRefused)
                continue;
            const size_t known = request.size();
            request.append(bytes, count);
            if (!length)
                ReadHead(request.find("\r\n\r\n", std::max<size_t>(known, 3) - 3));
        }
    }

private:
    void ReadHead(size_t end) {
        if (std::min(end, request.size()) > LongestHead)
            return Refuse("431 Request Header Fields Too Large");
        if (end == std::string::npos)
            return;
        const std::string head = engine::Lowered(request.substr(0, end));
        // The library answers each of a thousand ranges with the whole file.
        if (ValueOf("range", head).find(',') != std::string_view::npos)
            return Refuse("416 Range Not Satisfiable");
        uint64_t body = 0;
        if (const auto told = ValueOf("content-length", head); !told.empty() && !engine::ReadText(body, told))
            return Refuse("400 Bad Request");
        if (body > Reception::LongestBody)
            return Refuse("413 Payload Too Large");
        length = end + 4 + body;
        this->end = Clock::now() + BodyTime;
    }
};

bool IsRegistration(const Line& line) {
    return line.request.starts_with(Registration);
}

// A reply on its way. What its caller does not take at once is kept for him.
struct Untaken {
    explicit Untaken(socket_t socket) : socket(socket) {}

    socket_t socket;
    std::string bytes;
    size_t sent = 0;
    Clock::time_point end = Clock::now() + ReplyTime;
    bool isGone = false;

    bool IsOver() const { return isGone || sent == bytes.size(); }
    void Add(std::string_view more) {
        if (IsOver())
            more.remove_prefix(Offer(more));
        bytes += more;
    }
    void Send() { sent += Offer(std::string_view(bytes).substr(sent)); }
    void Close() const {
        shutdown(socket, SHUT_RDWR);
        close(socket);
    }

private:
    // How much of it he takes.
    size_t Offer(std::string_view part) {
        size_t taken = 0;
        while (taken < part.size()) {
            const ssize_t count =
                send(socket, part.data() + taken, part.size() - taken, MSG_NOSIGNAL | MSG_DONTWAIT);
            if (count < 0) {
                isGone = errno != EAGAIN && errno != EINTR;
                break;
            }
            taken += count;
        }
        return taken;
    }
};

// What the library reads and writes: the request from memory, the reply to a caller whom it never waits for.
class Exchange : public httplib::Stream {
public:
    Exchange(socket_t line, std::string request) : reply(line), request(std::move(request)) {}

    Untaken reply;

    bool is_readable() const override { return at < request.size(); }
    bool is_writable() const override { return !reply.isGone; }
    ssize_t read(char* to, size_t size) override {
        const size_t count = request.copy(to, size, at);
        at += count;
        return static_cast<ssize_t>(count);
    }
    ssize_t write(const char* from, size_t size) override {
        reply.Add({from, size});
        return reply.isGone ? -1 : static_cast<ssize_t>(size);
    }
    void get_remote_ip_and_port(std::string& ip, int& port) const override { Tell(getpeername, ip, port); }
    void get_local_ip_and_port(std::string& ip, int& port) const override { Tell(getsockname, ip, port); }
    socket_t socket() const override { return reply.socket; }

private:
    void Tell(int (*ask)(int, sockaddr*, socklen_t*), std::string& ip, int& port) const {
        sockaddr_in address{};
        socklen_t size = sizeof address;
        if (ask(reply.socket, reinterpret_cast<sockaddr*>(&address), &size) != 0)
            return;
        ip = "127.0.0.1";
        port = ntohs(address.sin_port);
    }

    const std::string request;
    size_t at = 0;
};

}  // namespace

// Keeps the lines until their requests are whole, and again until their replies are taken, all on one thread.
// The library hands them over as a task of its own, which is done at once.
class Reception::Porter {
public:
    explicit Porter(Reception& reception) : reception(reception) {}
    ~Porter() { close(bell); }

    void Begin() {
        threads = std::make_unique<httplib::ThreadPool>(Threads);
        thread = std::thread([this] { Work(); });
    }
    void End() {
        closing = true;
        eventfd_write(bell, 1);
        thread.join();
        threads->shutdown();
        replies.splice(replies.end(), leaving);
        for (const Untaken& reply : replies)
            reply.Close();
    }
    void Welcome(socket_t socket) {
        while (served >= Crowd && !closing)
            std::this_thread::sleep_for(1ms);
        // Most requests follow their connection at once, and need not be kept.
        Line line(socket);
        pollfd place{socket, POLLIN, 0};
        poll(&place, 1, 1);
        line.Receive();
        if (line.IsWhole() && !IsRegistration(line))
            return LetGo(line);
        {
            std::lock_guard guard(lock);
            arrivals.push_back(std::move(line));
        }
        eventfd_write(bell, 1);
    }
    void See(Untaken reply) {
        if (reply.IsOver())
            return Close(reply);
        {
            std::lock_guard guard(lock);
            leaving.push_back(std::move(reply));
        }
        eventfd_write(bell, 1);
    }

private:
    void Work() {
        while (!closing) {
            Wait();
            TakeArrivals();
            const auto now = Clock::now();
            for (Line& line : lines)
                if (line.IsWhole() ? now >= line.turn : line.isGone || now >= line.end)
                    LetGo(line);
            std::erase_if(lines, [](const Line& line) { return line.socket == INVALID_SOCKET; });
            CloseReplies(now);
        }
        TakeArrivals();
        for (const Line& line : lines)
            close(line.socket);
    }

    void Wait() {
        std::vector<pollfd> places{{bell, POLLIN, 0}};
        auto next = Clock::time_point::max();
        for (const Line& line : lines) {
            places.push_back({line.IsWhole() ? -1 : line.socket, POLLIN, 0});
            next = std::min(next, line.IsWhole() ? line.turn : line.end);
        }
        for (const Untaken& reply : replies) {
            places.push_back({reply.socket, POLLOUT, 0});
            next = std::min(next, reply.end);
        }
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(next - Clock::now()).count();
        const bool isIdle = lines.empty() && replies.empty();
        poll(places.data(), places.size(), isIdle ? -1 : static_cast<int>(std::max<int64_t>(left, 0)));
        auto place = places.begin();
        for (Line& line : lines)
            if ((++place)->revents)
                Receive(line);
        for (Untaken& reply : replies)
            if ((++place)->revents)
                reply.Send();
    }

    void TakeArrivals() {
        eventfd_t rung = 0;
        eventfd_read(bell, &rung);
        std::list<Line> arrived;
        {
            std::lock_guard guard(lock);
            arrived.swap(arrivals);
            replies.splice(replies.end(), leaving);
        }
        for (Line& line : arrived)
            Receive(line);
        lines.splice(lines.end(), arrived);
        for (auto line = lines.begin(); lines.size() > Crowd; line = lines.erase(line))
            close(line->socket);  // who has kept it longest
    }

    void CloseReplies(Clock::time_point now) {
        size_t untaken = 0;
        for (const Untaken& reply : replies)
            untaken += reply.bytes.size();
        for (auto reply = replies.begin(); reply != replies.end();) {
            if (!reply->IsOver() && now < reply->end && untaken <= MostUntaken && served < Crowd) {
                ++reply;
                continue;
            }
            untaken -= reply->bytes.size();
            Close(*reply);
            reply = replies.erase(reply);
        }
    }
    void Close(const Untaken& reply) {
        reply.Close();
        --served;
    }

    void Receive(Line& line) {
        line.Receive();
        if (!line.IsWhole() || !IsRegistration(line))
            return;
        const auto now = Clock::now();
        registration = std::max(registration, now - AtOnce * Pause) + Pause;
        line.turn = registration;
    }

    void LetGo(Line& line) {
        const socket_t socket = std::exchange(line.socket, INVALID_SOCKET);
        if (!line.IsWhole()) {
            close(socket);
            return;
        }
        ++served;
        threads->enqueue([this, socket, request = std::move(line.request)]() mutable {
            reception.Serve(socket, std::move(request));
        });
    }

    Reception& reception;
    const int bell = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::mutex lock;
    std::list<Line> arrivals;
    std::list<Untaken> leaving;
    std::list<Line> lines;
    std::list<Untaken> replies;
    Clock::time_point registration;  // the turn of the latest one
    std::atomic<size_t> served = 0;  // until their replies are taken
    std::atomic<bool> closing = false;
    std::unique_ptr<httplib::ThreadPool> threads;
    std::thread thread;
};

Reception::Reception() : porter(std::make_unique<Porter>(*this)) {
    struct Door : httplib::TaskQueue {
        explicit Door(Porter& porter) : porter(porter) { porter.Begin(); }
        void enqueue(std::function<void()> task) override { task(); }
        void shutdown() override { porter.End(); }
        Porter& porter;
    };
    new_task_queue = [this] { return new Door(*porter); };
}

Reception::~Reception() = default;

bool Reception::process_and_close_socket(socket_t socket) {
    porter->Welcome(socket);
    return true;
}

void Reception::Serve(socket_t socket, std::string request) {
    Exchange exchange(socket, std::move(request));
    try {
        bool isClosed = false;
        process_request(exchange, true, isClosed, nullptr);
    } catch (const std::exception& error) {
        engine::LogError(std::string("server: ") + error.what());
    }
    porter->See(std::move(exchange.reply));
}

}  // namespace server
