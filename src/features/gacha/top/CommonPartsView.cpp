/*
 * Shows a product's period and description, and opens its detail dialogs. SetConsumeType stores
 * the product that the two button handlers read later, so it has to run before either is pressed.
 * Featured works out which cards or accessories stand for a product, from the master row and the
 * player's own selection; it is static and needs no view, so the page's pictures and the card
 * dialog draw on the same list.
 */
#include "features/gacha/top/CommonPartsView.h"

#include <sstream>

#include "app/text/TextIds.h"
#include "app/time/UnixTime.h"
#include "data/api/Home.h"
#include "data/master/GachaTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "features/gacha/select/SelectGachaDialog.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/widgets/ExText.h"

namespace N7::Gacha {

using Utils::ModalUtil;
using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(CommonPartsView)

namespace {

ModalUtil::Entries Pickups(const MasterGachas& master) {
    ModalUtil::Entries entries;
    std::istringstream types(master.pickup_type.value_or("")), ids(master.pickup_id.value_or(""));
    // The two lists are read in step and the shorter one ends the loop: "Card;Accessory" with
    // "101;202" gives card 101 and accessory 202, while a third type without an id is dropped
    // silently.
    for (std::string type, text; std::getline(types, type, ';') && std::getline(ids, text, ';');) {
        const int64_t id = std::atoll(text.c_str());
        // A type other than "Card" is looked up among the accessories. If an unknown type passes
        // that test, the last branch below still rejects it.
        const auto kind = type == "Card" ? Data::ItemCategory::Card : Data::ItemCategory::Accessory;
        // Text that is not a number becomes id 0, which is never added.
        if (Data::MasterDataStore::Lacks(kind, id))
            engine::LogWarning("Not added " + type + " " + text);
        else if (id && type == "Card")
            entries.emplace_back(engine::MakeShared<Data::CardData>(id));
        else if (id && type == "Accessory")
            entries.emplace_back(engine::MakeShared<Data::AccessoryData>(id));
        else
            engine::LogWarning("Not added " + type);
    }
    return entries;
}

std::string WithoutBreaks(const std::string& text) {
    std::string joined;
    // No-break spaces keep the text from wrapping at its spaces. Going byte by byte is fine for
    // UTF-8, where a space byte is never part of a longer character.
    for (const char letter : text)
        joined += letter == ' ' ? std::string("\u00A0") : std::string(1, letter);
    return joined;
}

}  // namespace

ModalUtil::Entries CommonPartsView::Featured(const GachaProductData& product) {
    const auto master = Data::MasterDataStore::GetGachas(product.id);
    const auto pickups = master ? Pickups(*master) : ModalUtil::Entries{};
    const auto chosen = SelectGachaDialog::ChosenOf(product.selectGachaContent);
    // The player's selection replaces the pickups only when these begin with a card. With an
    // accessory in front, or no pickups at all, the master row's list is returned as it is.
    const bool beginsWithCard = !pickups.empty() && std::holds_alternative<ModalUtil::Card>(pickups.front());
    return beginsWithCard && !chosen.empty() ? ModalUtil::Entries(chosen.begin(), chosen.end()) : pickups;
}

void CommonPartsView::SetConsumeType(const GachaProductData& data) {
    product = data;
    description->text = WithoutBreaks(data.description);
    const std::string end = Utils::UnixTime::FromUnixTime(data.end_at).ToString("MM/dd HH:mm");
    periodText->text = data.no_display_end_at == "1" ? "" : end + TextData::Get(IDs::Until).text;
    const IDs label = data.kind == Kind::Friend ? IDs::Gh_UI_DetailAccessory : IDs::Gh_UI_DetailCard;
    cardDetailButton->node->GetInChildren<engine::Text>(true)->text = TextData::Get(label).text;
}

void CommonPartsView::SetInteractive(bool on) {
    gachaDetailButton->interactable = cardDetailButton->interactable = on;
}

void CommonPartsView::ShowDetail() {
    // Both pages are needed for the two tabs, so with either address empty the press does nothing
    // and no click is counted.
    if (product.detail_url.empty() || product.caution_url.empty())
        return;
    Entities::ClickCountsEntity::Request click{
        .no = static_cast<int32_t>(Entities::ObjectType::GachaDetailsButton)};
    click.param["gacha_id"] = product.id;
    Entities::ClickCountsEntity::Post(click, {});
    // The dialog gets its own copy of the product, so it depends neither on this view nor on a
    // later SetConsumeType.
    Dialog<UI::DoubleTabDialog>(
        "Layouts/Prefabs/Modal/DoubleTabDialog", [shown = product](UI::DoubleTabDialog& dialog) {
            dialog.title->SetTextDataId(IDs::Gh_UI_DetailGacha);
            dialog.okButton->node->SetActive(false);
            dialog.SetUpWebview(TextData::Get(IDs::Gh_Tittle_Manual).text, TextData::Get(IDs::Notes).text,
                                shown.detail_url, shown.caution_url, {0, 0}, {1580, 600});
        });
}

void CommonPartsView::ShowCardDetail() {
    const auto entries = Featured(product);
    const int64_t single = product.pickup_content.master_id;
    if (!entries.empty()) {
        // The first entry decides which dialog opens; the whole list goes along with it.
        if (const auto* card = std::get_if<ModalUtil::Card>(&entries.front()))
            ModalUtil::CardOpne(*card, entries);
        else
            ModalUtil::AccessoryOpen(std::get<ModalUtil::Accessory>(entries.front()), false,
                                     ModalUtil::DisplayMode::Gacha, entries);
    } else if (single && product.kind == Kind::Friend) {
        // With no featured entries, the single master id is used, and the product's kind tells
        // whether it means an accessory or a card. An id of 0 opens nothing.
        ModalUtil::AccessoryOpen(single);
    } else if (single && product.kind == Kind::Billing) {
        ModalUtil::CardOpne(single);
    }
}

}  // namespace N7::Gacha
