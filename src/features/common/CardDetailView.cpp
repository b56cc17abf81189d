/*
 * Fills the dialog for one card and connects its buttons, tabs and voice. SetData keeps the master
 * row in m before anything else, since the later steps read it, then fills the common parts and
 * after them the tabs. Which picture is in view follows from the state of changeEvolutionButton:
 * EvolutionButtonOn turns it into two flags, and the full-size viewer reads those when it opens.
 * What the player can earn is judged by his own copy of the card, while the rest shows the card
 * that was passed in.
 */
#include "features/common/CardDetailView.h"

#include "app/text/Format.h"
#include "app/text/StringUtil.h"
#include "app/text/TextIds.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "data/rules/CharacterUtil.h"
#include "data/rules/ConstsSettings.h"
#include "features/common/PairInfo.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Card {

using namespace Data;
using Scene::ScenePathList;
using Sound::SoundUtil;
using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(CardDetailView)

namespace {

// Holds for the rows in the skill tab; the dialog behind a row gets name and text uncut.
constexpr int longestText = 20;
// Taps that follow an accepted one within this time are dropped, so a dialog or scene doesn't open
// twice.
constexpr double tapPause = 1;
// The face fills the window.
constexpr engine::Vec3 CloseUpScale{1.4f, 1.4f, 1};
constexpr engine::Vec2 CloseUpAt{0, -200};

// A card on offer may be the player's already: his copy tells what is left to earn.
CardData PlayersCopy(const CardData& shown) {
    // A negative id marks the card on offer. Dividing by 10 drops the last digit, so 10231 and
    // 10234 both become 1023 and count as the same card. The first match wins; with no match, or
    // no cards loaded, the shown card itself is returned.
    const auto cards = DataStore::CardData();
    if (shown.id < 0 && cards)
        for (const auto& [id, card] : *cards)
            if (card->master_id / 10 == shown.master_id / 10)
                return *card;
    return shown;
}

}  // namespace

void CardDetailView::SetData(const CardData& card) {
    m = card.MasterData();
    SetCommonParts(card);
    SetAbilityParts(card);
    const CardData own = PlayersCopy(card);
    SetEvolutionParts(own);
    SetLimitBreakParts(own);
    // Takes back, for an assist card, parts that SetAbilityParts has filled.
    SetAssistCardParts(card);
    // With the full-size picture open, the back key closes that picture and not the dialog.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [this] { return swipeController->node->IsActive(); }, [this] { SetSwipeController(nullptr); });
}

void CardDetailView::SetCommonParts(const CardData& card) {
    SetFamiliarity();
    cardNameDisplay->SetData(card, false);
    SetPictures();
    SetViewer(card);
    SetEvolutionIcons(card);
    SetTabs(m->EvolutionMaxIndex(true) >= 5 && !card.IsAssist());
    SetVoice(card);
}

void CardDetailView::SetPictures() {
    const auto rarity = static_cast<CardRarity>(m->rarity);
    const bool isPrecious = rarity == CardRarity::SSR || rarity == CardRarity::UR;
    image_obj = &SetupCard(m->image_id, cardDetailImage->cardImage->node);
    cardDetailImage->SetElement(m->element);
    for (engine::Node* light : {cardEffect->node, rays.get()})
        light->SetActive(rarity == CardRarity::UR);
    // IndexRarity 0 and 1 share the first background and 2 takes the second. SSR and UR keep the
    // sprite that the layout gave them.
    if (!isPrecious)
        cardBoardImage->sprite =
            Utils::ResourceUtilStore::Instance().cardDetailBg.at(std::max(m->IndexRarity() - 1, 0));
    iconBg->SetActive(isPrecious || m->extra_image_potential > 0);

    // The last digit of the image id tells whether there is something to go back to: 10230 has no
    // earlier picture, 10231 has one.
    const bool hasEarlierPicture = isPrecious && m->image_id % 10 >= 1;
    // Has to be set before OnClick below, which reads it to find the last state and the face to
    // show.
    changeEvolutionButton->isScaling = m->scaling != 0;
    changeEvolutionButton->node->SetActive(hasEarlierPicture);
    scalingIcon->node->SetActive(hasEarlierPicture && m->scaling != 0);
    if (hasEarlierPicture) {
        // Called here without a tap: it moves the button from its initial EvoBefore to EvoAfter,
        // so the dialog starts with the evolved picture and the face already names the next one.
        // EvolutionButtonOn then brings the figures into line.
        changeEvolutionButton->OnClick();
        EvolutionButtonOn();
    }
}

