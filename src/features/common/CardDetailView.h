#pragma once

#include "engine/controls/Toggle.h"
#include "features/common/BaseDetailView.h"
#include "features/common/CardDetailParts.h"
#include "features/common/SkillInfoDisplay.h"
#include "features/common/SwipeController.h"
#include "ui/lists/PageScroll.h"
#include "ui/widgets/N7Toggle.h"

namespace N7::Card {

// One card large, with all there is to know about it: the body of the dialog that ModalUtil opens. Filled
// once; the next card gets a dialog of its own.
class CardDetailView : public BaseDetailView, public ModalBase {
public:
    engine::Ref<CardDetailImage> cardDetailImage;
    engine::Ref<engine::Image> cardBoardImage, cardEffect;
    engine::Ref<ChangeEvolutionButton> changeEvolutionButton;
    engine::Ref<engine::Node> iconBg, rays;
    engine::Ref<CardNameDisplay> cardNameDisplay;
    engine::Ref<engine::Node> evolutionIconDisplay, limitBreakIconDisplay;
    engine::Ref<engine::Toggle> playVoiceButton;
    std::vector<engine::Ref<N7Toggle>> toggles;
    engine::Ref<engine::Button> leftButton, rightButton;
    engine::Ref<engine::Button> famiButton;
    // The three tabs
    engine::Ref<engine::Node> abilityContainer, evolutionContainer, limitBreakContainer;
    engine::Ref<StatusInfoDisplay> statusInfo;
    engine::Ref<engine::Node> skillContainer;
    engine::Ref<SupportSlotDisplay> supportSlotDisplay;
    engine::Ref<SkillInfoDisplay> assistCardAbility;
    engine::Ref<engine::Node> getAccessoryContainer;
    engine::Ref<RewardPotentialDisplay> rewardPotentialDisplay;
    engine::Ref<GetAccessoryDisplay> limitBreakAccessory;
    engine::Ref<engine::Text> limitBreakText;
    engine::Ref<engine::Button> infoButton;
    // The picture in full size lies over the rest.
    engine::Ref<engine::Node> detailView;
    engine::Ref<engine::Image> FullsizeImage;
    engine::Ref<Home::SwipeController> swipeController;
    MEMBERS(CardDetailView, BaseDetailView, cardDetailImage, cardBoardImage, cardEffect, rays,
            changeEvolutionButton, iconBg, infoButton, cardNameDisplay, evolutionIconDisplay,
            limitBreakIconDisplay, playVoiceButton, toggles, leftButton, rightButton, famiButton,
            abilityContainer, evolutionContainer, limitBreakContainer, statusInfo, skillContainer,
            supportSlotDisplay, assistCardAbility, getAccessoryContainer, rewardPotentialDisplay,
            limitBreakAccessory, limitBreakText, detailView, FullsizeImage, swipeController)
    ACTIONS(EvolutionButtonOn)

    void SetData(const Data::CardData& card);
    // A figure as wide as the card's picture.
    engine::Node& SetupCard(int64_t imageId, engine::Node* parent);
    // Shows the picture that `changeEvolutionButton` has come to.
    void EvolutionButtonOn();

private:
    void SetCommonParts(const Data::CardData& card);
    void SetPictures();
    void SetViewer(const Data::CardData& card);
    void SetEvolutionIcons(const Data::CardData& card);
    void SetFamiliarity();
    void SetTabs(bool hasLimitBreak);
    void SetVoice(const Data::CardData& card);
    void SetAbilityParts(const Data::CardData& card);
    void SetEvolutionParts(const Data::CardData& card);
    void SetLimitBreakParts(const Data::CardData& card);
    void SetAssistCardParts(const Data::CardData& card);
    void SetupSkillDisplay(Data::SkillCategory category, const std::string& name, const std::string& detail,
                           int level);
    void SetSwipeController(const Data::CardData* card);  // none: back to the rest
    void PlayButtonSE();

    Data::Row<Data::MasterCardData> m;
    engine::Ref<engine::Node> image_obj, image_obj_before;  // her figure now, and before any evolution
    bool isEvolutionBefore = false, isFullScaling = false;
    int voice = -1;
    bool isFirstSE = true;  // the tab that is on at first makes no sound
};

}  // namespace N7::Card
