#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "ui/tutorial/TutorialDialogEntity.h"

namespace Battle {

// Pages of words, turned by arrows and flicks. It can be left on the last page only.
class BattleTutorialBaseDialog : public engine::Component {
public:
    void SetData(std::vector<N7::Tutorial::PageData> pages);  // once, with at least one
    void NextPage();
    void PrevPage();
    void MovePage(int step);
    ACTIONS(NextPage, PrevPage)

    engine::Ref<engine::Button> closeButton, black, nextButton, prevButton;
    engine::Ref<engine::Text> description, conutLabel;
    MEMBERS(BattleTutorialBaseDialog, Component, closeButton, black, nextButton, prevButton, description,
            conutLabel)

protected:
    virtual void SetPageData(const N7::Tutorial::PageData& page);

private:
    void ShowPage(int index);

    std::vector<N7::Tutorial::PageData> pages;
    int currentPageIndex = 1;  // from 1
    engine::Tween nextNudge, prevNudge;
};

// The same with a title and a picture.
class BattleTutorialImageDialog : public BattleTutorialBaseDialog {
public:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> mainImage;
    MEMBERS(BattleTutorialImageDialog, BattleTutorialBaseDialog, title, mainImage)

protected:
    void SetPageData(const N7::Tutorial::PageData& page) override;
};

}  // namespace Battle
