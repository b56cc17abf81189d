/*
 * Shows the player's level, experience, money, stamina and title, and the name of the screen.
 * SetupUI only writes a reply into the observable values of UserManager, and the subscriptions
 * made in Initialize carry the changes to labels and bars. Initialize therefore has to run for
 * anything to be shown. Between replies a timer works out stamina from the moment of full recovery
 * and writes it to the same values. The stamina button leads to the player's items or, when there
 * are none, to the shop.
 */
#include "ui/bars/HeaderUI.h"

#include <cmath>

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Ask.h"
#include "data/api/Home.h"
#include "data/api/PlayerLists.h"
#include "data/api/ScreenServices.h"
#include "data/master/BraveSystemTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/StaminaItemDialog.h"
#include "ui/widgets/RecordTitleThumbnail.h"

COMPONENT(HeaderUI)
COMPONENT(InsidePageHeaderUI)

using engine::Ease;
using engine::Ref;
using N7::Data::MasterDataStore;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Utils::TextData;
using N7::Utils::TimeUtil;

namespace {

constexpr float experienceSeconds = 1.2f;

// Negative once the moment has passed.
int SecondsUntil(int64_t moment) {
    return static_cast<int>(moment - TimeUtil::UtcNow());
}

// Counts from the old amount to the new one.
void Roll(const ReactiveVariable<int32_t>& purse, const Ref<engine::Text>& text, float seconds,
          int64_t (*display)(int64_t)) {
    // The purse is captured by reference and has to outlive the text that owns the subscription.
    // Each subscription keeps its own running tween.
    purse.Subscribe(
        text.get(), [&purse, seconds, text, display, running = engine::Tween()](int32_t now) mutable {
            running.Kill();
            // A change in the middle of a roll starts from the purse's previous amount, not from
            // the number on screen.
            running = engine::Animate(text.get(), display(purse.OldValue()), display(now), seconds,
                                      [text](int64_t shown) { text->text = ToText(shown, "N0"); })
                          .With(Ease::OutExpo)
                          .InRealTime();
        });
}

}  // namespace

void HeaderUI::Initialize() {
    using User = UserManager::UserData;
    const User& user = UserManager::IData();
    Combine(user.CurrentExp, user.ExpToNextLevel).Subscribe(this, [this](int32_t current, int32_t next) {
        ShowExperience(current, next);
    });
    Roll(user.GameCoinPoint, gameCoinPtTxt, gameCoinPtTxtSpeed, &User::GetDisplayGameCoinPoint);
    Roll(user.BillingPoint, billingPtTxt, billingPtTxtSpeed, &User::GetDisplayBillingPoint);
    user.Rank.Subscribe(this, [this](int32_t level) { userLevelLabel->text = ToText(level, "#,0"); });
    Combine(user.CurrentStamina, user.MaxStamina).Subscribe(this, [this](int32_t current, int32_t most) {
        staminaBar->Show(current, most);
    });
    user.StaminaFullRecoveryAt.Subscribe(this, [this](int64_t moment) { TimerStart(moment); });
    // Of several quick presses only the first counts, so the dialog does not open twice.
    staminaButton->Clicked().ThrottleFirst(1).Subscribe(this, [this] { OpenStaminaItem({}, false); });
    user.RecordTitleNo.Subscribe(this, [this](int64_t id) { ShowRecordTitle(id); });
}

void HeaderUI::SetupUI(const N7::Entities::HeaderEntity& data) {
    UserManager::Instance()->UpdateData(data);
    // Without a player in the reply the values below stay as they were.
    if (!data.HasPlayer())
        return;
    const auto& header = data.header;
    // The experience at which this level began is the maximum of the level before. Level 1 has
    // none before it and begins at 0, as does a level whose predecessor is not found.
    const auto before = header.level < 2 ? nullptr : MasterDataStore::GetUserLevel(header.level - 1);
    auto& user = UserManager::IData();
    // Set before the other experience values, because ShowExperience reads it directly and is not
    // called when it changes.
    user.InitialExp = before ? before->max_exp : 0;
    user.Rank = header.level;
    user.ExpToNextLevel = header.next_level_exp;
    user.CurrentExp = header.exp;
    // Comes before the recovery moment, whose change starts the timer that reads it.
    user.StaminaRecoverySec = header.stamina_recovery_second;
    user.StaminaFullRecoveryAt = header.stamina_full_recover_at;
}

void HeaderUI::ShowExperience(int32_t current, int32_t next) {
    // All three are totals, not amounts within the level. From 100 to 300 with 150 reached, the
    // bar shows 50 / 200 = 0.25 and the label 150 to go. An empty or negative span gives an empty
    // bar.
    const int64_t initial = *UserManager::IData().InitialExp, whole = next - initial;
    const float share =
        whole > 0 ? std::clamp(static_cast<float>(current - initial) / static_cast<float>(whole), 0.0f, 1.0f)
                  : 0;
    levelTween.Kill();
    if (share < levelFill->fill)  // a new level begins with an empty bar
        levelFill->fill = 0;
    levelTween = FillTo(levelFill.get(), share, experienceSeconds).With(Ease::InOutCubic).InRealTime();
    userExpLabel->text = Format("あと {0:#0}", std::max<int64_t>(0, int64_t(next) - current));
}

void HeaderUI::ShowRecordTitle(int64_t id) {
    recordTitle->Get<RecordTitleThumbnail>()->ShowWorn(id);
}

// --- Stamina

void HeaderUI::TimerStart(int64_t recoveryAt) {
    // Only one countdown may run, so the old one ends even when no new one is needed.
    countDown.End();
    if (SecondsUntil(recoveryAt) < 1) {
        recoveryTxt->text = "00:00";
        return;
    }
    // Shows the time at once and does not wait for the first tick.
    UpdateStamina();
    countDown = engine::RealInterval(0.5).Subscribe(this, [this] { UpdateStamina(); });
}

