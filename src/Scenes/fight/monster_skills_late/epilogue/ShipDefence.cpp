// What the pirates' ship does to the party's: it fires at the field, and shoots over pirates, who land with a thump and
// burst in the end.

#include "Scenes/fight/actors/epilogue/ShipDefence.h"

#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/PiercingShot.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/stages/epilogue/ShipDefence.h"

namespace {

// The cast gives null on any other stage, and then the salvo is simply not shown. Both skills that
// fire from the ship call this before their delay, so the shot is seen first and what it sends
// arrives later.
void FireFromPirateShip() {
  auto* stage = dynamic_cast<fight_stage_epiloguesub_shipdefence*>(fight_manager::ins->stage.Get());
  if (stage) stage->PlayRandomFireAnimation();
}

}  // namespace

// A blast that throws whoever stands in its column aside.
class HarbourBlast : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSfx), knuckbackTimeField, knuckbackDistanceField);

 protected:
  // The point from which heroes are pushed is given apart from the column. The two blasts of the
  // pirate use the place where he is at that moment, and the cannonball uses the middle of its
  // column.
  void BlowAway(Rect column, HeroLayer layers, float pushFromX) {
    Fx(explodeFxPrefab, Ground(column.Center().x), {.width = column.width});
    Sfx(explodeSfx);
    const float distance = Stat(knuckbackDistanceField), seconds = Stat(knuckbackTimeField);
    for (auto* hero : HeroesIn(column, layers)) {
      // A hero of a fixed type stays in place but is still hit, which is why the hit stands
      // outside the condition.
      if (!hero->FixedType) KnockBack(hero, Side(X(hero) - pushFromX) * distance, seconds);
      Hit(hero);
    }
  }

 private:
  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSfx = nullptr;
  SkillStatField knuckbackTimeField, knuckbackDistanceField;
};

// A pea that flies on through the whole party.
class fight_actorcomp_control_skill_monster_epilogue_pirateMachineGun_default_000 : public PiercingShot {
 public:
  FIELDS(PiercingShot);

 private:
  float penetrateDamageRate() const override { return 1; }
  float penetrateTargetMaxCounts() const override { return 999; }
  // It does nothing to the ship.
  Actors GetPotentialColliders() const override {
    // The narrower list of main heroes is for the usual case. When the shot is turned on its own
    // side, the family's list is kept, since the heroes would be the wrong ones.
    return target_teammates ? PiercingShot::GetPotentialColliders() : MainHeroes();
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_pirateMachineGun_default_000);

// The pirate comes down.
class fight_actorcomp_control_skill_monster_epilogue_pirateSelfDestruct_auto_000_explode : public HarbourBlast {
 public:
  FIELDS(HarbourBlast, explodeRangeField, explodeDelayField);

 private:
  Routine Play() override {
    // The column is fixed before the delay, so the blast strikes exactly what the warning has
    // shown, even if the pirate moves meanwhile.
    const Rect column = Column(Position().x, Stat(explodeRangeField));
    const float delay = Stat(explodeDelayField);
    Warn(column, delay, Tie::Self);
    co_await Delay(delay);
    // The landing takes the main layer alone. The burst below passes HeroLayer::All instead, and
    // that is how the ship comes to suffer from the one and not from the other.
    BlowAway(column, HeroLayer::Main, X(caster()));
  }

  SkillStatField explodeRangeField, explodeDelayField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_pirateSelfDestruct_auto_000_explode);

// The pirate bursts. The ship suffers, too.
class fight_actorcomp_control_skill_monster_epilogue_pirateSelfDestruct_auto_001_explode : public HarbourBlast {
 public:
  FIELDS(HarbourBlast, explodeRangeField, suicideAfter);

 private:
  Routine Play() override {
    const Use<fight_actor_animate> pirate = Caster<fight_actor_animate>();
    if (!pirate) co_return;
    BlowAway(Column(Position().x, Stat(explodeRangeField)), HeroLayer::All, X(pirate));
    // This comes after the blast, which still needs his position. He is marked at once but
    // registered among the dead after suicideAfter, so he stays for a moment longer.
    fight_manager::ins->MarkActorCorpse(pirate, pirate);
    co_await Delay(suicideAfter);
    // The handle is asked again, because he can be gone by the end of the wait.
    if (pirate) fight_manager::ins->actors->RegisterDiedAnimates(pirate);
  }

  SkillStatField explodeRangeField;
  float suicideAfter = 0.4f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_pirateSelfDestruct_auto_001_explode);

// Shoots a pirate at somebody.
class fight_actorcomp_control_skill_object_epilogsub_missilehandler_auto_000_spawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnMinionCode, spawnDelayField);

 private:
  Routine Play() override {
    FireFromPirateShip();
    co_await Delay(Stat(spawnDelayField));
    // The hero is drawn after the delay, so the pirate comes down where that hero stands now and
    // not where he stood when the ship fired. With nobody left, he lands in the middle.
    const auto* target = RandomHero();
    const Vec3 middle = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
    fight_manager::ins->actors->SpawnMonster(spawnMinionCode, caster(), target ? Ground(X(target)) : middle,
                                             MonsterLayer::Minion_Big);
  }

  std::string spawnMinionCode;
  SkillStatField spawnDelayField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_epilogsub_missilehandler_auto_000_spawner);

// A cannonball. The first of every three is aimed at somebody.
class fight_actorcomp_control_skill_object_epiloguesub_cannonhander_auto_000_explode : public HarbourBlast {
 public:
  FIELDS(HarbourBlast, OPTIONAL(cannonballPrefab), explodeAreaField, delayField);

 private:
  static constexpr int kAimedOf = 3;
  // The skill object is not the place for this count, since it has to go on from one shot to the
  // next. It is kept on the caster under this key.
  static inline const ActorVar<int> Key_CastCount{"CannonHandler_Auto_000_CastCount"};

  Routine Play() override {
    FireFromPirateShip();
    // The place is chosen once, before the delay. The ball, the warning and the blast all use it,
    // so they agree, and a hero who walks on in time gets away.
    const float x = ChooseTargetX(), delay = Stat(delayField);
    const Rect column = Column(x, Stat(explodeAreaField));
    // The ball is optional. Without it, the warning and the blast go on just the same.
    if (cannonballPrefab) {
      fight_manager::ins->actors->SpawnObject(cannonballPrefab, fight_actor::InitializeData(caster()), Ground(x));
    }
    Warn(column, delay, Tie::Self);
    co_await Delay(delay);
    BlowAway(column, HeroLayer::All, x);
    Shake(0.5f);
  }

  float ChooseTargetX() const {
    // This is a reference into the caster's variables, so the increment below is what carries the
    // count to the next shot.
    int& castCount = caster()->actor_variables.Edit(Key_CastCount);
    // The old value is tested before it is raised: 0, 3 and 6 are aimed, which are the first,
    // fourth and seventh shots. An aimed shot that finds no hero falls on a random place, like the
    // others.
    const bool isAimed = castCount++ % kAimedOf == 0;
    const auto* target = isAimed ? RandomHero() : nullptr;
    const Rect area = PlayArea();
    return target ? X(target) : engine::Random::Range(area.x, area.XMax());
  }

  const Template* cannonballPrefab = nullptr;
  SkillStatField explodeAreaField, delayField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_epiloguesub_cannonhander_auto_000_explode);
