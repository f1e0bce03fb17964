/*
 * Runs a boss with several lives and the chocolate that covers the ground. The boss's timers raise
 * ready flags in its variables, and the cast conditions read them; exhaustion withdraws the flags,
 * and each recovery costs a life and starts the waits again. In every playing update the ground
 * gives a very short status effect to heroes and monsters on its rectangles, sparing bosses and,
 * in part, monsters of the chocolate type. Whether a minion is unwrapped is kept in one variable,
 * which its skill, its speed and the ground all consult. The health bar draws the lives as hearts.
 */
#include "Scenes/fight/actors/s3/Chocolate.h"

#include "Engine/Assets/Template.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Animation/SkeletonAnimationHelper.h"
#include "Scenes/fight/actors/OncePerFight.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill_castcondition.h"
#include "Scenes/fight/skills/kit/Field.h"

using ChocolateArea = fight_actor_inanimate_s3_chocolatearea;
using LastChocolate = fight_actor_animate_character_monster_s3_boss001;
using WrappedOne = fight_actor_animate_character_monster_s3_boss001minion;

CAST_CONDITION(OfVariable(LastChocolate::Key_Bool_Auto_000_Ready), "monster_s3_boss001_auto_000");
CAST_CONDITION(OfVariable(LastChocolate::Key_Bool_Auto_001_Ready), "monster_s3_boss001_auto_001");
CAST_CONDITION(OfVariable(LastChocolate::Key_Bool_Auto_002_Ready), "monster_s3_boss001_auto_002");
// The minion can use this skill only while it is still wrapped.
CAST_CONDITION(OfVariable(WrappedOne::Key_Bool_IsUnwrapped, false), "monster_s3_boss001minion_auto_000");

namespace {

void MeltSkin(const fight_actor& actor, float amount) {
  actor.animation_helper()->skeletonHelper()->SetMaterialProperty("_DissolveThreashold", amount);
}

}  // namespace

REGISTER_CLASS(fight_actor_inanimate_s3_chocolatearea);
void ChocolateArea::Describe(Class<ChocolateArea>& c) {
  c.Base<CoveredGround>();
  c.Field("chocolateAreaFxPrefab", &ChocolateArea::areaFxPrefab);
}

ChocolateArea* ChocolateArea::Get_Instance() { return OncePerFight(ChocolateAreaActorKey, "object_s3_chocolatearea"); }

void ChocolateArea::Initialize(const Value& value) {
  // The effect lasts barely 0.01 and is laid on again in each update, so it runs out by itself
  // once the target leaves the chocolate. Nothing has to take it away.
  constexpr float kUntilTheNextFrame = 0.01f;
  CoveredGround::Initialize(value);
  // Get_Instance looks under this key, so the area enters itself here.
  fight_manager::ins->globalVar->Set(ChocolateAreaActorKey, this);
  const auto factor = [this](std::string_view name) { return Row().Get_RankInfo_Stat(rank(), name); };
  runtime = StatusEffectDataFactory::CreateS3Boss001ChocoRuntime(StatusEffectAccumulateType::Overwrite,
                                                                 kUntilTheNextFrame, factor("chocoMovespeedBuffFactor"),
                                                                 factor("chocoMovespeedDebuffFactor"));
}

void ChocolateArea::Update_Playing() {
  CoveredGround::Update_Playing();
  // A target on two rectangles gets the effect twice in one update; the runtime's Overwrite type
  // is meant for such repeats.
  for (const Rect& rect : GetRects()) {
    ApplySlowToHeroes(rect);
    ApplySlowToMonsters(rect);
  }
}

void ChocolateArea::ApplySlowToHeroes(const Rect& collisionRect) {
  const auto& searcher = fight_manager::ins->actorSearcher;
  for (auto* hero : searcher->Find_InsideRect_Heroes(collisionRect, {HeroLayer::Main, HeroLayer::Minion})) Slow(hero);
}

