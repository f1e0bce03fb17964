// Madame Capsaicin's attacks, and those of the furniture and the tablecloths in her hallway.
#include <algorithm>
#include <cmath>

#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/actors/s3/Hallway.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Vitals.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Collections/Extensions.h"

namespace {

// The effect is drawn 2 long, to the right. It keeps its place until it has faded, so nobody lets go of it before.
void StretchDrain(const Held& line, Vec3 from, Vec3 to) {
  FxElement* effect = line.Get();
  if (!effect) return;
  const Vec2 way = Vec2(to) - Vec2(from);
  Node& node = effect->GetNode();
  node.SetWorldPosition(from);
  node.SetLocalRotation(engine::FromEuler({0, 0, std::atan2(way.y, way.x) * engine::kRadToDeg}));
  node.SetLocalScale({glm::length(way) * 0.5f, 1, 1});
}

void FadeDrain(const Held& line) {
  if (line) line.Get()->Stop();
}

}  // namespace

// Ghosts drop onto the floor, one column after the other, in a new order each round.
class fight_actorcomp_control_skill_monster_s3_chili_auto_000_spawnGhost : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, GhostFxPrefabs, spawnCountField, roundCountField, spawnTermField, ghostDamageDelayField,
         damageDuration, damageTickCount);

 private:
  Routine Play() override {
    const int spawnCount = static_cast<int>(Stat(spawnCountField)),
              roundCount = static_cast<int>(Stat(roundCountField));
    const float spawnTerm = Stat(spawnTermField), duration = spawnCount * roundCount * spawnTerm;
    std::vector<Rect> spawnAreas;
    for (int i = 0; i < spawnCount; ++i) {
      const float width = PlayArea().width / spawnCount;
      spawnAreas.push_back(Column(PlayArea().x + (i + 0.5f) * width, width));
    }
    Extensions_IList::Shuffle(spawnAreas);
    co_await NextFrame();

    float durationCounter = 0, spawnTermCounter = 0;
    int spawnCounter = 0, roundCounter = 0;
    for (; !CasterIs(Invalid | Stunned) && durationCounter < duration; co_await NextFrame()) {
      co_await Thaw();
      if (roundCounter < roundCount && spawnCounter < spawnCount) {
        if (spawnTermCounter >= spawnTerm) {
          spawnTermCounter -= spawnTerm;
          Drop(spawnAreas[spawnCounter++]);
        }
        if (spawnCounter == spawnCount) {
          Extensions_IList::Shuffle(spawnAreas);
          spawnCounter = 0;
          ++roundCounter;
        }
      }
      durationCounter += Step();
      spawnTermCounter += Step();
    }
    FinishSkill();
    // Those that have fallen still bite.
    co_await NextFrame();
    co_await Delay(duration + damageDuration + 1 - durationCounter);
  }

  void Drop(Rect column) {
    Warn(column, Stat(ghostDamageDelayField), Tie::Self);
    StartRoutine(Haunt(column));
  }

  void ShowGhost(Rect column) const {
    if (GhostFxPrefabs.empty()) return;
    const engine::Random::ForLooks looks;
    Fx(Extensions_IList::SelectRandom(GhostFxPrefabs), Ground(column.Center().x), {.width = column.width});
  }

  Routine Haunt(Rect column) {
    constexpr float kFall = 1;  // of what is seen
    const float delay = Stat(ghostDamageDelayField);
    if (delay > kFall) co_await WaitForSeconds_Fight(delay - kFall);
    ShowGhost(column);
    co_await WaitForSeconds_Fight(std::min(delay, kFall));
    for (int i = 0; i < damageTickCount; ++i) {
      for (auto* hero : HeroesIn(column)) Hit(hero, {.damage = RawDamage() / damageTickCount});
      co_await WaitForSeconds_Unscaled_Fight(damageDuration / damageTickCount, false);
    }
  }

  std::vector<const Template*> GhostFxPrefabs;
  SkillStatField spawnCountField, roundCountField, spawnTermField, ghostDamageDelayField;
  float damageDuration = 1;
  int damageTickCount = 3;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_chili_auto_000_spawnGhost);

