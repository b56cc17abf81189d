#pragma once

#include <set>

#include "data/api/Bingo.h"
#include "features/album/bingo/BingoViews.h"
#include "screens/BackKeyLock.h"
#include "ui/lists/PageScroll.h"

namespace N7::Cartoon {

// The sheets, one on each page. Looking at one spends the player's items on it, once in a visit.
class BingoPageView : public engine::Component {
public:
    engine::Ref<PageScroll> scrollRect;
    engine::Ref<engine::Node> viewPrefab, blockingScreen;
    engine::Ref<BingoCardGetAnimationController> cardGetAniController;
    MEMBERS(BingoPageView, Component, required(scrollRect, viewPrefab, blockingScreen, cardGetAniController))
    ACTIONS(Reload)

    void SetData(const Data::BingoSceneTransferData& data);
    // Exchanges the sheet in sight, and from then on each that the player turns to.
    void LoadBingoSheet() { Start(FollowPages()); }
    // Tries the sheet in sight again.
    void Reload();

private:
    engine::Routine FollowPages();
    engine::Routine ExecBingo(size_t page);
    engine::Routine ShowBingoSheet(size_t page, Entities::BingoSheetExchangeEntity execResult);
    void SetBlocking(bool enable);
    void UpdateFooter();

    std::vector<engine::Shared<Data::BingoSheetData>> bingoSheets;
    std::vector<engine::Ref<BingoBoxView>> bingoBoxes;
    std::set<size_t> bingoSheetCache;  // the pages that were exchanged
    std::optional<Utils::BackKeyLock> backKeyLock;
};

}  // namespace N7::Cartoon
