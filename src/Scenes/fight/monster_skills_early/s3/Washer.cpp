// The Full Dishwasher runs through its programme: bubbles, rinsing from above, the wash with the drying heat after it,
// and two totems that soap one hero.

#include "Scenes/fight/actors/s3/Washer.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

namespace {

fight_actor_animate* AnyHeroAlive() {
  const Actors heroes = fight_manager::ins->actors->GetAllHeroesAlive();
  return heroes.empty() ? nullptr : heroes[engine::Random::Range(0, static_cast<int>(heroes.size()))];
}

}  // namespace

// Blows a volley of bubbles, one into each part of the floor.
class fight_actorcomp_control_skill_monster_s3_boss004_auto_000_shotBubble : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, bubblePrefab, spawnCountField, spawnBoneLeft, spawnBoneRight, shotDelay, bubbleSpawnTerm,
         bubbleSpawnMotionTerm);

 private:
  Routine Play() override {
    FreezeWithCaster();
    const Use<fight_actor> boss = caster();
    const auto show = [&boss](std::string_view motion) {
      if (boss)
        boss->animation_helper()->SetAnimation(motion, {.track = AnimationHelperBase::Blend, .canTransitSelf = true});
    };
    show("Blend_Skill01_Start");
    co_await Delay(shotDelay);

    Beside(Volley(boss));
    Beat motion(bubbleSpawnMotionTerm, bubbleSpawnMotionTerm);
    for (int loops = 0; loops <= 3; co_await NextFrame()) {
      for (; motion.Due(); ++loops) show("Blend_Skill01_Loop");
      motion.Count();
    }
    co_await Delay(bubbleSpawnMotionTerm);
    show("Blend_Skill01_End");
  }

  Routine Volley(Use<fight_actor> boss) {
    const int count = static_cast<int>(std::ceil(Stat(spawnCountField)));
    std::vector<int> slices;
    for (int i = 0; i < count; ++i) slices.push_back(i);
    Extensions_IList::Shuffle(slices);

    Beat beat(bubbleSpawnTerm, bubbleSpawnTerm);
    for (int shot = 0; shot < count && boss; co_await NextFrame()) {
      for (; shot < count && beat.Due(); ++shot) {
        Blow(*boss, shot % 2 == 0 ? spawnBoneLeft : spawnBoneRight, PlayArea().width / count, slices[shot]);
      }
      beat.Count();
    }
  }

  void Blow(const fight_actor& boss, const std::string& boneName, float sliceWidth, int slice) const {
    const engine::Bone* bone = boss.animation_helper()->FindBone(boneName);
    const float left = PlayArea().x + sliceWidth * slice;
    const Vec3 target = Ground(engine::Random::Range(left, left + sliceWidth));
    const Vec3 from = bone ? BoneToWorld(boss, *bone) : boss.Position();
    fight_manager::ins->actors->SpawnObject(
        bubblePrefab, std::make_shared<fight_actor_inanimate_s3_004bubble::InitData>(actor, target),
        {from.x, from.y, target.z});
  }

  const Template* bubblePrefab = nullptr;
  SkillStatField spawnCountField;
  std::string spawnBoneLeft, spawnBoneRight;
  float shotDelay = 3.3333333f, bubbleSpawnTerm = 0.33333334f, bubbleSpawnMotionTerm = 0.6666667f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_000_shotBubble);

// Soapy water slows, and stings for a while.
class fight_actorcomp_control_skill_object_s3_004bubble_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), slowDurationField, slowFactorField, explodeAreaField,
         dotDamageEffectivenessField, dotDamageDurationField);

 private:
  Routine Play() override {
    const float area = Stat(explodeAreaField);
    const auto runtimeSlow = StatusEffectDataFactory::CreateBoss004BubbleSlowRuntime(
        StatusEffectAccumulateType::Extend, Stat(slowDurationField), Stat(slowFactorField), 0);
    const SkillDOTRuntime dot(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    for (auto* hero : HeroesIn(Column(Position().x, area), HeroLayer::All)) {
      Give(hero, runtimeSlow);
      Burn(hero, dot, caster());
    }
    Fx(explodeFxPrefab, Position(), {.width = area});
    co_return;
  }

  const Template* explodeFxPrefab = nullptr;
  SkillStatField slowDurationField, slowFactorField, explodeAreaField;
  SkillStatField dotDamageEffectivenessField, dotDamageDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_004bubble_default_000);

