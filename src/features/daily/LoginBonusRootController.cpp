/*
 * Walks through the bonuses of a check-in, one at a time. OnLoaded takes the list, OnStart checks
 * the scene and begins, and OnNextItem picks the next bonus, which either gets a stamp card or
 * goes straight to its dialog. Closing that dialog leads back to OnNextItem, until the list is
 * used up and GotoHome leaves the scene.
 */
#include "features/daily/LoginBonusRootController.h"

#include "assets/Conductor.h"
#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RawImage.h"
#include "engine/scene/Layout.h"
#include "features/daily/FortunePaperRootController.h"
#include "features/daily/RewardDialog.h"
#include "flow/title/LoginBonusEntity.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/overlays/FillingPage.h"

COMPONENT(LoginBonusRootController)

using N7::Constants::LoginBonusConstant;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SoundUtil;

void LoginBonusRootController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    if (!engine::FindNode("/SoundObject"))
        N7::Sound::MenuItem::CreateSoundObject();
    Conductor::Initialize();
    SoundUtil::AddCommonCueSheet();
    SoundUtil::AddDlSystemVoiceCueSheet();
    UserManager::Cache().CleanupPopupViewData();
    UserManager::SaveCache();
    // These lists outlast the title, and the bonuses may have added to them.
    N7::Data::DataStore::SetStaminaItemData(nullptr);
    N7::Data::DataStore::SetEvolutionItemData(nullptr);
    // Without an entity the list stays empty, and OnStart then passes through OnNextItem straight
    // to GotoHome.
    if (const auto* checkIn = N7::Scene::Handed<N7::Entities::LoginBonusEntity>(data))
        bonuses = checkIn->login_bonuses;
}

void LoginBonusRootController::OnStart() {
    // Standing in any other scene, the controller goes to the splash screen and returns before a
    // bonus is taken.
    if (!ScenePathList::IsEqualScene(node->GetScene(), ScenePathList::LoginBonus)) {
        SceneTransfer::LoadSceneSingle(ScenePathList::Splash);
        return;
    }
    UserManager::IData().UpdateTimeStamp = DateTime::Now();
    N7::Data::MasterDataStore::Init(false);
    OnNextItem();
}

void LoginBonusRootController::OnUnload(TRANSITION_TYPE kind) {
    SceneRootController::OnUnload(kind);
    Conductor::StopAllVOICE();
}

void LoginBonusRootController::OnNextItem() {
    // Sent first, so that the card still in sight stops its timer and its character's voice before
    // anything replaces it.
    nextItem.Send();
    while (shown < bonuses.size()) {
        // CurrentData changes even for a bonus that is skipped below, so GotoHome reads the
        // fortune from the last entry of the list, shown or not.
        CurrentData = bonuses[shown++];
        const auto category = static_cast<Category>(CurrentData.bonus_category_id);
        if (category != Category::Continue && !TemplateDictionary.contains(category))
            continue;  // of a newer game
        // Must be set before OnNext, which does nothing without it. A Continue bonus has no card
        // and opens its dialog at once; the others wait for OnNext to be called from outside.
        called = true;
        return category == Category::Continue ? OnNext() : Setup(category);
    }
    GotoHome();
}

void LoginBonusRootController::Setup(Category category) {
    // The former card and its flowers go only now, so a Continue bonus, which never comes here,
    // leaves them standing behind its dialog.
    Clean();
    FillingPage();
    engine::Node& made =
        engine::Instantiate(engine::LoadTemplate(TemplateDictionary.at(category)), templateArea.get());
    view = made.Get<LoginBonusView>();
    view->SetupData(CurrentData,
                    *engine::LoadTemplate(LoginBonusConstant::SlotResourcePath).Get<LoginBonusSlot>());
    if (category != Category::StartDash)
        return;
    // The flowers are made outside the card and drawn by a camera of their own, whose target the
    // card's RawImage shows. Hence Clean has to destroy them separately from the view.
    flowers = &engine::Instantiate(engine::LoadTemplate(LoginBonusConstant::ParticleFlower));
    made.GetInChildren<engine::RawImage>(true)->target = flowers->GetInChildren<engine::Camera>()->target;
}

void LoginBonusRootController::Clean() {
    engine::Destroy(flowers);
    if (view)
        engine::Destroy(view->node);
}

void LoginBonusRootController::OnNext() {
    // Taking the flag lets one call through for each bonus; further taps find it false until
    // OnNextItem sets it again.
    if (!std::exchange(called, false))
        return;
    // The dialog gets its own copy of the bonus. WhenAlive keeps its closing from reaching a
    // controller that is already gone.
    Dialog<RewardDialog>("Layouts/Prefabs/Modal/LoginBonus/RewardDialog", [bonus = CurrentData](
                                                                              RewardDialog& dialog) {
        dialog.Setup(bonus);
    })->OnClose(engine::WhenAlive(this, [this] { OnNextItem(); }));
}

void LoginBonusRootController::GotoHome() {
    SceneTransfer::ClearHistory();
    if (FortunePaperRootController::RewardOf(CurrentData.omikuji_result))
        SceneTransfer::LoadSceneSingle(ScenePathList::FortunePaper, {}, CurrentData);
    else
        SceneTransfer::LoadSceneSingle(ScenePathList::Home);
}
