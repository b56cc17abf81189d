/*
 * Draws the gauge as a stack of whole pieces with at most one charging piece after them.
 * UpdateGauge takes the total and adds or spends pieces until the stack fits: 2.4 gives two whole
 * pieces and a third filled to 0.4.
 */
#include "battle/hud/attacks/SAGaugeManager.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/scene/World.h"

using namespace engine;

namespace Battle {

COMPONENT(SAGaugePieceManager)
COMPONENT(SAGaugeManager)

void SAGaugeManager::UpdateGauge(float amount) {
    amount = std::clamp(amount, 0.0f, MaxAmount());
    const size_t whole = static_cast<size_t>(amount);
    const float fraction = amount - whole;
    // The charging piece sits in the slot after the whole ones, so it has to go when that slot
    // changes or no fraction is left.
    if (chargingPiece && (fraction == 0 || whole != filledPieceStack.size()))
        Destroy(chargingPiece->node);

    while (filledPieceStack.size() > whole)
        ConsumePiece();
    while (filledPieceStack.size() < whole)
        filledPieceStack.push_back(AddPiece("filled"));

    if (fraction == 0)
        return;
    if (!chargingPiece)
        chargingPiece = AddPiece("charges");
    chargingPiece->chargingFill->fill = fraction;
}

Vec2 SAGaugeManager::GetCurrentPositin() const {
    // A full stack has no next slot, so the last position is used.
    return piecePositions.at(std::min(filledPieceStack.size(), piecePositions.size() - 1))
        ->WorldPosition()
        .XY();
}

// After the last whole one.
SAGaugePieceManager* SAGaugeManager::AddPiece(const std::string& trigger) {
    // The stack's size is the index of the free slot, so a piece may join the stack only after
    // this.
    SAGaugePieceManager* added = Instantiate(piece, piecePositions[filledPieceStack.size()].get());
    added->node->SetActive(true);
    added->node->Get<Animator>()->SetTrigger(trigger);
    return added;
}

void SAGaugeManager::ConsumePiece() {
    Node* const spent = filledPieceStack.back()->node;
    // Taken off at once, so the slot counts as free while the spent piece plays its animation.
    filledPieceStack.pop_back();
    spent->Get<Animator>()->SetTrigger("consumes");
    Destroy(spent, 1);
}

}  // namespace Battle
