/*
 * Gives sound cues and voices names that the compiler can check, so that a mistyped one fails to
 * build instead of reaching the player of sounds as text. SEList first maps roles, such as a
 * button or a won battle, to cues, then holds beginnings of voice names, and then lists numbered
 * cues under their own names. VoiceList holds a few more voices. There is no state and no code to
 * run; all of it is constant text.
 */
#pragma once

namespace N7::Sound {

// The names of the cues that screens play by name, and the beginnings of voice names that end in a
// character's number.
struct SEList {
    // These go by role: to give a role another sound, change the text on the right, and the
    // screens that use the name follow. They are plain pointers, so == between two of them
    // compares addresses; compare them as strings instead.
    static constexpr const char* system_se_common_open = "system_se_001";
    static constexpr const char* system_se_common_swipe = "system_se_011";
    static constexpr const char* system_se_common_button = "system_se_014";
    // The same cue as the common button. The two names are kept apart so that either can change
    // without the other.
    static constexpr const char* system_se_footer_button = "system_se_014";
    static constexpr const char* system_se_back_button = "system_se_003";
    static constexpr const char* system_se_positive_button = "system_se_004";
    static constexpr const char* system_se_ok_button = "system_se_006";
    // Cancel and back share system_se_003 in the same way.
    static constexpr const char* system_se_cancel_button = "system_se_003";
    // The jingle and the two pieces of music after it are complete names, with nothing to add.
    static constexpr const char* battle_jingle_win = "jingle_battle_win";
    static constexpr const char* battle_bgm_win = "bgm_adv_06";
    static constexpr const char* battle_bgm_lose = "bgm_adv_02";
    // From here on come beginnings. The closing underscore belongs to the text, so the caller adds
    // only the number: departure_ and 7 make departure_7. How many digits the number needs is up
    // to whoever adds it.
    static constexpr const char* departure = "departure_";
    static constexpr const char* bb_powerup = "bb_powerup_";
    static constexpr const char* select_deck = "select_deck_";
    static constexpr const char* accessory_powerup = "accessory_powerup_";
    static constexpr const char* activity_receive = "activity_receive_";
    static constexpr const char* activity_complete = "activity_complete_";
    static constexpr const char* buy_shop = "buy_shop_";
    static constexpr const char* login_bonus = "login_bonus_";
    // Equal to login_bonus, so with the same number both lead to the same voice.
    static constexpr const char* login_bonus_second = "login_bonus_";
    static constexpr const char* powerup_normal = "powerup_normal_";
    static constexpr const char* powerup_special = "powerup_special";

// Makes the constant and its text from one word, so the two can't drift apart: CUE(adv_se_001)
// declares adv_se_001 with the value "adv_se_001". The semicolon is part of the macro, which is
// why the entries below stand side by side without any. A cue must be a valid C++ name to be
// listed this way, and listing it twice fails to compile. The macro is undefined after the last
// entry, so that it doesn't leak into files that include this one.
#define CUE(name) static constexpr const char* name = #name;
    // clang-format off
    // The interface
    CUE(system_se_001) CUE(system_se_002) CUE(system_se_003) CUE(system_se_004)
    CUE(system_se_005) CUE(system_se_006) CUE(system_se_007) CUE(system_se_008)
    CUE(system_se_009) CUE(system_se_010) CUE(system_se_011) CUE(system_se_012)
    CUE(system_se_013) CUE(system_se_014) CUE(system_se_015) CUE(system_se_016)
    CUE(system_se_017) CUE(system_se_018) CUE(system_se_019) CUE(system_se_020)
    CUE(system_se_021) CUE(system_se_022) CUE(system_se_023) CUE(system_se_024)
    CUE(system_se_025) CUE(system_se_026) CUE(system_se_027) CUE(system_se_028)
    CUE(system_se_029) CUE(system_se_030) CUE(system_se_031) CUE(system_se_032)
    CUE(system_se_033) CUE(system_se_034) CUE(system_se_035) CUE(system_se_036)
    CUE(system_se_037) CUE(system_se_038) CUE(system_se_039) CUE(system_se_040)
    CUE(system_se_041) CUE(system_se_042) CUE(system_se_043) CUE(system_se_044)
    CUE(system_se_045) CUE(system_se_046) CUE(system_se_047) CUE(system_se_048)
    CUE(system_se_049) CUE(system_se_050) CUE(system_se_051) CUE(system_se_052)
    CUE(system_se_053) CUE(system_se_054) CUE(system_se_055) CUE(system_se_056)
    // Battle
    CUE(battle_se_001) CUE(battle_se_002) CUE(battle_se_003) CUE(battle_se_004)
    CUE(battle_se_005) CUE(battle_se_006) CUE(battle_se_007) CUE(battle_se_008)
    CUE(battle_se_009) CUE(battle_se_010) CUE(battle_se_011) CUE(battle_se_012)
    CUE(battle_se_013) CUE(battle_se_014) CUE(battle_se_015) CUE(battle_se_016)
    CUE(battle_se_017) CUE(battle_se_018) CUE(battle_se_019) CUE(battle_se_020)
    CUE(battle_se_021) CUE(battle_se_022) CUE(battle_se_023) CUE(battle_se_024)
    CUE(battle_se_025) CUE(battle_se_026) CUE(battle_se_027) CUE(battle_se_028)
    CUE(battle_se_029) CUE(battle_se_030) CUE(battle_se_031) CUE(battle_se_032)
    CUE(battle_se_033) CUE(battle_se_034) CUE(battle_se_035) CUE(battle_se_036)
    CUE(battle_se_037) CUE(battle_se_038) CUE(battle_se_039) CUE(battle_se_040)
    CUE(battle_se_041) CUE(battle_se_042) CUE(battle_se_043) CUE(battle_se_044)
    CUE(battle_se_045) CUE(battle_se_046) CUE(battle_se_047) CUE(battle_se_048)
    CUE(battle_se_049) CUE(battle_se_050) CUE(battle_se_051) CUE(battle_se_052)
    CUE(battle_se_053) CUE(battle_se_054) CUE(battle_se_055) CUE(battle_se_056)
    CUE(battle_se_057) CUE(battle_se_058) CUE(battle_se_059) CUE(battle_se_060)
    CUE(battle_se_061) CUE(battle_se_062) CUE(battle_se_063) CUE(battle_se_064)
    CUE(battle_se_065) CUE(battle_se_066) CUE(battle_se_067) CUE(battle_se_068)
    CUE(battle_se_069) CUE(battle_se_070) CUE(battle_se_071) CUE(battle_se_072)
    CUE(battle_se_073) CUE(battle_se_074) CUE(battle_se_075) CUE(battle_se_076)
    CUE(battle_se_077) CUE(battle_se_078) CUE(battle_se_079) CUE(battle_se_080)
    CUE(battle_se_081) CUE(battle_se_082) CUE(battle_se_083) CUE(battle_se_084)
    CUE(battle_se_085) CUE(battle_se_086) CUE(battle_se_087) CUE(battle_se_088)
    CUE(battle_se_089)
    // Stories
    CUE(adv_se_001) CUE(adv_se_002) CUE(adv_se_003) CUE(adv_se_004)
    CUE(adv_se_005) CUE(adv_se_006) CUE(adv_se_007) CUE(adv_se_008)
    CUE(adv_se_009) CUE(adv_se_010) CUE(adv_se_011) CUE(adv_se_012)
    CUE(adv_se_013) CUE(adv_se_014) CUE(adv_se_015) CUE(adv_se_016)
    CUE(adv_se_017) CUE(adv_se_018) CUE(adv_se_019) CUE(adv_se_020)
    CUE(adv_se_021) CUE(adv_se_022) CUE(adv_se_023) CUE(adv_se_024)
    CUE(adv_se_025) CUE(adv_se_026) CUE(adv_se_027) CUE(adv_se_028)
    CUE(adv_se_029) CUE(adv_se_030) CUE(adv_se_031) CUE(adv_se_032)
    CUE(adv_se_033) CUE(adv_se_034) CUE(adv_se_035) CUE(adv_se_036)
    CUE(adv_se_037) CUE(adv_se_038) CUE(adv_se_039) CUE(adv_se_040)
    CUE(adv_se_041) CUE(adv_se_042) CUE(adv_se_043) CUE(adv_se_044)
    CUE(adv_se_045) CUE(adv_se_046) CUE(adv_se_047) CUE(adv_se_048)
    CUE(adv_se_049) CUE(adv_se_050) CUE(adv_se_051) CUE(adv_se_052)
    CUE(adv_se_053) CUE(adv_se_054) CUE(adv_se_055) CUE(adv_se_056)
    CUE(adv_se_057) CUE(adv_se_058) CUE(adv_se_059) CUE(adv_se_060)
    CUE(adv_se_061) CUE(adv_se_062) CUE(adv_se_063) CUE(adv_se_064)
    CUE(adv_se_065) CUE(adv_se_066) CUE(adv_se_067) CUE(adv_se_068)
    CUE(adv_se_069) CUE(adv_se_070)
#undef CUE
    // clang-format on
};

// Voices kept apart from the cues above. None of these texts ends in an underscore, unlike the
// beginnings in SEList.
struct VoiceList {
    static constexpr const char* title = "title_call";
    static constexpr const char* tobble_title = "voice_tobble_title";
    // The constant's name says more than its text: the ssr is not part of the voice's name.
    static constexpr const char* tobble_gacha_ssr = "voice_tobble_gacha";
};

}  // namespace N7::Sound
