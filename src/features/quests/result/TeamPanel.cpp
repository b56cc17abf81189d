/*
 * Shows the pairs of cards and runs their gains: first the cards' experience, then the relation
 * between the two. TeamPanel gives each pair a row and holds the steps that both controllers
 * share, as one chain of routines in `running`, with `currentState` telling OnSkip where it
 * stands. After a battle the controller puts the opening animation and the rank badges before that
 * chain; after tickets it begins with the cards. Setup must come first, since it decides which
 * rows are enabled.
 */
#include "features/quests/result/TeamPanel.h"

#include <algorithm>

#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "battle/kernel/BattleUtil.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"

using N7::Sound::SEList;

namespace Battle::BattleResult::UI {

COMPONENT(BattleResultCharacterInfo)
COMPONENT(BattleResultRankBonusInfo)
COMPONENT(BattleResultPairController)
COMPONENT(TeamPanel)
COMPONENT(BattleResultTeamPanelController)
COMPONENT(AutoPlayResultTeamPanelController)

// --- A card

void BattleResultCharacterInfo::Setup(const std::optional<BattleResultCharaParameter>& p,
                                      bool isRelationDisable, bool isAutoPlay) {
    // Remembered so that Play and both skips leave an empty slot alone, and a pair can treat its
    // two cards alike without checking them.
    isDisable = !p;
    node->SetActive(!isDisable);
    if (isDisable)
        return;
    expInfo->Setup(p->prevLevel, p->currentLevel, p->maxLevel, p->addExp, p->currentExp, p->levelCategory,
                   isRelationDisable, isAutoPlay);
    const auto face = CreateThumbnail(N7::Data::ItemCategory::Card, p->id, carcThumbnailRoot.get()).node;
    if (auto* const thumbnail = face->Get<CardThumbnail>())  // none for a card that the tables lack
        thumbnail->SetEvolutionBgs(false);
    // The large picture is optional. The card is looked up only where there is an image to fill,
    // and an unknown card leaves the sprite as it is.
    if (const auto card = charaImage ? BattleUtil::FindCard(p->id) : nullptr)
        charaImage->sprite = N7::GameResourceManager::Instance()->GetCardCharacterImage(card->image_id);
    // Stays hidden as a pattern. Each level gained plays its own copy, so quick level-ups don't
    // cut one another's effect off.
    levelupObject->SetActive(false);
}

engine::Tween BattleResultCharacterInfo::Play() {
    if (isDisable)
        return {};
    return expInfo->Play([this] {
        BattleUtil::PlaySoundRx(SEList::battle_se_085);
        PlayCopyOf(*levelupObject);
    });
}

void BattleResultCharacterInfo::Skip() {
    if (!isDisable)
        expInfo->Skip();
}

void BattleResultCharacterInfo::AutoClearAnimationSkip() {
    if (!isDisable)
        expInfo->AutoClearAnimationSkip();
}

// --- The badge

void BattleResultRankBonusInfo::Setup(int32_t rank) {
    if (rank < 1)
        engine::LogWarning(Format("rank value is under 1.[{0}]", rank));
    // Ranks count from 1: rank 3 takes image 2. Rank 0 is logged and takes image 0, and a rank
    // beyond the list gets an empty sprite and a hidden image.
    const size_t index = static_cast<size_t>(std::max(rank, 1) - 1);
    rankImage->sprite = index < rankImages.size() ? rankImages[index] : engine::Sprite();
    rankImage->node->SetActive(index < rankImages.size());
    // Formatted twice: the inner call turns 2 into 2.0, and the text's own pattern is put around
    // that.
    mvpText->Format(Format("{0:0.0}", rank));
    node->SetActive(false);
    isDisable = false;
}

engine::Routine BattleResultRankBonusInfo::Play() {
    // ShowRanks plays the badge of every row without asking whether the row is enabled, so this
    // flag ends the routine at once where there is nothing to show.
    if (isDisable)
        co_return;
    node->SetActive(true);
    BattleUtil::PlaySoundRx(SEList::battle_se_084);
    co_await engine::Until([this] { return isShown; });
}

void BattleResultRankBonusInfo::Skip() {
    // A badge that hasn't been played is still inactive and is left as it is.
    if (node->IsActive())
        anime->PlayFrom(std::string(anime->State()), 1);
}

// --- A pair

void BattleResultPairController::Setup(const BattleResultTeamPanelParameter& p, bool isAutoPlay) {
    // The main card decides whether the row is used. Without it nothing else is set up, and
    // TeamPanel still sees the row as free.
    Enable = p.main.has_value();
    if (!Enable)
        return;
    // Without a partner there is no relation to show, whatever the data's own flag says. Both
    // cards get the same answer, so they agree with the heart.
    const bool isRelationDisable = !p.sub || p.relationDisable;
    charaMain->Setup(p.main, isRelationDisable, isAutoPlay);
    charaSub->Setup(p.sub, isRelationDisable, isAutoPlay);
    alone->SetActive(!p.sub);
    mvpPanel->SetActive(p.isMVP);
    rankInfo->Setup(p.battleRank);
    if (isRelationDisable)
        relation->Disable();
    else
        relation->Setup(p.relationPrevLevel, p.relationLevel, p.relationAddExp, p.relationCurrentExp);
}

engine::Routine BattleResultPairController::PlayChara() {
    co_await engine::Seconds{WaitTimeChara};
    // Both bars are started before either is awaited, so they run side by side. With 1 and 3
    // seconds the wait is 3, not 4.
    const engine::Tween main = charaMain->Play(), sub = charaSub->Play();
    co_await main;
    co_await sub;
}

void BattleResultPairController::SkipCharaAnimation() {
    charaMain->Skip();
    charaSub->Skip();
}

void BattleResultPairController::AutoClearCharaAnimationSkip() {
    charaMain->AutoClearAnimationSkip();
    charaSub->AutoClearAnimationSkip();
}

// --- The rows together

void TeamPanel::Setup(const std::vector<BattleResultTeamPanelParameter>& param) {
    // Pairs with a fixed order go first, so that those with order 0 can't take their rows. With
    // orders 0, 2, 0 and three free rows, the second pair gets row 2, and the others then fill
    // rows 1 and 3.
    for (const auto& p : param)
        if (p.order > 0)
            Place(p.order, p);
    for (const auto& p : param) {
        // Searched anew for each pair, because every Setup with a main card uses up a row. When no
        // row is free, the pair isn't shown.
        const auto free = std::ranges::find_if(pairs, [](const auto& row) { return !row->Enable; });
        if (p.order == 0 && free != pairs.end())
            (*free)->Setup(p, IsAutoPlay());
    }
    for (const auto& row : pairs)
        row->Show(row->Enable);
    CheckLevelup(param);
}

void TeamPanel::CheckLevelup(const std::vector<BattleResultTeamPanelParameter>& param) {
    const auto hasRisen = [](const auto& card) { return card && card->prevLevel != card->currentLevel; };
    // Looks at the data, not at the rows, so a pair that found no row counts too. The result only
    // lengthens the last wait in ShowRelation.
    noLevelup = std::ranges::none_of(param, [&](const auto& p) {
        return p.relationPrevLevel != p.relationLevel || hasRisen(p.main) || hasRisen(p.sub);
    });
}

void TeamPanel::Place(int32_t order, const BattleResultTeamPanelParameter& param) {
    // Orders count from 1, so order 3 is row 2. The caller passes only positive ones; an order
    // past the last row is logged and its pair left out.
    if (order > std::ssize(pairs))
        return engine::LogWarning(Format("failed order. {0}", order));
    pairs[static_cast<size_t>(order - 1)]->Setup(param, IsAutoPlay());
}

void TeamPanel::Begin(engine::Routine step) {
    // Stopping the former chain first keeps two steps from running at once after a skip.
    Stop(running);
    running = Start(std::move(step));
}

engine::Routine TeamPanel::ShowPairAnimation() {
    currentState = State::ShowPairAnimation;
    co_await engine::Seconds{waitExpAnimation};
    std::vector<engine::Routine> cards;
    for (const auto& row : pairs) {
        if (row->Enable)
            cards.push_back(row->PlayChara());
        if (IsAutoPlay())
            row->AutoClearCharaAnimationSkip();
    }
    // The rows play together, and the relations wait for the slowest card.
    co_await All(std::move(cards));
    co_await ShowRelation();
}

engine::Routine TeamPanel::ShowRelation() {
    currentState = State::ShowRelationAnimation;
    co_await engine::Seconds{waitRelation};
    std::vector<engine::Tween> hearts;
    for (const auto& row : pairs) {
        // All hearts are started here and awaited below, so they move together and not row by row.
        hearts.push_back(row->relation->Play());
        if (IsAutoPlay())
            row->relation->AutoClearAnimationSkip();
    }
    for (const auto& heart : hearts)
        co_await heart;
    // When no card and no relation changed its level, the panel stays longer before it reports its
    // end.
    co_await engine::Seconds{waitNextPanel + (noLevelup ? NoLevelupWaitTime : 0)};
    OnFinish();
}

void TeamPanel::OnFinish() {
    // Set before the callback, so a skip that comes during or after it finds no step left to cut.
    currentState = State::Finished;
    if (onFinish)
        onFinish();
}

void TeamPanel::OnSkip() {
    // The stop comes before the gauges are skipped. Otherwise the chain would see its tweens end
    // and go on by itself, and OnFinish could be reached twice.
    if (currentState == State::ShowPairAnimation || currentState == State::ShowRelationAnimation)
        Stop(running);
    if (currentState == State::ShowPairAnimation) {
        for (const auto& row : pairs)
            row->SkipCharaAnimation();
        Begin(ShowRelation());
    } else if (currentState == State::ShowRelationAnimation) {
        for (const auto& row : pairs)
            row->relation->Skip();
        OnFinish();
    }
}

// --- After a battle

void BattleResultTeamPanelController::Play() {
    currentState = State::ShowAnimation;
    node->SetActive(true);
}

void BattleResultTeamPanelController::OnShowAnimationFinish() {
    // OnSkip calls this as well as the animation. Once ShowRanks has set the next state, a late
    // call can't start the badges again.
    if (currentState != State::ShowAnimation)
        return;
    Begin(ShowRanks());
}

engine::Routine BattleResultTeamPanelController::ShowRanks() {
    currentState = State::ShowExpBonusAnimation;
    std::vector<engine::Routine> ranks;
    for (const auto& row : pairs)
        ranks.push_back(row->rankInfo->Play());
    co_await All(std::move(ranks));
    // Awaited, not started by itself, so the chain stays one routine that a single Stop ends.
    co_await ShowPairAnimation();
}

// Each skip cuts one step only: skipping the opening still plays the badges, and the next skip
// leads to the cards. The later steps are left to the shared OnSkip.
void BattleResultTeamPanelController::OnSkip() {
    if (currentState == State::ShowAnimation) {
        animator->PlayFrom(std::string(animator->State()), 1);
        OnShowAnimationFinish();
    } else if (currentState == State::ShowExpBonusAnimation) {
        for (const auto& row : pairs)
            row->rankInfo->Skip();
        Begin(ShowPairAnimation());
    } else {
        TeamPanel::OnSkip();
    }
}

// --- After tickets

void AutoPlayResultTeamPanelController::Play() {
    // The badges aren't played here, so ShowRanks and its wait for them are left out.
    for (const auto& row : pairs)
        row->rankInfo->autoClearBonusExpTextShow();
    Begin(ShowPairAnimation());
}

// Brings cards and relations to their end from any step, without calling onFinish.
void AutoPlayResultTeamPanelController::End() {
    Stop(running);
    for (const auto& row : pairs) {
        row->SkipCharaAnimation();
        row->relation->Skip();
    }
}

}  // namespace Battle::BattleResult::UI
