// Duke Hollow, who ends the first season: a glare, a knife across the whole table, and a fork that he runs after.

#include <charconv>

#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Sound/SoundSource.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Presentation/Skins/SkinParts.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/skills/families/Fork.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Beam.h"

class fight_actor_animate_character_monster_s1_boss : public fight_actor_animate_character_monster_boss {
 public:
  // The dash runs past the fork, and is never a short one.
  struct Skill04_Helper {
    static constexpr float MIN_MOVE_DIST = 8;

    // Signed: negative runs to the left. A fork 8 to the right gives max(8, 8 + 3) = 11; one 2 to
    // the left gives max(8, 5), so -8.
    static float GetMoveDist(Vec3 folkfallWorldPos, Vec3 bossPos) {
      const float way = folkfallWorldPos.x - bossPos.x;
      return Side(way) * std::max(MIN_MOVE_DIST, std::abs(way) + 3);
    }
    // The warning takes its strip from here, and the dash takes its length from the same
    // `GetMoveDist`. Change the distance there, or the two will disagree.
    static Rect GetSweepHitbox(Vec3 folkfallWorldPos, Vec3 bossPos) {
      return ForkDash::Strip(bossPos.x, GetMoveDist(folkfallWorldPos, bossPos));
    }
  };

  FIELDS(fight_actor_animate_character_monster_boss, KnifeIKTargetName, FolkIKTargetName);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster_boss::Initialize(value);
    // The knife and fork skills go through these two pointers without a check, so both names must
    // match constraints of the skeleton before any of those skills starts.
    knifeIKTarget = animation_helper()->GetTransformConstraintObject(KnifeIKTargetName);
    FolkIKTarget = animation_helper()->GetTransformConstraintObject(FolkIKTargetName);
  }

  engine::Constraint *knifeIKTarget = nullptr, *FolkIKTarget = nullptr;

 private:
  std::string KnifeIKTargetName = "Knife_Shoulder_IK", FolkIKTargetName = "Folk_Shoulder_IK";
};
REGISTER_CLASS(fight_actor_animate_character_monster_s1_boss);

namespace {

using Duke = fight_actor_animate_character_monster_s1_boss;

// -1 for what is no number.
int ActionIndexOf(std::string_view cue) {
  int index = -1;
  // On text without a leading number `from_chars` leaves `index` untouched, so the -1 stays; "2b"
  // would give 2.
  std::from_chars(cue.data(), cue.data() + cue.size(), index);
  return index;
}

// Just beyond the floor's end on that side.
Vec3 TableEnd(float side) { return Ground(side > 0 ? PlayArea().XMax() + 1 : PlayArea().x - 1); }

}  // namespace

// Deals the glare's damage, a share at each cue of the animation.
class fight_actorcomp_control_skill_monster_s1_boss_auto_000_attackhandler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    StepAlways();
    EndWithSkill();
    EndWhen([this] { return CasterIs(Invalid); });
    Use<fight_actor_animate> currentTarget = target_actor_first();
    // The callback holds `currentTarget` by reference, so a later change of target counts for the
    // next cue. It also means that this routine must stay alive while cues can arrive, which the
    // endless loop below sees to.
    OnAction([&](std::string_view cue) { AttackAliveClosestEnemies(currentTarget, ActionIndexOf(cue)); });

    for (;;) {
      co_await NextFrame();
      // While the target is there he keeps turning towards it. Another is picked once it is gone
      // and dead, provided that the animation still plays and some hero lives.
      if (!IsGone(currentTarget)) {
        caster()->SetDirection(Side(BodyCenter(currentTarget).x - BodyCenter(caster()).x));
      } else if (caster()->skill->isSkillAnimationPlaying() && !fight_actor::IsAlive(currentTarget) &&
                 !MainHeroesAlive().empty()) {
        currentTarget = target_actor_first();
      }
    }
  }

  // The cues that begin and end the beam have no share.
  void AttackAliveClosestEnemies(fight_actor_animate* target, int action) {
    // The cue's number is the index of the share. This turns away the -1 of a cue without a number
    // as well as an index past the last action.
    if (!target || action < 0 || action >= std::ssize(Skill().skillactions)) return;
    if (const float damage = Skill().raw_damage(action); damage > 0) Hit(target, {.damage = damage, .byCaster = true});
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_000_attackhandler);

