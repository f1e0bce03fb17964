// The troubles that fly in from the left, attack to a beat, and leave to the right.
#include <algorithm>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"

// Runs Appear, Attack and Disappear one after the other in a single routine. A subclass says where
// to arrive, how to attack and how to leave; the base provides the entry and the gliding.
class FlyOver : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, damageEffectivenessField, durationField, hitInterval, yOffset, appearCurve,
         disappearCurve, appearTime, disappearTime);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill::Initialize(actor);
    // Puts it outside the left edge before the routine starts, so it isn't seen elsewhere first.
    MoveTo(appearFrom());
  }

  void OnEnabled() override { Run(FlyThrough()); }

 protected:
  virtual Vec3 arriveAt() const = 0;
  virtual Routine Attack() = 0;
  virtual Routine Disappear() = 0;

  KervoAnimationHelper& Animation() const { return *actor->animation_helper(); }
  Vec3 Above(float x) const { return {x, PlayArea().y + yOffset, Ground(x).z}; }
  Vec3 appearFrom() const { return Above(PlayArea().x - 4); }
  Vec3 disappearTo() const { return Above(PlayArea().XMax() + 12); }

  // 3.2 seconds at an interval of 0.5 give 6 hits, as the remainder is dropped. An interval of 0
  // or less counts as one frame at 60 per second, which also avoids dividing by zero.
  int totalHitCount() const {
    constexpr float kOneFrame = 1.0f / 60;
    return static_cast<int>(Stat(durationField) / (hitInterval > 0 ? hitInterval : kOneFrame));
  }

  // Each frame `place(share of the way)`, up to the first frame beyond its time.
  Routine Glide(const Curve& curve, float seconds, std::function<void(float)> place) {
    // Places at least once, and with a time of 0 goes straight to the end. The curve is kept by
    // reference across frames, so it has to outlive the glide, as the members here do.
    float elapsed = 0;
    do {
      elapsed += Step();
      place(seconds > 0 ? std::clamp(curve.Evaluate(elapsed / seconds), 0.0f, 1.0f) : 1);
      co_await NextFrame();
    } while (elapsed <= seconds);
  }

  SkillStatField damageEffectivenessField, durationField;
  float hitInterval = 0.5f, yOffset = 5;
  Curve appearCurve, disappearCurve;
  float appearTime = 0, disappearTime = 0;

 private:
  Routine FlyThrough() {
    co_await Appear();
    co_await Attack();
    co_await Disappear();
  }

  Routine Appear() {
    Animation().SetAnimation("Awake", {.then = "Run_Fight"});
    // Both ends are worked out anew each frame, so the flight still arrives if the goal moves on
    // the way.
    co_await Glide(appearCurve, appearTime, [this](float way) { MoveTo(Lerp(appearFrom(), arriveAt(), way)); });
    // Settles on the goal even if the curve doesn't end at exactly 1.
    MoveTo(arriveAt());
  }
};

// Seagull: hovers over the middle and pecks at everybody.
class fight_actorcomp_control_skill_worldeffect_003_default_000 : public FlyOver {
 public:
  FIELDS(FlyOver, OPTIONAL(AOEEffectPrefab));

 private:
  static constexpr char runtimeSkillName[] = "Attack";

  Vec3 arriveAt() const override { return Above(PlayArea().Center().x); }

  Routine Attack() override {
    const int hits = totalHitCount();
    const auto runtimeSkill = Build({.name = runtimeSkillName,
                                     .damage = Stat(damageEffectivenessField) / std::max(hits, 1),
                                     .closest = -1,
                                     .credit = SkillRecipe::ForSelf,
                                     .type = SkillType::Default},
                                    Targeting());
    Animation().SetAnimation("Skill01_Start", {.loop = true});
    const Held effectSpawned = Fx(AOEEffectPrefab, Ground(PlayArea().Center().x));
    Beat beat(hitInterval);
    // At most one peck per frame, and the loop lasts until the full number is reached, so a slow
    // frame costs no hits.
    for (int hitCount = 0; hitCount < hits;) {
      if (beat.Due()) {
        ++hitCount;
        actor->skill->CastRuntimeSkill(runtimeSkill, nullptr);
      }
      // Read each frame, so that the bird and its effect stay over the middle of a play area that
      // moves.
      const Vec3 bottom = fight_manager::ins->GetPlayAreaPosOfPivot(KervoPivot::Bottom);
      MoveTo(bottom + Vec3(0, yOffset, 0));
      effectSpawned.MoveTo(bottom);
      beat.Count();
      co_await NextFrame();
    }
  }

  Routine Disappear() override {
    // Fixed before the glide, so the curve describes the whole way out from one point.
    const Vec3 start = Position();
    Animation().SetAnimation("Run_Fight", {.loop = true});
    co_await Glide(disappearCurve, disappearTime, [&](float way) { MoveTo(Lerp(start, disappearTo(), way)); });
  }

  const Template* AOEEffectPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_003_default_000);

