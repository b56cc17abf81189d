#pragma once

#include "data/player/CardData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

// What the views that show one card or one charm have in common.
class BaseDetailView : public engine::Component {
public:
    engine::Ref<engine::Button> closeButton;
    engine::Ref<engine::Image> mainImage, scalingIcon;
    MEMBERS(BaseDetailView, Component, closeButton, mainImage, scalingIcon)

    // For one that stands in a screen; a dialog comes and goes by itself.
    void Open();
    virtual void Close();
};

// A card in plain words.
class BaseCardDetailView : public BaseDetailView {
public:
    engine::Ref<engine::Text> fileNameText, info1, info2;
    MEMBERS(BaseCardDetailView, BaseDetailView, required(fileNameText, info1, info2))

    virtual void SetData(const engine::Shared<N7::Data::CardData>& card);
    void SetName(const std::string& name) { fileNameText->text = name; }
    const engine::Shared<N7::Data::CardData>& Data() const { return data; }

private:
    engine::Shared<N7::Data::CardData> data;
};