// Keeps the shared beam but replaces its ending: the line shrinks at the last cue, or when the
// skill ends if that comes first.
class fight_actorcomp_control_skill_monster_s1_boss_auto_000_beamhandler
    : public fight_actorcomp_control_skill_shared_beam {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_beam, beamSFXSource);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_beam::Initialize(actor);
    // On a cancel the shared beam would hide the line at once.
    StopListening();
    // These listeners must be added after the clearing above, and the clearing must follow the
    // base's `Initialize`, which sets up what is to be dropped.
    OnSkillEnd([this] { ShirinkLine(); });
    OnAction([this](std::string_view cue) {
      if (ActionIndexOf(cue) == kLastCue) ShirinkLine();
    });
  }

 private:
  static constexpr int kLastCue = 5;

  void OnSuccessEnable() override { beamSFXSource->Play(); }

  // The sound ends with the object.
  void ShirinkLine() {
    // Shrinking needs a place for the line to end; when there is none any more, the line is
    // stopped outright.
    if (lineFxObj) currentLineEndTargetPos() ? lineFxObj->ShirinkAndStop(0.2f) : lineFxObj->Stop();
    End();
  }

  Ref<engine::SoundSource> beamSFXSource;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_000_beamhandler);

// The knife waits at the end of the floor that he faces.
class fight_actorcomp_control_skill_monster_s1_boss_auto_001_preparesweep : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    const auto boss_s1_cont = Caster<Duke>();
    // The sweep starts from the same `TableEnd` of the side he faces, so the knife does not jump
    // when it sets off, as long as he has not turned in between.
    boss_s1_cont->SetBoneWorldPos(*boss_s1_cont->knifeIKTarget->target, TableEnd(boss_s1_cont->direction_x()));
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_001_preparesweep);

