#include "engine/base/Heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <array>
#include <atomic>
#include <fstream>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {
namespace {

constexpr long largeBytes = 345 << 20, worthTidying = 16 << 20;

std::mutex lock;              // of what follows
uintptr_t largePagesEnd = 0;  // behind them the heap has grown since

std::atomic<bool> needsRoom = false;

uintptr_t Page() {
    static const auto bytes = static_cast<uintptr_t>(sysconf(_SC_PAGESIZE));
    return bytes;
}

uintptr_t EndOfHeap() {
    return reinterpret_cast<uintptr_t>(sbrk(0)) / Page() * Page();
}

// Two megabytes at a time cost hardly more to fault in than four kilobytes.
void PreferLargePages() {
    const uintptr_t end = EndOfHeap();
    if (end > largePagesEnd)
        madvise(reinterpret_cast<void*>(largePagesEnd), end - largePagesEnd, MADV_HUGEPAGE);
    largePagesEnd = end;  // it may have shrunk
}

using Block = std::unique_ptr<char[]>;

void Advise(const Block& block, size_t bytes, int advice) {
    const auto begin = reinterpret_cast<uintptr_t>(block.get());
    const uintptr_t from = (begin + Page() - 1) / Page() * Page(), end = (begin + bytes) / Page() * Page();
    madvise(reinterpret_cast<void*>(from), end - from, advice);
}

long ResidentBytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGESIZE);
}

// Takes free blocks, empties them and frees them again: nobody who needs memory meanwhile waits for it, as he
// would while the heap trims itself.
void GiveBackUntil(long wantedBytes) {
    constexpr size_t blockBytes = 1 << 20;
    std::vector<Block> blocks;
    for (size_t left = mallinfo2().fordblks / blockBytes; left > 0 && ResidentBytes() > wantedBytes; --left) {
        blocks.push_back(std::make_unique_for_overwrite<char[]>(blockBytes));
        Advise(blocks.back(), blockBytes, MADV_DONTNEED);
    }
}

void Reserve() {
    constexpr size_t blockBytes = 8 << 20;
    std::array<Block, 17> blocks;
    for (Block& block : blocks)
        block = std::make_unique_for_overwrite<char[]>(blockBytes);
    const std::lock_guard guard(lock);
    PreferLargePages();
    for (const Block& block : blocks)
        Advise(block, blockBytes, MADV_POPULATE_WRITE);
}

}  // namespace

void Heap::Prepare() {
    mallopt(M_MMAP_THRESHOLD, 20 << 20);  // above a background and a page of letters
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_TOP_PAD, 32 << 20);  // so that it grows seldom, and can have large pages there in time
    mallopt(M_ARENA_MAX, 1);       // each of twenty threads would keep the most that it ever needed
    const std::lock_guard guard(lock);
    if (largePagesEnd == 0)
        largePagesEnd = EndOfHeap();
}

void Heap::HoldPictures() {
    static bool holdsThem = false;  // what a screen leaves, the next one uses
    if (!std::exchange(holdsThem, true))
        needsRoom = true;
}

void Heap::ExpectPicture() {
    if (needsRoom.exchange(false))
        std::thread(Reserve).detach();
}

void Heap::Tidy() {
    malloc_trim(0);
}

void Heap::TidyIfLarge() {
    static long afterTidying = 0;  // what remains may be in use
    const std::unique_lock guard(lock, std::try_to_lock);
    if (!guard)
        return;
    PreferLargePages();
    const long bytes = ResidentBytes();
    if (bytes <= largeBytes)
        afterTidying = 0;
    if (bytes <= std::max(largeBytes, afterTidying + worthTidying))
        return;
    GiveBackUntil(largeBytes - worthTidying);
    afterTidying = ResidentBytes();
}

}  // namespace engine
