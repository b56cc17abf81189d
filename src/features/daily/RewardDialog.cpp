/*
 * Fills the dialog from one bonus: a title by category, then the item received today with its
 * icon, name and words. The title's text is set first, because later steps fill it in or replace
 * it.
 */
#include "features/daily/RewardDialog.h"

#include "app/text/TextIds.h"
#include "features/daily/LoginBonusSlot.h"

COMPONENT(RewardDialog)

using N7::Data::BonusCategory;
using N7::Data::LoginBonusData;

void RewardDialog::Setup(const LoginBonusData& bonus) {
    const auto category = static_cast<BonusCategory>(bonus.bonus_category_id);
    const auto own = idDictionary.find(category);
    title->SetTextDataId(own == idDictionary.end() ? N7::Utils::TextData::IDs::LoginBonus_Default
                                                   : own->second);
    if (category == BonusCategory::Custom)
        FormatConnector = "???";
    const auto item = std::ranges::find(bonus.items, LoginBonusSlot::ReceivedNow,
                                        &LoginBonusData::BonusItem::aquired_status);
    // With nothing received today only the title has been set; the other parts keep what the
    // layout gave them.
    if (item == bonus.items.end())
        return;
    itemName->text = LoginBonusThumbnail::Create(*iconSlot).SetData(*item);
    if (!bonus.note.empty())
        words->text = bonus.note;
    // Set after the note, and so replaces it when both apply.
    if (bonus.lacked_room)
        words->text = "持ちきれない分は、プレゼントボックスに届けました。";
    if (category == BonusCategory::Continue)
        title->Format(item->days);
    else if (category == BonusCategory::StartDash)
        title->text = bonus.name;
}
