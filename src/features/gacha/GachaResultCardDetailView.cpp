/*
 * Writes a card's id, name with potential, and nickname into the panel, and springs it open from
 * nothing.
 */
#include "features/gacha/GachaResultCardDetailView.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "engine/motion/Tween.h"

namespace N7::Gacha {

COMPONENT(GachaResultCardDetailView)

void GachaResultCardDetailView::SetData(const Data::CardData& card) {
    const auto master = card.MasterData();
    characterImageFileName->text = std::to_string(card.id);
    characterName->text = Format("{0} +{1}", master->name.value_or(""), card.potential);
    description->text = master->nickname.value_or("");
}

void GachaResultCardDetailView::Open() {
    node->SetActive(true);
    // Reset at every opening; otherwise a second one would start at full size and show no growth.
    node->SetScale({0, 0, 0});
    engine::ScaleTo(node, 1, 0.3f).With(engine::Ease::OutBack);
}

}  // namespace N7::Gacha
