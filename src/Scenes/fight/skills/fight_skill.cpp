/*
 * Builds a skill's tree from its data rows, works out its numbers for a rank of the caster, and
 * performs its actions. The numbers live in snapshots: the skill's own come first, and each action
 * takes its share of damage from them. A cast calls TakeSnapshot, which marks the tree from the
 * top down and then searches targets. PerformSkillAction then runs single actions by index, each
 * passing through its subactions in order.
 */
#include "Scenes/fight/skills/fight_skill.h"

#include <algorithm>

#include "Data/Skills/SkillTable.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/fight_actor_animate.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/casting/SkillCastHelper.h"
#include "Scenes/fight/skills/casting/SkillFactories.h"
#include "Scenes/fight/skills/casting/Spawning.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"

namespace {

constexpr std::string_view kHeroesWithRangeBuff[] = {"hero_000", "hero_001", "hero_002", "hero_003",
                                                     "hero_004", "hero_005", "hero_006", "hero_007",
                                                     "hero_008", "hero_009", "hero_010"};

}  // namespace

fight_skill::snapshot::snapshot(const fight_skill* parent, int rank) : snapshot_base(rank), parent(parent) {
  ResolveData();
}

// The order matters: every field is computed from the stat, so that comes first, and the
// effectiveness rate needs the loop counts in animInfos.
void fight_skill::snapshot::ResolveData() {
  const data_skill_element& level = *parent->skill_data;
  const FightData& fightData = *fight_manager::ins->fightData;
  const SkillStat& stat = data.skillStat = SkillStat(level.parent->Get_SkillStat(snapshotRank, fightData.heroWeaponLv));

  data.targetConditionRuntime = {stat, level.targetConditionData};
  // Lengthens only the default attacks of the listed characters. The stat is a fraction: 0.2 turns
  // a distance of 5 into 6.
  if (parent->isDefaultAttack() && std::ranges::count(kHeroesWithRangeBuff, level.parent->characterID) > 0)
    data.targetConditionRuntime.distance *= 1 + fightData.TryGetHeroGlobalStat("collection_s4_02_002.global.rangeBuff");

  data.skill_animation_speed = level.animationSpeedField.GetValue(stat);
  data.cooltime = level.cooltimeField.GetValue(stat);
  data.totalDamageEffectiveness = level.totalDamageEffectivenessField.GetValue(stat);
  if (level.addGlobalCooltime) data.globalCooltime = level.globalCooltimeField.GetValue(stat);
  data.animInfos = ResolveSkillAnimationInfo(level);
  data.totalDamageEffectivenessRate = GetTotalDamageEffectivenessRate();
  data.applyDamageBonus = level.applyDamageBonus;
  data.damageBonus = {stat, level.damageBonusData};
}

// Works on a copy, since the rows are shared while loop counts depend on the rank's stat. Without
// an animation helper the list stays empty, and SkillActionLoopCount then answers 1 for every
// action.
std::vector<SkillAnimationInfo> fight_skill::snapshot::ResolveSkillAnimationInfo(
    const data_skill_element& skill_data) const {
  const KervoAnimationHelper* animation = CastAnimationOf(*parent->caster);
  if (!animation) return {};
  std::vector<SkillAnimationInfo> infos = skill_data.animationInfos;
  for (SkillAnimationInfo& info : infos) {
    if (!info.isLooping || info.loopFinishCondition != LoopFinishCondition::By_Duration) continue;
    const float length = animation->GetAnimationDuration(info.animation_name);
    // Only whole loops count: 3 seconds of a clip of 0.8 give 3. A clip without a length would
    // divide by zero, so it plays once.
    info.loop_count = length > 0 ? static_cast<int>(info.duration_field.GetValue(data.skillStat) / length) : 1;
  }
  return infos;
}

// Actions are numbered through all animations, so each animation uses up its own events first.
// With event counts 2 and 3, index 3 becomes 1 and then -2, which places it in the second
// animation. A loop that a script ends has no count known beforehand and is taken as 1, as is an
// index beyond all events.
int fight_skill::snapshot::SkillActionLoopCount(int skillActionIndex) const {
  for (const SkillAnimationInfo& info : data.animInfos) {
    skillActionIndex -= info.skillActionEventCounts;
    if (skillActionIndex >= 0) continue;
    return info.isLooping && info.loopFinishCondition != LoopFinishCondition::By_Script ? info.loop_count : 1;
  }
  return 1;
}

