/*
 * Gets the pixels of pictures from their loaders to the device, whole or halved, with as little
 * waiting in a frame as possible. LoadAhead gives a picture a Stock and queues it for background
 * workers; BringSoon then adds it to the device once it is filled, while On and Preload fill it at
 * once if nobody has. Without a usable Stock, Load runs the loader itself. Large pictures that go
 * unneeded for a while lose their regions and Stock and start over with an empty one.
 */
#include "engine/draw/Picture.h"

#include <sys/resource.h>
#include <unistd.h>

#include <atomic>
#include <deque>
#include <future>
#include <mutex>
#include <utility>

#include "engine/base/Heap.h"
#include "engine/base/Time.h"
#include "engine/draw/Preload.h"
#include "engine/scene/World.h"

namespace engine {

// The pixels of a picture that is expected to be drawn. Whoever comes first loads them, on any thread.
struct Picture::Stock {
    Stock(std::shared_ptr<const Loader> load, int levels) : load(std::move(load)), levels(levels) {}

    void Fill() {
        // Others who come during the load wait here until it is done. The exception is caught
        // inside, so a failed load counts as done and isn't repeated by this Stock.
        std::call_once(once, [this] {
            try {
                halves.push_back(std::visit([](const auto& load) { return PackedPixels(load()); }, *load));
                while (std::ssize(halves) < levels)
                    halves.push_back(halves.back().Halved());
            } catch (const std::exception&) {
                // Drawing tries again, and tells.
            }
            // Set last, so whoever sees it true can read halves without waiting, though they may
            // be empty after a failure.
            isFilled = true;
        });
    }

    const std::shared_ptr<const Loader> load;
    const int levels;
    std::vector<PackedPixels> halves;  // from the whole down; empty when it could not be loaded
    bool isOrdered = false;            // from a worker
    std::atomic<bool> isFilled = false;
    std::once_flag once;
};

// The workers that load pictures ahead.
class PictureLoader {
public:
    ~PictureLoader() {
        const std::lock_guard guard(lock);
        // Workers finish the picture they are on and then find nothing more. The futures,
        // destroyed first, wait for them; the guard is released by then, so TakeNext can still
        // lock.
        waiting.clear();
    }

