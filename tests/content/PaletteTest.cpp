#include <gtest/gtest.h>

#include "content/Palette.h"

namespace content {

TEST(Palette, FillsNamesAndTheirShades) {
    const Palette palette = Palette::Read(R"(<palette><color name="gold" value="#ffd84a"/></palette>)");
    EXPECT_EQ(palette.Fill("fill=\"@gold\" stroke=\"@gold*0.5\""), "fill=\"#ffd84a\" stroke=\"#806c25\"");
    EXPECT_EQ(palette.Fill("@gold+1 @gold*0+0.2 @gold*9"), "#ffffff #333333 #ffffff");
    EXPECT_THROW(palette.Fill("@silver"), std::runtime_error);
}

}  // namespace content
