#pragma once

#include "data/player/LoginBonusData.h"
#include "engine/draw/Canvas.h"
#include "features/daily/LoginBonusView.h"
#include "screens/SceneRootController.h"

namespace N7::Constants {

struct LoginBonusConstant {
    static constexpr const char* SlotResourcePath = "Layouts/Prefabs/LoginBonus/LoginBonusSlot";
    static constexpr const char* ParticleFlower = "Layouts/Prefabs/LoginBonus/ParticleFlower";
};

}  // namespace N7::Constants

// Shows the bonuses of a check-in one after another, and leads on to the fortune paper or home. It is loaded
// with the check-in's LoginBonusEntity, and asks the server for nothing.
class LoginBonusRootController : public N7::Scene::SceneRootController {
public:
    using Category = N7::Data::BonusCategory;

    engine::Ref<engine::Node> templateArea;
    std::map<Category, std::string> TemplateDictionary{
        {Category::Daily, "Layouts/Prefabs/LoginBonus/daily"},
        {Category::StartDash, "Layouts/Prefabs/LoginBonus/startdash"},
        {Category::LongDaily, "Layouts/Prefabs/LoginBonus/longdaily"},
        {Category::Custom, "Layouts/Prefabs/LoginBonus/custom"}};
    MEMBERS(LoginBonusRootController, SceneRootController, required(templateArea), TemplateDictionary)
    ACTIONS(OnNext)

    N7::Data::LoginBonusData CurrentData;

    // Each time the scene goes on to a bonus or past the last one, before anything else happens.
    engine::Stream<> AsNextItemObservable() const { return nextItem; }
    // Opens the present bonus's dialog, once however often it is called.
    void OnNext();
    void GotoHome();

    void OnLoaded(const std::any& data) override;
    void OnStart() override;
    void OnUnload(TRANSITION_TYPE kind) override;

private:
    void OnNextItem();
    void Setup(Category category);
    void Clean();

    std::vector<N7::Data::LoginBonusData> bonuses;
    size_t shown = 0;  // how many of them
    engine::Ref<LoginBonusView> view;
    engine::Ref<engine::Node> flowers;
    engine::Subject<> nextItem;
    bool called = false;
};
