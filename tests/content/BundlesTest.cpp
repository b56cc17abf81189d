/*
 * Makes bundles from a handful of sources with the content tool and reads them back through the
 * game's resource manager. The fixture writes the sources, runs the build and points
 * engine::Content at the result, so each test begins with finished bundles. From there a test
 * loads bundles by name, takes resources out of them and checks who keeps a picture alive, which
 * names find a file and what failure gives. The folder and world belong to one test, but the
 * catalogue is a single instance shared by them all.
 */
#include <gmock/gmock.h>

#include "assets/BuiltSets.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceController.h"
#include "content/Build.h"
#include "content/Steps.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/draw/Font.h"
#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/motion/Animator.h"
#include "tests/Errors.h"
#include "tests/TempFolder.h"

using content::WriteFile;
using engine::Sprite;

namespace {

// The needs run in a circle, from battle/hit over fx_con and fx_ani back to battle/hit, so loading
// must cope with a bundle that needs itself in the end. In battle/broken plain text stands where a
// dependency list and a font would be read. The {each} entry is repeated for what lies in stories:
// "first" gives the bundle scenario/first in a set called first.
constexpr std::string_view list = R"(<bundles>
  <bundle name="battle/hit">
    <effect name="hit" from="effects/Hit.xml"/>
    <picture name="flash" from="fx/flash"/>
    <needs bundle="battle/fx_con"/>
  </bundle>
  <bundle name="battle/fx_con"><animator name="Burst" from="effects/Burst.xml"/><needs bundle="battle/fx_ani"/></bundle>
  <bundle name="battle/fx_ani"><pictures name="frames/" from="fx/"/><needs bundle="battle/hit"/></bundle>
  <bundle name="battle/broken"><text name="broken_depends">no list</text><text name="font.ttf">no font</text></bundle>
  <bundle name="scenario/{each}" set="{each}" each="stories"><files from="stories/{each}"/></bundle>
  <bundle name="actors"><files from="stories"/></bundle>
</bundles>)";

// Bundles made by the tool of a few sources, and read by the game. None of their pictures is built in.
struct Bundles : testing::Test {
    Bundles() {
        const auto source = folder.path / "source";
        WriteFile(source / "bundles/game/test.xml", list);
        WriteFile(source / "stories/first/first_script.txt", "once upon a time");
        WriteFile(source / "effects/Hit.xml", R"(<template><node name="Hit">
            <Image sprite="flash"/><Animator animation="Burst"/></node></template>)");
        WriteFile(source / "effects/Burst.xml", R"(<animator><clip name="Burst">
            <curve value="Image.sprite" keys="0 flash; 0.1 frames/smoke"/></clip></animator>)");
        // A relative link target would be looked up from the link's own folder, hence the absolute
        // path.
        std::filesystem::create_symlink(std::filesystem::absolute("content/master"), source / "master");
        content::Build build(source, out);
        const auto add = [&](const std::string& name, const std::string& bytes) {
            // The bytes are captured by value because the maker runs later, in build.Run(), when
            // the string passed to add may be gone.
            build.Add(name, 0, [bytes](const auto& path) { WriteFile(path, bytes); });
        };
        for (const char* picture : {"art/fx/flash.png", "art/fx/smoke.png"})
            add(picture, content::ReadFile(BUILT_CONTENT "/art/ui/coin.png"));
        // Sizes are given in units at a scale of 2, so the 40 units of flash stand for 80 pixels.
        // The low variant is expected to keep the 40 units but have only 40 pixels.
        add("art/sprites.xml", R"(<sprites scale="2">
            <sprite name="fx/flash" size="40 40"/><sprite name="fx/smoke" size="60 60"/></sprites>)");
        content::PlanBundles(build);
        EXPECT_TRUE(build.Run());
        // With the loose art deleted, a picture can reach the tests only out of a bundle.
        std::filesystem::remove_all(out / "art");
        engine::Content::SetRoots({out});
        N7::Download::BuiltSets::LinkIntoCache();
    }
    // The roots are set for the whole process and would otherwise still name this test's folder in
    // the next one.
    ~Bundles() override { engine::Content::SetRoots({"content"}); }

    TempFolder folder;
    const std::filesystem::path out = folder.path / "out";
    engine::World world;
    N7::GameResourceManager& catalogue = *N7::GameResourceManager::Instance();
};

}  // namespace

TEST_F(Bundles, AnEffectPlaysWithThePicturesOfItsOwnBundleAndOfThoseItNeeds) {
    engine::Node& effect = engine::Instantiate(*catalogue.GetBattleAttackCommonEffect("hit"));
    EXPECT_EQ(effect.Get<engine::Image>()->sprite.Size(), (engine::Vec2{40, 40}));
    // The animation has not yet reached its second picture, so the effect itself must hold on to
    // what it will show later.
    catalogue.UnloadAllAssetBundles();
    // Four frames of 0.05 make 0.2 seconds, well past the key at 0.1 that changes flash to
    // frames/smoke.
    for (int i = 0; i < 4; ++i)
        world.Frame(0.05);
    EXPECT_EQ(effect.Get<engine::Image>()->sprite->name, "frames/smoke");
    // A bundle's pictures stay out of the general lookup by name; they are reached through their
    // bundle.
    EXPECT_FALSE(Sprite::Find("flash"));
}

