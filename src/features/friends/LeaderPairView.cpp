/*
 * Shows a player's leader card with its supporter and accessories. Show wipes the view, then
 * ShowPair opens the places, draws the leader, the accessories and finally the supporter. The
 * arrays for rarity icon, name and level share one numbering: 0 is the leader, 1 the supporter,
 * and accessories follow from 2. The bustups made for the cards are kept in a list, so that the
 * next Clear can destroy them.
 */
#include "features/friends/LeaderPairView.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"

COMPONENT(LeaderPairView)

using namespace N7;
using namespace N7::Data;
using namespace N7::Utils;
using Status = Deck::DeckSlot::Status;

namespace {

// Also the offset of the accessories in the shared arrays: slot 0 is place 2.
constexpr size_t Cards = 2;
// Compared with the index from RarityOf, not with the rarity in the master data.
constexpr int UR = 5;

int RarityOf(const CardData& card) {
    return ConstsSettings::Rarity2Index(static_cast<CardRarity>(card.MasterData()->rarity));
}

}  // namespace

void LeaderPairView::Show(const engine::Shared<CardDataWithSupport>& leader) {
    // Comes before the check, so that a player without a leader gets an empty view and not the
    // previous one's cards.
    Clear();
    if (!leader || leader->master_id <= 0)
        return;
    IfKnown([&] { ShowPair(*leader); });
}

void LeaderPairView::ShowPair(const CardDataWithSupport& leader) {
    OpenPlaces(leader);
    ShowCard(0, leader);
    // The smaller of the two sizes bounds the loop, so accessories beyond the slots are left out.
    // Each has an IfKnown of its own, which keeps its lookup apart from the others'.
    for (size_t slot = 0; slot < std::min(accessorySlot.size(), leader.accessories.size()); ++slot)
        IfKnown([&] { ShowAccessory(slot, leader.accessories[slot]); });
    // The caption stands in for the supporter and is taken away as the last step, once his card
    // has been drawn.
    supporterCaption->SetActive(true);
    if (leader.support && leader.support->master_id > 0)
        IfKnown([&] {
            ShowCard(1, *leader.support);
            supporterSlot->SetLockType(Status::NORMAL);
            supporterCaption->SetActive(false);
        });
}

void LeaderPairView::HideBarsAndAnimations() {
    for (const auto& slot : accessorySlot)
        if (const auto thumbnail = slot->AccThumb())
            thumbnail->SetDisplayMode(AccessoryThumbnail::DisplayMode::HideBarAndAnimation);
}

void LeaderPairView::Clear() {
    for (size_t place = 0; place < imageObject.size(); ++place) {
        imageObject[place]->SetActive(false);
        rarityIcon[place]->node->SetActive(false);
        characterName[place]->text = characterlevel[place]->text = "";
    }
    for (const auto& effect : cardEffect)
        effect->node->SetActive(false);
    for (const auto& slot : accessorySlot)
        slot->Setup(N7::Deck::DeckSlot::Accessory(), false, true);
    // The exchange empties the list while the old bustups are destroyed, so none is destroyed
    // twice.
    for (const auto& bustup : std::exchange(bustups, {}))
        engine::Destroy(bustup);
}

// The places stand in the order of their bits. Behind a closed one the board shows a padlock.
void LeaderPairView::OpenPlaces(const CardData& leader) {
    const int open = LogicUtil::CheckOpenSlotByEvolution(&leader);
    for (size_t place = 0; place < imageObject.size(); ++place)
        imageObject[place]->SetActive(open & 1 << place);
    for (size_t place = 0; place < howToOpen.size(); ++place)
        howToOpen[place]->SetActive(!imageObject[place + 1]->IsActive());
    supporterSlot->SetLockType(Status::UNUSED);
    for (const auto& slot : accessorySlot)
        slot->SetLockType(Status::UNUSED);
}

void LeaderPairView::ShowCard(size_t place, const CardData& card) {
    const auto master = card.MasterData();
    engine::Node& frame = *mainSubImage[place]->node;
    engine::Node& bustup = GameResourceManager::Instance()->GetCardBustup(master->image_id, &frame);
    // Fits the picture to the frame's width and keeps its proportions: a frame of 300 and a
    // picture of 600 give 0.5 both ways.
    const float factor = frame.Size().x / bustup.Size().x;
    bustup.SetAt({});
    bustup.SetScale({factor, factor, 1});
    bustup.SetSiblingIndex(0);
    bustups.emplace_back(&bustup);

    const int rarity = RarityOf(card);
    cardEffect[place]->node->SetActive(rarity == UR);
    // Frames are indexed by the rarity itself, backgrounds from 1: rarity 1 takes frame 1 but
    // background 0. A rarity without a background leaves the sprite as it was.
    frames[place]->sprite = frameImgs.at(rarity);
    if (const auto& backs = ResourceUtilStore::Instance().cardDetailBg;
        rarity > 0 && rarity <= std::ssize(backs))
        mainSubImage[place]->sprite = backs[rarity - 1];
    const std::string name = master->GetDetailName(true);
    ShowWords(place, ResourceUtil::GetCardRarityIcon(rarity),
              card.potential > 0 ? Format("{0} +{1}", name, card.potential) : name, card.level);
}

void LeaderPairView::ShowAccessory(size_t slot, const engine::Shared<AccessoryData>& accessory) {
    // An empty entry leaves the slot as Clear and OpenPlaces have set it.
    if (!accessory)
        return;
    const auto master = MasterDataStore::GetAccessoryData(accessory->master_id);
    accessorySlot[slot]->SetLockType(Status::UNUSED);
    accessorySlot[slot]->Setup(accessory, false, true);
    // Follows Setup, which gives the slot the accessory whose thumbnail is changed here.
    accessorySlot[slot]->AccThumb()->SetDisplayMode(AccessoryThumbnail::DisplayMode::Profile);
    ShowWords(Cards + slot, ResourceUtil::GetRarityIcon(static_cast<AccessoryRarity>(master->rarity)),
              OrEmpty(master->name), accessory->level);
}

void LeaderPairView::ShowWords(size_t place, const engine::Sprite& rarity, const std::string& name,
                               int level) {
    rarityIcon[place]->sprite = rarity;
    // Clear has hidden the icon, so it must be switched on again with each new content.
    rarityIcon[place]->node->SetActive(true);
    characterName[place]->text = name;
    characterlevel[place]->text = Format(TextData::Get(TextData::IDs::Menu_Profile_SkillLevel).text, level);
}
