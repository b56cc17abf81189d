/*
 * Drives the game's dialogs as a player would, by touches, the back key and passing time, and
 * checks which one is on top and which callbacks ran in which order. The fixture holds the world,
 * finds parts by path under the dialogs' controller and collects the callbacks as text. In these
 * tests a shown dialog waits for its turn, while a pushed one covers the current one unless that
 * is urgent. Dialogs appear over several frames, so a test first waits until things are calm and
 * then looks or taps. The later tests try the size, the contents and the help pages.
 */
#include <gtest/gtest.h>

#include "data/api/APICallBack.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"
#include "tests/Errors.h"
#include "tests/Waiting.h"
#include "ui/dialogs/CommonHelpPopup.h"
#include "ui/dialogs/ConfirmContentsDialog.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/DoubleTabDialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace {

using Names = ModalCreatorTemplatesName;
using Action = ModalObject::Action;

// GoogleTest makes a new fixture for each test, so no dialog or noted text passes from one to the
// next.
class Dialogs : public testing::Test {
protected:
    Dialogs() {
        engine::Screen::Resize(1600, 1080);
        engine::CreateNode("Input").Add<engine::EventSystem>();
        // The world is a member and stands before this body runs. One frame lets the event system
        // start before the first touch.
        world.Frame(0.02);
    }
    // Scale and screen size are static and outlive the world, so a test that stops time or widens
    // the screen would otherwise change those after it.
    ~Dialogs() override {
        engine::Time::scale = 1;
        engine::Screen::Resize(1600, 1080);
    }

    // Press and release get a frame each, so the game sees the finger down before it is lifted.
    void Touch(engine::Vec2 point) {
        engine::Input::Press(point);
        world.Frame(0.02);
        engine::Input::Release(point);
        world.Frame(0.02);
    }
    // By its last names, below the dialogs' canvas.
    static engine::Node* Part(const std::string& names) {
        engine::Node* found = nullptr;
        // The visit has to end at the first node that has such a path below it, since another turn
        // would overwrite the find. Without a match the result is null.
        engine::Visit(*ModalController::Instance()->node, true,
                      [&](engine::Node& node) { return (found = node.Child(names)) != nullptr; });
        return found;
    }
    static engine::Vec2 PointOf(const std::string& path) {
        const engine::Node* node = Part(path);
        // A hidden part counts as missing too. The exception names the path, so a failed test
        // tells what it was looking for.
        if (!node || !node->IsActiveInTree())
            throw std::runtime_error("there is no " + path);
        return engine::LocalToScreen(*node, node->LocalRect().Center());
    }
    void Tap(const std::string& path) {
        const engine::Vec2 point = PointOf(path);
        // A touch that the event system still overlooks would be lost, so frames pass until one at
        // this point counts.
        while (engine::EventSystem::Current()->Overlooks(point))
            world.Frame(0.02);
        Touch(point);
    }
    void TapBeside() {
        Wait(1);  // a dialog takes no such tap at first glance, nor soon after another
        // A point near the corner of the screen, outside the dialogs.
        Touch({20, 20});
    }
    void Back() {
        engine::Input::Key(engine::InputKey::Back);
        world.Frame(0.02);
        world.Frame(0.02);
    }
    // A dialog that writes into `told` what happens to it.
    Modal Telling(const std::string& path, const std::string& name) {
        // The name is copied into each callback because they run long after this call. They also
        // keep a pointer to the fixture, which must live as long as the dialog can answer.
        return ModalObject::CreateModal(path)
            ->OnInit([=, this](ModalComponents&, const Action&, const Action&) { told += name + " init\n"; })
            ->OnSuccess([=, this](ModalComponents&) { told += name + " success\n"; })
            ->OnCancel([=, this] { told += name + " cancel\n"; })
            ->OnClose([=, this] { told += name + " close\n"; });
    }
    // Hands the text over and leaves it empty, so each check sees only what happened since the
    // last one.
    std::string Told() { return std::exchange(told, {}); }
    // Tells three states apart: no background at all, a background still without a dialog, and the
    // name of the dialog added to it last.
    static std::string Top() {
        const engine::Node* shade = Part("Shade");
        if (!shade)
            return "nothing";
        return shade->Children().empty() ? "shade" : shade->Children().back()->name;
    }

