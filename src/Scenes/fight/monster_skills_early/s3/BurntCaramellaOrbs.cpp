// Burnt Caramella hangs up two small orbs, which shoot at the party and at what it guards in turn. Then she merges them
// into a big one, which spends itself in a burst, and the round begins anew.

#include <array>

#include "Data/Characters/Character.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/s3/BurntCaramella.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/families/FanLauncher.h"
#include "Scenes/fight/skills/families/GuidedShot.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"

using SmallOrb = fight_actor_inanimate_s3_caramelOrbSmall;
using BigOrb = fight_actor_inanimate_s3_caramelOrbBig;

class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_000_spawnOrbSmall : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnDelay);

 private:
  Routine Play() override {
    // Taken in turn by the number of orbs hung up before: the first goes left, the second to the
    // middle and up, the third right, and the fourth left again.
    constexpr std::array<Vec2, 3> targetPoses{Vec2{-5, 3}, Vec2{0, 5}, Vec2{5, 3}};
    EndWhen([this] { return CasterIs(Dead); });
    co_await Delay(spawnDelay);

    // A reference into her variables, so that counting up below is remembered for the next cast.
    int& count = caster()->actor_variables.Edit(
        fight_actor_animate_character_monster_s3_bossCaramelBerserker::KEY_SMALL_ORB_COUNT);
    const Vec3 place(targetPoses[count % targetPoses.size()], Ground(0).z);
    // The place is chosen before the count goes up. The first orb makes it 1 and leaves the
    // merging alone; from the second on, each orb starts the cooldown of the merging skill, if she
    // has it.
    if (++count > 1) {
      fight_actorcomp_skill& skills = *caster()->skill;
      if (const auto* merge = skills.GetSkill("monster_s3_bossCaramelBerserker_auto_001")) {
        skills.cooltimeHandler.Begin_Cooltime(merge);
      }
    }
    // The orb appears where she is, and its place in the air is handed to it with its data.
    fight_manager::ins->actors->SpawnObject("object_s3_caramelOrbSmall", SmallOrb::InitData(caster(), place),
                                            Position());
  }

  float spawnDelay = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_000_spawnOrbSmall);

class fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_001_spawnOrbBig : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnDelayField, spawnAt);

 private:
  // The small orbs are sent off first, and the delay gives them time before the big one appears at
  // the same spot. Her death in between means no big orb.
  Routine Play() override {
    EndWhen([this] { return CasterIs(Dead); });
    MergeSmallOrbs();
    co_await Delay(Stat(spawnDelayField));
    fight_manager::ins->actors->SpawnObject("object_s3_caramelOrbBig", fight_actor::InitializeData(caster()),
                                            {spawnAt, Ground(0).z});
  }

  // If the list is missing, that is logged and the big orb still comes. Empty entries are passed
  // over.
  void MergeSmallOrbs() const {
    const auto& variables = *fight_manager::ins->globalVar;
    if (!variables.ContainsKey(SmallOrb::KEY_GLOBAL_ORBS_LIST)) return LogError("Something wrong, orb list null!!");
    // A copy: one that is there already leaves the list.
    const auto orbs = variables.Get(SmallOrb::KEY_GLOBAL_ORBS_LIST);
    for (const auto& orb : orbs) {
      if (orb) orb->control->PlayStatus(status::Merging, spawnAt);
    }
  }

  SkillStatField spawnDelayField;
  Vec2 spawnAt{0, 5};
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_bossCaramelBerserker_auto_001_spawnOrbBig);

// A small orb shoots at each hero in turn, and after each hero at what the party guards.
class fight_actorcomp_control_skill_object_s3_caramelOrbSmall_default_projectilelauncher : public FanLauncher {
 public:
  FIELDS(FanLauncher);

 private:
  std::string_view uniqueSkillName() const override { return "object_s3_caramelOrbSmall_spawnprojectile"; }

  // One number holds the whole order: an even turn means the hero at half its value, an odd one
  // what the party guards. With three heroes standing, 0, 2 and 4 are the heroes, 1, 3 and 5 the
  // guarded object, and then it starts at 0 again.
  Actors Targets() override {
    const auto& party = fight_manager::ins->fightData->heroes();
    // Also keeps the remainder in NextTurn from being taken by zero.
    if (party.empty() || MainHeroesAlive().empty()) return {};

    int& turn = caster()->actor_variables.Edit(SmallOrb::KEY_LAST_TARGET_HERO_INDEX);
    const auto NextTurn = [&] { turn = (turn + 1) % (2 * party.size()); };
    if (turn % 2 == 1) {
      fight_actor_animate* guarded = Guarded();
      if (!guarded) return {};
      NextTurn();
      return {guarded};
    }
    for (size_t tries = 0; tries < party.size(); ++tries) {
      fight_actor_animate* hero = Member(*party[turn / 2].hero);
      NextTurn();
      if (!IsGone(hero)) return {hero};
    }
    return {};
  }

