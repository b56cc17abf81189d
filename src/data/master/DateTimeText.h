#pragma once

#include "app/time/DateTime.h"
#include "engine/base/Members.h"

// Tables hold moments as text in universal time: "2025-01-31 09:00:00", the clock being optional.
template <>
struct engine::TextForm<DateTime> {
    static std::string Write(const DateTime& value);
    static bool Read(DateTime& value, std::string_view text);
};