    engine::World world;
    std::string told;
};

TEST_F(Dialogs, ComeOneAfterTheOtherOnOneBackground) {
    auto& controller = *ModalController::Instance();
    Telling(Names::GenericMsgBoxOk, "a")->ShowPopup();
    Telling(Names::GenericMsgBoxCancel, "b")->ShowPopup();
    EXPECT_FALSE(controller.IsEmpty());
    // The background is there at once, before the first dialog is built.
    EXPECT_EQ(Top(), "shade");
    UntilCalm();
    EXPECT_EQ(Top(), "GenericMsgBoxOk");
    // Kept to prove that the second dialog uses this very node and not a new background.
    const engine::Node* const shade = Part("Shade");
    EXPECT_EQ(Told(), "a init\n");
    Tap("Shade/GenericMsgBoxOk/Buttons/ok");
    // Success is told before close, and the second dialog has not begun while the first one
    // answers.
    EXPECT_EQ(Told(), "a success\na close\n");
    UntilCalm();
    EXPECT_EQ(Top(), "GenericMsgBoxCancel");
    EXPECT_EQ(Part("Shade"), shade);
    Tap("Shade/GenericMsgBoxCancel/Buttons/cancel");
    EXPECT_EQ(Told(), "b init\nb cancel\nb close\n");
    EXPECT_TRUE(controller.IsEmpty());
}

TEST_F(Dialogs, CoverEachOtherUnlessOneIsUrgent) {
    Telling(Names::GenericMsgBoxOkCancel, "below")->ShowPopup();
    UntilCalm();
    Telling(Names::ModalAlert, "urgent")->SetPriority(ModalObject::ModalPriority::URGENT)->PushPopup();
    UntilCalm();
    // Pushed while an urgent dialog is on top, so it may not cover that one and has to wait.
    Telling(Names::GenericMsgBoxOk, "waiting")->PushPopup();
    Linger(0.1);
    EXPECT_EQ(Top(), "AutoTextModal");
    EXPECT_TRUE(ModalController::Instance()->node->Child("GenericMsgBoxOkCancel")) << "below the shade";
    EXPECT_EQ(Told(), "below init\nurgent init\n");
    Back();
    EXPECT_EQ(Told(), "urgent cancel\nurgent close\n");
    // When the urgent one closes, the covered dialog returns first. The waiting one begins only
    // after that has been closed as well.
    EXPECT_EQ(Top(), "GenericMsgBoxOkCancel");
    Back();
    UntilCalm();
    EXPECT_EQ(Told(), "below cancel\nbelow close\nwaiting init\n");
    Back();
    EXPECT_EQ(Top(), "GenericMsgBoxOk") << "without a button that cancels, the key does nothing";
}

TEST_F(Dialogs, AnUrgentOneOvertakesThoseOnTheirWayAndCoversItsLike) {
    const auto late = Telling(Names::GenericMsgBoxOk, "late");
    // Due after a delay of 1, so the urgent ones pushed right away get ahead of it.
    late->ShowPopup(1);
    for (const char* name : {"first", "second"}) {
        Telling(Names::GenericMsgBoxCancel, name)
            ->SetPriority(ModalObject::ModalPriority::URGENT)
            ->PushPopup();
        UntilCalm();
        // The second urgent dialog begins without a cancel or close of the first, so it covers it
        // and does not replace it.
        EXPECT_EQ(Told(), name + std::string(" init\n"));
    }
    // Twice the delay goes by and the late dialog still keeps back while urgent ones are open.
    Linger(2);
    EXPECT_EQ(Told(), "");
    Back();
    Back();
    // Both urgent ones are closed now. The limit of 1.2 is a little longer than the delay of 1.
    WaitUntil([] { return Top() == "GenericMsgBoxOk"; }, 1.2);
}

