/*
 * Holds what the player has chosen in a list's panel: one value to sort by, and for each filter a
 * set of values. A choice puts its buttons into the panel and changes as they are pressed, so the
 * list saves all choices with Remember when the panel opens and takes them back with Restore on
 * Cancel. Chosen and ChooseAgain carry the same state across screens as std::any.
 */
#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "ui/lists/SettingView.h"

// One section of a list's panel, and what the player has chosen in it.
class ListChoice {
public:
    using SettingView = N7::View::Thumb::SettingView;

    virtual ~ListChoice() = default;
    // `changed` hears of each button that the player switches.
    virtual void Insert(SettingView& panel, const std::string& headLine, std::function<void()> changed) = 0;
    // For Cancel.
    virtual void Remember() = 0;
    // Needs a Remember first: a filter's saved values start out empty, and an empty filter passes
    // nothing.
    virtual void Restore() = 0;
    // For a screen that the player comes back to.
    virtual std::any Chosen() const = 0;
    // Takes what Chosen() of the same kind of choice gave; another type makes any_cast throw.
    virtual void ChooseAgain(const std::any& before) = 0;
};

// The value that a list is sorted by.
class ListSort : public ListChoice {
public:
    virtual SettingView::IDs Label() const = 0;
};

class ListFilter : public ListChoice {
public:
    virtual void Reset() = 0;
    // True when the filter holds nothing back.
    virtual bool IsAll() const = 0;
};

template <class T>
class SortBy : public ListSort {
public:
    explicit SortBy(SettingView::Labels<T> labels) : labels(std::move(labels)) {}

    T chosen{};

    // Throws for a value that has no label, so the labels must cover whatever can be chosen.
    SettingView::IDs Label() const override { return labels.at(chosen); }
    // `changed` is left out: it keeps the reset button up to date, and the sort value has no part
    // in that. The list itself is sorted again when the panel is confirmed.
    void Insert(SettingView& panel, const std::string& headLine, std::function<void()>) override {
        panel.InsertSortItem<T>(
            "", SettingView::SortButton, SettingView::SortColumn, [this](T type) { chosen = type; }, chosen,
            labels, headLine);
    }
    void Remember() override { before = chosen; }
    void Restore() override { chosen = before; }
    std::any Chosen() const override { return chosen; }
    void ChooseAgain(const std::any& before) override { chosen = std::any_cast<T>(before); }

private:
    SettingView::Labels<T> labels;
    T before{};
};

// Some values of an enumeration, or its `All` alone.
template <class T>
class FilterBy : public ListFilter {
public:
    explicit FilterBy(SettingView::IDs title, SettingView::Labels<T> labels = {})
        : title(title), labels(std::move(labels)) {}

    // No values would let no record through, so an empty choice becomes `All`.
    void Choose(std::vector<T> values) { chosen = values.empty() ? std::vector{T::All} : std::move(values); }
    void Drop(T value) { SettingView::Choose(chosen, value, false); }
    bool Has(T value) const { return std::ranges::find(chosen, value) != chosen.end(); }
    template <class Value>
    bool Passes(Value value) const {
        // Lets a number from the tables be compared with the enumeration. `All` also admits values
        // that have no button.
        return Has(T::All) || Has(static_cast<T>(value));
    }

    void Reset() override { chosen = {T::All}; }
    bool IsAll() const override { return chosen.size() == 1 && chosen.front() == T::All; }
    void Insert(SettingView& panel, const std::string& headLine, std::function<void()> changed) override {
        constexpr bool areCharacters = std::is_same_v<T, SettingView::PlayerCharaType>;
        // Runs later, at each press, so the panel must outlive its buttons. The toggles are set
        // from the whole choice after the switch, and `changed` comes last so that it sees the new
        // state.
        const auto switched = [this, &panel, changed](T value, bool on) {
            SettingView::Choose(chosen, value, on);
            panel.SetToggleState(chosen);
            changed();
        };
        panel.InsertSortItem<T>(
            N7::Utils::TextData::Get(title).text,
            areCharacters ? SettingView::CharacterFilterButton : SettingView::FilterButton,
            areCharacters ? SettingView::CharacterFilterColumn : SettingView::FilterColumn, switched, chosen,
            labels, headLine);
    }
    void Remember() override { before = chosen; }
    void Restore() override { chosen = before; }
    std::any Chosen() const override { return chosen; }
    void ChooseAgain(const std::any& before) override { chosen = std::any_cast<std::vector<T>>(before); }

private:
    SettingView::IDs title;
    SettingView::Labels<T> labels;
    // Starts at `All`, so a new filter lets each record through.
    std::vector<T> chosen{T::All}, before;
};
