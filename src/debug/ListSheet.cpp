/*
 * Shows made-up cards in a grid that can be sorted and filtered, and beside it a long list and
 * page dots. OnStart makes the cards, connects taps and the settings dialog, and calls Fill, which
 * filters and sorts a copy of the data and hands it to the grid. The dialog's controls write
 * straight into choice, but the grid follows only when success calls Fill. A cancel puts back the
 * copy that was saved when the dialog was set up.
 */
#include "debug/ListSheet.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "engine/base/Strings.h"

using namespace N7::Data;
using N7::Utils::TextData;
using N7::View::Thumb::SettingView;
using N7::View::Thumb::ThumbnailListView;
using IDs = TextData::IDs;

COMPONENT(SampleThumb)
COMPONENT(SampleRow)
COMPONENT(ListSheet)

namespace {

engine::Sprite FaceOf(const SampleCard& card) {
    // The number is padded to two digits: character 3 gives "chara/03/icon".
    return engine::Sprite::Find(Format("chara/{0:00}/icon", static_cast<int64_t>(card.character)));
}

std::vector<SampleCard> SampleCards(int count) {
    const CardRarity rarities[] = {CardRarity::R, CardRarity::SR, CardRarity::SSR, CardRarity::UR};
    std::vector<SampleCard> cards;
    // Fixed formulas give the same cards on every run: levels 1 to 80, characters 1 to 25,
    // elements 1 to 5. For i = 2 the card has number 3, level 74 % 80 + 1 = 75, character 3,
    // element 14 % 5 + 1 = 5 and, from 22 / 3 % 4 = 3, rarity UR.
    for (int i = 0; i < count; ++i)
        cards.push_back({i + 1, i * 37 % 80 + 1, static_cast<SampleCard::PlayerCharaType>(i % 25 + 1),
                         static_cast<Element>(i * 7 % 5 + 1), rarities[i * 11 / 3 % 4]});
    return cards;
}

const SettingView::Labels<ListSheet::SortType> sortNames = {{ListSheet::SortType::Number, IDs::DisplayOrder},
                                                            {ListSheet::SortType::Level, IDs::Level},
                                                            {ListSheet::SortType::Rarity, IDs::Rarity}};

template <class T>
bool Passes(const std::vector<T>& filter, T value) {
    // The filter must not be empty, since its front is read first. All counts only at the front,
    // where it lets every value pass.
    return filter.front() == T::All || std::ranges::find(filter, value) != filter.end();
}

}  // namespace

void SampleThumb::SetData(const SampleCard& card) {
    frame->sprite = engine::Sprite::Find("ui/frame_" + engine::Lowered(engine::WriteText(card.rarity)));
    face->sprite = FaceOf(card);
    element->sprite = engine::Sprite::Find("ui/element_" + engine::Lowered(engine::WriteText(card.element)));
    label->text = TextData::Format(IDs::Lv, card.level);
}

void SampleRow::SetData(const SampleCard& card) {
    face->sprite = FaceOf(card);
    title->text = Format("{0}. {1}", card.number, TextData::Format(IDs::Lv, card.level));
}

void ListSheet::OnStart() {
    MasterDataStore::Init(false);  // the panel names characters
    data = engine::MakeShared<std::vector<SampleCard>>(SampleCards(300));
    view->SetMenu(ThumbnailListView::OrderType::Ascending);
    view->SetChangeParameter({});
    view->settingView = MakeSettingView();
    // A tap writes the card's number and a long hold adds "!", so the two can be told apart on the
    // screen.
    AsTapThumbnailObservable().Subscribe(
        this, [this](const TapObject& tap) { told->text = Format("{0}", tap.data.number); });
    AsLongHoldObserver().Subscribe(
        this, [this](const TapObject& tap) { told->text = Format("{0}!", tap.data.number); });
    Fill();

    rows->Setup(SampleCards(500), *row);
    dots->Setup(12);
    dots->SetActiveIndex(0, dots->range);
}

