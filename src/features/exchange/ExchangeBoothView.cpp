/*
 * Shows one booth at a time: header, information line and a filtered list of offers. Init takes
 * the booths and opens the first tab; after that, tab presses, fresh data, a confirmed filter and
 * an outgrown scroll view all lead to ChangeTab, which draws the booth anew from the stored copy.
 * GetSortData turns its products into offers and SetNode makes rows of them, whose presses reach
 * the owner through onChosen. The owner has to set onChosen before a row can be pressed.
 */
#include "features/exchange/ExchangeBoothView.h"

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "engine/base/Time.h"
#include "features/common/ScrollBack.h"

namespace N7::ExchangeBooth {

COMPONENT(ExchangeBoothHeader)
COMPONENT(ExchangeBoothView)

using Utils::TextData;
using EventKind = ExchangeBooth::EventKind;

namespace {

constexpr double CoolTime = 0.25;

float TabWidth(size_t tabs) {
    return tabs <= 3 ? 380.0f : tabs == 4 ? 287.0f : 261.0f;
}

std::string EventTitle(EventKind kind) {
    if (kind == EventKind::Collab)
        return "コラボ限定";
    return kind == EventKind::Playback ? "復刻イベント" : "イベント限定";
}

std::string InformationOf(const ExchangeBooth& booth) {
    using enum TextData::IDs;
    if (!booth.IsEvent())
        return TextData::Get(booth.tabType == TabType::HYAKKA_SEED ? Exchange_Hyakka_Detail
                                                                   : Exchange_Point_Detail)
            .text;
    if (booth.Kind() == EventKind::Plain)
        return TextData::Get(Exchange_Event_Detail).text;
    return EventTitle(booth.Kind()) + "交換所 詳細";
}

}  // namespace

void ExchangeBoothHeader::Show(const ExchangeBooth& booth) {
    const DateTime end = Utils::TimeUtil::UnixTimeStampToDateTime(static_cast<double>(booth.exchange.end_at));
    deadlineText->text =
        Format("{0:00}/{1:00}  {2:00}:{3:00}", end.Month(), end.Day(), end.Hour(), end.Minute());
    // The seed booth shows no deadline, so its text is filled but stays hidden with its parent.
    deadlineText->node->Parent()->SetActive(booth.tabType != TabType::HYAKKA_SEED);
    // Slots without a currency are hidden, and currencies beyond the last slot are not shown. Each
    // filled slot needs an icon at the same index.
    for (size_t slot = 0; slot < balances.size(); ++slot) {
        balances[slot]->node->Parent()->SetActive(slot < booth.havePoint.size());
        if (slot >= booth.havePoint.size())
            continue;
        const ExchangeItem& currency = booth.havePoint[slot];
        balances[slot]->text = currency.Display(currency.point);
        icons[slot]->sprite = currency.Icon();
    }
}

void ExchangeBoothView::Init(std::vector<ExchangeBooth> exchangeBooths, TabType first) {
    // A booth's place here must equal its tabType, because SetData finds it by that number and the
    // tabs are indexed alike.
    booths = std::move(exchangeBooths);
    exchangeBoothSortDialog->Init(booths);
    scrollView->Outgrown().Subscribe(this, [this] { ChangeTab(current); });
    buttons->SetActive(true);
    // Comes before the toggles are subscribed, so that opening the first tab neither counts as a
    // press nor starts the cool time.
    ChangeTab(static_cast<size_t>(first));
    tabs[current]->SetOn(true);
    // Needs at least one booth, since an empty list would make the index wrap around.
    tabs[booths.size() - 1]->node->Get<engine::Image>()->sprite = lastTabImage;
    for (size_t tab = 0; tab < booths.size(); ++tab) {
        engine::Node& shown = *tabs[tab]->node;
        shown.SetActive(true);
        shown.SetSize({TabWidth(booths.size()), shown.Size().y});
        if (booths[tab].IsEvent())
            shown.GetInChildren<engine::Text>()->text = EventTitle(booths[tab].Kind());
        tabs[tab]->Changed().Subscribe(this, [this, tab](bool on) {
            if (on)
                OnTab(tab);
        });
    }
}

void ExchangeBoothView::OnTab(size_t tab) {
    if (tab == current)
        return;
    // A press within the cool time is undone by switching the current toggle on again. If that
    // announces a change, OnTab returns at its first check, because that tab is already the
    // current one.
    if (engine::Time::now < coolUntil)
        return tabs[current]->SetOn(true);
    coolUntil = engine::Time::now + CoolTime;
    ChangeTab(tab);
}

void ExchangeBoothView::SetData(const ExchangeBooth& booth) {
    // Throws if the tab has no booth yet, so Init has to come first. A booth out of sight is only
    // stored, and is drawn when its tab is opened.
    booths.at(static_cast<size_t>(booth.tabType)) = booth;
    if (static_cast<size_t>(booth.tabType) != current)
        return;
    // Read before ChangeTab, which removes all rows and builds them again; otherwise the player
    // would lose their place after each reload.
    const float scrolled = scrollView->scrollRect->Scrolled().y;
    ChangeTab(current);
    View::ScrollBackTo(*scrollView, scrolled);
}

void ExchangeBoothView::OpenFilter() {
    // The confirmed filter is applied to whichever tab is current at that time.
    if (CurrentBooth())
        exchangeBoothSortDialog->Show([this] { ChangeTab(current); });
}

void ExchangeBoothView::ChangeTab(size_t tab) {
    current = tab;
    exchangeBoothHeader->Show(booths[tab]);
    informationText->text = InformationOf(booths[tab]);
    SetNode(GetSortData(booths[tab]));
}

std::vector<Offer> ExchangeBoothView::GetSortData(const ExchangeBooth& booth) const {
    std::vector<ExchangeProductData> products;
    for (const auto& [key, product] : booth.exchange.products)
        products.push_back(product);
    std::vector<Offer> offers;
    for (const ExchangeProductData& product : exchangeBoothSortDialog->GetSortingList(products))
        offers.push_back({product, booth.CurrencyOf(product)});
    // Products with none left go to the end, while both halves keep the order that the filter gave
    // them.
    std::ranges::stable_partition(
        offers, [](const Offer& offer) { return offer.product.GetPurchaseRemainQuantity() > 0; });
    return offers;
}

void ExchangeBoothView::SetNode(const std::vector<Offer>& offers) {
    scrollView->RemoveAllItems();
    nothingExchangeText->SetActive(offers.empty());
    if (offers.empty())
        return;
    // The handlers share this list, which keeps it alive after offers is gone. They ask for
    // DataIndex at the press and not here, because a recycled row may show another offer by then.
    const auto listed = engine::MakeShared<std::vector<Offer>>(offers);
    for (const auto& item : scrollView->Setup(listed, *row)) {
        auto* shown = static_cast<ExchangeItemNode*>(item.get());
        // Swallows quick repeats, which would otherwise start the same exchange more than once.
        shown->button->Clicked().ThrottleFirst(1).Subscribe(
            shown, [this, shown, listed] { onChosen(listed->at(static_cast<size_t>(shown->DataIndex()))); });
    }
}

}  // namespace N7::ExchangeBooth
