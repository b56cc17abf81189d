/*
 * Keeps the special-attack buttons in a map by index and passes state changes on to them, dropping
 * calls for an index without a button. Setup clones a button into its slot and stores its cost.
 * From then on UpdateButtonState switches it between idle and ready as the points cross that cost,
 * while cool time and respawn are reported by the caller. Late in the frame, the ring is placed on
 * the chosen knob and the buttons check whether their skill is forbidden.
 */
#include "battle/hud/attacks/SAButtonContainer.h"

#include "app/text/Format.h"
#include "battle/hud/attacks/SAButtonManager.h"
#include "battle/kernel/BattleUtil.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Graphic.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(SAButtonContainer)

namespace {

constexpr int FriendsPair = 3;
// A cost of 30 points is shown on the button as 3 pieces, while the map keeps the 30 for
// comparing.
constexpr float PointsInPiece = 10;

}  // namespace

void SAButtonContainer::Setup(int index, Sprite icon, int64_t cardId, BattleMain::AttributeType attributeType,
                              float saAmount, int order) {
    // A second call for the same index leaves the first button as it is.
    if (buttons.contains(index))
        return;
    // Orders count from 1, and 0 is taken like 1: both give slot 0, while 4 gives slot 3.
    const int slot = order == 0 ? 0 : order - 1;
    // Checked before the clone is made, so a bad order leaves neither a node nor a map entry
    // behind.
    if (slot < 0 || slot >= std::ssize(saButtonPos))
        return LogError(
            Format("sa button pos count is over. [index={0}/count={1}]", index, saButtonPos.size()));

    SAButtonManager& button = *Instantiate(*buttonTemplate, saButtonPos[slot].get()).Get<SAButtonManager>();
    const auto card = BattleUtil::FindCard(cardId);
    button.Initialize(std::move(icon), card ? N7::Data::CardRarity{card->rarity} : N7::Data::CardRarity::N,
                      attributeType, saAmount / PointsInPiece, slot);
    buttons[index] = {&button, saAmount};
    // The filler shows as long as no button is set up under index 3.
    nonFriendObj->SetActive(!buttons.contains(FriendsPair));
}

SAButtonManager* SAButtonContainer::Find(int index) const {
    const auto item = buttons.find(index);
    return item == buttons.end() ? nullptr : item->second.bm.get();
}

void SAButtonContainer::OnReady(int index) {
    if (SAButtonManager* button = Find(index))
        button->OnReady();
}

void SAButtonContainer::OnIdel(int index) {
    if (SAButtonManager* button = Find(index))
        button->OnIdle();
}

void SAButtonContainer::UpdateCoolTimeInfo(int index, float time, float total) {
    if (SAButtonManager* button = Find(index))
        button->OnCoolDown(time, total);
}

void SAButtonContainer::UpdateRespawnInfo(int index, float time, float total) {
    if (SAButtonManager* button = Find(index))
        button->OnWaitRespawn(time, total);
}

void SAButtonContainer::UpdateButtonState(float spValue) {
    using enum SAButtonManager::State;
    for (const auto& [index, item] : buttons) {
        // With a cost of 30, exactly 30 points are enough. If OnReady declines during the start
        // effect, the state stays Idle and the next update tries again.
        if (spValue >= item.cost && item.bm->GetState() == Idle)
            item.bm->OnReady();
        else if (spValue < item.cost && item.bm->GetState() == Ready)
            item.bm->OnIdle();
    }
}

void SAButtonContainer::SelectButton(int index) {
    selectButtonNo = index;
    // An index without a button, such as -1, hides the ring.
    selectCircle->SetActive(Find(index) != nullptr);
    PlaceCircle();
}

Vec2 SAButtonContainer::GetButtonPosition(int index) const {
    const SAButtonManager* button = Find(index);
    // Without a button the result is the zero vector.
    return button ? button->node->WorldPosition().XY() : Vec2{};
}

int SAButtonContainer::ButtonAt(Vec2 point) const {
    // Just the first graphic at the point counts. If it doesn't belong to a button in the map, the
    // result is -1.
    const auto seen = GraphicsAt(Camera::Main()->WorldToScreen(point));
    const SAButtonManager* button =
        seen.empty() ? nullptr : seen.front()->node->GetInParents<SAButtonManager>();
    for (const auto& [index, item] : buttons)
        if (item.bm == button)
            return index;
    return -1;
}

void SAButtonContainer::PlaceCircle() {
    // The ring follows the knob and not the button's node, so it has to be placed again while a
    // swipe moves the knob.
    if (const SAButtonManager* button = Find(selectButtonNo))
        selectCircle->SetWorldPosition(button->dragObj->WorldPosition());
}

void SAButtonContainer::OnLateUpdate() {
    PlaceCircle();
    for (const auto& [index, item] : buttons)
        item.bm->DisableCheck();
}

}  // namespace Battle