// One Mosquito: stays above one hero, and bites down a line.
class fight_actorcomp_control_skill_worldeffect_007_default_000 : public FlyOver {
 public:
  FIELDS(FlyOver, beamFxBeginPrefab, beamFxEndPrefab, beamFxPrefab, beamExplodeFxPrefab);

  void Initialize(fight_actor* actor) override {
    FlyOver::Initialize(actor);
    disappearing = false;
    currentTarget = target_actor_first();
    // Its loop has a cue for casters, but it keeps its own beat.
    Listen(Animation().TriggerEvent(AnimationHelperBase::Trigger_PerformNextSkillAction), [] {});
    // Leads to the same handler as the override below; its check of disappearing keeps a second
    // call from starting the exit again.
    Listen(fight_manager::ins->onFightFinished, [this](bool playerWin) { OnFightFinished(playerWin); });
  }

  void OnUpdate(float deltaTime) override {
    FlyOver::OnUpdate(deltaTime);
    // Done here and not only in Attack, so the beam keeps its place while it shrinks after the
    // routine has been replaced.
    PlaceBeam();
  }

  void OnFightFinished(bool) override {
    if (!IsActiveAndEnabled() || disappearing) return;
    // The old routine goes first, or it could go on biting and moving the mosquito while it
    // leaves.
    StopAllRoutines();
    StopAllFxes();
    Run(Disappear());
  }

  void OnDisabled() override {
    // StopAllFxes alone would only shrink the beam, so it is stopped outright here.
    currentBeamFx.Stop();
    StopAllFxes();
  }

 private:
  static constexpr float kWindSeconds = 0.667f, kTightly = 10, kLoosely = 5;

  Vec3 arriveAt() const override { return currentTarget ? Above(X(currentTarget)) : Position(); }
  // Covers a share of the remaining distance: a pull of 10 and a step of 0.02 give a fifth. The
  // clamp keeps a long frame from overshooting the hero.
  void Follow(float pull) { MoveTo(Lerp(Position(), arriveAt(), std::clamp(Step() * pull, 0.0f, 1.0f))); }

  Routine Wind(std::string_view animation, std::string_view then, float pull) {
    Animation().SetAnimation(animation, {.then = then});
    for (float waited = 0; waited <= kWindSeconds;) {
      Follow(pull);
      waited += Step();
      co_await NextFrame();
    }
  }

  // Winds up, bites to the beat while keeping close to the target, and winds down with a looser
  // pull. The target is not chosen again if it falls.
  Routine Attack() override {
    co_await Wind("Skill01_Start", "Skill01_Loop", kTightly);

    beamBeginFx = Fx(beamFxBeginPrefab, Position(), {.follow = &GetNode()});
    beamEndFx = Fx(beamFxEndPrefab, Ground(Position().x));
    currentBeamFx = Fx(beamFxPrefab, Position());
    // Sets the beam's two ends at once instead of leaving them until the next update.
    PlaceBeam();
    const int hits = totalHitCount();
    const float damagePerHit = RawDamage() / std::max(hits, 1);
    Beat beat(hitInterval);
    for (int hitCount = 0; hitCount < hits;) {
      Follow(kTightly);
      // Counts the frame once and then bites for each beat that is due. The number also rises when
      // Bite finds nobody alive, so the attack still comes to its end.
      for (beat.Count(); beat.Due(); ++hitCount) Bite(damagePerHit);
      co_await NextFrame();
    }

    StopAllFxes();
    co_await Wind("Skill01_End", "Run_Fight", kLoosely);
  }

  void Bite(float damage) {
    if (!fight_actor::IsAlive(currentTarget)) return;
    Fx(beamExplodeFxPrefab, SlotPosition(currentTarget, SlotType::Slot_Body));
    Hit(currentTarget, {.damage = damage, .byCaster = true, .effect = false});
  }

  Routine Disappear() override {
    disappearing = true;
    // Starts from the current position each frame, unlike the seagull, so the shares compound: two
    // frames at 0.5 leave a quarter of the way.
    co_await Glide(disappearCurve, disappearTime, [this](float way) { MoveTo(Lerp(Position(), disappearTo(), way)); });
  }

  void PlaceBeam() const {
    if (!currentBeamFx) return;
    currentBeamFx.MoveTo(Position());
    currentBeamFx.ReachTo(Ground(Position().x));
    beamEndFx.MoveTo(Ground(Position().x));
  }

  void StopAllFxes() {
    currentBeamFx.Shrink(0.2f);
    beamBeginFx.Stop();
    beamEndFx.Stop();
  }

  const Template *beamFxBeginPrefab = nullptr, *beamFxEndPrefab = nullptr;
  const Template *beamFxPrefab = nullptr, *beamExplodeFxPrefab = nullptr;

  // Not locals: the end of the fight replaces the routine, and draws the beam in.
  Use<fight_actor_animate> currentTarget;
  Held beamBeginFx, beamEndFx, currentBeamFx;
  bool disappearing = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_worldeffect_007_default_000);
