/*
 * Draws a figure's face by choosing one whole sprite for both body and rim. Eye and mouth patterns
 * arrive as numbers, or as sheet offsets that are first turned into numbers. EyeSet and MouthSet
 * check and store them; ShowFace then combines the two and also decides whether the weapon shows.
 */
#include "ui/figures/CharacterModel.h"

#include <array>

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace {

using Patterns = std::array<engine::Vec2, 10>;

// An entry's index is its pattern number, so the order matters: {0.5, 0} is pattern 2.
constexpr Patterns eyePatterns{{{0, 0},
                                {0.25f, 0},
                                {0.5f, 0},
                                {0.75f, 0},
                                {0, -0.25f},
                                {0.25f, -0.25f},
                                {0.5f, -0.25f},
                                {0.75f, -0.25f},
                                {0.5f, -0.5f},
                                {0.75f, -0.5f}}};
constexpr Patterns mouthPatterns{{{0, 0},
                                  {0.25f, 0},
                                  {0, -0.125f},
                                  {0.25f, -0.125f},
                                  {0, -0.25f},
                                  {0.25f, -0.25f},
                                  {0.5f, -0.25f},
                                  {0, -0.375f},
                                  {0.25f, -0.375f},
                                  {0.5f, -0.375f}}};

constexpr int Strike = 4;  // of the patterns of the eyes

// -1 where none lies.
int PatternAt(const Patterns& patterns, engine::Vec2 offset) {
    // Exact comparison works because the fractions in both tables are exact in binary. The -1 for
    // an unknown offset is then refused by EyeSet and MouthSet.
    const auto found = std::ranges::find(patterns, offset);
    return found == patterns.end() ? -1 : static_cast<int>(found - patterns.begin());
}

}  // namespace

COMPONENT(CharacterModelMaterialController)

void CharacterModelMaterialController::Setup(bool isGacha) {
    if (!body)
        engine::LogWarning("Body NotFound.");
    if (faces.empty())
        engine::LogWarning("Eye NotFound.");
    if (!talking)
        engine::LogWarning("Mouth NotFound.");
    EyeSet(0);
    // ShowFace switches the weapon on by this flag; were it left true in a draw, the next change
    // of face would bring the weapon back.
    isArmed = !isGacha;
    SetWeaponShader(node, isGacha);
}

void CharacterModelMaterialController::DressLikeCard(int64_t cardImage) {
    auto& catalogue = *N7::GameResourceManager::Instance();
    const std::string bundle = N7::ArtId{N7::Art::CardCharacter, cardImage}.Bundle();
    // Card 0, or one whose bundle is empty, keeps the faces that the model has.
    if (!cardImage || catalogue.LoadAssetBundle(bundle).empty())
        return;
    // Places match those in faces: "happy" replaces faces[2]. The null leaves faces[3] alone, and
    // a sprite that is not found leaves its face as it was.
    constexpr const char* names[] = {"normal", "closed", "happy", nullptr, "strike"};
    for (size_t face = 0; face < std::min(std::size(names), faces.size()); ++face)
        if (names[face])
            if (const auto own = catalogue.GetResource<engine::Sprite>(
                    bundle, Format("card_cutin_{0:0000}_{1}", cardImage, names[face])))
                faces[face] = own;
    EyeSet(0);
}

void CharacterModelMaterialController::SetWeaponShader(engine::Node* parent, bool isGacha) {
    if (!parent || !isGacha)
        return;
    if (parent->name.starts_with("weapon") || parent->name.starts_with("Weapon"))
        parent->SetActive(false);
    // Goes on below hidden nodes too, and never switches a node back on.
    for (engine::Node* child : parent->Children())
        SetWeaponShader(child, isGacha);
}

void CharacterModelMaterialController::EyeSet(int pattern) {
    // The limit is the number of faces the model has, so that faces[eyeSet] stays in range in
    // ShowFace.
    if (pattern < 0 || pattern >= std::ssize(faces))
        return;
    eyeSet = pattern;
    ShowFace();
}

void CharacterModelMaterialController::MouthSet(int pattern) {
    if (pattern < 0 || pattern >= std::ssize(mouthPatterns) || !talking)
        return;
    mouthSet = pattern;
    ShowFace();
}

void CharacterModelMaterialController::EyeUvSetter(float uvx, float uvy) {
    EyeSet(PatternAt(eyePatterns, {uvx, uvy}));
}

void CharacterModelMaterialController::MouthUvSetter(float uvx, float uvy) {
    MouthSet(PatternAt(mouthPatterns, {uvx, uvy}));
}

void CharacterModelMaterialController::ShowFace() {
    if (weapon)
        weapon->SetActive(isArmed && eyeSet != Strike);
    // Eyes 0 with mouth 3 show the talking sprite; eyes 2 show faces[2]. A return to eyes 0 shows
    // talking again, because mouthSet is kept meanwhile.
    if (body && !faces.empty())
        body->sprite = rim->sprite = eyeSet == 0 && mouthSet > 0 ? talking : faces[eyeSet];
}

void CharacterModelMaterialController::SetRim(float light) {
    rim->color.a = light;
}
