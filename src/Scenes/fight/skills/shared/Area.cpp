/*
 * Runs an area that strikes a column again and again for a set time. Initialize sizes and places
 * the object and builds one skill from its fields; StartAOECoroutine then starts a sound routine,
 * an optional warning and the damage routine, which casts that same skill for every tick.
 * AreaTicks does the counting for both routines. When the damage routine returns, the use of the
 * object ends.
 */
#include "Scenes/fight/skills/shared/Area.h"

#include <cmath>

#include "Presentation/Effects/fx_aoe_debug_widthsetter.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

using SharedArea = fight_actorcomp_control_skill_shared_AOE;

// Answers how many ticks fell due in this step; a long one may bring several. With term 0.5 and
// duration 2, tick 3 is due at 1.5, but tick 4 at 2.0 is not below 1.9999 and never comes. A
// negative duration sets no limit, and a term of 0 gives no ticks, which leaves a plain clock.
int AreaTicks::Count(float step) {
  constexpr float kRounding = 1e-4f;
  durationCount += step;
  const int first = next;
  while (term > 0 && next * term <= durationCount && (duration < 0 || next * term < duration - kRounding)) ++next;
  return next - first;
}

DESCRIBE(fight_actorcomp_control_skill_shared_AOE, fight_actorcomp_control_skill, OPTIONAL(AOEEffectPrefab),
         StopIfCasterInvalid, delayStartSeconds, warns, durationField, effect_term, snap_ground, snap_playarea,
         sfxPlayType, AOESFX, sfx_begin_offset, sfx_term, target_teammates, applyPhysicsForce, force, forceDir,
         attackPropertyType, playHitSFX, widthField, statusEffectData, applyDot, dotDamagePerHitEffectivenessField,
         dotDamageDurationField);

// The base comes first, because Skill() and the stats need the subaction that it sets. The move to
// the play area's centre and the skill's name must precede CreateSkill, which reads both.
void SharedArea::Initialize(fight_actor* actor) {
  fight_actorcomp_control_skill::Initialize(actor);
  CollisionInfo* shape = actor->colliderholder ? actor->colliderholder->hurtCollision() : nullptr;
  if (auto* rect = dynamic_cast<RectCollisionInfo*>(shape)) rect->size = hitbox_size();
  if (snap_ground) MoveTo({Position().x, PlayArea().Center().y, Position().z});

  AOESkillName = Skill().skillName() + "_AOE";
  AOESkill = CreateSkill();
  AOEEffectGO = {};
  const Node* skin = actor->skinObj();
  if (auto* outline = skin ? skin->Get<fx_aoe_debug_widthsetter>() : nullptr) outline->SetWidth(width());
}

// kWholePlayArea is a marker and no width; it is compared exactly, so that any other value is
// taken literally.
float SharedArea::width() const {
  const float wanted = Stat(widthField);
  return wanted == kWholePlayArea ? PlayArea().width : wanted;
}

// At least 1, so that damageEffPerHit can divide by it: 2 seconds at a term of 0.5 make 4, while
// 0.1 seconds round to 0 and are raised to 1. An endless area counts as 1, so each of its ticks
// deals the full damage.
int SharedArea::totalTickCount() const {
  const float seconds = duration();
  if (seconds == AreaTicks::kEndless || effect_term == 0) return 1;
  return std::max(1, static_cast<int>(std::nearbyint(seconds / effect_term)));
}

float SharedArea::damageEffPerHit() const {
  return std::abs(duration()) < 1e-6f ? 0 : totalDamageEff() / totalTickCount();
}

// Position, width and damage are read here and stay in the skill; moving the object later does not
// move its blows.
std::shared_ptr<fight_skill> SharedArea::CreateSkill() {
  return Build(TickRecipe(), TickHitbox(), Afflict{TickEffect()});
}

SkillRecipe SharedArea::TickRecipe() const {
  return {.name = AOESkillName,
          .damage = damageEffPerHit(),
          .point = Position(),
          .property = attackPropertyType,
          .copyBonus = true,
          .hitSound = playHitSFX,
          .teammates = target_teammates};
}

skill_pieces::Hitbox SharedArea::TickHitbox() const {
  Hitbox band{.width = width(),
              .where = {.summon_at_type = SummonInfo::summon_at::Absolute,
                        .pos = Position(),
                        .snap_ground = snap_ground,
                        .snap_playarea = snap_playarea},
              .force = applyPhysicsForce ? force : 0,
              .forceFrom = forceDir};
  if (applyDot) band.dot.emplace(dotDamagePerHitEffectiveness(), dotDamageDuration());
  return band;
}

