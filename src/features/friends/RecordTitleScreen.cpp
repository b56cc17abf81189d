/*
 * Lists the player's titles as plates and lets one of them be worn or taken off. The page loads
 * once, makes a plate for each title, and ties each plate to the player's RecordTitleNo. A tap
 * opens the dialog, and once the server has answered, OnTap only stores the new number; the plates
 * then correct their own labels. The scene controller around the page shows the help the first
 * time and rewrites the history when it closes.
 */
#include "app/text/TextIds.h"
#include "data/api/Ask.h"
#include "data/api/Friends.h"
#include "data/master/ItemTables.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "screens/BaseView.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/FooterManager.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/widgets/RecordTitleThumbnail.h"

namespace N7::RecordTitle {

using Data::RecordTitleData;
using engine::Ref;
using engine::Routine;
using Entities::RecordTitleEntity;
using Scene::ScenePathList;
using Scene::SceneTransfer;
using Utils::TextData;

// A title, how it was earned, and the button that puts it on or takes it off.
class ChangeRecordTitleDialog : public engine::Component {
public:
    Ref<engine::Text> title, detail;
    Ref<RecordTitleThumbnail> plate;
    Ref<engine::Node> ok, remove;
    MEMBERS(ChangeRecordTitleDialog, Component, required(title, detail, plate, ok, remove))

    void Show(const Data::MasterRecordTitleData& master, bool isWorn);
};

// The player's titles. They are asked for once, and not when the page is shown with NO_REFLESH.
class RecordTitlePage : public View::BaseView, public View::IPageViewOnAppear {
public:
    static constexpr const char* NO_REFLESH = "noreflesh";
    using DisplayMode = RecordTitleThumbnail::DisplayMode;

    Ref<engine::Node> recordTitleList, emptyNote;
    Ref<RecordTitleThumbnail> thumbnailTemplate;
    DisplayMode recordTitleDisplayMode = DisplayMode::List;  // in any other, titles are only looked at
    MEMBERS(RecordTitlePage, BaseView, required(recordTitleList, emptyNote, thumbnailTemplate),
            recordTitleDisplayMode)

    void OnAppearWindow(const std::any& data) override;

private:
    Routine Load();
    void AddPlate(const RecordTitleData& title);
    Routine OnTap(RecordTitleData title);

    // Set before loading starts, not after, so that a second appearance during the wait doesn't
    // add every plate twice.
    bool initialized = false;
};

class RecordTitleSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Template recordTitleHelpPopupTemplate;
    MEMBERS(RecordTitleSceneRootController, GlobalNavSceneRootController,
            required(recordTitleHelpPopupTemplate))
    ACTIONS(Close)

    void Close();

    std::string OwnScene() const override { return ScenePathList::RecordList; }
    void OnLoaded(const std::any& data) override;

private:
    void ShowHelpOnce();
};

COMPONENT(ChangeRecordTitleDialog)
COMPONENT(RecordTitlePage)
COMPONENT(RecordTitleSceneRootController)

void ChangeRecordTitleDialog::Show(const Data::MasterRecordTitleData& master, bool isWorn) {
    title->text = Data::OrEmpty(master.name);
    std::string unbroken;
    // Plain spaces become no-break spaces, so that lines don't wrap at them. Going byte by byte is
    // enough, since in UTF-8 no byte of a longer character equals a space.
    for (const char letter : Data::OrEmpty(master.description))
        unbroken += letter == ' ' ? "\u00A0" : std::string(1, letter);
    detail->text = unbroken;
    plate->SetData(master);
    ok->SetActive(!isWorn);
    remove->SetActive(isWorn);
}

void RecordTitlePage::OnAppearWindow(const std::any& data) {
    // Leaves before the flag is touched, so a later ordinary appearance still loads the titles.
    if (const auto* word = Scene::Handed<std::string>(data); word && *word == NO_REFLESH)
        return;
    if (!std::exchange(initialized, true))
        Start(Load());
}

