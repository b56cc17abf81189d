/*
 * Shows the characters in fixed groups and turns a tap on one into a step to the next page. A tap
 * runs from the chip through its group's subject to the page, which passes on the character's id.
 * The content stays hidden until the root controller reports that the familiarity data is there;
 * only then are the groups filled.
 */
#include "features/familiarity/FamiliarityCharaListPage.h"

#include "features/familiarity/FamiliarityListSceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Familiarity {

namespace {

using enum PlayerCharaType;

const std::vector<std::vector<PlayerCharaType>> groups{
    {CAST_01, CAST_02, CAST_03, CAST_04, CAST_05, CAST_15},
    {CAST_06, CAST_07, CAST_08},
    {CAST_09, CAST_18, CAST_10, CAST_11, CAST_12, CAST_13},
    {CAST_14, CAST_19},
    {CAST_16, CAST_17},
    {CAST_22, CAST_23, CAST_24, CAST_25, CAST_21},
    {CAST_20, CAST_27, CAST_28},
    {CAST_30, CAST_31},
};

}  // namespace

COMPONENT(FamiliarityCharaGroupView)
COMPONENT(FamiliarityCharaListPage)

void FamiliarityCharaGroupView::Setup(std::span<const PlayerCharaType> charaList) {
    // The page sets its groups up anew when it appears again, so the old chips have to go first or
    // they would pile up.
    while (!container->Children().empty())
        engine::Destroy(container->Children().back());
    for (const PlayerCharaType chara : charaList) {
        auto* chip = engine::Instantiate(*chipTemplate, container.get()).Get<FamiliarityCharaItemView>();
        chip->Setup(chara);
        // The character is captured by value, as the loop variable is gone by the time of a tap.
        chip->button->Clicked().Subscribe(chip, [this, chara] { onTap.Send(static_cast<int>(chara)); });
    }
}

const std::vector<int64_t>& FamiliarityCharaListPage::GetCharaMap() {
    // Built at the first call and kept, so the returned reference stays valid.
    static const std::vector<int64_t> all = [] {
        std::vector<int64_t> ids;
        for (const auto& group : groups)
            for (const PlayerCharaType chara : group)
                ids.push_back(static_cast<int64_t>(chara));
        return ids;
    }();
    return all;
}

void FamiliarityCharaListPage::OnCreate() {
    for (const auto& group : groupViews)
        group->AsTapThumbnailObservable().Subscribe(this, [this](int id) {
            if (!Scene::SceneTransfer::SceneIsTransferring())
                GotoNextPage(int64_t{id});
        });
    container->SetActive(false);
}

void FamiliarityCharaListPage::OnAppearWindow(const std::any&) {
    GetSceneRootController<FamiliarityListSceneRootController>()->UpdateData([this] { Setup(); });
}

void FamiliarityCharaListPage::Setup() {
    container->SetActive(true);
    // Views and groups are matched by position; at() throws if the layout has fewer views than
    // groups.
    for (size_t i = 0; i < groups.size(); ++i)
        groupViews.at(i)->Setup(groups[i]);
}

}  // namespace N7::Familiarity