void CardDetailView::SetViewer(const CardData& card) {
    // The handler keeps a copy of the card and passes the address of that copy, because the
    // caller's reference may be gone by the time of the tap.
    mainImage->node->Get<engine::Button>()->Clicked().ThrottleFirst(tapPause).Subscribe(
        this, [this, card] { SetSwipeController(&card); });
    swipeController->AsTapObserver().Subscribe(this, [this] { SetSwipeController(nullptr); });
}

engine::Node& CardDetailView::SetupCard(int64_t imageId, engine::Node* parent) {
    engine::Node& figure = GameResourceManager::Instance()->GetCardBustup(imageId, parent);
    // One factor for both axes keeps the proportions: a picture 600 wide and a figure 1200 wide
    // give 0.5. The figure's width must not be zero.
    const float factor = cardDetailImage->cardImage->node->Size().x / figure.Size().x;
    figure.SetAt({});
    figure.SetScale({factor, factor, 1});
    return figure;
}

void CardDetailView::EvolutionButtonOn() {
    // Made on the first call and kept for later ones, so cards without an earlier picture don't
    // load it.
    if (!image_obj_before)
        image_obj_before = &SetupCard(m->base_card_id, cardDetailImage->cardImage->node);
    isEvolutionBefore = changeEvolutionButton->state == ChangeEvolutionButton::State::EvoBefore;
    isFullScaling = changeEvolutionButton->state == ChangeEvolutionButton::State::EvoAfterZoom;
    // One of the two figures is in view at a time; the evolved one serves both EvoAfter and
    // EvoAfterZoom.
    image_obj->SetActive(!isEvolutionBefore);
    image_obj_before->SetActive(isEvolutionBefore);
    engine::Node& figure = *cardDetailImage->cardImage->node;
    // The close-up scales the parent of the figures, so the factor that SetupCard gave each figure
    // stays as it is. Any other state puts the parent back to its normal size and place.
    figure.SetScale(isFullScaling ? CloseUpScale : engine::Vec3{1, 1, 1});
    figure.SetAt(isFullScaling ? CloseUpAt : engine::Vec2());
}

void CardDetailView::SetEvolutionIcons(const CardData& card) {
    const bool limitBroken = card.evolution_level >= ConstsSettings::LimitBreakThreshold;
    evolutionIconDisplay->SetActive(!limitBroken);
    limitBreakIconDisplay->SetActive(limitBroken);
    int step = 0;
    for (engine::Node* icon : evolutionIconDisplay->Children()) {
        ++step;
        // Steps count from 1. The first line decides how many icons the card has at all, the
        // second how many are lit: at evolution level 3, steps 1 and 2 are on.
        icon->SetActive(step <= m->EvolutionMaxIndex(!card.IsAssist()));
        icon->Get<engine::Toggle>()->SetOn(step < card.evolution_level);
    }
}

void CardDetailView::SetFamiliarity() {
    if (Utils::CharacterUtil::CheckOfCollaborationCharacter(
            static_cast<Battle::BattleMain::PlayerCharaType>(m->character_id)))
        famiButton->node->SetActive(false);
    // The handler takes the character's id by value and uses nothing of this view, since the
    // dialogs are dismissed before the scene is loaded.
    famiButton->Clicked().ThrottleFirst(tapPause).Subscribe(this, [id = m->character_id] {
        const std::string scene = ScenePathList::GetScenePath(ScenePathList::ShortCuts::FamiliarityList);
        ModalController::Instance()->OnCompleteDestroy();
        Scene::SceneTransfer::LoadSceneAdditive(scene, {}, Familiarity::PairInfo(id));
    });
}

