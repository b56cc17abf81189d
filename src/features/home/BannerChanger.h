#pragma once

#include "data/api/Home.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/lists/PageScroll.h"

namespace N7::Utils {

// The server's banners, which turn by themselves unless the player has just turned them. A tap leads to what
// the one under the finger is about.
class BannerChanger : public engine::Component {
public:
    using Banner = Entities::BannerEntity::Banner;

    engine::Ref<engine::Text> headerText;
    engine::Ref<engine::Image> headerFill;
    engine::Ref<engine::Image> bannerTemplate;  // the original, with a button
    engine::Ref<PageScroll> pageScroll;
    MEMBERS(BannerChanger, Component, required(headerText, headerFill, bannerTemplate, pageScroll))

    void SetData(const Entities::BannerEntity& data);  // once, with at least one banner
    void OnTap(const Banner& banner);

private:
    void SetHeader(const Banner& data);
    void Turn();
    engine::Routine MoveToStory(std::string scene, int64_t image_id);

    std::vector<Banner> bannerList;
    size_t index = 0;
    engine::Subject<Banner> tapped;
};

}  // namespace N7::Utils
