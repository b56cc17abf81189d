#pragma once

#include "data/master/CardTables.h"
#include "engine/controls/Button.h"
#include "features/exchange/ExchangeBooth.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::ExchangeBooth {

// A product, with what pays for it.
struct Offer {
    ExchangeProductData product;
    ExchangeItem currency;
};

// Shows a product and its price, in the list and in the dialog.
class ExchangeBaseItemNode : public UI::RecycleScrollView::BaseItem<Offer> {
public:
    engine::Ref<engine::Node> thumbnailContainer;
    engine::Ref<engine::Text> purchasedQuantityText, productNameText, productQuantityText, storyNameText,
        possessionText, needPointText;
    engine::Ref<engine::Image> rarityIcon, costItemIcon;
    MEMBERS(ExchangeBaseItemNode, BaseItem,
            required(thumbnailContainer, purchasedQuantityText, productNameText, productQuantityText,
                     storyNameText, possessionText, needPointText, rarityIcon, costItemIcon))

    void SetData(const Offer& offer) override;
    void OnCreate() override;

private:
    void SetSecondLine(const std::string& words);
    void SetCard(int64_t masterId);
    void CountCopies();
    void SetThumbnail(const ExchangeProductData& product);

    Data::Row<Data::MasterCardData> card;  // null for other products
    engine::Ref<engine::Node> thumbnail;
    std::optional<engine::Sprite> plainIcon;  // the template's
};

// The product as a dialog shows it, with a button for the details of a card or charm. Its owner listens to
// that.
class ConfirmExchangeItemNode : public ExchangeBaseItemNode {
public:
    engine::Ref<engine::Text> nicknameText, detailButtonText;
    engine::Ref<engine::Button> detailButton;
    engine::Ref<engine::Node> storyBase;
    MEMBERS(ConfirmExchangeItemNode, ExchangeBaseItemNode,
            required(nicknameText, detailButtonText, detailButton, storyBase))

    void SetData(const Offer& offer) override;
    void ShowDetailButton(const std::string& label);
    // Makes it so much lower.
    void Resize(int by) { node->SetSize(node->Size() - engine::Vec2(0, static_cast<float>(by))); }

private:
    void SetCardSetup(int64_t masterId);
};

// A row of a booth; grey and deaf when nothing is left.
class ExchangeItemNode : public ExchangeBaseItemNode {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> purchasedQuantityBase;
    engine::Ref<engine::Node> grayOut;
    MEMBERS(ExchangeItemNode, ExchangeBaseItemNode, required(button, purchasedQuantityBase, grayOut))

    void SetData(const Offer& offer) override;
};

}  // namespace N7::ExchangeBooth
