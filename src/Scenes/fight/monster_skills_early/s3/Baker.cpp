// Baker Hook throws his hook behind a hero and drags him back, and runs into the party with an oven's heat about him,
// which bakes whatever dough lies around.

#include <glm/geometric.hpp>
#include <string>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/s3/Dough.h"
#include "Scenes/fight/control/Conduct.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/warnings/Fight_WarnSpawnerHelper.h"
#include "Scenes/fight/skills/warnings/SecondsToBlow.h"
#include "Utilities/Layout/Extensions_Rect.h"

// Baker Hook. While his hook is out, a rope runs from his hand to it.
class fight_actor_animate_character_monster_s3_boss006 : public fight_actor_animate_character_monster_boss,
                                                         public DoughHandler {
 public:
  static void Describe(Class<fight_actor_animate_character_monster_s3_boss006>& c);

  void Initialize(const Value& value) override;

  // The second is free: wherever it is placed, the hook goes.
  engine::Bone *hookPivotBone = nullptr, *hookTargetBone = nullptr;

 private:
  void OnUpdate() override;
  void OnDisabled(bool initialized) override;
  void ShowRope();
  void HideRope();

  // Defaults that the description can replace. Two are the names of bones to be looked up for
  // placing the hook. The pivot and the third name also give the nodes between which the rope
  // hangs.
  std::string hookPivotBoneName = "hookPivot", hookTargetBoneName = "hookTarget", hookBoneName = "grip_far";
  const Template* ropeFxPrefab = nullptr;
  Ref<Node> ropeHandTransform, ropeHookTransform;  // of the skin
  // Doubles as the sign that a rope is shown: OnUpdate reads it to tell a change from a state that
  // goes on.
  Use<FxElementRope> ropeFx;
};

using BakerHook = fight_actor_animate_character_monster_s3_boss006;

DESCRIBE(fight_actor_animate_character_monster_s3_boss006, fight_actor_animate_character_monster_boss,
         hookPivotBoneName, hookTargetBoneName, hookBoneName, ropeFxPrefab);

// The base is set up first, and then everything is looked up by name once. Bones are what the
// attack steps below place and measure by; the two nodes are read in each update for their world
// position.
void BakerHook::Initialize(const Value& value) {
  fight_actor_animate_character_monster_boss::Initialize(value);
  hookPivotBone = animation_helper()->FindBone(hookPivotBoneName);
  hookTargetBone = animation_helper()->FindBone(hookTargetBoneName);
  ropeHandTransform = GetBoneObject(hookPivotBoneName);
  ropeHookTransform = GetBoneObject(hookBoneName);
}

// The attack steps never ask for the rope. It follows from the distance between hand and hook, so
// it comes and goes rightly whichever step moves the hook, and also when a step is cut short.
void BakerHook::OnUpdate() {
  constexpr float kInHand = 0.6f;
  fight_actor_animate_character_monster_boss::OnUpdate();
  if (!IsInUse() || !ropeHandTransform || !ropeHookTransform) return;
  const Vec2 hand(ropeHandTransform->WorldPosition()), hook(ropeHookTransform->WorldPosition());
  // Measured without depth. With the hand at x 2 and the hook at 2.5 on the same height, the
  // distance of 0.5 still counts as in hand; with the hook at 3 it is 1, and the rope is shown.
  const bool isOut = glm::distance(hand, hook) > kInHand;
  if (isOut && !ropeFx) ShowRope();
  if (!isOut && ropeFx) HideRope();
}

// The rope is an effect of its own, so it has to be stopped here; no update may follow that would
// notice the hook's return.
void BakerHook::OnDisabled(bool initialized) {
  HideRope();
  fight_actor_animate_character_monster_boss::OnDisabled(initialized);
}