void ChocolateArea::ApplySlowToMonsters(const Rect& collisionRect) {
  for (auto* target : MonstersIn(collisionRect)) {
    const auto* monster = target->AsMonster();
    // Bosses are passed over whatever they stand on. A target that is no monster goes on to the
    // test below.
    if (monster && monster->monsterType() == MonsterType::Boss) continue;
    // Ordinary monsters are affected as soon as they are found in the rectangle; those of the
    // chocolate type only when their front half reaches it.
    if (!IsChocolateTypeMonster(target) || ShouldApplyStatusEffectToChocolateTypeMonster(target, collisionRect))
      Slow(target);
  }
}

void ChocolateArea::Slow(fight_actor_animate* target) {
  target->AddStatusEffect(this, this, runtime.effType, runtime, true);
}

bool ChocolateArea::IsChocolateTypeMonster(const fight_actor_animate* target) {
  // Once out of its foil, a minion is treated like any ordinary monster, whatever its
  // ChocolateType says.
  if (target->actor_variables.Get(WrappedOne::Key_Bool_IsUnwrapped)) return false;
  const auto* character = dynamic_cast<const ICharacterActor*>(target);
  return character && character->data_character()->Get_RankInfo_Stat(target->rank(), "ChocolateType") > 0;
}

// Cuts the hurt bounds down to the half that faces forward and tests that half alone. Bounds from
// 0 to 2 become 1.01 to 2 when facing right, and 0 to 0.99 otherwise. The gap keeps the centre
// line out, so chocolate that reaches only that far from behind does not count.
bool ChocolateArea::ShouldApplyStatusEffectToChocolateTypeMonster(const fight_actor_animate* target,
                                                                  const Rect& collisionRect) {
  constexpr float kGap = 0.01f;
  Rect front = HurtShape(target).Bounds();
  // Has to come before the width is halved, because the centre is worked out from the full width.
  if (target->direction_x() > 0) front.x = front.Center().x + kGap;
  front.width = front.width / 2 - kGap;
  return front.Overlaps(collisionRect);
}

DESCRIBE(fight_actor_animate_character_monster_s3_boss001, TiringBoss);

void LastChocolate::Initialize(const Value& value) {
  TiringBoss::Initialize(value);
  lifeNow = lifeTotal();
  spawnMinionDelayTimer = KervoTimer(spawnMinionDelay());
  chocoProjectileDelayTimer = KervoTimer(chocoProjectileDelay());
  // At the start auto_001 is ready at once, while auto_000 first waits for spawnMinionDelay. After
  // a recovery both have to wait.
  prepareMinionSpawn = true;
  delayChocoProjectile = false;
  actor_variables.Set(Key_Bool_Auto_000_Ready, false);
  actor_variables.Set(Key_Bool_Auto_001_Ready, true);
  actor_variables.Set(Key_Bool_Auto_002_Ready, false);
  SetDissolveAmount(0);
}

void LastChocolate::SetDissolveAmount(float amount) { MeltSkin(*this, amount); }

void LastChocolate::Update_Playing() {
  TiringBoss::Update_Playing();
  // Counts one wait down and raises its flag a single time. Clearing pending ends the counting;
  // the timer itself is not restarted here, so whoever sets pending again must see to that.
  const auto await = [this](bool& pending, KervoTimer& timer, const ActorVar<bool>& ready) {
    if (isDead || !pending) return;
    timer.Count(Step());
    if (!timer.Finished()) return;
    actor_variables.Set(ready, true);
    pending = false;
  };
  await(prepareMinionSpawn, spawnMinionDelayTimer, Key_Bool_Auto_000_Ready);
  await(delayChocoProjectile, chocoProjectileDelayTimer, Key_Bool_Auto_001_Ready);
}

// Calls off both waits, so that no flag can be raised during exhaustion, and sets both timers back
// for the next round.
void LastChocolate::OnExhausted() {
  prepareMinionSpawn = delayChocoProjectile = false;
  spawnMinionDelayTimer.Restart();
  chocoProjectileDelayTimer.Restart();
}

void LastChocolate::OnExhaustBegin() {
  if (const auto& orders = fight_manager::ins->input->heroActionInfoHolder) orders->WrapupTappedCharacter(this);
  // Takes back flags that were raised before exhaustion began; stopping the timers alone would
  // leave those skills castable.
  actor_variables.Set(Key_Bool_Auto_000_Ready, false);
  actor_variables.Set(Key_Bool_Auto_001_Ready, false);
}

