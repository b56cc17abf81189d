#pragma once

#include "engine/draw/Canvas.h"
#include "features/album/bingo/BingoPageView.h"
#include "screens/GlobalNavSceneRootController.h"

namespace N7::Cartoon {

// The bingo screen. It is opened with a BingoSceneTransferData, and explains itself at the first visit.
class CartoonSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<BingoPageView> bingoPageView;
    MEMBERS(CartoonSceneRootController, GlobalNavSceneRootController, required(bingoPageView))
    ACTIONS(ShowInfo)

    using Squares = std::vector<engine::Shared<Data::BingoSquareData>>;

    void ShowInfo();
    // What is open on a sheet, without spending anything on it.
    engine::Routine LoadOpenedBingoSquares(int64_t selectedSheetId, std::function<void(Squares)> callback);

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;

private:
    engine::Routine Begin();
};

}  // namespace N7::Cartoon
