/*
 * Builds a row for each lesson and keeps the rows in step with the player's coins. A press on a
 * row opens the dialog with copies of its lesson and price; submitting passes them to the root
 * controller, which pays and then calls back with the new lesson. That replaces the stored one and
 * rebuilds the rows.
 */
#include "features/quests/brave/ListView.h"

#include "app/text/Format.h"
#include "data/player/UserManager.h"
#include "features/quests/brave/RootController.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"

namespace N7::BraveSystem {

COMPONENT(ListView)

namespace {

Price PriceOf(const Lesson& lesson) {
    auto price = Utils::LogicUtil::GetBraveSystemEnhacementRequire(lesson);
    if (!price)
        return {};
    // Both conditions must hold: at a cost of 500, 499 coins are too few and 500 are enough, but a
    // lesson at its max_level stays barred whatever the coins.
    price->canEnhance =
        lesson.level < lesson.max_level && *UserManager::IData().BraveCoinPoint >= price->cost;
    return *price;
}

}  // namespace

RootController& ListView::Controller() const {
    return dynamic_cast<RootController&>(*Scene::SceneTransfer::GetSceneRootController(node->GetScene()));
}

void ListView::OnCreate() {
    // A change of coins can make other lessons affordable or not, so the rows are priced again
    // from the lessons they hold.
    UserManager::IData().BraveCoinPoint.Subscribe(this, [this](int32_t coins) {
        braveCoinView->SetQuantity(coins);
        for (ItemView* view : content->GetAllInChildren<ItemView>(true))
            view->SetData(view->ComponentData(), PriceOf(view->ComponentData()));
    });
}

void ListView::Setup(const std::vector<Lesson>& list) {
    Components map;
    // Should an id come twice, the later lesson replaces the earlier.
    for (const Lesson& lesson : list)
        map[lesson.id] = lesson;
    Setup(std::move(map));
}

void ListView::Setup(Components map) {
    components = std::move(map);
    for (ItemView* old : content->GetAllInChildren<ItemView>(true))
        engine::Destroy(old->node);
    for (const auto& [id, lesson] : components) {
        auto& view = *engine::Instantiate(*row, content.get()).Get<ItemView>();
        view.node->name = "Lesson" + ToText(id);
        view.SetData(lesson, PriceOf(lesson));
        view.button->Clicked().Subscribe(&view, [this, &view] { ShowDetail(view); });
    }
}

void ListView::ShowDetail(const ItemView& item) {
    // Lesson and price are copied, since the row may be destroyed by a new Setup while the dialog
    // is still open.
    const auto fill = [list = engine::Ref<ListView>(this), lesson = item.ComponentData(),
                       require = item.RequireData()](ConfirmDialog& dialog) {
        list->confirmDialog = &dialog;
        dialog.SetData(require, lesson);
        dialog.submitButton->Clicked().Subscribe(
            list, [=] { list->Controller().ProcessEnhancement(lesson, require); });
    };
    Dialog<ConfirmDialog>("Brave/ConfirmDialog", fill);
}

void ListView::OnCompleteEnhacement(const Lesson& data) {
    if (confirmDialog)
        confirmDialog->RecieveResult(data);
    components[data.id] = data;
    // Setup takes its map by value and moves it in, so it gets a copy here. The rebuilt rows show
    // the price that follows from the new level.
    Setup(components);
}

}  // namespace N7::BraveSystem
