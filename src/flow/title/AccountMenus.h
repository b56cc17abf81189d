#pragma once

#include "engine/draw/Text.h"
#include "flow/title/TitleMenus.h"

// What the title's two account menus do: taking an account over from another device, and linking one with the
// portal site.
class AccountMenus : public engine::Component {
public:
    engine::Ref<InheritedMenu> inheritedMenu;
    engine::Ref<CooperationMenu> cooperationMenu;
    engine::Ref<engine::Text> userIdArea;
    MEMBERS(AccountMenus, Component, required(inheritedMenu, cooperationMenu, userIdArea))

    void OnCreate() override;

private:
    engine::Routine InheritedCheck(std::string id, std::string pass);
    engine::Routine InheritedRequest(std::string id, std::string pass);
    engine::Routine OpenCooperationIssue();
    engine::Routine OpenCooperationConfirm();
    engine::Routine CooperationConfirm(std::string id, std::string pass);
    engine::Routine CooperationExecute(std::string id, std::string pass);
    void Become(const std::string& uuid, const std::string& userCode);
};
