#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <queue>
#include <string>

#include "assets/DownloadError.h"
#include "engine/scene/Component.h"

namespace pemmit::Network {

// A file to fetch, and then what came.
struct DownloadQueue {
    std::string url;
    std::string name;      // as listed, maybe with folders
    int64_t filesize = 0;  // the most that may come; 0: not known
    std::optional<std::string> rowData;
    bool downloadComplete = false;  // there are data
};

// Fetches a batch of files into memory, four at a time, and then removes itself. It stores nothing.
//
//     auto& agent = node->Add<DownloadAgent>();
//     agent.AddQueue({url, name}, [](const DownloadQueue& file, const std::string& filename) { ... });
//     agent.SetCompleteCallback(onComplete);
//     agent.StartDownload(onDisconnect, onProgress);
//
// A file whose request fails ends without data, and the batch goes on. When the connection is lost, what has
// not ended is dropped without its callback, and the agent stays, idle and empty. Destroying it ends all in
// silence.
class DownloadAgent : public engine::Component {
public:
    static constexpr int QUEUE_URL_INVALID = 0xBEEF;

    using Done = std::function<void()>;
    // `filename` is the name without its folders.
    using QueueDonloadEnd = std::function<void(const DownloadQueue& queue, const std::string& filename)>;

    // How many wait now; QUEUE_URL_INVALID for a file without an address, which is left out.
    int AddQueue(DownloadQueue queue, QueueDonloadEnd callback);
    // After the last file, unless the connection was lost.
    void SetCompleteCallback(Done cb) { completeCB = std::move(cb); }
    // Does nothing while the agent runs.
    void StartDownload(Done disconnectCallback, DownloadProgress progressCallback);
    // The same with one file at a time, to be started on the agent.
    engine::Routine DownloadLoop(Done disconnectCallback, DownloadProgress progressCallback);
    bool IsRunning() const;

private:
    struct QueueInfo {
        DownloadQueue queue;
        QueueDonloadEnd callback;
    };

    engine::Routine DownloadLoopMulti(int mostAtOnce, Done disconnectCallback,
                                      DownloadProgress progressCallback);
    engine::Routine RequestStart(QueueInfo info, DownloadProgress progressCallback);
    void SetRunning(bool isRunning);

    std::queue<QueueInfo> dlQ;  // not begun yet
    Done completeCB;
    int currentConnection = 0;
    bool isRequestFailed = false;
    mutable std::mutex _lock;  // of `run`
    bool run = false;
};

}  // namespace pemmit::Network
