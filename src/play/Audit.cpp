/*
 * Follows the server's calls and compares what the player owns before and after them. Construction
 * first reconciles old books with the server in TakeUp, then lets Hear listen; Hear runs on the
 * server's threads and fills the fields that the checks read, so both sides take the lock. Write
 * appends as the moments come, which lets the next run learn where a killed one stopped.
 */
#include "play/Audit.h"

#include <csignal>
#include <fstream>

#include "data/player/UserGameData.h"
#include "engine/base/Files.h"
#include "engine/base/Time.h"
#include "play/Steps.h"

namespace play {
namespace {

using server::Moment;

server::Server& ServerOf(Client& client) {
    if (!client.LocalServer())
        throw StepError("there is no local server");
    return *client.LocalServer();
}

}  // namespace

Audit::Audit(Client& client) : server(ServerOf(client)), books(engine::Files::Persistent() / "books.jsonl") {
    TakeUp();
    // TakeUp fills the fields without the lock, so nothing may be heard before it is done.
    server.Watch([this](const Moment& moment) { Hear(moment); });
}

Audit::~Audit() {
    server.Watch({});
}

// A call that was answered and not known to be stored counts whole or not at all.
void Audit::TakeUp() {
    Line last;
    Holdings stored;
    std::ifstream file(books);
    std::streamoff whole = 0;
    // A line without its newline, cut off by a kill, ends in eof and is dropped; whole stays at
    // the end of the last full line.
    for (std::string text; std::getline(file, text) && !file.eof(); whole = file.tellg()) {
        last = engine::FromJson<Line>(text);
        if (last.moment == "stored" && last.holdings)
            stored = *last.holdings;
    }
    if (whole == 0)
        return;
    // Cuts the torn rest away, so that the next entry starts on a line of its own.
    std::filesystem::resize_file(books, whole);
    engine::Time::SetVirtualWall((last.time + 60) * 1000);
    account = last.player;
    server.Change([&](server::Game& game) {
        if (const server::Player* player = game.Find(account))
            holdings = HoldingsOf(*player);
    });
    if (holdings == stored)
        return;
    if (holdings != last.holdings)
        throw StepError("the books and the server differ:" + Differences(stored, holdings));
    // The change was stored but the kill came before its line, so the line is made up for here.
    last.moment = "stored";
    Write(last);
}

void Audit::Hear(const Moment& moment) {
    std::lock_guard guard(lock);
    const std::string kind(moment.kind);
    if (moment.stage == Moment::Arrived) {
        arrivals += kind == countedKind;
        return;
    }
    if (moment.stage == Moment::Refused)
        return refused.push_back(kind + ": " + std::string(moment.why));
    if (moment.player && account.empty())
        account = moment.player->code;
    const bool isStored = moment.stage == Moment::Stored;
    const Holdings now = moment.player ? HoldingsOf(*moment.player) : holdings;
    // After a commit the kill comes first: the books must not know more than a client could.
    const bool isLast = momentsToLive > 0 && --momentsToLive == 0;
    if (!isLast || !isStored)
        Write({isStored ? "stored" : "answered", kind, moment.now, account,
               now == holdings ? std::nullopt : std::optional(now)});
    if (isLast)
        std::raise(SIGKILL);
    if (!isStored)
        return;
    if (arrivals > 0 && !holdings.empty() && now != holdings)
        changes[kind].push_back(Differences(holdings, now));
    // Moves on at stored alone, so the answered and the stored line of a call are both measured
    // against the holdings before it.
    holdings = now;
}

void Audit::Write(const Line& line) const {
    // The temporary stream closes within the statement, so the line is with the system before a
    // SIGKILL can follow.
    std::ofstream(books, std::ios::app) << engine::ToJson(line) + "\n";
}

void Audit::CheckNothingRefused() {
    std::lock_guard guard(lock);
    if (const auto calls = std::exchange(refused, {}); !calls.empty())
        throw StepError("the server refused " + calls.front());
}

void Audit::CheckCache() {
    std::string known;
    {
        std::lock_guard guard(lock);
        known = account;
    }
    if (const std::string& own = N7::LocalData::UserGameData::Instance().UserCode; own != known)
        throw StepError("the device has the account " + own + " in place of " + known);
    server::Player player;
    server.Change([&](server::Game& game) { player = game.players.at(known); });
    if (const auto lines = CacheDifferences(player, engine::Time::WallSeconds()); !lines.empty())
        throw StepError("the cache and the server differ:" + lines);
}

void Audit::CountFrom(const std::string& kind) {
    std::lock_guard guard(lock);
    countedKind = kind;
    arrivals = 0;
    changes.clear();
}

int Audit::Arrivals() {
    std::lock_guard guard(lock);
    return arrivals;
}

void Audit::CheckNothingCountedTwice() {
    std::lock_guard guard(lock);
    for (const auto& [kind, each] : changes)
        if (each.size() > 1)
            throw StepError(kind + " counted twice:" + each[0] + "\n  and" + each[1]);
}

void Audit::KillAtMoment(int count) {
    std::lock_guard guard(lock);
    // Answered and stored moments count, arrivals and refusals don't: with 3, two pass and the
    // third kills. 0 means no kill.
    momentsToLive = count;
}

}  // namespace play
