// Miss Topper's performance: new heart for her fans, a rain of sugar roses, and cakes that fall on whoever stands in
// the way.

#include <algorithm>
#include <utility>

#include "Data/Characters/Character.h"
#include "Engine/Core/Random.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/MonsterMinionSpawner.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Projectile.h"

namespace {

const ActorVar<float> TargetX{"TargetX"}, ExplodeDelay{"ExplodeDelay"};

// Something that flies off the head of her wand.
class WandThrow : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 protected:
  void Throw(const Template* projectile, float targetX, float explodeDelay) {
    const Node* wand = caster()->GetBoneObject("Weapon_Head");
    const Vec3 from = wand ? OnPlayPlane(wand->WorldPosition()) : SlotPosition(caster(), SlotType::Slot_Body);
    Node* thrown = SpawnSubObject(projectile, from, false);
    if (!thrown) return;
    auto& variables = thrown->Get<fight_actor>()->actor_variables;
    variables.Set(TargetX, targetX);
    variables.Set(ExplodeDelay, explodeDelay);
    thrown->SetActive(true);
  }

  static float RandomX() { return engine::Random::Range(PlayArea().x, PlayArea().XMax()); }
};

}  // namespace

// Every small fan, fallen or not, makes way for a devoted one.
class fight_actorcomp_control_skill_monster_epilogue_figure_auto_000_reviveOtakus : public ScriptedSkill {
 public:
  struct CorpseReviveTarget {
    static void Describe(Class<CorpseReviveTarget>& c) { MEMBERS(corpseId, reviveId); }

    std::string corpseId, reviveId;
  };

  FIELDS(ScriptedSkill, OPTIONAL(reviveInfos), OPTIONAL(reviveFxPrefab));

 private:
  Routine Play() override {
    fight_manager_actor& actors = *fight_manager::ins->actors;
    for (auto* otaku : actors.GetMonstersOfLayer(MonsterLayer::Minion_Small | MonsterLayer::Minion_Big)) {
      const auto* row = RevivedAs(otaku->AsMonster());
      if (!row) continue;
      if (fight_actor::IsAlive(otaku)) otaku->Suicide();
      auto* revived =
          actors.SpawnMonster(row->prefab_character_fight(), caster(), otaku->Position(), MonsterLayer::Minion_Big);
      if (revived) revived->SetDirection(otaku->direction_x());
      Fx(reviveFxPrefab, Ground(X(otaku)));
      actors.RegisterDiedAnimates(otaku);
      otaku->GetNode().SetActive(false);
    }
    co_return;
  }

  const data_character_element_monster* RevivedAs(const fight_actor_animate_character_monster* otaku) const {
    const std::string code = otaku ? otaku->characterCode : "";
    const auto found = std::ranges::find(reviveInfos, code, &CorpseReviveTarget::corpseId);
    if (code.empty() || found == reviveInfos.end() || found->reviveId.empty()) return nullptr;
    return fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(found->reviveId);
  }

  std::vector<CorpseReviveTarget> reviveInfos{{"monster_epilogue_figureOtakuMelee", "monster_epilogue_otakuBigMelee"},
                                              {"monster_epilogue_figureOtakuRange", "monster_epilogue_otakuBigRange"}};
  const Template* reviveFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_figure_auto_000_reviveOtakus);

// What is seen of the rain. The last one lands as the skill is over.
class fight_actorcomp_control_skill_monster_epilogue_figure_auto_001_spawnFxProjectiles : public WandThrow {
 public:
  FIELDS(WandThrow, projectilePrefab, durationField, OPTIONAL(spawnTerm));

 private:
  Routine Play() override {
    constexpr float kFlight = 1;
    EndWhen([this] { return CasterIs(Dead | Stunned | Frozen); });
    const float duration = Stat(durationField) - kFlight;
    Beat beat(spawnTerm, spawnTerm);
    for (float durationCounter = 0;; durationCounter += Step()) {
      co_await NextFrame();
      if (durationCounter >= duration) co_return;
      if (beat.Due()) Throw(projectilePrefab, RandomX(), kFlight);
      beat.Count();
    }
  }

  const Template* projectilePrefab = nullptr;
  SkillStatField durationField;
  float spawnTerm = 0.25f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_figure_auto_001_spawnFxProjectiles);

// Every third cake is meant for somebody.
class fight_actorcomp_control_skill_monster_epilogue_figure_auto_002_attackAreas : public WandThrow {
 public:
  FIELDS(WandThrow, OPTIONAL(knuckbackTime), OPTIONAL(knuckbackDistance), areaField, attackTermField, attackDelayField,
         attackCountField, attackProjectilePrefab, OPTIONAL(explodeFxPrefab));

 private:
  Routine Play() override {
    const float attackTerm = Stat(attackTermField);
    const int attackCount = static_cast<int>(Stat(attackCountField));
    int attackCounter = 0, done = 0;
    Beat beat(attackTerm, attackTerm);
    while (done < attackCount) {
      co_await NextFrame();
      co_await Thaw();
      while (attackCounter < attackCount && beat.Due()) Beside(Strike(++attackCounter % 3 == 0, done));
      beat.Count();
    }
  }

