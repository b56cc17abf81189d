/*
 * Plans files as named jobs and makes those whose fingerprint has changed. Add and AddFrom collect
 * the jobs; Run compares them with the record of the last run, removes files that no job makes any
 * more, and makes the due ones round by round, with several threads in each round. Make takes a
 * file out of the cache if it can and calls the job's function if not. A source must be added
 * before the jobs that use it, because AddFrom reads its fingerprint and round at once.
 */
#include "content/Build.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view RecordName = ".made";

// Build folders and played devices hold the same files as the cache: whatever one of them does to a file
// must not come back with the next build.
fs::path SumOf(fs::path cached) {
    return cached += ".sum";
}
// Checked once it is out of there: another build may exchange or forget what the cache holds at any moment.
bool TakeOut(const fs::path& cached, const fs::path& part) {
    std::error_code missing;
    // After the link the bytes stay ours even if the cache drops its own name for them.
    fs::create_hard_link(cached, part, missing);
    if (missing)
        return false;
    uint64_t sum = 0;
    // A missing or unreadable sum counts as a mismatch, and the file is then made afresh.
    if (std::ifstream(SumOf(cached)) >> sum && sum == Fingerprint({ReadFile(part)}))
        return true;
    fs::remove(part);
    return false;
}
void Keep(const fs::path& made, const fs::path& cached) {
    using fs::perms;
    std::error_code ignored;
    // Both names share one file, so this makes the cached and the built one read-only together.
    fs::permissions(made, perms::owner_read | perms::group_read | perms::others_read, ignored);
    // A link cannot be made over an existing name, so an older entry goes first. If the cache
    // cannot be written, the build goes on without it.
    fs::remove(cached, ignored);
    fs::create_hard_link(made, cached, ignored);
    if (!ignored)
        std::ofstream(SumOf(cached)) << Fingerprint({ReadFile(made)});
}

}  // namespace

// Tells twice a second how far a run is, in the words of the program that builds the code.
class Build::Progress {
public:
    explicit Progress(size_t all) : all(all) {}

    void Made(const std::string& name) {
        // Workers of one round call this at the same time.
        const std::scoped_lock lock(mutex);
        ++made;
        if (const auto now = Clock::now(); now >= due) {
            std::cout << '[' << made << '/' << all << "] Making " << name << std::endl;
            due = now + Pause;
        }
    }

private:
    using Clock = std::chrono::steady_clock;
    static constexpr auto Pause = std::chrono::milliseconds(500);

    std::mutex mutex;
    const size_t all;
    size_t made = 0;
    // The first line is due after a pause, so a run of less than half a second prints none.
    Clock::time_point due = Clock::now() + Pause;
};

Build::Build(fs::path source, fs::path output, fs::path cache)
    : source(std::move(source)), output(std::move(output)), cache(std::move(cache)) {}

void Build::Add(const std::string& name, uint64_t fingerprint, std::function<void(const fs::path&)> make) {
    // If a name is added twice the first place stays, and Run throws for the second job.
    places.try_emplace(name, jobs.size());
    jobs.push_back({name, fingerprint, std::move(make)});
}

void Build::AddFrom(const std::vector<std::string>& sources, const std::string& name, uint64_t fingerprint,
                    std::function<void(const fs::path&)> make) {
    int round = 0;
    for (const std::string& source : sources) {
        const auto place = places.find(source);
        if (place == places.end())
            throw std::runtime_error(name + " needs " + source + ", which nobody makes");
        const Job& job = jobs[place->second];
        // Mixing in the sources' fingerprints carries a change on to whatever is made from them,
        // however many steps away.
        fingerprint = Fingerprint({std::to_string(fingerprint), source, std::to_string(job.fingerprint)});
        // One more than the highest round among the sources: a sound of round 0 gives a bank of
        // round 1 and a list of round 2.
        round = std::max(round, job.round + 1);
    }
    Add(name, fingerprint, std::move(make));
    jobs.back().sources = sources;
    jobs.back().round = round;
}

