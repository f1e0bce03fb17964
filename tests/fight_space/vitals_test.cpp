#include "Engine/Draw/SpriteRenderer.h"
#include "Scenes/fight/actors/CrowdStagger.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "arena/Arena.h"

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

class Vitals : public Arena {
 protected:
  fight_actor_animate* Victim(float x = 0) { return Idle(Monster("monster_000_small", x)); }

  // From a monster, whose hits are never critical.
  void Poison(fight_actor_animate* victim, float damage, float duration) {
    if (!poisoner) poisoner = Idle(Monster("monster_000_small", 9));
    fight_skill_subaction* from = poisoner->skill->default_skills.at(0)->skillactions.at(0)->subactions.at(0).get();
    victim->OnHitDOT(from, poisoner, SkillDOTRuntime(damage / poisoner->stat->AttackPower(), duration));
  }

  fight_actor_animate* poisoner = nullptr;
};

TEST_F(Vitals, AHitIsSharedOutAmongShieldsDefenceAndHealth) {
  struct Shield {
    float amount, seconds, reduction = 0;
  };
  const struct {
    const char* what;
    float damage, defence;
    std::vector<Shield> shields;
    std::vector<float> shares;  // prevented at shields, taken by them, prevented at health, taken by it
    float shieldLeft;
  } cases[] = {
      {"no shield", 100, 0.2f, {}, {0, 0, 20, 80}, 0},
      {"it breaks", 100, 0, {{30, 5}}, {0, 30, 0, 70}, 0},
      {"it holds by its reduction", 40, 0, {{30, 5, 0.5f}}, {20, 20, 0, 0}, 10},
      {"defence helps the shield too", 100, 0.5f, {{30, 5}}, {30, 30, 20, 20}, 0},
      {"the one that ends first is used first", 40, 0, {{30, -1}, {30, 5}, {10, 1, 0.5f}}, {10, 30, 0, 0}, 40},
      {"one that cancels all adds to what was prevented", 100, 0, {{10, 1, 0.5f}, {5, 5, 1}}, {90, 10, 0, 0}, 5},
      {"too much defence does not heal", 100, 1.5f, {}, {0, 0, 100, 0}, 0},
  };
  for (const auto& c : cases) {
    fight_actor_animate* victim = Victim();
    HPHandler& health = *victim->hpHandler;
    health.hp_now = 50;
    victim->AddStatCoeff(CoeffName::Defense_All, c.defence);
    for (const Shield& s : c.shields) health.IncrementShieldByAmount(s.amount, s.seconds, false, 0, s.reduction);

    const auto predicted = health.PredictDamage(c.damage);
    const auto real = health.DecrementHealth(c.damage);
    for (const auto& info : {predicted, real}) {
      const std::array shares{info.shield_defense_decrementAmount, info.shield_decrementAmount,
                              info.health_defense_decrementAmount, info.health_decrementAmount};
      EXPECT_THAT(shares, Pointwise(FloatNear(1e-3f), c.shares)) << c.what;
    }
    EXPECT_NEAR(real.final_health_decrementAmount, std::min(c.shares[3], 50.0f), 1e-3f) << c.what;
    EXPECT_NEAR(health.hp_now, 50 - c.shares[3], 1e-3f) << c.what;
    EXPECT_NEAR(health.shield_total_amount(), c.shieldLeft, 1e-3f) << c.what;
  }
}

TEST_F(Vitals, AnAbsorbingShieldHealsAndNoHealPassesTheMaximum) {
  HPHandler& health = *Victim()->hpHandler;
  health.hp_now = 1;
  health.IncrementShieldByAmount(10, 5, true, 0.5f);
  health.DecrementHealth(12);
  EXPECT_FLOAT_EQ(health.hp_now, 1 + 5 - 2);
  EXPECT_FLOAT_EQ(health.RestoreHealth(health.hp_max()).overhealAmount, 4);
  EXPECT_EQ(health.hp_now, health.hp_max());
}

TEST_F(Vitals, EachShieldEndsOnceThoughItsListenerAddsShieldsAndStrikes) {
  HPHandler& health = *Victim()->hpHandler;
  std::vector<std::pair<int, bool>> ended;
  health.action_OnShieldFinished.Add([&](fight_actor_animate*, int id, bool isTimeout) {
    ended.emplace_back(id, isTimeout);
    if (id > 1) return;
    for (int i = 0; i < 8; ++i) health.IncrementShieldByAmount(1, HPHandler::kForEver, false, 0, 0, false);
    health.DecrementHealth(0.5f);
  });
  health.IncrementShieldByAmount(1, 0.5f);
  health.IncrementShieldByAmount(10, 1);
  health.DecrementHealth(2);
  RunFor(3);
  EXPECT_THAT(ended, ElementsAre(std::pair(0, false), std::pair(1, true)));
  EXPECT_FLOAT_EQ(health.shield_total_amount(), 15.5f);
}

