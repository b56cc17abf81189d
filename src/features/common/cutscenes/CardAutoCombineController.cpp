/*
 * Plays a cut-scene for cards whose potential rose when duplicates were merged into them, one card
 * after another. SetData leaves the before-and-after pairs in a global slot and Appear copies them
 * into a new cut-scene, so the calls need that order. For the current card, Setup works out a
 * CardAutoCombineParameter that the methods after it turn into texts, effects and pictures. When a
 * page ends, EndCard first opens the reward dialog if a border was crossed; Replay then goes on to
 * the next card, or clears the slot and calls back.
 */
#include "features/common/cutscenes/CardAutoCombineController.h"

#include "app/device/SystemUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "data/master/CardTables.h"
#include "data/master/IfKnown.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/CardThumbnail.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/cutscenes/PotentialRewardDialog.h"
#include "screens/BackKeyManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/figures/EffectCreator.h"

COMPONENT(CardAutoCombineController)

using namespace N7::Data;

namespace {

constexpr int brightestShine = 4;

// Shared by the static methods: animationData tells whether SetData was called, even with an empty
// list, and combineAnimation keeps a second cut-scene from starting over the first.
struct Pending {
    engine::Ref<CardAutoCombineController> combineAnimation;
    std::optional<std::vector<CompositionCardData>> animationData;
};
engine::Global<Pending> pending;

// Each duplicate brings once more what the card's evolutions have brought.
std::vector<CombineElementData> GetAccessoryData(const CardData& card, int quantity) {
    std::vector<CombineElementData> charms;
    // Level 1 has no evolution behind it and yields nothing; level 3 looks up steps 0 and 1.
    for (int step = 0; step < card.evolution_level - 1; ++step) {
        const int64_t id = card.MasterData()->GetEvolutionRewardAccessoryId(step);
        // A negative id ends the list, while 0 is a step without a charm: ids 7, 0, 9 give two
        // entries, but 7, -1, 9 just one.
        if (id < 0)
            break;
        if (id > 0)
            charms.push_back({id, quantity});
    }
    return charms;
}

// If potential goes from 2 to 5, AwakePoint is 5, AwakePlusPoint is 3, and the quantity of each
// charm is 3.
CardAutoCombineParameter GetCombineData(const CardData& before, const CardData& after) {
    const int gain = after.potential - before.potential;
    return {.RareRank = after.MasterData()->IndexRarity(),
            .AwakePoint = after.potential,
            .AwakePlusPoint = gain,
            .AtkPoint = after.attack,
            .AtkPlusPoint = after.attack - before.attack,
            .HpPoint = after.hit_point,
            .HpPlusPoint = after.hit_point - before.hit_point,
            .SpPoint = after.support_point,
            .SpPlusPoint = after.support_point - before.support_point,
            .AbillityPoint = after.support_skill_level,
            .AbillityPlusPoint = after.support_skill_level - before.support_skill_level,
            .ElementData = GetAccessoryData(after, gain),
            .CardImageID = after.MasterData()->image_id};
}

// Without all rows of its reward the dialog could tell nothing.
bool HasReward(const MasterCardData& card) {
    // A background needs no gift, so the lookup is skipped for it.
    return card.extra_image_potential >= 0 || IfKnown([&] {
               const auto gift = MasterDataStore::GetGiftData(card.potential_gift_id);
               return MasterDataStore::GetAccessoryData(gift->content_id) != nullptr;
           });
}

bool EarnsReward(const CompositionCardData& card) {
    const auto master = card.after->MasterData();
    // What counts is crossing the border: if it is 5, going from 3 to 5 or from 4 to 7 earns the
    // reward, but going from 5 to 6 does not earn it again.
    const int border = master->potential_gift_border;
    return master->potential_gift_id > 0 && card.before->potential < border &&
           border <= card.after->potential && HasReward(*master);
}

void PlusTextSetter(engine::Node& badge, engine::Text& label, int gain) {
    badge.SetActive(gain != 0);
    label.text = Format("+{0} UP", gain);
}

void StatusTextSetter(engine::Text& grown, engine::Text& same, const std::string& value, int gain) {
    grown.node->SetActive(gain != 0);
    same.node->SetActive(gain == 0);
    (gain != 0 ? grown : same).text = value;
}

// The picture only marks the place: the thumbnail stands in for it.
Thumbnail ShowAt(engine::Image& place, ItemCategory category, int64_t masterId) {
    place.SetEnabled(false);
    // Setup runs again on the same nodes, so the last card's thumbnail must go first. The loop
    // relies on Destroy taking the child out of Children at once.
    while (!place.node->Children().empty())
        engine::Destroy(place.node->Children().back());
    return CreateThumbnail(category, masterId, place.node);
}

}  // namespace

