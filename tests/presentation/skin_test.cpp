/*
 * Takes pooled actors through the life they lead in a fight and checks their skin, slots, sorting
 * and effects. Enter obtains an actor inactive, initialises it from a skin's data and then shows
 * it; Wear swaps in a skin from a template afterwards. Elements go back to a pool when their node
 * goes inactive, so several tests check that one use leaves nothing behind for the next and that a
 * former user can't touch an element that has a new one. The tests at the end need no actor and
 * cover skin parts, sorting and following.
 */
#include <gmock/gmock.h>

#include "Data/Tables.h"
#include "Data/data.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Assets/Template.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxElement.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/SkinParts.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "doubles/FakeFight.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/StickFigure.h"

using engine::World;
using InitData = KervoSkinManager::SkinInitData;

namespace {

// Gives the actor a width, so that a hit can tell an attacker close to its middle from a far one.
struct WideActor : Component, ISkinnedActor {
  float HurtWidth() const override { return 3; }
};

FakeFight& SpawnFight() {
  auto& fight = Spawn<FakeFight>();
  fight.pooler = &Spawn<PrefabVarietyPooler>();
  fight.z = 4;
  return fight;
}

struct Skins : testing::Test {
  // As a fight does it: taken inactive, initialised, then shown.
  KervoSkinManager_Fight& Enter(const char* skin = "hero.hero_000.default.000") {
    // Static, so that each call hands the pooler the same template and can get back an actor that
    // was put away.
    static const auto actor = Template::FromText("actor", R"({
      "KervoAnimationHelper": {}, "SortingLayerComponent": {"sortingLayer": "Actor"},
      "KervoSkinManager_Fight": {"updateMode": "Auto", "flip_pivot": "flip", "skin_parent": "skin", "marker_pivot": "marker",
        "sortingLayerComponent": ".", "effectPrefabMapperData": "data/effectPrefabMapper/default"},
      "/flip": {"/skin": {}}, "/marker": {}})");
    auto& manager = *fight.pooler->Obtain(actor.get(), false).Get<KervoSkinManager_Fight>();
    manager.Initialize(InitData(data::skin().Get_element(skin)), fight.pooler);
    manager.GetNode().SetActive(true);
    return manager;
  }
  // PrepareSkin builds the object, then a skeleton without a rig borrows the stick's. Initialize
  // comes last, and its empty data keeps the skin just built.
  void Wear(const Template* skin) {
    hero.skinType = KervoSkinManager::SkinType::SkinFromPrefab;
    hero.skinPrefab = skin;
    hero.PrepareSkin();
    if (auto* skeleton = hero.skinObj->Get<engine::Skeleton>(); !skeleton->GetRig()) skeleton->SetRig(&StickRig());
    hero.Initialize({}, fight.pooler);
  }
  size_t LiveEffects() const { return World::Root().GetAllBelow<FxElement>().size(); }

  LogCapture log;
  FakeFight& fight = SpawnFight();
  // The order of these members matters: Enter uses fight, and the two below use hero.
  KervoSkinManager_Fight& hero = Enter();
  KervoSkinManager_Effect_Fight& effects = hero.effectManager_Fight();
  KervoAnimationHelper& facade = *hero.animation_helper();
};

TEST(SkinTables, EveryFigureOfTheTablesHasItsSkinAndItsPicture) {
  for (const data_skin_element* skin : data::skin().list()) {
    // Relies on the order of the enumerators: categories after enemy are skipped.
    if (skin->category() > data_skin_element::Category::enemy) continue;
    ASSERT_TRUE(skin->prefab()) << skin->name;
    EXPECT_EQ(skin->prefab()->Get<engine::Skeleton>()->GetRig()->name, skin->name);
  }
  for (const auto* cream : data::creamSkin().list()) EXPECT_TRUE(cream->prefab()) << cream->name;
  for (const auto* pet : data::pet().list()) {
    for (const auto& skin : pet->skinInfoList) EXPECT_TRUE(skin.skin_prefab() && skin.icon_prefab()) << skin.name;
  }
}

