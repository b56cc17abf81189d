/*
 * Plays the rewards of a win step by step: the stars earned, the rank bar, the coins, the boxes
 * and the TPoint count. Setup fills the widgets and starts the counters at their values from
 * before the gain, Play shows the panel, and OnShowAnimationFinish starts a chain of routines in
 * which each step awaits the next. `running` holds that chain and `currentState` names its present
 * step, so that OnSkip can stop it, show how the step ends and begin the following one. Setup must
 * come before Play, because the steps read `p`, `items` and `earnedStars`.
 */
#include "features/quests/result/ItemPanel.h"

#include <algorithm>

#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "battle/kernel/BattleUtil.h"
#include "data/player/ClubWorkingData.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

using namespace N7::Data;
using engine::Seconds;
using N7::Sound::SoundUtil;

namespace Battle::BattleResult::UI {

COMPONENT(BattleResultClearBonusInfo)
COMPONENT(BattleResultTreasureItemInfo)
COMPONENT(BattleResultItemPanelController)

namespace {

constexpr int32_t MostOrders = 99;
// Serves both as the delay before a box opens and as the length of the slide, so a row that has to
// move arrives just as its box opens.
constexpr float OpeningSeconds = 0.5f;

std::string Grouped(int32_t number) {
    return Format("{0:N0}", number);
}

// Points of events and of the exchange have no widget of their own.
bool ShowPicture(ItemCategory category, int64_t id, engine::Node& place) {
    // The result depends on the record alone. A record without a node gets a plain ItemThumbnail,
    // and only an id without a record counts as having no picture.
    const Thumbnail made = CreateThumbnail(category, id, &place);
    if (auto* card = made.node ? made.node->Get<CardThumbnail>() : nullptr)
        card->SetEvolutionBgs(false);
    if (made.record && !made.node) {
        ItemThumbnail& plain = ItemThumbnail::Create(&place);
        plain.SetData(made.record);
        FitThumbnail(*plain.node);
    }
    return made.record != nullptr;
}

}  // namespace

// --- A star

engine::Routine BattleResultClearBonusInfo::Play() {
    anime->SetBool("Show", true);
    BattleUtil::PlaySound(N7::Sound::SEList::battle_se_075);
    // OnShowAnimationFinish sets the flag. Until then the chain stands still, which makes the
    // stars appear one after the other.
    co_await engine::Until([this] { return isShown; });
}

void BattleResultClearBonusInfo::Skip() {
    anime->PlayFrom("Show", 1);
}

// --- A box

bool BattleResultTreasureItemInfo::Setup(const ItemInfo& item) {
    info = item;
    clearFrame->SetActive(info.clearItem);
    dropOpenAnime->SetActive(false);
    stackText->text = Format("×{0:N0}", info.quantity);
    // A rarity of 3 lights stars 0, 1 and 2 and switches the others off.
    for (size_t i = 0; i < stars.size(); ++i)
        stars[i]->SetActive(static_cast<int32_t>(i) < info.itemRare);
    const bool hasPicture = ShowPicture(info.itemCategory, info.itemId, *itemThumnailRoot);
    if (!hasPicture)
        engine::LogWarning("no picture for " + info.ToString());
    // SetOpen reads `info`, so it has to come after the assignment above.
    SetOpen(false);
    return hasPicture;
}

void BattleResultTreasureItemInfo::SetOpen(bool isOpen) {
    // A clear item is always shown in the black box, whatever its dropBoxType says; the other
    // three boxes are for the remaining items. Once open, no box is left and the picture and the
    // count take its place.
    const auto holds = [&](DropBoxType box) { return !isOpen && !info.clearItem && info.dropBoxType == box; };
    blackBox->SetActive(!isOpen && info.clearItem);
    goldBox->SetActive(holds(DropBoxType::Gold));
    silverBox->SetActive(holds(DropBoxType::Silver));
    tobbleBox->SetActive(holds(DropBoxType::Tobble));
    ScenarioEventBonusLabel->SetActive(isOpen && info.isEventBonus);
    stackText->node->SetActive(isOpen);
    itemThumnailRoot->SetActive(isOpen);
}

void BattleResultTreasureItemInfo::Play() {
    dropOpenAnime->SetActive(true);
    // Runs apart from the panel's routine, so stopping that routine doesn't keep a box that has
    // started from opening. If Skip came first, this only sets the same open state again.
    engine::Sequence(this).Interval(OpeningSeconds).Append([this] { SetOpen(true); }).InRealTime();
}

void BattleResultTreasureItemInfo::Skip() {
    dropOpenAnime->SetActive(false);
    SetOpen(true);
}

// --- The panel

void BattleResultItemPanelController::Setup(const BattleResultItemPanelParameter& param) {
    p = param;
    SetupStars();
    expInfo->Setup(p.prevUserRank, p.nextUserRank, p.addExp, p.currentExp);
    addMoneyText->text = Grouped(p.addMoney);
    // The data holds the total after the gain. With 1000 coins now and 300 gained, the text starts
    // at 700 and PlayMoneyAnimation counts up from there.
    currentMoneyText->text = Grouped(p.currentMoney - p.addMoney);
    TPointRoot->SetActive(p.addTPoint >= 1);
    addTPointText->text = Grouped(p.addTPoint);
    currentTPointText->text = Grouped(p.currentTPoint - p.addTPoint);
    scrollView->SetEnabled(false);
    if (nextButton)
        nextButton->SetActive(false);

    for (const auto& item : p.items) {
        engine::Node& entry = engine::Instantiate(*itemTemplate, itemTemplate->Parent());
        entry.SetActive(true);
        // An entry without a picture is removed before it reaches `items` or the order count, so
        // OpenBoxes leaves no gap for it.
        if (!entry.Get<BattleResultTreasureItemInfo>()->Setup(item)) {
            engine::Destroy(&entry);
            continue;
        }
        UpdateClubOrderQuantity(item);
        items.push_back(entry.Get<BattleResultTreasureItemInfo>());
    }
}

void BattleResultItemPanelController::SetupStars() {
    for (const auto& [star, isEarned] : {std::pair{scenarioBonusStarObj, p.scenarioBonus},
                                         {speedBonusStarObj, p.speedBonus},
                                         {nodeadBonusStarObj, p.nodeadBonus}})
        if (star && isEarned)
            earnedStars.push_back(star);
}

// Writes the gain into the shared player data, not just onto the screen. `p.isCounted` keeps it
// from being added a second time.
void BattleResultItemPanelController::UpdateClubOrderQuantity(
    const BattleResultItemPanelParameter::ItemInfo& item) {
    const auto orders = DataStore::ClubWorkingOrderData();
    if (item.itemCategory != ItemCategory::ClubWoirkingOrder || !orders || p.isCounted)
        return;
    for (const auto& [id, order] : *orders) {
        if (order->master_id != item.itemId)
            continue;
        // Holding 95 and gaining 4 gives 99 and no notice. Gaining 10 would give 105, so the
        // notice appears and 99 is stored.
        if (order->quantity + item.quantity > MostOrders)
            itemNotice->SetActive(true);
        order->quantity = std::min<int32_t>(order->quantity + item.quantity, MostOrders);
        return;
    }
}

void BattleResultItemPanelController::Play() {
    currentState = State::ShowAnimation;
    node->SetActive(true);
}

// Only one chain may run at a time. The old one is stopped first, or two chains would both set
// `currentState` and the texts.
void BattleResultItemPanelController::Begin(engine::Routine step) {
    Stop(running);
    running = Start(std::move(step));
}

void BattleResultItemPanelController::OnShowAnimationFinish() {
    // The check lets the animation's call start the chain only while the panel is still opening.
    if (currentState == State::ShowAnimation)
        Begin(PlayClearBonus());
}

engine::Routine BattleResultItemPanelController::PlayClearBonus() {
    currentState = State::ShowClearBonus;
    for (const auto& star : earnedStars)
        co_await star->Play();
    co_await PlayRankExpAnimation();
}

engine::Routine BattleResultItemPanelController::PlayRankExpAnimation() {
    currentState = State::ShowExp;
    // The bar stops at each new rank until `resume` is called, and that happens when the rank
    // panel is closed. The await therefore lasts through all the rank panels.
    co_await expInfo->Play(
        [this](int32_t level, Callback resume) { RankupAnimationCB(level, std::move(resume)); });
    co_await Seconds{WaitMoneyAnimation};
    co_await PlayMoneyAnimation();
}

void BattleResultItemPanelController::RankupAnimationCB(int32_t level, Callback cb) {
    if (rankupSpeaker != 0)
        SoundUtil::Speak(Format("rankup_{0:00}", rankupSpeaker));
    // For a rank without a step the panel calls back at once, so the bar goes on without a stop.
    rankupPanelCtr->Play(level, [this, cb] {
        rankupPanelCtr->End();
        cb();
    });
}

// Coins and TPoint share `moneySeq`, which works because their steps never overlap. It is kept as
// a member so that OnSkip and End can complete it.
engine::Tween BattleResultItemPanelController::CountUp(engine::Ref<engine::Text> text, int32_t gained,
                                                       int32_t now) {
    moneySeq = engine::Animate(this, now - gained, now, AddMoneyAnimationTime,
                               [text](int32_t count) { text->text = Grouped(count); });
    TickWhile(moneySeq);
    return moneySeq;
}

engine::Routine BattleResultItemPanelController::PlayMoneyAnimation() {
    currentState = State::ShowMoney;
    co_await CountUp(currentMoneyText, p.addMoney, p.currentMoney);
    co_await Seconds{WaitItemOpenBefore};
    co_await PlayItemAnimation();
}

engine::Routine BattleResultItemPanelController::PlayItemAnimation() {
    currentState = State::ShowItem;
    if (opensBoxes)
        co_await OpenBoxes();
    if (p.currentTPoint > 0)
        co_await PlayTPointAnimation();
    co_await Seconds{WaitNextPanel};
    OnFinish();
}

engine::Routine BattleResultItemPanelController::OpenBoxes() {
    engine::Node* content = itemTemplate->Parent();
    const float step = itemTemplate->Size().x, visible = content->Parent()->Size().x;
    for (size_t i = 0; i < items.size(); ++i) {
        // Slides only when the box would lie past the visible edge. With boxes 100 wide and 450
        // visible, box 3 ends at 400 and nothing moves; box 4 ends at 500, so the content goes to
        // -50.
        if (const float beyond = step * static_cast<float>(i + 1) - visible; beyond > 0)
            SlideXTo(content, -beyond, OpeningSeconds);
        items[i]->Play();
        co_await Seconds{WaitItemNextOpen};
    }
    // Scrolling by hand stays off until here, as it would work against the slide.
    scrollView->SetEnabled(true);
}

engine::Routine BattleResultItemPanelController::PlayTPointAnimation() {
    currentState = State::ShowTPoint;
    co_await CountUp(currentTPointText, p.addTPoint, p.currentTPoint);
    co_await Seconds{WaitItemOpenBefore};
}

void BattleResultItemPanelController::OnFinish() {
    // Set before the callback, so that an End called from it finds the steps finished and doesn't
    // cut them short again.
    currentState = State::Finished;
    skipButton->SetActive(false);
    if (onFinish)
        onFinish();
}

// Of several new ranks the last one is still shown.
void BattleResultItemPanelController::SkipRank() {
    // The chain is stopped before the bar is skipped, so that it can't go on to the coins by
    // itself while a rank panel is still due.
    Stop(running);
    expInfo->Skip();
    rankupPanelCtr->End();
    // Steps are keyed by the rank that is left. From rank 10 to 12 the last key is 11, so once
    // PlayedLevel is 11 that panel has been seen and the coins follow directly.
    if (p.prevUserRank >= p.nextUserRank || rankupPanelCtr->PlayedLevel >= p.nextUserRank - 1)
        return Begin(PlayMoneyAnimation());
    // OnSkip does nothing in this state, so the last rank panel stays until its own callback
    // starts the coins.
    currentState = State::Wait;
    RankupAnimationCB(p.nextUserRank - 1, [this] { Begin(PlayMoneyAnimation()); });
}

void BattleResultItemPanelController::OnSkip() {
    switch (currentState) {
        case State::ShowClearBonus:
            for (const auto& star : earnedStars)
                star->Skip();
            return Begin(PlayRankExpAnimation());
        case State::ShowExp:
            return SkipRank();
        case State::ShowMoney:
            Stop(running);
            // Completing the tween puts the final sum on screen; stopping the routine alone would
            // leave the text wherever the count had got to.
            moneySeq.Complete();
            return Begin(PlayItemAnimation());
        case State::ShowItem:
            Stop(running);
            if (opensBoxes)
                for (const auto& item : items)
                    item->Skip();
            scrollView->SetEnabled(true);
            currentTPointText->text = Grouped(p.currentTPoint);
            return OnFinish();
        default:
            return;
    }
}

// Doesn't call onFinish. The rank panel is closed in either case, and the next button appears only
// here, not in OnFinish.
void BattleResultItemPanelController::End() {
    if (currentState != State::Finished) {
        Stop(running);
        expInfo->Skip();
        moneySeq.Complete();
    }
    if (nextButton)
        nextButton->SetActive(true);
    rankupPanelCtr->End();
}

}  // namespace Battle::BattleResult::UI
