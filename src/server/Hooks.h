#pragma once

#include <vector>

#include "server/Calls.h"

namespace server {

// How a feature hears of others without their knowing it. It lists a function beside its calls:
//
//     const OnDeed counting{CountForMissions};
//
// They run inside the call that caused them, in no promised order.
template <class Name, class... Values>
class Hook {
public:
    using Listener = void (*)(Call&, Values...);

    explicit Hook(Listener listener) { All().push_back(listener); }

    static void Run(Call& call, Values... values) {
        for (const Listener listener : All())
            listener(call, values...);
    }

private:
    static std::vector<Listener>& All() {
        static std::vector<Listener> listeners;
        return listeners;
    }
};

// What a player can be seen to do.
enum class Deed {
    CheckIn,
    EditProfile,
    GainLevel,
    SpendStamina,
    EatSnack,
    CollectCard,  // one of a line that he did not have
    CollectAccessory,
    EnhanceCard,
    EvolveCard,
    BreakLimit,
    EnhanceAccessory,
    RaiseLesson,
    EditDeck,
    ClearStage,
    ClearEventStage,
    EarnStar,
    DefeatEnemy,
    UseTicket,
    BringSupporter,
    RaiseFamiliarity,
    Draw,
    Buy,
    Exchange,
    Sell,
    ReceivePresent,
    AskFriend,
    MakeFriend,
    FinishErrand,
    ReadStory,
    OpenBingoSquare,
    WearTitle,
    CompleteDailyMission,
};
ENUM_NAMES(Deed, CheckIn, EditProfile, GainLevel, SpendStamina, EatSnack, CollectCard, CollectAccessory,
           EnhanceCard, EvolveCard, BreakLimit, EnhanceAccessory, RaiseLesson, EditDeck, ClearStage,
           ClearEventStage, EarnStar, DefeatEnemy, UseTicket, BringSupporter, RaiseFamiliarity, Draw, Buy,
           Exchange, Sell, ReceivePresent, AskFriend, MakeFriend, FinishErrand, ReadStory, OpenBingoSquare,
           WearTitle, CompleteDailyMission)

struct Done {
    Deed deed;
    int64_t count;
    int64_t subject;  // the master id of the stage, card, item or product; 0 when there is none
};

using OnDeed = Hook<Deed, const Done&>;
inline void Did(Call& call, Deed deed, int64_t count = 1, int64_t subject = 0) {
    if (count > 0)
        OnDeed::Run(call, {deed, count, subject});
}

// The call's player is new, and has his first possessions.
using OnRegister = Hook<struct Registered>;

}  // namespace server
