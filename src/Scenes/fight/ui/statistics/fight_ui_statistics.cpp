/*
 * Keeps rows of damage and defence bars, and a few lines of text, in step with a running fight.
 * The panel's Initialize has both halves hand the current party to their poolers; from then on
 * nothing is pushed, and the Frame methods poll Records() and fight_manager::ins anew. Rows have a
 * Frame of their own, so the panel does not drive them, and their widths are set directly with no
 * easing. fight_manager::ins and its actors must exist by the panel's first Frame.
 */
#include "Scenes/fight/ui/statistics/fight_ui_statistics.h"

#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/ui/statistics/HPRates.h"
#include "Scenes/fight/ui/statistics/Rows.h"
#include "Utilities/Prefabs/PrefabPoolerComp.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

using statistics_rows::Records;

// A hero's damage as a bar within a bar: the root's width compares the hero with the best one, and
// the two images inside divide that width between default attacks and skills.
class fight_ui_statistics_damage_object : public KervoPrefabElement {
 public:
  FIELDS(KervoPrefabElement, text_heroName, text_totalDamage, text_defaultAtkCrit, damageBarRoot, img_damageBarDefault,
         img_damageBarSkill);

  void Initialize(const Value& value) override {
    KervoPrefabElement::Initialize(value);
    hero_data = value.As<data_character_element>();
    text_heroName->SetText(hero_data->name);
    text_totalDamage->SetText("0");
    text_defaultAtkCrit->SetText(CriticalText());
    // Frame shrinks the very rect measured here, so the widest size seen is kept. If the row is
    // initialised again while its bar stands at 100 of 400, the full width stays 400.
    damageBarRootWidth = std::max(damageBarRootWidth, damageBarRoot->Size().x);
  }

  void Frame() override {
    const float total = Records().GetHeroTotalAttackDamageAmount(hero_data);
    const float best = Records().GetHeroMaxTotalAttackDamageAmount();
    // With a total of 50, a best of 200 and a full width of 400 the root becomes 100 wide.
    statistics_rows::SetWidth(*damageBarRoot, ShareOf(total, best) * damageBarRootWidth);
    // The root is already scaled, so the fills are shares of the hero's own total: 30 of 50 fills
    // 0.6.
    img_damageBarDefault->SetFillAmount(ShareOf(Records().GetHeroDefaultAttackDamageAmount(hero_data), total));
    img_damageBarSkill->SetFillAmount(ShareOf(Records().GetHeroSkillAttackDamageAmount(hero_data), total));
    // Rounds to two decimals by way of whole hundredths: 12.346 becomes 1235 and then 12.35.
    text_totalDamage->SetText(FormatNumber(std::nearbyint(total * 100.0) / 100));
    text_defaultAtkCrit->SetText(CriticalText());
  }

 private:
  // Covers default attacks, not skills, and gives 0% before the first attack instead of dividing
  // by zero. 3 criticals in 8 attacks read "38% [3/8]"; nearbyint sends halves to the even number
  // by default, so 1 in 8 reads 12%.
  std::string CriticalText() const {
    const int attacks = Records().GetHeroTotalDefaultAttackCount(hero_data);
    const int criticals = Records().GetHeroTotalDefaultAttackCriticalCount(hero_data);
    return Format("{0}% [{1}/{2}]", attacks == 0 ? 0 : std::nearbyint(100.0 * criticals / attacks), criticals, attacks);
  }

  fight_statistics::Hero hero_data = nullptr;
  Ref<engine::Text> text_heroName, text_totalDamage, text_defaultAtkCrit;
  Ref<engine::RectTransform> damageBarRoot;
  Ref<engine::Image> img_damageBarDefault, img_damageBarSkill;
  float damageBarRootWidth = 0;
};
REGISTER_CLASS(fight_ui_statistics_damage_object);

class fight_ui_statistics_defense_object : public KervoPrefabElement {
 public:
  FIELDS(KervoPrefabElement, text_heroName, trans_parent, trans_health, trans_shield, trans_defence, trans_heal,
         text_health, text_shield, text_defence, text_heal, text_original);

  void Initialize(const Value& value) override {
    KervoPrefabElement::Initialize(value);
    hero_data = value.As<data_character_element>();
    text_heroName->SetText(hero_data->name);
    // Draws the row at once, so a pooled row does not show its previous hero's figures until the
    // next frame.
    Frame();
  }

  void Frame() override {
    Show(*trans_health, *text_health, Records().GetHeroHealthAmount(hero_data));
    Show(*trans_shield, *text_shield, Records().GetHeroShieldAmount(hero_data));
    Show(*trans_defence, *text_defence, Records().GetHeroDefenceAmount(hero_data));
    Show(*trans_heal, *text_heal, Records().GetHeroHealAmount(hero_data));
    Write(*text_original, Records().GetHeroTotalDefenceDamageAmount(hero_data));
  }