void HeaderUI::UpdateStamina() {
    auto& user = UserManager::IData();
    const int remaining = SecondsUntil(*user.StaminaFullRecoveryAt), point = *user.StaminaRecoverySec;
    // To a device whose clock is slow even the last point seems to be on its way still.
    const bool isFull = *user.CurrentStamina >= *user.MaxStamina;
    if (remaining <= 0 || isFull) {
        recoveryTxt->text = "00:00";
        // The time is up, so the stamina is filled without asking the server. An amount at or
        // above the maximum is left alone.
        if (!isFull)
            user.CurrentStamina = *user.MaxStamina;
        // The countdown may end itself here from its own tick. A changed recovery moment starts it
        // again through TimerStart.
        countDown.End();
    } else if (point > 0) {
        // With 700 s left and 300 s a point, 700 % 300 = 100 shows 01:40 until the next one. 700 /
        // 300 is rounded up to 3 missing points, so a maximum of 50 gives 47. The check for point
        // > 0 keeps both divisions from a zero.
        recoveryTxt->text = TimeUtil::ConvertRemainingTime(remaining % point, "mm:ss");
        const float missing = static_cast<float>(remaining) / static_cast<float>(point);
        // A clock that was set back takes away what it gave, but nothing that the server has told.
        user.CurrentStamina =
            std::max(*user.MaxStamina - static_cast<int32_t>(std::ceil(missing)), user.ToldStamina);
    }
}

void HeaderUI::LoadShop(const std::string& targetScene) {
    N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_button);
    SceneTransfer::LoadSceneAdditive(ScenePathList::Shop, {}, targetScene, false, true);
}

void HeaderUI::OpenStaminaItem(const std::function<void()>& onCloseCallBack, bool isBattle) {
    engine::LogDebug("OpenStaminaItem");
    // Not this component's routine: the header is switched off behind a battle's result.
    RunOn(OfferSnacks(onCloseCallBack, isBattle));
}

// Takes the callback by value, since the routine goes on after a wait, when the caller's reference
// may be gone.
engine::Routine HeaderUI::OfferSnacks(std::function<void()> onClose, bool isBattle) {
    {
        // Lives in a block of its own, so that it ends before the dialog or the shop opens.
        const Busy busy;
        co_await N7::Data::Have(N7::Data::PlayerList::StaminaItems);
    }
    if (StaminaItemDialog::HasItems()) {
        N7::Sound::Conductor::PlaySE(N7::Sound::SEList::system_se_common_button);
        co_return StaminaItemDialog::Open(onClose);
    }
    // A card in the shop opens other screens, which would lead past the battle's terminator.
    if (engine::Scenes::Find(ScenePathList::BattleResultWin))
        isBattle = true;
    LoadShop(isBattle ? ScenePathList::AccountingItemOnly : ScenePathList::AccountingItem);
    // Called as soon as the shop has been asked for, not when it closes. The dialog above is
    // handed the callback instead.
    if (onClose)
        onClose();
}

// --- The name of the screen

void InsidePageHeaderUI::Initialize() {
    HeaderUI::Initialize();
    // Names the screen that is already there. The subscription takes care of later ones.
    UpdateScreenName();
    SceneTransfer::OnLoadComplete().Subscribe(this, [this] { UpdateScreenName(); });
    backButton->Clicked().Subscribe(this, [this] {
        if (backButton->node->Get<engine::Image>()->color.a >= 1)  // not while it fades in
            FooterManager::Back();
    });
}

static bool IsLatestInHistory() {
    const auto scenes = engine::Scenes::Loaded();
    return !scenes.empty() && scenes.back() == engine::Scenes::Find(SceneTransfer::LatestScenePath());
}

// The screens to which the tutorial moves a player stand in no history: they go by the name of their door.
static std::string ScreenName() {
    // With no door lit, the search falls through to the rules below.
    if (const auto* footer = FooterManager::Instance();
        footer && N7::Utils::ScreenServices::Current().IsTutee() && !IsLatestInHistory())
        for (const auto& door : footer->Buttons())
            if (door->IsCurrent())
                return ScenePathList::GetDisplayName(door->sortcuts);
    // No short cut leads to these two.
    const engine::Scene* latest = engine::Scenes::Find(SceneTransfer::LatestScenePath());
    // The check for null comes first, or two scenes that were both not found would count as the
    // same.
    if (latest && latest == engine::Scenes::Find(ScenePathList::Friend))
        return TextData::Get(TextData::IDs::Friend).text;
    if (latest && latest == engine::Scenes::Find(ScenePathList::RecordList))
        return TextData::Get(TextData::IDs::RecordTitle).text;
    return ScenePathList::GetDisplayName();
}

void InsidePageHeaderUI::UpdateScreenName() {
    const std::string name = ScreenName();
    // Compares with the name on its way and not with the label, which changes only halfway through
    // the fade. At home the old name stays, as the bar shows only the player there.
    if (name.empty() || name == comingName ||
        name == ScenePathList::GetDisplayName(ScenePathList::ShortCuts::Home))
        return;
    comingName = name;
    textSeq.Kill();
    // The words change at 0.25 s, when the label has faded out. A new name stops this sequence, so
    // an older one cannot be written late.
    textSeq = engine::Sequence(this)
                  .Append(FadeTo(screenName.get(), 0, 0.25f))
                  .Append([this, name] { screenName->text = name; })
                  .Append(FadeTo(screenName.get(), 1, 0.4f))
                  .InRealTime();
}
