/*
 * Takes the sheets handed to the screen, shows the help once, and then lets the page view begin
 * its exchanges. The handed data is kept outside the controller, so a return without data finds
 * the former sheets. LoadOpenedBingoSquares stands apart from this path and gives its squares to a
 * callback.
 */
#include "features/album/bingo/CartoonSceneRootController.h"

#include "data/api/Ask.h"
#include "data/player/UserManager.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::Cartoon {

COMPONENT(CartoonSceneRootController)

using engine::Routine;
using Entities::OpenedBingoSquareEntity;

namespace {

engine::Global<Data::BingoSceneTransferData> BingoData;  // also for coming back to the screen

Modal Help() {
    return DialogInTurn<engine::Image>(ModalCreatorTemplatesName::BingoHelpDialog);
}

}  // namespace

std::string CartoonSceneRootController::OwnScene() const {
    return Scene::ScenePathList::Cartoon;
}

void CartoonSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded({});
    if (const auto* handed = Scene::Handed<Data::BingoSceneTransferData>(data))
        *BingoData = *handed;
    bingoPageView->SetData(*BingoData);
    Start(Begin());
}

Routine CartoonSceneRootController::Begin() {
    // The flag is set and saved before the help opens, so leaving during it doesn't bring it back.
    // Exchanges spend items and therefore wait until the help is done.
    if (!std::exchange(UserManager::Cache().AlreadyShowBingo, true)) {
        UserManager::SaveCache();
        co_await Help();
    }
    bingoPageView->LoadBingoSheet();
}

void CartoonSceneRootController::ShowInfo() {
    Help();
}

Routine CartoonSceneRootController::LoadOpenedBingoSquares(int64_t selectedSheetId,
                                                           std::function<void(Squares)> callback) {
    const OpenedBingoSquareEntity::Request request{selectedSheetId};
    const auto reply = co_await Ask<OpenedBingoSquareEntity>(request);
    Squares squares;
    for (const auto& [key, square] : reply.bingo_squares) {
        // A square that comes without a master_id takes its own id for it before the callback sees
        // it.
        if (square->master_id == 0)
            square->master_id = square->id;
        squares.push_back(square);
    }
    callback(std::move(squares));
}

}  // namespace N7::Cartoon
