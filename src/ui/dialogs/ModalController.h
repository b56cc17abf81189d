#pragma once

#include <deque>
#include <string_view>
#include <vector>

#include "app/Singleton.h"
#include "screens/Neighbours.h"
#include "ui/dialogs/ModalObject.h"

namespace engine {
class Canvas;
}

// Hosts all dialogs, on a canvas over everything: one on top, on the shade that darkens and locks the screen;
// those it covers below the shade; others in a queue. Their nodes are
//
//     /Dialogs/Shade/GenericMsgBoxOk and /Dialogs/GenericMsgBoxOkCancel
class ModalController : public pemmit::Utils::SingletonComponent<ModalController>,
                        public N7::Scene::IDialogs {
public:
    enum class SortingLayerModeType { Normal, Battle };

    // In battle all dialogs lie over the layers that urgent ones lie over.
    SortingLayerModeType SortingLayerMode = SortingLayerModeType::Normal;
    // Screens that lock the back key note here that nobody else may unlock it.
    bool IsCompleteBlockBackKeyNoChange = false;

    bool IsEmpty() const override;
    // Whether a dialog of that name, or of the template at that path, lies on top.
    bool Contains(std::string_view path) const;
    // The queue steps aside, for a cut-scene between two dialogs, and comes back.
    void Stop();
    void Resume();
    // Both end dialogs without asking them; one that is closing ends as it would.
    // Those that are shown, and goes on with the queue. Nothing while the next one is already on its way, as
    // when a dialog has closed.
    void OnCompleteDestroy();
    // Those that are shown, wait or are on their way.
    void DropAll();

    int64_t TopShownAt() const override;
    engine::Node* RootOf(const ModalObject& dialog);  // null while it is not shown
    Modal Around(const engine::Node& part) const;     // empty for a node of no dialog

    engine::Canvas& Canvas() { return *canvas; }
    engine::Vec2 CanvasSize() const;  // in its units
    engine::Vec2 ConvertScaling(ModalObject::ModalScaleEnum step) const;

    // --- For ModalObject
    void OnShowModal(Modal dialog);
    void OnPushModal(Modal dialog);
    void Close(ModalObject& dialog, bool isSuccess);

    void OnCreate() override;

private:
    struct Waiting {
        Modal dialog;
        bool over = false;  // comes over the dialogs that are shown, once there is room
    };
    struct Shown {
        Modal dialog;
        engine::Ref<engine::Node> root;
        bool closesOnTap = false;
        bool closing = false;
        bool raised = false;  // its effects lie over the canvas
        int64_t frame = 0;    // when it came
        double time = 0;
    };

    engine::Routine ShowLater(Modal dialog, float seconds);
    engine::Routine PushLater(Modal dialog);
    engine::Routine CloseLater(Modal dialog);
    engine::Routine Disappear(Modal dialog, bool isSuccess);
    std::vector<Modal> TakeUnanswered();
    void Drop(const std::vector<Modal>& dialogs);
    void BeginPhase();
    void EndPhase();
    void GoOn();
    void Show(const Modal& dialog);
    void Wire(const Modal& dialog, int removedAnswers);
    void Finish(const Modal& dialog, bool isSuccess);
    void Arrange();
    void OnTapBeside();
    void OnBackKey();
    Shown* Find(const ModalObject& dialog);
    bool IsTopUrgent() const;

    engine::Ref<engine::Canvas> canvas;
    engine::Ref<engine::Node> shade;  // there is one as long as dialogs are shown or on their way
    std::vector<Shown> shown;         // the last one lies on the shade
    std::deque<Waiting> modalQueue, modalQueueTmp;
    bool coming = false;     // the next one is on its way
    bool finishing = false;  // a dialog is gone and tells so
    int drops = 0;           // a dialog that set out before the last one never arrives
    double lastTap = -1;
};
