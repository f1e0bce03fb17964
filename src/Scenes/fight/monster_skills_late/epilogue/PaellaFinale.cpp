// Doña Saffron's finale: she dances to the middle of the stage, spotlights come down, the audience claps faster and
// faster, and then nobody gets away from her.

#include "Engine/Animation/Skeleton.h"
#include "Presentation/Effects/FxChargeArea.h"
#include "Scenes/fight/actors/epilogue/Paella.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Asks.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

using SaffronsAudience = fight_actor_inanimate_epilogue_paellaAudiences;

// The count is kept in the actor variables of the caster and not in the skill, because each beam
// is a skill of its own. So it runs on from one beam to the next, and the rhythm of aimed and
// random beams holds through the whole finale.
const ActorVar<int> Key_CastCount{"PaellaAuto002CastCount"};

}  // namespace

// What shines over the stage goes out with her, and when the fight is over.
class FinaleLight : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 protected:
  // The argument is a mask of her states. The stage light passes Dead | Stunned and the beams pass
  // Dead, so a stun puts out the light over the stage while a beam that is already widening still
  // strikes.
  void GoOutWithHer(unsigned whenSheIs) {
    StepAlways();
    // The mask is captured by value, because the condition is asked again long after this call has
    // returned.
    EndWhen([this, whenSheIs] { return FightIsDone() || CasterIs(whenSheIs); });
    FreezeWithCaster();
  }
};

class fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_moveToCenter : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, moveToCenterTime);

 private:
  Routine Play() override {
    StepAlways();
    // The distance is signed: with the centre at 0 and her at 4, it is -4, to be covered in
    // moveToCenterTime. The routine ends right here and leaves the movement to her physics, so
    // nothing in it waits for her to arrive.
    caster()->physics->SetVelocityXByDistance(PlayArea().Center().x - X(caster()), moveToCenterTime, false);
    co_return;
  }

  // The time is fixed and the distance is not, so a start farther from the centre makes her
  // faster, not later.
  float moveToCenterTime = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_moveToCenter);

// Conducts the audience. Its times count from the beginning of the finale, and `startDelay` is when it comes in.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_audiences : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, startDelay, normalTime, fastUntilTime, endTime, animations);

 private:
  Routine Play() override {
    // The state moves forward alone: Normal, Fast, Done. Each change of animation is tied to one
    // of these steps, so it is started once and not again on every frame.
    enum class State { Normal, Fast, Done } state = State::Normal;
    StepAlways();
    // Without an audience the routine ends at once, and then the skeletons in `animations` are not
    // advanced from here either.
    const Use<SaffronsAudience> _audiences = SaffronsAudience::Get_Instance();
    if (!_audiences) co_return;
    // Both ways to the end come through here, the clock and a victory. It refers to locals of this
    // routine, so it may be called just while the routine is alive.
    const auto settle = [&] {
      state = State::Done;
      _audiences->PlayAnimation(_audiences->initialAnimationName());
    };
    // A victory calms the audience at once, even from Normal, while a defeat leaves them clapping.
    // Once the state is Done, the loop below starts no other clapping, but it goes on to endTime
    // and keeps the other skeletons moving.
    Listen(fight_manager::ins->onFightFinished, [&](bool playerWin) {
      if (playerWin && state != State::Done) settle();
    });

    _audiences->PlayAnimation("Light_Loop_Normal");
    // The clock starts at startDelay and not at 0, because this part comes in late on a clock that
    // began with the finale. With the defaults the fast clapping begins about 7.67 seconds after
    // this line (9 - 1.33), and the audience settles after about 14.67.
    for (float timeCounter = startDelay;;) {
      co_await NextFrame();
      // This stands before the pause check on purpose of order: the skeletons are moved even on
      // frames where she is frozen, while the clock below stands still.
      for (const auto& animation : animations) animation->Advance(Step());
      if (!Playing() || CasterIs(Frozen)) continue;
      // The latest time is tested first, since a later time has also passed the earlier ones. At
      // 16.5, for instance, normalTime is passed as well, but the branch for fastUntilTime has to
      // be the one that is taken.
      if (timeCounter >= endTime) {
        if (state == State::Done) co_return;
      } else if (timeCounter >= fastUntilTime) {
        if (state == State::Fast) settle();
      } else if (timeCounter >= normalTime && state == State::Normal) {
        state = State::Fast;
        _audiences->PlayAnimation("Light_Loop_Fast");
      }
      // Paused frames leave by the `continue` above and do not reach this, so a freeze puts off
      // all the changes still to come by its own length.
      timeCounter += Step();
    }
  }

  // These are points on one clock, not lengths. With the defaults the fast clapping lasts from 9
  // to 16, which is 7 seconds, and the routine can end from about 17.07 on.
  float startDelay = 1.3333334f, normalTime = 9, fastUntilTime = 16, endTime = 17.066668f;
  std::vector<Ref<engine::Skeleton>> animations;  // whoever else moves to the beat
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_audiences);