std::string CardAutoCombineParameter::ToString() const {
    return Format(
        "[CardAutoCombineParameter: AwakePoint={0}, AwakePlusPoint={1}, AtkPoint={2}, AtkPlusPoint={3}, "
        "HpPoint={4}, HpPlusPoint={5}, SpPoint={6}, SpPlusPoint={7}, AbillityPlusPoint={8}, CardImageID={9}]",
        AwakePoint, AwakePlusPoint, AtkPoint, AtkPlusPoint, HpPoint, HpPlusPoint, SpPoint, SpPlusPoint,
        AbillityPlusPoint, CardImageID);
}

void CardAutoCombineController::SetData(const Compositions& data) {
    auto& risen = pending->animationData.emplace();
    // A card without an earlier state is left out. Later code relies on this test: it dereferences
    // before and after unchecked, and takes the gain in potential to be at least 1.
    for (const auto& [id, card] : data)
        if (card.before && card.after && card.after->potential > card.before->potential)
            risen.push_back(card);
}

bool CardAutoCombineController::HasAnimation() {
    return pending->animationData.has_value();
}

void CardAutoCombineController::Appear(std::function<void()> onComplete) {
    // HasAnimation is asked before empty(), because there may be no list yet.
    if (pending->combineAnimation || !HasAnimation() || pending->animationData->empty()) {
        engine::LogDebug("AnimationDataがありません");
        if (onComplete)
            onComplete();
        return;
    }
    auto* cutscene =
        N7::EffectCreator::Create<CardAutoCombineController>("Effects/Prefabs/Edit_Home_CardAutoCombine_001");
    cutscene->cards = *pending->animationData;
    cutscene->onCompleteAction = std::move(onComplete);
    pending->combineAnimation = cutscene;
}

// Also works when no cut-scene is running. A stored callback is dropped uncalled, so Replay takes
// it out beforehand.
void CardAutoCombineController::Dismiss() {
    if (pending->combineAnimation)
        engine::Destroy(pending->combineAnimation->node);
    *pending = {};
}

void CardAutoCombineController::OnCreate() {
    CutsceneControllrtBase::OnCreate();
    NextPageCallback = [this] { EndCard(); };
    N7::Utils::BackKeyManager::Instance()->cover = node;
    N7::Utils::SystemUtil::SetupAspectView(scalingCanvas.get());
}

void CardAutoCombineController::OnStart() {
    // The cards are filled in after Create has returned, so the first Setup happens here and not
    // in OnCreate.
    if (!cards.empty())
        Setup();
}

void CardAutoCombineController::Setup() {
    // This comes first, since the four methods below read ccp. They run again for the next card,
    // so they must also reset what the last one showed.
    ccp = GetCombineData(*cards[count].before, *cards[count].after);
    engine::LogDebug(ccp.ToString());
    ElementRootSetter();
    RarerityEffectSetter();
    ShowValues();
    ShowCard();
}

void CardAutoCombineController::ElementRootSetter() {
    getElementTag->SetActive(!ccp.ElementData.empty());
    // Spare places are hidden, and charms beyond the last place are not shown.
    for (size_t i = 0; i < getElementIconRoot.size(); ++i) {
        engine::Node& slot = *getElementIconRoot[i];
        slot.SetActive(i < ccp.ElementData.size());
        if (!slot.IsActive())
            continue;
        const CombineElementData& charm = ccp.ElementData[i];
        slot.Child("Count")->Get<engine::Text>()->text = Format("x{0}", charm.quantity);
        const Thumbnail shown =
            ShowAt(*slot.GetInChildren<engine::Image>(true), ItemCategory::Accessory, charm.master_id);
        if (auto* thumbnail = shown.node->Get<AccessoryThumbnail>())
            thumbnail->SetDisplayMode(AccessoryThumbnail::DisplayMode::Profile);
    }
}

