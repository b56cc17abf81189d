#include "engine/base/Heap.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <fstream>
#include <memory>
#include <mutex>
#include <vector>

namespace engine {
namespace {

constexpr long largeBytes = 325 << 20, worthTidying = 16 << 20;

long ResidentBytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGESIZE);
}

// Takes free blocks, empties them and frees them again: nobody who needs memory meanwhile waits for it, as he
// would while the heap trims itself.
void GiveBackUntil(long wantedBytes) {
    constexpr size_t blockBytes = 1 << 20;
    const auto page = static_cast<uintptr_t>(sysconf(_SC_PAGESIZE));
    std::vector<std::unique_ptr<char[]>> blocks;
    for (size_t left = mallinfo2().fordblks / blockBytes; left > 0 && ResidentBytes() > wantedBytes; --left) {
        blocks.push_back(std::make_unique_for_overwrite<char[]>(blockBytes));
        const auto begin = reinterpret_cast<uintptr_t>(blocks.back().get());
        const uintptr_t from = (begin + page - 1) / page * page, end = (begin + blockBytes) / page * page;
        madvise(reinterpret_cast<void*>(from), end - from, MADV_DONTNEED);
    }
}

}  // namespace

void Heap::Prepare() {
    mallopt(M_MMAP_THRESHOLD, 20 << 20);  // above a background and a page of letters
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    mallopt(M_ARENA_MAX, 1);  // each of twenty threads would keep the most that it ever needed
}

void Heap::Reserve() {
    constexpr size_t blockBytes = 8 << 20, blocks = 17;
    const std::vector all(blocks, std::vector<char>(blockBytes));
    asm volatile("" : : "r"(all.data()) : "memory");  // or the compiler would spare itself the work
}

void Heap::Tidy() {
    malloc_trim(0);
}

void Heap::TidyIfLarge() {
    static std::mutex lock;
    static long afterTidying = 0;  // what remains may be in use
    const std::unique_lock guard(lock, std::try_to_lock);
    if (!guard)
        return;
    const long bytes = ResidentBytes();
    if (bytes <= largeBytes)
        afterTidying = 0;
    if (bytes <= std::max(largeBytes, afterTidying + worthTidying))
        return;
    GiveBackUntil(largeBytes - worthTidying);
    afterTidying = ResidentBytes();
}

}  // namespace engine
