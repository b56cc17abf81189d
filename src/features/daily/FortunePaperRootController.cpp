/*
 * Shows the fortune paper drawn with a login bonus and then the reward for it. OnLoaded turns the
 * result into a table entry, builds the show and listens for taps. Each tap sends the animator to
 * its next clip, while OnUpdate plays the sounds that belong to the clips. After the last clip
 * OnTap opens the reward dialog, and closing that leads through Clean to the home scene. Without a
 * valid result, OnStart goes home directly.
 */
#include "features/daily/FortunePaperRootController.h"

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/overlays/FullScreenTap.h"

COMPONENT(FortunePaperRootController)
COMPONENT(FortunePaperRewardDialog)

using N7::GameResourceManager;
using N7::Data::ItemCategory;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::UI::FullScreenTap;
using N7::Utils::ResourceUtil;

namespace {

constexpr const char* bundle = "fortunepaper";
constexpr const char* cueSheet = "adv_se";

// The order matters: result 1 is the first entry and 5 the last. The last column names the picture
// of the paper.
constexpr FortunePaperRootController::RewardData rewards[] = {
    {ItemCategory::GachaTicket, 1053, "大吉", 1, "Omikuji_02"},
    {ItemCategory::GachaTicket, 1052, "吉", 5, "Omikuji_03"},
    {ItemCategory::GachaTicket, 1052, "中吉", 3, "Omikuji_04"},
    {ItemCategory::GachaTicket, 1052, "小吉", 2, "Omikuji_05"},
    {ItemCategory::GachaTicket, 1052, "末吉", 1, "Omikuji_06"}};

// Joins the digits found anywhere in the name: "Animation2_ani" gives 2, and a name without digits
// gives 0.
int NumberIn(std::string_view name) {
    int number = 0;
    for (const char letter : name)
        if (letter >= '0' && letter <= '9')
            number = number * 10 + (letter - '0');
    return number;
}

}  // namespace

const FortunePaperRootController::RewardData* FortunePaperRootController::RewardOf(int omikuji_result) {
    return omikuji_result >= 1 && omikuji_result <= std::ssize(rewards) ? &rewards[omikuji_result - 1]
                                                                        : nullptr;
}

void FortunePaperRootController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    const auto* bonus = N7::Scene::Handed<N7::Data::LoginBonusData>(data);
    // Stays null without bonus data or with a result outside 1 to 5. OnStart relies on that to
    // leave the scene.
    reward = bonus ? RewardOf(bonus->omikuji_result) : nullptr;
    if (!reward)
        return;
    engine::LogDebug(std::string("結果：") + reward->debugText);
    Conductor::AddCueSheet(N7::Utils::PathUtil::ToPersistentDataPathDirectoryPath("snd/adv_se.acb"), "",
                           cueSheet);
    const engine::Node* original = GameResourceManager::Instance()->GetLoginBonus(bundle);
    // Without the prefab the reward is still shown. The animator stays unset, which OnUpdate
    // checks for.
    if (!original)
        return ShowReward();
    engine::Node& show = engine::Instantiate(*original, rootCanvas->node);
    animator = show.Get<engine::Animator>();
    Dress(show);
    FullScreenTap::ON(true);
    FullScreenTap::OnTapObservable().Subscribe(this, [this] { OnTap(); });
}

void FortunePaperRootController::OnStart() {
    if (!ScenePathList::IsEqualScene(node->GetScene(), ScenePathList::FortunePaper))
        SceneTransfer::LoadSceneSingle(ScenePathList::Splash);
    else if (!reward)
        Clean();
}

void FortunePaperRootController::Dress(engine::Node& show) {
    const auto resources = GameResourceManager::Instance();
    // One of the three is taken out at random and the other two are placed in random order, so the
    // same one never stands twice. If 19 goes and first is 1, 21 takes the first place and 18 the
    // second.
    std::vector<int64_t> cast{18, 19, 21};
    cast.erase(cast.begin() + engine::Random::Range(0, 3));
    const int first = engine::Random::Range(0, 2);
    show.Child("SdCharacter/SdCharacter1")->Get<engine::Image>()->sprite =
        resources->GetSDCharacterImage(cast[first]);
    show.Child("SdCharacter/SdCharacter2")->Get<engine::Image>()->sprite =
        resources->GetSDCharacterImage(cast[1 - first]);
    show.Child("Omikuji/Omikuji")->Get<engine::Image>()->sprite =
        resources->GetLoginBonusImage(bundle, reward->paper);
}

void FortunePaperRootController::OnTap() {
    const std::string clip = animator->ClipName();
    // During "Animation2_ani" a tap sets the trigger PlayAnimation3. With "End_ani" or no clip
    // name, the show is over.
    if (!clip.empty() && clip != "End_ani")
        return NextAnimation(Format("PlayAnimation{0}", NumberIn(clip) + 1));
    // Taps are turned off before the dialog opens, so that another one doesn't lead here and open
    // it twice.
    FullScreenTap::OFF();
    ShowReward();
}

void FortunePaperRootController::OnUpdate() {
    // Goes on only when the clip has changed; otherwise the sounds would be started again in every
    // frame.
    if (!animator || animator->ClipName() == lastClip)
        return;
    lastClip = animator->ClipName();
    if (lastClip == "Animation1_ani")
        Conductor::PlaySE(SEList::adv_se_009, true, {});
    else
        Conductor::StopSE(SEList::adv_se_009);
    if (lastClip == "Animation3_ani")
        Conductor::PlaySE(SEList::adv_se_046);
}

void FortunePaperRootController::ShowReward() {
    // Needs a reward: OnLoaded has checked it before calling this or listening for taps. The
    // lambda holds its own copy of the entry.
    const auto fill = [won = *reward](FortunePaperRewardDialog& dialog) {
        dialog.Setup(won.item_category_id, won.master_id, won.quantity);
    };
    Dialog<FortunePaperRewardDialog>("Layouts/Prefabs/Modal/LoginBonus/FortunePaperRewardDialog", fill)
        ->OnClose(engine::WhenAlive(this, [this] { Clean(); }));
}

void FortunePaperRootController::Clean() {
    Conductor::RemoveCueSheet(cueSheet);
    SceneTransfer::ClearHistory();
    SceneTransfer::LoadSceneSingle(ScenePathList::Home);
}

void FortunePaperRewardDialog::Setup(ItemCategory item_category_id, int64_t master_id, int quantity) {
    const auto record = ResourceUtil::ConvertToMasterData(item_category_id, master_id);
    // For an unknown item the name and thumbnail stay as they were.
    if (!record)
        return;
    itemName->text = Format("{0}×{1}", ResourceUtil::GetItemName(record.get()), quantity);
    itemThumbnail->SetData(record);
}
