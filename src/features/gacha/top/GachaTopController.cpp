/*
 * Runs the draw screen from reading the product list to handing over the result. Setup turns the
 * wanted page into a ProcessGetGacha call, which runs CommonProcess: it reads points and products,
 * replaces `gachas` and only then looks up the page. A draw passes through
 * ProcessTransactionCreate to OnCompleteGachaDraw, which books price, charms and cards locally
 * before the next scene loads. `hasDrawn` ties both paths together: once set, it bars further
 * draws and the reload that follows a changed balance. In the tutorial a prepared result takes the
 * place of the server's.
 */
#include "features/gacha/top/GachaTopController.h"

#include <algorithm>
#include <charconv>

#include "assets/GameResourceManager.h"
#include "data/api/Ask.h"
#include "data/api/Busy.h"
#include "data/api/PlayerLists.h"
#include "data/api/ScreenServices.h"
#include "data/master/CardTables.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/draw/Canvas.h"
#include "features/common/PlayerCards.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/gacha/GachaScreens.h"
#include "features/gacha/show/GachaAnimationController.h"
#include "features/gacha/top/ContainerManager.h"
#include "screens/GameDay.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/overlays/FillingPage.h"
#include "ui/tutorial/Guide.h"
#include "ui/tutorial/TutorialData.h"

namespace N7::Gacha::Top {

using Data::DataStore;
using Scene::ScenePathList;
using Scene::SceneTransfer;
using Tutorial::TutorialRootController;

COMPONENT(GachaTopController)

namespace {

// Brings the different forms of scene data to one text for Setup. Tutorial data is unwrapped by
// calling this again on what it carries.
std::string TextOf(const std::any& data) {
    if (const auto* sent = std::any_cast<Tutorial::TutorialSendData>(&data))
        return TextOf(sent->data);
    if (const auto* kind = std::any_cast<Kind>(&data))
        return engine::WriteText(*kind);
    if (const auto* text = std::any_cast<std::string>(&data))
        return *text;
    if (const auto* text = std::any_cast<const char*>(&data))
        return *text;
    if (const auto* id = std::any_cast<int32_t>(&data))
        return std::to_string(*id);
    if (const auto* id = std::any_cast<int64_t>(&data))
        return std::to_string(*id);
    // A value of another type becomes "0", which Setup reads as id 0 and so opens the first page
    // if no product has that id.
    return data.has_value() ? "0" : "";
}

// A tutee can draw one friend card, and nothing for drops.
void GetTutorialData(std::vector<GachaProductData>& products) {
    // Other kinds, and friend lineups with another lot_count, keep the flag that the server sent.
    for (auto& product : products)
        for (Lineup& lineup : product.lineups) {
            if (product.kind == Kind::Billing)
                lineup.consumable = false;
            if (product.kind == Kind::Friend && lineup.lot_count == 1)
                lineup.consumable = true;
        }
}

// Both lists must be there before a draw, because KeepCards and KeepAccessory look up in them what
// the player had.
bool KnowsPossessions() {
    return DataStore::CardData() && DataStore::AccessoryData();
}

// Takes the price off the local balance of the matching currency: 500 points less an amount of 300
// leave 200. A lineup paid with something else, such as tickets, changes nothing here.
void ConsumeValue(const Lineup& lineup) {
    auto& user = UserManager::IData();
    if (lineup.IsPaidWith(ConsumptionResourceId::BillingPoint))
        user.BillingPoint = *user.BillingPoint - lineup.consumption_amount;
    else if (lineup.IsPaidWith(ConsumptionResourceId::FriendPoint))
        user.FriendPoint = *user.FriendPoint - lineup.consumption_amount;
    else if (lineup.IsPaidWith(ConsumptionResourceId::GameCoinPoint))
        user.GameCoinPoint = *user.GameCoinPoint - lineup.consumption_amount;
}

// An owned charm gains one in quantity, an unknown one is stored with quantity 0. The returned
// record has quantity 0 either way, so it does not tell the player's stock.
Data::AccessoryData KeepAccessory(const AnimationItemData& item) {
    Data::AccessoryData charm(item.id, item.master_id);
    charm.quantity = 0;
    if (const auto owned = DataStore::AccessoryData()) {
        if (const auto known = DataStore::GetAccessoryData(item.id))
            ++known->quantity;
        else
            (*owned)[item.id] = engine::MakeShared<Data::AccessoryData>(charm);
    }
    return charm;
}

CardAutoCombineController::Compositions KeepCards(const std::vector<Data::CardData>& cards) {
    CardAutoCombineController::Compositions changes;
    for (const Data::CardData& card : cards) {
        // Looked up ahead of KeepCard, since afterwards the store would give the new state for
        // both sides of the pair.
        auto before = DataStore::GetCardData(card.id);
        if (!before)
            before = engine::MakeShared<Data::CardData>(card.id, card.master_id, -1);
        const auto after = engine::MakeShared<Data::CardData>(card);
        changes[card.id] = {before, after};
        if (DataStore::CardData())
            DataStore::KeepCard(after);
    }
    return changes;
}

bool IsCommonDuplicate(const AnimationItemData& item) {
    return item.IsCard() && !item.is_new &&
           Data::CardData(item.master_id).MasterData()->rarity < static_cast<int>(Data::CardRarity::SSR);
}

}  // namespace

GachaTopController& GachaTopController::Of(const engine::Node& part) {
    return *SceneTransfer::GetSceneRootController<GachaTopController>(part.GetScene());
}

std::string GachaTopController::OwnScene() const {
    return ScenePathList::Gacha;
}

void GachaTopController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    // A remembered place wins over the data that was sent; with neither, the limited page is
    // wanted.
    const auto* shown = PlaceBefore<int64_t>();
    if (CheckUpdateDate())
        Start(Setup(shown ? std::to_string(*shown) : data.has_value() ? TextOf(data) : "limited"));
}