// Only what is seen of the drain: lines from both hands to everybody whom it reaches.
class fight_actorcomp_control_skill_monster_s3_chili_auto_001 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, durationField, lifeDrainFxPrefab, leftHandBoneName, rightHandBoneName);

 private:
  struct LifeDrainFxTargetPair {
    Use<fight_actor_animate> target;
    Held lifeDrainFx;
    const engine::Bone* startBone;
  };

  Routine Play() override {
    constexpr float kFadeBefore = 0.5f, kWrapUp = 3;
    const Use<fight_actor> caster = this->caster();
    const KervoAnimationHelper& figure = *caster->animation_helper();
    const engine::Bone *leftHand = figure.FindBone(leftHandBoneName), *rightHand = figure.FindBone(rightHandBoneName);
    Actors targets = target_actors();
    std::ranges::sort(targets, {}, [](const fight_actor_animate* target) { return X(target); });

    std::vector<LifeDrainFxTargetPair> lifeDrainInfos;
    for (size_t i = 0; i < targets.size(); ++i) {
      const bool isLeft = targets.size() == 2 ? i == 0 : i < 2;
      const engine::Bone* hand = isLeft ? leftHand : rightHand;
      if (hand) lifeDrainInfos.push_back({targets[i], Fx(lifeDrainFxPrefab, BoneToWorld(*caster, *hand)), hand});
    }

    const auto update = [&] {
      for (const auto& [target, fx, hand] : lifeDrainInfos) {
        if (target && caster) StretchDrain(fx, BoneToWorld(*caster, *hand), SlotPosition(target, SlotType::Slot_Body));
      }
    };
    const auto fade = [&] {
      for (const auto& info : lifeDrainInfos) FadeDrain(info.lifeDrainFx);
    };
    bool isCancelled = false;
    Listen(caster->skill->A_OnSkillCancelled, [&](const fight_skill* skill) {
      if (isCancelled || skill->skillName() != "monster_s3_chili_auto_001") return;
      isCancelled = true;
      fade();
    });

    update();
    KervoTimer lifeDrainTimer(Stat(durationField));
    co_await NextFrame();
    while (!isCancelled && !lifeDrainTimer.Finished()) {
      const float before = lifeDrainTimer.count_left();
      lifeDrainTimer.Count(Step());
      if (before >= kFadeBefore && lifeDrainTimer.count_left() < kFadeBefore) fade();
      update();
      co_await NextFrame();
    }
    co_await Over(kWrapUp, [&](float) { update(); });
  }

  SkillStatField durationField;
  const Template* lifeDrainFxPrefab = nullptr;
  std::string leftHandBoneName, rightHandBoneName;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_chili_auto_001);

// Four highchairs come running, and then one of the chandeliers falls.
class fight_actorcomp_control_skill_monster_s3_chili_auto_002 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, waitDelay, fallChandelierDelay, spawnMonsterId);

 private:
  static constexpr float ChandelierShakeBefore = 3;

  Routine Play() override {
    StepAlways();
    EndWhen(FightIsDone);
    const auto& chandelier = engine::Random::Range(0, 2) == 0 ? object_s3_chandelierLeft : object_s3_chandelierRight;
    const Use<fight_actor> falling = fight_manager::ins->globalVar->Get(chandelier);
    co_await Delay(waitDelay);
    SpawnChairs();
    co_await NextFrame();

    KervoTimer waitChandelierFallTimer(fallChandelierDelay);
    while (!waitChandelierFallTimer.Finished()) {
      const float before = waitChandelierFallTimer.count_left();
      waitChandelierFallTimer.Count(Step());
      const bool shakes =
          before >= ChandelierShakeBefore && waitChandelierFallTimer.count_left() < ChandelierShakeBefore;
      if (shakes && falling) falling->control->PlayStatus({"Shake"});
      co_await NextFrame();
    }
    if (falling) falling->control->PlayStatus(status::CastSkill, SkillType::Default);
  }

  void SpawnChairs() {
    constexpr int kChairs = 4;
    for (int i = 0; i < kChairs; ++i) {
      fight_manager::ins->actors->SpawnMonster(spawnMonsterId, caster(),
                                               Ground(PlayArea().x + (i + 0.5f) * PlayArea().width / kChairs),
                                               MonsterLayer::Minion_Small);
    }
  }

  float waitDelay = 1, fallChandelierDelay = 5;
  std::string spawnMonsterId = "monster_s3_bossSmallGhostChair";
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_chili_auto_002);

class fight_actorcomp_control_skill_monster_s3_smallGhost_default_000_playEffect : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, lifeDrainFxPrefab, fxDuration);

 private:
  Routine Play() override {
    constexpr float kFadeBefore = 0.3f;
    StepAlways();
    const Use<fight_actor_animate> target_actor = target_actor_first();
    const Held lifeDrainFx = Fx(lifeDrainFxPrefab, SlotPosition(caster(), SlotType::Slot_Body));
    EndWhen([this, target_actor] { return FightIsDone() || IsGone(caster()) || IsGone(target_actor); });
    co_await NextFrame();
    for (KervoTimer left(fxDuration); !left.Finished(); co_await NextFrame()) {
      StretchDrain(lifeDrainFx, SlotPosition(caster(), SlotType::Slot_Body),
                   SlotPosition(target_actor, SlotType::Slot_Body));
      const float before = left.count_left();
      left.Count(Step());
      if (before >= kFadeBefore && left.count_left() < kFadeBefore) FadeDrain(lifeDrainFx);
    }
  }

  const Template* lifeDrainFxPrefab = nullptr;
  float fxDuration = 1;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_s3_smallGhost_default_000_playEffect);

// Whoever has fallen behind it loses a share of all their health.
class fight_actorcomp_control_skill_object_s3_hallwayGhost_default_000 : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, areaField, damageRateField);

 private:
  Routine Play() override {
    const float left = PlayArea().x, right = X(caster()) + Stat(areaField) * 0.5f;
    if (right <= left) co_return;
    const float damageRate = Stat(damageRateField);
    for (auto* hero : HeroesIn(Column((left + right) / 2, right - left))) {
      Hit(hero, {.damage = hero->hpHandler->hp_max() * damageRate});
    }
  }

  SkillStatField areaField, damageRateField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_object_s3_hallwayGhost_default_000);