// The light over the whole stage, and the audience's clapping. That ends on its beat, with a cheer.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_controlEnrageFx : public FinaleLight {
 public:
  FIELDS(FinaleLight, OPTIONAL(glowallFxPrefab), OPTIONAL(spotlightallPrefab), stopFxWaitTime, OPTIONAL(enrageLoopSfx),
         OPTIONAL(enrageEndSfx));

 private:
  Routine Play() override {
    GoOutWithHer(Dead | Stunned);
    const Vec3 stage = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
    // Both lights are kept in handles, because they are stopped at stopFxWaitTime, which comes
    // before the end of the routine.
    Held glowFx = Fx(glowallFxPrefab, stage), spotlightAll = Fx(spotlightallPrefab, stage);
    KervoTimer stopFxTimer(stopFxWaitTime);
    // The timer takes the length of the clip itself, so a new round of clapping starts when the
    // last has run out. Without a clip there is no length to wait for.
    KervoTimer sfxLoopTimer(enrageLoopSfx ? static_cast<float>(enrageLoopSfx->Length()) : 0);
    // The flag separates the end of the light from the end of the sound. With a loop of 2 seconds
    // and the default wait of about 6.67, the lights stop first, the round that is under way runs
    // on to about 8, and then the cheer comes.
    for (bool stopSfxReady = false;;) {
      co_await NextFrame();
      if (!sfxLoopTimer.Finished()) {
        sfxLoopTimer.Count(Step());
      } else if (stopSfxReady) {
        // This is tested before the restart below, so that no new round begins once the lights are
        // out. It is also the way out of the loop.
        co_return Sfx(enrageEndSfx);
      } else if (enrageLoopSfx) {
        sfxLoopTimer.Restart();
        Sfx(enrageLoopSfx);
      }
      if (stopFxTimer.Finished()) {
        // While the last round of clapping runs out, this branch is reached again on each frame,
        // so stopping has to bear repetition.
        glowFx.Stop();
        spotlightAll.Stop();
        stopSfxReady = true;
      } else {
        stopFxTimer.Count(Step());
      }
    }
  }

  const Template *glowallFxPrefab = nullptr, *spotlightallPrefab = nullptr;
  float stopFxWaitTime = 6.6666665f;
  const SoundClip *enrageLoopSfx = nullptr, *enrageEndSfx = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_controlEnrageFx);

// A beam of light that widens from her maraca to the ground, and then strikes. Every third one finds somebody.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_delayAndAttack : public FinaleLight {
 public:
  FIELDS(FinaleLight, chargeFxPrefab, OPTIONAL(chargeExplodeFxPrefab), knuckbackTime, knuckbackDistance,
         OPTIONAL(attackAreaSfx), damagePerAttackField, areaField, delayField);

 private:
  // Gone with the strike, or with her.
  class ChargeLight {
   public:
    // The light begins with no width at all over its target, and is switched on last. Whatever an
    // earlier use has left in the pooled node is overwritten before it can be seen.
    ChargeLight(const Template* prefab, Vec3 from, float x) {
      const Vec3 stage = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
      Node& node = fight_manager::ins->prefabVarietyPooler->Obtain(prefab, stage, false);
      chargeFxElem = node.Get<fx_epilogue_paella_charge_triarea>();
      chargeFxElem->startPos = from;
      chargeFxElem->size = 0;
      chargeFxElem->centerX = x;
      chargeFxElem->InitializeColor_Transparent();
      chargeFxElem->Set_TargetColor_Normal();
      chargeFxElem->Initialize_GroundFx();
      node.SetActive(true);
    }
    // Two copies would share one node, and the first to be destroyed would switch off the light
    // that the other still widens.
    ChargeLight(const ChargeLight&) = delete;
    // The node is switched off and not destroyed, since it belongs to the pool. As this is a
    // destructor, it also runs when the routine is dropped in the middle of the charge.
    ~ChargeLight() {
      if (chargeFxElem) chargeFxElem->GetNode().SetActive(false);
    }

    void SetWidth(float width) {
      if (chargeFxElem) chargeFxElem->size = width;
    }

   private:
    Use<fx_epilogue_paella_charge_triarea> chargeFxElem;
  };

  Routine Play() override {
    const Node* weaponHead = caster()->GetBoneObject("Weapon_Head");
    // Without the bone there is no place for the beam to come from. This return comes before the
    // count is raised, so such a cast does not use up a turn in the rhythm of three.
    if (!weaponHead) co_return;
    GoOutWithHer(Dead);
    // The count is raised before it is used, so her first beam is number 1. The place is settled
    // here, before the charge, and does not follow anybody afterwards: whoever it was aimed at can
    // walk out of it.
    const float attackTargetX = ChooseTargetX(++caster()->actor_variables.Edit(Key_CastCount));
    Sfx(attackAreaSfx);
    {
      // The light lives in a block of its own, so that it is gone before the strike below is
      // worked out and its explosion shown.
      ChargeLight light(chargeFxPrefab, OnPlayPlane(weaponHead->WorldPosition()), attackTargetX);
      // The width grows with the share of the delay that has passed: for an area of 4, it is 2 at
      // half time and reaches the full 4 at the strike.
      co_await Over(Stat(delayField), [&](float fraction) { light.SetWidth(Stat(areaField) * fraction); });
    }

    // Both values are taken at the strike, not at the start of the charge. The same area serves
    // the column and the explosion, so what is seen is what is hit.
    const float area = Stat(areaField), damage = caster()->CalculateRawDamage(Stat(damagePerAttackField), false);
    for (auto* hero : HeroesIn(Column(attackTargetX, area))) {
      // The push goes away from the middle of the beam: a hero to its left gets a negative
      // distance, and one to its right a positive one.
      KnockBack(hero, Side(X(hero) - attackTargetX) * knuckbackDistance, knuckbackTime);
      Hit(hero, {.damage = damage});
    }
    Fx(chargeExplodeFxPrefab, Ground(attackTargetX), {.width = area});
  }

  // Beams 1 and 2 fall on a random place, beam 3 on a hero, beams 4 and 5 at random again, and
  // beam 6 on a hero. If her own target is gone, a random living hero stands in, and if there is
  // none, the third beam falls at random too.
  float ChooseTargetX(int castCount) const {
    const fight_actor_animate* target_actor = target_actor_first();
    if (IsGone(target_actor))
      target_actor = Extensions_IEnumerable::SelectRandom(fight_manager::ins->actors->GetAllHeroesAlive());
    if (castCount % 3 == 0 && !IsGone(target_actor)) return X(target_actor);
    return engine::Random::Range(PlayArea().x, PlayArea().XMax());
  }

  const Template *chargeFxPrefab = nullptr, *chargeExplodeFxPrefab = nullptr;
  float knuckbackTime = 0.5f, knuckbackDistance = 3;
  const SoundClip* attackAreaSfx = nullptr;
  SkillStatField damagePerAttackField, areaField, delayField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_delayAndAttack);

