/*
 * Plays the part of the device on a plain desktop: it answers questions about the system, opens
 * pages, shows notifications and records the requests it receives. Current returns the installed
 * platform, and callers go through it so that a port can replace the behaviour. Scheduled
 * notifications live outside the object, in a map that is written to the preferences after each
 * change. A check in each frame removes those that are due and shows them. Programs are started
 * only when there is a real screen.
 */
#include "app/device/Platform.h"

#include <SDL.h>
#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>

#include <chrono>
#include <thread>

#include "app/text/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

extern char** environ;

namespace {

// Upper limit of the record; the oldest note makes way for the next.
constexpr size_t MostNotes = 500;

struct Notification {
    int64_t due = 0;  // in milliseconds since 1970: the program's own time stands still while it is minimised
    std::string title, message;
    RECORD(Notification, due, title, message)
};

engine::Global<std::map<int, Notification>> scheduled;  // by their slots
constexpr auto ScheduledKey = "notifications";

void KeepScheduled() {
    // Writes the whole map each time, so the stored text matches the one in memory.
    engine::Preferences::Set(ScheduledKey, engine::ToJson(*scheduled));
}

// Asks for the current platform on each call, so one installed later is used as well.
const engine::EachWorld eachFrame(engine::Stage::Results, [] { Platform::Current().NotifyDue(); });

// A static inside the function is made on first use, which also works for callers that run during
// static initialisation.
std::unique_ptr<Platform>& Installed() {
    static std::unique_ptr<Platform> platform = std::make_unique<Platform>();
    return platform;
}

// Scripts and tests run without a screen and must not open anything on the machine.
bool HasScreen() {
    // SDL returns null while no video driver is initialised, which counts as no screen.
    const char* driver = SDL_GetCurrentVideoDriver();
    return driver && std::string_view(driver) != "dummy" && std::string_view(driver) != "offscreen";
}

// Without a shell: nothing in the arguments is more than a text.
void Run(std::vector<std::string> command) {
    // The thread owns the command, so the pointers into its texts stay valid until the program is
    // started. It waits for the child, which would otherwise remain as a zombie, without holding
    // up the game.
    std::thread([command = std::move(command)]() mutable {
        std::vector<char*> arguments;
        for (auto& argument : command)
            arguments.push_back(argument.data());
        // posix_spawnp finds the end of the arguments by this null.
        arguments.push_back(nullptr);
        pid_t process = 0;
        if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) == 0)
            waitpid(process, nullptr, 0);
    }).detach();
}

utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

// Of "http://name@host:80/path".
std::string HostOf(std::string_view address) {
    if (const size_t scheme = address.find("://"); scheme != address.npos)
        address.remove_prefix(scheme + 3);
    // The path goes first, so an "@" or ":" in it can't be taken for part of the host. The example
    // is now "name@host:80".
    address = address.substr(0, address.find_first_of("/?#"));
    // Without an "@", rfind gives npos, and npos + 1 wraps to 0: nothing is removed.
    address.remove_prefix(address.rfind('@') + 1);
    // "host:80" ends at 4 and gives "host". An IPv6 address has colons of its own, so "[::1]:80"
    // ends behind the bracket, at 5. An unclosed bracket gives an empty host.
    const size_t end = address.starts_with('[') ? address.find(']') + 1 : address.find(':');
    return std::string(address.substr(0, end));
}

bool IsLoopback(const std::string& host) {
    in_addr number{};
    if (inet_pton(AF_INET, host.c_str(), &number) == 1)
        return ntohl(number.s_addr) >> IN_CLASSA_NSHIFT == IN_LOOPBACKNET;
    return host == "localhost" || host == "[::1]";
}

bool LeadsOutside(const ifaddrs& link) {
    const bool hasAddress =
        link.ifa_addr && (link.ifa_addr->sa_family == AF_INET || link.ifa_addr->sa_family == AF_INET6);
    // All three flags are masked out and compared at once: up and running must be set, loopback
    // must not.
    return hasAddress && (link.ifa_flags & (IFF_UP | IFF_RUNNING | IFF_LOOPBACK)) == (IFF_UP | IFF_RUNNING);
}

// A system that won't tell gets its try.
bool HasLinkToOutside() {
    ifaddrs* links = nullptr;
    if (getifaddrs(&links) != 0)
        return true;
    bool found = false;
    for (const ifaddrs* link = links; link && !found; link = link->ifa_next)
        found = LeadsOutside(*link);
    freeifaddrs(links);
    return found;
}

}  // namespace

Platform& Platform::Current() {
    return *Installed();
}

void Platform::Install(std::unique_ptr<Platform> platform) {
    // The previous platform is destroyed here with its record, so references from Current must not
    // be kept across this call. Scheduled notifications survive it.
    Installed() = platform ? std::move(platform) : std::make_unique<Platform>();
}

void Platform::Note(std::string what) {
    if (record.size() == MostNotes)
        record.erase(record.begin());
    record.push_back(std::move(what));
}

