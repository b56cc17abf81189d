#pragma once

#include <string>
#include <variant>
#include <vector>

#include "data/player/CardData.h"
#include "features/common/AccessoryThumbnail.h"
#include "ui/dialogs/ModalObject.h"

namespace N7::Data {
struct EnhancementItemData;
}

namespace N7::Utils {

// The dialogs in which every screen shows a card, a charm or an item.
struct ModalUtil {
    using Card = engine::Shared<Data::CardData>;
    using Cards = std::vector<Card>;
    using Accessory = engine::Shared<Data::AccessoryData>;
    using Accessories = std::vector<Accessory>;
    using DisplayMode = AccessoryThumbnail::DisplayMode;
    using Entry = std::variant<Card, Accessory>;
    using Entries = std::vector<Entry>;

    // What arrows and flicks lead through; records are found in it by identity. Empty ones are dropped.
    struct List {
        List(std::nullptr_t = nullptr) {}
        List(const Cards& cards) : List(Entries(cards.begin(), cards.end())) {}
        List(const engine::Shared<Cards>& cards) : List(cards ? List(*cards) : List()) {}
        List(const Accessories& accessories) : List(Entries(accessories.begin(), accessories.end())) {}
        List(Entries mixed) : entries(engine::MakeShared<Entries>(std::move(mixed))) {}
        List(engine::Shared<Entries> shared) : entries(std::move(shared)) {}  // the caller sees it change

        engine::Shared<Entries> entries;
    };
    struct AccessoryInit {
        ModalComponents* parts;
        Accessory accessory;
    };

    // These give null while such a dialog lies on top already. flickType: from which side it comes in, 1 from
    // the right, -1 from the left; 0 appears in its place.
    static Modal CardOpne(const Card& card, const List& list = {}, int flickType = 0,
                          bool familiarity = true);
    static Modal CardOpne(int64_t masterId);  // as it would be when new
    // Throws std::invalid_argument without a charm.
    static Modal AccessoryOpen(const Accessory& accessory, bool isResult = false,
                               DisplayMode mode = DisplayMode::List, const List& list = {},
                               int flickType = 0);
    static Modal AccessoryOpen(const Accessory& accessory, DisplayMode mode);
    static Modal AccessoryOpen(int64_t masterId);  // as it would be when new

    // Waits for the dialogs that are open.
    static Modal ItemOpen(const std::string& title, const std::string& label);
    // Asks how many to sell. `onSold` runs when purse and cache have the outcome.
    static void DisposeEnhacementItem(const engine::Shared<Data::EnhancementItemData>& item,
                                      std::function<void()> onSold);

    // While it is set, the dialog of a charm leads to no other.
    static void NowEnhancement(bool running);
    // Puts the cache's record in place of an owned charm, or none when the player has it no longer.
    static Entry GetAndUpdateAccessory(Entries& list, size_t index, DisplayMode mode);

    // Each dialog when it has been filled, also those that arrows lead to.
    static engine::Stream<ModalComponents*> AsCardInitObservable();
    static engine::Stream<ModalComponents*> AsItemInitObservable();
    static engine::Stream<AccessoryInit> AsAccessoryInitObservable();
};

}  // namespace N7::Utils
