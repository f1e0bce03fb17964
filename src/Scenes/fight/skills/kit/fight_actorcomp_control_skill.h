#pragma once

#include <memory>
#include <optional>
#include <span>

#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/skills/kit/SkillRecipe.h"
#include "Scenes/fight/skills/kit/Waits.h"

struct HitOptions {
  std::optional<float> damage;  // raw; else that of the spawning action
  bool byCaster = false;        // who counts as having dealt it; else the skill object
  bool effect = true, leech = true, critical = true;
  Vec2 force{};  // for what tumbles
};

// The control of whatever a skill spawns to carry it on: a shot, an area, a beam. It knows the subaction that it comes
// from, and through that its caster, its numbers and its targets, and it has the verbs in which attacks are written.
// Most controls derive from ScriptedSkill or from one of shared/.
class fight_actorcomp_control_skill : public fight_actorcomp_control {
 public:
  static const SkillStat& EMPTY_SKILLSTAT;

  static void Describe(Class<fight_actorcomp_control_skill>& c);

  void Initialize(fight_actor* actor) override;
  // Nothing drives a skill object by statuses: an error, and false.
  bool PlayStatus(Status action, StatusArgument actionParams = {}) override;

  // None for an object that no skill has spawned; its stats then read 0, and it has no targets.
  fight_actor* caster() const;
  // Of the skill's latest cast, which may be later than the one that spawned this object. Needs a subaction.
  const fight_skill::snapshot* skill_snapshot() const { return Skill().GetLastTakenSnapshot(); }
  const SkillStat& skillStat() const { return subaction_from ? skill_snapshot()->skillStat() : EMPTY_SKILLSTAT; }
  // Those of that cast's targets that are still valid; none for a cast at a point.
  Actors target_actors() const;
  fight_actor_animate* target_actor_first() const;
  Vec3 target_point_first() const;

  // A further skill object with the same caster, numbers and targets. None if it has ended at once.
  Node* SpawnSubObject(const Template* prefab, Vec3 spawnAt, bool activate = true);
  // The value is a fight_actor::InitializeData, or one derived from it.
  Node* SpawnSubObject(const Template* prefab, Vec3 spawnAt, bool activate, const Value& initData);

  // Back to the pool. Safe anywhere, also twice; a routine that calls it runs on to its next wait.
  void End();

  std::shared_ptr<fight_skill_subaction> subaction_from;

 protected:
  enum Out : unsigned { Dead = 1, Stunned = 2, Frozen = 4, Invalid = 8 };
  enum class Past { FallOn, Drop };  // what a lob does beyond its aim

  using Targeting = skill_pieces::Targeting;
  using Hitbox = skill_pieces::Hitbox;
  using SpawnObject = skill_pieces::SpawnObject;
  using SpawnMinion = skill_pieces::SpawnMinion;
  using Afflict = skill_pieces::Afflict;
  using Stun = skill_pieces::Stun;
  using Shove = skill_pieces::Shove;

  // Numbers. Stat is a look-up by name: keep it in a local.
  fight_skill& Skill() const { return *Origin().skill(); }
  float Stat(const SkillStatField& field) const { return field.GetValue(skillStat()); }
  float RawDamage() const { return Origin().parent_action->raw_damage(); }
  // In attack powers: of the spawning action, and of the whole skill.
  float ActionShare() const { return Origin().parent_action->GetLastTakenSnapshot()->actualDamageEffectiveness; }
  float SkillTotal() const { return skill_snapshot()->data.totalDamageEffectiveness; }

  template <class T>
  Use<T> Caster() const {
    return dynamic_cast<T*>(caster());
  }
  // `CasterIs(Dead | Stunned)`. One without health is never stunned or frozen; none at all is dead.
  bool CasterIs(unsigned anyOf) const;

