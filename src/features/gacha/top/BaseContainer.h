#pragma once

#include "assets/ArtId.h"
#include "engine/controls/Toggle.h"
#include "engine/scene/Layout.h"
#include "features/gacha/top/CommonPartsView.h"
#include "features/gacha/top/GachaPlayButtonView.h"
#include "features/gacha/top/GachaTicketView.h"
#include "features/gacha/top/SelectGachaView.h"

namespace N7::UI {
class ScrollViewDialog;
}

namespace N7::Gacha::Top {

// The page of one product: its banner, a button for each line-up, and the questions before a draw.
class BaseContainer : public engine::Component {
public:
    Kind kind{};  // the template's own: decides which line-ups get a button, and the sign of their price
    engine::Ref<engine::Text> titleText;
    engine::Ref<engine::Image> mainImage;
    std::vector<engine::Ref<engine::Image>> featuredImages;  // on the banner
    engine::Ref<engine::Node> buttonContainer;
    engine::Template buttonsTemplates;
    engine::Ref<GachaTicketView> ticketTemplate;
    engine::Ref<CommonPartsView> commonPartsView;
    engine::Ref<engine::Toggle> skipBox;
    MEMBERS(BaseContainer, Component, kind, featuredImages,
            required(titleText, mainImage, buttonContainer, buttonsTemplates, ticketTemplate, commonPartsView,
                     skipBox))

    virtual void Initialize(const GachaProductData& data);
    // Its banner, then the cards that it features; also for a template to tell.
    std::vector<ArtId> PicturesOf(const GachaProductData& product) const;
    void SkipToggleCheck();
    const GachaProductData& Product() const { return gacha; }
    const std::vector<engine::Ref<GachaPlayButtonView>>& Buttons() const { return buttons; }

protected:
    virtual bool IsSkipping() const = 0;
    void TapButton(const Lineup& data);

    GachaProductData gacha;

private:
    void PlaceFreeLineup();
    bool CheckCreate(const Lineup& lineup) const;
    void CreateButtons();
    GachaPlayButtonView& AddButton();
    void ShowPictures();
    engine::Routine AskToDraw(Lineup lineup);
    engine::Routine TapTicketButton();
    void ShowTicket(UI::ScrollViewDialog& dialog, const std::vector<GachaTicketData>& tickets);
    void TapButton(const GachaTicketData& ticket);

    std::optional<Lineup> freeLineup;
    std::vector<engine::Ref<GachaPlayButtonView>> buttons;
    engine::Ref<UI::ScrollViewDialog> ticketPopup;
};

// Products that are paid with drops or tickets.
class BillingContainer : public BaseContainer {
public:
    engine::Ref<engine::Text> PayBillingPtTxt, FreeBillingPtTxt, getCountText, gachaCountText;
    engine::Ref<engine::Node> getCountObject, gachaCountDownObject, srIcon, ssrIcon;
    engine::Ref<SelectGachaView> selectGachaView;
    MEMBERS(BillingContainer, BaseContainer,
            required(PayBillingPtTxt, FreeBillingPtTxt, getCountText, gachaCountText, getCountObject,
                     gachaCountDownObject, srIcon, ssrIcon, selectGachaView))

    void Initialize(const GachaProductData& data) override;

private:
    bool IsSkipping() const override;
    void ShowCounters();
    void ShowChoice();
};

class FriendContainer : public BaseContainer {
public:
    engine::Ref<engine::Text> FriendPtTxt;
    MEMBERS(FriendContainer, BaseContainer, required(FriendPtTxt))

    void Initialize(const GachaProductData& data) override;

private:
    bool IsSkipping() const override;
};

}  // namespace N7::Gacha::Top
