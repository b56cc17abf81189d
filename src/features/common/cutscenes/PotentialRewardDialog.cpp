/*
 * Fills the reward dialog with the card's character and either the accessory from its gift or a
 * card background, depending on extra_image_potential.
 */
#include "features/common/cutscenes/PotentialRewardDialog.h"

#include "assets/ResourceUtil.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/CardData.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

COMPONENT(PotentialRewardDialog)

using namespace N7::Data;

void PotentialRewardDialog::SetData(const CardData& card) {
    const auto master = card.MasterData();
    sdChara->SdcharaImageID = master->character_id;
    sdChara->SetHappy();
    if (master->extra_image_potential < 0) {
        // The gift is used unchecked, so its rows must exist. CardAutoCombineController makes sure
        // of that with HasReward before it opens the dialog.
        const auto gift = MasterDataStore::GetGiftData(master->potential_gift_id);
        nameLabel->text =
            CreateThumbnail(ItemCategory::Accessory, gift->content_id, itemComponent.get()).name;
        wordsLabel->text = "プレゼントボックスに届きました！";
        return;
    }
    auto& background = ItemThumbnail::Create(itemComponent.get());
    // This branch leaves wordsLabel with the text it already has.
    background.SetImage(N7::Utils::ResourceUtil::GetCardBackGroundIcon());
    FitThumbnail(*background.node);
    nameLabel->text = "カード背景";
}