    void Add(const std::shared_ptr<Picture::Stock>& stock) {
        constexpr int mostWorkers = 4;
        Heap::ExpectPicture();
        // Drops the futures of finished workers. The list is not under the lock, so Add must not
        // run on two threads at once.
        std::erase_if(workers, [](const auto& worker) {
            return worker.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        const std::lock_guard guard(lock);
        waiting.push_back(stock);
        // Counting and queueing share one lock with TakeNext: either a running worker still sees
        // the new entry, or it has already signed off and another is started here.
        if (working < mostWorkers) {
            ++working;
            workers.push_back(std::async(std::launch::async, [this] { Work(); }));
        }
    }

    bool IsBusy() const { return working > 0; }

    void Watch(const std::shared_ptr<Picture>& picture) { large.push_back(picture); }

    // Templates live for ever, and so would their pictures.
    void LetUnseenGo() {
        constexpr double longestUnseen = 60;
        std::erase_if(large, [](const auto& picture) { return picture.expired(); });
        for (const auto& watched : large) {
            Picture& picture = *watched.lock();
            // A Stock that is still waiting or loading is left alone. The new one is unfilled, so
            // this doesn't repeat until the picture has been loaded again.
            if (picture.mayBeLate && picture.stock->isFilled &&
                Time::real - picture.lastNeeded > longestUnseen) {
                picture.LeaveDevice();
                picture.MakeStock();
            }
        }
    }

private:
    void Work() {
        GiveWayToFrames();
        while (const auto next = TakeNext()) {
            next->Fill();
            if (next->levels > 1)
                Heap::TidyIfLarge();
        }
    }
    std::shared_ptr<Picture::Stock> TakeNext() {
        const std::lock_guard guard(lock);
        while (!waiting.empty()) {
            // The queue holds weak references: a Stock replaced or dropped meanwhile is skipped
            // without loading.
            auto next = waiting.front().lock();
            waiting.pop_front();
            if (next)
                return next;
        }
        --working;
        return nullptr;
    }

    std::vector<std::weak_ptr<Picture>> large;
    std::mutex lock;  // of the next two
    std::deque<std::weak_ptr<Picture::Stock>> waiting;
    std::atomic<int> working = 0;
    std::vector<std::future<void>> workers;  // last: they are waited for before all else goes
};

namespace {

Global<std::unique_ptr<PictureLoader>> loader([] { return std::make_unique<PictureLoader>(); });

const EachWorld letUnseenGo(Stage::Results, [] {
    if (Picture::isLoadingAhead && Time::frame % 60 == 0)
        (*loader)->LetUnseenGo();
});

}  // namespace

void GiveWayToFrames() {
    constexpr int niceness = 5;
    // On Linux niceness belongs to the single thread, so only the calling one is slowed.
    setpriority(PRIO_PROCESS, gettid(), niceness);
}

bool ArePicturesLoading() {
    return Device::Current() && (*loader)->IsBusy();
}

Picture::Picture(Vec2 pixels, std::function<Pixels()> load)
    : size(pixels), load(std::make_shared<const Loader>(std::move(load))) {}

Picture::Picture(Vec2 pixels, std::function<PackedPixels()> load)
    : size(pixels), load(std::make_shared<const Loader>(std::move(load))) {}

Picture::~Picture() {
    LeaveDevice();
    if (Device* device = Device::Current())
        device->Remove(blurred);
}

void Picture::LeaveDevice() {
    // The regions are emptied as well, so On finds them missing and adds the pixels anew.
    if (Device* device = Device::Current())
        for (Region& region : regions)
            device->Remove(std::exchange(region, {}));
}

bool Picture::IsLarge() const {
    return size.x * size.y > 400 * 400 || std::max(size.x, size.y) >= Device::largestOnPage;
}

// Small ones are halved in no time.
void Picture::MakeStock() {
    stock = std::make_shared<Stock>(load, IsLarge() ? levels : 1);
}

void Picture::Preload() {
    if (!Device::Current())
        return;
    if (!stock)
        MakeStock();
    stock->Fill();
    // From now on BringSoon goes straight to On, and LetUnseenGo passes this picture over.
    mayBeLate = false;
}

void Picture::LoadAhead(const std::shared_ptr<Picture>& picture) {
    if (!isLoadingAhead)
        return;
    picture->MakeStock();
    picture->mayBeLate = true;
    // Counts as needed now, else a picture that was never drawn could be let go as soon as it is
    // loaded.
    picture->lastNeeded = Time::real;
    picture->OrderStock();
    if (picture->IsLarge())
        (*loader)->Watch(picture);
}

void Picture::OrderStock() {
    // Queued once per Stock, however often it is asked for.
    if (!std::exchange(stock->isOrdered, true))
        (*loader)->Add(stock);
}

// Reading two neighbouring pixels for each one on the screen still looks right, more would flicker.
int Picture::LevelFor(const Device& device, float shrunk) const {
    // Each level halves the sides: shrunk 5 goes to 2.5 and then 1.25, so level 2. A side too long
    // for the device goes on halving too, but never past the last level.
    int level = 0;
    for (float side = std::max(size.x, size.y);
         level + 1 < levels && (shrunk > 2 || side > device.LargestSide()); side /= 2, shrunk /= 2)
        ++level;
    return level;
}

const PackedPixels* Picture::InStock(int level) const {
    if (!stock)
        return nullptr;
    // May block for the whole load. Null means no Stock, a failed load, or a level that a small
    // picture's Stock doesn't keep.
    stock->Fill();
    return level < std::ssize(stock->halves) ? &stock->halves[level] : nullptr;
}

Pixels Picture::Load(int level) const {
    if (const PackedPixels* const packed = InStock(level))
        return packed->Unpacked();
    // Goes back to the nearest level in stock, or to the loader, and halves on the way out. An
    // exception of the loader gets through from here.
    if (level > 0)
        return Load(level - 1).Halved();
    if (const auto* plain = std::get_if<std::function<Pixels()>>(load.get()))
        return (*plain)();
    return std::get<std::function<PackedPixels()>>(*load)().Unpacked();
}

const Region& Picture::On(Device& device, float shrunk) {
    const int level = LevelFor(device, shrunk);
    Region& region = regions[level];
    // The region is checked each time, because the device may no longer hold it.
    if (!device.Holds(region)) {
        const PackedPixels* const packed = InStock(level);
        region = packed ? device.Add(*packed) : device.Add(Load(level));
    }
    lastNeeded = Time::real;
    if (IsLarge())
        device.KeepForNow(region);
    return region;
}

const Region* Picture::NearestOn(Device& device, float shrunk) {
    lastNeeded = Time::real;
    const int wanted = LevelFor(device, shrunk);
    // Searches outwards from the wanted level, the sharper one first: for 1 of three levels, it
    // tries 1, 0, 2. Nothing is loaded.
    for (int distance = 0; distance < levels; ++distance)
        for (const int level : {wanted - distance, wanted + distance})
            if (level >= 0 && level < levels && device.Holds(regions[level])) {
                device.KeepForNow(regions[level]);
                return &regions[level];
            }
    return nullptr;
}

void Picture::BringSoon(Device& device, float shrunk) {
    // A picture that may be late is added only when its pixels are ready and the device hasn't
    // added enough yet; until then this has to be called again. Testing mayBeLate first matters,
    // since without it there may be no stock.
    if (!mayBeLate || (stock->isFilled && !device.HasAddedEnough()))
        On(device, shrunk);
    else
        OrderStock();
}

// Small and softened: stretched to its full size, nothing sharp is left.
const Region& Picture::BlurredOn(Device& device) {
    if (!device.Holds(blurred)) {
        int level = 0;
        // This may go beyond `levels`; Load then halves further.
        for (float side = std::max(size.x, size.y); side > Device::largestOnPage; side /= 2)
            ++level;
        Pixels pixels = Load(level);
        for (int i = 0; i < 6; ++i)
            pixels = pixels.Softened();
        blurred = device.Add(pixels);
    }
    return blurred;
}

}  // namespace engine
