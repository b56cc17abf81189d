#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "data/rules/BattleTypes.h"
#include "engine/scene/Layout.h"
#include "ui/dialogs/ModalComponent.h"
#include "ui/lists/SortComponent.h"

namespace engine {
class Button;
class Column;
}  // namespace engine

namespace N7::View::Thumb {

// The content of the dialog in which the player chooses how a list is sorted and what it shows. It keeps no
// choice itself: it tells the screen of each change, and the screen tells it which buttons must be on.
//
//     view.Clear();
//     view.InsertSortItem<SortType>("", SettingView::SortButton, SettingView::SortColumn,
//                                   [this](SortType type) { sort = type; }, sort, names, "並べ替え");
//     view.InsertSortItem<Element>("属性", SettingView::FilterButton, SettingView::FilterColumn,
//                                  [this, &view](Element element, bool on) {
//                                      SettingView::Choose(elements, element, on);
//                                      view.SetToggleState(elements);
//                                  }, elements, ConstsSettings::displayNames);
class SettingView : public engine::Component, public ModalBase {
public:
    using IDs = Utils::TextData::IDs;
    using PlayerCharaType = Battle::BattleMain::PlayerCharaType;
    template <class T>
    using Labels = engine::OrderedMap<T, IDs>;

    // Widths of buttons, and how many stand in a row.
    static constexpr float SortButton = 340, FilterButton = 220, CharacterFilterButton = 270;
    static constexpr int SortColumn = 4, FilterColumn = 6, CharacterFilterColumn = 5;

    engine::Template sortComponentTemplate, sortButtonTemplate;
    engine::Ref<engine::Button> sortResetButton;
    engine::Ref<engine::Node> container;
    engine::Ref<engine::Node> scrollbar;
    engine::Ref<engine::Column> sortMenu;  // leaves room for the bar while there is one
    engine::Ref<engine::Text> titleText;
    MEMBERS(SettingView, Component, sortComponentTemplate, sortButtonTemplate, sortResetButton, container,
            scrollbar, sortMenu, titleText)

    // A section of which one value is chosen. The callback gets the first one at once. Labels, when there are
    // any, must have a text for each value; else buttons show the values' names.
    template <class T>
    requires std::is_enum_v<T> SortComponent& InsertSortItem(
        const std::string& title, float buttonSize, int column,
        const std::type_identity_t<std::function<void(T)>>& callback, T defaultButton,
        const std::type_identity_t<Labels<T>>& labels = {}, const std::string& headLineTitleText = "") {
        return InsertSingle(
            {title, headLineTitleText, buttonSize, column, &NamesOf(T{}), Plain(labels)},
            [callback](int64_t value) { callback(static_cast<T>(value)); },
            static_cast<int64_t>(defaultButton));
    }
    // A section of which any values are chosen. The callback gets the state of each button at once.
    template <class T>
    SortComponent& InsertSortItem(const std::string& title, float buttonSize, int column,
                                  const std::type_identity_t<std::function<void(T, bool)>>& callback,
                                  const std::vector<T>& defaultButton,
                                  const std::type_identity_t<Labels<T>>& labels = {},
                                  const std::string& headLineTitleText = "") {
        std::vector<int64_t> chosen;
        for (const T value : defaultButton)
            chosen.push_back(static_cast<int64_t>(value));
        return InsertMulti(
            {title, headLineTitleText, buttonSize, column, &NamesOf(T{}), Plain(labels)},
            [callback](int64_t value, bool on) { callback(static_cast<T>(value), on); }, chosen);
    }
    // What becomes of a screen's choice when a button of such a section changes: `All` stands alone, and
    // comes back when nothing else is left.
    template <class T>
    static void Choose(std::vector<T>& list, T value, bool on) {
        const bool had = std::ranges::find(list, value) != list.end();
        if (on == had || (!on && value == T::All))
            return;
        if (!on)
            std::erase(list, value);
        else if (value == T::All)
            list.clear();
        else
            std::erase(list, T::All);
        if (on || list.empty())
            list.push_back(on ? value : T::All);
    }
    // Shows a screen's choice.
    template <class T>
    void SetToggleState(const std::vector<T>& list) {
        if (SortComponent* section = SectionOf(NamesOf(T{})))
            section->SetComponentSprite(list);
    }

    void Clear();
    void SetReset(std::function<void()> resetFunc);  // nothing: there is nothing to reset
    void SetState(bool state);                       // whether it can be reset now
    void SetTitle(const std::string& text);
    void SetActiveCharaInClubWorking(const std::vector<PlayerCharaType>& charaList);
    void SetSelectGachaFilter(const std::vector<PlayerCharaType>& charaList,
                              const std::vector<std::string>& rarityList);

    void OnUpdate() override;

private:
    struct Section {
        std::string title, headLine;
        float buttonSize;
        int column;
        const engine::EnumTable* names;
        std::map<int64_t, IDs> labels;
    };
    using Value = std::pair<std::string_view, int64_t>;

    template <class T>
    static std::map<int64_t, IDs> Plain(const Labels<T>& labels) {
        std::map<int64_t, IDs> plain;
        for (const auto& [value, id] : labels)
            plain[static_cast<int64_t>(value)] = id;
        return plain;
    }
    SortComponent& InsertSingle(const Section& plan, const std::function<void(int64_t)>& callback,
                                int64_t chosen);
    SortComponent& InsertMulti(const Section& plan, const std::function<void(int64_t, bool)>& callback,
                               const std::vector<int64_t>& chosen);
    SortComponent& AddSection(const Section& plan);
    Thumb::SortButton& AddButton(const Section& plan, engine::Node& area, const Value& value);
    SortComponent* SectionOf(const engine::EnumTable& names) const;

    std::vector<engine::Ref<SortComponent>> componentList;
    std::optional<float> roomForBar;
};

}  // namespace N7::View::Thumb