void LastChocolate::OnRecoverFinish() {
  TiringBoss::OnRecoverFinish();
  --lifeNow;
  // Only this timer is restarted here. The projectile's relies on the restart in OnExhausted and
  // has not counted since, as delayChocoProjectile was down.
  spawnMinionDelayTimer.Restart();
  prepareMinionSpawn = delayChocoProjectile = true;
  // Lowered together with the new wait, so that auto_001 comes back only when its timer has run
  // out.
  actor_variables.Set(Key_Bool_Auto_001_Ready, false);
}

DESCRIBE(fight_actor_animate_character_monster_s3_boss001minion, fight_actor_animate_character_monster);

void WrappedOne::SetDissolveAmount(float amount) { MeltSkin(*this, amount); }

// It is quicker, or slower, once it is out of its foil.
class fight_stat_monster_s3_boss001minion : public fight_stat_monster {
 public:
  using fight_stat_monster::fight_stat_monster;

  // The flag is read at each call, so the speed changes as soon as the minion is unwrapped. From
  // then on it comes from the rank's moveSpeedUnwrapped instead of the usual base.
  float MoveSpeedBase() const override {
    if (!actor_monster.actor_variables.Get(WrappedOne::Key_Bool_IsUnwrapped))
      return fight_stat_monster::MoveSpeedBase();
    return data_monster.Get_RankInfo_Stat(statinfo_lv->Rank(), "moveSpeedUnwrapped");
  }
};

std::unique_ptr<fight_stat> WrappedOne::InitializeStat() {
  return std::make_unique<fight_stat_monster_s3_boss001minion>(*this, *data_monster());
}

// Runs along with the chocolate.
class fight_actor_animate_character_monster_s3_choco : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    actor_variables.Set(s3_choco_movespeed_direction, true);
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_choco);

class fight_actor_animate_character_monster_s3_choco_immune : public fight_actor_animate_character_monster {
 public:
  FIELDS(fight_actor_animate_character_monster);

  void Initialize(const Value& value) override {
    fight_actor_animate_character_monster::Initialize(value);
    // These monsters can cross the chocolate unslowed, without an exception in the area's own
    // code.
    MakeImmune(Immunity::Choco, {StatusEffectType::S3_Boss001_Choco});
  }
};
REGISTER_CLASS(fight_actor_animate_character_monster_s3_choco_immune);

// A heart for each life that the boss has left.
class fight_healthbar_monster_s3_boss001 : public fight_healthbar {
 public:
  FIELDS(fight_healthbar, heartParent, heartPrefab, heartOffset);

  void Initialize(fight_actor_animate* parent) override {
    actor_boss = dynamic_cast<LastChocolate*>(parent);
    // The old hearts go first, or a bar initialized a second time would show them beside the new
    // ones.
    heartParent->DestroyChildren();
    heartObjects.clear();
    // If the parent is not this boss, actor_boss is null and no heart is made.
    for (int i = 0; actor_boss && i < actor_boss->lifeTotal(); ++i) {
      Node& heart = heartPrefab->Instantiate(*heartParent);
      // Lined up from the parent's origin: with the default offset of 0.4 three hearts stand at 0,
      // 0.4 and 0.8.
      heart.SetLocalPosition({heartOffset * static_cast<float>(i), 0, 0});
      heartObjects.emplace_back(&heart);
    }
    fight_healthbar::Initialize(parent);
  }

  void ManualUpdate() override {
    fight_healthbar::ManualUpdate();
    // Hearts go out from the far end: with 2 of 3 lives left, 0 and 1 stay lit and 2 is hidden.
    // They are only switched, not destroyed, so a higher lifeNow lights them again.
    for (int i = 0; actor_boss && i < std::ssize(heartObjects); ++i)
      heartObjects[i]->SetActive(i < actor_boss->lifeNow);
  }

 private:
  Ref<Node> heartParent;
  const Template* heartPrefab = nullptr;
  float heartOffset = 0.4f;

  std::vector<Ref<Node>> heartObjects;
  Ref<LastChocolate> actor_boss;
};
REGISTER_CLASS(fight_healthbar_monster_s3_boss001);
