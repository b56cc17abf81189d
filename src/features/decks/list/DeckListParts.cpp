/*
 * Shows a leader's skill with a shortened name and passes the full name on to a dialog when asked;
 * it also switches the favourite button's touch on and off.
 */
#include "features/decks/list/DeckListParts.h"

#include "app/text/StringUtil.h"
#include "data/master/SkillTables.h"
#include "engine/controls/Button.h"
#include "features/common/SkillInfoDisplay.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Deck {

COMPONENT(DeckFavoriteButton)
COMPONENT(LeaderSkillItem)
COMPONENT(ConfirmAutoFormationDialog)

void DeckFavoriteButton::Interactable(bool interactable) {
    node->Get<engine::Button>()->interactable = interactable;
}

void LeaderSkillItem::Show(Data::Row<Data::MasterPassiveSkillData> skill) {
    node->SetActive(static_cast<bool>(skill));
    if (!skill)
        return;
    // Kept whole for the dialog, because the label below gets only the limited name.
    fullName = Data::OrEmpty(skill->name);
    skillName->text = Utils::StringUtil::LimitString(fullName, 12);
    skillDesc->text = skill->ReplaceInfo(skill->detail, 1);
}

void LeaderSkillItem::OnPressOpenSkillDetailDialog() {
    Dialog<SkillInfoDisplay>(ModalCreatorTemplatesName::SkillDetailsDialog,
                             [name = fullName, detail = skillDesc->text](SkillInfoDisplay& display) {
                                 display.SetData(Data::SkillCategory::Leader, name, detail, 0,
                                                 Data::Element::All);
                             });
}

}  // namespace N7::Deck
