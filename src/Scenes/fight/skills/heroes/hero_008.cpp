// Granny Mala's breath, and the pot of broth that sets the floor alight.
#include "Scenes/fight/actors/HeroKinds.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/heroes/HeroSkills.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Area.h"
#include "Scenes/fight/skills/shared/Projectile.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {
const GlobalStat collectionDamageBuffAmount{"collection_weapon_01_002.hero_008.activeDamageBuffAmount"};
const GlobalStat collectionMinDecayFactor{"collection_weapon_01_002.hero_008.defaultMinDecayFactor"};
// This amount is also the switch for the longer burning: at zero the duration buff below is
// ignored.
const GlobalStat epilogueCollectionDamageBuffAmount{"collection_epilogue_02_005.hero_008.activeDamageBuff"};
const GlobalStat epilogueCollectionDurationBuffAmount{"collection_epilogue_02_005.hero_008.activeDurationBuff"};
const GlobalStat collectionDefaultDamageBuff{"collection_epilogue_02_005.hero_008.defaultAttackDamageBuff"};
const GlobalStat collectionBreathRangeBuff{"collection_s4_02_002.global.rangeBuff"};
}  // namespace

// Where the third stage's boss is fought it burns further than it shows.
class fight_actorcomp_control_skill_hero_008_active_aoe : public fight_actorcomp_control_skill_shared_AOE {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_AOE);

  // Before Initialize.
  void SpillAs(AttackPropertyType property) {
    snap_ground = true;
    attackPropertyType = property;
  }

  void Initialize(fight_actor* actor) override {
    // The offset has to be set ahead of the base's set-up, so that any width it asks for already
    // includes it.
    fight_actor* boss = fight_manager::ins->actors->Get_firstBoss();
    if (boss && boss->AsMonster() && boss->AsMonster()->characterCode == "monster_002_boss") stageOffsetFactor = 2;
    Area::Initialize(actor);
  }

 private:
  using Area = fight_actorcomp_control_skill_shared_AOE;

  static bool shouldApplyEpilogueCollection() { return epilogueCollectionDamageBuffAmount.Get() > 0; }

  float totalDamageEff() const override {
    return Area::totalDamageEff() * BonusFactor(collectionDamageBuffAmount) *
           BonusFactor(epilogueCollectionDamageBuffAmount);
  }
  float duration() const override {
    return Area::duration() + (shouldApplyEpilogueCollection() ? epilogueCollectionDurationBuffAmount.Get() : 0);
  }
  float width() const override { return Area::width() + stageOffsetFactor; }
  // Takes the offset off again for the picture: a base width of 3 with an offset of 2 burns over
  // 5, and when that 5 arrives here the effect is drawn at 3.
  void TrySetEffectWidth(Node& effect, float width) override {
    Area::TrySetEffectWidth(effect, width - stageOffsetFactor);
  }

  float stageOffsetFactor = 0;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_008_active_aoe);

// The pot on its way. Its template needs a newton mover that is stepped by hand.
class fight_actorcomp_control_skill_hero_008_active_projectile
    : public fight_actorcomp_control_skill_shared_projectile {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_projectile, burnAOE, trajectorySpeed);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_projectile::Initialize(actor);
    // Only the x of the target counts, since the pot lands on the ground there. Flight time is
    // distance over speed: 6 units at 12 take half a second.
    const float x = flight.target_point.x;
    LobIn(Ground(x), std::abs(x - Position().x) / trajectorySpeed, Past::Drop);
  }

 private:
  void ProjectileUpdate(float) override { MoveProjectile(Fly(false)); }

  void OnCollidePoint(Vec3 collidedPoint) override {
    SpawnAOE();
    actor->OnActorDying(actor);
    fight_actorcomp_control_skill_shared_projectile::OnCollidePoint(collidedPoint);
  }

  // The area gets its subaction and property before Initialize and is switched on last, so it does
  // not start half set up.
  void SpawnAOE() {
    Node& area = fight_manager::ins->prefabVarietyPooler->Obtain(burnAOE, Position(), false);
    area.Get<IFromSkillActor>()->SetSubactionFrom(subaction_from.get());
    if (auto* broth = area.Get<fight_actorcomp_control_skill_hero_008_active_aoe>())
      broth->SpillAs(subaction_from->parent_action->skillaction_data->attackPropertyType);
    area.Get<fight_actor>()->Initialize(fight_actor::InitializeData(caster()));
    area.SetActive(true);
  }

  const Template* burnAOE = nullptr;
  float trajectorySpeed = 12;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_008_active_projectile);

