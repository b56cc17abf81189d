#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <span>
#include <vector>

namespace engine {

// The sound device, which gets the sum of all that plays. A wave that breaks off is heard as a tick, and one
// that is cut flat as a rasp: so each change of a volume takes some milliseconds, and what would be too loud
// together is turned down for that moment.
class Loudspeakers {
public:
    // One sound. From Play on it belongs to the device's thread, and others may only set what is atomic.
    struct Voice {
        // Gives the next samples, for the left and the right ear in turns, and tells how many there were.
        std::function<size_t(std::span<int16_t>)> read;
        float heard = -1;  // the volume that it has reached; below 0 it begins with the one that is wanted
        std::atomic<float> volume = 1;
        std::atomic<bool> isPaused = false, isStopped = false;
    };

    static std::unique_ptr<Loudspeakers> Open();  // null when there is no device
    ~Loudspeakers();
    void Play(std::shared_ptr<Voice> voice);  // until it has ended or is stopped
    void PauseAll(bool paused) { isPaused = paused; }

private:
    Loudspeakers();
    void Fill(std::span<int16_t> samples);
    bool AddNext(Voice& voice, std::span<float> to);

    uint32_t device = 0;
    std::atomic<bool> isPaused = false;
    // Only for who holds the device's lock, as its thread does while it calls.
    std::vector<std::shared_ptr<Voice>> voices;
    std::vector<float> sum;
    std::vector<int16_t> next;
    float level = 1;
    uint64_t lastCall = 0;  // in milliseconds; 0 before the first
};

}  // namespace engine