// Jets from above, now in the even columns of the floor, now in the odd ones.
class fight_actorcomp_control_skill_monster_s3_boss004_auto_001_beamHandler : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, splitCountField, attackDelayField, attackCountField, warnFXPrefab, lineFxPrefab,
         OPTIONAL(lineSFX), lineAppearTime, lineStayTime);

  void OnEnabled() override { Run(Volleys()); }
  void OnFightFinished(bool) override { End(); }

 private:
  Routine Volleys() {
    const int columns = static_cast<int>(Stat(splitCountField)), volleys = static_cast<int>(Stat(attackCountField));
    const float attackDelay = Stat(attackDelayField);
    for (int volley = 0; volley < volleys; ++volley) {
      co_await Thaw();
      const float width = PlayArea().width / std::max(columns, 1);
      for (int column = volley % 2; column < columns; column += 2) {
        StartRoutine(Beam(PlayArea().x + (column + 0.5f) * width, width, attackDelay));
      }
      co_await WaitForSeconds_Fight(attackDelay);
    }
    co_await WaitForSeconds_Fight(attackDelay + lineAppearTime + lineStayTime + lineAppearTime);
  }

  Routine Beam(float x, float width, float attackDelay) {
    Fx(warnFXPrefab, Ground(x));
    Warn(Column(x, width), attackDelay, Tie::Self);
    co_await WaitForSeconds_Fight(attackDelay);

    const Vec3 end = Ground(x), start(x, PlayArea().YMax(), end.z);
    const Held jet = Fx(lineFxPrefab, start);
    Sfx(lineSFX);
    co_await Over(lineAppearTime, [&](float fraction) { jet.ReachTo(Lerp(start, end, fraction)); });
    jet.ReachTo(end);
    for (auto* hero : HeroesIn(Column(x, width))) Hit(hero);
    co_await WaitForSeconds_Fight(lineStayTime);
    co_await Over(lineAppearTime, [&](float fraction) { jet.ReachTo(Lerp(end, start, fraction)); });
  }

  SkillStatField splitCountField, attackDelayField, attackCountField;
  const Template *warnFXPrefab = nullptr, *lineFxPrefab = nullptr;
  const SoundClip* lineSFX = nullptr;
  float lineAppearTime = 0.1f, lineStayTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_001_beamHandler);

class fight_actorcomp_control_skill_monster_s3_boss004_auto_002_jumpToCenter : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, jumpTime);

 private:
  Routine Play() override {
    auto* legs = dynamic_cast<fight_actorComp_physics_newton*>(caster()->physics.Get());
    const Vec3 center = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
    if (legs) legs->MoveParabolas(Position(), center, jumpTime, false);
    co_return;
  }

  float jumpTime = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_002_jumpToCenter);

// First the wash sweeps everybody to the right, then the fire comes from there. Both go on when the boss is
// interrupted.
class fight_actorcomp_control_skill_monster_s3_boss004_auto_002_pushAndFire : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnPushObjDelay, spawnFireObjectDelay);

 private:
  struct Washing {
    explicit Washing(Use<fight_actor> boss) : boss(boss) { Set(true); }
    Washing(const Washing&) = delete;
    ~Washing() { Set(false); }
    void Set(bool goesOn) const {
      if (boss) boss->actor_variables.Set(IsWashing, goesOn);
    }

    Use<fight_actor> boss;
  };

  Routine Play() override {
    const Use<fight_actor> boss = caster();
    const Washing washing(boss);
    const auto clearFace = [&boss] {
      if (boss) boss->animation_helper()->ClearTrack(AnimationHelperBase::Blend_Face);
    };
    const auto showFace = [&boss](std::string_view face) {
      if (boss) boss->animation_helper()->SetAnimation(face, {.track = AnimationHelperBase::Blend_Face});
    };
    bool isCast = true;
    OnSkillEnd([&] {
      if (std::exchange(isCast, false)) clearFace();
    });

    co_await Delay(spawnPushObjDelay);
    showFace("Blend_Face_Wash");
    const Use<fight_actor> pushObj = Spawn("object_s3_004wash", PlayArea().x - 1);
    if (pushObj) {
      pushObj->SetDirection(1);
    } else {
      LogError("Push Obj is null!!");
    }
    co_await Until([&] { return IsOver(pushObj); });

    showFace("Blend_Face_Fire");
    co_await Delay(spawnFireObjectDelay);
    const Use<fight_actor> fireObj = Spawn("object_s3_004fire", PlayArea().XMax());
    co_await Until([&] { return IsOver(fireObj); });
    clearFace();
    if (isCast) FinishSkill();  // the fire hasn't, so it never set out
  }

  fight_actor* Spawn(std::string_view character, float x) const {
    return fight_manager::ins->actors->SpawnObject(character, fight_actor::InitializeData(actor), Ground(x));
  }

  static bool IsOver(const Use<fight_actor>& object) { return !object || object->control->Is(status::Dying); }

  float spawnPushObjDelay = 1.6666666f, spawnFireObjectDelay = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_002_pushAndFire);

