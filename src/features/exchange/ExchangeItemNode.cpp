/*
 * Fills the nodes that show an offer: product name, thumbnail, rarity, stock, copies owned and
 * price. The base class does the shared work, and the dialog's node and the list's row each call
 * it first and then change what they show differently. Nodes can be filled again with another
 * offer, so SetData resets what an earlier product may have switched on. The number of copies is
 * also counted again when the player's cards change, from the card that the last SetData
 * remembered.
 */
#include "features/exchange/ExchangeItemNode.h"

#include "app/text/TextIds.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "data/rules/GameConstants.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

namespace N7::ExchangeBooth {

COMPONENT(ExchangeBaseItemNode)
COMPONENT(ConfirmExchangeItemNode)
COMPONENT(ExchangeItemNode)

using namespace Data;
using Utils::TextData;

namespace {

// Duplicates have gone into the card's potential.
int CopiesOf(const MasterCardData& master) {
    // Stops at the first owned card with the same base card, so one entry is taken to stand for
    // all copies: a potential of 2 means 3 copies. Without a match the answer is 0. The card list
    // must be loaded, which CountCopies checks.
    for (const auto& [id, card] : *DataStore::CardData())
        if (card->MasterData()->base_card_id == master.base_card_id)
            return card->potential + 1;
    return 0;
}

}  // namespace

// The player's cards may come later than the booth.
void ExchangeBaseItemNode::OnCreate() {
    DataStore::Changes(PlayerList::Cards).AtEndOfFrame().Subscribe(this, [this] { CountCopies(); });
}

void ExchangeBaseItemNode::SetData(const Offer& offer) {
    const ExchangeProductData& product = offer.product;
    // A recycled node may still show these for its last product; the branches below switch on only
    // what the new one needs.
    for (const auto& optional : {productQuantityText, storyNameText})
        optional->node->SetActive(false);
    // Has to be cleared before CountCopies, or a product that is no card would show the copies of
    // the card that stood here before.
    card = nullptr;
    purchasedQuantityText->text = std::to_string(product.GetPurchaseRemainQuantity());
    productQuantityText->text = Format("<size=30>×</size>{0}", product.quantity);
    productNameText->text = NameOf(product);
    // Here the first line tells the kind of product, and its own name moves to the second. The
    // quantity stays hidden.
    if (product.IsStory() || product.item_category == ItemCategory::ClubWoirkingOrder) {
        SetSecondLine(NameOf(product));
        productNameText->text =
            TextData::Get(product.IsStory() ? TextData::IDs::Story : TextData::IDs::Cl_Item_2).text;
    } else if (product.item_category == ItemCategory::Card) {
        SetCard(product.master_id);
    } else {
        productQuantityText->node->SetActive(true);
    }
    CountCopies();
    rarityIcon->sprite = RarityOf(product);
    // A product without a rarity gives an empty sprite, and the icon is hidden instead of drawn
    // blank.
    rarityIcon->node->SetActive(static_cast<bool>(rarityIcon->sprite));
    SetThumbnail(product);

    // Of a currency that is newer than the game nobody knows the balance.
    const bool isKnown = offer.currency.from_content_id != 0;
    // Red warns that only the balance stands in the way: a price of 50 with a balance of 40 is red
    // while some are left, but brown once the product is sold out.
    const bool isShort =
        isKnown && product.GetPurchaseRemainQuantity() > 0 && offer.currency.point < product.point;
    needPointText->text = std::to_string(product.point);
    needPointText->outlineColor = isShort ? ColorPreset::WarningRed : ColorPreset::Brown;
    // Keeps the template's icon before the first overwrite below. Later calls must not take it
    // again, as the image may by then hold the icon of some currency.
    if (!plainIcon)
        plainIcon = costItemIcon->sprite;
    costItemIcon->sprite = isKnown ? offer.currency.Icon() : *plainIcon;
}

void ExchangeBaseItemNode::SetSecondLine(const std::string& words) {
    storyNameText->text = words;
    storyNameText->node->SetActive(true);
}

void ExchangeBaseItemNode::SetCard(int64_t masterId) {
    // A card missing from the master data leaves card null, so both the second line and the number
    // of copies stay hidden.
    card = MasterDataStore::GetCardData(masterId);
    if (!card)
        return;
    const std::string nickname = OrEmpty(card->nickname);
    SetSecondLine((nickname.empty() ? "" : nickname + "\n") + OrEmpty(card->name));
}

void ExchangeBaseItemNode::CountCopies() {
    // The card list can still be null at this point; the text is then hidden until a change of the
    // list calls this again.
    const bool isKnown = card && DataStore::CardData();
    possessionText->node->SetActive(isKnown);
    if (isKnown)
        possessionText->text = TextData::Format(TextData::IDs::Have_1, CopiesOf(*card));
}

void ExchangeBaseItemNode::SetThumbnail(const ExchangeProductData& product) {
    // The old thumbnail would otherwise remain in the container beside the new one.
    if (thumbnail)
        engine::Destroy(thumbnail);
    const Thumbnail made =
        CreateThumbnail(product.item_category, product.master_id, thumbnailContainer.get());
    thumbnail = made.node;
    // CreateThumbnail returns either a finished node or only a record. In the second case a plain
    // item thumbnail is made from the record and fitted here.
    if (!thumbnail) {
        auto& plain = ItemThumbnail::Create(thumbnailContainer.get());
        plain.SetData(made.record);
        FitThumbnail(*plain.node);
        thumbnail = plain.node;
    }
    if (auto* charm = thumbnail->Get<AccessoryThumbnail>())
        charm->SetDisplayMode(AccessoryThumbnail::DisplayMode::HideBarAndAnimation);
}

void ConfirmExchangeItemNode::SetData(const Offer& offer) {
    // Must come first, since it resets the shared texts that the lines below switch on or
    // overwrite.
    ExchangeBaseItemNode::SetData(offer);
    const ExchangeProductData& product = offer.product;
    nicknameText->node->SetActive(false);
    detailButton->node->SetActive(false);
    storyBase->SetActive(product.IsStory());
    // The base node hides the quantity for stories; the dialog shows it again.
    if (product.IsStory())
        productQuantityText->node->SetActive(true);
    else if (product.item_category == ItemCategory::Card)
        SetCardSetup(product.master_id);
    else if (product.item_category == ItemCategory::Accessory)
        ShowDetailButton(TextData::Get(TextData::IDs::Gh_UI_DetailAccessory).text);
}

void ConfirmExchangeItemNode::SetCardSetup(int64_t masterId) {
    // The base node has put nickname and name together in storyNameText. Here the nickname gets a
    // text of its own, and storyNameText is cut back to the name.
    const auto card = MasterDataStore::GetCardData(masterId);
    if (!card)
        return;
    nicknameText->text = OrEmpty(card->nickname);
    nicknameText->node->SetActive(true);
    storyNameText->text = OrEmpty(card->name);
    ShowDetailButton(TextData::Get(TextData::IDs::Gh_UI_DetailCard).text);
}

void ConfirmExchangeItemNode::ShowDetailButton(const std::string& label) {
    detailButton->node->SetActive(true);
    detailButtonText->text = label;
}

void ExchangeItemNode::SetData(const Offer& offer) {
    // Also runs first because it sets the rarity icon, which is switched off again below for
    // accessories.
    ExchangeBaseItemNode::SetData(offer);
    const bool isLeft = offer.product.GetPurchaseRemainQuantity() > 0;
    const auto& seal = Utils::ResourceUtilStore::Instance().productSealIcons;
    button->interactable = isLeft;
    grayOut->SetActive(!isLeft);
    purchasedQuantityBase->sprite = isLeft ? seal.On : seal.Off;
    if (offer.product.item_category == ItemCategory::Accessory)
        rarityIcon->node->SetActive(false);
}

}  // namespace N7::ExchangeBooth
