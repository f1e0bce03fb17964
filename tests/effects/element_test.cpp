/*
 * Follows an effect through its life: how it starts, stops, frees itself by going inactive, and
 * comes back from a pool as it was drawn. The early tests build bare elements from text, with
 * clips that move a mark, so that progress can be read from a position. Later ones load effect
 * prefabs and look at particles, sound and layers. The last test sends thousands of random actions
 * through one pool and then checks that nothing stays active, that the pool has stopped growing
 * and that the log is empty.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include "Data/Characters/Character.h"
#include "Data/data.h"
#include "Effects.h"
#include "Engine/Core/Random.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Draw/LineRenderer.h"
#include "Engine/Input/Input.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Presentation/Display/FollowObject.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Presentation/Effects/FxElementLightening.h"
#include "Presentation/Effects/FxElementRope.h"
#include "Presentation/Effects/FxLineElement.h"
#include "Presentation/Effects/FxSizeSetter.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "doubles/ScopedAppServices.h"
#include "support/LogCapture.h"

using engine::ParticleSystem;
namespace Random = engine::Random;

namespace {

// The fields are pasted into a JSON object as they are, so they must be complete members without a
// trailing comma. The mark is there for the clips to move.
FxElement& Element(const std::string& fields) {
  return *FromText(R"({"/mark": {}, "FxElement": {)" + fields + "}}").Get<FxElement>();
}

float MarkX(const FxElement& element) { return element.GetNode().Find("mark")->LocalPosition().x; }

TEST(FxElement, FreesItselfWhenItsPlayerIsDone) {
  const struct {
    const char* fields;
    // The half-second step in which the node goes inactive. 0 stands for an element that does not
    // end by itself, such as one with a held clip, a manual update, or a script that has yet to
    // play it.
    int step;
  } cases[] = {
      {R"("playType": "ParticleOnly")", 2},
      {R"("playType": "AnimOnce")", 2},
      {R"("playType": "AnimLoop", "singleAnim": "effect_clips/open")", 3},
      {R"("playType": "AnimOnce", "singleAnim": "effect_clips/hold")", 0},
      {R"("playType": "AnimInARowLoop", "start": "effect_clips/open", "end": "effect_clips/close")", 5},
      {R"("playType": "ParticleOnly", "updateMode": "Manual")", 0},
      {R"("playType": "ParticleOnly", "Play_At": "ByScript")", 0},
      {R"("playType": "ForMarkOnly")", 0},
  };
  for (const auto& [fields, step] : cases)
    EXPECT_EQ(StepsUntilInactive(Element(fields).GetNode(), 0.5f), step) << fields;
}

TEST(FxElement, APooledCopyThatPlaysAtCreationDoesSoWhenItIsFirstTaken) {
  const auto prefab = Template::FromText("once", R"({"FxElement": {"playType": "ParticleOnly", "Play_At": "Awake"}})");
  // Made asleep, as in a pool, the copy must not use up its play at creation. It then ends in step
  // 2 after being switched on, just like a ParticleOnly element that was awake from the start.
  Node& copy = prefab->Instantiate(engine::World::Root(), Template::Start::Asleep);
  copy.SetActive(true);
  EXPECT_EQ(StepsUntilInactive(copy, 0.5f), 2);
  // The prefab is a local, so the copy has to go while its template still exists.
  engine::World::Reset();
}

TEST(FxElement, ARowHoldsAtItsLoopAndEndsByItsLastClipOrAtOnceWithoutOne) {
  const std::string row = R"("playType": "AnimInARowLoop", "start": "effect_clips/open", "loop": "effect_clips/hold")";
  FxElement &whole = Element(row + R"(, "end": "effect_clips/close")"), &endless = Element(row);
  Steps(1, 0.5f);
  EXPECT_EQ(MarkX(whole), 0.5f);
  Steps(20, 0.5f);
  // Ten seconds later the mark stands at 5, so the row has reached its loop and waits there for
  // Stop.
  EXPECT_EQ(MarkX(whole), 5);

  whole.Stop();
  endless.Stop();
  Steps(1, 0.5f);
  EXPECT_FALSE(endless.GetNode().IsActiveSelf());
  EXPECT_EQ(MarkX(whole), 10.5f);
  // Stop ends isPlaying at once, while isAlive lasts until the end clip has run out, which takes
  // one more step. The row without an end clip is already inactive by now.
  EXPECT_TRUE(whole.isAlive() && !whole.isPlaying());
  EXPECT_EQ(StepsUntilInactive(whole.GetNode(), 0.5f), 1);
}

TEST(FxElement, ATimedStopComesTheStepAfterItsTimeUnlessItIsPlayedAgain) {
  FxElement& element = Element(R"("playType": "ForMarkOnly")");
  element.StopAfter(2);
  // Four steps of 0.5 make up the 2 seconds, and the element still plays; the fifth step is the
  // one that stops it.
  Steps(4, 0.5f);
  EXPECT_TRUE(element.isPlaying());
  Steps(1, 0.5f);
  EXPECT_FALSE(element.isPlaying());

  element.StopAfter(0);
  // Play withdraws the stop asked for just before it, which would otherwise take effect within the
  // next two steps.
  element.Play();
  Steps(2, 0.5f);
  EXPECT_TRUE(element.isPlaying());
}

TEST(FxElement, FlipsByTurningOrMirroringAndKeepsTheSizeOfThisUse) {
  Node& node = FromText(R"({"scale": 2, "FxElement": {"playType": "ForMarkOnly", "flipType": "Both"}})");
  const struct {
    // A repeated -1 must not flip back, and 0 keeps the side as it is. 0.5 undoes the mirroring,
    // from -2 to 2, but leaves the turn at 180; only the full 1 brings that back to 0.
    float direction, scaleX, turn;
  } steps[] = {{-1, -2, 180}, {-1, -2, 180}, {0, -2, 180}, {0.5f, 2, 180}, {1, 2, 0}};
  for (const auto& [direction, scaleX, turn] : steps) {
    node.Get<FxElement>()->SetDirection(direction);
    EXPECT_EQ(node.LocalScale().x, scaleX);
    EXPECT_NEAR(node.LocalEuler().y, turn, 0.01f);
  }
  // A scale set from outside between two calls is the new base: the flip gives -3, not the
  // template's -2.
  node.SetLocalScale(Vec3(3));
  node.Get<FxElement>()->SetDirection(-1);
  EXPECT_EQ(node.LocalScale(), Vec3(-3, 3, 3));
}

TEST(FxElement, IsAsItWasDrawnForTheNextWhoTakesItFromItsPool) {
  Node& splash = FromEffects("monster/s3/boss004/monster_s3_boss004_auto_000");
  const float drawnWidth = splash.Get<ParticleSystem>()->Width();
  splash.Get<FxSizeSetter>()->SetWidth(9);
  splash.SetLocalScale(Vec3(1.6f));
  // Switching off stands for the return to the pool, and it is here that width and scale go back.
  // Otherwise the next user would start with a width of 9 and a scale of 1.6.
  splash.SetActive(false);
  EXPECT_EQ(splash.Get<ParticleSystem>()->Width(), drawnWidth);
  EXPECT_EQ(splash.LocalScale(), Vec3(1));
}

TEST(FxElement, RefusesToPlayWhileInactive) {
  FxElement& element = Element(R"("playType": "ForMarkOnly")");
  element.GetNode().SetActive(false);
  LogCapture log;
  element.Play();
  EXPECT_FALSE(element.isPlaying());
  EXPECT_EQ(log.Text(), "Fx play request on inactive object!\n");
}

TEST(FxElement, FollowsAnotherLayerOnlyWhenToldToWithoutCondition) {
  Node& effect = FromEffects("public/shield");
  auto& actor = Spawn<SortingLayerComponent>();
  actor.sortingLayer = "Actor";
  // With true the effect stays on its own layer, Effect; with false it takes the actor's.
  effect.Get<FxElement>()->Play(&actor, true);
  EXPECT_EQ(effect.Get<ParticleSystem>()->sortingLayer.Name(), "Effect");
  effect.Get<FxElement>()->Play(&actor, false);
  EXPECT_EQ(effect.Get<ParticleSystem>()->sortingLayer.Name(), "Actor");
}

TEST(FxElement, AHitShakesOnceStandsStillInAPauseAndStartsCleanWhenUsedAgain) {
  auto& fight = Spawn<FakeFight>();
  Node& hit = FromEffects("public/hit_Melee");
  hit.Get<FxElement>()->Play();
  EXPECT_EQ(fight.shakes.size(), 1);

  fight.Pause();
  // At a time scale of 0, three seconds of stepping must not use up the particles.
  StepSeconds(3);
  EXPECT_GT(hit.Get<ParticleSystem>()->LiveCount(), 0);
  fight.Pause(false);
  const int firstUse = StepsUntilInactive(hit, kFrameSeconds);
  EXPECT_GT(firstUse, 10);
  hit.SetActive(true);
  // Compares exact frame counts: anything left over from the first use, such as elapsed time,
  // would make the second one shorter or longer.
  EXPECT_EQ(StepsUntilInactive(hit, kFrameSeconds), firstUse);
}

TEST(FxElement, PlayedAgainWhileRunningOutItGoesOn) {
  const ScopedAppServices services;
  std::string heard;
  // Appends rather than assigns, so a sound played twice would show as a doubled name.
  AppServices::Hooks().playSfx = [&heard](std::string_view name) { heard += name; };
  Spawn<engine::Camera>();  // what none shows is silent
  Node& shield = FromEffects("public/shield");
  EXPECT_EQ(heard, shield.Get<ParticleSystem>()->effect->sound);
  StepSeconds(1);
  shield.Get<FxElement>()->Stop();
  StepFrames(2);
  shield.Get<FxElement>()->Play();
  // Still active after 199 steps, so the second Play has called off the ending that Stop began.
  EXPECT_EQ(StepsUntilInactive(shield, 0.1f), 0);
}

TEST(EffectLoader, FindsACharactersEffectsByItsName) {
  const auto effects = EffectLoader::LoadCharacterEffectPrefabs(*data::character().Get_element("hero_001"));
  EXPECT_NE(std::ranges::find(effects, "hero_001_default_000", &Template::Name), effects.end());
  EXPECT_THAT(EffectLoader::LoadPublicEffectPrefabs(), testing::Contains(EffectLoader::GetEffectPrefab("public/heal")));
  EXPECT_EQ(EffectLoader::GetEffectPrefab(""), nullptr);
}

TEST(FxTester, PlaysItsEffectOnceForEachPressOfQ) {
  Node& node = FromText(R"({"PrefabVarietyPooler": {},
                            "FxTester": {"pooler": ".", "FxTestPrefab": "prefabs/effect/public/heal"}})");
  engine::Input::SetKey(engine::Key{'q'}, true);
  // The key stays down for three frames and yet one effect appears: the press counts, not the
  // holding.
  StepFrames(3);
  EXPECT_EQ(node.GetAllBelow<FxElement>().size(), 1);
}

// Starts each kind of element in the way that it wants.
void Start(FxElement& element, Node& owner, Node& other) {
  Node& node = element.GetNode();
  if (auto* bolt = dynamic_cast<FxElementLightening*>(&element)) bolt->SetEndPoint(other.WorldPosition());
  node.SetActive(true);
  // Both kinds of rope take their two nodes in their own Play and return here, past the width, the
  // following and the plain Play below. A line only gets its end and goes on.
  if (auto* rope = dynamic_cast<FxElementRope*>(&element)) return rope->Play(owner, other);
  if (auto* trap = dynamic_cast<FxElementTrapRope*>(&element)) return trap->Play(owner, other, 0.3f, 0);
  if (auto* line = dynamic_cast<FxLineElement*>(&element)) line->UpdateLineEnd(other.WorldPosition());
  if (auto* setter = node.Get<FxSizeSetter>()) setter->SetWidth(Random::Range(0.0f, 20.0f));
  FollowObject::AttatchAndFollow(node, &owner, false, false);
  element.Play(owner.Get<SortingLayerComponent>(), true);
}

TEST(FxElement, EveryEffectEndsWhateverIsDoneToItAndTheMemoryStaysLevel) {
  LogCapture log;
  Spawn<FakeFight>();
  auto& pooler = Spawn<PrefabVarietyPooler>();
  std::vector<const Template*> effects = Template::LoadFolder("prefabs/effect");
  // Start needs an FxElement on the root, so other templates in the folder are left out.
  std::erase_if(effects, [](const Template* effect) { return !effect->Get<FxElement>(); });
  // Guards against a folder that was not found, with which the storm would prove nothing.
  ASSERT_GT(effects.size(), 200);

  const auto newOwner = [] {
    Node& owner = NodeAt(Random::InsideUnitSphere() * 5.0f);
    owner.Add<SortingLayerComponent>();
    return &owner;
  };
  const auto storm = [&] {
    // The same seed for both storms lets the second repeat the first one's choices, for which the
    // pool should by then have its copies.
    Random::Seed(7);
    std::vector<Node*> owners(8);
    std::ranges::generate(owners, newOwner);
    std::vector<Use<FxElement>> recent(32);
    engine::Batch batch;
    for (int i = 0; i < 10'000; ++i) {
      Use<FxElement>& some = recent[Random::Range(0, 32)];
      Node*& owner = owners[Random::Range(0, 8)];
      const int action = Random::Range(0, 12);
      if (action < 5) {
        some = pooler.Obtain(effects[Random::Range(0, static_cast<int>(effects.size()))], false).Get<FxElement>();
        Start(*some, *owner, *owners[Random::Range(0, 8)]);
      } else if (action == 5) {
        // The new owner is in the slot before the old one is destroyed, so owners holds no
        // dangling pointer, while effects that follow the old one lose it in the middle of their
        // play.
        std::exchange(owner, newOwner())->Destroy();
      } else if (action == 6 || !some) {
        // Also the way out when the chosen slot holds no effect, which is why the branches below
        // may dereference it.
        engine::World::Step(Random::Range(0.0f, 0.1f));
      } else if (action == 7) {
        some->Stop();
      } else if (action == 8) {
        // The range starts below 0, so some stops are overdue when they are asked for.
        some->StopAfter(Random::Range(-0.1f, 0.5f));
      } else if (action == 9) {
        Start(*some, *owner, *owners[0]);
      } else if (action == 10) {
        some->GetNode().SetActive(false);
      } else {
        batch.Begin(engine::Mat4(1));
        some->GetNode().Visit([&batch](const Node& node) { DrawRenderersOf(node, batch); });
      }
    }
    for (Node* owner : owners) owner->Destroy();
    // With the owners gone, 30 seconds pass in which each effect has to end.
    Steps(300, 0.1f);
  };

  storm();
  const size_t copies = pooler.GetNode().GetAllBelow<FxElement>(Inactive::Include).size();
  // glibc's count of the bytes in use. It is taken after the first storm, so that what is filled
  // once, like the pool, does not count as growth; the second storm may add less than 64,000.
  const size_t bytes = mallinfo2().uordblks;
  storm();
  // Finds active copies only, and names each effect that did not end.
  for (const FxElement* left : pooler.GetNode().GetAllBelow<FxElement>()) ADD_FAILURE() << left->GetNode().Name();
  EXPECT_EQ(pooler.GetNode().GetAllBelow<FxElement>(Inactive::Include).size(), copies);
  EXPECT_LT(mallinfo2().uordblks, bytes + 64'000);
  EXPECT_EQ(log.Text(), "");
}

}  // namespace
