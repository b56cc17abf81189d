#pragma once

#include <cstdint>
#include <string>

#include "engine/io/Http.h"

namespace pemmit::Network {

// One file on its way into memory. The request ends with this object.
class Transfer {
public:
    static constexpr int MostAtOnce = 4;
    static constexpr double LongestSilence = 30;  // seconds

    // A reply that is longer than `filesize` fails; 0 stands for a size that is not known.
    Transfer(std::string url, int64_t filesize);
    Transfer(const Transfer&) = delete;
    ~Transfer() { call.Abort(); }

    bool IsDone() const { return call.IsDone(); }
    float Progress() const { return call.Progress(); }
    // The device has no way to the server, or the server has gone silent. Ask in every frame.
    bool IsCutOff();

    // Of one that is done: empty when the file came. A page that tells of an error is no file.
    std::string Error() const;
    const std::string& Body() const { return call.Reply().body; }

private:
    std::string url;
    engine::HttpCall call;
    size_t received = 0;  // bytes, at the last look
    double lastNews;
};

}  // namespace pemmit::Network