 private:
  // Zero is written as nothing, so a bar without width carries no stray number.
  static void Write(engine::Text& text, float amount) {
    text.SetText(amount == 0 ? "" : BigNumToString::ToString_BigNum(amount));
  }

  // Scales against the highest defence total, not the hero's own, so rows can be compared: 30 of
  // 120 on a parent 200 wide gives 50. The parent is never resized here, so its width can be read
  // afresh each time.
  void Show(engine::RectTransform& bar, engine::Text& text, float amount) const {
    statistics_rows::SetWidth(bar,
                              ShareOf(amount, Records().GetMaxTotalDefenseDamageAmount()) * trans_parent->Size().x);
    Write(text, amount);
  }

  fight_statistics::Hero hero_data = nullptr;
  Ref<engine::RectTransform> trans_parent, trans_health, trans_shield, trans_defence, trans_heal;
  Ref<engine::Text> text_heroName, text_health, text_shield, text_defence, text_heal, text_original;
};
REGISTER_CLASS(fight_ui_statistics_defense_object);

class fight_ui_statistics_damage : public Component {
 public:
  FIELDS(Component, logDamageStatObjectPooler, damageStatObjectParent);

  void Initialize() {
    logDamageStatObjectPooler->ClearAndPool(statistics_rows::Party());
    // Has to follow the pooling, as it collects the rows now below the parent. The pointers do not
    // own the rows and are gathered again on each Initialize.
    damageStatObjects = damageStatObjectParent->GetAllBelow<fight_ui_statistics_damage_object>();
  }

  Ref<PrefabPoolerComp> logDamageStatObjectPooler;
  Ref<Node> damageStatObjectParent;
  std::vector<fight_ui_statistics_damage_object*> damageStatObjects;
};
REGISTER_CLASS(fight_ui_statistics_damage);

class fight_ui_statistics_defense : public Component {
 public:
  FIELDS(Component, logDefenseStatObjectPooler);

  void Initialize() {
    logDefenseStatObjectPooler->ClearAndPool(statistics_rows::Party());
    // Searches below the pooler's own node, whereas the damage half looks under a separate parent.
    defenseStatObjects = logDefenseStatObjectPooler->GetNode().GetAllBelow<fight_ui_statistics_defense_object>();
  }

  Ref<PrefabPoolerComp> logDefenseStatObjectPooler;
  std::vector<fight_ui_statistics_defense_object*> defenseStatObjects;
};
REGISTER_CLASS(fight_ui_statistics_defense);

namespace {

// Builds two lines, or three on a mining floor. The second is labelled by whether the fight has a
// boss, and a rate of 0.456 reads "45.6%". The floor style may be null, which counts as not
// mining.
std::string LifeLeftStringBuilder() {
  const fight_manager& fight = *fight_manager::ins;
  std::string text = Format("Hero:{0:0.#%}\n{1}:{2:0.#%}", Records().GetHeroHPLeftRate(),
                            fight.actors->Get_firstBoss() ? "Boss" : "Enemies", Records().GetEnemyHPLeftRate());
  const data_floorstyle_element* floor = fight.fightData->floorStyle;
  if (floor && floor->floorType == FloorType::Mining) {
    text += Format("\nDefObj:{0:0.##%}", Records().GetDefenceObjectHPLeftRate());
  }
  return text;
}

// Gives one line per main hero as code, current health, shield and maximum, such as
// "code:80(+15)/100". An actor that is not a character has no code, so its line begins with the
// colon.
std::string HealthOfEachHero() {
  std::string lines;
  for (const fight_actor_animate* hero : fight_manager::ins->actors->GetMainHeroes()) {
    const auto* character = dynamic_cast<const fight_actor_animate_character*>(hero);
    lines += Format("{0}:{1}(+{2})/{3}\n", character ? character->characterCode : "", hero->hpNow(),
                    hero->hpHandler->shield_total_amount(), hero->hpHandler->hp_max());
  }
  return lines;
}

}  // namespace

DESCRIBE(fight_ui_statistics, Component, TotalPlayTimeText, CurrentFloorPlayTime, text_LifeLeftRate, text_LifeLeftStats,
         text_totalDPS, damage_stats, defenseStats);

// The party is read once here, so the rows do not follow later changes to it until this runs
// again.
void fight_ui_statistics::Initialize() {
  damage_stats->Initialize();
  defenseStats->Initialize();
}

void fight_ui_statistics::Frame() {
  TotalPlayTimeText->SetText(Format("Total Play Time : {0:F2}", Records().play_time()));
  CurrentFloorPlayTime->SetText(Records().floor_name() + Format(" : {0:F2}", Records().play_time()));
  text_LifeLeftRate->SetText(LifeLeftStringBuilder());
  text_LifeLeftStats->SetText(HealthOfEachHero());
  text_totalDPS->SetText(Format("DPS : {0:0.00}", Records().GetHeroTotalAttackDPS()));
}
