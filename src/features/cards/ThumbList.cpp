/*
 * Fills a grid with buttons cloned from one template, for cards, accessories, enhancement items or
 * plain numbers. Each creator goes through Add, which clones and wires a button, and then writes
 * an id and the words into it. That id ties a button back to its record when the item buttons are
 * refreshed. Creators append to what the grid already holds; buttons go only through Clear or the
 * item update.
 */
#include "features/cards/ThumbList.h"

#include "app/text/Format.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/player/DataStore.h"
#include "engine/draw/Image.h"
#include "engine/scene/World.h"

namespace N7::Card {

using namespace Data;

COMPONENT(Thumb)
COMPONENT(ThumbList)

void Thumb::SetSelected(bool chosen) {
    selected = chosen;
    // Deselecting sets a default-built Color, whatever tint the layout gave the image.
    button->node->Get<engine::Image>()->color = chosen ? engine::Color(1, 0, 0, 1) : engine::Color();
}

void Thumb::SetData(const CardData& card) {
    const auto master = card.MasterData();
    Write(card.id, OrEmpty(master->name),
          ::Format("Lv:{0},Exp:{1},HP:{2}\n{3}", card.level, card.exp, card.hit_point,
                   OrEmpty(master->description)));
}

void Thumb::SetData(const AccessoryData& accessory) {
    Write(accessory.id, OrEmpty(accessory.MasterData()->name),
          ::Format("Lv:{0},Cost{1}\n", accessory.level, accessory.cost));
}

void Thumb::SetData(const BaseItemData& item) {
    // Without a master row the id takes the place of the name: id 7 with quantity 3 reads "7 x 3".
    Write(item.id, ::Format("{0} x {1}", item.id, item.quantity), "");
}

void Thumb::SetData(const BaseItemData& item, const MasterItemData& master) {
    Write(item.id, ::Format("{0} x {1}", OrEmpty(master.name), item.quantity), "");
}

void Thumb::Write(int64_t ownId, const std::string& name, const std::string& description) {
    id = ownId;
    text->text = name;
    desc->text = description;
}

Thumb& ThumbList::Add(const Callback& callback) {
    Thumb& made = *engine::Instantiate(thumb, grid.get());
    made.node->SetActive(true);
    // The callback is captured by value, because taps come long after the caller's reference has
    // ended.
    made.button->Clicked().Subscribe(&made, [&made, callback] { callback(made); });
    return made;
}

void ThumbList::CreateThumb(const Callback& callback, int count) {
    for (int number = 0; number < count; ++number) {
        Thumb& made = Add(callback);
        // Ids run from 0 to count - 1, and a count of 0 or less adds nothing. The description
        // stays as the template has it.
        made.id = number;
        made.text->text = ToText(number);
    }
}

void ThumbList::CreateCardThumb(const Callback& callback) {
    for (const auto& [id, card] : *DataStore::CardData())
        Add(callback).SetData(*card);
}

void ThumbList::CreateAccessoryThumb(const Callback& callback) {
    for (const auto& [id, accessory] : *DataStore::AccessoryData())
        Add(callback).SetData(*accessory);
}

void ThumbList::CreateEnhancementItemThumb(const Callback& callback) {
    for (const auto& [id, item] : *DataStore::EnhancementItemData())
        Add(callback).SetData(*item, *item->MasterData());
}

void ThumbList::UpdateEnhancementItemThumb() {
    const auto items = DataStore::EnhancementItemData();
    for (Thumb* shown : grid->GetAllInChildren<Thumb>()) {
        // Expects a grid filled by CreateEnhancementItemThumb, as ids are looked up among the
        // items. An id missing from the table gives null and is treated like quantity 0. Items new
        // to the table get no button, since only existing buttons are walked.
        const auto item = items->contains(shown->id) ? items->at(shown->id) : nullptr;
        if (item && item->quantity >= 1)
            shown->SetData(*item, *item->MasterData());
        else
            engine::Destroy(shown->node);
    }
}

void ThumbList::Clear() {
    for (Thumb* shown : grid->GetAllInChildren<Thumb>())
        engine::Destroy(shown->node);
}

}  // namespace N7::Card
