/*
 * Maps short names to template paths, so that callers need not repeat a path.
 * ModalObject::CreateModal takes such a path, loads the template and keeps the path as the
 * dialog's templateName. The compiler checks the constant but not the path: one that leads nowhere
 * shows up only when the dialog is made, as a warning in the log and a dialog that is never shown.
 * Paths have no leading slash and no file extension, and a constant's name need not match the last
 * part of its path.
 */
#pragma once

// Where the templates of the game's dialogs lie, below content/templates/.
struct ModalCreatorTemplatesName {
    // This and the next three are parts to put into a dialog. Their paths double as names of
    // kinds: ToString returns them and ToTemplateType compares with them, so moving a template
    // renames its kind, and text that still holds the old path makes ToTemplateType throw.
    static constexpr const char* CreatorButton = "Layouts/Prefabs/Modal/CreatorPrefab/CreatorButton";
    static constexpr const char* CreatorButtonGreen =
        "Layouts/Prefabs/Modal/CreatorPrefab/CreatorButtonGreen";
    static constexpr const char* CreatorText = "Layouts/Prefabs/Modal/CreatorPrefab/CreatorText";
    static constexpr const char* CreatorInputField = "Layouts/Prefabs/Modal/CreatorPrefab/CreatorInputField";
    // ModalFactory starts from this one; what the dialog gets beyond it comes from the list of
    // items.
    static constexpr const char* ModalFlexibleCreator = "Layouts/Prefabs/Modal/FlexibleCreatorModal";
    // The template decides whether there is an ok or a cancel part, not the texts given to Popup:
    // a text for a part that the dialog lacks is dropped without notice.
    static constexpr const char* GenericMsgBoxOk = "Layouts/Prefabs/Modal/GenericMsgBoxOk";
    static constexpr const char* GenericMsgBoxCancel = "Layouts/Prefabs/Modal/GenericMsgBoxCancel";
    static constexpr const char* GenericMsgBoxOkCancel = "Layouts/Prefabs/Modal/GenericMsgBoxOkCancel";
    static constexpr const char* ScrollMsgBoxOk = "Layouts/Prefabs/Modal/ScrollMsgBoxOk";
    static constexpr const char* ScrollMsgBoxCancel = "Layouts/Prefabs/Modal/ScrollMsgBoxCancel";
    static constexpr const char* ScrollMsgBoxOkCancel = "Layouts/Prefabs/Modal/ScrollMsgBoxOkCancel";
    static constexpr const char* ReceiveItemDialog = "Layouts/Prefabs/Modal/ReceiveItemDialog";
    // The constant and the path share no word but Modal here, so search the content for
    // AutoTextModal, not for ModalAlert.
    static constexpr const char* ModalAlert = "Layouts/Prefabs/Modal/AutoTextModal";
    static constexpr const char* DoubleTabDialog = "Layouts/Prefabs/Modal/DoubleTabDialog";
    static constexpr const char* CardDetailDialog = "Layouts/Prefabs/Modal/Card/CardDetailView";
    // Lies in a folder beside Modal/, as several below do, so a dialog cannot be told from its
    // path by a Modal/ prefix.
    static constexpr const char* AccessoryDetailDialog = "Layouts/Prefabs/Accessory/AccessoryDetailView";
    static constexpr const char* SkillDetailsDialog = "Layouts/Prefabs/Modal/Skill/SkillDetail";
    static constexpr const char* ItemSaleDialog = "Layouts/Prefabs/Modal/ItemSaleDialog";
    static constexpr const char* ConfirmEnchantItem = "Layouts/Prefabs/Modal/Card/ConfirmEnchantItem";
    static constexpr const char* ConfirmAutoFormation = "Layouts/Prefabs/Modal/Card/ConfirmAutoFormation";
    static constexpr const char* ConfirmEvolutionStatus = "Layouts/Prefabs/Modal/Card/ConfirmEvolutionStatus";
    static constexpr const char* ConfirmEvolutionItem = "Layouts/Prefabs/Modal/Card/ConfirmEvolutionItem";
    static constexpr const char* ConfirmEvolutionResult = "Layouts/Prefabs/Modal/Card/ConfirmEvolutionResult";
    static constexpr const char* EventDetailsDialog = "Layouts/Prefabs/Modal/Story/EventDetails";
    static constexpr const char* MaintenanceDialog = "Layouts/Prefabs/Modal/MaintenanceDialog";
    static constexpr const char* AppVersionUpDialog = "Layouts/Prefabs/Modal/AppVersionUpDialog";
    static constexpr const char* GenericlBlackAutoText = "Layouts/Prefabs/Modal/BlackAutoTextBox";
    static constexpr const char* ModalConfirmContent = "Layouts/Prefabs/Modal/ConfirmContents";
    static constexpr const char* EmptyRewardDialog = "Layouts/Prefabs/Modal/EmptyRewardDialog";
    static constexpr const char* ScrollViewDialog = "Layouts/Prefabs/Modal/ScrollViewDialog";
    static constexpr const char* ConfirmRecoverStamina = "Layouts/Prefabs/Modal/Story/ConfirmRecoverStamina";
    static constexpr const char* SupportWebViewDialog = "Layouts/Prefabs/Modal/SupportWebViewDialog";
    static constexpr const char* CooperationDialog = "Layouts/Prefabs/Modal/CooperationModal";
    static constexpr const char* CooperationIssueDialog = "Layouts/Prefabs/Modal/CooperationIssueModal";
    static constexpr const char* MenuMessageDialog = "Layouts/Prefabs/Modal/Menu/EditMessageBox";
    // The capital N in ReNameBox belongs to the path and must stay wherever file names are
    // case-sensitive.
    static constexpr const char* MenuRenameDialog = "Layouts/Prefabs/Modal/Menu/ReNameBox";
    static constexpr const char* FreeGachaDialog = "Layouts/Prefabs/Modal/Story/FreeGachaPopup";
    // Lies in LoginBonus/, while EmptyRewardDialog and PotentialRewardDialog lie directly in
    // Modal/.
    static constexpr const char* RewardDialog = "Layouts/Prefabs/Modal/LoginBonus/RewardDialog";
    static constexpr const char* PotentialRewardDialog = "Layouts/Prefabs/Modal/PotentialRewardDialog";
    static constexpr const char* StageDetailDialog = "Layouts/Prefabs/Modal/StageDetailBoard";
    static constexpr const char* RestrictionDetailDialog = "Layouts/Prefabs/Modal/RestrictionDetailBoard";
    static constexpr const char* QuestStaminaRecoveryPopup =
        "Layouts/Prefabs/Modal/Story/QuestStaminaRecoveryPopup";
    static constexpr const char* ConfirmExchangeItemDialog =
        "Layouts/Prefabs/ExchangeBooth/ConfirmExchangeItemDialog";
    static constexpr const char* ExchangePointDetailDialog =
        "Layouts/Prefabs/ExchangeBooth/ExchangePointDetailDialog";
    static constexpr const char* EventBonusCardsDetailDialog =
        "Layouts/Prefabs/ExchangeBooth/EventBonusCardsDetailDialog";
    static constexpr const char* PairEnhancementItemDialog = "Layouts/Prefabs/Item/PairEnhancementItemDialog";
    static constexpr const char* ClubWorkingHelpDialog = "Layouts/Prefabs/ClubWorking/ClubWorkingHelpDialog";
    static constexpr const char* LimitBreakHelpDialog = "Layouts/Prefabs/Modal/Card/LimitBreakHelpDialog";
    static constexpr const char* FamiliarityHelpDialog = "Layouts/Prefabs/Familiarity/FamiliarityHelpDialog";
    static constexpr const char* BuffDialog = "Layouts/Prefabs/Modal/BuffDialog";
    // This path does without the ending Dialog, the next one has it: a path cannot be derived from
    // its constant.
    static constexpr const char* AutoPlayResultDialog = "Layouts/Prefabs/Modal/AutoPlayResult";
    static constexpr const char* AutoPlayTicketDialog = "Layouts/Prefabs/Modal/AutoPlayTicketDialog";
    static constexpr const char* GenericWebViewDialog = "Layouts/Prefabs/Modal/GenericWebViewDialog";
    static constexpr const char* ExchangeHelpDialog = "Layouts/Prefabs/Shop/Modal/ExchangeHelpDialog";
    static constexpr const char* CartoonDialog = "Layouts/Prefabs/Cartoon/Modal/CartoonModal";
    static constexpr const char* BingoHelpDialog = "Layouts/Prefabs/Cartoon/Modal/BingoHelpDialog";
    static constexpr const char* FortunePaperRewardDialog =
        "Layouts/Prefabs/Modal/LoginBonus/FortunePaperRewardDialog";
    // Lies in Modal/, like ExchangeItemDetailDialog below, while ConfirmExchangeItemDialog and
    // ExchangePointDetailDialog lie in ExchangeBooth/.
    static constexpr const char* ExchangeBoothDialog = "Layouts/Prefabs/Modal/ExchangeBoothDialog";
    static constexpr const char* ExchangeItemDetailDialog = "Layouts/Prefabs/Modal/ExchangeItemDetailDialog";
    static constexpr const char* GetEventBonusEffectsDialog =
        "Layouts/Prefabs/Deck/GetEventBonusEffectsDialog";
    static constexpr const char* SelectGachaDialog = "Layouts/Prefabs/Modal/SelectGachaDialog";
    static constexpr const char* ChangeRecordTitleDialog =
        "Layouts/Prefabs/Modal/RecordTitle/ChangeRecordTitleDialog";
    // Like the others, a bare pointer to a literal. It lives as long as the program, so string
    // views of it stay valid, but == between two such pointers compares addresses; compare through
    // std::string_view, as ToTemplateType does.
    static constexpr const char* HomeInformationPopup = "Layouts/Prefabs/Modal/HomeInformationPopup";
};
