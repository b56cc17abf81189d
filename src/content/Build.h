#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace content {

// One run of the content tool: steps add the files they want to see in the output, then all files whose
// inputs changed are made, side by side.
class Build {
public:
    // Files that any build on this machine has made before come out of the `cache`, when there is one.
    Build(std::filesystem::path source, std::filesystem::path output, std::filesystem::path cache = {});

    // `make` writes the file at the path it is given; it runs on any thread, and only when the fingerprint
    // differs from that of the last run. `name` is relative to the output folder.
    void Add(const std::string& name, uint64_t fingerprint,
             std::function<void(const std::filesystem::path&)> make);
    // A file that is made of other files of the output, which were added before: it comes after them, and
    // changes with them.
    void AddFrom(const std::vector<std::string>& sources, const std::string& name, uint64_t fingerprint,
                 std::function<void(const std::filesystem::path&)> make);
    // A text that a step has worked out, for later steps to read as if it stood among the sources.
    void AddSource(const std::string& name, std::string text) { workedOut[name] = std::move(text); }
    std::string ReadSource(const std::string& name) const;
    bool Has(const std::string& name) const { return places.contains(name); }
    // The files added so far whose names begin so, sorted.
    std::vector<std::string> Beginning(const std::string& beginning) const;

    // Makes what is due and removes files that nobody adds any more. False when a file could not be made.
    bool Run();

    const std::filesystem::path source;
    const std::filesystem::path output;
    const std::filesystem::path cache;

private:
    struct Job {
        std::string name;
        uint64_t fingerprint;
        std::function<void(const std::filesystem::path&)> make;
        std::vector<std::string> sources = {};
        int round = 0;  // those of one round are made side by side
    };
    class Progress;
    using Record = std::map<std::string, uint64_t>;

    Record ReadRecord() const;
    void WriteRecord(const Record& record) const;
    std::vector<std::string> MakeSideBySide(std::span<const Job* const> due, const Record& made,
                                            Progress& progress) const;
    bool Make(const Job& job) const;
    std::filesystem::path Cached(const Job& job) const;
    void ForgetOldCache() const;

    std::map<std::string, std::string> workedOut;
    std::vector<Job> jobs;
    std::map<std::string, size_t> places;  // of the jobs by name
};

// A number that changes with any of the texts and with their order.
uint64_t Fingerprint(std::initializer_list<std::string_view> texts);
// For files that depend on code as much as on their inputs. Changes with the sources whose paths below src/
// begin so: {"content/Score", "gk/"}.
uint64_t FingerprintOfCode(const Build& build, std::initializer_list<std::string_view> beginnings);

// Where this user's programs keep such things; empty without a home.
std::filesystem::path CacheFolder();

std::string ReadFile(const std::filesystem::path& path);
void WriteFile(const std::filesystem::path& path, std::string_view bytes);
// All files below a folder with this ending (".svg"), sorted, relative to the folder.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder, std::string_view ending);

}  // namespace content