void ListSheet::Fill() {
    std::vector<SampleCard> shown;
    std::ranges::copy_if(*data, std::back_inserter(shown), [this](const SampleCard& card) {
        return Passes(choice.elements, card.element) && Passes(choice.rarities, card.rarity) &&
               Passes(choice.characters, card.character);
    });
    // Stable, so cards that compare equal keep the order of data, which is by number: 1 and 81
    // both have level 1, and 1 stays ahead.
    std::ranges::stable_sort(shown, [this](const SampleCard& a, const SampleCard& b) {
        switch (choice.sort) {
            case SortType::Level:
                return view->GetSortResult(a.level, b.level) < 0;
            case SortType::Rarity:
                return view->GetSortResult(a.rarity, b.rarity) < 0;
            default:
                return view->GetSortResult(a.number, b.number) < 0;
        }
    });
    view->SetOpenListDetailViewButtonText(sortNames.at(choice.sort));
    // Must come before the last line, which moves shown away. With one element chosen this reads
    // 60/300.
    view->countTxt->text = Format("{0}/{1}", shown.size(), data->size());
    SetThumbnail(engine::MakeShared<std::vector<SampleCard>>(std::move(shown)), *thumbnail);
}

Modal ListSheet::MakeSettingView() {
    return ModalObject::CreateModal(view->settingViewTemplate.path)
        ->OnInit(engine::WhenAlive(this,
                                   [this](ModalComponents& parts, const auto&, const auto&) {
                                       // Saved before the panel can write into choice; otherwise a
                                       // cancel would bring back a choice already changed.
                                       before = choice;
                                       Build(*parts["base"]->FetchComponent<SettingView>());
                                   }))
        ->OnSuccess(engine::WhenAlive(this, [this](ModalComponents&) { Fill(); }))
        ->OnCancel(engine::WhenAlive(this, [this] { choice = before; }));
}

void ListSheet::Build(SettingView& panel) {
    // A reset builds the same panel again, and its rows would be there twice without this.
    panel.Clear();
    panel.InsertSortItem<SortType>(
        "", SettingView::SortButton, SettingView::SortColumn, [this](SortType sort) { choice.sort = sort; },
        choice.sort, sortNames, TextData::Get(IDs::Sort).text);
    Filter(panel, TextData::Get(IDs::Element).text, &Choice::elements, ConstsSettings::displayNames);
    Filter(panel, TextData::Get(IDs::Rarity).text, &Choice::rarities);
    Filter(panel, TextData::Get(IDs::Character).text, &Choice::characters);
    // A new choice doesn't show by itself, so the panel is rebuilt from it. before stays as it
    // was: a cancel after a reset still restores the old choice.
    panel.SetReset([this, &panel] {
        choice = {};
        Build(panel);
    });
}

template <class T>
void ListSheet::Filter(SettingView& panel, const std::string& title, std::vector<T> Choice::*list,
                       const SettingView::Labels<T>& labels) {
    // The type alone decides the looks: characters get a button and a column of their own, and
    // only elements get the extra text at the end.
    const bool areCharacters = std::is_same_v<T, SampleCard::PlayerCharaType>;
    panel.InsertSortItem<T>(
        title, areCharacters ? SettingView::CharacterFilterButton : SettingView::FilterButton,
        areCharacters ? SettingView::CharacterFilterColumn : SettingView::FilterColumn,
        [this, &panel, list](T value, bool on) {
            // Choose must leave at least one value in the list, because the test below and Passes
            // both read its front.
            SettingView::Choose(choice.*list, value, on);
            panel.SetToggleState(choice.*list);
            // True as soon as one of the three lists no longer starts with All, so a tap in one
            // filter has to look at the other two as well.
            panel.SetState(choice.elements.front() != Element::All ||
                           choice.rarities.front() != CardRarity::All ||
                           choice.characters.front() != SampleCard::PlayerCharaType::All);
        },
        choice.*list, labels, std::is_same_v<T, Element> ? TextData::Get(IDs::Cl_Filterling).text : "");
}