// An effect that is not a rope turns into null in the cast, and then nothing is strung. Both nodes
// must be there, which OnUpdate has checked before it calls this.
void BakerHook::ShowRope() {
  ropeFx = dynamic_cast<FxElementRope*>(Fx(ropeFxPrefab, ropeHandTransform->WorldPosition()).Get());
  if (ropeFx) ropeFx->Play(*ropeHandTransform, *ropeHookTransform);
}

// May be called with no rope out, as OnDisabled does. Emptying the handle is what lets OnUpdate
// string a new rope for the next throw.
void BakerHook::HideRope() {
  if (ropeFx) ropeFx->Stop();
  ropeFx = {};
}

namespace {

// What the steps of his attacks leave for each other, on him.
const ActorVar<Vec2> Auto000TargetPos{"Auto000TargetPos"}, Auto000ThrowPos{"Auto000ThrowPos"},
    Auto002Target{"Auto002Target"};
// Seconds of the hook's flight. The warning step works them out and the throw step reads them, so
// that the hook lands when the warning says.
const ActorVar<float> Auto001MoveDuration{"Auto001MoveDuration"};
// Lowered when the baking step begins and raised by the trigger step. Both the run and the baking
// wait on it.
const ActorVar<bool> Auto002ExplodeTrigger{"Auto002ExplodeTrigger"};

constexpr float kSlowest = 0.1f;  // metres a second, where a row says none

}  // namespace

// Marks a hero, and notes where he is until the mark is gone.
class BakerMark : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, targetWarningDurationField);

 protected:
  // The key is kept by reference, so it must outlive the skill. The constants above do.
  explicit BakerMark(const ActorVar<Vec2>& notedUnder) : notedUnder(notedUnder) {}

 private:
  // Notes the hero's place once before the first frame and again in each frame until the time is
  // up, so the last note is what the next step aims at. If no hero can be found, the loop ends
  // early.
  Routine Play() override {
    KervoTimer warningDurationTimer(Stat(targetWarningDurationField));
    Use<fight_actor_animate> target = target_actor_first();
    Use<Node> warner;
    // Gives false when there is nobody to mark. When the marked hero is gone, another takes his
    // place under a new mark that gets just the time left: with a warning of 2 seconds and a
    // change after 1.5, it shows for 0.5.
    const auto noteTarget = [&] {
      if (IsGone(target)) {
        target = FurthestHero();
        Unmark(warner);
      }
      if (!target) return false;
      if (!warner) warner = Mark(target, warningDurationTimer.count_left(), Tie::Caster);
      caster()->actor_variables.Set(notedUnder, Vec2(target->Position()));
      return true;
    };
    bool isMarked = noteTarget();
    for (co_await NextFrame(); isMarked && !warningDurationTimer.Finished(); co_await NextFrame()) {
      isMarked = noteTarget();
      warningDurationTimer.Count(Step());
    }
    // With nobody to aim at, the whole skill is called off, not just this step, as the later steps
    // would read a place that no longer means a hero.
    if (!isMarked) caster()->skill->CancelSkill(false, true);
  }

  // Emptying the handle matters as much as hiding the mark: noteTarget puts up a new one when it
  // finds none.
  static void Unmark(Use<Node>& warner) {
    if (warner) warner->SetActive(false);
    warner = {};
  }

  fight_actor_animate* FurthestHero() const {
    const Actors heroes =
        fight_manager::ins->actorSearcher->Find_Furthest_Heroes(caster()->Position(), HeroLayer::Main, {}, 1);
    return heroes.empty() ? nullptr : heroes.front();
  }

  const ActorVar<Vec2>& notedUnder;
  SkillStatField targetWarningDurationField;
};

// Its note is read by the hook's warning, which must therefore run after it.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_000_setupTarget : public BakerMark {
 public:
  FIELDS(BakerMark);
  fight_actorcomp_control_skill_monster_s3_boss006_auto_000_setupTarget() : BakerMark(Auto000TargetPos) {}
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_000_setupTarget);

