#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "ui/tutorial/TutorialDialogEntity.h"

namespace N7::Tutorial {

// Pages of words, turned by arrows and flicks. Whoever shows it listens to `closeButton` and `black`.
class TutorialBaseDialog : public engine::Component {
public:
    void SetData(std::vector<PageData> pages);  // at least one
    void NextPage() { MovePage(1); }
    void PrevPage() { MovePage(-1); }
    void MovePage(int add);
    bool IsLast() const { return currentPageIndex == std::ssize(pages); }
    ACTIONS(NextPage, PrevPage)

    engine::Ref<engine::Button> closeButton, black, nextButton, prevButton;
    engine::Ref<engine::Text> description;
    MEMBERS(TutorialBaseDialog, Component, required(closeButton, black, nextButton, prevButton, description))

    void OnCreate() override;

protected:
    virtual void SetupDot(int /*count*/) {}
    virtual void UpdatePage(int index);
    virtual void SetPageData(const PageData& page);

private:
    static constexpr int minIndex = 1;
    void ShowPage(int index);

    std::vector<PageData> pages;
    int currentPageIndex = minIndex;
    engine::Tween nextSeq, prevSeq;
};

// The same with a title, a picture and a dot for each page.
class TutorialImageDialog : public TutorialBaseDialog {
public:
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> mainImage;
    engine::Ref<engine::Node> dotContainer;
    MEMBERS(TutorialImageDialog, TutorialBaseDialog, required(title, mainImage, dotContainer))

protected:
    void SetupDot(int count) override;
    void UpdatePage(int index) override;
    void SetPageData(const PageData& page) override;

private:
    std::vector<engine::Ref<engine::Toggle>> dotList;
};

}  // namespace N7::Tutorial
