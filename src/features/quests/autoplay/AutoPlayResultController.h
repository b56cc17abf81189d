#pragma once

#include "features/quests/autoplay/AutoPlayResult.h"

namespace N7::Entities {
struct QuestResult;
}

namespace N7::AutoPlay {

// Leads through what tickets have brought. Levels and coins reach the cache when the last page is left.
//
//     AutoPlayResultController popup;
//     popup.SetData(reply);
//     co_await popup.ShowPopup();
class AutoPlayResultController {
public:
    void SetData(const Entities::QuestResult& entity);
    engine::Routine ShowPopup();

private:
    void BuildResultParam(const Data::QuestTransactionBattleInfo& res);
    engine::Routine ReadDroppedCards();
    engine::Routine ShowCombining();

    ResultParam resultParam;
};

}  // namespace N7::AutoPlay
