#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/bars/MiscItemView.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/widgets/Gauges.h"

namespace N7::Data {
struct StaminaItemData;
}

// Eating snacks, which bring stamina back.
struct StaminaItems {
    using Item = engine::Shared<N7::Data::StaminaItemData>;
    using Action = std::function<void()>;

    static std::vector<Item> Held();  // in the order in which lists show them
    // How many fill the player up: at most ten, and no more than there are.
    static int MultiUseQuantity(const N7::Data::StaminaItemData& item);
    // Asks, has the server do it, and then calls `success`. When nobody knows whether they were eaten, the
    // cache forgets all snacks, and `unsure` must take the old list from the screen.
    static void ProcessUseStaminaItem(const Item& item, const Action& success, int quantity,
                                      const Action& unsure = {});
};

// All snacks that the player has, below the stamina as it is.
class StaminaItemDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<N7::View::StaminaBar> staminaBar;
    engine::Ref<N7::Itemlist::MiscItemView> row;  // the original
    MEMBERS(StaminaItemDialog, Component, required(staminaBar, row))

    // False when there is none left.
    static bool HasItems();
    static void Open(const std::function<void()>& onClose);

private:
    void Show();
};