// At each beat the whole party is hit, wherever it stands, and becomes slower and slower. When it is over, so is her
// finale.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_enrage : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(attackTickFxPrefab), OPTIONAL(enrageTickSfx), beginDelayField, tickTermField,
         durationField, damagePerTickField, slowStackCountField, slowFactorField, slowDurationField);

 private:
  Routine Play() override {
    // A stun breaks this off as death does, so the party can escape the remaining ticks by
    // stunning her.
    EndWhen([this] { return CasterIs(Dead | Stunned); });
    FreezeWithCaster();
    Asks asks(*actor);
    asks.Brace();
    co_await Delay(Stat(beginDelayField));
    // The beat is emptied with a `while` below and not an `if`, so that a frame longer than the
    // term can bring several ticks and a slow machine does not soften the finale.
    Beat tickTermCounter(Stat(tickTermField));
    // The duration counts from the end of the opening delay. A delay of 2 and a duration of 10
    // make 12 seconds in all.
    for (float durationCounter = 0;; durationCounter += Step()) {
      co_await NextFrame();
      // The duration is tested before the ticks, so a tick that falls due on the last frame is
      // dropped. A duration of 0 ends the finale without a single tick.
      if (durationCounter >= Stat(durationField)) co_return FinishSkill();
      while (tickTermCounter.Due()) Tick();
      tickTermCounter.Count();
    }
  }

  // The damage and the slow are worked out anew at each tick, so a change in her stats during the
  // finale counts from the next tick on.
  void Tick() {
    const float damage = caster()->CalculateRawDamage(Stat(damagePerTickField), false);
    for (auto* hero : MainHeroesAlive()) Hit(hero, {.damage = damage, .byCaster = true});

    const float factor = Stat(slowFactorField);
    const StatusEffectRuntime slow = StatusEffectDataFactory::CreateEpiloguePaellaIceDebuffRuntime(
        StatusEffectAccumulateType::Duplicate, Stat(slowDurationField), factor, factor);
    // The fraction is cut off, not rounded: 2.9 gives two stacks, and anything below 1 gives none.
    const int slowStackCount = static_cast<int>(Stat(slowStackCountField));
    // The list is fetched after the hits, so those who fell to this tick are left out. It is also
    // a different list from the one above, which takes the main heroes.
    for (auto* hero : fight_manager::ins->actors->GetAllHeroesAlive()) {
      for (int i = 0; i < slowStackCount; ++i) hero->AddStatusEffect(actor, caster(), slow.effType, slow, true);
    }
    Fx(attackTickFxPrefab, SlotPosition(caster(), SlotType::Slot_Body));
    Sfx(enrageTickSfx);
  }

  const Template* attackTickFxPrefab = nullptr;
  const SoundClip* enrageTickSfx = nullptr;
  SkillStatField beginDelayField, tickTermField, durationField, damagePerTickField, slowStackCountField,
      slowFactorField, slowDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_002_enrage);
