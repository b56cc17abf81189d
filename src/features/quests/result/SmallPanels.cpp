/*
 * Fills and shows the small panels over the result. The rank panel looks up the step for a rank
 * and holds the caller's callback until OnNext, which is how the rank bar is made to wait. The
 * friend panel copies its data into texts and two card slots, and the rematch panel fades in and
 * out through one tween that both directions share.
 */
#include "features/quests/result/SmallPanels.h"

#include <algorithm>

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"

namespace Battle::BattleResult::UI {

COMPONENT(BattleResultRankupPanelController)
COMPONENT(BattleResultFriendCharacterInfo)
COMPONENT(BattleResultFriendPanelController)
COMPONENT(BattleResultRematchPanelController)

namespace {

constexpr float FadeSeconds = 0.3f;

// The mark appears only for a value that grows: 20 to 22 shows it, 20 to 20 doesn't.
void ShowChange(engine::Text& before, engine::Text& after, engine::Node& mark, int32_t from, int32_t to) {
    before.text = std::to_string(from);
    after.text = std::to_string(to);
    mark.SetActive(to > from);
}

}  // namespace

void BattleResultRankupPanelController::Play(int32_t level, Callback cb) {
    // Noted even for a rank without a step, because SkipRank compares it with the last rank to
    // decide whether a panel is still due.
    PlayedLevel = level;
    if (!dataLists.contains(level))
        return cb();
    nextCb = std::move(cb);
    const BattleResultRankupPanelParameter& p = dataLists.at(level);
    ShowChange(*prevUserLevelText, *nextUserLevelText, *nextUserLevelObj, p.prevLevel, p.nextLevel);
    ShowChange(*prevStaminaText, *nextStaminaText, *nextStaminaObj, p.prevStamina, p.nextStamina);
    ShowChange(*prevFriendText, *nextFriendText, *nextFriendObj, p.prevFriend, p.nextFriend);
    ShowChange(*prevUdonText, *nextUdonText, *nextUdonObj, p.prevUdon, p.nextUdon);
    node->SetActive(true);
}

void BattleResultRankupPanelController::OnNext() {
    // The callback is taken out before it is called. It may lead straight to another Play, whose
    // new callback must not be wiped afterwards, and a second press finds nothing to call.
    if (const Callback next = std::exchange(nextCb, {}))
        next();
}

void BattleResultFriendCharacterInfo::Setup(
    const std::optional<BattleResultFriendPanelParameter::FriendInfo>& p) {
    // An empty slot is hidden and keeps its old content, so a friend with one card shows only that
    // one.
    node->SetActive(p.has_value());
    if (!p)
        return;
    levelText->Format(p->level);
    addPointText->Format(p->potential);
    addPointText->node->SetActive(p->potential > 0);
    const auto made = CreateThumbnail(N7::Data::ItemCategory::Card, p->charaId, carcThumbnailRoot.get()).node;
    // The first evolution has no icon: 1 gives 0 icons and 3 gives 2. The lower bound keeps 0 from
    // becoming -1.
    if (auto* thumbnail = made ? made->Get<CardThumbnail>() : nullptr)
        thumbnail->SetEvolutionIcons(std::max(0, p->evolution - 1));
}

void BattleResultFriendPanelController::Setup(const BattleResultFriendPanelParameter& p) {
    rankText->text = std::to_string(p.userRank);
    userNameText->text = p.userName;
    skillNameText->text = p.leaderSkillName;
    skillLabelText->node->SetActive(!p.leaderSkillName.empty());
    main->Setup(p.main);
    sub->Setup(p.sub);
    requestButton->interactable = p.requestable;
    recordTitle->ShowWorn(p.titleItemId);
}

void BattleResultRematchPanelController::Play() {
    node->SetActive(true);
    // Stops a closing fade that is still under way, which would otherwise end by hiding the panel
    // just opened.
    fade.Kill();
    panelGroup->alpha = 0;
    fade = FadeTo(panelGroup, 1, FadeSeconds).OnComplete([] {
        N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_001);
    });
}

void BattleResultRematchPanelController::End() {
    fade.Kill();
    // The node stays active while it fades and is switched off only at the end, or the fade
    // wouldn't be seen.
    fade = FadeTo(panelGroup, 0, FadeSeconds).OnComplete([this] { node->SetActive(false); });
}

}  // namespace Battle::BattleResult::UI