TEST_F(Dialogs, TheShadeAndEveryPartLieOnTheLayerOfTheirDialog) {
    const engine::Canvas& canvas = ModalController::Instance()->Canvas();
    engine::Canvas* part = nullptr;
    ModalObject::CreateModal(Names::GenericMsgBoxOk)
        ->OnInit([&](ModalComponents& parts, const Action&, const Action&) {
            // The part brings a canvas with a layer and order of its own. The dialog must move it
            // to its own layer, yet keep it above the dialogs' canvas, or the part would be drawn
            // behind its background.
            part = &parts["ok"]->node->Add<engine::Canvas>();
            part->sortingLayer = engine::SortingLayer::UI;
            part->order = 5;
        })
        ->ShowPopup(1);
    // Half of the delay of 1, so the background is up and the dialog is not.
    Linger(0.5);
    EXPECT_EQ(Top(), "shade");
    EXPECT_EQ(canvas.sortingLayer, engine::SortingLayer::UIMiddle);
    WaitUntil([&] { return part != nullptr; }, 1);
    EXPECT_EQ(part->sortingLayer, engine::SortingLayer::Default);
    EXPECT_GT(part->order, canvas.order);
}

TEST_F(Dialogs, TwoPushedAtOnceAreSeenBoth) {
    Telling(Names::ModalAlert, "below")->ShowPopup();
    UntilCalm();
    Telling(Names::GenericMsgBoxOk, "first")->PushPopup();
    // Pushed in the same frame as the one before, so neither is visible yet. The first must still
    // be seen and closed before the second takes its place, and the dialog below outlasts both.
    Telling(Names::GenericMsgBoxCancel, "second")->PushPopup();
    UntilCalm();
    EXPECT_EQ(Top(), "GenericMsgBoxOk");
    Tap("Shade/GenericMsgBoxOk/Buttons/ok");
    UntilCalm();
    EXPECT_EQ(Top(), "GenericMsgBoxCancel");
    Back();
    EXPECT_EQ(Top(), "AutoTextModal");
}

TEST_F(Dialogs, ADoubleTapOnASlowMachinePushesOne) {
    ModalObject::CreateModal(Names::GenericMsgBoxOkCancel)
        ->OnInit([this](ModalComponents& parts, const Action&, const Action&) {
            // The button no longer closes its dialog, so it stays there for a second tap and its
            // click does nothing but push the details.
            parts["ok"]->componentDismiss = ModalComponent::ComponentDissmissEnum::None;
            parts["ok"]->FetchComponent<engine::Button>()->Clicked().Subscribe(
                nullptr, [this] { Telling(Names::GenericMsgBoxOk, "details")->PushPopup(); });
        })
        ->ShowPopup();
    UntilCalm();
    Wait(1);
    const engine::Vec2 point = PointOf("Shade/GenericMsgBoxOkCancel/Buttons/ok");
    // Press and release fall between two frames, and each frame lasts a twelfth of a second. The
    // second tap comes before the details are up, and yet only one dialog may begin.
    for (int tap = 0; tap < 2; ++tap) {
        engine::Input::Press(point);
        engine::Input::Release(point);
        world.Frame(1.0 / 12);
    }
    UntilCalm();
    EXPECT_EQ(Told(), "details init\n");
}

TEST_F(Dialogs, ATapBesideNeverAnswersAQuestion) {
    Telling(Names::GenericMsgBoxOkCancel, "question")->ShowPopup();
    UntilCalm();
    Telling(Names::GenericMsgBoxOk, "notice")->PushPopup();
    UntilCalm();
    Told();
    Wait(1);  // beyond its first glance
    // Near the middle of the 1600 by 1080 screen, so on the notice.
    Touch({800, 600});
    EXPECT_EQ(Told(), "") << "the notice itself was touched";
    TapBeside();
    // A notice with nothing but an ok takes a tap beside it as that ok. The question below has two
    // answers, so the next tap beside leaves it open.
    EXPECT_EQ(Told(), "notice success\nnotice close\n");
    TapBeside();
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(Top(), "GenericMsgBoxOkCancel");
}

