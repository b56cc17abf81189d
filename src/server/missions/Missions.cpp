#include "data/api/Missions.h"

#include "app/text/Format.h"
#include "server/Calendar.h"
#include "server/Calls.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/home/Badge.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"

// Missions count what a player does, from his first day on; the daily ones begin anew with each game day.

using namespace N7::Mission;

namespace server {
namespace {

struct Task {
    int64_t id = 0;
    bool beginner = false;  // shows from the first day on
    std::string title;
    Deed deed = Deed::CheckIn;
    int64_t subject = 0;  // only this stage, card or item counts
    int32_t count = 1;
    std::string screen;
    std::vector<Item> rewards;
    RECORD(Task, id, beginner, title, deed, subject, count, screen, rewards)

    void Check() const;
};

struct Milestone {
    int32_t id = 0;  // so many reports
    std::vector<Item> rewards;
    int64_t cook = 0, guest = 0;
    RECORD(Milestone, id, rewards, cook, guest)

    void Check() const;
};

struct Tally {
    std::map<int64_t, int64_t> counts;   // by task
    std::map<int64_t, int32_t> reports;  // by task: which one it was, counted from 1
    RECORD(Tally, counts, reports)
};

struct Kept {
    static constexpr auto key = "missions";
    Tally normal, daily;
    int32_t day = 0;  // of the daily ones
    RECORD(Kept, normal, daily, day)
};

// The others show when the beginner's missions up to this one are reported. Later ones hold nobody back.
constexpr int64_t LastOfFirstPage = 16;

const Table<Task> tasks{"missions/missions"}, dailyTasks{"missions/daily_missions"};
const Table<Milestone> milestones{"missions/milestones"}, dailyMilestones{"missions/daily_milestones"};

// They count from 1, the daily ones from 101. The reward of one that is gone may have waited for a report.
void Task::Check() const {
    if (id % 100 != 1 && !tasks.Find(id - 1) && !dailyTasks.Find(id - 1))
        throw engine::DataError("number " + std::to_string(id - 1) +
                                " is gone: a mission that has had its day asks for something else");
}

void Milestone::Check() const {
    const auto& all = dailyMilestones.Find(id) == this ? dailyTasks : tasks;
    if (id > std::ssize(all.All()))
        throw engine::DataError("there are only " + std::to_string(all.size()) + " missions to report");
}

// One kind of missions, and how far the call's player has come with them.
class Board {
public:
    static Board Normal(Call& call) {
        return {tasks, milestones, call.player->Part<Kept>().normal, &call.player->Part<Progress>()};
    }
    static Board Daily(Call& call) {
        Kept& kept = call.player->Part<Kept>();
        Board board{dailyTasks, dailyMilestones, kept.daily};
        if (const int32_t today = GameDay(call.now); std::exchange(kept.day, today) != today) {
            board.SendWhatWasEarned(call);
            kept.daily = {};
        }
        return board;
    }

    void Count(const Done& done) {
        for (const Task& task : all)
            if (quests && task.deed == Deed::EarnStar)
                own.counts[task.id] = CountOf(task);  // it stays when the mission asks for something else
            else if (task.deed == done.deed && (!task.subject || task.subject == done.subject))
                own.counts[task.id] = std::min<int64_t>(CountOf(task) + done.count, task.count);
    }

    bool IsBeginnerComplete() const {
        return std::ranges::none_of(all, [&](const Task& task) {
            return task.beginner && task.id <= LastOfFirstPage && !IsReported(task);
        });
    }
    bool HasReport() const {
        return std::ranges::any_of(all, [&](const Task& task) { return CanReport(task); });
    }

    Missions List() const {
        Missions list;
        for (const Task& task : all)
            if (IsOpen(task))
                list[std::to_string(task.id)] = {.id = task.id,
                                                 .title = task.title,
                                                 .rank = static_cast<int32_t>(list.size()) + 1,
                                                 .transition_screen_kind = task.screen,
                                                 .progress = CountOf(task),
                                                 .max_progress = task.count,
                                                 .reported = IsReported(task),
                                                 .rewards = Shown(task.rewards)};
        return list;
    }

    ArchivementData Reached() const {
        ArchivementData reached{.achievement_count = static_cast<int32_t>(own.reports.size())};
        for (const Milestone& step : steps)
            reached.target_achievement_counts.push_back(reached.max_progress = step.id);
        return reached;
    }

