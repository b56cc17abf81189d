/*
 * Turns the controller's products into pages and keeps track of the one in view. Setup drops the
 * old pages, makes and fills the new ones from the template of each product's kind, then gives
 * them to the pager, whose page changes come back through SetCurrent. The tutorial calls work on
 * the pages that Setup made, so SetTutorial needs a current page.
 */
#include "features/gacha/top/ContainerManager.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/scene/World.h"
#include "features/gacha/top/GachaTopController.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Gacha::Top {

COMPONENT(ContainerManager)

void ContainerManager::OnCreate() {
    uiloading->SetLoading(true);
    // The first value is skipped because containerList is still empty here, and at() in SetCurrent
    // would throw.
    pageScroll->CurrentPage().Skip(1).Subscribe(this, [this](int page) { SetCurrent(page); });
    pageScroll->TappedTab().Subscribe(this, [this](int) { PlayButtonSE(); });
}

void ContainerManager::PlayButtonSE() {
    if (!std::exchange(isFirstSE, false))
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
}

std::vector<ArtId> ContainerManager::Pictures() const {
    std::vector<ArtId> all;
    // The templates themselves are asked, so the pictures can be listed before a page exists.
    for (const GachaProductData& product : GachaTopController::Of(*node).Gachas())
        std::ranges::copy((*containers.at(product.kind)).Get<BaseContainer>()->PicturesOf(product),
                          std::back_inserter(all));
    return all;
}

void ContainerManager::Setup(int firstViewIndex) {
    GachaTopController& controller = GachaTopController::Of(*node);
    const auto& products = controller.Gachas();
    uiloading->SetLoading(false);
    // Done before the check for products, so that an empty list clears the old pages too.
    RemoveAllItems();
    if (products.empty())
        return pageScroll->SetPage(0, {}, 0);
    // Two pages can't fill the pager's three places.
    const size_t pages = products.size() == 2 ? 4 : products.size();
    for (size_t i = 0; i < pages; ++i) {
        // Two products A and B become A, B, A, B, each a page of its own, while SetPage below is
        // still told that there are two.
        const GachaProductData& product = products[i % products.size()];
        auto* page =
            engine::Instantiate(*containers.at(product.kind), parentContainer.get()).Get<BaseContainer>();
        page->Initialize(product);
        containerList.emplace_back(page);
    }
    SetCurrent(firstViewIndex);
    pageScroll->SetPage(firstViewIndex, containerList, static_cast<int>(products.size()));
    if (Tutorial::TutorialRootController::Tutee())
        controller.SetupTutorial();
}

void ContainerManager::SetCurrent(int page) {
    currentContainer = containerList.at(page);
    // The skip flags may have been changed on another page since this one was filled.
    currentContainer->SkipToggleCheck();
}

void ContainerManager::SetTutorial() {
    currentContainer->commonPartsView->SetInteractive(false);
}

engine::Node* ContainerManager::GetSingleButton() const {
    // Friend pages without buttons are passed over, and a caller must expect null when none is
    // left.
    for (const auto& page : containerList)
        if (page->Product().kind == Kind::Friend && !page->Buttons().empty())
            return page->Buttons().front()->node;
    return nullptr;
}

void ContainerManager::RemoveAllItems() {
    for (const auto& page : std::exchange(containerList, {})) {
        page->node->SetParent(parentContainer.get(), false);
        engine::Destroy(page->node);
    }
}

}  // namespace N7::Gacha::Top