TEST_F(Dialogs, FadeInRealTimeAndTakeTheFirstAnswer) {
    // Game time stands still, so a fade that counted it would never end.
    engine::Time::scale = 0;
    const Modal dialog = Telling(Names::GenericMsgBoxOkCancel, "a")
                             ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
                             ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut)
                             ->ShowPopup();
    UntilCalm();
    const engine::Node* const root = Part("Shade/GenericMsgBoxOkCancel");
    EXPECT_EQ(engine::CanvasGroup::AlphaAt(*root), 1);
    Tap("Shade/GenericMsgBoxOkCancel/Buttons/ok");
    // The first answer has already begun the fade out. Neither this tap nor the dismissal after it
    // may change or repeat that answer.
    Tap("Shade/GenericMsgBoxOkCancel/Buttons/cancel");
    dialog->DismissPopup(false);
    // Nothing is told before the fade is over. Then comes the success of the first tap, with no
    // cancel.
    EXPECT_EQ(Told(), "a init\n");
    UntilCalm([] { return Top() != "nothing"; });
    EXPECT_EQ(Told(), "a success\na close\n");
    EXPECT_EQ(Top(), "nothing");
}

TEST_F(Dialogs, CloseFromOutsideAndByThemselves) {
    const Modal below = Telling(Names::GenericMsgBoxOkCancel, "below")->ShowPopup();
    // The dialog has been asked for but has not begun, so this dismissal has no effect and the
    // dialog still appears.
    below->DismissPopup(true);
    UntilCalm();
    EXPECT_EQ(Told(), "below init\n");
    Telling(Names::GenericMsgBoxOk, "notice")
        ->DismissAfter(2, ModalComponent::ComponentDissmissEnum::Cancel)
        ->PushPopup();
    // Half of the 2 seconds after which the notice cancels itself, so it is still on top when the
    // dialog below it is closed.
    Linger(1);
    below->DismissPopup(true);
    EXPECT_EQ(Told(), "notice init\nbelow success\nbelow close\n") << "at once, also from under another";
    EXPECT_EQ(Top(), "GenericMsgBoxOk");
    // About 1 second is left of the 2, so a limit of 1.5 is enough.
    WaitUntil([] { return Top() == "nothing"; }, 1.5);
    EXPECT_EQ(Told(), "notice cancel\nnotice close\n");
    below->ShowPopup();
    UntilCalm();
    EXPECT_EQ(Told(), "below init\n") << "the same dialog can be shown again";
}

TEST_F(Dialogs, WaitAsideDuringACutScene) {
    auto& controller = *ModalController::Instance();
    for (const char* name : {"a", "b", "c"})
        Telling(Names::GenericMsgBoxCancel, name)->ShowPopup();
    // Only the first dialog has begun by now, and the other two wait in line.
    UntilCalm();
    controller.Stop();
    Back();
    // While stopped, the controller counts as empty although dialogs are set aside in it.
    EXPECT_TRUE(controller.IsEmpty());
    Telling(Names::GenericMsgBoxCancel, "d")->ShowPopup();
    Telling(Names::GenericMsgBoxCancel, "e")->ShowPopup();
    controller.Resume();
    // Four dialogs have still to begin after the first, so four rounds of closing bring up the
    // last.
    for (int i = 0; i < 4; ++i) {
        UntilCalm();
        Back();
    }
    std::string order;
    // Takes the letter before each " init", so "a init" gives "a", which works only with names of
    // one letter. The step at the end of each turn moves past the hit, or the same one would be
    // found for ever.
    for (size_t at = 0; (at = told.find(" init", at)) != std::string::npos; ++at)
        order += told[at - 1];
    // The dialog shown first during the stop comes before the two that were already waiting, and
    // the one after it goes to the end of the line.
    EXPECT_EQ(order, "adbce");
}

