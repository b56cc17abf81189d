/*
 * Fills one row of the present box, for a waiting present or a received one. SetData picks the
 * times and texts by the type of the present and has SetItemCategory rebuild the picture and the
 * name. Rows are recycled, so a call has to overwrite what the row showed before. ShowPicture also
 * serves the dialogs that show the result of a receipt.
 */
#include "features/presents/PresentBoxNodeView.h"

#include <array>

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "app/time/UnixTime.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/presents/PresentWords.h"

namespace N7::Present {

COMPONENT(PresentBoxNodeView)

using Data::ItemCategory;
using Data::MasterDataStore;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

// Indexed by IndexRarity, so the order matters, and at() throws past the end. The two scales
// differ: index 3 is MR for a card but SSR for a charm.
constexpr std::array CardRarity{"N", "R", "SR", "MR", "SSR", "UR"};
constexpr std::array AccessoryRarity{"N", "R", "SR", "SSR", "UR"};

std::string Labelled(IDs label, const std::string& words) {
    return InPink(TextData::Get(label).text) + "   " + words;
}

std::string GetReception(IDs label, int64_t time) {
    return Labelled(label, Utils::UnixTime::FromUnixTime(time).ToString("yyyy.MM.dd. HH:mm"));
}

std::string GetReceivable(int64_t limit) {
    // No deadline: the plain word stands alone, without the pink label and the time left.
    if (limit == 0)
        return TextData::Get(IDs::None).text;
    const std::string left = Utils::TimeUtil::ConvertFuzzyRemainingTime(limit, true, false);
    return Labelled(IDs::Present_Receivable, TextData::Get(IDs::Rest).text + " " + left);
}

// Cards and charms go by their rarity and their name in the tables.
std::string NameOf(const PresentData& data) {
    // A card or charm that the tables do not know falls through to the name the present itself
    // carries.
    if (data.item_category_id == ItemCategory::Card)
        if (const auto card = MasterDataStore::GetCardData(data.item_id))
            return std::string(CardRarity.at(card->IndexRarity())) + " " + Data::OrEmpty(card->name);
    if (data.item_category_id == ItemCategory::Accessory)
        if (const auto charm = MasterDataStore::GetAccessoryData(data.item_id))
            return std::string(AccessoryRarity.at(charm->IndexRarity())) + " " + Data::OrEmpty(charm->name);
    return data.name;
}

}  // namespace

// Returns false if no thumbnail came of it, so that a caller can remove the empty place.
bool ShowPicture(const PresentData& present, engine::Node& place) {
    const Thumbnail made = CreateThumbnail(present.item_category_id, present.item_id, &place);
    if (auto* charm = made.node ? made.node->Get<AccessoryThumbnail>() : nullptr)
        charm->SetDisplayMode(AccessoryThumbnail::DisplayMode::HideBarAndAnimation);
    return made.node != nullptr;
}

void PresentBoxNodeView::SetData(const PresentData& m) {
    const bool waits = m.type == PresentType::Normal;
    changeEnableContainer->SetActive(waits);
    leftText->text = waits ? GetReception(IDs::Present_Reception, m.reception_at)
                           : GetReception(IDs::Present_Received, m.received_at);
    rightText->text = waits ? GetReceivable(m.receivable_at) : "";
    noLimitLabel->SetActive(m.receivable_at == 0);
    SetItemCategory(m);
    description->text = m.title;
}

void PresentBoxNodeView::SetItemCategory(const PresentData& data) {
    // Walks a copy, since destroying a child can change the list of children.
    for (engine::Node* old : std::vector(thumb->Children().begin(), thumb->Children().end()))
        engine::Destroy(old);
    ShowPicture(data, *thumb);
    const bool isFramed =
        data.item_category_id == ItemCategory::Card || data.item_category_id == ItemCategory::Accessory;
    thumb->SetAt({thumb->At().x, isFramed ? -20.f : 5.f});
    presentName->text = NameOf(data) + InPink(Format(" × {0}", data.quantity));
}

}  // namespace N7::Present
