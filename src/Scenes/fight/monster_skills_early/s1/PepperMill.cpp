/*
 * Moves two beams of the boss frame by frame, and keeps particles at a line's end. Both beams
 * build on the shared beam, whose Initialize must run first, because it decides init_success and
 * they touch the line only after that. The first beam runs by the clock alone. The second is
 * steered by animation cues, which change its state while its routine reads that state to choose
 * the next pass or to draw the line back.
 */
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Scenes/fight/skills/shared/Beam.h"

// A beam that rests beside the spot where a grinder will stand, and then flicks across it. It hits nobody.
class fight_actorcomp_control_skill_005_boss_auto_spawnminion : public fight_actorcomp_control_skill_shared_beam {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_beam, sweepWidth);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_beam::Initialize(actor);
    if (!init_success) return;
    const Vec3 spot = *currentLineEndTargetPos();
    // With a width of 2, the line's end rests 1 to the left of the spot and later flicks to 1 on
    // its right, both 0.1 above it.
    from = spot + Vec3(-sweepWidth / 2, 0.1f, 0);
    to = spot + Vec3(sweepWidth / 2, 0.1f, 0);
    lineFxObj->UpdateLineEnd(from);
  }

 private:
  void OnSuccessEnable() override { StartRoutine(Sweep()); }

  // The base ends it, when the line has run out.
  Routine Sweep() {
    constexpr float kHoldSeconds = 0.75f, kSweepSeconds = 0.25f;
    for (float timer = 0; timer < kHoldSeconds && lineFxObj; co_await NextFrame()) {
      timer += Step();
      lineFxObj->UpdateLineEnd(from);
    }
    // There is no time limit here: after a quarter of a second the end simply stays at its goal
    // until the line object is gone.
    for (float timer = 0; lineFxObj; co_await NextFrame()) {
      timer += Step();
      lineFxObj->UpdateLineEnd(Lerp(from, to, std::min(1.0f, timer / kSweepSeconds)));
    }
  }

  float sweepWidth = 2;
  Vec3 from{}, to{};
};
REGISTER_CLASS(fight_actorcomp_control_skill_005_boss_auto_spawnminion);

// A beam that crosses the whole floor, to and fro, in step with the boss's animation.
class fight_actorcomp_control_skill_005_boss_auto_widelaser : public fight_actorcomp_control_skill_shared_beam {
 public:
  FIELDS(fight_actorcomp_control_skill_shared_beam, groundEffectPrefab, attackActionIndex, lineExpandTime,
         lineSweepTime, lineSweepCurve);

  void Initialize(fight_actor* actor) override {
    fight_actorcomp_control_skill_shared_beam::Initialize(actor);
    state = State::Prepare;
    animLooped = false;
    if (!init_success) return;
    OnAction(&fight_actorcomp_control_skill_005_boss_auto_widelaser::OnPerformNextSkillEvent);
    // The line starts with no length at its root. The same point is kept, since Laser grows the
    // line from it and draws it back there.
    lineFxObj->UpdateLineEnd(initialLineEndPos = LineRoot());
  }

 private:
  enum class State { Prepare, SweepRight, SweepLeft, Finishing };

  // Cue 1 starts the sweeps, 3 marks a new round of the animation and turns the direction, and 4
  // ends them for good. So 1, 3, 3, 4 gives right, left, right, finish. During Prepare a 3 does
  // not turn anything.
  void OnPerformNextSkillEvent(const std::string& cue) {
    if (state == State::Finishing) return;
    if (cue == "1") state = State::SweepRight;
    if (cue == "4") state = State::Finishing;
    if (cue != "3") return;
    animLooped = true;
    if (state != State::Prepare) state = state == State::SweepLeft ? State::SweepRight : State::SweepLeft;
  }

  void OnSuccessEnable() override { Run(Laser()); }

