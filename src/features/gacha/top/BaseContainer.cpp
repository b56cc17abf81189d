/*
 * Fills one product's page and leads a tap through to a draw. Initialize first takes its own copy
 * of the product, which the picture, button and label steps then read. A tapped line-up starts a
 * coroutine that checks whether the product has ended, asks for consent and hands the draw to
 * GachaTopController. The ticket button opens a list instead; a tapped row is matched to a line-up
 * and joins the same path. The two derived pages add their own displays after the base has run,
 * and choose which cached skip flag the toggle mirrors.
 */
#include "features/gacha/top/BaseContainer.h"

#include <algorithm>

#include "app/text/TextIds.h"
#include "app/time/UnixTime.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "data/api/Ask.h"
#include "data/master/CardTables.h"
#include "data/master/GachaTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "features/gacha/top/GachaTopController.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ScrollViewDialog.h"
#include "ui/tutorial/TutorialRootController.h"
#include "ui/widgets/ExText.h"

namespace N7::Gacha::Top {

using Utils::TextData;
using IDs = TextData::IDs;
using Resource = ConsumptionResourceId;

COMPONENT(BillingContainer)
COMPONENT(FriendContainer)

namespace {

std::string GetConfirmMessage(const Lineup& lineup) {
    if (lineup.IsFreePlay())
        return TextData::Format(IDs::Gh_Confirm_Free_Play, lineup.lot_count);
    const std::map<Resource, IDs> questions{{Resource::DailyBillingPoint, IDs::Gh_Confirm_Billing_Pay},
                                            {Resource::FriendPoint, IDs::Gh_Confirm_Friend},
                                            {Resource::TicketSingle, IDs::Gh_Confirm_Ticket_Single},
                                            {Resource::TicketMulti, IDs::Gh_Confirm_Ticket_Multi}};
    // A resource that is not in the map gets the general billing question.
    const auto own = questions.find(lineup.consumption_resource_id);
    return TextData::Format(own == questions.end() ? IDs::Gh_Confirm_Billing : own->second,
                            lineup.consumption_amount, lineup.lot_count);
}

std::string Points(int64_t points) {
    // The cap is for display alone: 1234567 points are shown as 999999.
    return Format("{0:N0}", std::min<int64_t>(points, 999'999));
}

}  // namespace

void BaseContainer::Initialize(const GachaProductData& data) {
    gacha = data;
    // Must come before CreateButtons, which adds buttons in line-up order and, through
    // CheckCreate, reads freeLineup.
    PlaceFreeLineup();
    CreateButtons();
    ShowPictures();
    titleText->text = gacha.name;
    commonPartsView->SetConsumeType(gacha);
    skipBox->node->SetActive(kind == Kind::Friend || gacha.skip_type == SkipType::SR_Skip);
    SkipToggleCheck();
    skipBox->Changed().Subscribe(this, [this](bool on) {
        // A change that only mirrors the cache, as SkipToggleCheck can cause, is not saved again.
        if (on == IsSkipping())
            return;
        // Both flags are written together, so a choice made on either kind of page holds for the
        // other too.
        UserManager::Cache().SkipGacha = UserManager::Cache().SkipFriendGacha = on;
        UserManager::SaveCache();
    });
}

void BaseContainer::SkipToggleCheck() {
    skipBox->SetOn(IsSkipping());
}

// A free draw stands where the paid one of its size would.
void BaseContainer::PlaceFreeLineup() {
    auto& lineups = gacha.lineups;
    const auto free = std::ranges::find_if(
        lineups, [](const Lineup& lineup) { return lineup.IsFreePlay() && lineup.has_right; });
    if (gacha.kind != Kind::Billing || free == lineups.end())
        return;
    // Copied before the rotation, after which the iterator may point at another line-up.
    freeLineup = *free;
    // The search finds the free line-up itself at the latest, so the range is valid and the free
    // one only ever moves forward. Sizes 1, 10 and a free 10 become 1, free 10, 10; those in
    // between keep their order.
    std::rotate(std::ranges::find(lineups, free->lot_count, &Lineup::lot_count), free, free + 1);
}

bool BaseContainer::CheckCreate(const Lineup& lineup) const {
    if (kind != Kind::Billing)
        return true;
    // With a free draw of 10 on the page, the BillingPoint line-up of 10 gets no button, while one
    // of a single draw keeps its own.
    if (freeLineup)
        return !lineup.IsPaidWith(Resource::BillingPoint) || lineup.lot_count != freeLineup->lot_count;
    return !lineup.IsPaidWith(Resource::ConsumptionResource);
}

GachaPlayButtonView& BaseContainer::AddButton() {
    return *buttons.emplace_back(
        engine::Instantiate(*buttonsTemplates, buttonContainer.get()).Get<GachaPlayButtonView>());
}

void BaseContainer::CreateButtons() {
    // One button stands for all ticket line-ups, and the line-up given to it decides whether it
    // can be pressed. So one that can be consumed now is preferred, and the first ticket line-up
    // serves when there is none.
    const auto payable = std::ranges::find_if(
        gacha.lineups, [](const Lineup& lineup) { return lineup.TakesTickets() && lineup.consumable; });
    const auto end = gacha.no_display_end_at == "1" ? std::nullopt : std::optional(gacha.end_at);
    bool hasTicketButton = false;
    for (const Lineup& lineup : gacha.lineups) {
        // The flag flips at the first ticket line-up, so the shared button takes that one's place
        // in the row and later ticket line-ups add nothing.
        if (!lineup.TakesTickets() && CheckCreate(lineup))
            AddButton().SetData(lineup, kind, [this](const Lineup& tapped) { TapButton(tapped); });
        else if (lineup.TakesTickets() && !std::exchange(hasTicketButton, true))
            AddButton().SetTicketData(payable == gacha.lineups.end() ? lineup : *payable, end,
                                      [this] { Start(TapTicketButton()); });
    }
    constexpr size_t MostInFullSize = 4;
    if (buttons.size() > MostInFullSize) {
        // Five buttons are drawn at 4/5 = 0.8 of their size, eight at half.
        const float factor = static_cast<float>(MostInFullSize) / static_cast<float>(buttons.size());
        buttonContainer->SetScale({factor, factor, 1});
    }
}

std::vector<ArtId> BaseContainer::PicturesOf(const GachaProductData& product) const {
    std::vector<ArtId> pictures{{Art::GachaBanner, product.banner_id}};
    // The banner already counts as one picture, hence <=: with three image slots, cards are added
    // until there are four pictures. Entries that are not cards are passed over.
    for (const auto& entry : CommonPartsView::Featured(product))
        if (const auto* card = std::get_if<Utils::ModalUtil::Card>(&entry);
            card && pictures.size() <= featuredImages.size())
            pictures.push_back({Art::CardCharacter, (*card)->MasterData()->image_id});
    return pictures;
}

void BaseContainer::ShowPictures() {
    auto& resources = *GameResourceManager::Instance();
    const std::vector<ArtId> pictures = PicturesOf(gacha);
    mainImage->sprite = resources.GetPicture(pictures.front());
    for (size_t i = 0; i < featuredImages.size(); ++i) {
        // Picture 0 is the banner, so slot i shows picture i + 1. With three pictures, slots 0 and
        // 1 are on and a third slot is hidden.
        const bool isShown = i + 1 < pictures.size();
        featuredImages[i]->node->SetActive(isShown);
        if (isShown)
            featuredImages[i]->sprite = resources.GetPicture(pictures[i + 1]);
    }
}

void BaseContainer::TapButton(const Lineup& data) {
    Start(AskToDraw(data));
}

// The line-up is taken by value because the coroutine outlives the call that started it; a
// reference could dangle by the time the player answers.
engine::Routine BaseContainer::AskToDraw(Lineup lineup) {
    GachaTopController& controller = GachaTopController::Of(*node);
    // A product whose end equals the current second already counts as over. This is checked at the
    // tap, as the page may have stood open past the end.
    if (gacha.end_at - Utils::UnixTime::Now() < 1 || controller.IsOutdated()) {
        co_await Notice("Confirm", "Gh_Expire");
        if (ticketPopup)
            CloseDialog(*ticketPopup, false);
        controller.ProcessGetGacha(gacha);
        co_return;
    }
    const auto fill = [&](ModalComponent&, ModalComponents& parts) {
        parts["title"]->SetText(IDs::Confirm);
        parts["label"]->SetText(GetConfirmMessage(lineup));
        parts["ok"]->SetText(IDs::Yes);
        parts["cancel"]->SetText(IDs::No);
        if (Tutorial::TutorialRootController::Tutee())
            controller.SetupModalButton(*parts["ok"]->node);
    };
    const Modal question = Dialog<ModalComponent>("Layouts/Prefabs/Modal/GenericMsgBoxOkCancel", fill);
    // A product with its own sound silences the dialog's success sound here, and plays its own
    // below once the player has agreed.
    question->playSuccessCloseSE = gacha.popup_se_name.empty();
    if (!co_await question)
        co_return;
    // Closed only after a yes, so that a no leads back to the ticket list. It is null when no list
    // has been opened.
    if (ticketPopup)
        CloseDialog(*ticketPopup, true);
    if (!gacha.popup_se_name.empty())
        Sound::Conductor::PlaySE(gacha.popup_se_name);
    controller.ProcessTransactionCreate(gacha.id, lineup);
}

// --- Tickets

engine::Routine BaseContainer::TapTicketButton() {
    const auto held = co_await Ask<GachaTicketEntity>();
    // The lambda borrows held, which lives in the coroutine's frame while the dialog is awaited.
    const auto fill = [&](UI::ScrollViewDialog& dialog) { ShowTicket(dialog, held.gacha_tickets); };
    co_await Dialog<UI::ScrollViewDialog>("Layouts/Prefabs/Modal/ScrollViewDialog", fill);
}

void BaseContainer::ShowTicket(UI::ScrollViewDialog& dialog, const std::vector<GachaTicketData>& tickets) {
    // Kept so that AskToDraw can close the list, which lies under its question.
    ticketPopup = &dialog;
    dialog.node->SetSize({1260, 800});
    dialog.title->SetTextDataId(IDs::Gh_UI_Ticket);
    dialog.cancelButton->node->Get<ModalComponent>()->SetText(IDs::Close);
    for (engine::Node* unused : {dialog.okButton->node, dialog.attentionButton->node, dialog.headerMsg->node})
        unused->SetActive(false);
    engine::Node& list = *dialog.scrollView->node;
    list.SetSize({list.Size().x, 546});  // room for both kinds of tickets
    dialog.scrollView->SetLayout(1, 6, 2, {{-460, 110}, {920, 220}}, {0, 20}, {140, 20, 0, 20});
    for (const auto& item :
         dialog.scrollView->Setup(GachaTicketView::Rows(tickets, gacha.id), *ticketTemplate)) {
        auto* row = static_cast<GachaTicketView*>(item.get());
        // The row's ticket is read at the tap, not when the handler is attached.
        row->button->Clicked().Subscribe(this, [this, row] { TapButton(row->Ticket()); });
    }
}

void BaseContainer::TapButton(const GachaTicketData& ticket) {
    // The first line-up that consumes the ticket's resource is drawn. Without a match the tap only
    // leaves a warning in the log.
    const auto lineup =
        std::ranges::find(gacha.lineups, ticket.consumption_resource_id, &Lineup::consumption_resource_id);
    if (lineup != gacha.lineups.end())
        TapButton(*lineup);
    else
        engine::LogWarning(gacha.ToString() + " has no line-up for " + ticket.ToString());
}

// --- The two kinds of pages

void BillingContainer::Initialize(const GachaProductData& data) {
    // The base goes first: ShowCounters and ShowChoice read the product it stores, and ShowChoice
    // also needs the buttons it makes.
    BaseContainer::Initialize(data);
    const auto& points = GachaTopController::Of(*node).IABItemStats();
    PayBillingPtTxt->text = Points(points.paid_point);
    FreeBillingPtTxt->text = Points(points.free_point);
    ShowCounters();
    ShowChoice();
}

bool BillingContainer::IsSkipping() const {
    return UserManager::Cache().SkipGacha;
}

void BillingContainer::ShowCounters() {
    gachaCountDownObject->SetActive(gacha.count_down_gacha == "1");
    gachaCountText->text = Format("残り{0}回！", gacha.get_down_count);
    getCountObject->SetActive(gacha.special_get_count > 0);
    getCountText->text = Format("{0}/{1}", gacha.user_get_count, gacha.special_get_count);
    // Without a master row both icons stay as the template has them; with one, a rarity other than
    // 300 or 400 hides both.
    if (const auto master = Data::MasterDataStore::GetGachas(gacha.id)) {
        srIcon->SetActive(master->special_save_rarity == 300);
        ssrIcon->SetActive(master->special_save_rarity == 400);
    }
}

void BillingContainer::ShowChoice() {
    selectGachaView->node->SetActive(gacha.select_gacha == "1");
    if (gacha.select_gacha != "1")
        return;
    // The selection content lacks these two values until they are copied from the product, so this
    // must precede Init.
    gacha.selectGachaContent.select_count = gacha.select_count;
    gacha.selectGachaContent.special_select = gacha.special_select == "1";
    selectGachaView->Init(gacha.selectGachaContent);
    for (const auto& button : Buttons())
        selectGachaView->SetSelectGachaTapAction(*button);
}

void FriendContainer::Initialize(const GachaProductData& data) {
    BaseContainer::Initialize(data);
    UserManager::IData().FriendPoint.Subscribe(
        this, [this](int32_t points) { FriendPtTxt->text = Points(points); });
}

bool FriendContainer::IsSkipping() const {
    return UserManager::Cache().SkipFriendGacha;
}

}  // namespace N7::Gacha::Top
