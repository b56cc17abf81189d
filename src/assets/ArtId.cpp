/*
 * Turns a kind of art and a number into two strings: the bundle it lies in and the name it has
 * there. PlaceOf picks the kind's row from one table, and Bundle and Name each fill the number
 * into their own pattern of that row.
 */
#include "assets/ArtId.h"

#include <algorithm>

#include "app/text/Format.h"

namespace N7 {
namespace {

struct Place {
    Art kind;
    std::string_view bundle, name;
};
// Zeros in a pattern give the least width, so card 12 lies in "card/icon_000012" as
// "card_icon_0012". Kinds may share a bundle, as the card/image rows do, and differ in the name
// alone.
constexpr Place places[] = {
    {Art::CardIcon, "card/icon_{0:000000}", "card_icon_{0:0000}"},
    {Art::CardCharacter, "card/image_{0:000000}", "card_character_{0:0000}"},
    {Art::CardFullSize, "card/image_{0:000000}", "card_image_{0:0000}"},
    {Art::CardZoom, "card/image_{0:000000}", "card_image_zoom_{0:0000}"},
    {Art::CardBustup, "card/image_{0:000000}", "card_bustup_{0:0000}"},
    {Art::AccessoryCrop, "accessory/{0:0000}", "accessory_crop_{0:0000}"},
    {Art::Item, "item/item_{0:00000}", "item_{0:00000}"},
    {Art::GachaBanner, "banner/gacha_{0:00000000}", "gacha_{0:00000000}"},
    {Art::EventBanner, "banner/event_{0:00000000}", "event_{0:00000000}"},
    {Art::StoryBanner, "banner/story_{0:00000000}", "story_{0:00000000}"},
    {Art::StoryBackground, "ui/story_bg_{0:0000}", "story_bg_{0:0000}"},
    {Art::CartoonChapter, "cartoon/chapter_{0:0000}", "chapter_info_{0:0000}"},
    {Art::LoginPopup, "loginbonus/login_{0:00000000}", "login_{0:00000000}"},
    {Art::Tutorial, "tutorial/{0:0000}", "tutorial_{0:0000}"},
    {Art::TitleBoard, "recordtitle/titleboard_{0:00000}", "titleboard_{0:00000}"},
    {Art::TitleText, "recordtitle/titletext_{0:00000000000}", "titletext_{0:00000000000}"},
    {Art::Navigator, "ui/navi_{0:000}", "navi_{0:000}"},
    {Art::CharacterModel, "battle/model_{0:00}", "CharacterModel"},
};

const Place& PlaceOf(Art kind) {
    // The result is used without a check for the end, so each value of Art needs a row in the
    // table.
    return *std::ranges::find(places, kind, &Place::kind);
}

}  // namespace

std::string ArtId::Bundle() const {
    return Format(PlaceOf(kind).bundle, id);
}

std::string ArtId::Name() const {
    return Format(PlaceOf(kind).name, id);
}

}  // namespace N7