// The sum of the actions' rates, each weighted by how often a cast performs it: rates 1 and 2, the
// second in a loop of 3, give 1 + 6 = 7. Actions divide by this, so it must not be 0; if the sum
// is, one over the number of actions stands in, and 1 if there are none.
float fight_skill::snapshot::GetTotalDamageEffectivenessRate() const {
  const auto& actions = parent->skill_data->actions;
  float sum = 0;
  for (int index = 0; index < std::ssize(actions); ++index)
    sum += actions[index]->damage_effectiveness_rate * SkillActionLoopCount(index);
  return sum != 0 ? sum : 1.0f / std::max<size_t>(actions.size(), 1);
}

std::shared_ptr<fight_skill> fight_skill::Create(fight_actor* caster, fight_actor* instigator,
                                                 const data_skill_element* skill_data,
                                                 const data_skill_element* root_skill,
                                                 std::shared_ptr<const void> builtRows) {
  // The constructor is private, which make_shared cannot reach, but a struct local to this member
  // can. The skill has to be made shared, because PerformSkillAction and others call
  // shared_from_this.
  struct Made : fight_skill {
    Made(fight_actor* by, fight_actor* credited, const data_skill_element* level, const data_skill_element* root,
         std::shared_ptr<const void> rows)
        : fight_skill(by, credited, level, root, std::move(rows)) {}
  };
  return std::make_shared<Made>(caster, instigator, skill_data, root_skill, std::move(builtRows));
}

fight_skill::fight_skill(fight_actor* caster, fight_actor* instigator, const data_skill_element* skill_data,
                         const data_skill_element* root_skill, std::shared_ptr<const void> builtRows)
    : builtRows(std::move(builtRows)),
      skill_data(skill_data),
      root_skill(root_skill),
      caster(caster),
      instigator(instigator),
      castCondition(fight_skill_castcondition::RequireConditionChecker(*skill_data)),
      snapshotResolver(SnapshotResolverBase<snapshot>::From(this)) {
  // Needs a living caster object with its rank already set, as do the actions built next, which
  // read this snapshot in their constructors.
  GetCurrentCasterRankSnapshot();
  for (const auto& action : skill_data->actions) skillactions.push_back(fight_skill_action::Create(this, action.get()));
}

// Stands here because the header holds unique pointers to actions before their type is complete.
fight_skill::~fight_skill() = default;

const std::string& fight_skill::skillName() const { return skill_data->parent->name; }

SkillType fight_skill::skillType() const { return skill_data->parent->skill_type; }

// False as well once the caster or its skill component is gone.
bool fight_skill::isRunning() const { return caster && caster->skill && caster->skill->currentTimelineSkill() == this; }

bool fight_skill::IsCastConditionMet() const {
  if (skill_data->castConditionData.cast_condition != CastConditionType::Manual) return true;
  return castCondition && castCondition->CanCastSkill(caster);
}

fight_actor::Team fight_skill::TargetTeam() const {
  return skill_data->targetConditionData.target_teammates ? caster->GetTeam() : caster->GetOpponentTeam();
}

float fight_skill::raw_damage(int skillaction_index) const {
  if (skillaction_index >= 0 && skillaction_index < std::ssize(skillactions))
    return skillactions[skillaction_index]->raw_damage();
  LogError("skillaction of index ", skillaction_index, " not exists.");
  return 0;
}

fight_skill::snapshot* fight_skill::GetCurrentCasterRankSnapshot() const { return GetSnapshot(caster->rank()); }

void fight_skill::TakeSnapshot(int rank) {
  snapshotResolver.TakeSnapshot(rank);
  for (const auto& action : skillactions) action->TakeSnapshot(rank);
  SearchTargetAndSave();
}

void fight_skill::PerformSkillAction(int index) {
  if (skillactions.empty()) return LogWarning(skillName(), " / SkillAction Count is 0");
  if (index < 0 || index >= std::ssize(skillactions))
    return LogError("[", skillName(), "] SkillAction Index Overflow! / [", index, " / ", skillactions.size(), "]");

  const auto held = shared_from_this();  // the action may end the cast, and the caster with it
  // For an action performed without a cast before it. Once any snapshot has been taken it stays in
  // use here, even if the caster's rank has changed since.
  if (!GetLastTakenSnapshot()) TakeSnapshot(caster->rank());
  fight_skill_action& action = *skillactions[index];
  if (action.skillaction_data->lookSkillTargetAgain) LookSkillTarget();
  action.PerformAction();
}

// Stops only the effects that are marked as predefined, as those have an id by which to find them;
// other effects and subactions are left alone.
void fight_skill::StopSkillEffects() {
  for (const auto& action : skillactions) {
    for (const auto& subaction : action->subactions) {
      const auto* playfx = dynamic_cast<const fight_skill_subaction_playfx*>(subaction.get());
      if (!playfx || !playfx->isPredefinedFx) continue;
      if (auto* effects = caster->effectManager()) effects->StopEffect(playfx->predefined_fx_id);
    }
  }
}