    // Gives once; asked again, it tells the same.
    UpdateEntityData Report(Call& call) {
        const Task* task = all.Find(call.Id(0));
        if (!task || !(IsReported(*task) || CanReport(*task)))
            throw Refusal(400, "A0120", "このミッションはまだ達成されていません。");
        const auto [report, isNew] = own.reports.try_emplace(task->id, own.reports.size() + 1);
        const Milestone* step = steps.Find(report->second);
        UpdateEntityData reply{.mission_id = task->id,
                               .reward_message = "報酬を受け取りました！",
                               .mission_rewards = Shown(task->rewards)};
        if (step) {
            reply.achievement_count_rewards = Shown(step->rewards);
            reply.achievement_count_animation = {step->guest, step->cook,
                                                 Format("powerup_normal_{0:00}", step->guest)};
        }
        if (!isNew)
            return reply;
        if (Give(call, RewardsOf(*task)).lackedRoom)
            reply.reward_message += "\n持ちきれない分は、プレゼントボックスに届けました。";
        if (&all == &dailyTasks)
            Did(call, Deed::CompleteDailyMission);
        return reply;
    }

private:
    Board(const Table<Task>& all, const Table<Milestone>& steps, Tally& own, const Progress* quests = nullptr)
        : all(all), steps(steps), own(own), quests(quests) {}

    // The day may end before the player has reported: what he has achieved waits for him.
    void SendWhatWasEarned(Call& call) {
        for (const Task& task : all) {
            if (!CanReport(task))
                continue;
            own.reports.emplace(task.id, own.reports.size() + 1);
            for (const Item& item : RewardsOf(task))
                SendPresent(call, item, "デイリーミッションの報酬です。", 7 * Day);
        }
    }

    // With those of the milestone that its report has reached.
    std::vector<Item> RewardsOf(const Task& task) const {
        std::vector<Item> rewards = task.rewards;
        if (const Milestone* step = steps.Find(own.reports.at(task.id)))
            rewards.insert(rewards.end(), step->rewards.begin(), step->rewards.end());
        return Known(std::move(rewards));
    }
    // One that the tables lack holds back none of the others.
    static std::vector<Item> Known(std::vector<Item> items) {
        std::erase_if(items, [](const Item& item) { return !item.Name(); });
        return items;
    }
    static std::vector<MissionReward> Shown(const std::vector<Item>& items) {
        std::vector<MissionReward> shown;
        for (const Item& item : Known(items))
            shown.push_back({item.category, item.id, static_cast<int32_t>(item.quantity)});
        return shown;
    }
    int32_t CountOf(const Task& task) const {
        const auto counted = own.counts.find(task.id);
        int64_t count = counted == own.counts.end() ? 0 : counted->second;
        if (quests && task.deed == Deed::EarnStar)  // each comes only once, perhaps before the mission
            count =
                std::max<int64_t>(count, task.subject ? quests->StarsOf(task.subject) : quests->AllStars());
        return static_cast<int32_t>(std::min<int64_t>(count, task.count));
    }
    bool IsReported(const Task& task) const { return own.reports.contains(task.id); }
    bool IsOpen(const Task& task) const {
        return task.beginner != IsBeginnerComplete() || (task.beginner && task.id > LastOfFirstPage);
    }
    bool CanReport(const Task& task) const {
        return !IsReported(task) && CountOf(task) == task.count && IsOpen(task);
    }

    const Table<Task>& all;
    const Table<Milestone>& steps;
    Tally& own;
    const Progress* quests;  // of the missions that count from the first day on
};

Reply GetMissions(Call& call) {
    const Board board = Board::Normal(call);
    return MissionListEntity{.beginner_complete = board.IsBeginnerComplete(),
                             .achievement_count_reward = board.Reached(),
                             .missions = board.List()};
}

Reply GetDailyMissions(Call& call) {
    const Board board = Board::Daily(call);
    return DailyMissionListEntity{.achievement_count_reward = board.Reached(), .missions = board.List()};
}

Reply ReportMission(Call& call) {
    return Board::Normal(call).Report(call);
}

Reply ReportDailyMission(Call& call) {
    return Board::Daily(call).Report(call);
}

void CountDeed(Call& call, const Done& done) {
    Board::Normal(call).Count(done);
    Board::Daily(call).Count(done);
}

void SetBadges(Call& call, Badge& badge) {
    badge.has_complete_mission = Board::Normal(call).HasReport();
    badge.has_complete_daily_mission = Board::Daily(call).HasReport();
}

const Calls missions{{"GET /my/missions", GetMissions},
                     {"GET /my/daily_missions", GetDailyMissions},
                     {"PUT /my/missions/{id}", ReportMission},
                     {"PUT /my/daily_missions/{id}", ReportDailyMission}};
const OnDeed counting{CountDeed};
const OnBadge badges{SetBadges};

}  // namespace
}  // namespace server