// Carries the fire to the left, up to the strip where one is safe.
class fight_actorcomp_control_skill_object_s3_004fire_default_000_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, safeAreaField);

 private:
  Routine Play() override {
    const Use<fight_actor> fire = caster();
    const KervoAnimationHelper& figure = *fire->animation_helper();
    const float safeArea = Stat(safeAreaField);
    const Rect area = PlayArea();
    const float ignition = figure.GetAnimationDuration("Awake") + figure.GetAnimationDuration("Skill01_Start");
    const float way = X(fire) - area.x - safeArea;
    Warn({area.x + safeArea, area.y, area.width - safeArea, area.height}, ignition + way / fire->moveSpeed(),
         Tie::Self);
    Asks asks(*actor);
    asks.GoThere(area.x + safeArea / 2, safeArea);
    co_await Delay(ignition);

    const Use<fight_actor> firefloorActor = fight_manager::ins->actors->SpawnObject(
        "object_s3_004firefloor", fight_actor::InitializeData(fire), Position());
    for (; fire; co_await NextFrame()) {
      fire->GetNode().SetWorldPosition(fire->Position() - Vec3(fire->moveSpeed() * Step(), 0, 0));
      if (firefloorActor) firefloorActor->actor_variables.Set(SpawnerCurrentX, X(fire));
      if (X(fire) <= PlayArea().x + safeArea) break;
    }
    FinishSkillOfBoss();
    if (fire) FinishSkill();
  }

  static void FinishSkillOfBoss() {
    const fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
    const fight_skill* skill = IsGone(boss) ? nullptr : boss->skill->currentTimelineSkill();
    if (skill && skill->skillName() == "monster_s3_boss004_auto_002") boss->skill->FinishSkillManually(true);
  }

  SkillStatField safeAreaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_004fire_default_000_control);

// One lick of the burning floor, at all who stand in it.
class fight_actorcomp_control_skill_object_s3_004firefloor_default_000_attackarea : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, dotDamageEffectivenessField, dotDamageDurationField);

 private:
  Routine Play() override {
    const SkillDOTRuntime dot(Stat(dotDamageEffectivenessField), Stat(dotDamageDurationField));
    for (auto* hero : Touching(fight_manager::ins->actors->GetAllHeroesAlive(), HurtShape(caster()))) {
      Burn(hero, dot, actor);
    }
    co_return;
  }

  SkillStatField dotDamageEffectivenessField, dotDamageDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_004firefloor_default_000_attackarea);

class fight_actorcomp_control_skill_monster_s3_boss004_auto_003_setupTarget : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    caster()->actor_variables.Set(Auto003Target, AnyHeroAlive());
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_003_setupTarget);

class fight_actorcomp_control_skill_monster_s3_boss004_auto_003_spawnMinion : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    const float third = PlayArea().width / 3;
    for (const float x : {PlayArea().x + third, PlayArea().XMax() - third}) {
      fight_manager::ins->actors->SpawnMonster("monster_s3_boss004Totem", caster(), Ground(x),
                                               MonsterLayer::Minion_Big);
    }
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004_auto_003_spawnMinion);

// Soaps the marked hero for as long as the totem stands undisturbed.
class fight_actorcomp_control_skill_monster_s3_boss004Totem_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damageTickField, OPTIONAL(shotSFX), beamFxPrefab, hitFxPrefab, startBone);

 private:
  Routine Play() override {
    StepAlways();
    EndWhen([this] { return CasterIs(Dead | Stunned) || FightIsDone(); });
    const KervoAnimationHelper& figure = *caster()->animation_helper();
    const engine::Bone* root = figure.FindBone(startBone);
    const fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
    Use<fight_actor_animate> target = boss ? boss->actor_variables.Get(Auto003Target) : Use<fight_actor_animate>();
    KervoTimer attackDelayTimer(figure.GetAnimationDuration("Attack01_Start")), damageTickTimer(Stat(damageTickField));
    Held beam;
    FreezeWithCaster([&] { beam.Stop(); });

    for (;;) {
      co_await NextFrame();
      if (!Playing()) continue;
      if (!attackDelayTimer.Finished()) {
        attackDelayTimer.Count(Step());
        continue;
      }
      if (!fight_actor::IsAlive(target)) target = AnyHeroAlive();
      if (!target) continue;
      if (!beam) {
        Sfx(shotSFX);
        beam = Fx(beamFxPrefab, root ? BoneToWorld(*caster(), *root) : Position());
      }
      beam.ReachTo({HurtCenter(target), HurtShape(target).GetNode().WorldPosition().z});
      damageTickTimer.Count(Step());
      if (!damageTickTimer.Finished()) continue;
      damageTickTimer.Restart();
      Hit(target, {.byCaster = true, .effect = false});
      if (target)
        Fx(hitFxPrefab, SlotPosition(target, SlotType::Slot_Body), {.follow = target->GetSlot(SlotType::Slot_Body)});
    }
  }

  SkillStatField damageTickField;
  const SoundClip* shotSFX = nullptr;
  const Template *beamFxPrefab = nullptr, *hitFxPrefab = nullptr;
  std::string startBone;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_boss004Totem_default_000);