std::string Platform::Name() const {
    return System().sysname;
}

std::string Platform::OperatingSystem() const {
    return Format("{0} {1}", System().sysname, System().release);
}

std::string Platform::Model() const {
    return Format("{0} PC", System().machine);
}

int Platform::MemoryMegabytes() const {
    return SDL_GetSystemRAM();
}

bool Platform::CanReach(std::string_view address) const {
    return IsLoopback(HostOf(address)) || HasNetwork();
}

bool Platform::HasNetwork() const {
    using Clock = std::chrono::steady_clock;
    // The answer is kept for half a second, since listing the links in every frame would be
    // wasteful. The default time point is the clock's epoch, so the first call looks.
    static Clock::time_point nextLook;
    static bool hasLink = false;
    if (Clock::now() >= nextLook) {
        hasLink = HasLinkToOutside();
        nextLook = Clock::now() + std::chrono::milliseconds(500);
    }
    return hasLink;
}

void Platform::KeepAwake(bool awake) {
    Note(awake ? "stay awake" : "may sleep");
    if (HasScreen())
        awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Platform::CopyText(const std::string& text) {
    Note("copy " + text);
    if (HasScreen())
        SDL_SetClipboardText(text.c_str());
}

void Platform::OpenLink(const std::string& address) {
    if (address.starts_with("https://") || address.starts_with("http://") || address.starts_with("market://"))
        ShowPage(address);
    else
        engine::LogWarning("not a web address: " + address);
}

void Platform::ShowPage(const std::string& address) {
    Note("open " + address);
    // Store addresses are only recorded here.
    if (HasScreen() && !address.starts_with("market:"))
        Run({"xdg-open", address});
}

bool Platform::CallHostingPage(const std::string& function) {
    Note("call page " + function);
    return false;
}

void Platform::CreateNotificationChannel(const std::string& id, const std::string& name) {
    Note(Format("channel {0} {1}", id, name));
}

void Platform::OpenNotificationSettings() {
    Note("notification settings");
}

int Platform::ScheduleNotification(const std::vector<std::string>& keysAndValues, int seconds, int slot) {
    std::string title, message;
    // Stops before a last key that has no value. If a key comes twice, the later value wins.
    for (size_t i = 0; i + 1 < keysAndValues.size(); i += 2) {
        if (keysAndValues[i] == "TITLE")
            title = keysAndValues[i + 1];
        if (keysAndValues[i] == "MESSAGE")
            message = keysAndValues[i + 1];
    }
    // A negative delay counts as 0 and is due at the next check. The 64-bit factor matters:
    // 3,000,000 seconds are 3,000,000,000 milliseconds, too many for 32 bits.
    const int64_t due = engine::Time::WallMilliseconds() + std::max(seconds, 0) * int64_t{1000};
    (*scheduled)[slot] = {due, title, message};
    KeepScheduled();
    return slot;
}

void Platform::CancelNotification(int slot) {
    // Cancelling an empty slot changes nothing and saves the write.
    if (scheduled->erase(slot))
        KeepScheduled();
}

void Platform::TakeUpNotifications() {
    try {
        if (const std::string kept = engine::Preferences::Get(ScheduledKey); !kept.empty())
            engine::FromJson(kept, *scheduled);
    } catch (const engine::DataError& error) {
        // Unreadable data costs the player reminders, not the start of the game.
        engine::LogWarning(std::string("the notifications are damaged: ") + error.what());
    }
}

void Platform::NotifyDue() {
    const int64_t now = engine::Time::WallMilliseconds();
    // The map is ordered by slot, not by time, so a later entry may be due although this one
    // isn't.
    for (auto next = scheduled->begin(); next != scheduled->end();) {
        if (next->second.due > now) {
            ++next;
            continue;
        }
        // Taken out and saved before it is shown, so a run that ends in between doesn't show it
        // again next time. erase returns the next entry, as the old iterator is no longer valid.
        const Notification due = std::move(next->second);
        next = scheduled->erase(next);
        KeepScheduled();
        ShowNotification(due.title, due.message);
    }
}

void Platform::ShowNotification(const std::string& title, const std::string& message) {
    Note(Format("notify {0}: {1}", title, message));
    // The "--" ends the options, so a title that begins with a dash is still shown as text.
    if (HasScreen())
        Run({"notify-send", "--", title, message});
}

void Platform::SubscribePushTopic(const std::string& topic) {
    Note("topic " + topic);
}

void Platform::UnsubscribePushTopic(const std::string& topic) {
    Note("no topic " + topic);
}

void Platform::ReportAchievement(const std::string& id, int percent) {
    Note("achievement " + id + " " + std::to_string(percent));
}

void Platform::StartTracking(const std::string&, int64_t, bool) {
    Note("start tracking");
}

void Platform::Track(const std::string& event, const Values& parameters) {
    // A tutorial event may read "track tutorial progress_value=50".
    std::string note = "track " + event;
    for (const auto& [name, value] : parameters)
        note += Format(" {0}={1}", name, value);
    Note(std::move(note));
}
