#pragma once

#include "data/api/Home.h"
#include "data/master/ItemTables.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"

namespace N7::Home {

// One buff, and the time that it has left.
class BuffItemView : public engine::Component {
public:
    engine::Ref<engine::Text> title, time;
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Node> gray;  // over one that has ended
    engine::Sprite exp, userExp;
    MEMBERS(BuffItemView, Component, required(title, time, icon, gray), exp, userExp)

    void SetData(const std::string& name, int64_t endAt, Data::BuffKind type);

    void OnUpdate() override;

private:
    engine::Sprite IconOf(Data::BuffKind type) const;

    int64_t endAt = 0;
};

// A button that is lit while there are buffs, and then opens their list.
class BuffDialogController : public engine::Component {
public:
    engine::Ref<engine::Button> buffBtn;
    engine::Ref<engine::Node> on, off;
    MEMBERS(BuffDialogController, Component, required(buffBtn, on, off))

    void SetData(const Entities::BuffEntity& d);
    void ShowPopup();

    void OnCreate() override;
    void OnUpdate() override;

private:
    bool HasRunning() const;

    Entities::BuffEntity data;
};

}  // namespace N7::Home