  Routine Laser() {
    const Vec3 left_world = Ground(PlayArea().x - 0.1f), right_world = Ground(PlayArea().XMax() + 0.1f);
    co_await MoveLineEnd(initialLineEndPos, left_world, lineExpandTime);
    Held groundEffectObj = Fx(groundEffectPrefab, left_world);
    // A 4 may come before any 1. The loop is then skipped and the line goes straight back.
    co_await Until([this] { return state != State::Prepare; });
    for (; state != State::Finishing; animLooped = false) {
      // Read once, because a cue may turn the state while the pass is still under way.
      const bool goesRight = state == State::SweepRight;
      co_await Pass(goesRight ? left_world : right_world, goesRight ? right_world : left_world, groundEffectObj);
      // A 3 that came during the pass has already set animLooped, so the next pass then follows
      // without a wait.
      co_await Until([this] { return state == State::Finishing || animLooped; });
    }
    groundEffectObj.Stop();
    // Starts from where the end is now, since a 4 can cut a pass short anywhere.
    co_await MoveLineEnd(lineFxObj->lineEndPos(), initialLineEndPos, lineExpandTime);
    Wrapup();
  }

  Routine Pass(Vec3 from, Vec3 to, const Held& groundEffect) {
    // Made anew for each pass, so a hero is hit at most once in a pass but again in the next.
    Once heroes_attacked;
    const auto burnUpTo = [&](Vec3 end) {
      lineFxObj->UpdateLineEnd(end);
      groundEffect.MoveTo(end);
      for (auto* hero : MainHeroesAlive()) {
        // The sign of the way lets one test serve both directions. Going left with the end at 4, a
        // hero at 6 gives -2 times -1 and is passed, and one at 2 is not.
        const bool passed = (end.x - X(hero)) * Side(to.x - from.x) >= 0;
        if (passed && heroes_attacked(hero)) Hit(hero, {.damage = Skill().raw_damage(attackActionIndex)});
      }
    };
    const bool isWhole = co_await Over(lineSweepTime, [&](float fraction) {
      burnUpTo(Lerp(from, to, engine::Clamp01(lineSweepCurve.Evaluate(fraction))));
      // False breaks the sweep off, and the closing stretch below is then left out as well.
      return state != State::Finishing;
    });
    // The last frame's stretch counts, too: it may be metres long.
    if (isWhole) burnUpTo(to);
  }

  const Template* groundEffectPrefab = nullptr;
  int attackActionIndex = 2;
  float lineExpandTime = 0.5f, lineSweepTime = 0.2f;
  Curve lineSweepCurve;

  State state = State::Prepare;
  bool animLooped = false;
};
REGISTER_CLASS(fight_actorcomp_control_skill_005_boss_auto_widelaser);

// Keeps particles on the end of the wide laser's line.
class fight_monster_005_widelaser_fxhelper : public Component {
 public:
  static constexpr int kFrameOrder = FrameStep::kEffects;

  static void Describe(Class<fight_monster_005_widelaser_fxhelper>& c) {
    MEMBERS(lineRenderer, lineEndParticle, particleFollowlineEnd);
  }

  void Frame() override {
    if (!particleFollowlineEnd || lineRenderer->points.empty()) return;
    const Vec3 end = lineRenderer->points.back();
    // The line's points may be local to its node, and must then be turned into world space before
    // the particles can be set there.
    lineEndParticle->GetNode().SetWorldPosition(lineRenderer->worldSpace ? end : lineRenderer->GetNode().ToWorld(end));
  }

  void ShowLineEndParticle() {
    lineEndParticle->GetNode().SetActive(true);
    lineEndParticle->Play();
  }
  void HideLineEndParticle() { lineEndParticle->Stop(); }

 private:
  Ref<engine::LineRenderer> lineRenderer;
  Ref<engine::ParticleSystem> lineEndParticle;
  bool particleFollowlineEnd = false;
};
REGISTER_CLASS(fight_monster_005_widelaser_fxhelper);
