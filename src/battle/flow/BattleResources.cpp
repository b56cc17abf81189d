/*
 * Frees what the menus held and brings in the bundles, cue sheets and sprites of a battle. The
 * coroutines give the frame back between portions, so the game goes on drawing. The heavy part
 * collects sprites from cards, effects, layouts and cut-ins in one Pictures object, decodes each
 * distinct picture once and then stays suspended to hold them. A missing bundle ends LoadBundles
 * with an exception, whereas the heavy part logs it and goes on.
 */
#include "battle/flow/BattleResources.h"

#include <set>

#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/NavigatorTextureContainer.h"
#include "assets/ResourceController.h"
#include "assets/ResourceUtil.h"
#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "battle/hud/cutins/BattleCutinController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/kernel/PlainViews.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "engine/base/Log.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Preload.h"
#include "engine/scene/Layout.h"
#include "ui/figures/CharacterModel.h"
#include "ui/figures/Puppet.h"

using namespace N7::Sound;
using engine::NextFrame;
using N7::Data::CardRarity;
using N7::Data::MasterDataStore;

namespace Battle {
namespace {

constexpr int InOneFrame = 6;  // pictures that are decoded

N7::GameResourceManager& Catalogue() {
    return *N7::GameResourceManager::Instance();
}

void LoadEffects(std::string_view kind, int first, int last) {
    // Both ends are included and the number is padded to three digits: "Hit", 1, 4 loads
    // Battle_Common_Hit_001 to Battle_Common_Hit_004.
    for (int number = first; number <= last; ++number)
        ResourceController::ResourcesLoad(Format("Effects/Prefabs/Battle_Common_{0}_{1:000}", kind, number));
}

// All that may be drawn in a battle and is not there from its first frame.
class Pictures {
public:
    void AddCommon() {
        for (const char* folder : {"battle/digits", "battle/words", "battle/fx", "battle/field", "battle/hud",
                                   "battle/status", "battle/cutin"})
            std::ranges::copy(ResourceController::ResourcesLoadAll<engine::Sprite>(folder),
                              std::back_inserter(all));
        for (const char* layout : {"Battle/Hud/Hud", "Battle/Hud/SAButton", "Battle/Hud/HpBar",
                                   "Battle/Announcement", "Prefabs/Battle/BattleMain/PlayerCharaView"})
            Add(engine::FindTemplate(layout));
        // Numbers are simply tried from 1 up. Where no template exists, Add gets null and skips
        // it, so gaps in the numbering do no harm.
        for (const char* kind :
             {"Common_Common", "Common_Hit", "Common_Death", "Common_Unit", "Screen_Common"})
            for (int number = 1; number <= MostOfAKind; ++number)
                Add(engine::FindTemplate(Format("Effects/Prefabs/Battle_{0}_{1:000}", kind, number)));
    }

    void AddPortraitsOf(const N7::Data::BattleCardData& card) {
        AddPortraits(card.base_info.master_id);
        // Supporter and assist are optional, and so is the base_info of each.
        for (const auto& helper : {card.supporter, card.assist})
            if (helper && helper->base_info)
                AddPortraits(helper->base_info->master_id);
        if (card.assist && card.assist->base_info)  // she is introduced before she fights
            if (const auto assist = BattleUtil::FindCard(card.assist->base_info->master_id))
                all.push_back(Catalogue().GetCardCharacterImage(assist->image_id));
    }

    void AddCutsceneOf(const N7::Data::BattleCardData& card) {
        const auto skill =
            card.active_skill ? MasterDataStore::GetActiveSkillData(card.active_skill->id) : nullptr;
        // Without an active skill, its row or a prefab of its own, the name stays empty. The
        // card's character type serves as the cutscene id.
        AddCutIn({card.base_info.master_id, static_cast<int>(card.base_info.character_type)},
                 skill ? skill->ur_cutscene_prefab.value_or("") : "");
    }

    void AddCutIn(const BattleLoadList::CutIn& cutIn, const std::string& uniqueCutscene = {}) {
        // Either half may be missing. An id of 0 for the card skips the portraits, and a cutscene
        // id below 1 ends here with the portraits alone. With card 0 and cutscene 5, the model and
        // cutscene 5 are added at rarity R.
        const auto card = cutIn.cardId > 0 ? AddPortraits(cutIn.cardId) : nullptr;
        if (cutIn.cutsceneId < 1)
            return;
        Add(Catalogue().GetCharacterModel(cutIn.cutsceneId));
        Add(BattleCutinController::FindCutscene(
            {.cutsceneID = cutIn.cutsceneId,
             .cardRarity = card ? CardRarity{card->rarity} : CardRarity::R,
             .uniqueCutSceneTemplateName = uniqueCutscene}));
    }

    void AddSprite(const std::string& bundle, const std::string& name) {
        all.push_back(Catalogue().GetResource<engine::Sprite>(bundle, name));
    }

    void AddStray(const BattleLoadList::Picture& stray) {
        Add(Catalogue().GetResource<engine::Node>(stray.bundle, stray.name));
        // The node goes by the full name, the sprite by what follows the first underscore: "a_b_c"
        // gives "b_c". Without an underscore, npos + 1 wraps to 0 and the whole name is used.
        AddSprite(stray.bundle, stray.name.substr(stray.name.find('_') + 1));
    }

    void Add(const engine::Node* original) {
        if (!original)
            return;
        std::ranges::copy(engine::SpritesIn(*original), std::back_inserter(all));
        // The faces are listed by the model's controller, so they are added beside the sprites
        // found in the node.
        if (const auto* model = original->Get<CharacterModelMaterialController>())
            all.insert(all.end(), model->faces.begin(), model->faces.end());
    }

