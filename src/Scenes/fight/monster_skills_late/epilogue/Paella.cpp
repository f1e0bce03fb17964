// Doña Saffron's numbers before the finale: matchboxes that fall and let out footlights, and clappers whom she sets
// down with a dash. Then what footlights and clappers do by themselves.

#include "Scenes/fight/actors/epilogue/Paella.h"

#include <glm/gtc/quaternion.hpp>

#include "Engine/Animation/Skeleton.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/skills/kit/Kit.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

namespace {

using SaffronsClapper = fight_actor_animate_character_monster_epilogue_paellaFigure;
using SaffronsFootlight = fight_actor_animate_character_monster_epilogue_paellaFireOrb;
using SaffronTheDancer = fight_actor_animate_character_monster_epilogue_paella;

const ActorVar<int> key_minion_spawncount{"Paella_MinionSpawnCount"};

float AHerosPlace() {
  const fight_actor* hero = RandomHero();
  return hero ? X(hero) : PlayArea().Center().x;
}

void BringIn(const Template* prefab, fight_actor* spawner, Vec3 position, MonsterLayer layer, const Value& data) {
  fight_manager::ins->actors->SpawnMonster(prefab, spawner, position, layer, data, false);
}

}  // namespace

class fight_actorcomp_control_skill_monster_epilogue_paella_auto_000_spawnSpawner : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnerPrefab);

 private:
  Routine Play() override {
    StepAlways();
    SpawnSubObject(spawnerPrefab, Ground(AHerosPlace()));
    co_return;
  }

  const Template* spawnerPrefab = nullptr;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_000_spawnSpawner);

// Its figure falls while the ground below is marked; the control only knows when it must be down.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_000_spawnercontrol
    : public fight_actorcomp_control_skill {
 public:
  FIELDS(fight_actorcomp_control_skill, minionPrefab, knuckbackTime, knuckbackDistance, boxExplodeDelay,
         fallDamageAreaField, fallDamageEffectivenessField, totalSpawnCountField, spawnTermField);

  void OnEnabled() override { Run(Open()); }

 private:
  Routine Open() {
    KervoAnimationHelper* figure = actor->animation_helper();
    bool isAwake = !figure || !figure->IsAnimationExists("Awake");
    if (!isAwake) {
      Listen(figure->TriggerEvent(AnimationHelperBase::Trigger_AnimationComplete),
             [&isAwake](const std::string& animation) { isAwake |= animation == "Awake"; });
      figure->SetAnimation("Awake");
    }
    const float x = Position().x, width = Stat(fallDamageAreaField);
    Warn(Column(x, width), boxExplodeDelay, Tie::Self);
    co_await Delay(boxExplodeDelay);

    const float damage = caster()->CalculateRawDamage(Stat(fallDamageEffectivenessField), false);
    for (auto* hero : HeroesIn(Column(x, width))) {
      KnockBack(hero, Side(X(hero) - x) * knuckbackDistance, knuckbackTime);
      Hit(hero, {.damage = damage});
    }

    const int total = static_cast<int>(Stat(totalSpawnCountField));
    const float term = Stat(spawnTermField);
    for (int spawned = 0; spawned < total && !FightIsDone(); ++spawned) {
      for (float since = spawned > 0 ? 0 : term; since < term; since += Step()) co_await NextFrame();
      LetOut(spawned, x);
    }
    while (!isAwake) co_await NextFrame();
    if (figure) figure->ClearAllTracks();
  }

  // To the left, straight up, to the right.
  void LetOut(int number, float x) {
    const float landingX = x + static_cast<float>(number % 3 - 1);
    BringIn(minionPrefab, caster(), Ground(x) + Vec3(0, 1, 0), MonsterLayer::Minion_Small,
            std::make_shared<SaffronsFootlight::InitData>(landingX, caster()));
  }

  const Template* minionPrefab = nullptr;
  float knuckbackTime = 0.5f, knuckbackDistance = 3, boxExplodeDelay = 1.5f;
  SkillStatField fallDamageAreaField, fallDamageEffectivenessField, totalSpawnCountField, spawnTermField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_000_spawnercontrol);

