/*
 * Draws one charm with its picture, level bar, cost, status value, skill and the offer of its next
 * level. Both SetData overloads share CommonProcess and SetSkillData; the one for a player's charm
 * adds the numbers and, for an enhancement result, compares them with the old data. The picture
 * moves in two stages: a tween sequence drops it in, then OnUpdate lets it drift around the
 * resting place kept in imageAlign. Long skill texts scroll in a loop that SetSKillText restarts
 * by calling itself.
 */
#include "features/common/AccessoryDetailView.h"

#include <cmath>
#include <numbers>

#include "app/MotionUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/ResourceUtil.h"
#include "assets/SEList.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/DataStore.h"
#include "data/rules/GameConstants.h"
#include "data/rules/LogicUtil.h"
#include "features/common/SkillInfoDisplay.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7;
using namespace N7::Data;
using engine::Ease;
using Utils::MotionUtil;
using Utils::ResourceUtil;

COMPONENT(AccessoryDetailView)

namespace {

constexpr float typingSeconds = 0.5f;
constexpr float driftSpeed = 0.025f;  // radians a frame
constexpr engine::Vec2 driftReach{70, 11};

// Stops the tween still at work on this text, so that a second call within the half second does
// not leave two of them writing to it.
void Type(engine::Text& text, const std::string& words) {
    engine::KillTweens(&text);
    MotionUtil::InputTextById(&text, words, typingSeconds);
}

// One on offer may be the player's already, and each further one is a copy of his.
AccessoryData PlayersCopy(const AccessoryData& shown) {
    // Matched by master_id, since the id of one on offer says nothing about the player's own. The
    // first match wins; with no list or no match the shown data stands in.
    if (const auto owned = DataStore::AccessoryData())
        for (const auto& [id, charm] : *owned)
            if (charm->master_id == shown.master_id)
                return *charm;
    return shown;
}

engine::Tween Pop(engine::Node& node) {
    node.SetScale({2, 2, 1});
    return engine::ScaleTo(&node, 1, 1.5f).With(Ease::OutBounce);
}

}  // namespace

void AccessoryDetailView::SetData(const AccessoryData& data, bool isEnhanceResult,
                                  const AccessoryData* oldData) {
    const auto m = data.MasterData();
    // Outside a result, or without old data, the charm is compared with itself: every change is
    // zero and the labels for changes stay hidden.
    const AccessoryData& old = isEnhanceResult && oldData ? *oldData : data;
    CommonProcess(*m);
    if (!isEnhanceResult)
        SetImage(*m, true);
    SetLevel(data, isEnhanceResult);
    SetSkillData(*m, data.level, isEnhanceResult);
    SetSupportCost(data, old);
    SetStatus(data, old);
    SetEnhanceInfo(data);
    if (isEnhanceResult)
        SetBraveCoin(old);
}

void AccessoryDetailView::SetData(const MasterAccessoryData& m, bool isActive) {
    CommonProcess(m);
    SetImage(m, isActive);
    lvBase->SetActive(false);
    // A reward has no level of its own, so its skill is described at level 1.
    SetSkillData(m, 1, false);
    statusBase->SetActive(false);
    SetDisplayMode(AccessoryThumbnail::DisplayMode::Gacha);
}

void AccessoryDetailView::CommonProcess(const MasterAccessoryData& m) {
    rarityImage->sprite = ResourceUtil::GetRarityIcon(m.rarity);
    elementImage->sprite = ResourceUtil::GetElementIcon(m.element, ResourceUtil::Size::M);
    skillInfoBoard->SetIndex(m.IndexElement());
    detailBoard->SetIndex(m.IndexRarity());
    Type(*nameTxt, OrEmpty(m.name));
    engine::FadeTo(rarityImage, 1, 0.5f).With(Ease::Linear);
}

// --- The picture

void AccessoryDetailView::SetImage(const MasterAccessoryData& m, bool playMotion) {
    engine::Node& picture = GameResourceManager::Instance()->GetAccessoryImage(m.unique_id, mainImage->node);
    // Read before DropIn shifts the node, because both the drop and the drift are measured from
    // here.
    imageAlign = mainImage->node->At();
    for (auto* graphic : picture.GetAllInChildren<engine::Graphic>(true))
        graphic->color = playMotion ? ColorPreset::White : engine::Color(0.5f, 0.5f, 0.5f, 1);
    // Without the drop nothing raises phaseVerocity, which is zero on a fresh view, so OnUpdate
    // leaves the picture still.
    if (playMotion)
        DropIn();
}

