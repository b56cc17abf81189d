#pragma once

#include <functional>

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/widgets/Gauges.h"

namespace N7::Data {
struct StaminaItemData;
}

// Eating snacks, which bring stamina back.
struct StaminaItems {
    using Item = engine::Shared<N7::Data::StaminaItemData>;
    using Action = std::function<void()>;

    // How many fill the player up: at most ten, and no more than there are.
    static int MultiUseQuantity(const N7::Data::StaminaItemData& item);
    // Asks, has the server do it, and then calls `success`. When nobody knows whether they were eaten, the
    // cache forgets all snacks, and `unsure` must take the old list from the screen.
    static void ProcessUseStaminaItem(const Item& item, const Action& success, int quantity,
                                      const Action& unsure = {});
};

// One kind of snack with its buttons.
class StaminaItemRow : public engine::Component {
public:
    engine::Ref<engine::Text> title, countTxt, descTxt;
    engine::Ref<engine::Image> iconImg;
    engine::Ref<engine::Button> button, multiUseButton;  // one, or several at once
    MEMBERS(StaminaItemRow, Component, required(title, countTxt, descTxt, iconImg, button, multiUseButton))

    void SetData(const StaminaItems::Item& item, const std::function<void()>& onUsed);
};

// All snacks that the player has, below the stamina as it is.
class StaminaItemDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<N7::View::StaminaBar> staminaBar;
    engine::Ref<StaminaItemRow> row;  // the original
    MEMBERS(StaminaItemDialog, Component, required(staminaBar, row))

    // False when there is none left.
    static bool HasItems();
    static void Open(const std::function<void()>& onClose);

private:
    void Show();
};