// Without a limit break the middle tab is missing.
void CardDetailView::SetTabs(bool hasLimitBreak) {
    const auto lead = [this](size_t tab, const engine::Ref<engine::Node>& container) {
        // Changing tabs turns one toggle off and another on; just the one that goes on makes a
        // sound, so a change is heard once.
        toggles.at(tab)->node->Get<engine::Toggle>()->Changed().Subscribe(this, [this, container](bool on) {
            container->SetActive(on);
            if (on)
                PlayButtonSE();
        });
    };
    // The evolution tab sits on toggle 1 if there is a limit break, which then takes toggle 2.
    // Otherwise evolution moves to toggle 2 and toggle 1 is hidden. No toggle leads to the limit
    // break container in that case, so it is switched off here.
    const size_t evolution = hasLimitBreak ? 1 : 2;
    toggles.at(1)->node->SetActive(hasLimitBreak);
    limitBreakContainer->SetActive(false);
    lead(0, abilityContainer);
    lead(evolution, evolutionContainer);
    toggles.at(evolution)->SetLabelText(TextData::Get(IDs::Card_Detail_Tab_Evo).text);
    if (!hasLimitBreak)
        return;
    lead(2, limitBreakContainer);
    toggles.at(2)->SetLabelText(TextData::Get(IDs::Card_Detail_Tab_LimitBreak).text);
    infoButton->Clicked().ThrottleFirst(tapPause).Subscribe(
        this, [] { ModalObject::CreateModal(ModalCreatorTemplatesName::LimitBreakHelpDialog)->PushPopup(); });
}

void CardDetailView::SetVoice(const CardData& card) {
    const auto character = card.CharacterData();
    const std::string actor = character ? OrEmpty(character->cv_name) : "";
    playVoiceButton->node->SetActive(!actor.empty());
    playVoiceButton->node->GetInChildren<engine::Text>(true)->text = "CV " + actor;
    // The first value is skipped, so that only later changes of the toggle start or stop a voice.
    playVoiceButton->Changed().Skip(1).Subscribe(
        this, [this, id = card.master_id, evolved = card.evolution_level > 0](bool on) {
            // voice is back at -1 before the stop is called, so a report that the old voice has
            // ended no longer matches it.
            if (!on)
                return SoundUtil::StopVOICE(std::exchange(voice, -1));
            voice = SoundUtil::PlayCardDetailVoice(id, evolved);
            // A negative number means that no voice was started, so the toggle must not stay on.
            if (voice < 0)
                playVoiceButton->SetOn(false);
        });
    SoundUtil::AsPlayVoiceObserver().Subscribe(this, [this](int ended) {
        // Reports about other voices are passed over. When this one has played to its end, the
        // toggle goes off by itself.
        if (ended == voice)
            playVoiceButton->SetOn(false);
    });
}

void CardDetailView::SetSwipeController(const CardData* card) {
    detailView->SetActive(!card);
    swipeController->node->SetActive(card != nullptr);
    if (!card)
        return;
    // The viewer opens on the picture now in view: the flags from EvolutionButtonOn choose before
    // or after, and the close-up brings a full-size picture of its own.
    swipeController->Setup(*card, isEvolutionBefore, "");
    if (isFullScaling)
        FullsizeImage->sprite = GameResourceManager::Instance()->GetZoomCardFullSizeImage(m->image_id);
}

void CardDetailView::PlayButtonSE() {
    // Reads and clears the flag in one step: the first call is silent, later ones are heard.
    if (!std::exchange(isFirstSE, false))
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
}

// --- The tabs

void CardDetailView::SetAbilityParts(const CardData& card) {
    statusInfo->SetData(card);
    supportSlotDisplay->SetData(card);
    // All rows are hidden first; SetupSkillDisplay switches on those for which the card has a
    // skill.
    for (engine::Node* row : skillContainer->Children())
        row->SetActive(false);
    const auto show = [this](SkillCategory category, const auto& skill, int level) {
        // The numbers in the text need a level of at least 1, but the display gets the level
        // unchanged. The leader skill passes 0 and so shows the values of level 1.
        if (skill)
            SetupSkillDisplay(category, OrEmpty(skill->name),
                              skill->ReplaceInfo(skill->detail, std::max(level, 1)), level);
    };
    show(SkillCategory::Leader, MasterDataStore::GetPassiveSkillData(m->leader_skill_id), 0);
    show(SkillCategory::Active, MasterDataStore::GetActiveSkillData(m->active_skill_id),
         card.active_skill_level);
    show(SkillCategory::Support, MasterDataStore::GetPassiveSkillData(m->support_skill_id),
         card.support_skill_level);
}

