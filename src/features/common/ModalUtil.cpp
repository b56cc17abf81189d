#include "features/common/ModalUtil.h"

#include "app/touch/FlickTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "features/common/CardDetailView.h"
#include "ui/dialogs/ModalController.h"

namespace N7::Utils {

using Card::CardDetailView;

namespace {

constexpr const char* cardDetail = "Layouts/Prefabs/Modal/Card/CardDetailView";
constexpr float slideSeconds = 0.3f;

float OutOfSight() {
    return ModalController::Instance()->CanvasSize().x * 2;
}

// The list of a dialog, and where it stands in it.
struct Paging {
    engine::Shared<ModalUtil::Cards> list;
    ModalUtil::Card card;
    bool familiarity;
    ModalObject::Action close;
    bool leaving = false;  // one step for each dialog

    std::ptrdiff_t Index() const { return std::ranges::find(*list, card) - list->begin(); }
    bool CanStep(int step) const {
        const auto next = Index() + step;
        return Index() < std::ssize(*list) && next >= 0 && next < std::ssize(*list);
    }
};

void Step(CardDetailView& view, const std::shared_ptr<Paging>& paging, int step) {
    if (paging->leaving || !paging->CanStep(step))
        return;
    paging->leaving = true;
    engine::SlideXTo(view.node, -step * OutOfSight(), slideSeconds).InRealTime().OnComplete([paging, step] {
        const ModalUtil::Card next = (*paging->list)[paging->Index() + step];
        Sound::Conductor::PlaySE(Sound::SEList::system_se_common_swipe);
        paging->close();
        ModalUtil::CardOpne(next, paging->list, step, paging->familiarity);
    });
}

void LetPage(CardDetailView& view, const std::shared_ptr<Paging>& paging) {
    for (const auto& [arrow, step] : {std::pair(view.leftButton, -1), {view.rightButton, 1}}) {
        arrow->SetInteractable(true);
        arrow->node->SetActive(paging->CanStep(step));
        arrow->Own().Clicked().Subscribe(&view, [&view, paging, step = step] { Step(view, paging, step); });
    }
    OnFlickAsObservable(view.node).Subscribe(&view, [&view, paging](FlickType way) {
        if (ObservableFlickTrigger::ContainsFlick(way, FlickType::LEFT))
            Step(view, paging, 1);
        else if (ObservableFlickTrigger::ContainsFlick(way, FlickType::RIGHT))
            Step(view, paging, -1);
    });
}

}  // namespace

Modal ModalUtil::CardOpne(int64_t masterId) {
    return CardOpne(engine::MakeShared<Data::CardData>(masterId), nullptr, 0, true);
}

Modal ModalUtil::CardOpne(const Card& card, const Cards& list) {
    return CardOpne(card, engine::MakeShared<Cards>(list), 0, true);
}

Modal ModalUtil::CardOpne(const Card& card, const engine::Shared<Cards>& list, int flickType,
                          bool familiarity) {
    if (ModalController::Instance()->Contains(cardDetail)) {
        engine::LogInfo("CardOpne多重起動防止処理");
        return {};
    }
    const Modal dialog = ModalObject::CreateModal(cardDetail);
    dialog->playOpenSE = flickType == 0;
    dialog->playSuccessCloseSE = false;
    return dialog
        ->OnInit([=](ModalComponents& parts, const ModalObject::Action& close, const auto&) {
            auto& view = *parts["base"]->FetchComponent<CardDetailView>();
            parts["FamButton"]->node->SetActive(familiarity);
            view.SetData(*card);
            view.leftButton->node->SetActive(false);
            view.rightButton->node->SetActive(false);
            if (list) {
                std::erase(*list, nullptr);
                LetPage(view, std::make_shared<Paging>(Paging{list, card, familiarity, close}));
            }
            if (flickType != 0) {
                view.node->SetAt({(flickType > 0 ? 1 : -1) * OutOfSight(), view.node->At().y});
                engine::SlideXTo(view.node, 0, slideSeconds).InRealTime();
            }
        })
        ->OnClose([] { Sound::Conductor::StopAllVOICE(); })
        ->PushPopup();
}

Modal ModalUtil::ItemOpen(const std::string& title, const std::string& label) {
    return ModalObject::CreateModal("Layouts/Prefabs/Modal/GenericMsgBoxCancel")
        ->OnInit([=](ModalComponents& parts, const auto&, const auto&) {
            parts["title"]->SetText(title);
            parts["label"]->SetText(label);
        })
        ->PushPopup();
}

}  // namespace N7::Utils
