#include <gtest/gtest.h>

#include "content/Build.h"
#include "content/Figure.h"

namespace content {

class FigureTest : public testing::Test {
protected:
    void SetUp() override {
        WriteFile(art / "characters.xml", R"x(<characters>
            <character id="07" hair="#102030" tint="@gold" head="hat bow" build="tiny"/></characters>)x");
        WriteFile(art / "figure/views.xml", R"x(<views>
            <layer name="body" joint="trunk"/><layer name="mouth"/><layer name="hat" joint="head"/>
            <mood name="normal" mouth="calm"/><mood name="angry" mouth="down"/>
            <build name="normal"/><build name="tiny" size="0.5"/>
            <pose name="none"/><pose name="jump" trunk="rotate(9)" mood="angry"/>
            <view name="{pose}_{mood}" size="10 20" moods="normal angry" ground="100" parts="face head/{head}"/>
            <view name="small_{pose}" size="10 20" poses="jump" parts="face"/></views>)x");
        WriteFile(art / "figure/face.svg", R"x(<svg>
            <g layer="mouth" when="calm"><calm/></g><g layer="mouth" when="down"><down/></g>
            <g layer="body"><arm mirror="300"/></g></svg>)x");
        WriteFile(art / "figure/head/hat.svg", R"x(<svg><g layer="hat"><hat fill="@hair"/></g></svg>)x");
        WriteFile(art / "figure/head/bow.svg", R"x(<svg><g layer="hat"><bow fill="@tint"/></g></svg>)x");
    }
    void TearDown() override { std::filesystem::remove_all(art); }

    std::map<std::string, std::string> Draw() {
        Palette palette;
        palette.Set("gold", Color::Parse("#ffd84a"));
        std::map<std::string, std::string> drawn;
        Figures(art, palette).Draw([&](const auto& name, const auto& svg, const auto&) {
            drawn[name] = svg.substr(svg.find('>') + 1);
        });
        return drawn;
    }

    const std::filesystem::path art = testing::TempDir() + "content_figures";
};

TEST_F(FigureTest, PutsPartsTogetherByLayerMoodBuildAndPose) {
    const std::string arms =
        R"x(<arm mirror="300"/><g transform="matrix(-1 0 0 1 600 0)"><arm mirror="300"/></g>)x";
    const std::string small = R"x(<g transform="translate(150 50) scale(0.5)">)x";
    const std::string hats = small + R"x(<hat fill="#102030"/><bow fill="#ffd84a"/></g>)x";
    const std::map<std::string, std::string> expected = {
        {"chara/07/none_normal", small + arms + "</g><calm/>" + hats + "</svg>"},
        {"chara/07/none_angry", small + arms + "</g><down/>" + hats + "</svg>"},
        {"chara/07/small_jump", R"x(<g transform="translate(150 0) scale(0.5)"><g transform="rotate(9)">)x" +
                                    arms + "</g></g><down/></svg>"},
    };
    EXPECT_EQ(Draw(), expected);
}

TEST_F(FigureTest, TellsWhoWearsWhatIsNotThere) {
    std::filesystem::remove(art / "figure/head/bow.svg");
    try {
        Draw();
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "07 wears figure/head/bow.svg, which is not there");
    }
}

}  // namespace content