TEST_F(Bundles, PicturesLeaveWithTheLastWhoShowsThemAndAreHalvedForSmallDevices) {
    catalogue.LoadAssetBundle("battle/hit");
    // The space and the line break around the name must not matter: the next line expects the same
    // sprite for the bare name.
    Sprite shown = catalogue.GetResource<Sprite>("battle/hit", " flash\n");
    EXPECT_EQ(shown, catalogue.GetResource<Sprite>("battle/hit", "flash"));
    // A weak pointer watches the picture without keeping it. Once shown is emptied the picture
    // must go, although its bundle is still loaded.
    const std::weak_ptr pixels = shown->picture;
    shown = {};
    EXPECT_TRUE(pixels.expired());

    // The list has no bundle or picture ending in _low; the suffix asks for the small version of
    // battle/hit and of what is in it.
    EXPECT_EQ(catalogue.LoadAssetBundle("battle/hit_low"), "battle/hit_low");
    const Sprite low = catalogue.GetResource<Sprite>("battle/hit_low", "flash_low");
    EXPECT_EQ(low.Size(), (engine::Vec2{40, 40}));
    EXPECT_EQ(low->picture->size, (engine::Vec2{40, 40})) << "instead of 80";
}

TEST_F(Bundles, FilesAreFoundByAnyOfTheirNames) {
    catalogue.LoadAssetBundle("actors");
    for (const char* name :
         {"first/first_script.txt", "first/first_script", "first_script.txt", "first_script"})
        EXPECT_EQ(catalogue.GetResource<std::string>("actors", name), "once upon a time") << name;
    // The starting text tells two cases apart: "not yet" means that the callback has not run,
    // nullopt that it ran and found nothing. "script" is only a part of a file's name, which is
    // not enough to find it.
    std::optional<std::string> later = "not yet";
    catalogue.GetResourceAsync<std::string>("actors", "script", [&](const auto& text) { later = text; });
    // The answer comes with a frame of the world, not during the call, even when there is nothing
    // to load.
    EXPECT_EQ(later, "not yet");
    world.Frame(0.02);
    EXPECT_EQ(later, std::nullopt);

    const auto own = engine::FromJson<pemmit::ABControl::AssetBundleInfoList>(
        content::ReadFile(out / "bundles/first.json"));
    EXPECT_TRUE(own.Find("scenario/first"));
    EXPECT_EQ(catalogue.LoadAssetBundle("scenario/first"), "") << "it is in another set";
}

TEST_F(Bundles, WhatCannotBeReadIsLoggedAndGivesNothing) {
    for (const char* error : {"depends load failed : broken_depends", "font.ttf", "No loaded bundle: actors"})
        ExpectErrors(error);
    EXPECT_EQ(catalogue.GetBattleAttackCommonEffect("broken"), nullptr);
    EXPECT_EQ(catalogue.GetResource<engine::Font>("battle/broken", "font"), "");
    EXPECT_FALSE(catalogue.GetResource<std::string>("actors", "first_script"));
}

TEST_F(Bundles, BuiltInTemplatesAreKeptUntilTheyAreCleared) {
    WriteFile(out / "templates/Fx/Plain.xml", R"(<template><node name="Plain"/></template>)");
    WriteFile(out / "templates/Fx/Shown.xml", R"(<template><node name="Shown"><Image/></node></template>)");
    // This Ref does not keep the node alive: it turns false as soon as ClearAll drops the kept
    // templates.
    const engine::Ref<engine::Node> original = ResourceController::ResourcesLoad("Fx/Shown");
    // Plain has no Image and so adds nothing to the result. Finding the very Image of original
    // shows that both calls share one kept template.
    EXPECT_THAT(ResourceController::ResourcesLoadAll<engine::Image>("Fx"),
                testing::ElementsAre(original->Get<engine::Image>()));
    EXPECT_EQ(ResourceController::ResourcesLoad("Fx/Missing"), nullptr);
    ResourceController::ClearAll();
    EXPECT_FALSE(original);
}

TEST_F(Bundles, ClearingAnObjectTakesItsHiddenPicturesAndLeavesThoseOfTheOriginal) {
    WriteFile(out / "templates/Fx/Flash.xml", R"(<template><node name="Flash">
        <node name="Hidden" active="false"><Image/></node></node></template>)");
    engine::Node& original = *ResourceController::ResourcesLoad("Fx/Flash");
    // The argument true is needed to reach the inactive node. As kept is a reference, the
    // assignment below gives the original its picture before it is copied.
    Sprite& kept = original.GetInChildren<engine::Image>(true)->sprite;
    catalogue.LoadAssetBundle("battle/hit");
    kept = catalogue.GetResource<Sprite>("battle/hit", "flash");
    engine::Node& copy = engine::Instantiate(original);
    ResourceController::ClearBase(&copy);
    EXPECT_FALSE(copy.GetInChildren<engine::Image>(true)->sprite);
    EXPECT_TRUE(kept);
}
