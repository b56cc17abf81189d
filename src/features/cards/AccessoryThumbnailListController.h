#pragma once

#include "data/master/MasterEnumerations.h"
#include "features/cards/SortedListController.h"
#include "features/common/AccessoryThumbnail.h"

enum class AccessorySortType { Level, Cost, Rarity, Quantity, HP, Atk, GetTime, Element };
ENUM_NAMES(AccessorySortType, Level, Cost, Rarity, Quantity, HP, Atk, GetTime, Element)

extern template class SortedListController<N7::Data::AccessoryData>;

// The grid of the player's charms.
class AccessoryThumbnailListController : public SortedListController<N7::Data::AccessoryData> {
public:
    using AccessoryData = N7::Data::AccessoryData;
    using Accessory = Entry;
    using Accessories = Entries;
    using ParameterType = AccessoryThumbnail::ParameterType;

    engine::Ref<AccessoryThumbnail> thumbnailTemplate;
    MEMBERS(AccessoryThumbnailListController, SortedListController, thumbnailTemplate)

    AccessoryThumbnailListController();
    // Sorted by element, and filtered by this one alone. The first charm may be none: an empty cell.
    void SetData(Accessories accessories, N7::Data::Element defaultElementFilter);
    bool IsDefaultFilter() { return CheckInit(); }
    // For a button that begins the next level of `enhanceTarget`.
    void StartStrengthen() { onStartEnhancement.Send(enhanceTarget); }
    engine::Stream<Accessory> OnStartEnhancement() const { return onStartEnhancement; }

    Accessory enhanceTarget;

private:
    ListSort& Sort() override { return sortType; }
    std::vector<ListFilter*> Filters() override { return {&elementFilter, &rarityFilter}; }
    std::span<const SettingView::IDs> ParameterLabels() const override;
    SortKey KeyOf(const AccessoryData& accessory) const override;
    bool Passes(const AccessoryData& accessory) const override;
    Accessory Current(const AccessoryData& accessory) const override;
    Thumb& Original() const override { return *thumbnailTemplate; }
    void Adopt(Thumb& cell, const Accessory& shown) override;

    SortBy<AccessorySortType> sortType;
    FilterBy<N7::Data::Element> elementFilter;
    FilterBy<N7::Data::AccessoryRarity> rarityFilter;
    engine::Subject<Accessory> onStartEnhancement;
};

// The same with silent taps, for screens that have a sound of their own: the template Card/AccessoryGrid.
class DeckAccessoryThumbnailListController : public AccessoryThumbnailListController {
public:
    MEMBERS(DeckAccessoryThumbnailListController, AccessoryThumbnailListController)

    void OnTap(const Accessory& model, Thumb& thumb) override { TellTap(model, thumb); }
};
