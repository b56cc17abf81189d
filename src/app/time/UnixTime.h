#pragma once

#include "app/time/DateTime.h"

namespace N7::Utils {

// The server's way to name a moment: whole seconds since 1970, UTC.
struct UnixTime {
    static constexpr DateTime UNIX_EPOCH{719162 * (86400 * TimeSpan::PerSecond), DateTimeKind::Utc};

    static int64_t Now();
    static DateTime FromUnixTime(int64_t unixTime);  // in local time
    static DateTime FromUnixTimeMilliseconds(int64_t unixTime);
    static int64_t FromDateTime(const DateTime& dateTime);
};

}  // namespace N7::Utils
