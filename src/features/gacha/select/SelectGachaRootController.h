#pragma once

#include "screens/GlobalNavSceneRootController.h"

namespace N7::Gacha {

class SelectCardPage;

// The screen of a select draw's choice. Its data is the offer.
class SelectGachaRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<SelectCardPage> selectCardPage;
    MEMBERS(SelectGachaRootController, GlobalNavSceneRootController, required(selectCardPage))

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    void OnUnload(TRANSITION_TYPE transType) override;

private:
    engine::Routine UpdateUserSelectAPi(std::vector<int64_t> selectCards);
    void ReturnToTop() const;

    int32_t gacha_id = 0;
};

}  // namespace N7::Gacha
