// Udon's chopstick, and the pot whose noodles haul monsters into one heap.
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Presentation/Skins/SkinParts.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/actors/HitProcessor.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {
const GlobalStat collectionAdditionalDecreaseDefenseRate{
    "collection_weapon_01_003.hero_009.additionalDecreaseDefenseRate"};
const GlobalStat collectionTrueDamageRate{"collection_weapon_01_003.hero_009.additionalTrueDamageRate"};
const GlobalStat collectionTrueDamageMaxAmount{"collection_weapon_01_003.hero_009.additionalTrueDamageMaxAmount"};
}  // namespace

// Pops up, throws its noodles, pulls, holds, closes and falls. Bosses and whatever cannot be moved stay where they are.
class fight_actorcomp_control_skill_hero_009_active_pull : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, ropeFxPrefab, OPTIONAL(rangeFxPrefab), ropeShowSFX, trapFallSFX, popupHeight,
         rangeCollider, popupTime, fallTime, popupCurve, fallCurve, trapObj, pullRopePivot, activateAfter, pullTime,
         pullPhysicsForce, moveBlockTimeField, areaField, weakenAmountField, weakenDurationField);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    MoveTo({Position().x, PlayArea().y + GROUND_OFFSET, Position().z});
    rangeCollider->SetSize({Stat(areaField), 10});
  }
  void OnEnabled() override { Run(PullCoroutine()); }

 private:
  static constexpr float GROUND_OFFSET = 0.3f;

  // Holds monsters, and marks them as held, until it lets go or its scope ends.
  class Catch {
   public:
    Catch() = default;
    // A copy would unmark the monsters in its destructor while the original still held them.
    Catch(const Catch&) = delete;
    // Covers a routine cut short in the middle of the hold, which would otherwise leave monsters
    // marked.
    ~Catch() { UnblockMoves(); }

    void Add(fight_actor_animate* monster) {
      blocks.Add(monster);
      monster->actor_variables.Set(hero_009_active_000_pulled, true);
      pulled_monsters.emplace_back(monster);
    }
    // May be called more than once: the exchange empties the list, so the destructor's later call
    // finds nothing to unmark. Monsters gone in the meantime are passed over.
    void UnblockMoves() {
      for (const auto& monster : std::exchange(pulled_monsters, {})) {
        if (monster) monster->actor_variables.Set(hero_009_active_000_pulled, false);
      }
      blocks.LetGo();
    }

   private:
    Blocks blocks;
    std::vector<Use<fight_actor_animate>> pulled_monsters;
  };

  Routine PullCoroutine() {
    Show("Idle", true);
    Held range = Fx(rangeFxPrefab, Ground(Position().x), {.width = Stat(areaField)});
    co_await PopupTrap();

    ShowRopes();
    Show("TrapOpen");
    // The ropes were given the same activateAfter, so they and the pull keep time.
    co_await WaitForSeconds_Fight(activateAfter);

    Catch held;
    // Targets are chosen afresh here. One that walked in since the ropes flew is pulled without a
    // rope, and one that has left is not pulled.
    PullEnemies(held);
    co_await WaitForSeconds_Fight(Stat(moveBlockTimeField));

    Show("TrapClose");
    // Let go by hand, because held would otherwise last to the end of the routine, through the
    // closing and the fall.
    held.UnblockMoves();
    range.Stop();
    co_await WaitForSeconds_Fight(0.2f);

    co_await TrapFall();
    Show("TrapDisappear");
    co_await WaitForSeconds_Fight(1);
  }

  void Show(std::string_view animation, bool loop = false) {
    actor->animation_helper()->SetAnimation(animation, {.loop = loop});
  }

  Routine PopupTrap() { return MoveTrap(Position(), Position() + Vec3(0, popupHeight, 0), popupTime, popupCurve); }

  // Not a coroutine itself: the starting point is read when it is called. It starts from where the
  // trap really is, not from a height worked out from popupHeight.
  Routine TrapFall() {
    Sfx(trapFallSFX);
    const Vec3 top = trapObj->WorldPosition();
    return MoveTrap(top, {top.x, PlayArea().y + GROUND_OFFSET, top.z}, fallTime, fallCurve);
  }

  // Zero seconds gives one frame at the curve's end instead of a division by zero. The curve is
  // held by reference across frames, so it has to outlive the move, as the members passed here do.
  Routine MoveTrap(Vec3 from, Vec3 to, float seconds, const Curve& curve) {
    for (float t = 0; t <= seconds; t += Step()) {
      trapObj->SetWorldPosition(Lerp(from, to, curve.Evaluate(seconds > 0 ? t / seconds : 1)));
      co_await NextFrame();
    }
  }

  // Used for both the ropes and the pull, so the two follow the same rules. A monster without
  // physics passes the movement test; one fixed in x or blocked from outside moves does not.
  bool IsPullTarget(fight_actor_animate* monster) const {
    if (IsGone(monster) || monster->FixedType) return false;
    const auto* character = monster->team == fight_actor::Team::Monster ? monster->AsMonster() : nullptr;
    if (character && character->monsterType() == MonsterType::Boss) return false;
    if (monster->physics && (monster->physics->FixX || monster->physics->moveExternalBlocked())) return false;
    return HurtShape(monster).CheckCollision(rangeCollider.Get());
  }

  void ShowRopes() {
    int ropes = 0;
    for (auto* monster : fight_manager::ins->actors->GetAllMonsters()) {
      if (!IsPullTarget(monster)) continue;
      Node& rope = fight_manager::ins->prefabVarietyPooler->Obtain(ropeFxPrefab, pullRopePivot->WorldPosition(), false);
      Node* body = monster->GetSlot(SlotType::Slot_Body);
      rope.SetActive(true);
      rope.Get<FxElementTrapRope>()->Play(*pullRopePivot, body ? *body : monster->GetNode(), activateAfter, pullTime);
      ++ropes;
    }
    if (ropes > 0) Sfx(ropeShowSFX);
  }

  void PullEnemies(Catch& held) {
    // Handles, not bare pointers, because these monsters are looked at again after a wait and may
    // be gone by then.
    std::vector<Use<fight_actor_animate>> pulled_enginephysics_monsters;
    for (auto* monster : fight_manager::ins->actors->GetAllMonsters()) {
      if (!IsPullTarget(monster)) continue;
      ApplyDebuff(monster);
      held.Add(monster);
      const Vec2 way(Position() - monster->Position());
      if (monster->physics) {
        monster->physics->SetVelocityXByDistance(way.x, pullTime, true);
        monster->physics->SetVelocityYByDistance(PlayArea().y - monster->Position().y, pullTime, true);
      }
      monster->status_effect_handler->SetImmunity(StatusEffectType::Entangle, pullTime);
      if (auto* tumbling = dynamic_cast<IEnginePhysicsActor*>(monster)) {
        // The added 1 lifts the body a little on its way. For a monster 3 units off and level with
        // the trap, (3, 0 + 1) over 0.2 seconds gives 15 sideways and 5 up.
        tumbling->AddVelocityToRigidbody(Vec2(way.x, way.y + 1) / pullTime);
        pulled_enginephysics_monsters.emplace_back(monster);
      }
    }
    // Runs beside the main routine, so the tumbling bodies are stopped after pullTime while the
    // hold goes on.
    if (!pulled_enginephysics_monsters.empty())
      StartRoutine(StopPulledEnginePhysicsActors(std::move(pulled_enginephysics_monsters), pullTime));
  }

  void ApplyDebuff(fight_actor_animate* monster) {
    const float weakenDuration = Stat(weakenDurationField);
    if (weakenDuration <= 0) return;
    Give(monster, StatusEffectDataFactory::CreateWeakenRuntime(StatusEffectAccumulateType::Overwrite, weakenDuration,
                                                               Stat(weakenAmountField)));
  }

  // Static, with the list taken by value, so it needs nothing of the skill while it waits. Where
  // Get gives null the cast does too, and that monster is skipped.
  static Routine StopPulledEnginePhysicsActors(std::vector<Use<fight_actor_animate>> monsters, float stopAfter) {
    co_await WaitForSeconds_Fight(stopAfter);
    for (const auto& monster : monsters) {
      if (auto* tumbling = dynamic_cast<IEnginePhysicsActor*>(monster.Get())) tumbling->SetVelocity({});
    }
  }

  const Template *ropeFxPrefab = nullptr, *rangeFxPrefab = nullptr;
  const SoundClip *ropeShowSFX = nullptr, *trapFallSFX = nullptr;
  float popupHeight = 2;
  Ref<RectCollisionInfo> rangeCollider;
  float popupTime = 0.4f, fallTime = 0.8f;
  Curve popupCurve, fallCurve;
  Ref<Node> trapObj, pullRopePivot;
  // PullEnemies divides by pullTime, so it must stay above zero.
  float activateAfter = 0.2f, pullTime = 0.2f;
  float pullPhysicsForce = 50;  // nothing reads it
  SkillStatField moveBlockTimeField, areaField, weakenAmountField, weakenDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_009_active_pull);

