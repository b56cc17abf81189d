#include "app/time/UnixTime.h"

#include <algorithm>

namespace N7::Utils {
namespace {

// The calendar's ends, years 1 and 9999: a moment beyond them is a mistake of the sender.
constexpr int64_t First = -62135596800, Last = 253402300799 - 86400;

}  // namespace

int64_t UnixTime::Now() {
    return FromDateTime(DateTime::UtcNow());
}

DateTime UnixTime::FromUnixTime(int64_t unixTime) {
    const int64_t seconds = std::clamp(unixTime, First + 86400, Last);
    return (UNIX_EPOCH + TimeSpan{seconds * TimeSpan::PerSecond}).ToLocal();
}

DateTime UnixTime::FromUnixTimeMilliseconds(int64_t unixTime) {
    return FromUnixTime(unixTime / 1000);
}

int64_t UnixTime::FromDateTime(const DateTime& dateTime) {
    return (dateTime.ToUtc() - UNIX_EPOCH).ticks / TimeSpan::PerSecond;
}

}  // namespace N7::Utils