TEST_F(Skins, StandSortedAtTheFightsDepthAndRunOnItsClock) {
  auto& skeleton = *hero.skinObj->Get<engine::Skeleton>();
  EXPECT_EQ(skeleton.sortingOrder, hero.sortingLayerComponent->sortingOrder);
  // The next actor stands one order higher, wrapping from 999 to 0.
  EXPECT_EQ(Enter().sortingLayerComponent->sortingOrder, (skeleton.sortingOrder + 1) % 1000);
  hero.Initialize({}, fight.pooler);
  EXPECT_FLOAT_EQ(hero.GetNode().WorldPosition().z, 3.99f);
  EXPECT_EQ(hero.skinObj.Get(), &skeleton.GetNode()) << "no data keeps the skin";

  facade.SetAnimation("Stun", {.loop = true});
  fight.timeScale = 0.5f;
  World::Step(0.5f);
  EXPECT_EQ(skeleton.tracks.Current(0)->time, 0.25f);
}

TEST_F(Skins, SlotsTurnWithTheFigureAndFallBackToTheActor) {
  const float ahead = hero.GetSlotObject("RodTip")->WorldPosition().x;
  // Just the sign counts: 4.5 faces as 1 does, and 0 keeps the facing it had, here -1.
  for (const auto& [direction, facing] : {std::pair{1.f, 1}, {-1, -1}, {0, -1}, {-1, -1}, {4.5f, 1}}) {
    hero.SetDirection(direction);
    EXPECT_EQ(hero.direction_x(), facing);
    EXPECT_NEAR(hero.GetSlotObject("RodTip")->WorldPosition().x, ahead * facing, 1e-4f);
  }
  EXPECT_GT(hero.GetSlot(SlotType::Slot_Head)->WorldPosition().y, 0.9f);
  EXPECT_FALSE(hero.GetSlotObject("tail"));

  // This skin type does not go with data, so no skin is made. The head slot then answers with the
  // actor's own node, while the marker, which belongs to the actor and not to the skin, is still
  // found.
  hero.skinType = KervoSkinManager::SkinType::SkinFromRandomPrefab;
  hero.prepareSkinAt = KervoSkinManager::PrepareSkinAt::Initialize;
  hero.Initialize(InitData(data::skin().list()[0]), nullptr);
  EXPECT_TRUE(log.Has("Skintype is NOT SkinType.SkinFromData"));
  EXPECT_EQ(hero.GetSlot(SlotType::Slot_Head), &hero.GetNode());
  EXPECT_EQ(hero.GetSlot(SlotType::Slot_Marker)->Name(), "marker");
  EXPECT_FALSE(facade.SetAnimation("Idle", {.loop = true}));
  EXPECT_FALSE(effects.PlayEffect("cast"));
}

TEST_F(Skins, APooledActorPlaysEachEffectOnceInEveryUse) {
  for (const char* skin : {"hero.hero_001.kingdom.000", "hero.hero_002.default.000"}) {
    hero.GetNode().SetActive(false);
    // Gives the last use's effect time to run out, or the wait below could end on it before Cast
    // has played its own.
    StepSeconds(2);
    ASSERT_EQ(&Enter(skin), &hero);
    // One child and one listener: the earlier skin and its hook must be gone, or an event would
    // play its effect twice.
    EXPECT_EQ(hero.skin_parent->ChildCount(), 1);
    EXPECT_EQ(facade.GetTriggerEvent("PlayEffect")->ListenerCount(), 1u);
    facade.SetAnimation("Cast");
    for (int frame = 0; frame < 60 && LiveEffects() == 0; ++frame) StepFrames();
    EXPECT_EQ(LiveEffects(), 1u);
  }
}

TEST_F(Skins, AnIdHasOneElementAndUnknownOnesAreLogged) {
  FxElement* cast = effects.PlayEffect("cast");
  StepFrames(2);
  EXPECT_EQ(effects.PlayEffect("cast"), cast);
  EXPECT_TRUE(cast->isPlaying());
  EXPECT_EQ(cast->GetNode().WorldPosition(), hero.GetSlot(SlotType::Slot_Body)->WorldPosition());
  EXPECT_FALSE(effects.PlayEffect("fireworks"));
  EXPECT_TRUE(log.Has("actor's FX with ID [fireworks] not exists!"));
}

TEST_F(Skins, DeathStopsOnlyTheEffectsThatEndWithTheActor) {
  const FxElement *cast = effects.PlayEffect("cast"), *dust = effects.PlayEffect("dust");
  hero.StopSkinEffectsOnDead();
  EXPECT_FALSE(cast->isPlaying());
  hero.GetNode().SetActive(false);
  EXPECT_TRUE(dust->isPlaying());
}

