/*
 * Checks which line a card speaks, which cue sheet that registers and how the hour changes the
 * choice. Nothing has to sound: the fixture's log sink picks the cue's name out of the logged
 * line, and Heard hands it over and clears it. The tests fill the card table first, with cards
 * that belong to character 5, and then play through SoundUtil.
 */
#include <gmock/gmock.h>

#include "assets/Conductor.h"
#include "assets/SoundUtil.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "tests/data/Master.h"

using namespace N7::Data;
using N7::Sound::SoundUtil;

namespace {

// Cues without a sound are named in the log: that tells who would have spoken.
struct Voices : testing::Test {
    Voices() {
        engine::SetLogSink([this](engine::LogLevel, std::string_view line) {
            // The name lies between "cue " and the next colon: in "cue one: x" the colon is at 7,
            // and 7 - 0 - 4 leaves the three letters of "one".
            if (const size_t start = line.find("cue "); start != line.npos)
                heard = line.substr(start + 4, line.find(':', start) - start - 4);
        });
        MasterCharacterData character;
        character.id = 5;
        character.self_voice_id = "self";
        character.a_word_voice_id = "word";
        master.Set(&MasterDataContainer::characters, std::vector{character});
    }
    // The sink keeps a pointer to this fixture, so it has to go before the members do.
    ~Voices() { engine::SetLogSink({}); }

    // The voice has been played by the time this runs, as its place is the argument. Emptying the
    // name makes a silent call give "" and not the name heard before.
    std::string Heard(int place) {
        N7::Sound::Conductor::StopVOICE(place);
        return std::exchange(heard, "");
    }

    engine::World world;
    Master master;
    std::string heard;
};

MasterCardData Card(int64_t id, CardRarity rarity) {
    MasterCardData card;
    card.id = id;
    card.character_id = 5;
    card.rarity = static_cast<int32_t>(rarity);
    card.home_voice_01 = "one";
    card.home_voice_03 = "three";
    return card;
}

}  // namespace

TEST_F(Voices, BelongToTheCardOrItsCharacterAndDoNotRepeat) {
    // Has no lines of its own, so what it speaks must come from the character.
    auto mute = Card(4, CardRarity::SSR);
    mute.home_voice_01 = mute.home_voice_03 = {};
    master.Set(&MasterDataContainer::cards,
               std::vector{Card(1, CardRarity::R), Card(2, CardRarity::SR), Card(3, CardRarity::UR), mute});
    std::string last;
    // The choice may vary from call to call, so one or two calls would prove little about repeats.
    for (int i = 0; i < 20; ++i) {
        const std::string now = Heard(SoundUtil::PlayCardDetailVoice(2, false));
        EXPECT_TRUE(now == "one" || now == "three") << now;
        EXPECT_NE(now, last);
        last = now;
    }
    // The rarity decides: R speaks the character's word, SR the card's third line, UR its first.
    // Card 4 is SSR but mute, and falls back on the character's word.
    EXPECT_EQ(Heard(SoundUtil::PlayEvolutionVoice(1)), "word");
    EXPECT_EQ(Heard(SoundUtil::PlayEvolutionVoice(2)), "three");
    EXPECT_EQ(Heard(SoundUtil::PlayEvolutionVoice(3)), "one");
    EXPECT_EQ(Heard(SoundUtil::PlayEvolutionVoice(4)), "word");
    EXPECT_EQ(SoundUtil::PlayGetVoice(1), -1);
}

TEST_F(Voices, RegisterTheirSheetUntilTheScreenChanges) {
    using N7::Sound::Conductor;
    // Its detail voice is looked for in the sheet of base card 10, its get voice in that of card
    // 11 itself.
    auto evolved = Card(11, CardRarity::UR);
    evolved.base_card_id = 10;
    evolved.get_voice = "hello";
    master.Set(&MasterDataContainer::cards, std::vector{Card(1, CardRarity::R), evolved});
    const std::pair<int (*)(), const char*> cases[] = {
        {[] { return SoundUtil::PlayHomeVoice(1); }, "character_05.acb"},
        {[] { return SoundUtil::PlayCardDetailVoice(11, true); }, "card_000010.acb"},
        {[] { return SoundUtil::PlayGetVoice(11); }, "card_000011.acb"},
    };
    for (const auto& [speak, sheet] : cases) {
        Heard(speak());
        EXPECT_TRUE(Conductor::HasCueSheet(sheet)) << sheet;
        SoundUtil::CleanCueSheet();
        EXPECT_FALSE(Conductor::HasCueSheet(sheet)) << sheet;
    }
}

TEST_F(Voices, GreetAsTheHourIsNotAsItWas) {
    const auto at = [](int hour) {
        // With tm_isdst at -1 mktime finds out itself whether summer time applies, so the hour is
        // the local one in whatever zone the test runs.
        tm local{.tm_hour = hour, .tm_mday = 5, .tm_mon = 5, .tm_year = 126, .tm_isdst = -1};
        engine::Time::SetVirtualWall(mktime(&local) * 1000);
    };
    MasterCharacterData character;
    character.id = 5;
    character.daytime_voice_id = "noon";
    character.night_voice_id = "evening";
    master.Set(&MasterDataContainer::characters, std::vector{character});
    master.Set(&MasterDataContainer::cards, std::vector{Card(1, CardRarity::R)});
    at(12);
    EXPECT_EQ(Heard(SoundUtil::PlayHomeVoice(1)), "noon");
    at(20);
    EXPECT_EQ(Heard(SoundUtil::PlayHomeVoice(1)), "evening");
    // Going back to noon shows that the evening's choice was not kept either.
    at(12);
    EXPECT_EQ(Heard(SoundUtil::PlayHomeVoice(1)), "noon");
    // The clock is shared by the whole program and outlives the fixture, so the set hour must not
    // be left behind.
    engine::Time::SetVirtualWall(0);
}
