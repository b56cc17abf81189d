/*
 * Tells the wall time and draws random numbers, both from state that the whole process shares
 * without a lock.
 */
#include "engine/base/Time.h"

#include <chrono>
#include <cmath>
#include <random>

namespace engine {
namespace {

int64_t virtualWall = 0;
double virtualStart = 0;
std::mt19937_64 source{std::random_device{}()};

}  // namespace

int64_t Time::WallMilliseconds() {
    using namespace std::chrono;
    // Set to 5000 at real = 2, it tells 6500 at real = 3.5.
    if (virtualWall)
        return virtualWall + std::llround((real - virtualStart) * 1000);
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void Time::SetVirtualWall(int64_t milliseconds) {
    virtualWall = milliseconds;
    virtualStart = real;
}

void Random::Seed(uint64_t seed) {
    source.seed(seed);
}

uint64_t Random::Bits() {
    return source();
}

float Random::Range(float from, float to) {
    // The top 53 bits fit a double exactly, and the largest of them divides to 1, so `to` can be
    // reached.
    const double part = static_cast<double>(Bits() >> 11) / static_cast<double>((uint64_t{1} << 53) - 1);
    return static_cast<float>(from + (static_cast<double>(to) - from) * part);
}

int Random::Range(int from, int to) {
    return to > from ? from + static_cast<int>(Bits() % static_cast<uint64_t>(int64_t{to} - from)) : from;
}

}  // namespace engine
