/*
 * Plays the attacks of the fire boss, most of all those of his two hands. A hand normally follows
 * a pivot on his body; a skill that wants it switches followsPivot off, moves the hand itself and
 * has to switch it on again when done. Closing hands burn what lies behind them and drop stones
 * between them, which are cast as separate skills and run on their own. The stomp picks its hand
 * by a counter on the boss and reports back to him when it is over. The remaining skills just pass
 * a call to him.
 */
#include <cmath>

#include "Presentation/Display/FollowObject.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Scenes/fight/actors/maze/ChilliDare.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Layout/Extensions_Rect.h"

using FireBoss = fight_actor_animate_character_monster_maze_fireboss;

// The hands go to the walls and close in. All behind them burns, and stones fall between them.
class fight_actorcomp_control_skill_monster_maze_fireboss_auto_000_handHandler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, safeAreaField, stonePrefab, aoeFXPrefab, OPTIONAL(aoeSFX), aoeSFXTerm, stoneSkillName,
         prepareTime, narrowTime, waitTime, finishTime, aoeAttackTick, stoneSpawnOffset, stoneSpawnCooltime);

 private:
  struct Span {
    Vec3 left, right;
  };
  // The two stone clocks run at the same pace but start apart, so the stones come in turns.
  struct Clocks {
    KervoTimer hits, sound, stones[2];
  };

  Routine Play() override {
    const Use<FireBoss> boss = Caster<FireBoss>();
    if (!boss) co_return;
    EndWhen([boss] { return !fight_actor::IsAlive(boss.Get()); });

    const float middle = PlayArea().Center().x, safeArea = Stat(safeAreaField);
    const Span walls{Ground(PlayArea().x), Ground(PlayArea().XMax())};
    // Where the hands stop. With the middle at 0 and a safe area of 4, that is -2 and 2.
    const Span closed{Ground(middle - safeArea / 2), Ground(middle + safeArea / 2)};
    // Read afresh at each call, because the pivots belong to the boss and may move while the hands
    // are away from him.
    const auto pivots = [&] {
      return Span{boss->handLeft.pivot->WorldPosition(), boss->handRight.pivot->WorldPosition()};
    };
    Span hands = pivots();
    // Sets both hands at a share of the way, 0 being from and 1 being to. It also notes the places
    // in hands, which burn reads afterwards, so a move has to come before the burning that depends
    // on it.
    const auto place = [&](Span from, Span to, float way) {
      hands = {from.left + (to.left - from.left) * way, from.right + (to.right - from.right) * way};
      boss->handLeft.MoveTo(hands.left);
      boss->handRight.MoveTo(hands.right);
    };

    // From here until the end the hands are placed by this skill alone, and following the pivots
    // would work against it.
    boss->handLeft.followsPivot = boss->handRight.followsPivot = false;
    boss->TellHands(hand_status::Skill01_Begin);
    co_await Over(prepareTime, [&](float way) { place(pivots(), walls, way); });
    place(walls, walls, 1);

    boss->TellHands(hand_status::Skill01_Loop);
    Held fireLeft, fireRight;
    FreezeWithCaster([&] {
      fireLeft.Stop();
      fireRight.Stop();
    });
    // With the default values the first stone clock starts at 0 and the second at 1, both with a
    // term of 2, so a stone falls about once a second.
    Clocks clocks{KervoTimer(aoeAttackTick), KervoTimer(aoeSFXTerm), {KervoTimer(0), KervoTimer(stoneSpawnOffset)}};
    // Winds the sound clock through its full term, so the first Blaze is heard at once. The clock
    // for hits is left as it is, and the first burn comes a tick later.
    clocks.sound.Count(aoeSFXTerm);
    const auto burn = [&] {
      Blaze(clocks, hands);
      Fit(fireLeft, Between(walls.left.x, hands.left.x));
      Fit(fireRight, Between(hands.right.x, walls.right.x));
    };
    const auto narrow = [&](float way) {
      place(walls, closed, way);
      burn();
    };
    co_await NextFrame();
    co_await Over(narrowTime, narrow);
    // Puts the hands exactly on their closed places before the wait, whatever share the last frame
    // of the loop had.
    narrow(1);
    co_await NextFrame();
    co_await Over(waitTime, [&](float) { burn(); });
    burn();

    boss->TellHands(hand_status::Skill01_End);
    // The fires go out before the hands open, and the way back calls place without burn, so it
    // hurts nobody.
    fireLeft.Stop();
    fireRight.Stop();
    co_await NextFrame();
    co_await Over(finishTime, [&](float way) { place(closed, pivots(), way); });
    place(closed, pivots(), 1);
    // Following starts again only when the hands already are on their pivots, so they don't jump.
    boss->handLeft.followsPivot = boss->handRight.followsPivot = true;
  }

  // Takes edges in rising order: -10 and -4 give a strip 6 wide around -7.
  static Rect Between(float from, float to) { return Column((from + to) / 2, to - from); }

  void Fit(Held& fire, Rect area) const {
    // The first call lights the fire, as does any later one that finds the handle empty. Otherwise
    // the same fire is moved and resized as the burning strip grows.
    if (!fire) fire = Fx(aoeFXPrefab, Ground(area.Center().x), {.width = area.width});
    if (!fire) return;
    fire.MoveTo(Ground(area.Center().x));
    if (auto* sizeSetter = fire.Get()->GetNode().Get<FxSizeSetter>()) sizeSetter->SetWidth(area.width);
  }

  // Tests, then counts; a clock that is due starts over.
  static bool Due(KervoTimer& clock, float term) {
    // The frame that finds the clock due doesn't count its own step, and time that ran over is not
    // carried on, so the true gap is slightly longer than the term.
    const bool isDue = clock.Finished();
    isDue ? clock.Initialize(term) : clock.Count(Step());
    return isDue;
  }

  void Blaze(Clocks& clocks, Span hands) {
    if (Due(clocks.hits, aoeAttackTick)) {
      // The strips reach from the walls to the hands as just placed, so the safe space between
      // them shrinks with every step inwards.
      for (auto* hero : HeroesIn(Between(PlayArea().x, hands.left.x))) Hit(hero);
      for (auto* hero : HeroesIn(Between(hands.right.x, PlayArea().XMax()))) Hit(hero);
    }
    for (KervoTimer& clock : clocks.stones) {
      if (Due(clock, stoneSpawnCooltime)) DropStone(Between(hands.left.x, hands.right.x));
    }
    if (Due(clocks.sound, aoeSFXTerm)) Sfx(aoeSFX);
  }

  void DropStone(Rect safeArea) {
    if (CasterIs(Dead)) return;
    // Only the x of the random point is used; the height comes from the ground. The stone takes
    // its damage from a stat of this skill, not from one of its own.
    caster()->skill->CastRuntimeSkill(Build({.name = stoneSkillName,
                                             .damage = skillStat().Get("stoneDamageEffectiveness"),
                                             .point = Ground(Extensions_Rect::RandomInsideRect(safeArea).x),
                                             .credit = SkillRecipe::ForSelf,
                                             .property = AttackPropertyType::Fire,
                                             .layer = "worldeffect_default"},
                                            SpawnObject{stonePrefab}),
                                      nullptr);
  }

  SkillStatField safeAreaField;
  const Template *stonePrefab = nullptr, *aoeFXPrefab = nullptr;
  const SoundClip* aoeSFX = nullptr;
  float aoeSFXTerm = 1;
  std::string stoneSkillName = "monster_maze_fireboss_auto_000_stonefall";
  float prepareTime = 0.5f, narrowTime = 12, waitTime = 4, finishTime = 0.5f;
  float aoeAttackTick = 0.5f, stoneSpawnOffset = 1, stoneSpawnCooltime = 2;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_fireboss_auto_000_handHandler);

