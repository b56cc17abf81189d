#pragma once

#include "features/common/PairInfo.h"
#include "features/familiarity/FamiliarityCharaListPage.h"
#include "features/familiarity/FamiliarityDetailView.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::Familiarity {

// A partner, and how close the two are.
class FamiliarityPairItemView : public UI::RecycleScrollView::BaseItem<PairInfo> {
public:
    engine::Ref<FamiliarityCharaItemView> partner;
    engine::Ref<engine::Node> bestFriendHeart;
    engine::Ref<engine::Text> familiarityLv, assistLv;
    engine::Ref<engine::Button> button;
    engine::Ref<HartAssitView> hartFam;
    MEMBERS(FamiliarityPairItemView, BaseItem,
            required(partner, bestFriendHeart, familiarityLv, assistLv, button, hartFam))

    void SetData(const PairInfo& pair) override;
};

// The pairs of the character whose id is its data; without one it stays as it was.
class FamiliaritySelectPairPage : public Card::BasePage {
public:
    engine::Ref<engine::Image> mainCharaImage, mainCharaNameImage;
    engine::Ref<UI::RecycleScrollView> scrollView;
    engine::Ref<FamiliarityPairItemView> entryTemplate;
    MEMBERS(FamiliaritySelectPairPage, BasePage,
            required(mainCharaImage, mainCharaNameImage, scrollView, entryTemplate))
    ACTIONS(Close)

    // The closest first; equal ones in the order of their groups.
    static std::vector<PairInfo> CreatePairInfo(int64_t mainCharaId);

    void Close();
    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;

private:
    void SetPairList();
    void ShowDetail(const PairInfo& pair);

    int64_t mainCharaId = 0;
    std::vector<PairInfo> pairDataList;
};

}  // namespace N7::Familiarity