    // They stay decoded while this object lives.
    engine::Routine Decode() const {
        // Pictures that are still loading are waited for before the first one is decoded.
        while (engine::ArePicturesLoading())
            co_await NextFrame{};
        std::set<const engine::Picture*> done;
        for (const engine::Sprite& sprite : all) {
            // Several sprites can share one picture. The set goes by the picture's address, so
            // each is decoded once; empty sprites are skipped.
            if (!sprite || !done.insert(&*sprite->picture).second)
                continue;
            sprite->picture->Preload();
            // The set's size counts distinct pictures, not sprites. With 14 of them the frame is
            // given back after the 6th and the 12th, and the last 2 follow in a third.
            if (done.size() % InOneFrame == 0)
                co_await NextFrame{};
        }
    }

private:
    // The large one of banners and the small one of notices. Tells the card's row, if there is one.
    N7::Data::Row<N7::Data::MasterCardData> AddPortraits(int64_t cardId) {
        // An unknown id adds nothing and returns an empty row, which AddCutIn takes as rarity R.
        const auto card = BattleUtil::FindCard(cardId);
        if (card) {
            all.push_back(Catalogue().GetCardStrikeImage(card->image_id));
            all.push_back(Catalogue().GetSDCharacterImage(card->character_id));
            all.push_back(Puppet::ClothesOf(card->image_id));
        }
        return card;
    }

    // The highest number that AddCommon tries. An effect numbered 28 would not be decoded ahead
    // unless this is raised.
    static constexpr int MostOfAKind = 27;
    std::vector<engine::Sprite> all;
};

}  // namespace

// Does not ask for plain views, unlike the functions that load.
void BattleResources::UnloadMenus() {
    Conductor::RemoveCueSheet("common_bgm");
    SoundUtil::RemoveSystemVoiceCueSheet();
    N7::Utils::ResourceUtil::UnloadAll();
    N7::Utils::NavigatorTextureContainer::UnLoadNavigatorTexture();
    Catalogue().UnloadAllAssetBundles();
}

void BattleResources::AddCueSheets() {
    if (UsePlainViews())
        return;
    // The sound object and the Conductor are set up before the first sheet is added.
    MenuItem::CreateSoundObject();
    Conductor::Initialize();
    for (const char* sheet : {"battle_bgm", "battle_se", "adv_bgm"})
        SoundUtil::AddCueSheet(sheet);
}

// The list is taken by value: the coroutine is suspended between bundles, and a reference could
// outlive the caller's vector.
engine::Routine BattleResources::LoadBundles(std::vector<std::string> bundles) {
    for (const std::string& bundle : bundles) {
        // An empty result means that the bundle is missing. The exception leaves the rest of the
        // list unloaded.
        if (!UsePlainViews() && Catalogue().LoadAssetBundle(bundle).empty())
            throw engine::DataError("unknown assetBundle. " + bundle);
        co_await NextFrame{};
    }
}

void BattleResources::VoiceSetting(const std::vector<std::string>& sheets) {
    if (UsePlainViews())
        return;
    for (const std::string& sheet : sheets)
        SoundUtil::AddCueSheet(sheet);
}

engine::Routine BattleResources::PreloadAssets(std::vector<BattleLoadList::Picture> sprites) {
    for (const auto& sprite : sprites) {
        // The result is dropped, as the call is made for the loading alone.
        if (!UsePlainViews())
            Catalogue().GetResource<engine::Sprite>(sprite.bundle, sprite.name);
        co_await NextFrame{};
    }
}

engine::Routine BattleResources::PreloadHeavyAssets(N7::Data::BattleDeck deck, BattleLoadList list) {
    if (UsePlainViews())
        co_return;
    // The 18 effects are spread over three frames: 4, then 7, then 4 hits with 3 deaths.
    LoadEffects("Common", 1, 4);
    co_await NextFrame{};
    LoadEffects("Common", 5, 11);
    co_await NextFrame{};
    LoadEffects("Hit", 1, 4);
    LoadEffects("Death", 2, 4);
    co_await NextFrame{};

    // Lives in the coroutine's frame, so the sprites are held until the routine ends or is
    // dropped.
    Pictures pictures;
    for (const auto& card : deck.cards) {
        pictures.AddPortraitsOf(*card);
        co_await NextFrame{};
        pictures.AddCutsceneOf(*card);
        co_await NextFrame{};
    }
    for (const std::string& effect : list.effects) {
        // The bundle must be loaded before its effect can be looked up. A bundle that loads but
        // holds no such effect is passed over without a message.
        if (Catalogue().LoadAssetBundle("battle/" + effect).empty()) {
            engine::LogError("battle/" + effect + " load failed");
        } else if (const engine::Node* original = Catalogue().GetBattleAttackCommonEffect(effect)) {
            pictures.Add(original);
            co_await NextFrame{};
        }
    }
    pictures.AddCommon();
    for (const auto& sprite : list.sprites)
        pictures.AddSprite(sprite.bundle, sprite.name);
    for (const auto& cutIn : list.cutIns)
        pictures.AddCutIn(cutIn);
    for (const auto& stray : list.strays)
        pictures.AddStray(stray);
    // Decoding waits until everything is gathered, so a picture shared by cards, effects and
    // layouts is recognised as the same one.
    co_await pictures.Decode();
    engine::LogDebug("finished PreloadHeavyAssets");
    co_await engine::Seconds(std::numeric_limits<float>::max());  // holds the pictures until the battle ends
}

}  // namespace Battle
