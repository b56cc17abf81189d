/*
 * Shows the bingo sheets as pages of a pager and exchanges each sheet when the player reaches it.
 * SetData makes one loading box for each sheet, so a page number indexes both bingoSheets and
 * bingoBoxes. FollowPages watches the pager and runs ExecBingo for pages not yet in
 * bingoSheetCache, and ShowBingoSheet then shows the reply.
 */
#include "features/album/bingo/BingoPageView.h"

#include "data/api/Ask.h"
#include "data/api/DataUtil.h"
#include "features/album/bingo/BingoSheet.h"
#include "features/common/PlayerCards.h"
#include "ui/bars/FooterManager.h"

namespace N7::Cartoon {

COMPONENT(BingoPageView)

using engine::Routine;
using Entities::BingoSheetExchangeEntity;

void BingoPageView::SetData(const Data::BingoSceneTransferData& data) {
    bingoSheets = data.bingoSheets;
    for (const auto& sheet : bingoSheets) {
        // The box is added further down, so the size is this page's own number: 2 for the third
        // sheet.
        if (sheet == data.selectedSheet)  // the pager goes there as soon as it has counted its pages
            scrollRect->CurrentPage() = static_cast<int>(bingoBoxes.size());
        engine::Node& page = engine::Instantiate(*viewPrefab, scrollRect->GetContent());
        page.SetActive(true);
        bingoBoxes.emplace_back(page.Get<BingoBoxView>())->ShowLoading(true);
    }
}

// Pages that are passed within half a second are left alone; the one that the player lands on is not.
Routine BingoPageView::FollowPages() {
    for (;;) {
        const int page = *scrollRect->CurrentPage();
        if (page < std::ssize(bingoSheets) && !bingoSheetCache.contains(page))
            co_await Start(ExecBingo(page));
        co_await engine::Seconds(0.5);
        // Reading the page anew at the top skips those in between: from 1 past 2 to 3 within the
        // pause, 3 is loaded next.
        co_await engine::Until([&] { return *scrollRect->CurrentPage() != page; });
    }
}

// Serves a page whose exchange failed: it was not put in the cache, so it is asked for again.
void BingoPageView::Reload() {
    if (const int page = *scrollRect->CurrentPage(); !bingoSheetCache.contains(page))
        Start(ExecBingo(page));
}

Routine BingoPageView::ExecBingo(size_t page) {
    bingoBoxes[page]->ShowLoading(true);
    const BingoSheetExchangeEntity::Request request{bingoSheets[page]->bingo_sheet_id};
    const auto execResult = co_await AskPost<BingoSheetExchangeEntity>(request).AfterError([this, page] {
        Utils::DataUtil::UpdatePossessions();  // it may have counted
        bingoBoxes[page]->ShowFailure();
    });
    co_await ShowBingoSheet(page, execResult);
}

Routine BingoPageView::ShowBingoSheet(size_t page, BingoSheetExchangeEntity execResult) {
    const auto sheet = bingoSheets[page];
    BuildSheet(*sheet, execResult);
    // Noted before the animation, so that the exchange is not sent twice for a page.
    bingoSheetCache.insert(page);
    // Must come before UpdateFooter, which counts the sheets still marked.
    sheet->SetUpdateAvailable(false);
    UpdateFooter();
    if (!sheet->completion_reward_items.empty())
        RunOn(Card::PlayerCards::Load());

    SetBlocking(true);
    co_await Start(bingoBoxes[page]->ShowContents(sheet, cardGetAniController));
    SetBlocking(false);
}

void BingoPageView::SetBlocking(bool enable) {
    blockingScreen->SetActive(enable);
    // Dropping the old lock first means that at most one is held, however often blocking is turned
    // on.
    backKeyLock.reset();
    if (enable)
        backKeyLock.emplace();
}

void BingoPageView::UpdateFooter() {
    if (auto* footer = FooterManager::Instance())
        footer->HasBingoExchangable =
            std::ranges::any_of(bingoSheets, [](const auto& sheet) { return sheet->IsUpdateAvailable(); });
}

}  // namespace N7::Cartoon