std::any GachaTopController::Place() {
    const int64_t shown = rootContainer->GachaId();
    return shown ? std::any(shown) : std::any();
}

engine::Routine GachaTopController::Setup(std::string wanted) {
    if (!TutorialRootController::Tutee()) {
        if (!KnowsPossessions())
            co_await Start(Card::PlayerCards::Load());
        // Still unknown after loading: the waiting sign goes away and no pages are set up.
        if (!KnowsPossessions()) {
            rootContainer->uiloading->SetLoading(false);
            co_return;
        }
        // Skip(1) passes over the first value delivered. Later changes of the balance read the
        // products anew, provided a product is shown and the change is not the price of a draw.
        UserManager::IData().BillingPoint.Skip(1).Subscribe(this, [this](int32_t) {
            if (!hasDrawn && rootContainer->GachaId())
                ProcessGetGacha(rootContainer->GachaId());
        });
    }
    wanted = engine::Lowered(wanted);
    int64_t id = 0;
    // Leaves id at 0 when the text does not begin with a number: "12" gives 12, "abc" gives 0.
    std::from_chars(wanted.data(), wanted.data() + wanted.size(), id);
    if (wanted == "friend")
        ProcessGetGacha(Kind::Friend);
    else if (wanted == "limited")
        ProcessGetGacha(Kind::Limited);
    else if (wanted.empty())
        ProcessGetGacha(Kind::Billing);
    else
        ProcessGetGacha(id);
}

std::optional<int> GachaTopController::PageOf(int64_t gachaid) const {
    const auto found = std::ranges::find(gachas, gachaid, &GachaProductData::id);
    return found == gachas.end() ? std::nullopt : std::optional(static_cast<int>(found - gachas.begin()));
}

int GachaTopController::PageOf(Kind kind) const {
    const auto found = std::ranges::find(gachas, kind, &GachaProductData::kind);
    if (found != gachas.end())
        return static_cast<int>(found - gachas.begin());
    // Without a limited product the first billing one is taken. The second call cannot recurse
    // further, since it asks for another kind; whatever is still not found gives page 0.
    return kind == Kind::Limited ? PageOf(Kind::Billing) : 0;
}

bool GachaTopController::IsOutdated() const {
    return !TutorialRootController::Tutee() && Scene::GameDay::MayHaveBegun(listedAt, DateTime::Now());
}

void GachaTopController::ProcessGetGacha(Kind kind) {
    Start(CommonProcess([this, kind] { return PageOf(kind); }));
}

void GachaTopController::ProcessGetGacha(int64_t gachaid) {
    Start(CommonProcess([this, gachaid] { return PageOf(gachaid).value_or(0); }));
}

void GachaTopController::ProcessGetGacha(const GachaProductData& shown) {
    // Copies id and kind, because `shown` may lie in `gachas`, which CommonProcess replaces before
    // this lookup runs.
    Start(CommonProcess([this, id = shown.id, kind = shown.kind] {
        const auto page = PageOf(id);
        return page ? *page : PageOf(kind);
    }));
}

// Takes the page as a function, since an index is valid only for the list it was looked up in, and
// that list arrives during this routine.
engine::Routine GachaTopController::CommonProcess(std::function<int()> firstPage) {
    const auto stopWaiting = [this] { rootContainer->uiloading->SetLoading(false); };
    points = co_await Ask<Entities::IABItemStatsEntity>().AfterError(stopWaiting);
    // Noted before the request, so that a day that begins while the answer is under way still
    // counts as later than the list.
    const DateTime asked = DateTime::Now();
    auto listed = co_await Ask<GachaEntity>().AfterError(stopWaiting);
    auto& products = listed.gachas;
    std::ranges::stable_sort(products, {}, &GachaProductData::order);
    if (TutorialRootController::Tutee())
        GetTutorialData(products);
    // The second request is made only if some product is a select draw. Offers for a product that
    // is not listed are dropped.
    if (std::ranges::count(products, std::string("1"), &GachaProductData::select_gacha)) {
        const auto offers = co_await Ask<SelectGachaCardsEntity>().AfterError(stopWaiting);
        for (const auto& offer : offers.contents)
            if (const auto product = std::ranges::find(products, offer.gacha_id, &GachaProductData::id);
                product != products.end())
                product->selectGachaContent = offer;
    }
    gachas = std::move(products);
    listedAt = asked;
    const FillingPage filling;
    co_await GameResourceManager::Instance()->ReadAhead(rootContainer->Pictures());
    rootContainer->Setup(firstPage());
}

