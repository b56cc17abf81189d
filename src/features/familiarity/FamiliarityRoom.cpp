/*
 * Stages the room of a pair at one step of familiarity. StartAnimation puts in both pictures,
 * plays the clip of visibleLevel and shows the furniture reached by then; whenever the clips later
 * report their end, the subscription from OnCreate picks the next one. Both character ids and
 * visibleLevel have to be set before StartAnimation. NodleView is independent of this and shows
 * the dish of one character.
 */
#include "features/familiarity/FamiliarityRoom.h"

#include <array>

#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Time.h"
#include "features/growth/enhancement/ItemInfoView.h"

namespace N7::Familiarity {

namespace {
constexpr int SceneIsOver = 2;                                 // as the room's clips tell it
constexpr std::array<int64_t, 3> HIYASI{31003, 31012, 31014};  // pictures of cold dishes
}  // namespace

COMPONENT(Furniture)
COMPONENT(FamiliarityRoomAnim)
COMPONENT(NodleView)

void FamiliarityRoomAnim::OnCreate() {
    eventNotifier->onProgress.Subscribe(this, [this](int moment) {
        if (moment == SceneIsOver)
            ChangeRandomAnimation();
    });
}

void FamiliarityRoomAnim::StartAnimation() {
    leftImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(leftCharaId);
    rightImg->sprite = GameResourceManager::Instance()->GetSDCharacterImage(rightCharaId);
    Play(visibleLevel);
    for (const Furniture* piece : node->GetAllInChildren<Furniture>(true))
        piece->node->SetActive(piece->step <= visibleLevel);
}

void FamiliarityRoomAnim::ChangeRandomAnimation() {
    // At 0 or 1 there is nothing earlier to choose from. From 2 on the draw starts at 1, so level
    // 0 does not come back.
    Play(visibleLevel <= 1 ? visibleLevel : engine::Random::Range(1, visibleLevel));
}

void FamiliarityRoomAnim::Play(int level) {
    // The level goes in before the trigger, so that whatever Reset starts finds the new number.
    rootCtrl->SetInt("Level", level);
    rootCtrl->SetTrigger("Reset");
}

void NodleView::SetData(int64_t mainCharaId, bool useSpecial) {
    Data::Row<Data::MasterNoodleData> dish;
    // The first row of the character decides; without one, dish stays null and the node is hidden.
    for (const auto& cooking : Data::MasterDataStore::NoodleCookingData())
        if (cooking->character_id == mainCharaId) {
            dish = Card::Enhancement::FindDish(useSpecial ? cooking->special_noodle_id : cooking->noodle_id);
            break;
        }
    node->SetActive(dish != nullptr);
    if (!dish)
        return;
    // Must be set before SetEffectVisible, which reads it to keep the steam off.
    forceEffectOff = std::ranges::count(HIYASI, dish->image_id) > 0;
    SetEffectVisible(true);
    nodle->sprite = Utils::ResourceUtil::GetItemSprite(dish->image_id);
}

}  // namespace N7::Familiarity
