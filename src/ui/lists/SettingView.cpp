/*
 * Builds the sections of the sort and filter panel from two templates and keeps them in
 * `componentList`. The typed calls of the header turn their values into plain numbers and end in
 * InsertSingle or InsertMulti, which make a section, add a toggle for each value from ValuesOf and
 * tie the caller's callback to it. A filter section also remembers its table of names in
 * `sortType`; later calls find it by that table, so they do nothing until the section has been
 * inserted.
 */
#include "ui/lists/SettingView.h"

#include "app/text/TextIds.h"
#include "data/player/DataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "engine/scene/World.h"
#include "ui/lists/SortButton.h"

using N7::Data::AccessoryRarity;
using N7::Data::BonusType;
using N7::Data::CardRarity;
using N7::Data::ConstsSettings;
using N7::Data::Element;

namespace N7::View::Thumb {

COMPONENT(SettingView)

namespace {

// Compares addresses, not contents, so it works only while NamesOf gives one and the same table
// for a type.
template <class T>
bool Are(const engine::EnumTable* names) {
    return names == &NamesOf(T{});
}

// In the order of their numbers; characters in the order of all lists, without guests.
std::vector<std::pair<std::string_view, int64_t>> ValuesOf(const engine::EnumTable* names, bool isFilter) {
    // A copy, because the sorting and erasing below must not touch the shared table.
    auto values = names->entries;
    std::ranges::stable_sort(values, {}, [](const auto& value) { return value.second; });
    if (!isFilter)
        return values;
    // The order by number is thrown away here: a character gets a filter button only if it stands
    // in playerCharaTypeSortList, so a new one has to be added there too.
    if (Are<SettingView::PlayerCharaType>(names)) {
        values.clear();
        for (const auto type : ConstsSettings::playerCharaTypeSortList)
            values.emplace_back(names->Name(static_cast<int64_t>(type)), static_cast<int64_t>(type));
    }
    // These are matched by name, so renaming such an entry in its enumeration would bring its
    // button back.
    std::erase_if(values, [&](const auto& value) {
        return (Are<CardRarity>(names) && value.first == "N") ||
               (Are<BonusType>(names) && value.first == "ScenarioEventBonus" &&
                !N7::Data::DataStore::IsExistsEventBonusCard());
    });
    return values;
}

// Pictures in place of names, the best rarity first.
void Dress(SortButton& button, const engine::EnumTable* names, int64_t value) {
    // Reads ButtonType and isAll, so both must be set before this is called.
    const bool isRarity = Are<CardRarity>(names) || Are<AccessoryRarity>(names);
    if (Are<SettingView::PlayerCharaType>(names)) {
        button.SetCharaType(static_cast<SettingView::PlayerCharaType>(value));
    } else if (isRarity || Are<BonusType>(names)) {
        // "All" has no picture. It keeps a word and returns before the move below.
        if (button.isAll)
            return button.SetTextDataId(SettingView::IDs::All);
        isRarity ? button.SetRarity(button.ButtonType) : button.SetBonusIcon(static_cast<BonusType>(value));
        // Each button goes to the front as it is made, which turns the rising order of ValuesOf
        // around: 1, 2, 3 end up as 3, 2, 1. "All" is not moved and so falls behind those dressed
        // after it.
        button.node->SetSiblingIndex(0);
    } else if (Are<Element>(names) && !button.isAll) {
        button.SetElement(button.ButtonType);
    }
}

}  // namespace

SortComponent& SettingView::AddSection(const Section& plan) {
    auto& section = *engine::Instantiate(*sortComponentTemplate, container.get()).Get<SortComponent>();
    section.node->SetActive(true);
    section.SetSize(plan.buttonSize, plan.column);
    componentList.emplace_back(&section);
    return section;
}

SortButton& SettingView::AddButton(const Section& plan, engine::Node& area, const Value& value) {
    auto& button = *engine::Instantiate(*sortButtonTemplate, &area).Get<Thumb::SortButton>();
    button.node->SetActive(true);
    // More than a caption: the filters by character and by rarity later compare this name with
    // their lists.
    button.ButtonType = value.first;
    // Once there are labels, a value without one makes `at` throw std::out_of_range: with labels
    // for 1 and 2 only, the button for 3 fails. Values that ValuesOf has dropped need none.
    plan.labels.empty() ? button.SetType(button.ButtonType)
                        : button.SetTextDataId(plan.labels.at(value.second));
    return button;
}

SortComponent& SettingView::InsertSingle(const Section& plan, const std::function<void(int64_t)>& callback,
                                         int64_t chosen) {
    SortComponent& section = AddSection(plan);
    for (const Value& value : ValuesOf(plan.names, false))
        section.Setup(
            plan.title,
            [&](engine::ToggleGroup& group, engine::Node& area) {
                engine::Toggle& toggle = AddButton(plan, area, value).ToggleComponent();
                toggle.SetGroup(&group);
                // Subscribed before SetOn below, so that switching on the chosen button reaches
                // the callback. The callback and the number are copied, since the toggle outlives
                // this loop. Switching off is ignored, as it would only name the value that was
                // left.
                toggle.Changed().Subscribe(&toggle, [callback, number = value.second](bool on) {
                    if (on)
                        callback(number);
                });
                if (value.second == chosen)
                    toggle.SetOn(true);
            },
            plan.headLine);
    return section;
}

SortComponent& SettingView::InsertMulti(const Section& plan,
                                        const std::function<void(int64_t, bool)>& callback,
                                        const std::vector<int64_t>& chosen) {
    SortComponent& section = AddSection(plan);
    // Marks the section as a filter. It is set before any button exists, because a callback may
    // already ask for the section through SetToggleState. InsertSingle leaves it null.
    section.sortType = plan.names;
    const bool areCharacters = Are<PlayerCharaType>(plan.names);
    if (areCharacters)
        section.grid->spacing = {20, 40};
    for (const Value& value : ValuesOf(plan.names, true))
        section.Setup(
            plan.title,
            [&](engine::ToggleGroup&, engine::Node& area) {
                Thumb::SortButton& button = AddButton(plan, area, value);
                button.isAll = value.first == "All";
                Dress(button, plan.names, value.second);
                engine::Toggle& toggle = button.ToggleComponent();
                // Set before subscribing, so the listener does not see the button pass from the
                // template's state to the chosen one. With 2 and 5 chosen, those two are on and
                // the rest off.
                toggle.SetOn(std::ranges::find(chosen, value.second) != chosen.end());
                toggle.Changed().Subscribe(&button, [=, &button, number = value.second](bool on) {
                    if (areCharacters)
                        button.ChangeCharaIcon(on);
                    callback(number, on);
                });
            },
            plan.headLine);
    return section;
}

// Sort sections have a null `sortType` and are never found. If two sections filter by the same
// enumeration, the first one inserted wins.
SortComponent* SettingView::SectionOf(const engine::EnumTable& names) const {
    for (const auto& section : componentList)
        if (section && section->sortType == &names)
            return section.get();
    return nullptr;
}

// Call this before filling the panel again: inserting only appends, and SectionOf would go on
// finding the old section.
void SettingView::Clear() {
    for (const auto& section : componentList)
        if (section)
            engine::Destroy(section->node);
    componentList.clear();
}

void SettingView::SetReset(std::function<void()> resetFunc) {
    if (!sortResetButton)
        return;
    // Listeners would otherwise pile up: after a call with A and then one with B, a click must run
    // B alone.
    sortResetButton->ForgetListeners();
    sortResetButton->node->SetActive(resetFunc != nullptr);
    if (resetFunc)
        sortResetButton->Clicked().Subscribe(this, [reset = std::move(resetFunc)] { reset(); });
}

void SettingView::SetState(bool state) {
    if (sortResetButton)
        sortResetButton->interactable = state;
}

void SettingView::SetTitle(const std::string& text) {
    titleText->text = text;
}

void SettingView::SetActiveCharaInClubWorking(const std::vector<PlayerCharaType>& charaList) {
    if (const auto* section = SectionOf(NamesOf(PlayerCharaType{})))
        for (Thumb::SortButton* button : section->GetSortButtons())
            button->SetActiveCharaInClubWorking(charaList);
}

// Either section may be absent, and the other is still updated. Buttons that are hidden, such as
// those of characters without data, are left out by GetSortButtons.
void SettingView::SetSelectGachaFilter(const std::vector<PlayerCharaType>& charaList,
                                       const std::vector<std::string>& rarityList) {
    if (const auto* section = SectionOf(NamesOf(PlayerCharaType{})))
        for (Thumb::SortButton* button : section->GetSortButtons())
            button->SetSelectGachaChar(charaList);
    if (const auto* section = SectionOf(NamesOf(CardRarity{})))
        for (Thumb::SortButton* button : section->GetSortButtons())
            button->SetSelectRarity(rarityList);
}

void SettingView::OnUpdate() {
    if (!scrollbar || !sortMenu)
        return;
    // The padding is read once, before the first write below. Read later, it could be the 0
    // written while the bar was hidden, and the room would be lost. A padding of 30 thus goes 30,
    // 0, 30 as the bar comes, goes and returns.
    if (!roomForBar)
        roomForBar = sortMenu->padding.right;
    sortMenu->padding.right = scrollbar->IsActiveInTree() ? *roomForBar : 0;
}

}  // namespace N7::View::Thumb