TEST_F(Skins, AnElementThatWentBackToThePoolIsNotStoppedForItsOldUser) {
  FxElement* stars = effects.Play_Effect(StatusEffectType::Stun);
  // Returns the element to the pool, where the next actor picks it up. The first actor's stop
  // comes after that and must notice that the element is no longer its own.
  stars->GetNode().SetActive(false);
  ASSERT_EQ(Enter().effectManager_Fight().Play_Effect(StatusEffectType::Stun), stars);
  effects.StopStatusEffectFx(StatusEffectType::Stun);
  EXPECT_TRUE(stars->isPlaying());
}

TEST_F(Skins, EveryStatusAndEveryKindOfHitShowsInFrontOfItsActor) {
  const auto& skeleton = *hero.skinObj->Get<engine::Skeleton>();
  const auto inFront = [&](const FxElement* element) {
    return element && element->particles()[0]->sortingLayer.Value() == skeleton.sortingLayer.Value() &&
           element->particles()[0]->sortingOrder == skeleton.sortingOrder + 1;
  };
  for (const StatusEffectType type : engine::EnumValues<StatusEffectType>()) {
    if (type == StatusEffectType::None) continue;
    EXPECT_TRUE(inFront(effects.Play_Effect(type))) << engine::EnumName(type);
  }
  EXPECT_TRUE(inFront(effects.Play_Effect(StatusEffectType::Freeze))) << "played again";
  for (const AttackPropertyType type : engine::EnumValues<AttackPropertyType>()) {
    if (type == AttackPropertyType::None) continue;
    EXPECT_TRUE(inFront(effects.PlayAttackTypeEffect(nullptr, type))) << engine::EnumName(type);
  }
}

TEST_F(Skins, WhoIsBeatenPopsIntoItsOwnDish) {
  Wear(Template::Load("prefabs/skins/enemy/monster_000_small/enemy.monster_000_small.default"));
  facade.SetAnimation("Dying");
  StepSeconds(0.85f);
  const FxElement* poof = World::Root().GetBelow<FxElement>();
  ASSERT_TRUE(poof);
  // The actor goes while the effect still plays, so the picture must not depend on it.
  hero.GetNode().SetActive(false);
  EXPECT_EQ(poof->particles()[0]->GivenPicture(), engine::Sprite::Load("cast/monster_000_small/body"));
  StepSeconds(2);
  EXPECT_FALSE(poof->particles()[0]->GivenPicture()) << "its next user would show this one's dish";
}

TEST_F(Skins, APredefinedEffectObeysItsAnimationAndEndsWithAStun) {
  // The id halo stands here twice: as an element inside the skin and as a prefab to spawn. Plays
  // and stops by this id must not mix the two up.
  static const auto skin = Template::FromText("saint", R"({
    "Skeleton": {"byHand": true}, "skin_prefab": {"skin_effects": "."},
    "skin_prefab_effect": {"predefined_effects": [{"FxID": "halo", "fxElement": "halo"}],
                           "effectSpawnDatas": [{"FxID": "halo", "fxPrefabPath": "prefabs/effect/public/shield"}]},
    "/halo": {"extends": "prefabs/effect/public/fx_halo", "active": false}})");
  Wear(skin.get());
  const FxElement& halo = *effects.ObtainPredefinedEffect("halo");
  const FxElement& namesake = *effects.PlayEffect("halo");
  // Twice, since the element stays in the skin after it has switched itself off and has to be
  // ready for another round.
  for (int use = 0; use < 2; ++use) {
    facade.SetAnimation("Halo", {.canTransitSelf = true});
    StepSeconds(0.4f);
    EXPECT_GT(halo.particles()[0]->LiveCount(), 0);
    StepSeconds(3);
    EXPECT_FALSE(halo.GetNode().IsActiveSelf());
  }
  EXPECT_TRUE(namesake.isPlaying()) << "the predefined one wins the stop";

  EXPECT_TRUE(effects.PlayPredefinedEffect("halo")->isPlaying());
  hero.StopSkinEffectsOnStunned();
  EXPECT_FALSE(halo.isPlaying());
  EXPECT_FALSE(effects.PlayPredefinedEffect("horns"));
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Skins, TheFireSpiritFlickersWhateverElseItPlaysAndItsRelativesDoNot) {
  for (const auto& [name, brightest] : {std::pair{"spirit_fire", 0.15f}, {"spirit_ice", 0.0f}}) {
    Wear(Template::Load(Concat("prefabs/skins/spirit/", name)));
    const float& emission = hero.skinObj->Get<engine::Skeleton>()->emission;
    facade.SetAnimation("Run_Fight", {.loop = true});
    World::Step(0);
    // At 1.6 seconds the flicker is at its dark end; half a second later it is at 0.15, although
    // the animation changed in between.
    World::Step(1.6f);
    EXPECT_NEAR(emission, 0, 0.01f) << name;
    facade.SetAnimation("Idle_Fight", {.loop = true});
    World::Step(0.5f);
    EXPECT_NEAR(emission, brightest, 0.01f) << name;
  }
}

