#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/player/UserManager.h"
#include "features/quests/StorySceneController.h"
#include "features/quests/sortie/DeckSelectPreparePage.h"
#include "ui/bars/HeaderManager.h"

// What the button of the DeckSelectPreparePage does.

using namespace N7;

namespace {

void Stay() {
    QuestSession::Get().AttackingFlag = false;
}

}  // namespace

void DeckSelectPreparePage::OnReadyToOverride() {
    if (!QuestSession::Get().AttackingFlag)
        Start(CheckLastBattle());
}

engine::Routine DeckSelectPreparePage::CheckLastBattle() {
    const auto last = co_await Ask<Entities::CheckBattleTokensEntity>();
    if (last.is_token)
        StorySceneController::OnReadyToOverwrite(engine::WhenAlive(this, [this] { OnReadyToAttack(); }),
                                                 Stay);
    else
        OnReadyToAttack();
}

bool DeckSelectPreparePage::IsReady() const {
    const auto& player = UserManager::IData();
    return useStamina <=
           (Sortie::IsDailyDungeon() ? *player.WeekdayStamina.CurrentWeekdayStamina : *player.CurrentStamina);
}

void DeckSelectPreparePage::OnReadyToAttack() {
    if (QuestSession::Get().AttackingFlag)
        return;
    if (!IsReady()) {
        HeaderManager::Instance()->GetHeaderUI().OpenStaminaItem({}, false);
    } else {
        Sound::Conductor::PlayVOICE(Format("{0}{1:00}", Sound::SEList::departure, leaderCharId));
        StorySceneController::OnReadyToAttack(!scenarioToggle->IsOn(), Stay);
    }
}