void CardDetailView::SetupSkillDisplay(SkillCategory category, const std::string& name,
                                       const std::string& detail, int level) {
    using Utils::StringUtil;
    // Categories count from 1 and the rows from 0, so category 1 fills the first child. The rows
    // have to stand in the order of SkillCategory.
    engine::Node& row = *skillContainer->Children()[static_cast<size_t>(category) - 1];
    row.SetActive(true);
    row.Get<SkillInfoDisplay>()->SetData(category, StringUtil::LimitString(name, longestText),
                                         StringUtil::LimitString(detail, longestText), level, Element::All);
    row.Get<engine::Button>()->Clicked().ThrottleFirst(tapPause).Subscribe(this, [=] {
        ModalObject::CreateModal("Layouts/Prefabs/Modal/Skill/SkillDetail")
            ->OnInit([=](ModalComponents& parts, const auto&, const auto&) {
                parts["base"]->FetchComponent<SkillInfoDisplay>()->SetData(category, name, detail, level,
                                                                           Element::All);
            })
            ->PushPopup();
    });
}

void CardDetailView::SetEvolutionParts(const CardData& card) {
    constexpr IDs counts[] = {IDs::Card_Evolution_First, IDs::Card_Evolution_Second,
                              IDs::Card_Evolution_Third, IDs::Card_Evolution_Fourth};
    rewardPotentialDisplay->SetData(card);
    const auto top = MasterDataStore::GetCardData(m->GetMaxEvolutionCardId());
    // The ids stay 0 if the highest evolution has no row, and a display given 0 hides itself.
    std::array<int64_t, 4> rewards{};
    if (top)
        rewards = {top->evolution_reward_accessory_1_id, top->evolution_reward_accessory_2_id,
                   top->evolution_reward_accessory_3_id, top->evolution_reward_accessory_4_id};
    const auto rows = getAccessoryContainer->GetAllInChildren<GetAccessoryDisplay>(true);
    for (size_t i = 0; i < rows.size() && i < std::size(rewards); ++i) {
        // The reward at place i belongs to step i + 1 and is obtained once the level lies above
        // that step: at evolution level 3 the first two are in colour and the third is grey. The
        // evolution icons follow the same rule.
        rows[i]->SetData(rewards[i], static_cast<int>(i) + 1 < card.evolution_level);
        rows[i]->countLabel->text = TextData::Get(counts[i]).text;
        rows[i]->arrow->node->SetActive(i > 0);
    }
}

void CardDetailView::SetLimitBreakParts(const CardData& card) {
    // The same condition as for the tab in SetCommonParts; the two have to agree, or the tab would
    // lead to parts that were not filled.
    if (m->EvolutionMaxIndex(true) < 5 || card.IsAssist())
        return;
    const auto broken = MasterDataStore::GetCardData(m->GetLimitbreakCardId());
    // An id of 0 hides the display when the limit break has no row.
    limitBreakAccessory->SetData(broken ? broken->limit_break_reward_accessory_id : 0,
                                 card.evolution_level >= ConstsSettings::LimitBreakThreshold);
    limitBreakText->text = broken ? OrEmpty(broken->limit_break_reward_text) : "";
}

void CardDetailView::SetAssistCardParts(const CardData& card) {
    assistCardAbility->node->SetActive(card.IsAssist());
    if (!card.IsAssist())
        return;
    // Assist cards keep level, hit points and attack; the rows for weight, agility, critical and
    // cost go, and assistCardAbility stands in for the skill list.
    statusInfo->SetAttackType(Range::Assist);
    supportSlotDisplay->node->SetActive(false);
    skillContainer->SetActive(false);
    assistCardAbility->SetSupportSkillData(card);
}

}  // namespace N7::Card
