/*
 * Pops a detail view in and out by scaling its node, and writes a card's name and texts into
 * labels.
 */
#include "features/common/BaseDetailView.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "engine/motion/Tween.h"

using engine::Ease;
using N7::Data::OrEmpty;

void BaseDetailView::Open() {
    // A closing tween still under way would otherwise go on shrinking the node and hide it at its
    // end.
    engine::KillTweens(node);
    node->SetActive(true);
    node->SetScale({0.5f, 0.5f, 0.5f});
    engine::ScaleTo(node, 1, 0.5f).With(Ease::OutBack);
}

void BaseDetailView::Close() {
    engine::KillTweens(node);
    engine::ScaleTo(node, 0.8f, 0.2f).With(Ease::InSine).OnComplete([this] { node->SetActive(false); });
}

void BaseCardDetailView::SetData(const engine::Shared<N7::Data::CardData>& card) {
    data = card;
    const auto master = card->MasterData();
    SetName(Format("{0}+{1}", OrEmpty(master->name), card->potential));
    info1->text = card->GetParamInfo();
    info2->text = OrEmpty(master->description);
}
