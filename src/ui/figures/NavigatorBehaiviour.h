#pragma once

#include <span>
#include <string_view>

#include "assets/NavigatorTextureContainer.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// A navigator with a bubble for what he says.
class NavigatorBehaiviour : public engine::Component {
public:
    using NAVI_CATEGORY = N7::Utils::NavigatorTextureContainer::NAVI_CATEGORY;

    NAVI_CATEGORY category = NAVI_CATEGORY::RANDOM;
    engine::Ref<engine::Image> imageView;
    bool messageShow = false;
    engine::Ref<engine::Node> messageUI;  // none: he says nothing
    engine::Ref<engine::Text> message;
    MEMBERS(NavigatorBehaiviour, Component, category, imageView, messageShow, messageUI, message)

    int64_t SetChara(std::span<const int64_t> ids);  // tells who came
    void SetActive(bool active);                     // with the bubble
    void SetMessageShow(bool enable);
    void SetMessageText(std::string_view text);

    void OnCreate() override;
};