TEST_F(Skins, AHitLeansTowardsAFarAttackerAndDrawsJustInFront) {
  hero.GetNode().Add<WideActor>();
  Node& attacker = World::Root().AddChild("attacker");
  const float body = hero.GetSlot(SlotType::Slot_Body)->WorldPosition().x;
  // The last two numbers bound the shift along x. An attacker at 1 is within the width of 3 and
  // moves nothing; at 5 or -5 the hit shifts to that side, by at most 1.
  for (const auto& [x, low, high] : {std::tuple{1.0f, 0.0f, 0.0f}, {5.0f, 0.0001f, 1.0f}, {-5.0f, -1.0f, -0.0001f}}) {
    attacker.SetLocalPosition({x, 0, 0});
    const FxElement* hit = effects.PlayAttackTypeEffect(&attacker, AttackPropertyType::Fire);
    EXPECT_THAT(hit->GetNode().WorldPosition().x - body, testing::AllOf(testing::Ge(low), testing::Le(high)));
    EXPECT_EQ(hit->sortingLayerComponent()->sortingOrder, hero.sortingLayerComponent->sortingOrder + 1);
  }
  EXPECT_FALSE(effects.PlayAttackTypeEffect(&attacker, AttackPropertyType::None));
}

// A random walk over four actors. An empty handle is filled by Enter, so an actor that was
// switched off or destroyed is replaced on its next turn. Time passes only in the default case,
// about 2 turns in 11, so plays and stops of many effects overlap.
TEST_F(Skins, EveryEffectEndsWhateverItsOwnersDo) {
  std::vector<Use<KervoSkinManager_Fight>> actors(4);
  for (int step = 0; step < 10'000; ++step) {
    auto& actor = actors[engine::Random::Range(0, 4)];
    if (!actor) actor = &Enter();
    auto& own = actor->effectManager_Fight();
    const int id = engine::Random::Range(1, 13);
    switch (engine::Random::Range(0, 11)) {
      case 0: own.PlayEffect(id % 2 ? "cast" : "dust"); break;
      case 1: own.StopEffect("cast"); break;
      case 2: own.PlayShieldEffect(id); break;
      case 3: own.StopShieldEffect(id); break;
      case 4: own.Play_Effect(static_cast<StatusEffectType>(id)); break;
      case 5: own.StopStatusEffectFx(static_cast<StatusEffectType>(id)); break;
      case 6: own.PlayAttackTypeEffect(nullptr, static_cast<AttackPropertyType>(id)); break;
      case 7: id % 2 ? own.PlayHealEffect() : own.PlayDOTEffect(id); break;
      // Multiples of 4, a quarter of the ids, destroy the actor with whatever it is showing; the
      // others put it back for reuse.
      case 8: id % 4 ? actor->GetNode().SetActive(false) : actor->GetNode().Destroy(); break;
      default: World::Step(0.1f);
    }
  }
  for (const auto& actor : actors) {
    if (actor) actor->GetNode().SetActive(false);
  }
  StepSeconds(4);
  EXPECT_EQ(LiveEffects(), 0u);
  // Inactive elements count here too: the 10,000 steps must be served by reuse, not by fresh
  // instances each time.
  EXPECT_LT(World::Root().GetAllBelow<FxElement>(Inactive::Include).size(), 250u) << "the pools keep growing";
  EXPECT_EQ(log.Text(), "");
}

