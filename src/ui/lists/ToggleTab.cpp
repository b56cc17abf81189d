/*
 * Keeps a map from page number to tab, filled through RegisterToggle from two sides: OnStart
 * brings the tabs found below the node, CreateToggle those made from templates. From then on a
 * change of a toggle reaches Tell, which notes the active tab, lets the bar rest for half a second
 * and passes the tab on to the listeners. SetChangePage takes the same way, as it merely switches
 * a toggle on. The marks on a tab get their colours from the player's decks in DataStore.
 */
#include "ui/lists/ToggleTab.h"

#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/scene/World.h"
#include "ui/widgets/N7Toggle.h"

using N7::Data::DataStore;
using N7::Data::Element;

COMPONENT(ToggleTab)
COMPONENT(TabButton)

engine::ToggleGroup& ToggleTab::Group() {
    if (!toggleGroup)
        toggleGroup = node->Get<engine::ToggleGroup>();
    if (!toggleGroup)
        throw std::logic_error("ToggleGroupが必要です: " + node->Path());
    return *toggleGroup;
}

void ToggleTab::OnStart() {
    // Called for its check: without a ToggleGroup the start fails here, before a tab is touched.
    Group();
    std::vector<engine::Toggle*> found = node->GetAllInChildren<engine::Toggle>(true);
    // Tabs without a page number are counted from the right.
    std::ranges::stable_sort(found, std::greater(),
                             [](auto* toggle) { return toggle->node->WorldPosition().x; });
    if (firstActiveToggle)
        firstActiveToggle->SetOn(true);
    for (engine::Toggle* toggle : found) {
        auto* tab = toggle->node->Get<N7Toggle>();
        if (!tab)
            throw std::logic_error("N7Toggleが必要です: " + toggle->node->Path());
        // A tab that CreateToggle made before the start enters this list too, but is not
        // registered again, or its changes would be told twice.
        list.emplace_back(toggle);
        // Somebody may have built tabs already.
        if (!std::ranges::any_of(toggleList, [&](const auto& entry) { return entry.second == tab; }))
            RegisterToggle(*tab, tab->PageNo,
                           firstActiveToggle ? firstActiveToggle == toggle : toggle->IsOn(), false);
    }
}

void ToggleTab::RegisterToggle(N7Toggle& t, int pageno, bool isOn, bool isInsert) {
    // -1 stands for no number: such tabs get 0, 1, 2 and so on in the order they come.
    const int page = pageno == -1 ? pageCounter++ : pageno;
    t.PageNo = page;
    if (!t.Toggle)  // on a screen that is still hidden
        t.Toggle = t.node->Get<engine::Toggle>();
    t.SetOn(isOn);
    t.Toggle->SetGroup(&Group());
    // The subscription hangs on the tab, so WhenAlive covers the case that the bar goes first. The
    // first value of the stream is dropped; Tell hears of those after it.
    t.Toggle->Changed().Skip(1).Subscribe(
        &t, engine::WhenAlive(this, [this, tab = engine::Ref<N7Toggle>(&t)](bool) { Tell(tab); }));
    if (isInsert) {
        // The last tab looks different: it moves on, and the new one takes its place.
        N7Toggle& last = *toggleList.rbegin()->second;
        t.Swap(last);
        toggleList[last.PageNo] = &last;
        last.node->SetSiblingIndex(last.PageNo);
    }
    toggleList[t.PageNo] = &t;
    t.node->SetSiblingIndex(t.PageNo);
    // The local page still holds the number from before a swap, so the tab that stands under that
    // number now becomes the active one.
    if (isOn)
        ActiveToggle = toggleList[page];
}

void ToggleTab::Tell(const engine::Ref<N7Toggle>& tab) {
    // Set before the listeners are told. When they hear of the tab that went off, they still find
    // the old ActiveToggle.
    if (tab->IsOn())
        ActiveToggle = tab;
    // A moment's rest, so that taps don't pile up while a page moves.
    ChangeEnable(false);
    // Without this an older timer would end the new rest too early: after changes at 0 and 0.3
    // seconds, touches come back at 0.8, not at 0.5.
    rest.End();
    rest = engine::RealTimer(0.5).Subscribe(this, [this] { ChangeEnable(true); });
    subject.Send(tab);
}

