#pragma once

#include <optional>
#include <string>

#include "engine/base/Xml.h"

namespace N7::Utils {

// A record as bytes and back; nothing stands for no record.
struct ByteArrayUtil {
    template <class T>
    static std::string ToByteArray(const std::optional<T>& record) {
        return record ? engine::ToXml(*record) : std::string();
    }
    // Throws engine::DataError for the bytes of another record.
    template <class T>
    static std::optional<T> FromByteArray(std::string_view data) {
        std::optional<T> record;
        if (!data.empty())
            engine::FromXml(data, record.emplace());
        return record;
    }
};

}  // namespace N7::Utils