TEST_F(Dialogs, MakeWayForAnotherScreen) {
    auto& controller = *ModalController::Instance();
    Telling(Names::ModalAlert, "below")->ShowPopup();
    UntilCalm();
    Telling(Names::ModalAlert, "above")->PushPopup();
    UntilCalm();
    Told();
    controller.OnCompleteDestroy();
    EXPECT_TRUE(controller.IsEmpty());
    // Clearing for another screen is no answer: neither cancel nor close is told for the two
    // dialogs.
    EXPECT_EQ(Told(), "");

    ModalObject::CreateModal(Names::ModalAlert)->ShowPopup();
    UntilCalm();
    const auto ask = []() -> engine::Routine {
        co_await ModalObject::CreateModal(Names::GenericMsgBoxCancel)->PushPopup();
    };
    // The routine runs on a part of the open dialog and waits for the one it pushes. Clearing
    // takes away both the waiting side and what it waits for, and must cope with that.
    Part("Shade/AutoTextModal")->GetOrAdd<engine::CanvasGroup>().Start(ask());
    UntilCalm();
    controller.OnCompleteDestroy();
    UntilCalm();
    EXPECT_TRUE(controller.IsEmpty());

    Telling(Names::ModalAlert, "answered")
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut)
        ->ShowPopup();
    UntilCalm();
    Tap("Shade/AutoTextModal/Buttons/ok");
    // The answer was given and the fade has begun when the screen is cleared. Success and close
    // must still arrive, once each.
    controller.OnCompleteDestroy();
    UntilCalm();
    EXPECT_TRUE(controller.IsEmpty());
    EXPECT_EQ(Told(), "answered init\nanswered success\nanswered close\n");

    // Some screens say so of a dialog that is gone already: the next one stays.
    Telling(Names::GenericMsgBoxCancel, "first")
        ->OnClose([&] { controller.OnCompleteDestroy(); })
        ->ShowPopup();
    Telling(Names::ModalAlert, "second")->ShowPopup();
    UntilCalm();
    // Closing the first dialog clears the controller from within its own callback, while the
    // second is still in line.
    Back();
    UntilCalm();
    EXPECT_EQ(Top(), "AutoTextModal");
}

TEST_F(Dialogs, TakeTheSizeThatIsAskedFor) {
    engine::Screen::Resize(1920, 1080);
    const auto sizeOf = [&](const Modal& dialog) {
        dialog->PushPopup();
        UntilCalm();
        // The newest dialog is the last child, so those of earlier calls may stay open beneath it.
        return Part("Shade")->Children().back()->Size();
    };
    const auto make = [] { return ModalObject::CreateModal(Names::ScrollMsgBoxOk); };
    // Full screen leaves 100 free in each direction: 1920 - 100 = 1820 and 1080 - 100 = 980.
    EXPECT_EQ(sizeOf(make()->SetPreferedSize(ModalObject::ModalScaleEnum::FullScreen)),
              engine::Vec2(1820, 980));
    // The width of 2000 is cut to the screen's 1920, and the -1 keeps the template's own height of
    // 760.
    EXPECT_EQ(sizeOf(make()->SetPreferedSize({2000, -1})), engine::Vec2(1920, 760));
    EXPECT_EQ(sizeOf(make()), engine::Vec2(1000, 760));

    const auto board = [](const std::string& words) {
        return ModalObject::Popup(Names::GenericMsgBoxOk, "", words, "", "", {}, {}, false)
            ->SetPreferedSize({1120, 480});
    };
    // Short words get just the size asked for. Eight lines need more, so the asked height is a
    // lower bound here.
    EXPECT_EQ(sizeOf(board("short")), engine::Vec2(1120, 480));
    EXPECT_GT(sizeOf(board("1\n2\n3\n4\n5\n6\n7\n8")).y, 480) << "words need their room";
}

TEST_F(Dialogs, TellWhichButtonWasPressed) {
    // Starts at -1 because 0 is the index of the first extra button.
    int pressed = -1;
    ModalObject::PopupExtra(Names::GenericMsgBoxCancel, "", "close", "12",
                            [&](int index) { pressed = index; }, {}, true, {"one", "two", "three"});
    UntilCalm();
    const std::string dialog = "Shade/GenericMsgBoxCancel";
    const auto text = [&](const std::string& path) {
        return Part(dialog + path)->GetInChildren<engine::Text>()->text;
    };
    EXPECT_EQ(text("/label"), "閉じる") << "a name of the text table";
    EXPECT_EQ(text("/Buttons/cancel"), "12") << "a number is no name";
    // Three extra buttons and the cancel that the template already has.
    EXPECT_EQ(Part(dialog + "/Buttons")->Children().size(), 4u);
    // Extra buttons count from 0, so this is the one labelled "three".
    Tap(dialog + "/Buttons/extra2");
    UntilCalm();
    EXPECT_EQ(pressed, 2);
}

