// The troubles of the main stages that stay on the ground.
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/ArcingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {

// The cue inside the animations by which the troubles below time their casts. Its text tells
// several cues of one animation apart; listeners that need no distinction ignore it.
Event<const std::string&>& PerformActionOf(const fight_actor& figure) {
  return figure.animation_helper()->TriggerEvent("PerformAction");
}

}  // namespace

// Table Thump: a fist comes down in the middle, and everybody is stunned and thrown outwards.
class fight_actorcomp_control_skill_worldeffect_000_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damageEffectivenessField, earthquakeFx);

 private:
  static constexpr char runtimeSkillName[] = "AttackAndStun";

  static Vec3 Bottom() { return fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom); }

  // The animation drives everything: its cue casts the skill with the shake and the effect, and
  // its end finishes the object. The routine itself only holds the fist in place.
  Routine Play() override {
    const auto runtimeSkill = CreateSkill();
    actor->animation_helper()->SetAnimation("All", {.canTransitSelf = true});
    OnAnimationEnd(*actor, [this] { End(); });
    // Borrows runtimeSkill from the routine by reference. The endless loop below keeps that local
    // alive, so the routine must not return while the listener can still be called.
    Listen(PerformActionOf(*actor), [&] {
      actor->skill->CastRuntimeSkill(runtimeSkill, nullptr);
      Shake(3);
      Fx(earthquakeFx, Bottom());
    });
    for (;;) {
      co_await NextFrame();
      // Asked anew each frame, so the fist stays at the bottom of the play area even if the area
      // moves.
      MoveTo(Bottom());
    }
  }

  // Built once before the animation is set, so the damage stat is read then, and each cue casts
  // the same skill.
  std::shared_ptr<fight_skill> CreateSkill() {
    return Build({.name = runtimeSkillName,
                  .damage = Stat(damageEffectivenessField),
                  .closest = -1,
                  .credit = SkillRecipe::ForSelf,
                  .type = SkillType::Default},
                 Targeting(), Stun{3, StatusEffectAccumulateType::OverwriteIfLonger},
                 Shove{3, 0.5f, KnuckbackDirectionType::OppositeFromCaster});
  }

  SkillStatField damageEffectivenessField;
  const Template* earthquakeFx = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_000_default_000);

// Uninvited Cousins: a door lets one in at each beat of its idling, and goes when enough have come.
class fight_actorcomp_control_skill_worldeffect_002_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnAtOnceField, minionSpawnInfo);

 private:
  static constexpr char spawnSkillName[] = "SpawnMinion";

  // Runs as a chain of animations: Awake, then Idle_Fight in a loop, then Dying, then the end.
  // Each cue lets one cousin in, and the count is compared only when a pass of the loop ends. With
  // 3 wanted and one cue per pass, the door begins to close after the third pass.
  Routine Play() override {
    // Cut down to a whole number, so 2.9 counts as 2. At 0 or below, the door closes after its
    // first idle pass.
    const int spawnAtOnce = static_cast<int>(Stat(spawnAtOnceField));
    int spawnCount = 0;
    bool closing = false;
    const auto spawnSkill =
        Build({.name = spawnSkillName, .credit = SkillRecipe::BySelf, .property = AttackPropertyType::None},
              SpawnMinion{minionSpawnInfo});
    KervoAnimationHelper& animation = *actor->animation_helper();
    animation.SetAnimation("Awake");
    Listen(PerformActionOf(*actor), [&] {
      // Cues that still arrive while the door is closing let nobody in.
      if (closing) return;
      actor->skill->CastRuntimeSkill(spawnSkill, nullptr);
      ++spawnCount;
    });
    OnAnimationEnd(*actor, [&](std::string_view name) {
      if (name == "Awake") {
        animation.SetAnimation("Idle_Fight", {.loop = true, .speed = 2});
      } else if (name == "Idle_Fight" && spawnCount >= spawnAtOnce) {
        closing = true;
        animation.SetAnimation("Dying");
      } else if (name == "Dying") {
        End();
      }
    });
    // The listeners hold the count, the flag and the skill by reference, so the routine has to
    // stay suspended here to keep them alive.
    co_await Forever();
  }

  SkillStatField spawnAtOnceField;
  MinionSpawnInfo minionSpawnInfo;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_002_default_000);

// The pip of a fruit fly.
SAME_SKILL(fight_actorcomp_control_skill_worldeffect_countable_008_default_000_projectile, ArcingShot);