// Hits at once and marks the spot. An heirloom deepens the mark, and adds a share of the target's full health.
class fight_actorcomp_control_skill_hero_009_default_target : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, decreaseDefenseDurationField, decreaseDefenseRateField, physicsForce);

 private:
  // The mark comes after the strike and the heirloom's damage, so it cannot add to the blow that
  // sets it. A mark duration of zero skips only the mark.
  Routine Play() override {
    auto* target_actor = target_actor_first();
    if (!target_actor) co_return;
    Hit(target_actor,
        {.byCaster = true,
         .force = BrimvaleEnginePhysics::CalculateForce(target_actor, caster()->Position(), physicsForce)});
    if (collectionTrueDamageRate.Get() > 0) DealTrueDamage(target_actor);

    const float decreaseDefenseDuration = Stat(decreaseDefenseDurationField);
    if (decreaseDefenseDuration <= 0) co_return;
    Give(target_actor, StatusEffectDataFactory::CreateHero009HuntersMarkRuntime(
                           StatusEffectAccumulateType::Overwrite, decreaseDefenseDuration,
                           Stat(decreaseDefenseRateField) + collectionAdditionalDecreaseDefenseRate.Get()));
  }

  void DealTrueDamage(fight_actor_animate* target) {
    // For example, 10000 full health at a rate of 0.02 asks for 200, but an attack power of 50 at
    // a maximum of 3 allows 150, so 150 is dealt. A maximum of zero brings the damage to zero.
    const float most = caster()->stat->AttackPowerBase() * collectionTrueDamageMaxAmount.Get();
    const float amount = std::max(std::min(target->hpHandler->hp_max() * collectionTrueDamageRate.Get(), most), 0.0f);
    // Criticals are barred from raising the amount and defense from lowering it, so that the limit
    // worked out above holds.
    target->OnHit(subaction_from.get(), caster(),
                  {.raw_damage = amount,
                   .canLeechLife = false,
                   .canCritical = false,
                   .isTrueDamage = true,
                   .playHitFx = true,
                   .ignoreDefense = true});
  }

  SkillStatField decreaseDefenseDurationField, decreaseDefenseRateField;
  float physicsForce = 70;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_009_default_target);
