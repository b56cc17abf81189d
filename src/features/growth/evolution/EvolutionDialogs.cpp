/*
 * Prices an evolution and fills the dialog bodies that show it. A Bill reads the recipe, the purse
 * and the item cache once, when it is built, and works out the balances that would remain. The
 * pages only display that Bill, and ConsumeResource later writes its balances into the cache. They
 * are absolute values and not differences, so purse and items must not change between building a
 * Bill and consuming it.
 */
#include "features/growth/evolution/EvolutionDialogs.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "engine/base/Strings.h"

namespace N7::Card::Evolution {

using namespace Data;

namespace {

// Compares master ids, because afterItemStas and the cache go by the player's own item ids. Null
// means that he has none, which Bill counts as 0.
engine::Shared<EvolutionItemData> FirstOwned(int64_t masterId) {
    for (const auto& [id, item] : *DataStore::EvolutionItemData())
        if (item->master_id == masterId)
            return item;
    return nullptr;
}

// The first line of a stone's description says what it is for, the others where it comes from. Descriptions
// are written in the plain style, and dialogs in the polite one.
std::string SourceOf(const MasterEvolutionItemData& kind) {
    const std::string description = OrEmpty(kind.description);
    const size_t end = description.find('\n');
    // A description of one line gives no source. Bill::source then stays empty, and the next
    // material that is short gets its chance.
    if (end == description.npos)
        return "";
    return ::Format("{0}は、{1}", OrEmpty(kind.name),
                    engine::Replaced(description.substr(end + 1), "手に入る。", "手に入ります"));
}

// Each line in the row at its place; the other rows are hidden.
void ShowLines(const engine::Node& container, std::span<const std::optional<ItemCountData>> lines) {
    // Rows are matched by the order in which they are found. With places 1 and 3 filled, row 2
    // stays hidden and leaves a gap.
    size_t index = 0;
    for (ItemCountDisplay* row : container.GetAllInChildren<ItemCountDisplay>(true)) {
        row->SetActive(false);
        if (index < lines.size() && lines[index])
            row->SetData(*lines[index]);
        ++index;
    }
}

// Some forms bring a support skill of their own. It takes over the level that the card has trained.
std::string NewSkill(const CardData& card, const MasterCardData& next) {
    const auto skill = card.support_skill_id == next.support_skill_id
                           ? nullptr
                           : MasterDataStore::GetPassiveSkillData(next.support_skill_id);
    if (!skill)
        return "";
    return ::Format("サポートスキルが「{0}」に変わります\n{1}", OrEmpty(skill->name),
                    skill->ReplaceInfo(skill->detail, card.support_skill_level));
}

}  // namespace

COMPONENT(EvolutionConfirmPage)
COMPONENT(ConfirmEvolutionContent)
COMPONENT(EvolutionResultPage)

Bill::Bill(const MasterCardData& cardMaster) {
    const auto recipe = MasterDataStore::GetEvolutionRecipe(cardMaster.evolution_recipe_id);
    cost = recipe->cost;
    resultValue = *UserManager::IData().GameCoinPoint - cost;
    const std::array ids{recipe->resource_1_id, recipe->resource_2_id, recipe->resource_3_id};
    const std::array amounts{recipe->resource_1_amount, recipe->resource_2_amount, recipe->resource_3_amount};
    for (size_t i = 0; i < lines.size(); ++i) {
        // Id 0 marks an unused place of the recipe. Its line stays empty, and CanBePaid passes
        // over it.
        if (ids[i] == 0)
            continue;
        const auto kind = MasterDataStore::GetEvolutionItemData(ids[i]);
        const auto owned = FirstOwned(ids[i]);
        lines[i] = {OrEmpty(kind->name), owned ? owned->quantity : 0, amounts[i], kind->image_id};
        if (source.empty() && lines[i]->quantity < amounts[i])
            source = SourceOf(*kind);
        // Goes below zero when the material is short: 3 owned and 5 needed leave -2. So
        // ConsumeResource may only follow a CanBePaid that was true.
        if (owned)
            afterItemStas[owned->id] = owned->quantity - amounts[i];
    }
}

bool Bill::CanBePaid() const {
    // Having exactly enough will do, for materials as for coins: 5 of 5 is not short, and 0 coins
    // may remain.
    const auto isShort = [](const auto& line) { return line && line->quantity < line->needAmount; };
    return resultValue >= 0 && std::ranges::none_of(lines, isShort);
}

void Bill::ConsumeResource() const {
    UserManager::IData().GameCoinPoint = resultValue;
    for (const auto& [id, item] : *DataStore::EvolutionItemData())
        if (afterItemStas.contains(item->id))
            item->quantity = afterItemStas.at(item->id);
}

void EvolutionConfirmPage::SetData(const CardData& card, const Bill& bill) {
    const auto master = card.MasterData();
    const auto next = MasterDataStore::GetCardData(master->evolution_card_id);
    cardNameDisplay->SetData(card, false);
    beforeCardInfo->SetData(card);
    afterCardInfo->SetData(card, *next);
    grayOut->SetActive(master->image_id != next->image_id);
    coinDisplay->SetData(bill.cost);
    ShowLines(*itemCountDisplayContainer, bill.lines);
    // Both conditions must hold for the button: the highest level of the present form, and a Bill
    // that can be paid.
    const bool isGrown = card.level >= master->max_level;
    submit->interactable = isGrown && bill.CanBePaid();
    // Must come before the notice is put together below, since it writes the notice too. For a
    // grown card NewSkill then replaces that text, even with an empty one.
    if (next->evolution_level > LastEvolutionLevel)
        SpeakOfLimitBreak();
    if (isGrown)
        notice->text = NewSkill(card, *next);
    // The source fills an empty notice, or follows on a new line while the card still has to grow.
    // A grown card with a new skill shows the skill alone.
    if (notice->text.empty())
        notice->text = bill.source;
    else if (!isGrown && !bill.source.empty())
        notice->text += '\n' + bill.source;
}

void EvolutionConfirmPage::SpeakOfLimitBreak() {
    title->text = "限界突破";
    notice->text = "レベルが最大になると限界突破できます";
    submit->node->GetInChildren<engine::Text>(true)->text = "限界突破する";
}

void ConfirmEvolutionContent::SetData(const Bill& bill) {
    consumeCoinDisplay->SetData(bill.cost);
    auto lines = bill.lines;
    // Closes the gaps that the first dialog keeps: {A, none, B} becomes {A, B, none}. It works on
    // a copy, and the stable variant keeps the materials in the recipe's order.
    std::ranges::stable_partition(lines, [](const auto& line) { return line.has_value(); });
    ShowLines(*itemCountDisplayContainer, lines);
}

void EvolutionResultPage::SetData(const EvolutionAnimationData& data) {
    title->text = data.IsLimitBreak() ? "限界突破！" : "進化成功！";
    cardNameDisplay->SetData(*data.Card, false);
    cardInfoDisplay->SetData(*data.Card, *data.OldCard);
}

}  // namespace N7::Card::Evolution