void GachaTopController::ProcessTransactionCreate(int64_t gachaid, const Lineup& data) {
    if (hasDrawn)
        return;
    if (TutorialRootController::Tutee())
        OnCompleteGachaDraw(Tutorial::TutorialData::GachaResult().gacha_results, gachaid, data);
    else
        Start(Draw(gachaid, data));
}

// Takes the lineup by value: the routine goes on after its caller has returned, when a reference
// might no longer hold.
engine::Routine GachaTopController::Draw(int64_t gachaid, Lineup lineup) {
    using Create = GachaTransactionCreateEntity;
    using Update = GachaTransactionUpdateEntity;
    engine::LogDebug("Drawing " + lineup.ToString());
    const Create::Request order{gachaid, lineup.id, {lineup.lot_count}};
    // The second step carries the transaction and product ids from the answer to the first, and
    // the lineup chosen here.
    const auto second = [way = lineup.id](const Create& begun) {
        return Update::Request{begun.transaction.id, way, begun.transaction.gacha_id};
    };
    // When the outcome is unsure nothing is booked locally; cards and products are read again
    // instead.
    const auto readAgain = [this, gachaid] {
        RunOn(Card::PlayerCards::Load());
        ProcessGetGacha(gachaid);
    };
    const auto drawn = co_await Transact<Create, Update>(order, second).IfUnsure(readAgain);
    RenewKnown(Data::PlayerList::Accessories);  // an evolved card's duplicate brings its charm
    OnCompleteGachaDraw(drawn.gacha_results, gachaid, lineup);
}

void GachaTopController::OnCompleteGachaDraw(const Results& results, int64_t gachaid, const Lineup& lineup) {
    // Must come before ConsumeValue: its change of BillingPoint would otherwise start a reload
    // through the subscription made in Setup.
    hasDrawn = true;
    ConsumeValue(lineup);
    GachaResultData drawn{results.animation, results.items, gachaid, {}};
    for (const auto& item : drawn.items)
        if (item.IsAccessory())
            drawn.accessory_data.push_back(KeepAccessory(item));
    // The card changes are handed over before either scene is loaded, so they are ready on both
    // ways.
    CardAutoCombineController::SetData(KeepCards(results.update_cards));
    if (SkipsShow(drawn, lineup))
        SceneTransfer::LoadSceneSingle(ScenePathList::GachaResult, {}, drawn);
    else
        Start(BeginShow(drawn));
}

engine::Routine GachaTopController::BeginShow(GachaResultData drawn) {
    const Busy busy;
    // Waits only for the pictures of the first item; a show without items goes on at once.
    if (const GachaAnimationParameter show(drawn); !show.items.empty())
        co_await GameResourceManager::Instance()->ReadAhead(
            GachaAnimationController::PicturesOf(show.items.front()));
    SceneTransfer::LoadSceneSingle(ScenePathList::GachaAnimation, {}, drawn, false);
}

// A tutee always sees the show. For friend points the player's setting is enough; otherwise
// SkipGacha must be on, the product must have SR_Skip, and at least one item must be an already
// owned card below SSR.
bool GachaTopController::SkipsShow(const GachaResultData& drawn, const Lineup& lineup) const {
    const UserSetting& setting = UserManager::Cache();
    if (TutorialRootController::Tutee())
        return false;
    if (lineup.IsPaidWith(ConsumptionResourceId::FriendPoint) && setting.SkipFriendGacha)
        return true;
    const auto product = std::ranges::find(gachas, drawn.gacha_id, &GachaProductData::id);
    return setting.SkipGacha && product != gachas.end() && product->skip_type == SkipType::SR_Skip &&
           std::ranges::any_of(drawn.items, IsCommonDuplicate);
}

// --- The tutorial

void GachaTopController::StartTutorial(const Tutorial::TutorialSendData&) {
    if (transIn == TRANSITION_TYPE::NONE)
        ShowUI();
    else
        AsTweenInComplete().Subscribe(this, [this] { ShowUI(); });
}

void GachaTopController::SetupTutorial() {
    TutorialRootController::Instance()->ProcessUpdateState(Tutorial::TutorialState::Gacha);
    Utils::ScreenServices::Current().reloadHeader();  // after a restart it shows the purse after the draw
    rootContainer->SetTutorial();
    ShowUI();
}

// Points when both the pages and the screen have arrived.
void GachaTopController::ShowUI() {
    // StartTutorial and SetupTutorial each lead here, in either order. The first call only sets
    // the flag, the second one points.
    if (!std::exchange(tutorialButtonFlg, true))
        return;
    if (engine::Node* button = rootContainer->GetSingleButton())
        Tutorial::PointAt(*node, *button);
}

void GachaTopController::SetupModalButton(engine::Node& button) {
    Tutorial::PointAt(*node, button);
}

}  // namespace N7::Gacha::Top
