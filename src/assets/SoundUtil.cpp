#include "assets/SoundUtil.h"

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Content.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"

using N7::Data::CardRarity;
using N7::Data::MasterDataStore;

namespace N7::Sound {
namespace {

struct Spoken {
    engine::Subject<int> ended;
    std::string previousVoice;  // of any card
};

engine::Global<Spoken> spoken;

std::string Choose(const std::vector<std::string>& voices) {
    return voices.empty() ? std::string() : voices[engine::Random::Range(0, static_cast<int>(voices.size()))];
}

int PlayRandomVoice(int64_t master_card_id, bool evolved, bool isHome) {
    const auto card = MasterDataStore::GetCardData(master_card_id);
    std::vector<std::string> voices;
    const bool isCharacter = static_cast<CardRarity>(card->rarity) == CardRarity::R ||
                             (isHome && engine::Random::Range(0, 2) == 1);
    if (!isCharacter)
        voices = card->GetHomeVoice();
    if (voices.empty())
        voices = MasterDataStore::GetCharacterCardData(card->character_id)->GetHomeVoice(evolved);
    std::vector<std::string> others = voices;
    std::erase(others, spoken->previousVoice);
    spoken->previousVoice = Choose(others.empty() ? voices : others);
    return SoundUtil::PlayVoice(spoken->previousVoice);
}

}  // namespace

int SoundUtil::PlayVoice(const std::string& voiceName) {
    if (voiceName.empty())
        return -1;
    const auto place = std::make_shared<int>(-1);
    return *place =
               Conductor::PlayVOICE(voiceName, [place](const std::string&) { spoken->ended.Send(*place); });
}

void SoundUtil::StopVOICE(int index) {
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
    return PlayVoice(MasterDataStore::GetCardData(master_card_id)->get_voice.value_or(""));
}

int SoundUtil::PlayEvolutionVoice(int64_t cardMasterId) {
    const auto card = MasterDataStore::GetCardData(cardMasterId);
    const auto orCharacter = [&](const std::optional<std::string>& own) {
        return PlayVoice(Data::OrEmpty(
            own ? own : MasterDataStore::GetCharacterCardData(card->character_id)->a_word_voice_id));
    };
    switch (static_cast<CardRarity>(card->rarity)) {
        case CardRarity::N:
            return PlayHomeVoice(cardMasterId);
        case CardRarity::R:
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
    const std::string beginning = Format("sounds/chapter_select_{0:00}_", chapterId);
    std::vector<std::string> voices;
    for (const std::string& file : engine::Content::List("sounds", ".ogg"))
        if (file.starts_with(beginning))
            voices.push_back(file.substr(7, file.size() - 11));
    if (voices.empty())
        return Conductor::PlaySE(SEList::system_se_common_button);
    return PlayVoice(Choose(voices));
}

int SoundUtil::PlayShopThanksRandom() {
    return PlayVoice(SEList::buy_shop + Choose({"15", "18", "19", "21", "28", "30", "31"}));
}

std::string SoundUtil::GetAccessoryEnhacementVoice(int64_t id) {
    return Format("{0}{1:00}", SEList::accessory_powerup, id);
}

void SoundUtil::PlayHomeBGM() {
    Conductor::PlayBGM("bgm_home", 0);
}

}  // namespace N7::Sound