fight_skill_action::snapshot::snapshot(const fight_skill_action* parent, int rank) : snapshot_base(rank) {
  const fight_skill::snapshot_data& skill = parent->parent_skill->GetSnapshot(rank)->data;
  // Dividing by the weighted sum makes all performances of one cast add up to the skill's total.
  // For a total of 14 and rates 1 and 2, the second looping 3 times, the divisor is 7: the first
  // action gets 2, the second 4 each time, and 2 + 3 * 4 = 14.
  const float share = parent->skillaction_data->damage_effectiveness_rate / skill.totalDamageEffectivenessRate;
  actualDamageEffectiveness = skill.totalDamageEffectiveness * share;
}

std::unique_ptr<fight_skill_action> fight_skill_action::Create(fight_skill* parent_skill,
                                                               const data_skillaction_element* skillaction_data) {
  auto action = std::make_unique<fight_skill_action>(parent_skill, skillaction_data);
  for (const auto& subactionData : skillaction_data->subactions) {
    auto subaction = SkillSubactionFactory::Create(action.get(), subactionData.get());
    // A row for which the factory makes nothing is left out with its decorations, so places in
    // subactions need not match those in the data.
    if (!subaction) continue;
    for (const auto& decorationData : subactionData->decorations) {
      if (auto decoration = SkillDecorationFactory::Create(subaction.get(), decorationData.get()))
        subaction->decorations.push_back(std::move(decoration));
    }
    // Decorations already point to the subaction; moving the unique pointer leaves the object
    // where it is, so they stay valid.
    action->subactions.push_back(std::move(subaction));
  }
  return action;
}

fight_skill_action::fight_skill_action(fight_skill* parent_skill, const data_skillaction_element* skillaction_data)
    : parent_skill(parent_skill),
      skillaction_data(skillaction_data),
      snapshotResolver(SnapshotResolverBase<snapshot>::From(this)) {
  // Runs while the skill itself is still being constructed: its rows and resolver are ready, but
  // its list of actions is incomplete, so the snapshot must not look at that.
  GetSnapshot(caster()->rank());
}

fight_skill_action::~fight_skill_action() = default;

float fight_skill_action::raw_damage() const {
  const float effectiveness = GetSnapshot(caster()->rank())->actualDamageEffectiveness;
  return caster()->CalculateRawDamage(effectiveness, parent_skill->isDefaultAttack());
}

// Relies on PerformSkillAction to hold the skill, since a subaction may end the cast while this
// loop is still running.
void fight_skill_action::PerformAction() {
  for (const auto& subaction : subactions) subaction->PerformSubaction();
}

void fight_skill_action::TakeSnapshot(int rank) {
  snapshotResolver.TakeSnapshot(rank);
  for (const auto& subaction : subactions) subaction->TakeSnapshot(rank);
}

fight_skill_subaction::snapshot_subaction::snapshot_subaction(const fight_skill_subaction* parent, int rank)
    : snapshot_base(rank), ignoreDamage(parent->data->ignore_damage), applyDamageBonus(parent->data->applyDamageBonus) {
  // Without the flag the bonus stays empty, so readers must test it first.
  if (applyDamageBonus)
    damageBonus.emplace(parent->skill()->GetSnapshot(rank)->skillStat(), parent->data->damageBonusData);
}

fight_skill_subaction::fight_skill_subaction(fight_skill_action* parent_action,
                                             const data_skillsubaction_element* data_subaction,
                                             SnapshotMaker createSnapshot)
    : parent_action(parent_action),
      data(data_subaction),
      snapshotResolver([this, createSnapshot](int rank) { return createSnapshot(this, rank); }) {
  // The derived part does not exist yet at this point. A kind's snapshot may therefore read the
  // parent action and the data row, but no member of the derived subaction.
  GetSnapshot();
}

const fight_skill_subaction::snapshot_subaction* fight_skill_subaction::GetSnapshot(int) const {
  return snapshotResolver.GetOrCreateSnapshot(caster()->rank());
}

void fight_skill_subaction::TakeSnapshot(int rank) {
  snapshotResolver.TakeSnapshot(rank);
  for (const auto& decoration : decorations) decoration->TakeSnapshot(rank);
}

// Each target receives all decorations, in the order of the data, before the next target has its
// turn.
void fight_skill_subaction::ApplyDecorations(const Actors& targets) {
  for (fight_actor_animate* target : targets) {
    for (const auto& decoration : decorations) decoration->ApplyDecoration(target);
  }
}

// Defined here because the header completes the subaction's type only after the decoration's.
fight_actor* fight_skill_subaction_decoration::caster() const { return parent_subaction->caster(); }