// Its note is the place to which the run below goes.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_002_setupTarget : public BakerMark {
 public:
  FIELDS(BakerMark);
  fight_actorcomp_control_skill_monster_s3_boss006_auto_002_setupTarget() : BakerMark(Auto002Target) {}
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_002_setupTarget);

// Settles where the hook will land, a little behind the marked hero, and warns of it.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookWarning : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, throwTimeField, hookSpeedField, targetDistanceField, hookAttackAreaField, minMoveDurationField);

 private:
  // Does the reckoning for the whole throw. Landing place and flight time are stored before the
  // wait, so the throw can read them while this warning is still up.
  Routine Play() override {
    fight_actor& boss = *caster();
    const Vec2 targetPos = boss.actor_variables.Get(Auto000TargetPos);
    const float direction = Side(targetPos.x - X(&boss));
    boss.SetDirection(direction);

    // Beyond the hero as seen from the boss, but not off the floor. From x 0, with a hero at 4 and
    // a distance of 2, the hook lands at 6; if the floor ends at 5, it lands at 5.
    const Vec2 landing(
        Ground(std::clamp(targetPos.x + direction * Stat(targetDistanceField), PlayArea().x, PlayArea().XMax())));
    // The floor under the speed keeps a row with zero from dividing by zero. Six metres at 12
    // metres a second take 0.5 seconds; if the least duration is 0.8, the hook flies for 0.8 and
    // is slower.
    const float flight = std::abs(landing.x - Position().x) / std::max(Stat(hookSpeedField), kSlowest);
    const float moveDuration = std::max(Stat(minMoveDurationField), flight);
    boss.actor_variables.Set(Auto000ThrowPos, landing);
    boss.actor_variables.Set(Auto001MoveDuration, moveDuration);
    // The time before the hook leaves his hand is added, so the warning ends as the hook comes
    // down.
    co_await Announce(Column(landing.x, Stat(hookAttackAreaField)), moveDuration + Stat(throwTimeField));
  }

  SkillStatField throwTimeField, hookSpeedField, targetDistanceField, hookAttackAreaField, minMoveDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookWarning);

// What his attacks share: their blows burn on, and a step ends as soon as he cannot act. The hook then stays where it
// is.
class BakerStep : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 protected:
  void BurnOn(fight_actor_animate* hero, const SkillDOTData& dot) { Burn(hero, {skillStat(), dot}, actor); }

  // The animation of a throw or a run repeats until that step ends it. A frozen boss would be caught in it when he
  // thaws.
  void EndWithBoss() {
    EndWhen([this] {
      // Only a freeze finishes the skill here. A stun or death just ends the step.
      if (CasterIs(Frozen)) FinishSkill();
      return CasterIs(Dead | Stunned | Frozen);
    });
  }
};

class fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookThrow : public BakerStep {
 public:
  FIELDS(BakerStep, hookAttackAreaField, pullAttackAreaField, pullWarningDurationField, pullDurationField, hookDotData,
         OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX));

 private:
  // Flies the hook from the pivot to the stored landing place, strikes there, and then stays on
  // for as long as the drag and its warning last. It needs the values that the hook's warning has
  // stored.
  Routine Play() override {
    EndWithBoss();
    const auto boss = Caster<BakerHook>();
    if (!boss) co_return;
    const Vec2 targetPos = boss->actor_variables.Get(Auto000ThrowPos);
    const Vec2 startHookPos(BoneToWorld(*boss, *boss->hookPivotBone));
    const float moveDuration = boss->actor_variables.Get(Auto001MoveDuration);
    // The hook moves in the plane of the fight and keeps the boss's own depth.
    const auto place = [&](Vec2 hook) { boss->SetBoneWorldPos(*boss->hookTargetBone, {hook, boss->Position().z}); };
    place(startHookPos);
    // The share is clamped, so the last frame puts the hook exactly on the landing place. With a
    // flight of 0.5 seconds and frames of 0.2, the shares are 0.4, 0.8 and 1. A duration of zero
    // skips the loop and with it the division.
    for (float currentTime = 0; currentTime < moveDuration;) {
      co_await NextFrame();
      currentTime += Step();
      place(Lerp(startHookPos, targetPos, engine::Clamp01(currentTime / moveDuration)));
    }

    // The hook has landed, so the repeating animation of the throw is let go. The step itself runs
    // on.
    FinishSkill();
    // The way back waits for him to thaw, and so does its warning.
    EndWhen([this] { return CasterIs(Dead | Stunned); });
    FreezeWithCaster();
    const float untilDragged = Stat(pullWarningDurationField) + Stat(pullDurationField);
    WarnOfDrag(*boss, targetPos.x, untilDragged);
    const Rect column = Column(targetPos.x, Stat(hookAttackAreaField));
    for (auto* hero : Blast(column, explodeFxPrefab, explodeSFX)) BurnOn(hero, hookDotData);
    // The warning of the drag is tied to this step, so the step has to last until the drag is
    // over.
    co_await Delay(untilDragged);
  }

  // One box over the whole way back. If he stands at 0 facing right, with an area of 2, his end
  // covers 0 to 2; a hook at 6 covers 5 to 7, and the warning runs from 0 to 7.
  void WarnOfDrag(const fight_actor& boss, float hookX, float seconds) {
    const float area = Stat(pullAttackAreaField);
    const Rect atBoss = Column(X(&boss) + boss.direction_x() * area / 2, area);
    Warn(Extensions_Rect::MergeRect(Column(hookX, area), atBoss), seconds, Tie::Self);
  }

  SkillStatField hookAttackAreaField, pullAttackAreaField, pullWarningDurationField, pullDurationField;
  SkillDOTData hookDotData;
  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookThrow);

// The way back: whoever is in it is caught once, and plucked towards him.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookPull : public BakerStep {
 public:
  FIELDS(BakerStep, pullDurationField, pullAttackAreaField, pluckDistanceField, pullDotData, OPTIONAL(dragFxPrefab));

 private:
  Routine Play() override {
    EndWithBoss();
    const auto boss = Caster<BakerHook>();
    if (!boss) co_return;
    const float pullDuration = Stat(pullDurationField), pullAttackArea = Stat(pullAttackAreaField);
    // Against the way he faces, which is towards him for a hero in front: facing right with a
    // distance of 3 gives -3.
    const float pluck = -boss->direction_x() * Stat(pluckDistanceField);
    // Begins where the target bone is now, which is where the throw has left it. This step has to
    // come after the throw.
    const Vec2 startHookPos(BoneToWorld(*boss, *boss->hookTargetBone));
    const Vec2 targetHookPos = Vec2(boss->Position()) + Vec2(boss->direction_x() * pullAttackArea / 2, 0);
    const Held drag = Fx(dragFxPrefab, Ground(startHookPos.x), {.direction = -boss->direction_x()});
    Rect prevAttackArea = Column(startHookPos.x, pullAttackArea);
    Once attackedHeroes;

    for (float currentTime = 0; currentTime < pullDuration;) {
      co_await NextFrame();
      currentTime += Step();
      // Runs from -1 to 0, and its cube plus 1 makes the hook start fast and slow down near him.
      // At half the time it is -0.5, which gives 0.875: seven eighths of the way are done.
      const float left = std::min(currentTime / pullDuration, 1.0f) - 1;
      const Vec2 hook = Lerp(startHookPos, targetHookPos, left * left * left + 1);
      boss->SetBoneWorldPos(*boss->hookTargetBone, {hook, boss->Position().z});
      drag.MoveTo(Ground(hook.x));

      const Rect attackArea = Column(hook.x, pullAttackArea);
      // The boxes of the last frame and of this one are joined, so that a fast hook cannot skip a
      // hero. With a width of 2, a hook going from 8 to 4 covers 3 to 9 and catches a hero at 6.
      // The exchange also keeps this frame's box for the next.
      const Rect swept = Extensions_Rect::MergeRect(attackArea, std::exchange(prevAttackArea, attackArea));
      for (auto* hero : MainHeroes()) {
        // The collision is tested first, because asking attackedHeroes uses up the hero's one
        // time. The other way round, a hero not yet reached would be spared later.
        if (!HurtShape(hero).CheckCollision(swept) || !attackedHeroes(hero)) continue;
        Hit(hero);
        BurnOn(hero, pullDotData);
        KnockBack(hero, pluck);
      }
    }
  }

  SkillStatField pullDurationField, pullAttackAreaField, pluckDistanceField;
  SkillDOTData pullDotData;
  const Template* dragFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_000_hookPull);