void AccessoryDetailView::DropIn() {
    engine::Node* picture = mainImage->node;
    picture->SetAt({imageAlign.x, imageAlign.y + 120});
    picture->SetScale({0.95f, 1.05f, 1});
    // The slide starts 120 away from the resting place, overshoots it by 20 and then settles. The
    // scale follows like something soft: narrow and tall on the way, 1.1 by 0.9 around the
    // landing, and back to 1.
    engine::Sequence(picture)
        .Append(engine::SlideYTo(picture, imageAlign.y - 20, 0.7f))
        .Insert(0.3f, engine::ScaleTo(picture, {1.1f, 0.9f, 1}, 0.6f).With(Ease::InOutSine))
        .Append(engine::SlideYTo(picture, imageAlign.y, 0.6f).With(Ease::OutQuart))
        .Join(engine::ScaleTo(picture, 1, 1.2f).With(Ease::OutBack))
        .Append([this] {
            // With these phases the cosine and the sine are both 0, so the drift sets out from the
            // resting place without a jump. The speed then grows from 0 to driftSpeed within a
            // second.
            phase = {std::numbers::pi_v<float> / 2, 0};
            engine::Animate(this, 0.0f, driftSpeed, 1, [this](float speed) { phaseVerocity = speed; });
        });
}

void AccessoryDetailView::OnUpdate() {
    if (phaseVerocity <= 0)
        return;
    mainImage->node->SetAt(
        {imageAlign.x + driftReach.x * std::cos(phase.x), imageAlign.y + driftReach.y * std::sin(phase.y)});
    // The second phase runs twice as fast as the first, which bends the path into a figure of
    // eight, 70 to either side and 11 up and down. At full speed one round takes 2π / 0.025, about
    // 251 frames.
    phase = phase + engine::Vec2{phaseVerocity, 2 * phaseVerocity};
}

// --- Level and values

void AccessoryDetailView::SetLevel(const AccessoryData& data, bool isEnhanceResult) {
    lvTxt->text = Format(isEnhanceResult ? "<color=#E95295FF>{0}</color>" : "{0}", data.level);
    if (isEnhanceResult)
        Pop(*lvTxt->node);
    lvMaxTxt->text = Format("/{0}", data.MasterData()->max_level);

    engine::Node* bar = lvFill->node;
    const float full = bar->Parent()->Size().x;
    // An earlier growth of the bar would otherwise go on setting its width, even over the full
    // size given at the top level.
    engine::KillTweens(bar);
    // Bar and count show the copies the player owns, while the level text above stays with the
    // charm that is shown.
    const AccessoryData own = PlayersCopy(data);
    lvFill->color = own.IsLevelMax() ? ColorPreset::Pink : ColorPreset::Yellow;
    potentialTxt->text =
        Format("{0}/{1}", own.quantity, own.IsLevelMax() ? "-" : ToText(own.next_quantity));
    if (own.IsLevelMax())
        return bar->SetSize({full, bar->Size().y});
    // Reached only below the top level, where there is a next quantity to divide by. With a parent
    // 200 wide, 3 of 4 copies grow the bar to 150, and 6 of 4 are clamped to 200.
    const float share = static_cast<float>(own.quantity) / static_cast<float>(own.next_quantity);
    MotionUtil::FromToWidth(bar, 0, std::clamp(share, 0.0f, 1.0f) * full, 0.5f, Ease::OutQuad);
}

void AccessoryDetailView::SetSupportCost(const AccessoryData& data, const AccessoryData& old) {
    // Only the plus is added by hand, as a negative number brings its own sign: a cost of 12 after
    // 10 gives (+2), 8 after 10 gives (-2).
    const int64_t change = int64_t{data.cost} - old.cost;
    Type(*supportCostNum, ToText(data.cost));
    supportCostReducedNum->text = Format("({0}{1:N0})", change >= 0 ? "+" : "", change);
    supportCostReducedNum->node->SetActive(change != 0);
}

// A charm gives one of the two.
void AccessoryDetailView::SetStatus(const AccessoryData& data, const AccessoryData& old) {
    const bool givesLife = data.hit_point != 0;
    // The field is picked once, so that the value and its change come from the same one. A charm
    // with hit_point 120 after 100 shows 120 and (+20); one without hit points is shown by its
    // attack.
    const auto value = givesLife ? &AccessoryData::hit_point : &AccessoryData::attack;
    const int64_t change = int64_t{data.*value} - old.*value;
    statusTitle->text = givesLife ? "HP：" : "ATK：";
    Type(*statusNum, ToText(data.*value));
    statusIncrease->text = Format("(+{0:N0})", change);
    statusIncrease->node->SetActive(change != 0);
}

// --- The skill

