/*
 * Checks the built content against the master tables: voices named by cards must lie in the sheets
 * where the game looks, and characters with a card need a model. Each test walks through the cards
 * and names the sheet or id that fails.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "engine/scene/World.h"
#include "tests/FilledCache.h"

using namespace N7::Data;
using N7::Sound::Conductor;
using N7::Sound::SoundUtil;

namespace {

// The banks and bundles as the content tool made them.
struct BuiltContent : testing::Test {
    BuiltContent() { MasterDataStore::Init(true); }
    // The tables are shared by the whole process, so they are taken out again after each test.
    ~BuiltContent() override { MasterDataStore::Install(nullptr); }

    static void ExpectCue(const std::string& sheet, const std::optional<std::string>& cue) {
        // A voice is optional; no cue or an empty one means there is nothing to look for.
        if (cue.value_or("").empty())
            return;
        SoundUtil::AddCueSheet(sheet);
        EXPECT_THAT(Conductor::CuesOf(sheet), testing::Contains(*cue)) << sheet;
    }

    engine::World world;
    FilledCache cache;
};

}  // namespace

TEST_F(BuiltContent, EveryVoiceOfACardLiesInTheSheetWhereItIsLookedFor) {
    for (const auto& card : MasterDataStore::AllCards()) {
        const std::string own = Format(SoundUtil::QUE_SHEET_CARD, card->id);
        const std::string line = Format(SoundUtil::QUE_SHEET_CARD, card->base_card_id);
        const std::string character = Format(SoundUtil::QUE_SHEET_CARACTER, card->character_id);
        // The get voice of an R card lies in its character's sheet, that of other rarities in the
        // card's own. Home voices belong to the base card's sheet.
        const bool isPlain = card->rarity == static_cast<int>(CardRarity::R);
        ExpectCue(isPlain ? character : own, card->get_voice);
        for (const std::string& voice : card->GetHomeVoice())
            ExpectCue(line, voice);
        if (card->rarity != static_cast<int>(CardRarity::N))
            ExpectCue(character, MasterDataStore::GetCharacterCardData(card->character_id)->a_word_voice_id);
    }
}

TEST_F(BuiltContent, EverybodyWhoHasACardHasAModel) {
    std::set<int64_t> characters;
    for (const auto& card : MasterDataStore::AllCards())
        characters.insert(card->character_id);
    // Without cards the loop below would pass unnoticed.
    EXPECT_FALSE(characters.empty());
    for (const int64_t id : characters)
        EXPECT_TRUE(N7::GameResourceManager::Instance()->GetCharacterModel(id)) << id;
}