// Hangs, falls and bursts.
class fight_actorcomp_control_skill_monster_maze_fireboss_auto_000_stoneFall : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, attackAreaField, OPTIONAL(spawnSFX), OPTIONAL(explodeSFX), OPTIONAL(explodeFxPrefab), fallDelay,
         spawnY);

 private:
  Routine Play() override {
    MoveTo({Position().x, spawnY, Position().z});
    const Rect column = Column(Position().x, Stat(attackAreaField));
    // The cast is to a reference, so an actor with other physics throws std::bad_cast here.
    // Gravity must not be zero either, as the fall time below divides by it.
    const float gravity = dynamic_cast<fight_actorComp_physics_newton&>(*actor->physics).yUpdater.Gravity;
    // The warning covers the hanging and the fall, the latter from the square root of 2h / g. From
    // a height of 8 with a gravity of -16 that is 1 second, and with the default delay 2 in all.
    Warn(column, fallDelay + std::sqrt(2 * (spawnY - PlayArea().y) / std::abs(gravity)), Tie::Self);
    Sfx(spawnSFX);
    co_await Delay(fallDelay);
    for (Fly(); Position().y > PlayArea().y; Fly()) co_await NextFrame();

    // Uses the strip that was worked out before the fall, so the burst matches the warning.
    Blast(column, explodeFxPrefab, explodeSFX);
  }

  SkillStatField attackAreaField;
  const SoundClip *spawnSFX = nullptr, *explodeSFX = nullptr;
  const Template* explodeFxPrefab = nullptr;
  float fallDelay = 1, spawnY = 8;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_fireboss_auto_000_stoneFall);

class fight_actorcomp_control_skill_monster_maze_fireboss_auto_001_handStompReady : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto boss = Caster<FireBoss>()) boss->SetHandStompReady(true);
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_fireboss_auto_001_handStompReady);

