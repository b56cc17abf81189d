/*
 * Runs queued transfers as routines of one component, spread over frames. DownloadLoopMulti takes
 * files from `dlQ` and starts a RequestStart for each. The two share `currentConnection`, raised
 * by the loop and lowered by the request, and `isRequestFailed`, by which a request that is cut
 * off keeps the loop from starting more.
 */
#include "assets/DownloadAgent.h"

#include "assets/Transfer.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

COMPONENT(pemmit::Network::DownloadAgent)

namespace pemmit::Network {

int DownloadAgent::AddQueue(DownloadQueue queue, QueueDonloadEnd callback) {
    if (queue.url.empty())
        return QUEUE_URL_INVALID;
    dlQ.push({std::move(queue), std::move(callback)});
    return static_cast<int>(dlQ.size());
}

void DownloadAgent::StartDownload(Done disconnectCallback, DownloadProgress progressCallback) {
    if (IsRunning())
        return engine::LogWarning("DownloadAgent was already run, wait until the finish.");
    Start(
        DownloadLoopMulti(Transfer::MostAtOnce, std::move(disconnectCallback), std::move(progressCallback)));
}

engine::Routine DownloadAgent::DownloadLoop(Done disconnectCallback, DownloadProgress progressCallback) {
    return DownloadLoopMulti(1, std::move(disconnectCallback), std::move(progressCallback));
}

bool DownloadAgent::IsRunning() const {
    const std::lock_guard guard(_lock);
    return run;
}

void DownloadAgent::SetRunning(bool isRunning) {
    const std::lock_guard guard(_lock);
    run = isRunning;
}

engine::Routine DownloadAgent::DownloadLoopMulti(int mostAtOnce, Done disconnectCallback,
                                                 DownloadProgress progressCallback) {
    currentConnection = 0;
    isRequestFailed = false;
    SetRunning(true);
    while (!isRequestFailed && !dlQ.empty()) {
        // With a limit of 4 and 6 files, the first pass starts 4; the fifth waits until a request
        // has lowered the count.
        while (!isRequestFailed && currentConnection < mostAtOnce && !dlQ.empty()) {
            // Counted before the start, because the request may end, and lower the count, in its
            // first step.
            ++currentConnection;
            QueueInfo next = std::move(dlQ.front());
            dlQ.pop();
            Start(RequestStart(std::move(next), progressCallback));
        }
        co_await engine::NextFrame();
    }
    // Requests under way may still end and call back after another was cut off, so the batch is
    // over only when none is left.
    while (currentConnection > 0)
        co_await engine::NextFrame();

    if (isRequestFailed) {
        dlQ = {};
        // The agent still counts as running here: a StartDownload from this callback would only
        // warn.
        if (disconnectCallback)
            disconnectCallback();
        SetRunning(false);
        co_return;
    }
    if (completeCB)
        completeCB();
    SetRunning(false);
    co_await engine::NextFrame();
    engine::Destroy(this);
}

engine::Routine DownloadAgent::RequestStart(QueueInfo info, DownloadProgress progressCallback) {
    DownloadQueue& queue = info.queue;
    Transfer request(queue.url, queue.filesize);
    while (!request.IsDone()) {
        if (request.IsCutOff()) {
            isRequestFailed = true;
            --currentConnection;
            co_return;
        }
        if (progressCallback)
            progressCallback(queue.name, request.Progress());
        co_await engine::NextFrame();
    }
    --currentConnection;  // first, so that a callback that throws can't hold up the batch for ever
    if (const std::string error = request.Error(); error.empty()) {
        queue.rowData = request.Body();
        queue.downloadComplete = true;
    } else {
        engine::LogWarning(error);
    }
    // Runs after a failed request too, with `downloadComplete` false. For "a/b.db" the slash is at
    // 1 and "b.db" is passed; without a slash, npos + 1 wraps to 0 and the whole name stays.
    if (info.callback)
        info.callback(queue, queue.name.substr(queue.name.rfind('/') + 1));
}

}  // namespace pemmit::Network
