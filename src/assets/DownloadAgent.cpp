#include "assets/DownloadAgent.h"

#include <list>

#include "app/storage/PathUtil.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/io/Http.h"
#include "engine/scene/World.h"

namespace fs = std::filesystem;
using N7::Utils::PathUtil;

int64_t Storage::AvailableStorageMB() {
    return static_cast<int64_t>(engine::Files::FreeStorage() >> 20);
}

namespace pemmit::Network {
namespace {

// Asks the device at most once a second.
class StorageAvailableManager {
public:
    int64_t getAvailableMB() {
        if (availableMB < 0 || engine::Time::real - time > 1) {
            availableMB = Storage::AvailableStorageMB();
            time = engine::Time::real;
        }
        return availableMB;
    }

private:
    int64_t availableMB = -1;
    double time = 0;
};

engine::Global<StorageAvailableManager> storage;

struct Transfer {
    explicit Transfer(const DownloadQueue& file) : file(file) {
        engine::HttpRequest request{.url = file.url};
        if (file.filesize > 0)
            request.maxReply = static_cast<size_t>(file.filesize);
        call = engine::Http::Send(std::move(request));
    }
    ~Transfer() { call.Abort(); }
    Transfer(const Transfer&) = delete;

    // A server that has gone silent would otherwise hold up the game for ever.
    bool IsStuck() {
        if (call.Progress() != progress)
            lastNews = engine::Time::real;
        progress = call.Progress();
        return engine::Time::real - lastNews > DownloadAgent::LongestSilence;
    }

    const DownloadQueue& file;
    engine::HttpCall call;
    float progress = 0;
    double lastNews = engine::Time::real;
};

fs::path HashFile(const fs::path& path) {
    return path.string() + ".meta";
}

bool IsSameHash(const std::string& one, const std::string& other) {
    return std::equal(one.begin(), one.end(), other.begin(), other.end(),
                      [](unsigned char a, unsigned char b) { return std::toupper(a) == std::toupper(b); });
}

DownloadFault Store(const DownloadQueue& file, const engine::HttpReply& reply) {
    if (reply.status != 200) {
        engine::LogWarning(file.url + ": " + (reply.status ? std::to_string(reply.status) : reply.error));
        return DownloadFault::Connection;
    }
    if (!IsSameHash(PathUtil::ToMD5Hash(reply.body), file.hash)) {
        engine::LogWarning(file.url + ": it arrived damaged");
        return DownloadFault::Connection;
    }
    if (storage->getAvailableMB() < Storage::LeastFreeMB) {
        engine::LogWarning("storage available error");
        return DownloadFault::Storage;
    }
    try {
        // Without the old hash beside it, nobody takes a half-finished exchange for the old file.
        fs::remove(HashFile(file.path));
        engine::Files::Write(file.path, reply.body);
        engine::Files::Write(HashFile(file.path), file.hash);
    } catch (const fs::filesystem_error& error) {
        engine::LogError(error.what());
        return DownloadFault::Storage;
    }
    return DownloadFault::None;
}

}  // namespace

bool DownloadAgent::IsCurrent(const fs::path& path, const std::string& hash) {
    if (!fs::is_regular_file(path))
        return false;
    try {
        if (fs::exists(HashFile(path)))
            return IsSameHash(engine::Files::Read(HashFile(path)), hash);
        const std::string own = PathUtil::ToMD5Hash(engine::Files::Read(path));
        engine::Files::Write(HashFile(path), own);
        return IsSameHash(own, hash);
    } catch (const fs::filesystem_error& error) {
        engine::LogWarning(error.what());
        return false;
    }
}

engine::Routine DownloadAgent::Download(std::vector<DownloadQueue> files, Stored stored, Progress progress,
                                        DownloadFault& fault) {
    std::list<Transfer> running;
    size_t next = 0;
    while (true) {
        while (fault == DownloadFault::None && running.size() < MostAtOnce && next < files.size()) {
            const DownloadQueue& file = files[next++];
            if (IsCurrent(file.path, file.hash))
                stored(file);
            else if (file.url.empty())  // no retry could bring it
                engine::LogWarning(file.name + " is listed without an address");
            else
                running.emplace_back(file);
        }
        if (running.empty())
            co_return;
        co_await engine::NextFrame();
        for (auto transfer = running.begin(); transfer != running.end();) {
            const bool isDone = transfer->call.IsDone();
            if (!isDone && !transfer->IsStuck()) {
                progress(transfer->file.name, transfer->progress);
                ++transfer;
                continue;
            }
            const auto outcome =
                isDone ? Store(transfer->file, transfer->call.Reply()) : DownloadFault::Connection;
            if (outcome == DownloadFault::None)
                stored(transfer->file);
            else if (fault == DownloadFault::None)
                fault = outcome;
            transfer = running.erase(transfer);
        }
    }
}

}  // namespace pemmit::Network
