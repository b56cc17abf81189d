#pragma once

#include <string>
#include <vector>

#include "data/api/Quests.h"
#include "data/master/SkillTables.h"

namespace Battle {

// The names of all that one battle needs, each once, in the order of loading.
class BattleLoadList {
public:
    struct Picture {
        std::string bundle, name;
    };
    struct CutIn {
        int64_t cardId = 0;  // 0: its user's own
        int cutsceneId = 0;  // 0: none, or its user's own
        bool operator==(const CutIn&) const = default;
    };

    // Throws when a card or an accessory of the deck has no row.
    explicit BattleLoadList(const N7::Entities::ITransactionUpdate& quest,
                            const std::vector<std::string>& tutorialImages = {});

    std::vector<std::string> bundles;
    std::vector<std::string> voiceSheets;
    std::vector<Picture> sprites;      // of the pairs, who stand there from the first moment
    std::vector<Picture> strays;       // their drawings, which are templates
    std::vector<std::string> effects;  // of all skills
    std::vector<CutIn> cutIns;         // what parts of skills name, and the cards of enemies

private:
    using PassiveSkills = std::vector<N7::Data::PassiveSkill>;

    void AddDeck(const N7::Data::BattleDeck& deck);
    void AddEverybody();
    void AddCard(const N7::Data::BattleCardData& card);
    void AddFighter(const N7::Data::CardBaseInfo& fighter);
    void AddAccessory(const N7::Data::Accessorie& accessory);
    void AddCardImage(int64_t cardId);
    void LoadPassiveCutinCardImage(const PassiveSkills& skills);
    void AddBoss(const N7::Data::EnemyBossData& boss);
    std::string CharaLoadSet(int characterType);
    void VertexLoadSet(int enemyType);

    void AddSkillsOf(const N7::Data::BattleDeck& deck);
    void AddSkillsOf(const N7::Data::EnemyData& enemy);
    void AddActiveSkill(int64_t skillId);
    void AddPassiveSkill(int64_t skillId);
    void AddPassiveSkills(const PassiveSkills& skills);
    void AddCutInsOf(const std::vector<N7::Data::SkillPartSet>& parts);
    void AddEffect(const std::optional<std::string>& name);
};

}  // namespace Battle
