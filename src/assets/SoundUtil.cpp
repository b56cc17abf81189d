/*
 * Registers cue sheets with the Conductor and chooses what a card, a character or a screen says.
 * The card functions look up master data, pick a cue together with the sheet that holds it, and
 * pass both to PlayVoice. PlayVoice registers the sheet, notes it in `spoken` and starts the cue
 * through Speak, which silences every other voice first. The noted sheets pile up until
 * CleanCueSheet removes them. Chapter and shop lines go straight to Speak and register nothing
 * themselves.
 */
#include "assets/SoundUtil.h"

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/BattleTypes.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

using N7::Data::CardRarity;
using N7::Data::MasterDataStore;

namespace N7::Sound {
namespace {

constexpr const char* commonSheets[] = {"common_bgm", "system_voice", "system_se", "jingle"};
constexpr const char* systemVoiceSheet = "dl_system_voice_{0:00}";

struct Spoken {
    engine::Subject<int> ended;
    std::string previousVoice;  // of any card
    // Filled by PlayVoice, emptied by CleanCueSheet. The sheets of AddCueSheet alone are not in
    // it.
    std::vector<std::string> UsedCueSheet;
};

engine::Global<Spoken> spoken;

std::vector<int> CharacterNumbers() {
    using Battle::BattleMain::PlayerCharaType;
    std::vector<int> numbers;
    // Counts from 1 and stops before All. A number without a name is left out: 3 is kept only if
    // CAST_03 is known.
    for (int number = 1; number < static_cast<int>(PlayerCharaType::All); ++number)
        if (NamesOf(PlayerCharaType()).Value(Format("CAST_{0:00}", number)))
            numbers.push_back(number);
    return numbers;
}

std::string CharacterSheet(int64_t character) {
    return Format(SoundUtil::QUE_SHEET_CARACTER, character);
}

std::string CardSheet(int64_t card) {
    return Format(SoundUtil::QUE_SHEET_CARD, card);
}

// The list keeps the greeting of the hour in which it was first asked for: that of the present hour takes its
// place.
std::vector<std::string> HomeVoicesOf(const Data::MasterCharacterData& character, bool evolved) {
    std::vector<std::string> voices = character.GetHomeVoice(evolved);
    // Without a greeting for the present hour the list stays as it is; replacing by an empty name
    // would leave entries that PlayVoice doesn't speak.
    if (const auto& greeting = character.GetGreetingVoiceId(); !Data::OrEmpty(greeting).empty())
        for (const auto* old : {&character.morning_voice_id, &character.daytime_voice_id,
                                &character.night_voice_id, &character.sleep_voice_id})
            std::ranges::replace(voices, Data::OrEmpty(*old), *greeting);
    return voices;
}

CardRarity RarityOf(const Data::MasterCardData& card) {
    return static_cast<CardRarity>(card.rarity);
}

}  // namespace

// --- Sheets

void SoundUtil::AddCueSheet(const std::string& sheet) {
    Conductor::AddCueSheet(Utils::PathUtil::ToPersistentDataPathDirectoryPath(SOUND_DIR + sheet), "", sheet);
}

void SoundUtil::AddCommonCueSheet() {
    for (const char* sheet : commonSheets)
        AddCueSheet(sheet);
}

void SoundUtil::RemoveCommonCueSheet() {
    for (const char* sheet : commonSheets)
        Conductor::RemoveCueSheet(sheet);
}

void SoundUtil::AddDlSystemVoiceCueSheet() {
    for (const int number : CharacterNumbers())
        AddCueSheet(Format(systemVoiceSheet, number));
}

void SoundUtil::RemoveSystemVoiceCueSheet() {
    for (const int number : CharacterNumbers()) {
        Conductor::RemoveCueSheet(Format(systemVoiceSheet, number));
        // The character's own sheet isn't added by AddDlSystemVoiceCueSheet but by PlayVoice, when
        // a character has spoken.
        Conductor::RemoveCueSheet(CharacterSheet(number));
    }
}

void SoundUtil::CleanCueSheet() {
    // The list is emptied before the first removal, and the loop walks the contents taken out of
    // it. A sheet played later is noted afresh.
    for (const std::string& sheet : std::exchange(spoken->UsedCueSheet, {}))
        Conductor::RemoveCueSheet(sheet);
}

void SoundUtil::Dump(const std::string& queSheetName) {
    for (const std::string& cue : Conductor::CuesOf(queSheetName))
        engine::LogDebug(cue);
}

// --- Voices

int SoundUtil::Speak(const std::string& voiceName, const Conductor::PlayEnd& playEndCallback) {
    // This has to come before the new cue starts, or that cue would be stopped with the others.
    Conductor::StopAllVOICE();
    return Conductor::PlayVOICE(voiceName, playEndCallback);
}

int SoundUtil::PlayVoice(const std::string& voiceName, const std::string& queSheetName) {
    // A card may have no line for the occasion. Leaving before Speak lets the present speaker go
    // on.
    if (voiceName.empty() || queSheetName.empty())
        return -1;
    AddCueSheet(queSheetName);
    // However many cues of a sheet are played, it is noted once and so removed once.
    if (std::ranges::count(spoken->UsedCueSheet, queSheetName) == 0)
        spoken->UsedCueSheet.push_back(queSheetName);
    // The callback has to be handed over before Speak can tell the place. Both therefore share
    // this number: it is -1 until Speak returns, and the callback reads it only when the cue ends.
    const auto place = std::make_shared<int>(-1);
    *place = Speak(voiceName, [place](const std::string&) { spoken->ended.Send(*place); });
    return *place;
}

int SoundUtil::PlayRandomVoice(int64_t master_card_id, bool evolved, bool isHome) {
    const auto card = MasterDataStore::GetCardData(master_card_id);
    // An R card speaks as its character. On the home screen other cards do so half of the time,
    // since Range(0, 2) gives 0 or 1.
    const bool isCharacter = RarityOf(*card) == CardRarity::R || (isHome && engine::Random::Range(0, 2) == 1);
    std::vector<std::string> voices = card->GetHomeVoice();
    std::string sheet = CardSheet(card->base_card_id);
    // A card without lines of its own falls back on its character too. Voices and sheet must
    // change together, as the cue is played from the sheet that goes with it.
    if (isCharacter || voices.empty()) {
        voices = HomeVoicesOf(*MasterDataStore::GetCharacterCardData(card->character_id), evolved);
        sheet = CharacterSheet(card->character_id);
    }
    // With lines a, b and c, of which b came last, the draw is between a and c. A single line that
    // came last leaves `others` empty and is repeated. With no lines at all the name is empty and
    // PlayVoice returns -1.
    std::vector<std::string> others = voices;
    std::erase(others, spoken->previousVoice);
    spoken->previousVoice = GetRandam(others.empty() ? voices : others);
    return PlayVoice(spoken->previousVoice, sheet);
}

// Range doesn't reach its upper bound, so the size can serve as one.
std::string SoundUtil::GetRandam(const std::vector<std::string>& voices) {
    return voices.empty() ? std::string() : voices[engine::Random::Range(0, static_cast<int>(voices.size()))];
}

void SoundUtil::StopVOICE(int index) {
    // Callers may pass on the -1 they got when nobody spoke.
    if (index >= 0)
        Conductor::StopVOICE(index);
}

engine::Stream<int> SoundUtil::AsPlayVoiceObserver() {
    return spoken->ended;
}

int SoundUtil::PlayCardDetailVoice(int64_t master_card_id, bool evolved) {
    return PlayRandomVoice(master_card_id, evolved, false);
}

int SoundUtil::PlayHomeVoice(int64_t master_card_id) {
    const bool evolved = MasterDataStore::GetCardData(master_card_id)->evolution_level > 0;
    return PlayRandomVoice(master_card_id, evolved, true);
}

int SoundUtil::PlayGetVoice(int64_t master_card_id) {
    const auto card = MasterDataStore::GetCardData(master_card_id);
    const bool isCharacter = RarityOf(*card) == CardRarity::R;
    return PlayVoice(Data::OrEmpty(card->get_voice),
                     isCharacter ? CharacterSheet(card->character_id) : CardSheet(master_card_id));
}

int SoundUtil::PlayEvolutionVoice(int64_t cardMasterId) {
    const auto card = MasterDataStore::GetCardData(cardMasterId);
    const auto orCharacter = [&](const std::optional<std::string>& own) {
        if (own)
            return PlayVoice(*own, CardSheet(card->base_card_id));
        const auto character = MasterDataStore::GetCharacterCardData(card->character_id);
        return PlayVoice(Data::OrEmpty(character->a_word_voice_id), CharacterSheet(card->character_id));
    };
    switch (RarityOf(*card)) {
        case CardRarity::N:
            return PlayHomeVoice(cardMasterId);
        case CardRarity::R:
            // The empty optional leads straight to the character's line.
            return orCharacter({});
        case CardRarity::SR:
        case CardRarity::MR:
            return orCharacter(card->home_voice_03);
        case CardRarity::SSR:
        case CardRarity::UR:
            return orCharacter(card->home_voice_01);
        default:
            return -1;
    }
}

int SoundUtil::PlayChapterSelectVoice(int64_t chapterId) {
    // The closing underscore keeps chapter 10 from taking the cues of chapter 100.
    const std::string beginning = Format("chapter_select_{0:00}_", chapterId);
    std::vector<std::string> voices = Conductor::CuesOf("system_voice");
    std::erase_if(voices, [&](const std::string& cue) { return !cue.starts_with(beginning); });
    if (voices.empty())
        return Conductor::PlaySE(SEList::system_se_common_button);
    return Speak(GetRandam(voices));
}

int SoundUtil::PlayShopThanksRandom() {
    // Only these endings are drawn, so another line is heard only once its number is added here.
    return Speak(SEList::buy_shop + GetRandam({"15", "18", "19", "21", "28", "30", "31"}));
}

std::string SoundUtil::GetAccessoryEnhacementVoice(int64_t id) {
    // An id of 7 puts 07 behind the prefix.
    return Format("{0}{1:00}", SEList::accessory_powerup, id);
}

void SoundUtil::PlayHomeBGM() {
    Conductor::PlayBGM("bgm_home", 0);
}

}  // namespace N7::Sound
