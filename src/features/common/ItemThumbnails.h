#pragma once

#include <string>

#include "data/master/ClubTables.h"
#include "data/master/ItemTables.h"
#include "ui/lists/ThumbnailListView.h"
#include "ui/widgets/BaseImageChanger.h"

namespace N7::Data {
struct EnhancementItemData;
}

// The small pictures of what is neither card nor charm. All are 168 units square; CreateThumbnail picks the
// one that fits a reward.

// Any row of the tables: its picture, and a count if one is set. The name shows after ShowTextItem.
class ItemThumbnail : public N7::View::Thumb::BaseThumb<N7::Data::Row<N7::Data::BaseMasterData>> {
public:
    engine::Ref<engine::Image> mainImage;
    engine::Ref<engine::Text> titleText, stackText;
    MEMBERS(ItemThumbnail, BaseThumb, required(mainImage, titleText, stackText))

    static ItemThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    // None: a question mark. A row that is nothing to own changes nothing.
    void SetData(const N7::Data::Row<N7::Data::BaseMasterData>& record) override;
    void SetStack(int count);
    void SetImage(const engine::Sprite& sprite);
    const std::string& GetName() const { return itemName; }
    const std::string& GetDesc() const { return itemDesc; }
    int GetStack() const { return itemStack; }
    void Reset() override {}
    void HideTextItem() override { stackText->node->SetActive(false); }

private:
    void SetItem(const N7::Data::MasterItemData& item);
    void SetWords(const std::string& name, const std::string& description = "");

    std::string itemName, itemDesc;
    int itemStack = 0;
};

// Food for cards, with the characters that it is for.
class EnhancementItemThumbnail
    : public N7::View::Thumb::BaseThumb<N7::Data::Row<N7::Data::MasterEnhancementItemData>> {
public:
    engine::Ref<N7::Utils::ImageSwapper> frame, bg;
    engine::Ref<engine::Image> activeSkillIcon, icon, leftCharaIcon, rightCharaIcon;
    MEMBERS(EnhancementItemThumbnail, BaseThumb,
            required(frame, bg, activeSkillIcon, icon, leftCharaIcon, rightCharaIcon))

    static EnhancementItemThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::Row<N7::Data::MasterEnhancementItemData>& data) override;
    void SetData(const N7::Data::EnhancementItemData& item);  // the characters in the item's own order
    void ChangeVisibleCharaIcon(bool visible);

private:
    void SetCharacters(int64_t left, int64_t right);
};

// An item that raises a gain for a while: it shows what it raises.
class BuffItemThumbnail : public N7::View::Thumb::BaseThumb<N7::Data::Row<N7::Data::MasterBuffItemData>> {
public:
    engine::Ref<engine::Image> icon;
    engine::Sprite exp, userExp;
    MEMBERS(BuffItemThumbnail, BaseThumb, required(icon), exp, userExp)

    static BuffItemThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::Row<N7::Data::MasterBuffItemData>& data) override { SetData(data->kind); }
    void SetData(N7::Data::BuffKind kind);

private:
    engine::Sprite IconOf(N7::Data::BuffKind kind) const;
};

// Stamina that is eaten the moment it is received.
class InstantStaminaItemThumbnail
    : public N7::View::Thumb::BaseThumb<N7::Data::Row<N7::Data::MasterInstantStaminaItemData>> {
public:
    engine::Ref<engine::Text> quantity;
    MEMBERS(InstantStaminaItemThumbnail, BaseThumb, required(quantity))

    static InstantStaminaItemThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::Row<N7::Data::MasterInstantStaminaItemData>& data) override;
};

// An order for the club, framed by its rarity.
class ClubWorkingOrderThumbnail
    : public N7::View::Thumb::BaseThumb<N7::Data::Row<N7::Data::MasterClubWorkingOrderData>> {
public:
    engine::Ref<N7::Utils::ImageSwapper> frame, bg;
    engine::Ref<engine::Image> icon;
    MEMBERS(ClubWorkingOrderThumbnail, BaseThumb, required(frame, bg, icon))

    static ClubWorkingOrderThumbnail& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const N7::Data::Row<N7::Data::MasterClubWorkingOrderData>& master) override;
};
