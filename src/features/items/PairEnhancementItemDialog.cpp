/*
 * Lists the food of pairs in a dialog, sorted and filtered as the shared setting says. SetData
 * takes the records and the setting and connects the sort menu, the filter panel and the changes
 * of the store to SetThumbnail, which filters, sorts and rebuilds the cells. The panel writes its
 * choices straight into the setting through SaveState, but the list follows only when the panel
 * closes with success or something else redraws it.
 */
#include "features/items/PairEnhancementItemDialog.h"

#include "app/text/TextIds.h"
#include "data/player/DataStore.h"
#include "ui/lists/EmptyScrollPlaceholder.h"
#include "ui/lists/SortButton.h"

namespace N7::Itemlist {

COMPONENT(PairEnhancementItemNode)
COMPONENT(PairEnhancementItemDialog)

using Utils::TextData;
using View::Thumb::SettingView;
using View::Thumb::ThumbnailListView;
using IDs = TextData::IDs;

void PairEnhancementItemNode::SetData(const Noodles& item) {
    leftCharacterIcon->Setup(item->PrimaryAvailableId());
    rightCharacterIcon->Setup(item->SecondaryAvailableId());
    quantity->text = Format("×{0}", item->quantity);
    disposalButton->interactable = item->quantity > 0;
}

void PairEnhancementItemDialog::SetData(std::vector<Noodles> items,
                                        engine::Shared<PairItemDialogSetting> kept) {
    // Both must be set before anything below, since the menu and SetThumbnail read them.
    data = std::move(items);
    setting = std::move(kept);
    Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(*view->scrollRect, IDs::Nothing_Item);
    view->SetMenu(setting->settingOrder);
    view->SetChangeParameter(nullptr);
    view->AsChangeOrderObservable().Subscribe(this, [this](ThumbnailListView::OrderType order) {
        setting->settingOrder = order;
        SetThumbnail();
    });
    Data::DataStore::Changes(Data::PlayerList::EnhancementItems).AtEndOfFrame().Subscribe(this, [this] {
        SetThumbnail();
    });
    // The panel's callbacks run later, when this dialog may be gone, so they hold a reference that
    // they can test and not a bare this.
    const engine::Ref<PairEnhancementItemDialog> self(this);
    view->settingView = ModalObject::CreateModal("Lists/SettingView")
                            ->OnInit([self](ModalComponents& parts, const auto&, const auto&) {
                                if (self)
                                    self->SetUpPanel(*parts["base"]->FetchComponent<SettingView>());
                            })
                            ->OnSuccess([self](ModalComponents&) {
                                if (self)
                                    self->SetThumbnail();
                            });
    SetThumbnail();
}

void PairEnhancementItemDialog::SetThumbnail() {
    const auto shown = engine::MakeShared<std::vector<Noodles>>(FilterData());
    // A negative result puts a before b. Equal records keep the order in which they came.
    std::ranges::stable_sort(
        *shown, [this](const Noodles& a, const Noodles& b) { return view->GetSortResult(a->id, b->id) < 0; });
    for (const auto& thumb : view->SetThumbnail<Noodles>(shown, *original)) {
        auto* cell = static_cast<PairEnhancementItemNode*>(thumb.get());
        // The cells share the sorted list and look up their index at the click, so the index must
        // be into this list and not into data.
        cell->disposalButton->Clicked().Subscribe(cell, [cell, shown] {
            Utils::ModalUtil::DisposeEnhacementItem(shown->at(cell->DataIndex()), {});
        });
    }
    narrowIconView->SetActive(CheckInit());
}

// The character who was chosen first comes to stand first on each record.
std::vector<Noodles> PairEnhancementItemDialog::FilterData() const {
    if (CheckInit())
        return data;
    const auto& chosen = setting->settingCharaType;
    std::vector<Noodles> passed;
    for (const Noodles& item : data) {
        const auto isOfPair = [&](PlayerCharaType type) {
            const auto character = static_cast<int64_t>(type);
            return character == item->PrimaryAvailableId() || character == item->SecondaryAvailableId();
        };
        if (!std::ranges::all_of(chosen, isOfPair))
            continue;
        // This changes the shared record itself, not a copy; the cell's SetData then reads the two
        // ids from it.
        item->SetChangeAvailableId(static_cast<int64_t>(chosen.front()));
        passed.push_back(item);
    }
    return passed;
}

void PairEnhancementItemDialog::SetUpPanel(SettingView& panel) {
    panel.SetTitle(TextData::Get(IDs::Cl_Filterling).text);
    panel.SetReset([this, &panel] {
        setting->settingCharaType = {PlayerCharaType::All};
        // The buttons are built anew, so that they show the setting that was just reset.
        SetSortDaialog(panel);
    });
    SetSortDaialog(panel);
}

void PairEnhancementItemDialog::SetSortDaialog(SettingView& panel) {
    const auto switched = [this, &panel](PlayerCharaType type, bool on) { SaveState(panel, type, on); };
    // Runs again after a reset, so the old buttons must go first. charaComponent is then replaced
    // as well, because SaveState looks for its buttons there.
    panel.Clear();
    charaComponent = &panel.InsertSortItem<PlayerCharaType>(
        TextData::Get(IDs::Character).text, SettingView::CharacterFilterButton,
        SettingView::CharacterFilterColumn, switched, setting->settingCharaType, {},
        TextData::Get(IDs::Cl_Filterling).text);
}

// A third character takes the place of the one who was chosen first.
void PairEnhancementItemDialog::SaveState(SettingView& panel, PlayerCharaType type, bool isAdd) {
    auto& chosen = setting->settingCharaType;
    SettingView::Choose(chosen, type, isAdd);
    // With 1 and 2 chosen, adding 3 gives 1, 2, 3; the first is erased, 2 and 3 stay, and the
    // button of 1 goes off. The name is taken before the erase, as front() is another character
    // afterwards. The erase comes before the button is switched, so a call back into SaveState
    // would find only two left.
    if (chosen.size() > 2) {
        const std::string oldest = engine::WriteText(chosen.front());
        chosen.erase(chosen.begin());
        for (auto* button : charaComponent->GetSortButtons())
            if (button->ButtonType == oldest)
                button->ToggleComponent().SetOn(false);
    }
    panel.SetToggleState(std::vector(chosen));
    panel.SetState(!CheckInit());
}

}  // namespace N7::Itemlist
