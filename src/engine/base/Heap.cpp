#include "engine/base/Heap.h"

#include <malloc.h>
#include <unistd.h>

#include <atomic>
#include <fstream>
#include <vector>

namespace engine {
namespace {

constexpr long largeBytes = 325 << 20, worthTidying = 16 << 20;

std::atomic<long> afterTidying = 0;

long ResidentBytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGESIZE);
}

}  // namespace

void Heap::Prepare() {
    mallopt(M_MMAP_THRESHOLD, 12 << 20);  // above a background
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
    afterTidying = ResidentBytes();
}

void Heap::TidyIfLarge() {
    if (ResidentBytes() > std::max(largeBytes, afterTidying + worthTidying))
        Tidy();
}

}  // namespace engine
