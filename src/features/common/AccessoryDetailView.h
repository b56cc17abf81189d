#pragma once

#include "engine/motion/Tween.h"
#include "features/common/AccessoryThumbnail.h"
#include "features/common/BaseDetailView.h"
#include "features/common/PaymentInfoView.h"
#include "ui/widgets/BaseImageChanger.h"

// One charm large: the body of the dialog that ModalUtil opens. It only draws; what the button for the next
// level does is for the screen to say.
class AccessoryDetailView : public BaseDetailView, public ModalBase {
public:
    using AccessoryData = N7::Data::AccessoryData;
    using MasterAccessoryData = N7::Data::MasterAccessoryData;

    engine::Ref<engine::Image> rarityImage, elementImage;
    engine::Ref<engine::Text> nameTxt;
    engine::Ref<N7::Utils::ImageSwapper> detailBoard;  // by rarity
    engine::Ref<engine::Node> lvBase;
    engine::Ref<engine::Text> lvTxt, lvMaxTxt, potentialTxt;
    engine::Ref<engine::Image> lvFill;  // full when it is as wide as its parent
    engine::Ref<N7::Card::Enhancement::PaymentInfoView> coinInfo;
    engine::Ref<engine::Text> skillNameTxt, skillInfoTxt;
    engine::Ref<N7::Utils::ImageSwapper> skillInfoBoard;  // by element
    engine::Ref<engine::Button> skillDetailHitArea;
    engine::Ref<engine::Node> statusBase;
    engine::Ref<engine::Text> statusTitle, statusNum, statusIncrease, supportCostNum, supportCostReducedNum;
    engine::Ref<engine::Node> particleItem;  // sparkles while the next level can be reached
    engine::Ref<engine::Node> braveCoinBase;
    engine::Ref<engine::Image> braveCoinImage;
    engine::Ref<engine::Text> braveCoinLabel;
    engine::Ref<engine::Button> leftButton, rightButton, submitButton;
    std::vector<engine::Ref<engine::Node>> accessoryGraphics;  // hidden while the skill's own dialog is up
    MEMBERS(AccessoryDetailView, BaseDetailView,
            required(rarityImage, elementImage, nameTxt, detailBoard, lvBase, lvTxt, lvMaxTxt, potentialTxt,
                     lvFill, coinInfo, skillNameTxt, skillInfoTxt, skillInfoBoard, skillDetailHitArea,
                     statusBase, statusTitle, statusNum, statusIncrease, supportCostNum,
                     supportCostReducedNum, particleItem, braveCoinBase, braveCoinImage, braveCoinLabel,
                     leftButton, rightButton, submitButton),
            accessoryGraphics)

    // As a result it keeps its picture, and points out what has changed since `oldData`, which may be
    // missing.
    void SetData(const AccessoryData& data, bool isEnhanceResult, const AccessoryData* oldData);
    // A reward, without level and values; grey and still unless the player has got it.
    void SetData(const MasterAccessoryData& m, bool isActive);
    // Gacha takes the offer of the next level away.
    void SetDisplayMode(AccessoryThumbnail::DisplayMode mode);
    void ShowEnhanceDetail() { Offer(true); }
    void ShowEffect();  // clears the way for the effect of a new level
    void Reset();

    void OnUpdate() override;

private:
    void CommonProcess(const MasterAccessoryData& m);
    void SetImage(const MasterAccessoryData& m, bool playMotion);
    void DropIn();
    void SetLevel(const AccessoryData& data, bool isEnhanceResult);
    void SetSkillData(const MasterAccessoryData& m, int level, bool isEnhanceResult);
    void SetSKillText(const std::string& description);
    void OpenSkill(const std::string& name, const std::string& description, int level);
    void SetSupportCost(const AccessoryData& data, const AccessoryData& old);
    void SetStatus(const AccessoryData& data, const AccessoryData& old);
    void SetEnhanceInfo(const AccessoryData& data);
    void SetBraveCoin(const AccessoryData& old);
    void Offer(bool offered);

    engine::Vec2 imageAlign, phase;  // where the picture rests, and where it is on its way around there
    float phaseVerocity = 0;
    engine::Tween skillMotion;
    engine::Subscription skillDetailTap;
};