// One hand hovers over a hero and comes down; the hands take turns. The shock throws the party apart.
class fight_actorcomp_control_skill_monster_maze_fireboss_auto_002_handHandler : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, followTargetTime, stompTime, finishTime, knuckbackTimeBase, knuckbackDistanceBase,
         knuckbackDistanceDecayCurve, knuckbackAppliableDistance, OPTIONAL(fxPrefab));

 private:
  Routine Play() override {
    const Use<FireBoss> boss = Caster<FireBoss>();
    Use<fight_actor_animate> target = target_actor_first();
    if (!boss || !target) co_return;

    const float area = Stat(areaField);
    const Use<Node> warning = Warn(Column(X(target.Get()), area), followTargetTime + stompTime, Tie::Self);
    // The warning was made at the hero's x, so it may keep its offset. When the target changes
    // below, the offset is dropped, and the warning goes over to the new hero.
    Tether(warning, target.Get(), true);
    FireBoss::Hand& hand = boss->handStompPlayCounter % 2 == 1 ? boss->handRight : boss->handLeft;
    hand.followsPivot = false;
    hand.actor->control->PlayStatus(hand_status::Skill02);

    // Every way out with the boss still there has to pass through this, or the hand would stay
    // loose and he would never hear that the stomp is over.
    const auto giveBack = [&hand, boss] {
      hand.followsPivot = true;
      boss->OnHandStompPlayed();
    };
    EndWhen([=, this] {
      // This test comes first because hand is a reference into the boss, and giveBack must not
      // touch it once he is gone.
      if (IsGone(boss.Get())) return true;
      if (!CasterIs(Stunned | Frozen)) return false;
      giveBack();
      return true;
    });

    KervoTimer following(followTargetTime);
    for (co_await NextFrame();; co_await NextFrame()) {
      if (!fight_actor::IsAlive(target.Get())) {
        target = RandomHero();
        // Called before the test for an empty target on purpose: without a hero it unties the
        // warning from the dead one.
        Tether(warning, target.Get(), false);
        if (!target) co_return giveBack();
      } else if (following.Finished()) {
        break;
      } else {
        const Vec3 from = hand.actor->Position();
        // The hand closes 8 times the step of the gap, so 0.4 of it at a step of 0.05, and trails
        // behind a running hero. The clamp stops it from overshooting in a long frame.
        hand.MoveTo(from + (target->Position() - from) * engine::Clamp01(Step() * 8));
        following.Count(Step());
      }
    }

    // The hand's node never leaves the ground: rising and falling is all in its animation.
    Tether(warning, nullptr, false);
    // The hand may lag behind its target, so the warning is put under the hand, where the blow
    // will fall.
    if (warning) warning->SetWorldPosition(Ground(X(hand.actor.Get())));
    co_await NextFrame();
    co_await Delay(stompTime);
    // The target may have vanished during the wait. Stomp merely compares the pointer, so null is
    // fine and just means that no hero gets the special throw.
    Stomp(Column(X(hand.actor.Get()), area), target.Get());
    co_await NextFrame();
    co_await Delay(finishTime);
    giveBack();
  }

  static void Tether(const Use<Node>& warning, fight_actor* hero, bool keepOffset) {
    if (!warning) return;
    if (hero) {
      FollowObject::AttatchAndFollow(*warning, &hero->GetNode(), keepOffset, false);
    } else if (auto* follower = warning->Get<FollowObject>()) {
      follower->UnFollow();
    }
  }

  void Stomp(Rect column, const fight_actor_animate* target) {
    constexpr float kLeastKnockBack = 0.3f;
    const float x = column.Center().x, bossX = X(caster());
    Blast(column, fxPrefab);
    // The blast is bound to the strip, but the shock reaches main heroes outside it too.
    for (auto* hero : MainHeroesAlive()) {
      if (hero == target) {
        // The target is thrown the full distance, away from the boss rather than from the hand,
        // which is more or less on top of him.
        KnockBack(hero, Side(X(hero) - bossX) * knuckbackDistanceBase, knuckbackTimeBase);
        continue;
      }
      // Distance as a share of the reach: 5 units of 10 give 0.5, and if the curve says 0.4 there,
      // a base of 3 makes a throw of 1.2. A hero exactly at the centre has no side to be thrown to
      // and is passed over, as are throws of 0.3 or less.
      const float away = engine::Clamp01(std::abs(X(hero) - x) / knuckbackAppliableDistance);
      const float distance = knuckbackDistanceDecayCurve.Evaluate(away) * knuckbackDistanceBase;
      if (away > 0 && distance > kLeastKnockBack) KnockBack(hero, Side(X(hero) - x) * distance, knuckbackTimeBase);
    }
  }

  SkillStatField areaField;
  float followTargetTime = 2.6666667f, stompTime = 0.33333334f, finishTime = 0.5f;
  float knuckbackTimeBase = 0.5f, knuckbackDistanceBase = 3, knuckbackAppliableDistance = 10;
  Curve knuckbackDistanceDecayCurve;
  const Template* fxPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_fireboss_auto_002_handHandler);

class fight_actorcomp_control_skill_monster_maze_fireboss_auto_003_buffself : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill);

 private:
  Routine Play() override {
    if (const auto boss = Caster<FireBoss>()) boss->BuffSelf();
    co_return;
  }
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_maze_fireboss_auto_003_buffself);
