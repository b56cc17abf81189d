/*
 * Builds a menu of scenes from CSV rows and leads back to it from other screens. On start it
 * installs a tab on a node that outlives scene changes, reads its entries and makes a heading and
 * a grid for each group, with a button per entry. A button opens its scene with the transfer
 * history cleared. The tab calls Return, which ends what the screen left running and then opens
 * the menu in the same way.
 */
#include "debug/DeveloperMenu.h"

#include <map>

#include "assets/Conductor.h"
#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "data/api/ScreenServices.h"
#include "data/player/DataStore.h"
#include "debug/DeveloperTools.h"
#include "engine/base/Content.h"
#include "engine/base/CsvReader.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "network/N7GK.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/dialogs/ModalController.h"

using N7::Devtools::GCButton;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SoundUtil;

COMPONENT(DeveloperMenu)
COMPONENT(DeveloperTab)

namespace {

constexpr const char* menuScene = "DebugScene";

// Samples fill the cache without a login.
bool HasPlayer() {
    // Cards alone therefore prove nothing; a session key must be there too.
    return N7GK::Instance()->HasSessionKey() && N7::Data::DataStore::CardData();
}

void Open(const std::string& scene) {
    SceneTransfer::KillAll();
    SceneTransfer::ClearHistory();
    SceneTransfer::LoadSceneSingle(scene);
}

}  // namespace

std::vector<DeveloperMenu::Entry> DeveloperMenu::Entries() {
    std::vector<Entry> entries;
    for (const std::string& file : engine::Content::List("resources/Developer", ".csv")) {
        const std::string text = engine::Content::Read(file);
        engine::CsvReader rows(text);
        for (auto cells = rows.Next(); !cells.empty(); cells = rows.Next()) {
            // A row of three cells gets an empty fourth, which isn't "player", so its button works
            // without one. Cells after the fourth are dropped.
            cells.resize(4);
            if (cells[0] && cells[1] && cells[2] && engine::Scenes::IndexOf(*cells[2]) >= 0)
                entries.push_back({*cells[0], *cells[1], *cells[2], cells[3] == "player"});
            else
                engine::LogError(file + ":" + std::to_string(rows.line) +
                                 ": names no group, label and scene");
        }
    }
    return entries;
}

void DeveloperMenu::Return() {
    engine::Time::scale = 1;
    N7::Utils::ScreenServices::Current().liftLocks();  // a tool may go while a call or a scene is on its way
    ModalController::Instance()->DropAll();
    for (CommonHelpPopup* help : engine::FindAll<CommonHelpPopup>())
        engine::Destroy(help->node);
    Conductor::StopBGM(0);
    Conductor::StopAllSE();
    Conductor::StopAllVOICE();
    if (const auto* mix = engine::FindNode("/SoundObject"))
        mix->Get<N7::Sound::SoundObject>()->Mix();
    if (HasPlayer()) {  // a battle has taken them out
        SoundUtil::AddCommonCueSheet();
        SoundUtil::AddDlSystemVoiceCueSheet();
    }
    Open(menuScene);
}

void DeveloperMenu::OnStart() {
    DeveloperTab::Install();
    hint->SetActive(!HasPlayer());
    std::map<std::string, engine::Node*> groups;
    for (const Entry& entry : Entries()) {
        // A new name gets a null pointer here, and the reference stores the node made for it. Rows
        // of one group may thus stand apart, even in different files, and still share a grid.
        engine::Node*& group = groups[entry.group];
        if (!group)
            group = &AddGroup(entry.group);
        Offer(entry, *group);
    }
}

engine::Node& DeveloperMenu::AddGroup(const std::string& name) {
    engine::Text& title = *engine::Instantiate(heading, grid->Parent());
    title.text = name;
    title.node->SetActive(true);
    engine::Node& group = *engine::Instantiate(grid, grid->Parent());
    group.SetActive(true);
    return group;
}

void DeveloperMenu::Offer(const Entry& entry, engine::Node& group) {
    engine::Button& offer = *engine::Instantiate(button, &group);
    // "Menu/Cards" becomes "Cards". Without a slash rfind gives npos, and npos + 1 wraps to 0, so
    // the whole name stays.
    offer.node->name = entry.scene.substr(entry.scene.rfind('/') + 1);
    offer.node->SetActive(true);
    offer.node->GetInChildren<engine::Text>()->text = entry.label;
    // Decided once, when the button is made; a later login shows only after the menu has started
    // again.
    offer.interactable = !entry.needsPlayer || HasPlayer();
    offer.Clicked().Subscribe(this, [scene = entry.scene] { Open(scene); });
}

void DeveloperTab::Install() {
    GCButton::Init();
    engine::Node* holder = GCButton::Instance()->node;
    // The menu comes here at each start, while the holder stays, so without this check the tabs
    // would pile up.
    if (!holder->GetInChildren<DeveloperTab>())
        engine::Instantiate(engine::LoadTemplate("Debug/DeveloperTab"), holder).name = "DeveloperTab";
}

void DeveloperTab::OnUpdate() {
    tab->SetActive(!engine::Scenes::Find(menuScene));
}