std::string Build::ReadSource(const std::string& name) const {
    // A text held in workedOut goes before the file of the same name.
    const auto found = workedOut.find(name);
    return found == workedOut.end() ? ReadFile(source / name) : found->second;
}

std::vector<std::string> Build::Beginning(const std::string& beginning) const {
    std::vector<std::string> names;
    // The names are sorted, so those with the same beginning stand side by side.
    for (auto place = places.lower_bound(beginning);
         place != places.end() && place->first.starts_with(beginning); ++place)
        names.push_back(place->first);
    return names;
}

bool Build::Run() {
    Record record = ReadRecord();
    Record made;
    std::vector<const Job*> due;
    for (const Job& job : jobs) {
        // Every job is entered as made at first; those that fail are taken out again after their
        // round.
        if (!made.try_emplace(job.name, job.fingerprint).second)
            throw std::runtime_error("two steps make " + job.name);
        const auto last = record.find(job.name);
        // The file itself is looked for too, so one that was deleted is made again although its
        // fingerprint is the same.
        if (last == record.end() || last->second != job.fingerprint || !fs::exists(output / job.name))
            due.push_back(&job);
    }
    for (const auto& [name, fingerprint] : record)
        if (!made.contains(name))
            fs::remove(output / name);

    if (!cache.empty() && !due.empty()) {
        std::error_code ignored;
        fs::create_directories(cache, ignored);
        ForgetOldCache();
    }

    Progress progress(due.size());
    std::ranges::stable_sort(due, {}, &Job::round);
    for (auto first = due.begin(); first != due.end();) {
        const auto end =
            std::find_if(first, due.end(), [&](auto* job) { return job->round > (*first)->round; });
        // Names are erased between rounds, when no worker reads the record. Jobs of later rounds
        // then miss their source and fail without being run.
        for (const std::string& name : MakeSideBySide({first, end}, made, progress))
            made.erase(name);
        first = end;
    }
    // What failed is not in the record and is therefore due again in the next run.
    WriteRecord(made);
    if (!due.empty())
        std::cout << "content: " << due.size() << " of " << jobs.size() << " files made\n";
    return made.size() == jobs.size();
}

// Gives the names of those that could not be made.
std::vector<std::string> Build::MakeSideBySide(std::span<const Job* const> due, const Record& made,
                                               Progress& progress) const {
    std::atomic<size_t> next = 0;
    // Not a vector of bool, which packs its values into shared bytes: workers write neighbouring
    // entries at the same time.
    std::vector<char> done(due.size());
    std::vector<std::jthread> workers;
    for (size_t i = 0; i < std::min<size_t>(std::thread::hardware_concurrency(), due.size()); ++i)
        workers.emplace_back([&] {
            // The atomic counter gives each index to one worker only.
            for (size_t job = next++; job < due.size(); job = next++) {
                done[job] = std::ranges::all_of(due[job]->sources,
                                                [&](const auto& source) { return made.contains(source); }) &&
                            Make(*due[job]);
                progress.Made(due[job]->name);
            }
        });
    // Destroying the threads joins them, so every result is there before it is read.
    workers.clear();

    std::vector<std::string> failed;
    for (size_t job = 0; job < due.size(); ++job)
        if (!done[job])
            failed.push_back(due[job]->name);
    return failed;
}

bool Build::Make(const Job& job) const {
    const fs::path file = output / job.name;
    fs::path part = file;
    part += ".part";
    try {
        fs::create_directories(file.parent_path());
        // A part left by an interrupted run would make the link fail, and may itself be a link to
        // the cached file.
        fs::remove(part);
        const fs::path cached = Cached(job);
        if (cached.empty() || !TakeOut(cached, part)) {
            job.make(part);
            if (!cached.empty())
                Keep(part, cached);
        }
        // The finished file takes its name in one step, so a half-written one does not stand
        // there.
        fs::rename(part, file);
        return true;
    } catch (const std::exception& error) {
        // Joined into one text first, so that messages of several workers do not mix.
        std::cerr << job.name + ": " + error.what() + "\n";
        std::error_code ignored;
        fs::remove(part, ignored);
        return false;
    }
}