  // The layer may hold other objects, so the right one is told by the name in its data. Null if it
  // is not there.
  static fight_actor_animate* Guarded() {
    for (auto* object : fight_manager::ins->actors->GetHeroesOfLayer(HeroLayer::DefenceObject)) {
      const auto* character = dynamic_cast<const fight_actor_animate_character*>(object);
      if (character && character->data_character()->name == "object_s3_caramelDefenceArtifact") return object;
    }
    return nullptr;
  }

  // The order of turns comes from the party's rows, but a shot needs the actor on the field, so
  // the two are matched by name.
  static fight_actor_animate* Member(const data_character_element& row) {
    for (auto* hero : MainHeroes()) {
      const auto* character = dynamic_cast<const fight_actor_animate_character*>(hero);
      if (character && character->data_character()->name == row.name) return hero;
    }
    return nullptr;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_caramelOrbSmall_default_projectilelauncher);

// Adds nothing to GuidedShot but a name of its own.
SAME_SKILL(fight_actorcomp_control_skill_object_s3_caramelOrbSmall_default_projectile, GuidedShot);

// The big orb marks what the party guards, spends all its shots on it, and is gone.
class fight_actorcomp_control_skill_object_s3_caramelOrbBig_auto_000_attacktarget : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, projectilePrefab, beginDelayField, durationField, hitCountField);

 private:
  // Waits under the mark, fires its shots spread evenly over the duration, and then retires.
  // Having nothing to guard, it retires after one frame.
  Routine Play() override {
    const Actors guarded = fight_manager::ins->actors->GetHeroesOfLayer(HeroLayer::DefenceObject);
    const Use<fight_actor_animate> currentTarget = guarded.empty() ? nullptr : guarded.front();
    if (!currentTarget) {
      co_await NextFrame();
      co_return Retire();
    }
    // The comma makes the orb retire as part of the test. Ending here skips the last line of the
    // routine, and without this the orb would stay up after its target is gone.
    EndWhen([=, this] { return IsGone(currentTarget) && (Retire(), true); });

    // Built once and cast for every shot. The starting point, one above the orb, is taken now and
    // does not follow it.
    const auto runtimeSkill =
        Build({.name = "object_s3_caramelOrbBig_spawnprojectile", .damage = SkillTotal(), .closest = 1},
              SpawnObject{projectilePrefab,
                          {.summon_at_type = SummonInfo::summon_at::Absolute, .pos = Position() + Vec3(0, 1, 0)}});
    const float beginDelay = Stat(beginDelayField), duration = Stat(durationField);
    const int hitCount = static_cast<int>(Stat(hitCountField));
    Mark(currentTarget, beginDelay, Tie::Self);
    co_await Delay(beginDelay);

    int spawnCount = 0;
    const auto Shoot = [&] {
      actor->skill->CastRuntimeSkill(runtimeSkill, currentTarget);
      ++spawnCount;
    };
    // Six shots in 3 seconds come 0.5 apart. With no shots to fire, the whole duration stands in,
    // so that nothing is divided by zero.
    const float term = hitCount > 0 ? duration / hitCount : duration;
    KervoTimer durationTimer(duration);
    // A long frame can hold several beats, and each gets its shot.
    for (Beat beat(term, term);; co_await NextFrame()) {
      while (hitCount > 0 && beat.Due()) Shoot();
      beat.Count();
      durationTimer.Count(Step());
      // The duration may run out before the last beat falls due. The shots still owed are then
      // fired at once, so the orb gives its full count: if five of six are out, one more follows.
      if (durationTimer.Finished()) break;
    }
    while (spawnCount < hitCount) Shoot();
    Retire();
  }

  // Only raises a flag on the orb, and raising it twice does no harm.
  void Retire() const { caster()->actor_variables.Set(BigOrb::KEY_BOOL_DEACTIVATE, true); }

  const Template* projectilePrefab = nullptr;
  SkillStatField beginDelayField, durationField, hitCountField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_caramelOrbBig_auto_000_attacktarget);