// She dashes at somebody with a clapper in her hand, who grows on the way, and sets it down on the party's toes.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_001_control : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnMinionPrefab, knuckbackTime, knuckbackDistance, initialDelay, dashTime, areaField,
         OPTIONAL(figureHandedSfx), OPTIONAL(dashFxPrefab), OPTIONAL(strikeFxPrefab), minionSkinPrefabs,
         fakeSkinAwakeAnimCurve);

 private:
  static constexpr std::string_view figureSpawnBoneName = "Pivot_Skill_02", figureStandBoneName = "Target_Skill_02";

  // Lasts as long as the dash, however that ends.
  class HeldFigure {
   public:
    HeldFigure(const Template& skin, const Node& hand) : hand(&hand), fakeSkinInitialScale(skin.Root().LocalScale()) {
      minionFakeSkin = &fight_manager::ins->prefabVarietyPooler->Obtain(&skin, hand.WorldPosition(), true);
      if (auto* figure = minionFakeSkin->Get<engine::Skeleton>()) figure->Advance(0);
    }
    HeldFigure(const HeldFigure&) = delete;
    ~HeldFigure() {
      if (!minionFakeSkin) return;
      minionFakeSkin->SetLocalScale(fakeSkinInitialScale);
      minionFakeSkin->SetActive(false);
    }

    void Advance(const Curve& growth) {
      if (!minionFakeSkin || !hand) return;
      // The hand's own x points up through the figure.
      constexpr float kQuarterTurn = -90 * engine::kDegToRad;
      minionFakeSkin->SetWorldPosition(hand->WorldPosition());
      minionFakeSkin->SetWorldRotation(hand->WorldRotation() * glm::angleAxis(kQuarterTurn, Vec3(0, 0, 1)));
      const float size = awakeTimer.Finished() ? 1 : growth.Evaluate(awakeTimer.count_percentage());
      minionFakeSkin->SetLocalScale(fakeSkinInitialScale * size);
      awakeTimer.Count(Step());
    }

   private:
    const Ref<const Node> hand;
    const Vec3 fakeSkinInitialScale;
    Use<Node> minionFakeSkin;
    KervoTimer awakeTimer{0.5f};
  };

  Routine Play() override {
    const Use<SaffronTheDancer> caster_paella = Caster<SaffronTheDancer>();
    const engine::Bone* figureStandBone =
        caster_paella ? caster_paella->animation_helper()->FindBone(figureStandBoneName) : nullptr;
    const Node* hand = caster_paella ? caster_paella->GetBoneObject(figureSpawnBoneName) : nullptr;
    if (!figureStandBone || !hand || minionSkinPrefabs.empty()) co_return;

    StepAlways();
    EndWhen([this] { return FightIsDone() || CasterIs(Dead | Frozen); });
    const float figureSpawnAt = AHerosPlace(), area = Stat(areaField);
    const Use<Node> red = Warn(Column(figureSpawnAt, area), initialDelay + dashTime, Tie::Self);
    constexpr float kSway = 0.3f;  // as she dances
    float blowAt = figureSpawnAt;
    const int dashes = ++caster_paella->actor_variables.Edit(key_minion_spawncount);
    const Template* skin = minionSkinPrefabs[dashes % minionSkinPrefabs.size()];

    co_await Delay(initialDelay);
    const auto& legs = dynamic_cast<fight_actorComp_physics_newton&>(*caster_paella->physics).xUpdater;
    Dash(*caster_paella, BoneToWorld(*caster_paella, *figureStandBone).x, figureSpawnAt);
    Sfx(figureHandedSfx);
    {
      const Held trail = Fx(dashFxPrefab, caster_paella->Position(), {.follow = &caster_paella->GetNode()});
      HeldFigure figure(*skin, *hand);
      co_await Over(dashTime, [&](float) {
        figure.Advance(fakeSkinAwakeAnimCurve);
        // Roots hold her and shoves push her, and she strikes where she stands.
        const float wayLeft = legs.moveFixedDistance ? legs.target_position_x - X(caster_paella.Get()) : 0;
        const float standsAt = BoneToWorld(*caster_paella, *figureStandBone).x + wayLeft;
        if (std::abs(standsAt - blowAt) < kSway) return;
        blowAt = standsAt;
        if (red) red->SetWorldPosition(Ground(blowAt));
      });
    }

    const Vec3 stand = BoneToWorld(*caster_paella, *figureStandBone);
    Fx(strikeFxPrefab, Ground(blowAt), {.width = area});
    for (auto* hero : HeroesIn(Column(blowAt, area))) {
      KnockBack(hero, Side(X(hero) - blowAt) * knuckbackDistance, knuckbackTime);
      Hit(hero);
    }
    BringIn(spawnMinionPrefab, caster_paella, stand, MonsterLayer::Minion_Big,
            std::make_shared<SaffronsClapper::InitData>(skin, caster_paella));
  }

  // To where her clapper will stand right there. At the ends of the field she comes to stand on its other side.
  void Dash(SaffronTheDancer& dancer, float standX, float figureSpawnAt) const {
    float direction = Side(figureSpawnAt - X(&dancer));
    const float offset = std::abs(standX - SlotPosition(&dancer, SlotType::Slot_Feet).x) * direction;
    float target = figureSpawnAt - offset;
    if (target < PlayArea().x || target > PlayArea().XMax()) {
      LogInfo("Paella moveTo pos is outside play area, flipping it!");
      direction = -direction;
      target = figureSpawnAt + offset;
    }
    dancer.SetDirection(direction);
    dancer.physics->SetVelocityXByDistance(target - X(&dancer), dashTime, false);
  }

  const Template* spawnMinionPrefab = nullptr;
  float knuckbackTime = 0.5f, knuckbackDistance = 3, initialDelay = 0.5f, dashTime = 1.5f;
  SkillStatField areaField;
  const SoundClip* figureHandedSfx = nullptr;
  const Template *dashFxPrefab = nullptr, *strikeFxPrefab = nullptr;
  std::vector<const Template*> minionSkinPrefabs;
  Curve fakeSkinAwakeAnimCurve;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_001_control);