  // Time. Awaited within Initialize, these begin at the first update.
  DelayWait Delay(KervoTimer& timer) const { return {timer, !isStarting}; }
  DelayWait Delay(float seconds) const { return {seconds, !isStarting}; }
  template <class Body>
  OverWait<Body> Over(float seconds, Body body) const {
    return {seconds, std::move(body), !isStarting};
  }
  // Costs no frame unless the caster is frozen.
  auto Thaw() const {
    return Until([this] { return !CasterIs(Frozen); });
  }
  // From OnEnabled on. It is stepped after all actors, in every state of the fight, but only while fight time runs: a
  // blow that fell into a pause would hurt nobody.
  RoutineHandle StartRoutine(Routine routine);
  // When this one returns, the use ends.
  RoutineHandle Run(Routine routine);

  // Blows.
  void Hit(fight_actor_animate* victim, HitOptions options = {});
  // Hits every main hero in that column, shows the effect over all of it and plays the sound. Answers who was there.
  Actors Blast(Rect column, const Template* fx, const engine::SoundClip* sfx = nullptr, HitOptions options = {});
  void Kill(fight_actor_animate* victim, bool ignoreLifesave);
  void Burn(fight_actor_animate* victim, SkillDOTRuntime dot, fight_actor* causer);
  // From the caster, through this object. Answers the effect's id, or -1.
  int Give(fight_actor_animate* target, const StatusEffectRuntime& effect, bool playFX = true);

  // Flight under gravity, for an object with a newton mover that is stepped by hand.
  void LobIn(Vec2 to, float seconds, Past past = Past::FallOn);
  void LobAtSpeed(Vec2 to, float speed);
  // One step of it. Answers its way, which the object goes only with `translate`.
  Vec2 Fly(bool translate = true);
  void MoveTo(Vec3 position) { GetNode().SetWorldPosition(position); }

  // The caster's skills, any of them. Listeners leave when this use ends.
  void OnSkillEnd(auto listener) {
    Listen(CasterSkills().A_OnSkillCancelled, listener);
    Listen(CasterSkills().A_OnSkillFinished, listener);
  }
  void EndWithSkill();
  void EndOnCancel();
  // Whether this announces a blow: a later action of its cast is to strike, and its own doesn't.
  bool IsOfLaterBlow() const;
  // If so, it ends when the cast is cancelled.
  void EndIfCalledOff();
  // How long a sign stays: so long for a blow of its own, and for a later one at the pace of the cast. 0: until that,
  // as the caster's animations tell.
  float UntilBlow(float usualSeconds) const;
  // With the cue of each action event in the caster's animations.
  void OnAction(auto listener) { Listen(ActionEvent(), std::move(listener)); }
  void OnAnimationEnd(fight_actor& animated, auto listener) {
    Listen(AnimationEndEvent(animated), std::move(listener));
  }
  void FinishSkill() { CasterSkills().FinishSkillManually(true); }

  // For this use only. Whose component casts it matters: the caster's raises "finished", which ends every EndWithSkill.
  std::shared_ptr<fight_skill> Build(const SkillRecipe& recipe, const auto& subaction, const auto&... decorations) {
    skill_pieces::Decoration rows[] = {decorations.Row()..., nullptr};
    return BuildFromRows(recipe, subaction.Row(), rows);
  }

  fight_actor* WarnsFor(Tie tie) override;

  bool isStarting = false;  // a routine is being run from within Initialize

 private:
  // Throws for an object that no skill has spawned.
  fight_skill_subaction& Origin() const;
  const SkillTargetInfo* TargetsOfKind(TargetType kind) const;
  fight_actorcomp_skill& CasterSkills() const;
  Event<const std::string&>& ActionEvent() const;
  static Event<const std::string&>& AnimationEndEvent(fight_actor& animated);
  Routine WhileTimeRuns(Routine routine);
  Routine ThenEnd(Routine routine);
  std::shared_ptr<fight_skill> BuildFromRows(const SkillRecipe& recipe, skill_pieces::Subaction subaction,
                                             std::span<skill_pieces::Decoration> decorations);

  // A monster that died may be back from its pool as somebody else while its shot is still in the air.
  std::optional<Use<fight_actor_animate>> casterWithHealth;
};
