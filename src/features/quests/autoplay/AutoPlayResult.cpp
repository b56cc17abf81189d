#include "features/quests/autoplay/AutoPlayResult.h"

#include "app/text/Format.h"
#include "data/api/Quests.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "features/common/CreateThumbnail.h"
#include "ui/dialogs/Dialog.h"

namespace N7::AutoPlay {

using namespace Data;

COMPONENT(AutoPlayResultGetCardExp)
COMPONENT(AutoPlayResultGetReward)
COMPONENT(AutoPlayResultGetItem)
COMPONENT(AutoPlayResultEntry)
COMPONENT(AutoPlayResult)

namespace {

constexpr size_t AnimatedEntries = 18;
constexpr float EntryInterval = 0.07f, EntrySeconds = 0.3f;

AutoPlayResultEntry& AddEntry(const AutoPlayResultBase& page) {
    return *engine::Instantiate(*page.entry, page.content.get()).Get<AutoPlayResultEntry>();
}

void ShowGrowth(AutoPlayResultEntry& entry, const auto& grown) {
    const bool hasRisen = grown.level > grown.before_level;
    entry.value->text =
        hasRisen ? Format("Lv.{0} → {1}", grown.before_level, grown.level) : Format("Lv.{0}", grown.level);
    entry.gain->text = Format("EXP +{0:N0}", grown.exp - grown.before_exp);
    entry.levelUp->SetActive(hasRisen);
}

void ShowCard(AutoPlayResultEntry& entry, const auto& card) {
    entry.title->text = CreateThumbnail(ItemCategory::Card, card.master_id, entry.thumbnail.get()).name;
    ShowGrowth(entry, card);
}

// Each kind once, in the order in which they were found.
std::vector<BattleResultDropRewards> Gathered(const std::vector<BattleResultDropRewards>& drops) {
    std::vector<BattleResultDropRewards> kinds;
    for (const BattleResultDropRewards& drop : drops) {
        if (drop.discarded)
            continue;
        const auto same = std::ranges::find_if(kinds, [&](const auto& kind) {
            return kind.item_category == drop.item_category && kind.item_master_id == drop.item_master_id;
        });
        if (same == kinds.end())
            kinds.push_back(drop);
        else
            same->quantity += drop.quantity;
    }
    return kinds;
}

}  // namespace

void AutoPlayResultBase::OnShow() {
    const auto entries = content->GetAllInChildren<AutoPlayResultEntry>(true);
    for (size_t i = 0; i < std::min(entries.size(), AnimatedEntries); ++i) {
        engine::Node* shown = entries[i]->node;
        shown->SetScale({0, 0, 1});
        engine::Sequence(shown)
            .Insert(EntryInterval * static_cast<float>(i),
                    ScaleTo(shown, 1, EntrySeconds).With(engine::Ease::OutBack))
            .InRealTime();
    }
}

void AutoPlayResultGetCardExp::OnInitialize(const Entities::QuestResult& result) {
    const auto pairs = result.battle_result->deck.value_or(BattleResultDeck()).cards;
    for (const BattleResultCard& pair : pairs)
        ShowCard(AddEntry(*this), pair);
    for (const BattleResultCard& pair : pairs)
        if (pair.support)
            ShowCard(AddEntry(*this), *pair.support);
}

void AutoPlayResultGetReward::OnInitialize(const Entities::QuestResult& result) {
    const auto& user = result.battle_result->user;
    if (!user)
        return;
    AutoPlayResultEntry &rank = AddEntry(*this), &coins = AddEntry(*this);
    rank.title->text = "プレイヤー";
    rank.thumbnail->Get<engine::Image>()->sprite = engine::Sprite::Find("ui/star");
    ShowGrowth(rank, *user);
    coins.title->text = "コイン";
    coins.value->text = ToText(user->money, "N0");
    coins.gain->text = "+" + ToText(user->money - user->before_money, "N0");
}

void AutoPlayResultGetItem::OnInitialize(const Entities::QuestResult& result) {
    const auto kinds = Gathered(result.battle_result->drop_rewards);
    itemNumText->text =
        kinds.empty() ? "何も見つかりませんでした" : Format("見つけたもの　{0}種類", kinds.size());
    for (const BattleResultDropRewards& kind : kinds) {
        AutoPlayResultEntry& found = AddEntry(*this);
        found.title->text =
            CreateThumbnail(kind.item_category, kind.item_master_id, found.thumbnail.get()).name;
        found.gain->text = "×" + ToText(kind.quantity, "N0");
    }
}

void AutoPlayResult::Initialize(const Entities::QuestResult& result) {
    if (const auto chapter = MasterDataStore::GetChapterData(result.chapter.master_id, true))
        stageNumberText->text = OrEmpty(chapter->name);
    if (const auto episode = MasterDataStore::GetEpisodeData(result.episode.master_id, true))
        stageText->text = OrEmpty(episode->name);
    for (const auto& view : viewList)
        view->OnInitialize(result);
    Setup();
}

void AutoPlayResult::Setup() {
    for (const auto& view : viewList)
        view->node->SetActive(view == viewList[page]);
    viewList[page]->OnShow();
}

void AutoPlayResult::NextState() {
    if (page + 1 == viewList.size())
        return CloseDialog(*this, true);
    ++page;
    Setup();
}

}  // namespace N7::AutoPlay