StatusEffectRuntime SharedArea::TickEffect() const {
  return statusEffectData ? statusEffectData->GetRuntime(skillStat()) : StatusEffectRuntime();
}

// Cast through the object's own skill component, not the caster's. If it can't be cast now, this
// tick is dropped and OnAOERuntimeSkillCast isn't called.
void SharedArea::CastAOERuntimeSkill() {
  if (!actor->skill->CanCastSkill(AOESkill.get(), nullptr)) return;
  actor->skill->CastRuntimeSkill(AOESkill, nullptr);
  OnAOERuntimeSkillCast();
}

// Can be called again, as the routines of an earlier start are stopped first. The damage routine
// goes last, since its return ends the use.
void SharedArea::StartAOECoroutine() {
  damage_coroutine.Stop();
  sfx_coroutine.Stop();
  sfx_coroutine = StartRoutine(Sound());
  if (warns) WarnUntilLastTick();
  damage_coroutine = Run(Damage());
}

// Whoever has left it stays out of it, too.
void SharedArea::WarnUntilLastTick() {
  const Rect band = Column(Position().x, width());
  // Counts the gaps between ticks: 4 ticks at a term of 0.5 put the last one at 1.5 seconds after
  // the delay.
  const float lastTick = static_cast<float>(totalTickCount() - 1) * effect_term;
  Warn(snap_playarea ? fight_manager::ins->SnapRectInsidePlayArea(band) : band, delayStartSeconds + lastTick,
       Tie::Self);
}

bool SharedArea::IsOver(const AreaTicks& ticks) const {
  return ticks.IsOver() || (StopIfCasterInvalid && CasterDeadOrStunnedOrFreezed());
}

Routine SharedArea::Damage() {
  if (delayStartSeconds > 0) co_await WaitForSeconds_Fight(delayStartSeconds);
  // The first blow falls right after the delay, outside the loop, which adds only the later ticks.
  CastAOERuntimeSkill();
  AOEEffectGO = SpawnEffect();
  for (AreaTicks ticks(duration(), effect_term); !IsOver(ticks); co_await NextFrame()) {
    for (int due = ticks.Count(Step()); due > 0; --due) CastAOERuntimeSkill();
  }
  StopEffect();
  actor->OnActorDying(caster());
}

Routine SharedArea::Sound() {
  if (!AOESFX || sfxPlayType == AOESFXPlayType::None) co_return;
  if (delayStartSeconds > 0) co_await WaitForSeconds_Fight(delayStartSeconds);
  if (sfxPlayType == AOESFXPlayType::Once && sfx_begin_offset > 0) co_await WaitForSeconds_Fight(sfx_begin_offset);
  Sfx(AOESFX);
  if (sfxPlayType == AOESFXPlayType::Once) co_return;

  float sinceSound = 0;
  // Term 0 makes this a mere clock for the duration; the gaps between sounds are counted in
  // sinceSound. That restarts from 0 without the surplus, so steps of 0.2 with a term of 0.5 sound
  // every 0.6 seconds.
  for (AreaTicks time(duration(), 0); !IsOver(time); co_await NextFrame()) {
    time.Count(Step());
    sinceSound += Step();
    if (sinceSound < sfx_term) continue;
    Sfx(AOESFX);
    sinceSound = 0;
  }
}

Node* SharedArea::SpawnEffect() {
  if (!AOEEffectPrefab) return nullptr;
  Vec3 at = Ground(Position().x);
  if (!snap_ground) at.y = Position().y;
  if (snap_playarea) at.x = fight_manager::ins->SnapRectInsidePlayArea(Rect::Around(at, {width(), 0})).Center().x;

  // Obtained inactive so that the width is set before the effect starts to show.
  Node& effect = fight_manager::ins->prefabVarietyPooler->Obtain(AOEEffectPrefab, at, false);
  TrySetEffectWidth(effect, width());
  effect.SetActive(true);
  return &effect;
}

void SharedArea::TrySetEffectWidth(Node& effect, float width) {
  if (auto* sizeSetter = effect.Get<FxSizeSetter>()) sizeSetter->SetWidth(width);
}

// An FxElement is told to stop by its own means; an effect without one is simply switched off.
void SharedArea::StopEffect() {
  if (!AOEEffectGO) return;
  auto* effect = AOEEffectGO->Get<FxElement>();
  effect ? effect->Stop() : AOEEffectGO->SetActive(false);
}