void AccessoryDetailView::SetSkillData(const MasterAccessoryData& m, int level, bool isEnhanceResult) {
    const auto skill = MasterDataStore::GetPassiveSkillData(m.skill_id);
    const std::string name = skill ? skill->ReplaceInfo(skill->name, level) : "";
    const std::string description = skill ? skill->ReplaceInfo(skill->detail, level) : "";
    skillNameTxt->color = skillInfoTxt->color = isEnhanceResult ? ColorPreset::Sakura : engine::Color();
    Type(*skillNameTxt, name);
    SetSKillText(description);
    // Ended before the check for a missing skill, or a tap could still open the skill of the charm
    // shown before.
    skillDetailTap.End();
    if (!skill)
        return;
    // Clicks count only after a tenth of a second, and of those within one second just the first
    // passes, so a double tap opens one dialog.
    const auto taps = engine::RealTimer(0.1).Follow([this] { return skillDetailHitArea->Clicked(); });
    skillDetailTap =
        taps.ThrottleFirst(1).Subscribe(this, [=, this] { OpenSkill(name, description, level); });
}

// Words that are too long for their window pass through it, again and again.
void AccessoryDetailView::SetSKillText(const std::string& description) {
    engine::Node* line = skillInfoTxt->node;
    // The old scroll goes first, since its last step would bring the old description back.
    skillMotion.Kill();
    skillInfoTxt->text = description;
    // Measured with the whole description in place, before begin() types it out bit by bit.
    const float width = skillInfoTxt->PreferredSize().x;
    line->SetSize({width, line->Size().y});
    const auto begin = [this, line, description] {
        line->SetAt({0, line->At().y});
        Type(*skillInfoTxt, description);
    };
    begin();
    // Keeps a margin of 40: in a window 400 wide, a text of up to 360 stands still.
    if (width <= line->Parent()->Size().x - 40)
        return;
    const auto pass = [line](float x) { line->SetAt({x, line->At().y}); };
    // A pass takes 18 seconds whatever the length, so longer texts run faster; one 900 wide moves
    // 50 a second. The last step calls this method again, which builds the next sequence, and so
    // on until another description replaces it.
    skillMotion = engine::Sequence(line)
                      .Insert(3, engine::Animate(line, 0.0f, -width, 18, pass).With(Ease::Linear))
                      .Interval(1)
                      .Append([this, description] { SetSKillText(description); });
}

void AccessoryDetailView::OpenSkill(const std::string& name, const std::string& description, int level) {
    // Holds its own copy of the list and does not touch the view, so the close handler does not
    // depend on the view still being there.
    const auto showGraphics = [graphics = accessoryGraphics](bool shown) {
        for (const auto& graphic : graphics)
            if (graphic)
                graphic->SetActive(shown);
    };
    Dialog<SkillInfoDisplay>(ModalCreatorTemplatesName::SkillDetailsDialog, [=](SkillInfoDisplay& skill) {
        skill.SetData(SkillCategory::Support, name, description, level, Element::All);
        showGraphics(false);
    })->OnClose([showGraphics] { showGraphics(true); });
}

// --- The next level

void AccessoryDetailView::SetEnhanceInfo(const AccessoryData& data) {
    const bool canRise = !data.IsLevelMax() && data.CanEnhancement();
    // Comes before Offer because it hides coinInfo, which Offer shows again if the charm can rise.
    Reset();
    particleItem->SetActive(canRise);
    coinInfo->SetData(data.money);
    Offer(canRise);
}

void AccessoryDetailView::Offer(bool offered) {
    coinInfo->node->SetActive(offered);
    submitButton->node->SetActive(offered);
}

// Other modes leave the offer as it stands.
void AccessoryDetailView::SetDisplayMode(AccessoryThumbnail::DisplayMode mode) {
    if (mode == AccessoryThumbnail::DisplayMode::Gacha)
        Offer(false);
}

// The next SetData for a player's charm brings the close button back through Reset, and a result
// also turns the coins on again.
void AccessoryDetailView::ShowEffect() {
    Offer(false);
    closeButton->node->SetActive(false);
    braveCoinBase->SetActive(false);
}

void AccessoryDetailView::Reset() {
    coinInfo->node->SetActive(false);
    closeButton->node->SetActive(true);
}

void AccessoryDetailView::SetBraveCoin(const AccessoryData& old) {
    braveCoinBase->SetActive(true);
    Sound::Conductor::PlaySE(Sound::SEList::system_se_007);
    Sound::Conductor::PlaySE(Sound::SEList::system_se_008);
    // Counted from `old`, which is the new data itself when the caller had none.
    braveCoinLabel->text = Format("x{0}", Utils::LogicUtil::GetBraveCoinByAccessoryEnhacement(old));
    braveCoinLabel->node->SetScale({1, 0, 1});
    braveCoinImage->color = ColorPreset::Clear;
    Pop(*braveCoinImage->node);
    engine::ColorTo(braveCoinImage, engine::Color(), 0.4f);
    // The label starts without height and unfolds after 0.6 seconds, when the coin's colour has
    // arrived at 0.4 but its bounce of 1.5 seconds still runs.
    engine::ScaleTo(braveCoinLabel->node, 1, 0.2f).With(Ease::OutBack).Delayed(0.6f);
}