engine::Toggle* ToggleTab::CreateToggle(int idx, bool isOn, const std::string& labelText, bool justOne) {
    const size_t before = toggleList.size();
    const bool ofThree = toggleTemplateObject3Type.size() == 3;
    if (!ofThree && !toggleTemplateObject)
        return nullptr;
    // The first tab takes template 0, the second takes 2 as the last one, and later ones take 1
    // and are put in before the last. With justOne it is template 1 at once.
    const size_t kind = justOne || before > 1 ? 1 : before == 1 ? 2 : 0;
    engine::Node& made =
        engine::Instantiate(ofThree ? *toggleTemplateObject3Type[kind] : *toggleTemplateObject, node);
    made.SetActive(true);
    auto* tab = made.Get<N7Toggle>();
    if (!tab)
        throw std::logic_error("N7Toggleが必要です: " + made.Path());
    tab->SetLabelText(labelText);
    // This also fills in tab->Toggle, which is returned below.
    RegisterToggle(*tab, idx, isOn, ofThree && before > 1);
    if (const auto decks = DataStore::DeckData(); ofThree && decks) {
        const int last = static_cast<int>(decks->size()) - 1;
        // The second tab made is the one that stays last, so it shows the last deck, and later
        // ones stand one place lower than their idx. With four decks, idx 0, 1, 2, 3 show the
        // decks at 0, 3, 1, 2.
        ColorMarks(*tab, before == 0 ? idx : before == 1 ? last : std::min(idx - 1, last));
    }
    return tab->Toggle.get();
}

// deckPosition counts the decks in their order and is not their key. A position outside the decks
// leaves the marks as they are; an empty place in a deck gets Element::All.
void ToggleTab::ColorMarks(N7Toggle& t, int deckPosition) {
    const auto decks = DataStore::DeckData();
    if (!decks || deckPosition < 0 || deckPosition >= std::ssize(*decks))
        return;
    const auto& members = (decks->begin() + deckPosition)->second->cards;
    for (size_t i = 0; i < members.size(); ++i) {
        const auto& card = members[i];
        const bool isThere = card && card->user_card_id && card->master_id != 0;
        t.SetColor(i, isThere ? static_cast<Element>(card->MasterData()->element) : Element::All);
    }
}

void ToggleTab::SetToggleAttribute(int index) {
    if (const auto tab = toggleList.find(index); tab != toggleList.end() && tab->second)
        ColorMarks(*tab->second, index);
}

void ToggleTab::KeepInSight(engine::ScrollView& strip, int page, int pages) const {
    const float width = ActiveToggle ? ActiveToggle->node->Size().x : 0, seen = strip.Viewport()->Size().x;
    const float hidden = width * static_cast<float>(pages) - seen;
    // Tabs count as equally wide. Without an active one the width is 0, so it ends here, before
    // the division by hidden.
    if (hidden <= 0)
        return;
    const float left = node->At().x + width * static_cast<float>(page);
    const float beyondRight = left + width - seen, beyondLeft = left - width;
    // With tabs of 100, ten pages and 400 in sight, 600 are hidden. From the start, page 5 ends
    // 200 too far right, so the strip moves by 200/600. From an offset of 300, page 2 gives -200,
    // which leaves page 1 at the left edge.
    const float way = beyondRight > 0 ? beyondRight : std::min(beyondLeft, 0.0f);
    strip.SetHorizontal(std::clamp(strip.Position().x + way / hidden, 0.0f, 1.0f));
}

void ToggleTab::ClearChild() {
    for (const auto& [page, tab] : toggleList)
        if (tab)
            engine::Destroy(tab->node);
    // CreateToggle chooses its template by the size of this map, so the next tab counts as the
    // first again.
    toggleList.clear();
}

void ToggleTab::SetChangePage(int pageno) {
    const auto chosen = toggleList.find(pageno);
    if (chosen != toggleList.end() && chosen->second)
        chosen->second->SetOn(true);  // the group switches the other one off first
}

void ToggleTab::ChangeEnable(bool enable) {
    // Touches pass by: switched off controls would change their look.
    for (const auto& toggle : list)
        if (toggle)
            toggle->node->GetOrAdd<engine::CanvasGroup>().blocksTouches = enable;
}

void TabButton::IsCurrent(bool boo) {
    SetEnabled(!boo);
    if (image)
        image->node->SetActive(boo);
}
