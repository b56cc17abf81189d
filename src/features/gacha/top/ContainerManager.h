#pragma once

#include "features/gacha/top/BaseContainer.h"
#include "features/gacha/top/PageInfiniteScroll.h"
#include "ui/overlays/UILoading.h"

namespace N7::Gacha::Top {

// Makes a page for each product and hands them to the pager.
class ContainerManager : public engine::Component {
public:
    std::map<Kind, engine::Template> containers;
    engine::Ref<Utils::UILoading> uiloading;
    engine::Ref<PageInfiniteScroll> pageScroll;
    engine::Ref<engine::Node> parentContainer;
    MEMBERS(ContainerManager, Component, containers, required(uiloading, pageScroll, parentContainer))

    std::vector<ArtId> Pictures() const;  // of all products
    void Setup(int firstViewIndex);
    int64_t GachaId() const { return currentContainer ? currentContainer->Product().id : 0; }
    void SetTutorial();
    engine::Node* GetSingleButton() const;  // of the first friend page

    void OnCreate() override;

private:
    void SetCurrent(int page);
    void RemoveAllItems();
    void PlayButtonSE();

    std::vector<engine::Ref<BaseContainer>> containerList;
    engine::Ref<BaseContainer> currentContainer;
    bool isFirstSE = true;  // the tab that is on at the start makes no sound
};

}  // namespace N7::Gacha::Top
