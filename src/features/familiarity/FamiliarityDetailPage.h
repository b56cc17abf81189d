#pragma once

#include "features/familiarity/FamiliarityDetailView.h"
#include "ui/lists/PageScroll.h"
#include "ui/lists/Pagenation.h"
#include "ui/widgets/BasePage.h"

namespace N7::Familiarity {

// One pair. Arrows and swipes lead round the others of its list.
class FamiliarityDetailPage : public Card::BasePage {
public:
    struct ViewModel {
        PairInfo pairData;
        std::vector<PairInfo> pairDataList;  // empty: the page makes it
    };

    engine::Ref<FamiliarityDetailView> detailView;
    engine::Ref<engine::Node> container;
    engine::Ref<PageScrollButton> prevButton, nextButton;
    engine::Ref<UI::SwipeBehaiviour> swipe;
    MEMBERS(FamiliarityDetailPage, BasePage, required(detailView, container, prevButton, nextButton, swipe))
    ACTIONS(Close)

    // Which pair, not how close it is now.
    ViewModel InSight() const { return {{mainCharaId, partner}, {}}; }
    void EnableScroll(bool enable);
    void Close();

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    void Init(std::vector<PairInfo> list);
    void OnPrevButtonClick() { Step(-1); }
    void OnNextButtonClick() { Step(1); }
    void Step(int offset);
    void ShowDetail(int offset, bool isSwap);

    int64_t mainCharaId = 0, partner = 0;
    std::vector<PairInfo> pairList;
    size_t shown = 0;
};

}  // namespace N7::Familiarity