// It scrapes to the other end, and stuns and shoves everybody whom it passes.
class fight_actorcomp_control_skill_monster_s1_boss_auto_001_beginsweep : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, sweep_anim_time, OPTIONAL(scrapeFxPrefab));

  void OnEnabled() override { Run(Sweep()); }

 private:
  static constexpr std::string_view runtimeSkillName = "AttackAndStun";

  // `direction` is the sign of the shove, -1 for left and 1 for right, and becomes part of the
  // name, so that the two skills are told apart.
  std::shared_ptr<fight_skill> CreateSkill(int direction) {
    return Build({.name = Concat(runtimeSkillName, direction),
                  .damage = ActionShare(),
                  .closest = 1,
                  .credit = SkillRecipe::ForSelf,
                  .copyHitSound = true},
                 Targeting(), Stun{3, StatusEffectAccumulateType::OverwriteIfLonger}, Shove{3.0f * direction});
  }

  Routine Sweep() {
    EndOnCancel();
    const auto boss_s1_cont = Caster<Duke>();
    const auto attackAndStunAndKnuckbackLeft = CreateSkill(-1), attackAndStunAndKnuckbackRight = CreateSkill(1);
    // Both ends are turned into the IK target's space once, since the bone is placed in that
    // space. The path therefore stays fixed for the whole sweep.
    const Vec2 from = boss_s1_cont->worldPosToIKTargetPos(TableEnd(boss_s1_cont->direction_x()));
    const Vec2 to = boss_s1_cont->worldPosToIKTargetPos(TableEnd(-boss_s1_cont->direction_x()));
    Held scrape = Fx(scrapeFxPrefab, TableEnd(boss_s1_cont->direction_x()));
    Once attacked_heroes;

    const auto UpdateKnifeIKTargetAndAttack = [&](float factor) {
      engine::Bone& knife = *boss_s1_cont->knifeIKTarget->target;
      knife.SetPosition(Lerp(from, to, engine::Clamp01(factor)));
      // Heroes are compared in world space, so the bone's place has to be converted back.
      const float x = BoneToWorld(*boss_s1_cont, knife).x, facing = boss_s1_cont->direction_x();
      scrape.MoveTo(Ground(x));
      // The knife travels against his facing: if he faces right it moves left, and so it shoves to
      // the left.
      const auto& strike = facing == 1 ? attackAndStunAndKnuckbackLeft : attackAndStunAndKnuckbackRight;
      for (auto* hero : MainHeroes()) {
        // True for heroes the knife has already passed. Facing right with the knife at 4, a hero
        // at 5 is struck and one at 3 is not yet. The side test stands first, so that
        // `attacked_heroes` is asked about a hero only once that one has been passed.
        if (facing * Side(X(hero) - x) > 0 && attacked_heroes(hero))
          boss_s1_cont->skill->CastRuntimeSkill(strike, hero);
      }
    };
    // A time of 0 skips the loop and with it the division. With a time of 1 and steps of 0.4, `p`
    // runs 0, 0.4, 0.8, 1.2; the last is clamped to the far end.
    for (float counter = 0, p = 0; p <= 1 && sweep_anim_time > 0; co_await NextFrame()) {
      // Leaves at once when frozen: neither the closing strike nor `FinishSkill` below is reached.
      if (CasterIs(Frozen)) co_return;
      p = counter / sweep_anim_time;
      UpdateKnifeIKTargetAndAttack(p);
      counter += Step();
    }
    // Brings the knife to the far end even when the loop did not run, and catches whoever has not
    // been struck by then.
    UpdateKnifeIKTargetAndAttack(1);
    scrape.Stop();
    // The skill is finished here, but the routine, and the `scrape` that it holds, lives on for
    // the wait below.
    FinishSkill();
    co_await WaitForSeconds_Fight(0.5f);
  }

  float sweep_anim_time = 1;
  const Template* scrapeFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_001_beginsweep);

// Aims the fork and warns of the dash to come. It steers the same bone as the dash, which starts
// from where this one leaves the fork.
class fight_actorcomp_control_skill_monster_s1_boss_auto_003_folkfall : public ForkAim {
 public:
  FIELDS(ForkAim, warnDuration);

 private:
  engine::Bone& Fork() const override { return *Caster<Duke>()->FolkIKTarget->target; }
  void OnAimed(Vec3 spot) override {
    // With the spot at 6 and Duke at 0, the strip marked is 9 long, 3 beyond the fork.
    Warn(Duke::Skill04_Helper::GetSweepHitbox(spot, caster()->Position()), warnDuration, Tie::Self);
  }

  float warnDuration = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_003_folkfall);

class fight_actorcomp_control_skill_monster_s1_boss_auto_003_sweep : public ForkDash {
 public:
  FIELDS(ForkDash, fx_sweep_prefab, fx_grounddust_prefab);

 private:
  engine::Bone& Fork() const override { return *Caster<Duke>()->FolkIKTarget->target; }
  float GetMoveDist(Vec3 fork) const override { return Duke::Skill04_Helper::GetMoveDist(fork, caster()->Position()); }

  void OnSetOff(const Rect& hitbox) override {
    const float facing = caster()->direction_x();
    // Centred on the hitbox and given its width, so the effect covers the strip that hurts; the
    // height comes from his body. The dust below follows his feet instead.
    Fx(fx_sweep_prefab, {hitbox.Center().x, SlotPosition(caster(), SlotType::Slot_Body).y, caster()->Position().z},
       {.width = hitbox.width, .direction = facing});
    Fx(fx_grounddust_prefab, SlotPosition(caster(), SlotType::Slot_Feet),
       {.direction = facing, .follow = caster()->GetSlot(SlotType::Slot_Feet)});
  }

  const Template *fx_sweep_prefab = nullptr, *fx_grounddust_prefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s1_boss_auto_003_sweep);
