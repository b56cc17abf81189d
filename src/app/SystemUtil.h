#pragma once

#include <string>
#include <string_view>

namespace N7::Utils {

struct SystemUtil {
    // Tells this installation apart from others; made on first use.
    static std::string GetUniqueID();
};

struct IOUtil {
    static void NativeLog(std::string_view log);
    static void SyncFileSystem() {}  // files are on the disk when their writer returns
};

}  // namespace N7::Utils