void CardAutoCombineController::RarerityEffectSetter() {
    // Rank 0 shares the background of rank 1.
    bg->sprite =
        engine::Sprite::Find(Format("Effects/Textures/Tex_AutoCombine_Bg_{0}", std::max(1, ccp.RareRank)));
    for (const Nodes* effects : {&charaBackFlower, &kakuseiBurst}) {
        // The first node stands for rank 1: rank 2 lights the second node of both lists, and rank
        // 0 lights none.
        int rank = 0;
        for (const auto& effect : *effects)
            effect->SetActive(++rank == ccp.RareRank);
    }
}

void CardAutoCombineController::ShowValues() {
    // Potential needs no label for an unchanged value, because SetData lets through only cards
    // where it rose.
    awakeText->text = std::to_string(ccp.AwakePoint);
    awakePlusText->text = std::to_string(ccp.AwakePlusPoint);
    PlusTextSetter(*ATKPlusObject, *atkPlusText, ccp.AtkPlusPoint);
    StatusTextSetter(*atkText, *atkTextDeactive, std::to_string(ccp.AtkPoint), ccp.AtkPlusPoint);
    PlusTextSetter(*HPPlusObject, *hpPlusText, ccp.HpPlusPoint);
    StatusTextSetter(*hpText, *hpTextDeactive, std::to_string(ccp.HpPoint), ccp.HpPlusPoint);
    PlusTextSetter(*SPPlusObject, *spPlusText, ccp.SpPlusPoint);
    StatusTextSetter(*spText, *spTextDeactive, std::to_string(ccp.SpPoint), ccp.SpPlusPoint);
    PlusTextSetter(*AbillityPlusObject, *abillityPlusText, ccp.AbillityPlusPoint);
    StatusTextSetter(*abillityText, *abillityTextDeactive, Format("Lv {0}", ccp.AbillityPoint),
                     ccp.AbillityPlusPoint);
}

void CardAutoCombineController::ShowCard() {
    cardImage->sprite = N7::GameResourceManager::Instance()->GetCardCharacterImage(ccp.CardImageID);
    effectCardImage->sprite = cardImage->sprite;
    // By its own id: not every picture belongs to a card of that id.
    const CardData& card = *cards[count].after;
    const Thumbnail shown = ShowAt(*icon, ItemCategory::Card, card.master_id);
    shown.node->Get<CardThumbnail>()->SetEvolutionIcons(card.evolution_level - 1);
}

void CardAutoCombineController::EnergyEffectSetter() {
    if (ccp.AwakePlusPoint < 1)
        return;
    // A gain of 2 sets shine2; a gain of 7 is capped and sets shine4.
    energyEffectAnicon->SetTrigger(Format("shine{0}", std::min(ccp.AwakePlusPoint, brightestShine)));
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_042);
}

void CardAutoCombineController::AimationTriggerSkip(const std::string& triggerName) {
    node->Get<engine::Animator>()->SetTrigger(triggerName);
}

void CardAutoCombineController::EndCard() {
    // Ignores a page end while the reward dialog is open, and after the last card, when
    // cards[count] would lie outside the list.
    if (isRewardOpen || count >= cards.size())
        return;
    if (EarnsReward(cards[count]))
        Start(TellReward(cards[count].after));
    else
        Replay();
}

// The card is taken by value, so the coroutine keeps it alive while the dialog is open.
engine::Routine CardAutoCombineController::TellReward(engine::Shared<CardData> card) {
    isRewardOpen = true;
    co_await Dialog<PotentialRewardDialog>(ModalCreatorTemplatesName::PotentialRewardDialog,
                                           [&](PotentialRewardDialog& dialog, ModalComponents& parts) {
                                               dialog.SetData(*card);
                                               parts["title"]->SetText("一定覚醒値報酬 獲得");
                                           });
    isRewardOpen = false;
    Replay();
}

void CardAutoCombineController::Replay() {
    // The count goes up inside this log call, so the line can't be removed without moving the
    // increment. With three cards it becomes 1, 2 and then 3, which ends the cut-scene.
    engine::LogDebug(Format("replay:{0}", ++count));
    if (count < cards.size()) {
        node->Get<engine::Animator>()->ClearTrigger("tap");  // a late one is not meant for the next card
        AimationTriggerSkip("replay");
        Setup();
        return;
    }
    // It is gone before the caller goes on, who may at once have more cards to show.
    const auto onComplete = std::exchange(onCompleteAction, {});
    // Destroys the node this object belongs to, so the callback is already in a local. Dismiss
    // also empties pending, and if it ran after the callback it would wipe data the caller had
    // just set.
    Dismiss();
    if (onComplete)
        onComplete();
}
