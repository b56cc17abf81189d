#pragma once

#include <string>

#include "data/api/Busy.h"
#include "data/api/Quests.h"
#include "data/player/ContinueData.h"
#include "screens/BackKeyLock.h"
#include "screens/SceneRootController.h"

namespace Battle {

struct BattleVictory;

// The screen before a battle: opens it on the server and loads the battle scene. Its statics hold what the
// server has sent for the battle, and what the battle keeps. Of the chosen stage the SortieRecord tells.
class BattlePrepareController : public N7::Scene::SceneRootController {
public:
    using SetUp = N7::Entities::ITransactionUpdate;
    static constexpr const char* Name = "BattlePrepareObjectInstance";

    static int64_t QuestID();  // the chosen stage's
    static engine::Shared<SetUp>& quest();
    static std::string& questStr();  // the set-up as the server wrote it
    // There is one from a battle's set-up until its end is reported.
    static engine::Shared<N7::Data::ContinueData>& continueData();
    static N7::Data::BattleLog& battleLog();
    static bool isRematch();                          // the next battle is fought without a friend
    static engine::Shared<BattleVictory>& victory();  // for the screen after a won battle

    engine::Ref<engine::Node> waiting;  // until the battle can begin, or the server has refused
    engine::Ref<engine::Node> wayBack;  // shows when it has
    MEMBERS(BattlePrepareController, SceneRootController, required(waiting, wayBack))
    ACTIONS(Leave)

    void Leave();

    void OnStart() override;
    void ApiErrorCallback(const ErrorInfo& error) override;

private:
    void ResumeOrBegin();
    void BeginBattleConnection();
    template <class Calls>
    void Connect(const N7::Data::QuestTransactionData& transaction);
    void OnPrepareSuccess(engine::Shared<SetUp> setUp);
    void LoadBattle();

    int64_t transactionId = 0;
    std::optional<Busy> busy;  // from the first call to the battle, or to an error
    std::optional<N7::Utils::BackKeyLock> backKeyLock;
};

}  // namespace Battle