TEST_F(Vitals, PoisonTicksTwiceASecondWhateverTheFrameRate) {
  fight_actor_animate* hero = Heroes({0})[0];
  const struct {
    float frameTime, duration;
    size_t ticks;
  } cases[] = {{kStep, 3, 6}, {kStep, 2.7f, 5}, {1.7f, 3, 6}, {kStep, 0.4f, 0}};
  for (const auto& c : cases) {
    step = c.frameTime;
    const size_t before = Hits().size();
    Poison(hero, 12, c.duration);
    EXPECT_NEAR(hero->dotHandler->dotDamageTotal(), c.ticks ? 12 * hero->stat->Defense() : 0, 1e-3f);
    RunFor(6);
    ASSERT_EQ(Hits().size() - before, c.ticks) << c.duration;
    for (size_t i = before; i < Hits().size(); ++i) EXPECT_NEAR(Hits()[i].raw, 12.0f / c.ticks, 1e-3f);
    EXPECT_FALSE(hero->dotHandler->dotExists());
  }
  EXPECT_THAT(Hits()[0], HitOn(0, 32));
}

TEST_F(Vitals, ATickThatKillsIsTheLastAndPoisonOutlivesItsCaster) {
  fight_actor_animate* victim = Victim();
  const float health = victim->hpNow();
  Poison(victim, 6 * health, 2);
  Poison(victim, 6 * health, 2);
  Kill(poisoner);
  poisoner->GetNode().SetActive(false);
  RunFor(2);
  EXPECT_TRUE(victim->isDead);
  EXPECT_NEAR(victim->hpNow(), -health / 2, 0.01f);
}

// Where a strip begins and how long it is, as shares of the bar.
std::array<float, 2> SpanOf(const fight_healthbar& bar, const Node* strip) {
  const float full = bar.background->LocalScale().x - 2 * bar.padding;
  return {(strip->LocalPosition().x - bar.background->LocalPosition().x - bar.padding) / full,
          strip->LocalScale().x / full};
}

MATCHER_P2(Spans, from, length, "") { return std::abs(arg[0] - from) < 1e-3f && std::abs(arg[1] - length) < 1e-3f; }

TEST_F(Vitals, TheBarShowsHealthThenShieldsAndThePoisonToCome) {
  const struct {
    float health, shield, poison, scale;
  } cases[] = {{0.5f, 0.3f, 0.1f, 1}, {0.9f, 0.3f, 0, 1 / 1.2f}, {0.6f, 0, 0.8f, 1}, {-0.1f, 0.3f, 0.2f, 0}};
  for (const auto& c : cases) {
    fight_actor_animate* victim = Victim();
    const float most = victim->hpNow();
    victim->hpHandler->hp_now = c.health * most;
    victim->hpHandler->IncrementShield(c.shield, 5);
    Poison(victim, c.poison * most, 5);
    RunFrames(1);
    const fight_healthbar& bar = *victim->healthbar;
    const float end = (c.health + c.shield) * c.scale, poisoned = std::min(c.poison * c.scale, end);
    EXPECT_THAT(SpanOf(bar, bar.healthbar), Spans(0, c.health * c.scale));
    EXPECT_THAT(SpanOf(bar, bar.shieldbar), Spans(c.health * c.scale, c.shield * c.scale));
    EXPECT_THAT(SpanOf(bar, bar.dotDamageBar), Spans(end - poisoned, poisoned));
  }
}

TEST_F(Vitals, TheBarTrailsALossFlashesAtAHitAndPulsesWhenAimedAt) {
  fight_actor_animate* victim = Victim();
  const fight_healthbar& bar = *victim->healthbar;
  victim->hpHandler->hp_now /= 2;
  victim->healthbar->OnHit();
  RunFor(0.1f);
  EXPECT_GT(SpanOf(bar, bar.healthbarLazy)[1], 0.7f);
  EXPECT_GT(bar.glowBar->color.a, 0.3f);
  RunFor(1);
  EXPECT_THAT(SpanOf(bar, bar.healthbarLazy), Spans(0, 0.5f));
  EXPECT_EQ(bar.glowBar->color.a, 0);

  fight_utils::Mark_TappedTarget_Character(victim);
  fight_utils::Mark_SkillTarget_Character(victim);
  RunFor(0.4f);
  EXPECT_EQ(bar.glowBar->color.WithAlpha(1), (Color{0, 1, 1, 1}));
  EXPECT_NEAR(bar.glowBar->color.a, 0.4f, 0.01f);
}

TEST_F(Vitals, BarsInACrowdStackAndComeDownAgain) {
  const std::array crowd{Victim(0), Victim(0.2f), Victim(0.4f), Victim(5)};
  for (const auto* actor : crowd) actor->GetNode().Get<CrowdStagger>()->SetEnabled(false);
  const float rest = crowd[0]->healthbar->initialY, row = crowd[0]->healthbar->healthbarCollisionBox->Height();
  const auto rows = [&] {
    RunFor(0.5f);
    std::vector<float> found;
    for (const auto* actor : crowd) found.push_back((actor->healthbar->GetNode().WorldPosition().y - rest) / row);
    return found;
  };
  EXPECT_THAT(rows(), Pointwise(FloatNear(0.01f), {2, 1, 0, 0})) << "who stands in front keeps its place";
  Kill(crowd[2]);
  EXPECT_THAT(rows(), Pointwise(FloatNear(0.01f), {1, 0, 0, 0}));
  crowd[1]->healthbar->ignoreSort = true;
  EXPECT_THAT(rows(), Pointwise(FloatNear(0.01f), {0, 0, 0, 0}));
}

}  // namespace
