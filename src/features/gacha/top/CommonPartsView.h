#pragma once

#include "data/api/Gacha.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "features/common/ModalUtil.h"

namespace N7::Gacha {

// A product's period and description, and the buttons that show its rates and its featured cards.
class CommonPartsView : public engine::Component {
public:
    engine::Ref<engine::Text> periodText, description;
    engine::Ref<engine::Button> gachaDetailButton, cardDetailButton;
    MEMBERS(CommonPartsView, Component,
            required(periodText, description, gachaDetailButton, cardDetailButton))
    ACTIONS(ShowDetail, ShowCardDetail)

    // The player's choice where he has made one, else what the master row shows off.
    static Utils::ModalUtil::Entries Featured(const GachaProductData& product);

    void SetConsumeType(const GachaProductData& data);
    void SetInteractive(bool on);
    void ShowDetail();
    void ShowCardDetail();

private:
    GachaProductData product;
};

}  // namespace N7::Gacha