// Runs to the place noted by the mark, with the warning of the heat at the place where he is going
// to stop, and then stands until the heat goes off.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_002_runTarget : public BakerStep {
 public:
  FIELDS(BakerStep, attackAreaField, moveSpeedField);

 private:
  Routine Play() override {
    EndWithBoss();
    const Use<fight_actor> boss = caster();
    const Rect area = PlayArea();
    // His body stops him before the wall, and his heat is about him.
    const float x = conduct::ReachableX(
        *boss, std::clamp(boss->actor_variables.Get(Auto002Target).x, area.x + 0.5f, area.XMax() - 0.5f));
    const float way = x - X(boss), moveSpeed = std::max(Stat(moveSpeedField), kSlowest);
    const float run = std::abs(way) / moveSpeed;
    boss->SetDirection(Side(way));
    // The length is reckoned ahead from the run and the animation's cue. The real end is the
    // trigger, for which the last loop waits.
    const Use<Node> red =
        Warn(Column(x, Stat(attackAreaField)), run + SecondsToCue(*boss, "Baker_Bake_Burst"), Tie::Self);
    Fight_WarnSpawnerHelper::KeepUntilBlow(red.Get());
    // Roots hold him and shoves push him, and the heat goes off where he is.
    const auto warnWhereHeStops = [&](float wayLeft) {
      // When he cannot move himself, no way counts as left, and the warning comes to where he
      // stands instead of where he was going.
      const float left = boss->physics->moveSelfBlocked() ? 0 : wayLeft;
      if (red) red->SetWorldPosition(Ground(conduct::ReachableX(*boss, X(boss) + left)));
    };
    // The speed is set anew in every frame of the run. What is left of the way shrinks with the
    // share: of 8 metres, 6 are left at a share of 0.25.
    co_await Over(run, [&](float share) {
      boss->physics->SetVelocityX(Side(way) * moveSpeed, false);
      warnWhereHeStops(way * (1 - share));
    });
    // The run's speed would otherwise carry him on past the place that has been warned of.
    boss->physics->SetVelocityX(0, false);
    FinishSkill();
    EndOnCancel();
    // The way left is zero now, but he may still be shoved, so the warning keeps following him
    // until the trigger.
    for (; !boss->actor_variables.Get(Auto002ExplodeTrigger); co_await NextFrame()) warnWhereHeStops(0);
  }

  SkillStatField attackAreaField, moveSpeedField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_002_runTarget);

