/*
 * Fills the views of the lesson screen from a Lesson and its Price, and looks up the player's
 * stock of items. A row keeps copies of both, so that it can later be priced anew or hand them to
 * the dialog. The dialog first compares the present level with the next, then switches to its
 * result view when the reply is in. Coins and items are judged apart: the price's canEnhance
 * governs the button of the row, the stock of items the submit button.
 */
#include "features/quests/brave/BraveViews.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "ui/figures/EffectCreator.h"
#include "ui/figures/SDCharacter.h"

namespace N7::BraveSystem {

using namespace Data;
using namespace Utils;
using Sound::Conductor;
using Sound::SEList;

COMPONENT(ResourceView)
COMPONENT(ItemView)
COMPONENT(ResultView)
COMPONENT(ConfirmDialog)

namespace {

// When no sprite is found, the image keeps what it showed before.
void ShowIcon(engine::Image& image, const Lesson& lesson) {
    if (const engine::Sprite icon = ResourceUtil::GetBraveIcon(lesson.MasterData()->image_id))
        image.sprite = icon;
}

void ShowLevel(const Lesson& lesson, int level, engine::Text& number, engine::Text& effect) {
    number.text = Format("Lv {0}", level);
    effect.text = lesson.MasterData()->GetDescription(level);
}

// A price without items is met even by a player who has no stock record. With 3 needed, a stock of
// 3 passes, while 2 or no record at all fails.
bool HasItems(const Price& require) {
    const auto stock = StockOf(require.itemIdType);
    return require.itemQuantity == 0 || (stock && stock->quantity >= require.itemQuantity);
}

std::string ItemLine(const Price& require) {
    if (require.itemQuantity == 0)
        return "";
    const auto stock = StockOf(require.itemIdType);
    // Needed stands before owned: with 3 needed and 2 in stock the line ends in 3/2 and is
    // coloured, because HasItems fails. A missing stock record counts as 0.
    return Format(HasItems(require) ? "{0}　{1}/{2}" : "{0}　<color=#d8304a>{1}/{2}</color>",
                  OrEmpty(MasterDataStore::GetEvolutionItemData(require.itemIdType)->name),
                  require.itemQuantity, stock ? stock->GetDisplayQuantity() : 0);
}

}  // namespace

// Walks the stock and compares master_id, because the key of the map is not the id that a price
// names. The result shares the stored record, so a change to its quantity changes the player's
// data.
engine::Shared<EvolutionItemData> StockOf(int64_t itemIdType) {
    if (const auto items = DataStore::EvolutionItemData())
        for (const auto& [id, item] : *items)
            if (item->master_id == itemIdType)
                return item;
    return {};
}

void ResourceView::SetQuantity(int value) {
    // The capped value is what is kept: 1200 under a limit of 999 becomes 999, and raising the
    // limit afterwards does not bring 1200 back.
    shown = std::min(displayQuantityLimit, value);
    quantity->text = enableFormat ? ToText(shown, "N0") : ToText(shown);
}

void ResourceView::SetEnableFormat(bool enable) {
    enableFormat = enable;
    SetQuantity(shown);
}

void ResourceView::SetData(int64_t itemIdType) {
    const auto stock = StockOf(itemIdType);
    // The limit must rise before SetQuantity applies it; with the default of 999 a stock of 1500
    // would be cut.
    displayQuantityLimit = 9999;
    SetQuantity(stock ? stock->quantity : 0);
}

void ItemView::SetData(const Lesson& component, const Price& price) {
    comp = component;
    require = price;
    const auto master = component.MasterData();
    nameTxt->text = OrEmpty(master->name);
    datailTxt->text = master->GetDescription(component.level);
    levelTxt->text = Format("Lv {0}<size=24> / {1}</size>", component.level, component.max_level);
    ShowIcon(*iconImg, component);
    // Two limits are at work. With level 5, a max_level of 5 in the lesson and 10 in the master
    // data, the button stays visible but the price disappears. At the master's own limit the
    // button goes too.
    button->node->SetActive(component.level < master->max_level);
    button->interactable = require.canEnhance;
    braveCoinView->node->SetActive(component.level < component.max_level);
    braveCoinView->SetQuantity(require.cost);
}

void ResultView::SetData(const Lesson& data) {
    nameTxt->text = OrEmpty(data.MasterData()->name);
    ShowLevel(data, data.level, *levelTxt, *datailTxt);
}

void ConfirmDialog::SetData(const Price& require, const Lesson& data) {
    confirmView->SetActive(true);
    resultView->node->SetActive(false);
    nameTxt->text = OrEmpty(data.MasterData()->name);
    ShowLevel(data, data.level, *levelTxt, *datailTxt);
    ShowLevel(data, data.level + 1, *nextlevelTxt, *nextDatailTxt);
    ShowIcon(*iconImg, data);
    braveCoinView->SetQuantity(require.cost);
    maxBraveCoinTxt->text = Format("/{0}", UserManager::IData().GetDisplayBraveCoinPoint());
    maxResourceTxt->text = ItemLine(require);
    // Tests the items alone; whether the coins suffice was settled by canEnhance, which enables
    // the row's button that leads here.
    submitButton->interactable = HasItems(require);
}

void ConfirmDialog::RecieveResult(const Lesson& data) {
    confirmView->SetActive(false);
    resultView->node->SetActive(true);
    resultView->SetData(data);
    Conductor::PlaySE(SEList::system_se_005);
    // Without a figure there is no image id to choose a voice by, so the line is spoken only when
    // one was created.
    if (auto* figure = EffectCreator::CreateSDCharacter(charaTarget.get())) {
        figure->SetHappy();
        Sound::SoundUtil::Speak(Format("{0}{1:00}", SEList::bb_powerup, figure->SdcharaImageID));
    }
}

}  // namespace N7::BraveSystem
