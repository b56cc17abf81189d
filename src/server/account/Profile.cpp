/*
 * Four routes work straight on the calling player's record. Saving a profile checks the whole
 * request before it changes a field, so a refused name or comment leaves the player as he was. The
 * header is worked out anew at each request from the player and the time of the call, and changes
 * nothing. The push token is checked for its length alone, then kept until it is replaced or
 * removed.
 */
#include "data/api/Account.h"
#include "engine/base/Utf8.h"
#include "engine/draw/TextBlock.h"
#include "server/Calls.h"
#include "server/Hooks.h"

// The player: name, level, purse, push messages.

using engine::Json;
using namespace N7::Entities;

namespace server {
namespace {

constexpr size_t LongestName = 10, LongestComment = 40, LongestPushToken = 4096;

// Only builds the refusal; the caller throws it. Its users share one status and code, so the
// message alone tells what was wrong.
Refusal BadInput(const std::string& message) {
    return {400, "A0120", message};
}

// Spaces, joiners and fillers: a name of nothing else could not be seen.
bool IsInvisible(char32_t letter) {
    // Both ends of a range belong to it, so a single letter is a pair of equal numbers.
    constexpr std::pair<char32_t, char32_t> ranges[] = {
        {0x20, 0x20},     {0xA0, 0xA0},     {0xAD, 0xAD},     {0x115F, 0x1160}, {0x2000, 0x200F},
        {0x2028, 0x202F}, {0x205F, 0x206F}, {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
        {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}};
    return std::ranges::any_of(
        ranges, [&](const auto& range) { return range.first <= letter && letter <= range.second; });
}

// Empty text is blank too, as the loop never runs. Each pass must take a character off the front
// of the view, for nothing else ends the loop.
bool IsBlank(std::string_view text) {
    while (!text.empty())
        if (!IsInvisible(engine::TakeCharacter(text)))
            return false;
    return true;
}

// One line, which looks the same wherever it is shown.
bool IsPlain(std::string_view text) {
    // The bytes of a Japanese letter in UTF-8 are 0x80 or above and pass here. Read as signed char
    // they would be negative and be taken for control characters.
    return std::ranges::none_of(text, [](unsigned char c) { return c < 0x20 || c == 0x7F; }) &&
           engine::TextBlock::WithoutMarks(text) == text;
}

Reply PutProfile(Call& call) {
    const auto profile = call.Read<ProfileEntity::Request>().profile;
    if (IsBlank(profile.nickname))
        throw BadInput("名前を入力してください。");
    // Characters count, not bytes: ten kana take 30 bytes in UTF-8 and are still allowed.
    if (engine::CountCharacters(profile.nickname) > LongestName)
        throw BadInput("名前は10文字以内で入力してください。");
    if (engine::CountCharacters(profile.comment) > LongestComment)
        throw BadInput("コメントは40文字以内で入力してください。");
    if (!IsPlain(profile.nickname) || !IsPlain(profile.comment))
        throw BadInput("使用できない文字が含まれています。");
    Player& player = *call.player;
    const bool hadName = !player.nickname.empty();
    // The first naming is no edit, nor is sending the same texts again. The comparison needs the
    // old values, so it stands before they are overwritten.
    if (hadName && (profile.nickname != player.nickname || profile.comment != player.comment))
        Did(call, Deed::EditProfile);
    player.nickname = profile.nickname;
    player.comment = profile.comment;
    return ProfileEntity{.profile = profile};
}

Reply GetHeader(Call& call) {
    const Player& player = *call.player;
    const auto level = player.Level();
    // Stamina may lie above its maximum. With 130 of 100 the header tells 30 as exceeded, with 80
    // of 100 it tells 0.
    const int32_t stamina = player.StaminaAt(call.now), maxStamina = player.MaxStamina();
    const int32_t weekday =
        player.weekdayStamina.Points(Player::weekdayStaminaLimit, Player::secondsPerWeekdayStamina, call.now);
    const auto header = Json::Object(
        {{"nickname", player.nickname},
         {"level", level.level},
         {"exp", player.exp},
         {"next_level_exp", level.max_exp},
         {"money", player.money},
         {"billing_point", player.billingPoint},
         {"friend_point", player.friendPoint},
         {"brave_coin", player.braveCoin},
         {"exchange_point", player.exchangePoint},
         {"stamina", stamina},
         {"max_stamina", maxStamina},
         {"exceeded_stamina", std::max(stamina - maxStamina, 0)},
         {"stamina_recovery_second", Player::secondsPerStamina},
         {"stamina_full_recover_at", player.StaminaFullAt()},
         {"weekday_stamina", weekday},
         {"max_weekday_stamina", Player::weekdayStaminaLimit},
         {"exceeded_weekday_stamina", std::max(weekday - Player::weekdayStaminaLimit, 0)},
         {"weekday_stamina_recovery_second", Player::secondsPerWeekdayStamina},
         {"weekday_stamina_full_recover_at",
          player.weekdayStamina.FullAt(Player::weekdayStaminaLimit, Player::secondsPerWeekdayStamina)},
         {"enhancement_item_capacity", player.Capacity()},
         {"title_item_id", player.titleItem},
         {"is_level_effect", 0}});
    // True on the 3rd, 13th and 23rd of the month in local time.
    return Json::Object({{"header", header}, {"is_tobble", LocalTime(call.now).tm_mday % 10 == 3}});
}

Reply PutPushToken(Call& call) {
    const std::string token = call.Read<Json>()["token"].Text();
    // Measured in bytes, and exactly 4096 still pass. An empty token is accepted and leaves the
    // same state as a removal.
    if (token.size() > LongestPushToken)
        throw engine::DataError("no push token");
    call.player->pushToken = token;
    return Json::Object({});
}

Reply RemovePushToken(Call& call) {
    call.player->pushToken.clear();
    return Json::Object({});
}

const Calls profile{{"PUT /my/profile", PutProfile},
                    {"GET /my/header", GetHeader},
                    {"POST /my/push_token", PutPushToken},
                    {"POST /my/push_token/removal", RemovePushToken}};

}  // namespace
}  // namespace server
