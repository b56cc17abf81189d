/*
 * Plays a skill's cutscene from its template: which figure and face it shows for a character, and
 * that its callback comes once, when the scene goes away. Smaller tests cover the sample cards,
 * the joining of lists and the pictures and short names of characters. The cutscene test is one
 * sequence on one scene, so each step starts from the face that the step before has left.
 */
#include <gtest/gtest.h>

#include "assets/GameResourceManager.h"
#include "tests/FilledCache.h"
#include "tests/Waiting.h"
#include "tests/engine/Touch.h"
#include "ui/figures/Cutscene.h"
#include "ui/figures/SDCharacter.h"

using engine::Sprite;

TEST(Cutscene, ShowsItsCharacterThenCallsBack) {
    TouchScreen screen("<node name='Root' size='9 9'/>");
    const FilledCache cache;
    auto& effect = engine::Instantiate(engine::LoadTemplate("Effects/Prefabs/Battle_Screen_Cutscene_001"));
    // Unlike a plain pointer, this reference turns false when the scene is destroyed, which the
    // end of the test waits for.
    const engine::Ref<SkillCutsceneController> scene = effect.Get<SkillCutsceneController>();
    // Looks the figure up anew at each call and gives an empty sprite while there is none, as for
    // characters 0 and 999 below.
    const auto face = [&] {
        auto* model = scene->charaModelRoot->GetInChildren<CharacterModelMaterialController>();
        return model ? model->body->sprite : Sprite();
    };
    int ends = 0;
    scene->SetCallback([&] { ++ends; });

    scene->InstantiateCharaModel();
    EXPECT_FALSE(face()) << "nobody";
    scene->CharacterID = 999;
    scene->InstantiateCharaModel();
    EXPECT_FALSE(face()) << "somebody without pictures";
    scene->CharacterID = 3;
    scene->InstantiateCharaModel();
    scene->EyePatternChange(4);
    scene->EyePatternChange(10);
    EXPECT_EQ(face(), N7::GameResourceManager::Instance()->GetResource<Sprite>("battle/model_03", "strike"));
    auto& model = *scene->charaModelRoot->GetInChildren<CharacterModelMaterialController>();
    EXPECT_FALSE(model.weapon->IsActive()) << "it is in her hand";
    model.EyeUvSetter(0.5f, -0.5f);
    // The later offset replaces the earlier one: after (0.5, -0.5) the eyes at (0, -0.5) show face
    // 8.
    model.EyeUvSetter(0, -0.5f);
    EXPECT_EQ(face(), model.faces.at(8));
    // The eyes go back to zero first, so that the mouth alone decides the picture.
    model.EyeUvSetter(0, 0);
    model.MouthUvSetter(0.25f, -0.125f);
    EXPECT_EQ(face(), model.talking);
    EXPECT_TRUE(scene->charaModelRoot->Children().back()->Child("Body/Weapon")->IsActive());
    engine::Node& stage = engine::CreateNode("Draw");
    scene->CharacterModelLoad(&stage, 1, 3, true);
    EXPECT_FALSE(stage.Children().back()->Child("Body/Weapon")->IsActive()) << "in draws";

    // With the flag set the call must not end the scene. Once it is cleared the scene goes by
    // itself, without another call, and only then tells its callback.
    scene->debugFlag = true;
    scene->SelfDestroyer();
    EXPECT_EQ(ends, 0);
    scene->debugFlag = false;
    WaitUntil([&] { return !scene; }, 2.4);
    EXPECT_EQ(ends, 1);
}

TEST(Cutscene, FindsItsSampleCardsAndJoinsLists) {
    EXPECT_TRUE(CutsceneControllrtBase::CardImageLoad());
    EXPECT_TRUE(CutsceneControllrtBase::SampleCardImageLoad(3));
    EXPECT_FALSE(CutsceneControllrtBase::SampleCardImageLoad(4));

    std::vector list{1, 2};
    // Source and target are the same list. Growing a vector can move its elements, so the joining
    // must not go on reading from the old place.
    CutsceneControllrtBase::AddList(list, list);
    EXPECT_EQ(list, (std::vector{1, 2, 1, 2}));
    CutsceneControllrtBase::Nodes nodes(1), more(2);
    // A null list adds nothing, so the count is 1 + 0 + 2 = 3.
    CutsceneControllrtBase::AddGameobjectList(nodes, nullptr);
    CutsceneControllrtBase::AddGameobjectList(nodes, &more);
    EXPECT_EQ(nodes.size(), 3u);
}

TEST(SDCharacter, EverybodyHasAPicture) {
    for (const int64_t id : {1, 31, 33, 50, 55, 58, 102})
        EXPECT_TRUE(CutsceneControllrtBase::GetSdCharaImage(id)) << id;
    EXPECT_EQ(SDCharacterName::GetCharacterShortName(55), "55");
    // Characters 40 and 0 share the short name of character 1, while 55 has one of its own.
    EXPECT_EQ(SDCharacterName::GetCharacterShortName(40), SDCharacterName::GetCharacterShortName(1));
    EXPECT_EQ(SDCharacterName::GetCharacterShortName(0), SDCharacterName::GetCharacterShortName(1));
}
