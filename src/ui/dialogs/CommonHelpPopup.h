/*
 * Declares the page-by-page help popup: callers hand their pages to SetData, and from then on
 * changes of currentPageIndex drive what is drawn.
 */
#pragma once

#include <vector>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

namespace engine {
class Button;
class Image;
class Text;
class Toggle;
}  // namespace engine

// Illustrated help, page by page, over everything. It can be left on the last page only.
class CommonHelpPopup : public engine::Component {
public:
    struct PageData {
        std::string title;
        int64_t image_id = 0;
    };

    // Until the last page, closeButton turns the page instead of closing.
    engine::Ref<engine::Button> closeButton, black, nextButton, prevButton;
    engine::Ref<engine::Text> title;
    engine::Ref<engine::Image> mainImage;
    engine::Ref<engine::Node> dotContainer;
    MEMBERS(CommonHelpPopup, Component, closeButton, black, nextButton, prevButton, title, mainImage,
            dotContainer)

    void SetData(std::vector<PageData> data);
    void NextPage() { MovePage(1); }
    void PrevPage() { MovePage(-1); }
    // False after SetData with no pages, when the index is 1 and the size 0.
    bool IsLast() const { return *currentPageIndex == static_cast<int>(pages.size()); }

    void OnCreate() override;

private:
    void MovePage(int step);
    void UpdatePage(int index);
    void CheckDismiss();

    std::vector<PageData> pages;
    engine::Value<int> currentPageIndex;  // from 1
    engine::Tween nextSeq, prevSeq;
    std::vector<engine::Ref<engine::Toggle>> dotList;
    // The listeners that SetData renews, kept so that it can end the old ones first.
    std::vector<engine::Subscription> listening;
};
