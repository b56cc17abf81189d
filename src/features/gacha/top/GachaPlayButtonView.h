#pragma once

#include "data/api/Gacha.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/widgets/BaseImageChanger.h"
#include "ui/widgets/CountDisplayView.h"

namespace N7::Gacha::Top {

// The number of the coming draw, and the board that announces its bonus.
class GachaBonusView : public engine::Component {
public:
    engine::Ref<engine::Node> counterGrayOut, announceBord, announceGrayOut;
    engine::Ref<Utils::ImageSwapper> leftNumber, rightNumber;
    engine::Ref<engine::Text> announceText;
    MEMBERS(GachaBonusView, Component,
            required(counterGrayOut, announceBord, announceGrayOut, leftNumber, rightNumber, announceText))

    void SetData(const Lineup& data);
    void SetCount(int playedCount);
};

class GachaFreePlayView : public engine::Component {
public:
    engine::Ref<engine::Text> freeText;
    engine::Ref<engine::Node> ombrelImage;
    MEMBERS(GachaFreePlayView, Component, required(freeText, ombrelImage))

    void SetData(int lotCount);

private:
    bool isFloating = false;
};

// The button of one line-up, or of all a product's tickets.
class GachaPlayButtonView : public engine::Component {
public:
    enum class TextType { Normal, Limited, Ticket };
    enum class DisplayType { Billing, Friend, TicketOnly };

    std::map<TextType, engine::Ref<engine::Text>> gachaTextDict;
    std::map<DisplayType, engine::Ref<CountDisplayView>> countDisplayDict;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> background;
    engine::Ref<engine::Node> limitedTextContainer;
    engine::Sprite extraButtonImage;
    engine::Ref<engine::Text> extraLabel;
    engine::Ref<engine::Node> endlessTicketLabel;  // in place of the one above the days that are left
    engine::Ref<GachaBonusView> gachaBonusView;
    engine::Ref<GachaFreePlayView> gachaFreePlayView;
    MEMBERS(GachaPlayButtonView, Component, gachaTextDict, countDisplayDict, extraButtonImage,
            required(button, background, limitedTextContainer, extraLabel, endlessTicketLabel, gachaBonusView,
                     gachaFreePlayView))
    ACTIONS(Press)

    // When set, a press calls this with what the press would have done.
    std::function<void(std::function<void()> proceed)> guard;

    // Without a line-up the button is blank, and can't be pressed.
    void SetData(const std::optional<Lineup>& lineup, Kind kind, std::function<void(const Lineup&)> onTap);
    // Without an end it counts no days.
    void SetTicketData(const Lineup& data, std::optional<int64_t> endAt, std::function<void()> onTap);
    void Press();

private:
    void Clear();
    void SetGachaTex(const Lineup& data);
    void ShowCount(DisplayType type, int count);

    std::function<void()> onPress;
};
ENUM_NAMES(GachaPlayButtonView::TextType, Normal, Limited, Ticket)
ENUM_NAMES(GachaPlayButtonView::DisplayType, Billing, Friend, TicketOnly)

}  // namespace N7::Gacha::Top