// Cooker Hood: sucks the party to the left edge, slows it, and after a breath blasts whoever is still there.
class fight_actorcomp_control_skill_worldeffect_010_default_000 : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, fx_inhale, fx_exhale, damageEffectivenessField, areaField, dotDamageField,
         dotDurationField, slowFactorField, slowDurationField, attackDelayField, pullTime);

  // Sets everything up for PlayAll, which waits for breath to change. Breath is reset, so an
  // object initialised again starts from Wait. The cue listener is added before the animations are
  // queued and stepped by 0, so that a cue raised in that step is heard.
  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    breath = Breath::Wait;
    runtimeSkill = CreateSkill();
    KervoAnimationHelper& animation = *actor->animation_helper();
    if (auto* skeleton = animation.skeletonHelper()) skeleton->skeletonAnimation->tracks.mixTime = 0;
    Listen(PerformActionOf(*actor), [this](std::string_view actionIndex) { OnPerformAction(actionIndex); });
    animation.SetAnimation("Awake", {.canTransitSelf = true});
    animation.AddAnimation("Inhale");
    // Loops until PlayAll replaces it with Exhale once the delay is over.
    animation.AddAnimation("Exhale_Wait", {.loop = true});
    animation.OnUpdate(0);
    OnAnimationEnd(*actor, [this](std::string_view name) {
      if (name == "Dying") breath = Breath::Done;
    });
  }

  void OnEnabled() override { Run(PlayAll()); }

 private:
  // Cue 0 moves Wait to Inhale, PlayAll and cue 1 both set Exhale, and the end of Dying sets Done.
  enum class Breath { Wait, Inhale, Exhale, Done };
  static constexpr char runtimeSkillName[] = "AttackAndDOT";

  // Follows breath from stage to stage. If something other than Inhale comes after Wait, the pull,
  // the slow and the delay are skipped and only the end is awaited.
  Routine PlayAll() {
    KervoAnimationHelper& animation = *actor->animation_helper();
    while (breath == Breath::Wait) co_await NextFrame();
    if (breath == Breath::Inhale) {
      Blocks heroMoveBlockDict;
      for (auto* hero : MainHeroesAlive()) {
        heroMoveBlockDict.Add(hero);
        // Each hero gets their own distance to the left edge over the same time. From x 3 to an
        // edge at -5 that is -8 in pullTime seconds, so the farther ones are pulled faster.
        hero->physics->SetVelocityXByDistance(PlayArea().x - X(hero), pullTime, true);
      }
      while (animation.IsPlayingAnimation("Inhale")) co_await NextFrame();
      // Let go before the delay starts, so that the slowed heroes can walk out of the blast.
      heroMoveBlockDict.LetGo();
      AddSlowEffect();

      const float attackDelay = Stat(attackDelayField);
      // Counts the current step at once, so a delay of 0 with a positive step waits for no frame.
      for (float waited = Step(); waited <= attackDelay; waited += Step()) co_await NextFrame();
      breath = Breath::Exhale;
      animation.SetAnimation("Exhale");
      animation.AddAnimation("Dying");
    }
    while (breath != Breath::Done) co_await NextFrame();
  }

  // Cue 0 begins the inhaling, cue 1 shows the blast, and cue 2 deals it. Other cues are ignored.
  void OnPerformAction(std::string_view actionIndex) {
    if (actionIndex == "0") {
      breath = Breath::Inhale;
      Fx(fx_inhale, Mouth());
    } else if (actionIndex == "1") {
      breath = Breath::Exhale;
      // The same stat sets the width of the hitbox in CreateSkill, so the effect and the blow are
      // equally wide.
      Fx(fx_exhale, Ground(Mouth().x), {.width = Stat(areaField)});
    } else if (actionIndex == "2") {
      actor->skill->CastRuntimeSkill(runtimeSkill, nullptr);
    }
  }

  Vec3 Mouth() const {
    const Node* mouth = actor->GetBoneObject("mouth");
    return mouth ? mouth->WorldPosition() : Position();
  }

  void AddSlowEffect() {
    // Built once from the stats and given to each hero in turn, with the caster as the source.
    const StatusEffectRuntime slowRuntime = StatusEffectDataFactory::CreateSlowRuntime(
        StatusEffectAccumulateType::Duplicate, Stat(slowDurationField), Stat(slowFactorField), 0);
    for (auto* hero : MainHeroes())
      hero->AddStatusEffect(caster(), caster(), StatusEffectType::Slow, slowRuntime, true);
  }

  // The blast sits on the ground at the left edge, where the pull takes the heroes. Its place and
  // stats are fixed when Initialize calls this, not when it is cast.
  std::shared_ptr<fight_skill> CreateSkill() {
    Hitbox blast;
    blast.width = Stat(areaField);
    blast.where.snap_ground = blast.where.snap_playarea = true;
    // With no damage over time the optional part stays empty, leaving just the hit itself.
    if (const float dotDamage = Stat(dotDamageField); dotDamage > 0)
      blast.dot.emplace(dotDamage, Stat(dotDurationField));
    return Build({.name = runtimeSkillName,
                  .damage = Stat(damageEffectivenessField),
                  .point = Vec2(Ground(PlayArea().x)),
                  .credit = SkillRecipe::ForSelf,
                  .type = SkillType::Default},
                 blast);
  }

  const Template *fx_inhale = nullptr, *fx_exhale = nullptr;
  SkillStatField damageEffectivenessField, areaField, dotDamageField, dotDurationField;
  SkillStatField slowFactorField, slowDurationField, attackDelayField;
  float pullTime = 0.5f;

  Breath breath = Breath::Wait;
  std::shared_ptr<fight_skill> runtimeSkill;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_010_default_000);