  Routine Strike(bool aimed, int& done) {
    const fight_actor_animate* hero = aimed ? RandomHero() : nullptr;
    const float targetX = hero ? X(hero) : RandomX(), attackDelay = Stat(attackDelayField);
    const Rect column = Column(targetX, Stat(areaField));
    Warn(column, attackDelay, Tie::Self);
    Throw(attackProjectilePrefab, targetX, attackDelay);

    co_await NextFrame();
    co_await Delay(attackDelay);
    ++done;  // before the hits: one that ends the use takes Play and its locals along
    Fx(explodeFxPrefab, Ground(targetX), {.width = column.width});
    for (auto* struck : HeroesIn(column)) {
      KnockBack(struck, Side(X(struck) - targetX) * knuckbackDistance, knuckbackTime);
      Hit(struck);
    }
  }

  float knuckbackTime = 0.5f, knuckbackDistance = 3;
  SkillStatField areaField, attackTermField, attackDelayField, attackCountField;
  const Template *attackProjectilePrefab = nullptr, *explodeFxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_figure_auto_002_attackAreas);

// A rose or a cake on its way. It harms nobody, and may bounce.
class fight_actorcomp_control_skill_monster_epilogue_figure_fxProjectile : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(bounceKeepXDir), OPTIONAL(bounceVelocity), OPTIONAL(landAtTimeRate),
         OPTIONAL(spawnSfx), OPTIONAL(explodeSfx));

 private:
  Routine Play() override {
    co_await NextFrame();  // by then it has been told where to
    const float totalAnimTime = actor->actor_variables.Get(ExplodeDelay), landTime = totalAnimTime * landAtTimeRate;
    const float targetX = actor->actor_variables.Get(TargetX), initialMoveTargetDistance = targetX - Position().x;
    LobIn(Ground(targetX), landTime);
    Sfx(spawnSfx);

    bool landed = false, totalAnimTimeDone = false;
    for (float timeCounter = 0; timeCounter < 1.5f * totalAnimTime; co_await NextFrame()) {
      if (timeCounter >= totalAnimTime && !std::exchange(totalAnimTimeDone, true)) {
        Sfx(explodeSfx);
        if (auto* looks = actor->skinObj()->Get<FxElement>()) looks->Stop();
      }
      if (timeCounter >= landTime && !std::exchange(landed, true)) {
        if (landAtTimeRate >= 1) continue;
        actor->physics->SetVelocityY(bounceVelocity, false);
        if (bounceKeepXDir) {
          actor->physics->SetVelocityXByDistance(initialMoveTargetDistance * 0.1f, totalAnimTime - landTime, false);
        } else {
          actor->physics->SetVelocityX(0, false);
        }
      }
      timeCounter += Step();
      Fly();
    }
  }

  bool bounceKeepXDir = false;
  float bounceVelocity = 10, landAtTimeRate = 0.7f;
  const SoundClip *spawnSfx = nullptr, *explodeSfx = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_figure_fxProjectile);

class fight_actorcomp_control_skill_monster_epilogue_figure_minionspawner : public ScriptedSkill {
 public:
  struct SpawnInfo {
    static void Describe(Class<SpawnInfo>& c) { MEMBERS(spawnX, actorId, spawnDelay); }

    float spawnX = 0;
    std::string actorId;
    float spawnDelay = 0;
  };

  FIELDS(ScriptedSkill, spawnInfos);

 private:
  Routine Play() override {
    std::vector<SpawnInfo> spawnInfosLeft = spawnInfos;
    for (float spawnTimeCounter = 0;; spawnTimeCounter += Step()) {
      co_await NextFrame();
      for (size_t i = spawnInfosLeft.size(); i-- > 0;) {
        if (spawnInfosLeft[i].spawnDelay > spawnTimeCounter) continue;
        Spawn(spawnInfosLeft[i]);
        spawnInfosLeft.erase(spawnInfosLeft.begin() + static_cast<std::ptrdiff_t>(i));
      }
      if (spawnInfosLeft.empty()) co_return;
    }
  }

  void Spawn(const SpawnInfo& info) const {
    const auto* row = fight_actorcomp_optional_monsterMinionSpawner::MonsterRow(info.actorId);
    if (!row) return;
    fight_manager::ins->actors->SpawnMonster(row->prefab_character_fight(), caster(), Ground(info.spawnX),
                                             MonsterLayer::Minion_Small);
  }

  std::vector<SpawnInfo> spawnInfos;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_figure_minionspawner);

SAME_SKILL(fight_actorcomp_control_skill_monster_epilogue_otakuRange_default_000,
           fight_actorcomp_control_skill_shared_projectile);
SAME_SKILL(fight_actorcomp_control_skill_monster_epilogue_otakuBigRange_default_000,
           fight_actorcomp_control_skill_shared_projectile);
