/*
 * Shows whether a timed buff is running, and lists the buffs with their remaining time. The
 * controller compares the end times with the clock at every update, to switch its two nodes, and
 * again at a tap, to decide whether the list may open. The list works on a copy of the buffs, and
 * each row counts down by itself from its own end time.
 */
#include "features/home/BuffDialogController.h"

#include "app/text/Format.h"
#include "app/time/TimeUtil.h"
#include "assets/Conductor.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/GameConstants.h"
#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "ui/dialogs/Dialog.h"

namespace N7::Home {

COMPONENT(BuffItemView)
COMPONENT(BuffDialogController)

using Data::BuffKind;

namespace {

std::string TimeLeft(int64_t seconds) {
    constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    // Shows only the largest unit, rounded down: 90000 s give 1 day and 7199 s give 1 hour. Below
    // an hour it is minutes and seconds, 3599 s as 59:59.
    if (seconds >= day)
        return Format("{0}日", seconds / day);
    if (seconds >= hour)
        return Format("{0}時間", seconds / hour);
    return Format("{0:D2}:{1:D2}", seconds / minute, seconds % minute);
}

// Empty for one that our tables don't know.
Data::Row<Data::MasterBuffItemData> FindBuff(int64_t id) {
    // The exception becomes an empty row, so ShowPopup skips that one buff and still lists the
    // others.
    try {
        return Data::MasterDataStore::GetBuffItemData(id);
    } catch (const std::exception&) {
        return nullptr;
    }
}

}  // namespace

void BuffItemView::SetData(const std::string& name, int64_t endAt, BuffKind type) {
    title->text = name;
    icon->sprite = IconOf(type);
    // IconOf returns an empty sprite for a kind it has no picture for; the image is then hidden.
    icon->node->SetActive(static_cast<bool>(icon->sprite));
    this->endAt = endAt;
    // Fills in time and colour at once, without waiting for the next update.
    OnUpdate();
}

void BuffItemView::OnUpdate() {
    // Held at 0, so an ended buff stays at 00:00 under the gray instead of counting into negative
    // numbers.
    const int64_t left = std::max<int64_t>(endAt - engine::Time::WallSeconds(), 0);
    gray->SetActive(left == 0);
    time->text = TimeLeft(left);
    time->color = left > 0 ? Data::ColorPreset::Yellow : Data::ColorPreset::White;
}

engine::Sprite BuffItemView::IconOf(BuffKind type) const {
    switch (type) {
        case BuffKind::GameCoinPoint:
            return Utils::ResourceUtil::GetGameCoinPointIcon();
        case BuffKind::UserExp:
            return userExp;
        case BuffKind::CardExp:
            return exp;
        case BuffKind::ExchangePoint:
            return Utils::ResourceUtil::GetQuorinPointIcon();
        default:
            return {};
    }
}

void BuffDialogController::OnCreate() {
    // Begins with no buffs, which shows the off node until real data arrives.
    SetData({});
    buffBtn->Clicked().ThrottleFirst(0.1).Subscribe(this, [this] {
        if (HasRunning())
            ShowPopup();
    });
}

bool BuffDialogController::HasRunning() const {
    // A buff ends in the very second of end_at, just as its row turns gray when 0 seconds are
    // left.
    return std::ranges::any_of(data.buffs,
                               [](const auto& buff) { return buff.end_at > engine::Time::WallSeconds(); });
}

void BuffDialogController::OnUpdate() {
    on->SetActive(HasRunning());
    off->SetActive(!HasRunning());
}

void BuffDialogController::SetData(const Entities::BuffEntity& d) {
    data = d;
    OnUpdate();
}

void BuffDialogController::ShowPopup() {
    Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
    DialogInTurn<ModalComponent>(
        "Layouts/Prefabs/Modal/BuffDialog", [buffs = data.buffs](ModalComponent&, ModalComponents& parts) {
            // Ended buffs are listed too, in gray, as long as another one was running at the tap.
            for (const auto& buff : buffs)
                if (const auto master = FindBuff(buff.master_id))
                    engine::Instantiate(engine::LoadTemplate("Home/BuffItem"), parts["Content"]->node)
                        .Get<BuffItemView>()
                        ->SetData(master->name.value_or(""), buff.end_at, master->kind);
        });
}

}  // namespace N7::Home