fs::path Build::Cached(const Job& job) const {
    if (cache.empty())
        return {};
    std::ostringstream name;
    // The name is hashed as well, to keep apart jobs that have the same fingerprint.
    name << std::hex << Fingerprint({job.name, std::to_string(job.fingerprint)});
    return cache / name.str();
}

// Made long ago and in no build folder any more.
void Build::ForgetOldCache() const {
    const auto old = fs::file_time_type::clock::now() - std::chrono::days(7);
    std::error_code ignored;
    // Sums are passed over because nothing else links to them; each goes together with its file.
    for (const auto& entry : fs::directory_iterator(cache, ignored))
        if (entry.path().extension() != ".sum" && entry.hard_link_count(ignored) == 1 &&
            entry.last_write_time(ignored) < old) {
            fs::remove(entry.path(), ignored);
            fs::remove(SumOf(entry.path()), ignored);
        }
}

Build::Record Build::ReadRecord() const {
    Record record;
    std::ifstream file(output / RecordName);
    uint64_t fingerprint;
    std::string name;
    // get() takes the space after the number, and the rest of the line is the name, which may hold
    // spaces. Without a record the result is empty and every job is due.
    while (file >> std::hex >> fingerprint && file.get() && std::getline(file, name))
        record[name] = fingerprint;
    return record;
}

void Build::WriteRecord(const Record& record) const {
    std::ostringstream text;
    for (const auto& [name, fingerprint] : record)
        text << std::hex << fingerprint << ' ' << name << '\n';
    WriteFile(output / RecordName, text.str());
}

uint64_t Fingerprint(std::initializer_list<std::string_view> texts) {
    uint64_t hash = 0xcbf29ce484222325;
    const auto add = [&](unsigned char byte) { hash = (hash ^ byte) * 0x100000001b3; };
    for (std::string_view text : texts) {
        for (char c : text)
            add(static_cast<unsigned char>(c));
        // The length closes each text, so {"ab", "c"} and {"a", "bc"} differ. A length of 300 adds
        // the bytes 44 and 1; an empty text adds nothing.
        for (size_t length = text.size(); length; length >>= 8)
            add(static_cast<unsigned char>(length));
    }
    return hash;
}

uint64_t FingerprintOfCode(const Build& build, std::initializer_list<std::string_view> beginnings) {
    const fs::path folder = build.source / "../src";
    std::string code;
    // Headers first, then sources, each sorted by FilesBelow, so the same code gives the same
    // fingerprint on each run.
    for (const std::string_view ending : {".h", ".cpp"})
        for (const fs::path& file : FilesBelow(folder, ending))
            if (std::ranges::any_of(beginnings, [&](auto start) { return file.string().starts_with(start); }))
                code += ReadFile(folder / file);
    return Fingerprint({code});
}

fs::path CacheFolder() {
    if (const char* folder = std::getenv("XDG_CACHE_HOME"); folder && *folder)
        return fs::path(folder) / "verdane-content";
    const char* home = std::getenv("HOME");
    // With neither variable set the path is empty, which Build takes as having no cache.
    return home && *home ? fs::path(home) / ".cache/verdane-content" : fs::path();
}

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file)
        throw std::runtime_error("cannot read " + path.string());
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

void WriteFile(const fs::path& path, std::string_view bytes) {
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Flushing brings out errors, such as a full disk, that buffered writing has not met yet.
    if (!file.flush())
        throw std::runtime_error("cannot write " + path.string());
}

std::vector<fs::path> FilesBelow(const fs::path& folder, std::string_view ending) {
    // The set sorts the paths, as the order in which a folder is walked is not fixed. A missing
    // folder gives an empty list.
    std::set<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && entry.path().extension() == ending)
                files.insert(entry.path().lexically_relative(folder));
    return {files.begin(), files.end()};
}

}  // namespace content
