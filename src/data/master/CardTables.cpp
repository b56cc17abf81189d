/*
 * Works out what screens need from the rows of cards, characters and accessories: picture indexes,
 * related card ids, rewards, names and voice cues. The card ids are computed from the last digit,
 * without a look into the tables.
 */
#include "data/master/CardTables.h"

#include "app/time/DateTime.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Data {
namespace {

// Takes pointers so that the optionals are not copied. Absent and empty texts are both left out,
// and the order is kept.
std::vector<std::string> NonEmpty(std::initializer_list<const std::optional<std::string>*> texts) {
    std::vector<std::string> found;
    for (const auto* text : texts)
        if (!OrEmpty(*text).empty())
            found.push_back(**text);
    return found;
}

}  // namespace

std::vector<std::string> MasterCardData::GetHomeVoice() const {
    return NonEmpty({&home_voice_01, &home_voice_02, &home_voice_03});
}

int MasterCardData::IndexRarity() const {
    return ConstsSettings::Rarity2Index(static_cast<CardRarity>(rarity));
}

int MasterCardData::IndexElement() const {
    return ConstsSettings::Element2Index(static_cast<Element>(element));
}

std::string MasterCardData::GetAttackName() const {
    return ConstsSettings::AttackType2String(attack_type);
}

int MasterCardData::EvolutionMaxIndex(bool includeLimitBreak) const {
    switch (static_cast<CardRarity>(rarity)) {
        case CardRarity::R:
            return 2;
        case CardRarity::SR:
        case CardRarity::MR:
            return 3;
        case CardRarity::SSR:
            // SSR is the only rarity for which the limit break adds an index.
            return includeLimitBreak ? 5 : 4;
        case CardRarity::UR:
            return 4;
        default:
            return 1;
    }
}

int64_t MasterCardData::GetMaxEvolutionCardId() const {
    // The division drops the last digit: for an SR card 12341 this gives 12340 + 3 = 12343.
    return id / 10 * 10 + EvolutionMaxIndex(false);
}

int64_t MasterCardData::GetLimitbreakCardId() const {
    // Differs from GetMaxEvolutionCardId only for SSR: 12341 leads to 12345 here and to 12344
    // there.
    return id / 10 * 10 + EvolutionMaxIndex(true);
}

int64_t MasterCardData::GetEvolutionRewardAccessoryId() const {
    // Level 2 is the first with a reward, at index 0. Level 1 gives index -1 and so no reward.
    return GetEvolutionRewardAccessoryId(evolution_level - 2);
}

int64_t MasterCardData::GetEvolutionRewardAccessoryId(int index) const {
    const int64_t rewards[] = {evolution_reward_accessory_1_id, evolution_reward_accessory_2_id,
                               evolution_reward_accessory_3_id, evolution_reward_accessory_4_id,
                               evolution_reward_accessory_5_id, limit_break_reward_accessory_id};
    // Indexes 0 to 4 are the numbered rewards and 5 is that of the limit break.
    return index >= 0 && index < std::ssize(rewards) ? rewards[index] : -1;
}

std::string MasterCardData::GetDetailName(bool isNewLine) const {
    // The character must have a row, as using an empty Row throws.
    const std::string character = OrEmpty(MasterDataStore::GetCharacterCardData(character_id)->name);
    if (OrEmpty(nickname).empty())
        return character;
    return *nickname + (isNewLine ? "\n" : "  ") + character;
}

const std::optional<std::string>& MasterCharacterData::GetGreetingVoiceId() const {
    const int hour = DateTime::Now().Hour();
    // The night's sleep spans midnight, so it is tested first, from both ends; the tests below
    // then need only an upper bound. Hour 9 gives morning, 16 gives night.
    if (hour < 4 || hour >= 22)
        return sleep_voice_id;
    if (hour < 10)
        return morning_voice_id;
    return hour < 16 ? daytime_voice_id : night_voice_id;
}

const std::vector<std::string>& MasterCharacterData::GetHomeVoice(bool idEvolved) const {
    if (!home_voice) {
        // NonEmpty wants an address, so a card that is not evolved passes this empty text, which
        // is then skipped.
        const std::optional<std::string> none;
        home_voice = NonEmpty({&self_voice_id, &GetGreetingVoiceId(), idEvolved ? &a_word_voice_id : &none});
    }
    return *home_voice;
}

int MasterAccessoryData::IndexRarity() const {
    return ConstsSettings::Rarity2Index(rarity);
}

int MasterAccessoryData::IndexElement() const {
    return ConstsSettings::Element2Index(element);
}

}  // namespace N7::Data