// Burns all in front of her at each action event of her animation, which loops until this finishes her skill.
// The more there are, the less each takes.
class fight_actorcomp_control_skill_hero_008_default_fire : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, collisionRange, fxAttatchBoneName, attackFXPrefab, width, physicsForce);

 private:
  // Both the number of hits to a skill and the divisor of its damage, so landing all of them adds
  // up to the full total before the crowd's sharing out.
  static constexpr int kTicks = fight_actor_animate_character_hero_008::DefaultAttackCount;

  static float minDecayFactor() { return collectionMinDecayFactor.Get() > 0 ? collectionMinDecayFactor.Get() : 0.3f; }

  Routine Play() override {
    StepAlways();
    EndWhen([this] { return CasterIs(Invalid); });
    EndOnCancel();
    // Width and facing are fixed at the start. A width of 5 with a range buff of 0.2 gives 6, and
    // the box is centred 3 in front of her, so it reaches from her to 6 away.
    const float actualWidth = width * (1 + collectionBreathRangeBuff.Get()), facing = caster()->direction_x();
    collisionRange->size.x = actualWidth;
    collisionRange->offset = {facing * actualWidth / 2, 0};

    Node* anchor = caster()->GetBoneObject(fxAttatchBoneName);
    Held attackFxObj = Fx(attackFXPrefab, anchor ? anchor->WorldPosition() : Position(),
                          {.width = actualWidth, .direction = facing, .follow = anchor});

    const float total_damage = RawDamage() * (1 + collectionDefaultDamageBuff.Get());
    int current_hit_count = 0;
    // A hit short of the last leaves the skill running; the last hit, or a breath that meets
    // nobody, finishes it.
    const auto OnPerformNextSkillAction = [&] {
      // The handle is a local, while the counter lives in the routine's frame, which may be gone
      // after the attack. That is why the handle is tested first, before the counter is touched.
      const Use<Node> use = &GetNode();  // a kill may cancel her skill, and that ends this
      const bool hit = AttackCollidingEnemies(total_damage / kTicks);
      if (!use || (hit && ++current_hit_count < kTicks)) return;
      FinishSkill();
      End();
    };
    OnAction(OnPerformNextSkillAction);

    // The end of the fight only puts out the fire. The routine then waits on, to be ended by the
    // action events or the conditions set above.
    co_await Until(FightIsDone);
    attackFxObj.Stop();
    co_await Forever();
  }

  bool AttackCollidingEnemies(float damage_per_hit) {
    const Actors monsters = TargetMonstersIn(collisionRange->Rectangle(), Skill());
    if (monsters.empty()) return false;
    const float others = static_cast<float>(monsters.size()) - 1, least = minDecayFactor();
    // With the usual least share of 0.3, each further monster takes off 0.175: two take 0.825
    // each, three 0.65, and from five on it stays at 0.3. A least share above 1 is cut to 1.
    const float factor = std::min(std::max(1 - 0.25f * (1 - least) * others, least), 1.0f);
    for (auto* monster : monsters) {
      // Only the first monster of a tick is leeched from, so a crowd does not multiply the health
      // gained.
      Hit(monster, {.damage = damage_per_hit * factor,
                    .leech = monster == monsters.front(),
                    .force = BrimvaleEnginePhysics::CalculateForce(monster, caster()->Position(), physicsForce)});
    }
    return true;
  }

  Ref<RectCollisionInfo> collisionRange;
  std::string fxAttatchBoneName = "Pivot_Fire";
  const Template* attackFXPrefab = nullptr;
  float width = 5, physicsForce = 10;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_008_default_fire);