TEST_F(Skins, AHitFlashesOverTheTargetTintAndIsNotRestartedWhileStrong) {
  skin_prefab_glow& glow = hero.skin_prefab()->glow;
  const Color& light = hero.skinObj->Get<engine::Skeleton>()->light;
  glow.Fight_AttackTarget(true);
  glow.Fight_SkillTarget(true);
  // Each hit is followed by 0.05 seconds, in which the flash falls by 0.25, the first time from
  // 0.8 to 0.55. The hits at 0.55 and 0.3 change nothing, so it falls on to 0.05; the fourth finds
  // it that weak and starts it again, hence 0.55.
  for (const float flash : {0.55f, 0.3f, 0.05f, 0.55f}) {
    glow.Fight_OnHit();
    World::Step(0.05f);
    EXPECT_NEAR(light.r, flash, 1e-5f);
    EXPECT_NEAR(light.g, 0.3f + flash, 1e-5f);
  }
}

TEST(SkinParts, PickAmongWhatFitsAndGiveNoneOtherwise) {
  using enum skin_prefab_animationmeta::FoodType;
  const auto& meta = *Template::Load("prefabs/skins/base/hero")->Get<skin_prefab_animationmeta>();
  EXPECT_EQ(meta.SelectEatAnimation(Big)->eatAnimationName, "Eat_002");
  EXPECT_FALSE(meta.SelectEatAnimation(Pet));

  const auto skin = Template::FromText("noisy", R"({"skin_prefab_sfx": {"sfxSpawnDatas": [
    {"sfxID": "hush", "playType": "Random"},
    {"sfxID": "chop", "playType": "Random", "sfxClipPaths": ["sound/sfx/work/chop"]}]}})");
  const auto& sounds = *skin->Get<skin_prefab_sfx>();
  EXPECT_TRUE(sounds.PlaySFX("chop"));
  // hush is known but has no clips to pick from, and moo is not known at all; both give false.
  EXPECT_FALSE(sounds.PlaySFX("hush"));
  EXPECT_FALSE(sounds.PlaySFX("moo"));
}

TEST(SkinParts, APullPointGoesItsShareOfTheWayAndBack) {
  auto& point = Spawn<KervoIKElement>();
  point.SetIKTarget(&World::Root().AddChild("target"));
  point.ikTarget->SetLocalPosition({4, 0, 0});
  // The share is of the way from rest to the target at 4: 0.25 gives 1 even after two frames,
  // where adding a share per frame would give 1.75. An amount of 7 is held to the full way, and 0
  // leads back.
  for (const auto& [amount, x] : {std::pair{0.25f, 1.0f}, {7.0f, 4.0f}, {0.0f, 0.0f}}) {
    point.ikAmount = amount;
    StepFrames(2);
    EXPECT_EQ(point.GetNode().LocalPosition().x, x);
  }
}

TEST(Sorting, AnInnerComponentMayKeepItsOwnOrder) {
  const auto tree = Template::FromText("cart", R"({
    "SortingLayerComponent": {"sortingLayer": "Actor", "sortingLayerAllocMode": "Fixed", "sortingOrder": 7},
    "/wheel": {"active": false, "SpriteRenderer": {}},
    "/shadow": {"SpriteRenderer": {}, "SortingLayerComponent": {"overrideParent": true, "sortingLayerAllocMode": "Fixed"}}})");
  Node& cart = tree->Instantiate(World::Root());
  // Reaches the wheel although it is inactive. The shadow overrides its parent, so the cart's
  // layer does not spread to it.
  cart.Get<SortingLayerComponent>()->Refresh();
  EXPECT_EQ(cart.Find("wheel")->Get<engine::Renderer>()->sortingOrder, 7);
  EXPECT_EQ(cart.Find("shadow")->Get<engine::Renderer>()->sortingLayer.Name(), "Default");
  cart.Destroy();
}

TEST(Following, KeepsItsOffsetEasesAndEndsWithItsObjectsUse) {
  Node &cart = World::Root().AddChild("cart"), &dog = World::Root().AddChild("dog");
  dog.SetLocalPosition({-1, 0, 0});
  // Starts with the dog 1 behind the cart, so once the cart is at 4 the goal is 3. Speed 5 over
  // 0.1 seconds covers half of the 4 to go, from -1 to 1.
  FollowObject::AttatchAndFollow(dog, &cart, true, true, 5, false);
  cart.SetLocalPosition({4, 0, 0});
  World::Step(0.1f);
  EXPECT_FLOAT_EQ(dog.LocalPosition().x, 1);
  dog.SetActive(false);
  // Switching the follower off ends the following, so an object that is reused does not start out
  // chasing its old target.
  EXPECT_FALSE(dog.Get<FollowObject>());
}

}  // namespace
