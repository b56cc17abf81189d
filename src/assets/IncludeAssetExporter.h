#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Text.h"

namespace N7::Utils {

// Installs the files that came with the program where downloads would put them, each with its hash beside it,
// so that no download fetches them. "file_list.txt" names them: a path, a tab and the hash on each line.
// The exporter must outlive its routines.
class IncludeAssetExporter {
public:
    struct Loader {
        std::string bytes;
        std::string error;  // empty when it was read
    };

    engine::Ref<engine::Text> log;  // may be empty

    // Files that are there already stay as they are. Calls back whatever became of them.
    engine::Routine Export(std::function<void()> onComplete = {});
    // A file that can't be read or written is logged.
    engine::Routine LoadAndSave(std::string path, std::string hash);
    void Log(const std::string& m);

    static std::string GetDistFilePath(const std::string& path);
    static Loader CreateLoader(const std::string& path);
    // The next check of the shared sets then lists their bundles anew, and finds the installed ones current.
    static void RemoveAssetBundleLists();

private:
    engine::Routine Install(std::string line);

    std::vector<std::string> fileList;
};

}  // namespace N7::Utils