// The heat about him. It goes off when his attack comes to that, or soon after a stun, and what was dough is bread.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_002_baking : public BakerStep {
 public:
  FIELDS(BakerStep, attackAreaField, stunExplodeDelayField, dotData, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSFX));

 private:
  // Ties the effect to the life of the routine: it stops however the step ends, by the burst or by
  // his death. The owner is checked, since he may be gone by then.
  struct FireAura {
    explicit FireAura(fight_actor* owner) : owner(owner) { owner->effectManager()->PlayEffect(kName); }
    ~FireAura() {
      if (owner) owner->effectManager()->StopEffect(kName);
    }

    static constexpr std::string_view kName = "fx_fireAura";
    Use<fight_actor> owner;
  };

  Routine Play() override {
    // Not EndWithBoss: a stun or a freeze must not end this step, since they are what starts the
    // countdown below.
    EndWhen([this] { return CasterIs(Dead); });
    const Use<fight_actor> boss = caster();
    // Still raised from the attack before, it would set off the heat in the first frame.
    boss->actor_variables.Set(Auto002ExplodeTrigger, false);
    const FireAura aura(boss);

    std::optional<KervoTimer> explodeTimer;
    for (;;) {
      co_await NextFrame();
      // The first stun or freeze starts the countdown, and nothing takes it back, even if he
      // recovers. The timer's being there keeps a second one from starting.
      if (!explodeTimer && CasterIs(Stunned | Frozen)) {
        explodeTimer.emplace(Stat(stunExplodeDelayField));
        Warn(Column(X(boss.Get()), Stat(attackAreaField)), Stat(stunExplodeDelayField), Tie::Self);
      }
      // Whichever comes first: the trigger can still set off the heat while the countdown runs.
      if (boss->actor_variables.Get(Auto002ExplodeTrigger) || (explodeTimer && explodeTimer->Finished())) break;
      if (explodeTimer) explodeTimer->Count(Step());
    }
    Explode(*boss);
  }

  // Measured from where he is at this moment, not from where the run was to end. Heroes are hit
  // and burn; monsters in the same box are only looked at for dough.
  void Explode(fight_actor& boss) {
    const Rect attackArea = Column(X(&boss), Stat(attackAreaField));
    for (auto* hero : Blast(attackArea, explodeFxPrefab, explodeSFX)) BurnOn(hero, dotData);
    // The dead ones, too: a corpse is still dough.
    for (auto* monster : fight_manager::ins->actors->GetAllMonsters()) {
      if (HurtShape(monster).CheckCollision(attackArea)) TryBake(*monster, boss);
    }
  }

  // Goes by the character's code, and the recipe also says in which layer the bread belongs.
  // Monsters that match no recipe are left as they are.
  static void TryBake(fight_actor_animate& dough, fight_actor& boss) {
    constexpr struct {
      std::string_view dough, bread;
      MonsterLayer layer;
    } kRecipes[] = {{"monster_s3_boss006doughBig", "monster_s3_boss006breadBig", MonsterLayer::Minion_Big},
                    {"monster_s3_boss006doughSmall", "monster_s3_boss006breadSmall", MonsterLayer::Minion_Small}};
    const auto* character = dynamic_cast<const fight_actor_animate_character*>(&dough);
    for (const auto& recipe : kRecipes) {
      if (character && character->characterCode == recipe.dough) Bake(dough, boss, recipe.bread, recipe.layer);
    }
  }

  // Bread takes the dough's place and direction. The dough goes even if no bread could be spawned.
  static void Bake(fight_actor_animate& dough, fight_actor& boss, std::string_view breadCode, MonsterLayer layer) {
    fight_manager& fight = *fight_manager::ins;
    if (auto* bread = fight.actors->SpawnMonster(breadCode, &boss, dough.Position(), layer))
      bread->SetDirection(dough.direction_x());
    // Living dough dies by the boss's hand. Dough that is dead already must not die again, so it
    // is just registered among the dead.
    if (fight_actor::IsAlive(&dough)) {
      fight.MarkActorDying(&dough, &boss);
    } else {
      fight.actors->RegisterDiedAnimates(&dough);
    }
    dough.GetNode().SetActive(false);
  }

  SkillStatField attackAreaField, stunExplodeDelayField;
  SkillDOTData dotData;
  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSFX = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_002_baking);

// Placed in the attack at the moment of the burst. One flag ends both waits, that of the run and
// that of the baking. The baking must have begun before, as it lowers the flag at its start.
class fight_actorcomp_control_skill_monster_s3_boss006_auto_002_bakingTrigger : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    caster()->actor_variables.Set(Auto002ExplodeTrigger, true);
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss006_auto_002_bakingTrigger);
