#include "engine/draw/Picture.h"

#include <atomic>
#include <deque>
#include <future>
#include <mutex>
#include <utility>

#include "engine/base/Time.h"
#include "engine/draw/Preload.h"
#include "engine/scene/World.h"

namespace engine {

// The pixels of a picture that is expected to be drawn soon. Whoever comes first loads them.
struct Picture::Ahead {
    std::weak_ptr<Picture> picture;
    std::function<Pixels()> load;
    int level = 0;
    std::once_flag once;
    std::atomic<bool> isDone = false;
    std::vector<Pixels> halves;  // from the whole down to that level; empty when it could not be loaded
    double keptUntil = 0;

    void Run() {
        std::call_once(once, [this] {
            try {
                if (!picture.expired())
                    halves.push_back(load());
            } catch (const std::exception&) {
                // Drawing tries again, and tells.
            }
            while (!halves.empty() && std::ssize(halves) <= level)
                halves.push_back(halves.back().Halved());
            isDone = true;
        });
    }
};

// The workers that load pictures ahead, and what they have loaded, for a short while.
class PictureLoader {
public:
    using Ahead = std::shared_ptr<Picture::Ahead>;

    ~PictureLoader() {
        const std::lock_guard guard(lock);
        waiting.clear();
    }

    void Add(const Ahead& ahead) {
        constexpr int mostWorkers = 4;
        coming.push_back(ahead);
        const std::lock_guard guard(lock);
        waiting.push_back(ahead);
        if (working < mostWorkers) {
            ++working;
            workers.push_back(std::async(std::launch::async, [this] { Work(); }));
        }
    }

    // One large picture in a frame.
    void HandOver(Device& device) {
        constexpr double keptSeconds = 3;
        constexpr int largePixels = 512 * 512;
        std::erase_if(loaded, [](const Ahead& ahead) { return ahead->keptUntil < Time::real; });
        std::erase_if(workers, [](const auto& worker) {
            return worker.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        while (!coming.empty() && coming.front()->isDone) {
            const Ahead ahead = std::move(coming.front());
            coming.pop_front();
            const auto picture = ahead->picture.lock();
            if (!picture || ahead->halves.empty())
                continue;
            ahead->keptUntil = Time::real + keptSeconds;
            loaded.push_back(ahead);
            const Pixels& pixels = ahead->halves.back();
            Region& region = picture->regions[ahead->level];
            if (pixels.width * pixels.height >= largePixels && !device.Holds(region)) {
                region = device.Add(pixels);
                return;
            }
        }
    }

    bool IsBusy() const { return !coming.empty(); }

private:
    void Work() {
        while (const Ahead next = TakeNext())
            next->Run();
    }
    Ahead TakeNext() {
        const std::lock_guard guard(lock);
        if (waiting.empty()) {
            --working;
            return nullptr;
        }
        Ahead next = std::move(waiting.front());
        waiting.pop_front();
        return next;
    }

    std::deque<Ahead> coming;
    std::vector<Ahead> loaded;
    std::mutex lock;  // of the next two
    std::deque<Ahead> waiting;
    int working = 0;
    std::vector<std::future<void>> workers;  // last: they are waited for before all else goes
};

namespace {

Global<std::unique_ptr<PictureLoader>> loader([] { return std::make_unique<PictureLoader>(); });

const EachWorld handOver(Stage::Results, [] {
    if (Device* const device = Device::Current())
        (*loader)->HandOver(*device);
});

}  // namespace

bool ArePicturesLoading() {
    return Device::Current() && (*loader)->IsBusy();
}

Picture::~Picture() {
    if (Device* device = Device::Current())
        for (const Region& region : {regions[0], regions[1], regions[2], regions[3], blurred})
            device->Remove(region);
}

void Picture::Preload() {
    if (Device::Current() && !preloaded)
        preloaded = Load(0);
}

void Picture::LoadAhead(const std::shared_ptr<Picture>& picture, float canvasUnits) {
    if (!isLoadingAhead)
        return;
    const auto ahead = std::make_shared<Ahead>();
    ahead->picture = picture;
    ahead->load = picture->load;
    ahead->level = LevelFor(picture->size.y / ScreenPixels(canvasUnits));
    picture->ahead = ahead;
    (*loader)->Add(ahead);
}

// Reading two neighbouring pixels for each one on the screen still looks right, more would flicker.
int Picture::LevelFor(float shrunk) {
    int level = 0;
    for (; level + 1 < levels && shrunk > 2; shrunk /= 2)
        ++level;
    return level;
}

Pixels Picture::Load(int level) const {
    const auto early = ahead.lock();
    if (early)
        early->Run();
    const bool isThere = early && !early->halves.empty();
    int reached = isThere ? std::min(level, early->level) : 0;
    Pixels pixels = isThere ? early->halves[reached] : preloaded ? *preloaded : load();
    for (; reached < level; ++reached)
        pixels = pixels.Halved();
    return pixels;
}

const Region& Picture::On(Device& device, float shrunk) {
    const int level = LevelFor(shrunk);
    Region& region = regions[level];
    if (!device.Holds(region))
        region = device.Add(Load(level));
    return region;
}

// Small and softened: stretched to its full size, nothing sharp is left.
const Region& Picture::BlurredOn(Device& device) {
    constexpr int least = 300;
    if (!device.Holds(blurred)) {
        Pixels pixels = Load(0);
        while (std::max(pixels.width, pixels.height) > 2 * least)
            pixels = pixels.Halved();
        for (int i = 0; i < 6; ++i)
            pixels = pixels.Softened();
        blurred = device.Add(pixels);
    }
    return blurred;
}

}  // namespace engine