TEST_F(Dialogs, AreAssembledFromThoseItemsThatHaveATemplate) {
    using Location = ModalCreatorItem::TemplateLocationEnum;
    using Dismiss = ModalComponent::ComponentDissmissEnum;
    bool cancelled = false;
    const Modal dialog =
        ModalObject::ModalFactory(
            {{.Type = ToTemplateType(Names::CreatorText), .ItemName = "label"},
             {.Type = TemplateTypeEnum::GenericWeb, .ItemName = "page"},
             {.Type = TemplateTypeEnum::GenericText, .Location = Location::SecondView, .ItemName = "aside"},
             {.Type = TemplateTypeEnum::CustomTemplate,
              .ItemName = "own",
              .TemplateName = Names::CreatorText},
             ModalObject::InsertButton(TemplateTypeEnum::GenericButton, 0, "no", Dismiss::Cancel)})
            ->OnCancel([&] { cancelled = true; })
            ->PopupConstructor({}, {}, {{"own", "Close"}, {"page", "lost"}})
            ->ShowPopup();
    UntilCalm();
    EXPECT_TRUE(dialog->Components.contains("label"));
    // This item has no template and is left out, and the text given for it below its name does no
    // harm.
    EXPECT_FALSE(dialog->Components.contains("page"));
    EXPECT_FALSE(dialog->Components.contains("aside"));
    // The given text "Close" is a name in the text table, so the caption shows the entry and not
    // the word.
    EXPECT_EQ(dialog->Components["own"]->Caption()->text, "閉じる");
    Tap("FlexibleCreatorModal/Buttons/no");
    UntilCalm();
    EXPECT_TRUE(cancelled);
    EXPECT_THROW(ToTemplateType("GenericText"), std::bad_cast) << "its name is its path";
}

TEST_F(Dialogs, ShowWhatWentWrong) {
    ExpectErrors("there is no component StartSceneController");
    N7::Utils::APICallBack::ShowMaintenancePopup("本日 15:00 まで");
    UntilCalm();
    ASSERT_EQ(Top(), "MaintenanceDialog");
    EXPECT_EQ(Part("Shade/MaintenanceDialog/List/View/Content/label")->Get<engine::Text>()->text,
              "本日 15:00 まで");
    // The second message covers the first, and a tap beside it does not close it.
    N7::Utils::APICallBack::NoNetworkError();
    UntilCalm();
    EXPECT_EQ(Top(), "GenericMsgBoxCancel");
    TapBeside();
    EXPECT_EQ(Top(), "GenericMsgBoxCancel");
    Back();
    UntilCalm();
    EXPECT_EQ(Top(), "nothing") << "the way back takes the covered one along";
}

TEST_F(Dialogs, AQuestionFitsItselfToWhatItShows) {
    using Question = N7::Utils::ConfirmContentsDialog;
    // The dialog adds 420 to the width and 340 to the height of its contents: 800 by 200 becomes
    // 1220 by 540. For the second, 1500.7 + 420 would be 1920.7, so the width stops at the
    // screen's 1600.
    const std::pair<engine::Vec2, engine::Vec2> sizes[] = {{{800, 200}, {1220, 540}},
                                                           {{1500.7f, 100}, {1600, 440}}};
    for (const auto& [shown, whole] : sizes) {
        engine::Node& contents = engine::CreateNode("Contents");
        contents.SetSize(shown);
        auto& dialog = *engine::Instantiate(engine::LoadTemplate(Names::ModalConfirmContent)).Get<Question>();
        dialog.SetData(
            {.TopText = "top", .Contents = &contents, .DisplayMode = Question::ButtonDisplayMode::RedGray});
        EXPECT_EQ(dialog.node->Size(), whole);
        EXPECT_TRUE(dialog.topLabel->node->IsActive() && dialog.redButton->node->IsActive());
        // Only a top text was given and the mode asks for red and gray, so the bottom label and
        // the green button must be hidden, not just empty.
        EXPECT_FALSE(dialog.bottomLabel->node->IsActive() || dialog.greenButton->node->IsActive());
    }
}

