/*
 * Checks that one volume value drives the slider, the percent label and the two waves of the
 * speaker picture. The test writes the value directly or taps the speaker, and after each change
 * compares all of these views with it.
 */
#include <gtest/gtest.h>

#include "engine/base/Content.h"
#include "tests/engine/Touch.h"
#include "ui/widgets/SoundSettingItem.h"

TEST(SoundSettingItem, ShowsItsVolumeAndLeadsRoundInThreeSteps) {
    engine::Content::SetRoots({BUILT_CONTENT, "content"});
    TouchScreen screen("<use template='Menu/SoundSettingItem' name='Row'/>");
    auto& volume = screen.Get<N7::UI::SoundSettingItem>("Row").ReactiveProperty();
    std::vector<float> told;
    volume.Later().Subscribe(nullptr, [&](float now) { told.push_back(now); });
    const auto expect = [&](float wanted, const char* label, bool firstWave, bool secondWave) {
        SCOPED_TRACE(wanted);
        EXPECT_FLOAT_EQ(*volume, wanted);
        EXPECT_FLOAT_EQ(screen.Get<engine::Slider>("Row/Slider").Get(), wanted);
        EXPECT_EQ(screen.Get<engine::Text>("Row/Percent").text, label);
        EXPECT_EQ(screen.At("Row/Speaker/Picture/Wave1").IsActive(), firstWave);
        EXPECT_EQ(screen.At("Row/Speaker/Picture/Wave2").IsActive(), secondWave);
    };
    expect(0, "0", false, false);
    volume = 0.999f;
    // The label cuts off instead of rounding: 99.9 reads 99, and a third of a percent reads 0
    // though the first wave still shows.
    expect(0.999f, "99", true, true);
    volume = 1 / 300.0f;
    expect(1 / 300.0f, "0", true, false);
    screen.Tap("Row/Speaker");
    expect(0.5f, "50", true, false);
    screen.Tap("Row/Speaker");
    expect(1, "100", true, true);
    screen.Tap("Row/Speaker");
    expect(0, "0", false, false);
    // The five are 0.999, 1/300, 0.5, 1 and 0; the starting 0 is not told.
    EXPECT_EQ(told.size(), 5u) << "each change is told once";
}