Routine RecordTitlePage::Load() {
    // The footer's mark goes out before the titles are asked for; there may be no footer at all.
    if (auto* footer = FooterManager::Instance()) {
        footer->HasRecordTitle = false;
        footer->UpdateMenuState();
    }
    const auto reply = co_await Ask<RecordTitleEntity>();
    std::vector<RecordTitleData> titles;
    for (const auto& [key, title] : reply.title_items)
        titles.push_back(title);
    // The reply is keyed by something else, so the plates get their order here, by rising
    // master_id.
    std::ranges::sort(titles, {}, &RecordTitleData::master_id);
    for (const RecordTitleData& title : titles)
        AddPlate(title);
    // Decided only after the reply, so the note isn't switched on while the answer is still
    // awaited.
    emptyNote->SetActive(titles.empty());
}

void RecordTitlePage::AddPlate(const RecordTitleData& title) {
    engine::Node& cell = engine::Instantiate(*thumbnailTemplate->node, recordTitleList.get());
    cell.SetActive(true);
    auto* plate = cell.Get<RecordTitleThumbnail>();
    plate->SetData(title);
    plate->SetNewIcon(!plate->GetDataVerified());
    // Runs for every plate when the worn number changes, so the old plate loses its label as the
    // new one gains it. Wearing a title also clears its new icon, and taking it off doesn't bring
    // the icon back.
    UserManager::IData().RecordTitleNo.Subscribe(plate, [plate](int64_t worn) {
        const bool isWorn = worn == plate->GetDataMasterID();
        plate->SetEquipLabel(isWorn);
        if (isWorn)
            plate->SetNewIcon(false);
    });
    // The title is captured as a copy, because the reference points into a vector that ends with
    // Load.
    cell.Get<engine::Button>()->Clicked().Subscribe(this, [this, title] {
        if (recordTitleDisplayMode == DisplayMode::List && !SceneTransfer::SceneIsTransferring())
            Start(OnTap(title));
    });
}

Routine RecordTitlePage::OnTap(RecordTitleData title) {
    // Fixed before the dialog opens, so that the buttons shown, the request and the closing notice
    // all speak of the same state.
    const bool isWorn = *UserManager::IData().RecordTitleNo == title.master_id;
    const auto fill = [&](ChangeRecordTitleDialog& dialog) { dialog.Show(*title.MasterData(), isWorn); };
    if (!co_await Dialog<ChangeRecordTitleDialog>(ModalCreatorTemplatesName::ChangeRecordTitleDialog, fill))
        co_return;
    // An empty id means taking off. With 12 worn, a tap on 12 sends no id and stores 0, which
    // clears the label; a tap on 15 sends and stores 15.
    RecordTitleEntity::Request request;
    if (!isWorn)
        request.title_item_id = title.master_id;
    co_await AskPost<RecordTitleEntity>(request);
    UserManager::IData().RecordTitleNo = request.title_item_id.value_or(0);
    Notice("確認", isWorn ? "称号をプロフィールから外しました" : "称号をプロフィールに設定しました");
}

void RecordTitleSceneRootController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    ShowHelpOnce();
}

void RecordTitleSceneRootController::ShowHelpOnce() {
    // The exchange returns the old value, so only the first visit gets past it, and only that
    // visit saves the cache.
    if (std::exchange(UserManager::Cache().AlreadyShowRecordTitleScene, true))
        return;
    const std::string title = TextData::Get(TextData::IDs::RecordTitle_HelpTitle).text;
    engine::Instantiate(*recordTitleHelpPopupTemplate)
        .GetInChildren<CommonHelpPopup>()
        ->SetData({{title, 1001}, {title, 1002}, {title, 1003}});
    UserManager::SaveCache();
}

// Wherever the player came from, the way back from the menu leads home.
void RecordTitleSceneRootController::Close() {
    // Cleared first and then filled from the bottom up, so that Home lies beneath Menu.
    const auto setHistory = [](engine::Scene*) {
        SceneTransfer::ClearHistory();
        SceneTransfer::PushHistory(ScenePathList::Home, engine::LoadMode::Single);
        SceneTransfer::PushHistory(ScenePathList::Menu, engine::LoadMode::Single);
    };
    SceneTransfer::LoadSceneSingle(ScenePathList::Menu, setHistory, {}, false);
}

}  // namespace N7::RecordTitle
