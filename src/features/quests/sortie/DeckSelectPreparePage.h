/*
 * Declares the page that stands between the choice of a stage and the battle. Parties are held
 * twice, as data in deckDataList and as views in partyPages, and one page number indexes both. The
 * two leader skills are kept as members because the skill buttons open them long after the code
 * that found them has run.
 */
#pragma once

#include <limits>
#include <vector>

#include "features/decks/views/PartyListView.h"
#include "features/quests/sortie/SortieParts.h"
#include "screens/BaseView.h"
#include "ui/lists/PageScroll.h"

// The last page before a battle: the parties, the supporter, the price, and the button that sets out. Opened
// for tickets, the same button lets the party clear the stage by itself. What the button does stands in
// SortieStart.cpp.
class DeckSelectPreparePage : public N7::View::BaseView, public N7::View::IPageViewOnAppear {
public:
    using Node = engine::Ref<engine::Node>;
    using Text = engine::Ref<engine::Text>;

    Node baseContainer;  // all that waits for the server
    Node reloadButton;   // in its place after a failure
    // Cloned once for each deck that has no view yet.
    engine::Template partyPrefab;
    engine::Ref<PageScroll> pageScroll;
    engine::Ref<engine::ScrollView> tabScrollRect;
    Text stageName, partyName, selfSkillLabel;
    engine::Ref<N7::Deck::DeckPairView> friendView;
    // skillContainer is hidden when no supporter is shown. guestSkillMask is also state: while it
    // is active, OnPressSkillRight opens the guest form of the skill dialog.
    Node skillContainer, friendLeaderSkill, guestSkillMask;
    Text friendSkillLabel;
    Text staminaReduceLabel;
    // One of the first two shows, depending on whether the stage belongs to a daily dungeon; the
    // third is added during the beginner campaign.
    Node normalStaminaIcon, eventStaminaIcon, beginnerCampaignStaminaIcon;
    Node enemyElementsContainer;
    std::vector<engine::Ref<N7::Utils::ImageSwapper>> enemyElements;
    engine::Ref<engine::Toggle> scenarioToggle;
    // attackButton and unAttackButton take turns through ChangeButton; attackRestrictionButton
    // shows for any stage with an entry limit, even if the party keeps it.
    Node attackButton, unAttackButton, attackRestrictionButton, sortieButtonText;
    Node autoClearTicketContainer, autoClearTextContainer, autoClearButtonText;
    Text autoClearNormalTicketText, autoClearPremiumTicketText;
    engine::Ref<engine::Button> autoClearShopButton;
    MEMBERS(DeckSelectPreparePage, BaseView,
            required(baseContainer, reloadButton, partyPrefab, pageScroll, tabScrollRect, stageName,
                     partyName, selfSkillLabel, friendView, skillContainer, friendLeaderSkill, guestSkillMask,
                     friendSkillLabel, staminaReduceLabel, normalStaminaIcon, eventStaminaIcon,
                     beginnerCampaignStaminaIcon, enemyElementsContainer, enemyElements, scenarioToggle,
                     attackButton, unAttackButton, attackRestrictionButton, sortieButtonText,
                     autoClearTicketContainer, autoClearTextContainer, autoClearButtonText,
                     autoClearNormalTicketText, autoClearPremiumTicketText, autoClearShopButton))
    ACTIONS(Reload, OnPressSkillLeft, OnPressSkillRight, OnPressChangeFormation, OnScenarioToggleChange,
            AttackRestrictions, OpenRestrictionDialog, OpenShopForAutoClearTicket, OnReadyToOverride)

    void Reload() { Start(Load()); }
    void OnPressSkillLeft() { N7::Sortie::OpenLeaderSkill(leaderSkill); }
    void OnPressSkillRight();
    void OnPressChangeFormation();
    void OnScenarioToggleChange();
    void AttackRestrictions();
    void OpenRestrictionDialog();
    void OpenShopForAutoClearTicket();
    void OnReadyToOverride();

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;
    void OnUpdate() override;

private:
    // Can run again at any time after a failure, so what it calls must cope with views that
    // already exist.
    engine::Routine Load();
    void SetupView();
    void LetTouchesEdit(const Node& party);
    void SetPlayerSkill(int page);
    void RememberParty();
    void ChangeButton(bool isAttack);
    void ShowSupporter();
    void ChangeSupporter();
    void ShowPrice();
    void SetStamina(int stamina);
    void WatchCampaign();
    void SetAutoPlayView();
    void SetAutoPlayTicketText();

    engine::Routine CheckLastBattle();
    void OnReadyToAttack(bool beginsAnew = false);
    void OfferStamina();
    void WarnOfFullBox();
    void ShowTicketDialog();
    engine::Routine UseTickets();
    engine::Routine RefreshAfterTickets();

    // Cleared and refilled by SetupView; empty until the first load is through, which is why its
    // readers check the range first.
    std::vector<engine::Shared<N7::Data::DeckData>> deckDataList;
    // Same order as deckDataList, and the same length once SetupView is done. The views are reused
    // between loads.
    std::vector<Node> partyPages;
    N7::Sortie::LeaderSkill leaderSkill, guestLeaderSkill;
    int64_t leaderCharId = 0;
    int useStamina = std::numeric_limits<int>::max();  // until the price is known
    // Holds back more than the sound: until it is true, a change of the toggle is not recorded
    // either.
    bool playScenarioToggleSE = false;
};
