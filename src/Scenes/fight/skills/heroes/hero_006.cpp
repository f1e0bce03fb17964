// Pickle presents Sir Roast, who insults every monster within earshot.
#include <cmath>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/fight/actors/Taunter.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

namespace {
// The attack amount switches the whole cheer on; with it at zero the defense amount has no effect.
const GlobalStat collectionTauntAttackBuffAmount{"collection_weapon_01_001.hero_006.attackBuffAmount"};
const GlobalStat collectionTauntDefenseBuffAmount{"collection_weapon_01_001.hero_006.defenseBuffAmount"};
}  // namespace

class fight_actorcomp_control_skill_hero_006_active_taunterspawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, taunterPrefab, widthField, durationField);

 private:
  // Ends as soon as the taunter is spawned. From then on the taunter runs by itself, so the width,
  // the duration and the subaction it deals damage for must travel in initData.
  Routine Play() override {
    const fight_actor_animate_hero_006_taunter::TaunterInitData initData(caster(), nullptr, false, Stat(widthField),
                                                                         Stat(durationField), subaction_from);
    fight_manager::ins->actors->SpawnObject(taunterPrefab, initData, Position(), HeroLayer::Minion);
    co_return;
  }

  const Template* taunterPrefab = nullptr;
  SkillStatField widthField, durationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_hero_006_active_taunterspawner);

// Pulses over a band of the field: each pulse taunts the monsters in it and deals them its share of the skill's damage.
// An heirloom cheers on the heroes in it. The actor says when the time is up.
class fight_actorcomp_control_animate_hero_006_active_taunter : public fight_actorcomp_control {
 public:
  FIELDS(fight_actorcomp_control, tauntRangeFxPrefab, taunt_range_collider, tauntSFX, debuf_term, debuf_duration,
         effect_type);

  // Finds the partners and builds the range effect asleep, so that Initialize only has to size it
  // and wake it. Initialize uses all four references and must therefore come later.
  void OnAwake() override {
    taunter_actor = GetNode().Get<fight_actor_animate_hero_006_taunter>();
    timerScript = GetNode().Get<fight_actorcomp_optional_timer>();
    tauntRangeFxObj = &tauntRangeFxPrefab->Instantiate(GetNode(), Template::Start::Asleep);
    tauntRange = tauntRangeFxObj->Get<FxSizeSetter>();
  }

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control::Initialize(actor);
    const float duration = taunter_actor->duration(), width = taunter_actor->tauntWidth();
    timerScript->aliveTimeField = duration;
    GetNode().SetWorldPosition({Position().x, PlayArea().y, Position().z});

    // The skill's damage is split over the expected pulses: 5 seconds at a term of 0.5 gives 10,
    // so 200 raw damage becomes 20 a pulse. A term of zero, or a duration that rounds to no pulse,
    // leaves the damage at zero, and Pulse then skips the hit.
    const float pulses = debuf_term > 0 ? std::nearbyint(duration / debuf_term) : 0;
    damagePerTaunt = pulses >= 1 ? taunter_actor->subaction_from()->parent_action->raw_damage() / pulses : 0;
    debuf_term_count = Beat(debuf_term, debuf_term);

    taunt_range_collider->SetSize({width, PlayArea().height});
    tauntRange->SetWidth(width);
    tauntRangeFxObj->SetActive(true);  // it plays as the taunter appears

    // The status is fighting from the start, so pulses do not wait for the Awake animation to
    // finish.
    CurrentStatus = status::Idle_Fight;
    actor->animation_helper()->SetAnimation("Awake", {.then = "Idle_Fight"});
  }

  // Takes Dying and refuses the rest. A second Dying is still answered with true, but Die is
  // called only from Idle_Fight, so it does not start over.
  bool PlayStatus(Status action, StatusArgument = {}) override {
    if (action != status::Dying) return false;
    if (Is(status::Idle_Fight)) Die();
    return true;
  }

  void OnUpdate(float deltaTime) override {
    fight_actorcomp_control::OnUpdate(deltaTime);
    if (!Is(status::Idle_Fight)) return;
    if (actor->isDead || FightIsDone()) return Die();
    while (debuf_term_count.Due()) Pulse();
    // Time is added after the due pulses are played, so a pulse belongs to the beat counted up to
    // the previous update.
    debuf_term_count.Count();
  }

 private:
  void Pulse() {
    // By default a taunt lasts 1 second and a pulse comes each 0.5, so the next one arrives before
    // the last has run out.
    const auto taunt = StatusEffectDataFactory::CreateRuntime(
        effect_type, StatusEffectAccumulateType::OverwriteIfLonger, debuf_duration);
    for (auto* monster : Touching(fight_manager::ins->actors->GetAllMonsters(), *taunt_range_collider)) {
      Give(monster, taunt);
      if (damagePerTaunt > 0)
        monster->OnHit(taunter_actor->subaction_from(), actor, {.raw_damage = damagePerTaunt, .playHitFx = true});
    }
    if (collectionTauntAttackBuffAmount.Get() > 0) CheerHeroes();
    Sfx(tauntSFX);
  }

  void CheerHeroes() {
    const auto buff = StatusEffectDataFactory::CreateHero006CollectionTauntBuffRuntime(
        StatusEffectAccumulateType::OverwriteIfLonger, debuf_duration, collectionTauntAttackBuffAmount.Get(),
        collectionTauntDefenseBuffAmount.Get());
    for (auto* hero : Touching(MainHeroesAlive(), *taunt_range_collider)) Give(hero, buff);
  }

  // Names the taunter's spawner first, where a skill would name its caster, and the taunter itself
  // second.
  void Give(fight_actor_animate* target, const StatusEffectRuntime& effect) {
    target->AddStatusEffect(actor->spawner(), actor, effect.effType, effect, true);
  }

  void Die() {
    // Set before anything else, so that OnUpdate stops pulsing and a further Dying request finds
    // the status already changed.
    CurrentStatus = status::Dying;
    tauntRangeFxObj->Get<FxElement>()->Stop();
    KervoAnimationHelper& animation = *actor->animation_helper();
    // The listener is in place before the animation starts. It passes over other animations that
    // complete, and only the end of Dying switches the node off.
    Listen(animation.TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete), [this](const std::string& ended) {
      if (ended != "Dying") return;
      CurrentStatus = status::Dead;
      GetNode().SetActive(false);
    });
    animation.SetAnimation("Dying");
    fight_manager::ins->MarkActorDying(actor, actor);
  }

  const Template* tauntRangeFxPrefab = nullptr;
  Ref<RectCollisionInfo> taunt_range_collider;
  const SoundClip* tauntSFX = nullptr;
  float debuf_term = 0.5f, debuf_duration = 1;
  StatusEffectType effect_type = StatusEffectType::Taunt;

  Ref<fight_actor_animate_hero_006_taunter> taunter_actor;
  Ref<fight_actorcomp_optional_timer> timerScript;
  Ref<Node> tauntRangeFxObj;
  Ref<FxSizeSetter> tauntRange;
  float damagePerTaunt = 0;
  Beat debuf_term_count{0};
};
REGISTER_CLASS(fight_actorcomp_control_animate_hero_006_active_taunter);
