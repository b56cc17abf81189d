#include "features/quests/brave/RootController.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/BraveSystem.h"
#include "data/api/Items.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "screens/BackKeyManager.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"

namespace N7::BraveSystem {

COMPONENT(RootController)

namespace {

Price PriceOf(const Lesson& lesson) {
    auto price = Utils::LogicUtil::GetBraveSystemEnhacementRequire(lesson);
    if (!price)
        return {};
    price->canEnhance =
        lesson.level < lesson.max_level && *UserManager::IData().BraveCoinPoint >= price->cost;
    return *price;
}

}  // namespace

void RootController::OnLoaded(const std::any&) {
    SceneRootController::OnLoaded({});
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { Unload(); });
    Start(LoadData());
}

void RootController::Unload() {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_cancel_button);
    Scene::SceneTransfer::UnloadScene(node->GetScene());
}

engine::Routine RootController::LoadData() {
    co_await HeaderManager::Reload();
    Data::DataStore::UpdateEvolutionItems(co_await Ask<Entities::EvolutionItemsEntity>());
    const auto reply = co_await Ask<BraveSystemListEntity>();
    for (const Lesson& lesson : reply.components)
        components[lesson.id] = lesson;
    Setup();
}

void RootController::Setup() {
    for (ItemView* old : listView->GetAllInChildren<ItemView>(true))
        engine::Destroy(old->node);
    for (const auto& [id, lesson] : components) {
        auto& view = *engine::Instantiate(*row, listView.get()).Get<ItemView>();
        view.node->name = "Lesson" + ToText(id);
        view.SetData(lesson, PriceOf(lesson));
        view.button->Clicked().Subscribe(&view,
                                         [this, shown = lesson] { ShowDetail(shown, PriceOf(shown)); });
    }
    braveCoinView->SetQuantity(*UserManager::IData().BraveCoinPoint);
}

void RootController::ShowDetail(const Lesson& lesson, const Price& require) {
    const auto fill = [screen = engine::Ref<RootController>(this), lesson, require](ConfirmDialog& dialog) {
        dialog.SetData(require, lesson);
        dialog.submitButton->Clicked().Subscribe(screen, [=, shown = engine::Ref<ConfirmDialog>(&dialog)] {
            screen->Start(screen->ProcessEnhancement(lesson, require, shown));
        });
    };
    Dialog<ConfirmDialog>("Brave/ConfirmDialog", fill);
}

engine::Routine RootController::ProcessEnhancement(Lesson lesson, Price require,
                                                   engine::Ref<ConfirmDialog> dialog) {
    const BraveSystemEnhacementEntity::Request request{lesson.id, {lesson.level}};
    const auto reply = co_await AskPut<BraveSystemEnhacementEntity>(request);
    auto& coins = UserManager::IData().BraveCoinPoint;
    coins = *coins - require.cost;
    if (const auto stock = StockOf(require.itemIdType))
        stock->quantity -= require.itemQuantity;
    if (reply.component.IsReload())
        HeaderManager::Instance()->LoadData();
    if (dialog)
        dialog->RecieveResult(reply.component);
    components[reply.component.id] = reply.component;
    Setup();
}

}  // namespace N7::BraveSystem