// The same number without anybody in her hand.
class fight_actorcomp_control_skill_monster_epilogue_paella_auto_001_tmpDelayAndSpawn : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, spawnMinionPrefab, dashTimeField, areaField);

 private:
  Routine Play() override {
    EndWhen([this] { return CasterIs(Frozen); });
    const float figureSpawnAt = AHerosPlace(), dashTime = Stat(dashTimeField);
    const float way = figureSpawnAt - X(caster());
    Warn(Column(figureSpawnAt, Stat(areaField)), dashTime, Tie::Self);
    caster()->SetDirection(Side(way));
    caster()->physics->SetVelocityXByDistance(way, dashTime, false);
    co_await Delay(dashTime);
    for (auto* hero : HeroesIn(Column(figureSpawnAt, Stat(areaField)))) Hit(hero);
    BringIn(spawnMinionPrefab, caster(), Ground(figureSpawnAt), MonsterLayer::Minion_Big, {});
  }

  const Template* spawnMinionPrefab = nullptr;
  SkillStatField dashTimeField = 0.8333333f, areaField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paella_auto_001_tmpDelayAndSpawn);

// A clapper's applause, which is hard to bear. It goes on to somebody else when its victim falls.
class fight_actorcomp_control_skill_monster_epilogue_paellaFigure_default_000_targetAttackControl
    : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, damagePerTickField, beamFxPrefab, fxStartBoneName, beginDelay, tickTerm);

 private:
  Routine Play() override {
    EndWithSkill();
    const float rawDamagePerTick = caster()->CalculateRawDamage(Stat(damagePerTickField), true);
    const Node* fxStartObj = caster()->GetBoneObject(fxStartBoneName);
    Use<fight_actor_animate> targetHero = RandomHero();
    KervoTimer beginDelayTimer(beginDelay);
    float tickTermCounter = tickTerm;
    Held beam;
    FreezeWithCaster([&] { beam.Stop(); });
    for (;;) {
      co_await NextFrame();
      if (IsGone(targetHero)) targetHero = RandomHero();
      if (IsGone(targetHero)) co_return;
      if (!beginDelayTimer.Finished()) {
        beginDelayTimer.Count(Step());
        continue;
      }
      if (!beam) {
        beam = Fx(beamFxPrefab, fxStartObj ? fxStartObj->WorldPosition() : SlotPosition(caster(), SlotType::Slot_Body));
      }
      beam.ReachTo(SlotPosition(targetHero, SlotType::Slot_Body));
      if (tickTermCounter >= tickTerm) {
        tickTermCounter -= tickTerm;
        Hit(targetHero, {.damage = rawDamagePerTick});
      } else {
        tickTermCounter += Step();
      }
    }
  }

  SkillStatField damagePerTickField;
  const Template* beamFxPrefab = nullptr;
  std::string fxStartBoneName = "Pivot_SkillFx";
  float beginDelay = 1, tickTerm = 0.5f;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paellaFigure_default_000_targetAttackControl);

// Strikes whoever is near the footlight, at once.
class fight_actorcomp_control_skill_monster_epilogue_paellaFireOrb_auto_000_stomp : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(stompFxPrefab), OPTIONAL(stompSfx), stompRangeField);

 private:
  Routine Play() override {
    StepAlways();
    Blast(Column(Position().x, Stat(stompRangeField)), stompFxPrefab, stompSfx);
    co_return;
  }

  const Template* stompFxPrefab = nullptr;
  const SoundClip* stompSfx = nullptr;
  SkillStatField stompRangeField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paellaFireOrb_auto_000_stomp);

// Those whom it reaches go on burning.
class fight_actorcomp_control_skill_monster_epilogue_paellaFireOrb_auto_001_explode : public ScriptedSkill {
 public:
  FIELDS(ScriptedSkill, OPTIONAL(explodeFxPrefab), OPTIONAL(explodeSfx), explodeRangeField, dotDamageEffectivenssField,
         dotDamageDurationField);

 private:
  Routine Play() override {
    StepAlways();
    const SkillDOTRuntime fire{Stat(dotDamageEffectivenssField), Stat(dotDamageDurationField)};
    const Rect column = Column(Position().x, Stat(explodeRangeField));
    for (auto* hero : Blast(column, explodeFxPrefab, explodeSfx)) Burn(hero, fire, caster());
    co_return;
  }

  const Template* explodeFxPrefab = nullptr;
  const SoundClip* explodeSfx = nullptr;
  SkillStatField explodeRangeField, dotDamageEffectivenssField, dotDamageDurationField;
};
REGISTER_CLASS(fight_actorcomp_control_skill_monster_epilogue_paellaFireOrb_auto_001_explode);