TEST_F(Dialogs, EachOfTwoTabsShowsItsOwnContent) {
    engine::Node& left = engine::CreateNode("Left");
    engine::Node& right = engine::CreateNode("Right");
    ModalObject::CreateModal(Names::DoubleTabDialog)
        ->OnInit([&](ModalComponents& parts, const Action&, const Action&) {
            // Both contents are plain nodes made outside the dialog. Setting up shows the left one
            // and switches the right one off.
            parts["base"]->FetchComponent<N7::UI::DoubleTabDialog>()->SetUp("left", "right", left, right);
        })
        ->ShowPopup();
    UntilCalm();
    EXPECT_TRUE(left.IsActiveInTree() && !right.IsActive());
    Tap("DoubleTabDialog/Tabs/right");
    EXPECT_TRUE(right.IsActiveInTree() && !left.IsActive());
    Wait(0.6);  // tabs rest after a change
    Tap("DoubleTabDialog/Tabs/left");
    EXPECT_TRUE(left.IsActiveInTree() && !right.IsActive());
}

TEST_F(Dialogs, HelpIsLeftOnItsLastPage) {
    auto* help = engine::Instantiate(engine::LoadTemplate("Dialogs/Help")).Get<CommonHelpPopup>();
    help->SetData({{"one", 1}, {"two", 2}});
    // The plain pointer cannot tell whether the popup still exists, so this reference is asked at
    // the end.
    const engine::Ref<CommonHelpPopup> popup = help;
    UntilCalm();
    // On the first page a touch beside the board changes nothing.
    Touch({20, 20});
    EXPECT_EQ(help->title->text, "one");
    Tap("Help(Clone)/Board/Next");
    EXPECT_EQ(help->title->text, "two");
    // There is no page after the second, so this tap stays on it. The step back then leads to the
    // first.
    Tap("Help(Clone)/Board/Next");
    Tap("Help(Clone)/Board/Prev");
    EXPECT_EQ(help->title->text, "one");
    Tap("Help(Clone)/Board/Close");
    ASSERT_TRUE(popup);
    // The same touch that did nothing at the start now ends the help.
    Touch({20, 20});
    EXPECT_FALSE(popup);
}

TEST_F(Dialogs, TheSwayingArrowsOfAHelpAnswerWhereverTheyAre) {
    auto* help = engine::Instantiate(engine::LoadTemplate("Dialogs/Help")).Get<CommonHelpPopup>();
    help->SetData({{"one", 1}, {"two", 2}});
    // Measured once, just inside the corner of the button at rest. The arrow sways on while this
    // point stays, so touches must count there even when the picture has moved away.
    const engine::Vec2 edge = engine::LocalToScreen(
        *help->nextButton->node, help->nextButton->node->LocalRect().min + engine::Vec2{4, 40});
    // The waits add up to about 0.1, 0.3, 0.6, 1.0 and 1.5, which catches the arrow at different
    // places of its swing.
    for (const double sway : {0.1, 0.2, 0.3, 0.4, 0.5}) {
        Wait(sway);
        Touch(edge);
        EXPECT_EQ(help->title->text, "two") << sway;
        // Back to the first page, so that the next touch has a change to show.
        help->PrevPage();
    }
}

TEST_F(Dialogs, HelpWaitsBelowAQuestion) {
    Telling(Names::GenericMsgBoxOkCancel, "question")->ShowPopup();
    const engine::Ref<CommonHelpPopup> help =
        engine::Instantiate(engine::LoadTemplate("Dialogs/Help")).Get<CommonHelpPopup>();
    help->SetData({{"one", 1}});
    UntilCalm();
    // The help was made after the question was asked for, yet the question lies above it and takes
    // this tap. Only then does the back key reach the help.
    Tap("Shade/GenericMsgBoxOkCancel/Buttons/ok");
    EXPECT_EQ(Told(), "question init\nquestion success\nquestion close\n");
    Back();
    EXPECT_FALSE(help);
}

}  // namespace
