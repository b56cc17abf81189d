/*
 * Draws one play button and decides what a press does. SetData clears the earlier state, then sets
 * labels, price, counter and free-draw mark from the line-up and stores the action in onPress.
 * SetTicketData builds on SetData and then replaces the price and the action. Press runs that
 * action, or passes it to guard where one is set.
 */
#include "features/gacha/top/GachaPlayButtonView.h"

#include "app/text/TextIds.h"
#include "app/time/UnixTime.h"
#include "data/player/UserManager.h"
#include "features/gacha/GachaScreens.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Gacha::Top {

using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(GachaBonusView)
COMPONENT(GachaFreePlayView)
COMPONENT(GachaPlayButtonView)

namespace {

// Called once the line-up is known to lack points. The daily resource is tested first, then the
// balance; if the balance covers the price, what is short must be the number of draws.
void TellWhatIsMissing(const Lineup& lineup) {
    if (lineup.IsPaidWith(ConsumptionResourceId::DailyBillingPoint))
        Notice("Gh_Alert_Title", "Gh_Alert_Text_Pay", "Gh_Alert_Ok");
    else if (*UserManager::IData().BillingPoint < lineup.consumption_amount)
        Notice("Gh_Alert_Title", "Gh_Alert_Text", "Gh_Alert_Ok");
    else
        Notice("Confirm", "ひける回数が足りないため、\nガチャをひけません。");
}

}  // namespace

void GachaBonusView::SetData(const Lineup& data) {
    counterGrayOut->SetActive(!data.GachaButtonEnable());
    SetCount(data.played_count.value_or(0));
    announceBord->SetActive(!data.bonus_description.empty());
    announceText->text = data.bonus_description;
    // A board with a description stays visible when there is no bonus, but is grayed out.
    announceGrayOut->SetActive(!data.has_bonus);
}

void GachaBonusView::SetCount(int playedCount) {
    // After 0 draws a lone 1 is shown, after 9 draws 1 and 0; from 98 on it stays at 99.
    const int coming = std::min(playedCount + 1, 99);
    leftNumber->node->SetActive(coming >= 10);
    leftNumber->SetIndex(coming / 10);
    rightNumber->SetIndex(coming % 10);
}

void GachaFreePlayView::SetData(int lotCount) {
    freeText->text = TextData::Format(IDs::Gh_UI_Free_Play, lotCount);
    if (lotCount >= 10)
        freeText->size = 38;
    // The animation starts once, however often the data is set.
    if (!std::exchange(isFloating, true))
        Float(*ombrelImage);
}

void GachaPlayButtonView::Clear() {
    for (const auto& [type, label] : gachaTextDict)
        label->node->SetActive(false);
    for (const auto& [type, display] : countDisplayDict)
        display->node->SetActive(false);
    for (engine::Node* extra : {limitedTextContainer.get(), endlessTicketLabel.get(), gachaBonusView->node,
                                gachaFreePlayView->node})
        extra->SetActive(false);
    button->interactable = false;
    onPress = {};
    // A guard does not survive new data, so it has to be set after SetData or SetTicketData.
    guard = {};
}

void GachaPlayButtonView::SetData(const std::optional<Lineup>& lineup, Kind kind,
                                  std::function<void(const Lineup&)> onTap) {
    Clear();
    if (!lineup)
        return;
    const Lineup& data = *lineup;
    SetGachaTex(data);
    if (data.IsPaidWith(ConsumptionResourceId::DailyBillingPoint))
        background->sprite = extraButtonImage;
    ShowCount(kind == Kind::Friend ? DisplayType::Friend : DisplayType::Billing,
              data.DisplayConsumptionAmount());
    // Ticket buttons get no counter, even if the line-up carries a played count.
    const bool hasCounter = data.played_count && !data.TakesTickets();
    gachaBonusView->node->SetActive(hasCounter);
    if (hasCounter)
        gachaBonusView->SetData(data);
    gachaFreePlayView->node->SetActive(data.IsFreePlay());
    if (data.IsFreePlay())
        gachaFreePlayView->SetData(data.lot_count);
    button->interactable = data.GachaButtonEnable();
    // The action holds a copy of the line-up, since the caller's may be gone by the press. Lack of
    // points is tested here, so an enabled button can still answer with a notice.
    onPress = [data, onTap = std::move(onTap)] {
        if (data.LacksPoints())
            TellWhatIsMissing(data);
        else if (onTap)
            onTap(data);
    };
}

void GachaPlayButtonView::SetTicketData(const Lineup& data, std::optional<int64_t> endAt,
                                        std::function<void()> onTap) {
    constexpr int64_t Day = 24 * 60 * 60;
    // No tap action is passed, because onPress is replaced below; the test for missing points goes
    // with it. Whether the button can be pressed still comes from this line-up.
    SetData(data, Kind::Billing, {});
    if (endAt) {
        // A begun day counts as a whole one: with 36 hours left, 129600 / 86400 gives 1, and 2 is
        // shown. In the last 24 hours it is 1.
        ShowCount(DisplayType::TicketOnly, static_cast<int>((*endAt - Utils::UnixTime::Now()) / Day) + 1);
    } else {
        // SetData has just turned on the price and the ticket label, so both are taken away again.
        countDisplayDict.at(DisplayType::Billing)->node->SetActive(false);
        gachaTextDict.at(TextType::Ticket)->node->SetActive(false);
        endlessTicketLabel->SetActive(true);
    }
    onPress = std::move(onTap);
}

void GachaPlayButtonView::Press() {
    // The guard receives the action and may run it later or not at all.
    if (onPress)
        guard ? guard(onPress) : onPress();
}

void GachaPlayButtonView::SetGachaTex(const Lineup& data) {
    const bool isLimited = data.IsPaidWith(ConsumptionResourceId::DailyBillingPoint);
    const TextType type = data.TakesTickets() ? TextType::Ticket
                          : isLimited         ? TextType::Limited
                                              : TextType::Normal;
    // A free draw shows none of these labels, as its own view carries the text.
    for (const auto& [its, label] : gachaTextDict)
        label->node->SetActive(its == type && !data.IsFreePlay());
    engine::Text& label = *gachaTextDict.at(type);
    // The ticket label keeps the template's text unless the line-up brings a title.
    if (type != TextType::Ticket)
        label.text = TextData::Format(IDs::Gh_UI_PlayGaha, data.lot_count);
    limitedTextContainer->SetActive(isLimited);
    if (isLimited)
        extraLabel->text =
            TextData::Get(data.lot_count == 1 ? IDs::Gh_UI_Pay_Gacha2 : IDs::Gh_UI_Pay_Gacha3).text;
    if (!data.button_title.empty())
        label.text = data.button_title;
    // A text from the line-up wins over the one chosen above. Without it, a line-up with a played
    // count hides the extra label and sets the main one at size 42.
    if (!data.button_extra.empty()) {
        extraLabel->text = data.button_extra;
    } else if (data.played_count) {
        extraLabel->node->SetActive(false);
        label.size = 42;
    }
}

void GachaPlayButtonView::ShowCount(DisplayType type, int count) {
    for (const auto& [its, display] : countDisplayDict)
        display->node->SetActive(its == type);
    countDisplayDict.at(type)->SetCount(count);
}

}  // namespace N7::Gacha::Top
