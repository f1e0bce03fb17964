/*
 * Follows actors through their lives: spawning, sleeping, dying, leaving the roster, and coming
 * back from the pool as the same object. Much of it turns on when things happen, since a dead
 * monster stays in its group until late in the frame while its node is given back seconds later.
 * Special figures are described as template text, often built on the small monster, and spawned
 * into the running fight. The last tests cover warnings, scrollers, spirits and creams.
 */
#include "Data/Skills/Layers.h"
#include "Data/data.h"
#include "Engine/Animation/SkeletonPose.h"
#include "Engine/Assets/Resources.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Renderer.h"
#include "Presentation/Animation/KervoAnimationHelper.h"
#include "Presentation/Display/SortingLayerComponent.h"
#include "Scenes/fight/actors/Companions.h"
#include "Scenes/fight/actors/WarningActors.h"
#include "Scenes/fight/actors/fight_actorcomp_optional.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Mover.h"
#include "fight_actors/Fighters.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Known to these tests alone; it shows whether a reused actor forgets its variables.
const ActorVar<int> kCrumbs{"crumbs"};

// Notes what its actor tells it, each frame's hook only when that changes.
class Diary : public fight_actorcomp_optional {
 public:
  FIELDS(fight_actorcomp_optional);

  // Initialize may count on the stats being there and on the actor being alive again, also when it
  // is reused after a death.
  void Initialize(fight_actor* actor) override { Note(actor->stat && !actor->isDead ? "init" : "init too early"); }
  void OnAwake() override { Note("awake"); }
  void OnEnabled() override { Note("on"); }
  void OnDisabled() override { Note("off"); }
  void Update_Playing() override { Note("playing"); }
  void Update_Paused() override { Note("paused"); }

  std::vector<std::string> notes;

 private:
  void Note(const std::string& what) {
    // Running two frames or twenty gives the same notes, because a repeat of the last note is
    // dropped.
    if (notes.empty() || notes.back() != what) notes.push_back(what);
  }
};
// Lets template text name the component, as the "Diary" member further down does.
REGISTER_CLASS(Diary);

// The members come without outer braces: the opening one and the comma before them are already
// here, and the closing one is added.
std::string JellyWith(std::string_view members) {
  return Concat(R"({"extends": "prefabs/scenes/fight/character/monster/000/monster_000_small", )", members, "}");
}

}  // namespace

TEST_F(Fighters, ThePartyLinesUpFromRightOfTheMiddle) {
  std::vector<float> xs;
  for (auto* hero : Start("heroes=hero_000,hero_001,hero_002").actors->GetMainHeroes())
    xs.push_back(hero->Position().x);
  EXPECT_THAT(xs, ElementsAre(1, 0, -1));
}

TEST_F(Fighters, TheDeadLeaveTheirGroupLateInTheFrameAndTheFieldWhenTheyHaveFallen) {
  for (const char* id : {"monster_000_small", "monster_000_range", "monster_000_big", "monster_000_bossWildBoar"}) {
    SCOPED_TRACE(id);
    auto* monster = Monster(id, -4);
    const fight_manager_actor& roster = *Fight().actors;
    EXPECT_EQ(monster->direction_x(), 1);
    Kill(monster);
    // Within the frame of its death the monster is still in the full list but no longer among the
    // living, so code that walks GetAllMonsters can meet the dead.
    EXPECT_THAT(roster.GetAllMonsters(), ElementsAre(monster));
    EXPECT_THAT(roster.GetAllMonstersAlive(), IsEmpty());
    // Healing can't bring back the dead.
    EXPECT_EQ(monster->RestoreHealth(5, true, true, true).resultHp, 0);
    RunFrames(1);
    EXPECT_THAT(roster.GetAllMonsters(), IsEmpty());
    // The node is released later than the roster entry, once the fall has played out.
    EXPECT_TRUE(RunUntil([&] { return !monster->GetNode().IsTaken(); }, 3));
  }
}

TEST_F(Fighters, AFallenHeroFadesWithItsShadowAndReturnsWhereItFell) {
  auto* hero = Hero("hero_001", -6);
  const auto* shadow = hero->GetNode().Find("shadow")->Get<engine::Renderer>();
  Kill(hero);
  RunFor(1.125f);
  EXPECT_LT(shadow->color.a, 0.5f);
  // The respawn below expects the very same object, so the hero's node must have been given back
  // first.
  ASSERT_TRUE(RunUntil([&] { return !hero->GetNode().IsTaken(); }, 1));

  ASSERT_EQ(Fight().actors->ReSpawnHero(hero->data_hero()), hero);
  EXPECT_TRUE(hero->isRespawned);
  EXPECT_EQ(hero->Position().x, -6);
  // The fade left the shadow nearly clear; the new life has to restore its alpha.
  EXPECT_EQ(shadow->color.a, 1);
}

TEST_F(Fighters, ACopyThatComesBackInTheFrameOfItsDeathIsAsGoodAsNew) {
  auto* first = Monster("monster_000_small", 3);
  // Counted while the first copy is alive, so an equal count later means that its second life
  // listens once and not twice.
  const size_t listeners = Fight().onFightFinished.ListenerCount();
  first->actor_variables.Set(kCrumbs, 3);
  first->AddStatCoeff(CoeffName::DamageBuff, 1);
  Afflict(first, StatusEffectType::Stun);
  first->BlockMoveFromStatusEffect(1, true, true);
  Kill(first);
  // Gives the node back before the end of the frame, while the roster still has the dead monster
  // to remove.
  first->GetNode().SetActive(false);

  auto* again = Monster("monster_000_small", -3, MonsterLayer::Minion_Small);
  // If the pool handed out another copy, the checks below would prove nothing about reuse.
  ASSERT_EQ(again, first);
  // Time for a removal left over from the first life to strike; it must not take the new one out
  // of its new layer.
  RunFrames(2);
  EXPECT_THAT(Fight().actors->GetMonstersOfLayer(MonsterLayer::Minion_Small), ElementsAre(again));
  EXPECT_EQ(Fight().actors->GetAllMonstersCount(), 1);
  EXPECT_EQ(Fight().onFightFinished.ListenerCount(), listeners);
  EXPECT_EQ(again->hpNow(), again->stat->HPMax());
  EXPECT_EQ(again->stat->AttackPower(), again->stat->AttackPowerBase());
  EXPECT_EQ(again->actor_variables.Get(kCrumbs), 0);
  EXPECT_FALSE(again->isDead || again->isStunned || again->physics->moveSelfBlocked());
  // The block must also work again, not just be cleared: a stale count or id could swallow it.
  again->BlockMoveFromStatusEffect(1, true, true);
  EXPECT_TRUE(again->physics->moveSelfBlocked());
}

TEST_F(Fighters, AnOptionalComponentHearsEachUseInOrder) {
  const Template* prefab = Written(JellyWith(R"("Diary": {})"));
  fight_actor_animate* jelly = Fight().actors->SpawnMonster(prefab, nullptr, {}, MonsterLayer::Stage);
  RunFrames(2);
  Fight().OnClick_Pause();
  RunFrames(2);
  Kill(jelly);
  jelly->GetNode().SetActive(false);
  Fight().actors->SpawnMonster(prefab, nullptr, {}, MonsterLayer::Stage);
  // Reading the old pointer works because the second spawn reuses the object. It therefore has no
  // second "awake", whereas "init" and then "on" come with each use.
  EXPECT_THAT(jelly->GetNode().Get<Diary>()->notes,
              ElementsAre("awake", "init", "on", "playing", "paused", "off", "init", "on"));
}

TEST_F(Fighters, ATimerRunsOutOneFrameAfterItsDelayAndItsTime) {
  const auto* timer = Spawn<fight_actor>(JellyWith(R"("fight_actorcomp_optional_timer": {"countAfterDelay": true,
      "contDelayField": {"rawValue": 0.5}, "aliveTimeField": {"rawValue": 1}})"))
                          ->GetNode()
                          .Get<fight_actorcomp_optional_timer>();
  // 0.5 seconds of delay and 1 of life. The count is full at this point, but timeOut follows on
  // the next frame.
  RunFor(1.5f);
  EXPECT_EQ(timer->aliveTimeCount, 1);
  EXPECT_FALSE(timer->timeOut);
  RunFrames(1);
  EXPECT_TRUE(timer->timeOut);
}

TEST_F(Fighters, ABossSleepsOnTheFloorUntilItsWaveWakesIt) {
  const auto* row = data::character().Get_element<data_character_element_monster>("monster_000_boss");
  fight_manager_actor& roster = *Fight().actors;
  // With no sleeping boss on the floor, there is nothing to wake and the answer is null.
  EXPECT_EQ(roster.ManualSpawnMonster(row), nullptr);

  auto* boss = roster.SpawnMonster(row->prefab_character_fight(), nullptr, {6, 0, 0}, MonsterLayer::Stage, true);
  RunFor(1);
  // Asleep means alive yet invalid: Get_firstBoss still finds the boss, while a search with
  // All_Except_Sleep doesn't.
  EXPECT_TRUE(fight_actor::IsAlive(boss) && boss->IsInvalid());
  EXPECT_EQ(roster.Get_firstBoss(), boss);
  EXPECT_EQ(roster.FindBoss(MonsterLayer::All_Except_Sleep), nullptr);

  // Waking returns the sleeper itself rather than a second boss, and empties the Sleeping layer.
  EXPECT_EQ(roster.ManualSpawnMonster(row), boss);
  EXPECT_FALSE(boss->IsInvalid());
  EXPECT_THAT(roster.GetMonstersOfLayer(MonsterLayer::Sleeping), IsEmpty());
  Kill(boss);
  // As with other monsters, death takes the boss off the roster a frame late.
  EXPECT_EQ(roster.Get_firstBoss(), boss);
  RunFrames(1);
  EXPECT_EQ(roster.Get_firstBoss(), nullptr);
}

TEST_F(Fighters, ALayerIsFullOfTheLivingOnlyAndAClearedFloorTakesNobody) {
  constexpr MonsterLayer kMinions = MonsterLayer::Minion_Small;
  fight_manager_actor& roster = *Fight().actors;
  // Fills the layer one by one, with room before each spawn and none after the last.
  for (int left = data::fightLayerInfo().GetMaxSpawnNumber(kMinions); left > 0; --left) {
    EXPECT_FALSE(roster.MonsterLayerOverflows(kMinions));
    Monster("monster_000_small", 5, kMinions);
  }
  EXPECT_TRUE(roster.MonsterLayerOverflows(kMinions));
  fight_actor_animate* last = roster.GetAllMonsters().back();
  Kill(last);
  // Room is there at once, in the frame of the death, though the body is still in the group.
  EXPECT_FALSE(roster.MonsterLayerOverflows(kMinions));

  Fight().OnRefereeJudgedPlayerWin(true);
  // After a win has been judged, spawning returns null even though the layer has room.
  EXPECT_EQ(roster.SpawnMonster(last->GetNode().Source(), nullptr, {}, kMinions), nullptr);
}

TEST_F(Fighters, AFixedMonsterStandsAtItsOwnPointAndNeitherTurnsNorMoves) {
  const Template* prefab = Written(JellyWith(
      R"("fight_actor_animate_character_monster": {"FixedType": true, "spawnPointFixed": true, "SpawnAt": [12, 2]})"));
  auto* fixed = Fight().actors->SpawnMonster(prefab, nullptr, {}, MonsterLayer::Stage);
  // The shove and the turn must both come to nothing. The spawn position given above is the
  // origin, so 12, 2 comes from the template's SpawnAt.
  fixed->physics->SetVelocityXByDistance(-3, 0.5f, true);
  fixed->SetDirection(-1);
  RunFor(1);
  EXPECT_EQ(Vec2(fixed->Position()), Vec2(12, 2));
  EXPECT_EQ(fixed->direction_x(), 1);
}

TEST_F(Fighters, EveryFightStacksItsFiguresAlike) {
  // Compared across two fights: an order that kept counting from one fight to the next would
  // differ.
  const int first = Jelly()->sortingLayerComponent()->sortingOrder;
  Start();
  EXPECT_EQ(Jelly()->sortingLayerComponent()->sortingOrder, first);
}

TEST_F(Fighters, AnAimedLimbIsLetGoWhenTheSkillEnds) {
  Heroes({-1});
  auto* boss = Idle(Spawn<fight_actor_animate>(JellyWith(R"("KervoSkinManager_Fight":
      {"skinPrefab": "prefabs/skins/enemy/monster_009_boss/enemy.monster_009_boss.default"})")));
  engine::Bone& hand = *boss->animation_helper()->GetIKConstraintObject("hand_l_IK")->target;
  // The aim lasts as long as the skill, so without a cast there would be nothing to let go of.
  ASSERT_TRUE(boss->skill->CastSkill(boss->skill->default_skills[0], nullptr, true));
  boss->SetBoneWorldPos(hand, {-7, 5, 0});
  RunFrames(2);
  // The solver reaches the target while the skill runs; after the cancel, the hand falls back to
  // the right of -5.
  EXPECT_NEAR(boss->BonePosToWorldPos(hand).x, -7, 0.01);
  boss->skill->CancelSkill(true);
  EXPECT_GT(boss->BonePosToWorldPos(hand).x, -5);
}

TEST_F(Fighters, AnAnimatorsEventsReachTheSameTriggersAsASkeletons) {
  auto* thing = Spawn<fight_actor>(R"({"fight_actor_inanimate_impl": {}, "fight_actorcomp_control_empty": {},
      "KervoAnimationHelper": {}, "KervoSkinManager_Fight": {"skinType": "SkinPredefined", "skinObj": "skin"},
      "/skin": {"Animator": {"controller": "fight_actors/cue", "byHand": true}, "fight_anim_engineevents": {}}})");
  std::vector<std::string> cues;
  // The animator's event arrives through fight_anim_engineevents at the trigger that skeleton
  // events use, with its argument as text.
  thing->animation_helper()->TriggerEvent("PerformNextSkillAction").Add([&](const std::string& cue) {
    cues.push_back(cue);
  });
  RunFor(1);
  EXPECT_THAT(cues, ElementsAre("1"));
}

TEST_F(Fighters, AScrollerShowsTheWholePlaceInPassing) {
  const Rect before = Fight().play_area_rect();
  Spawn<fight_actor>(R"({"fight_actor_inanimate_s3_playareascroll_test": {"characterCode": "object_s3_marshmallow"},
      "fight_actorcomp_control_empty": {}})");
  RunFor(2);
  // The area moves one unit a second, 2 in 2 seconds, and keeps its width.
  EXPECT_NEAR(Fight().play_area_rect().x, before.x + 2, 0.05f);
  EXPECT_EQ(Fight().play_area_rect().width, before.width);
}

TEST_F(Fighters, AWarningsIconBobsAboutTheSameHeightInEveryUse) {
  using Warning = fight_actor_inanimate_warntarget;
  const Template* prefab = Written(R"({"fight_actor_inanimate_warntarget": {"warnIcon": "icon"},
      "fight_actorcomp_control_empty": {}, "/icon": {"position": [0, 1, -2]}})");
  for (int use = 0; use < 8; ++use) {
    auto* warning = static_cast<Warning*>(Fight().actors->SpawnObject(prefab, {}, {}));
    RunFor(0.25f);
    // The icon may be anywhere between 0.899 and 1.001. If a use started from the height where the
    // last one stopped, eight uses would drift out of that band.
    EXPECT_NEAR(warning->warnIcon->LocalPosition().y, 0.95, 0.051);
    EXPECT_EQ(warning->warnIcon->LocalPosition().z, -2);
    warning->GetNode().SetActive(false);
  }
}

TEST_F(Fighters, ASpiritRemembersItsPassiveSkillAndAMazeTroubleAnySkill) {
  // Ends with the brace that closes the whole text; the pieces put before it open it.
  constexpr std::string_view kParts = R"("fight_actorcomp_skill": {}, "fight_actorcomp_control_empty": {}})";
  auto* spirit = Spawn<fight_actor_inanimate_spirit>(
      Concat(R"({"fight_actor_inanimate_spirit": {"spiritCode": "spirit_fire"}, )", kParts));
  auto* trouble = Spawn<fight_actor_inanimate_worldeffect_maze_castonce>(Concat(
      R"({"fight_actor_inanimate_worldeffect_maze_castonce": {"worldeffectCode": "worldeffect_maze_000"}, )", kParts));
  const fight_actorcomp_skill& skills = *Cook()->skill;

  // The same active skill is reported to both: it counts for the trouble but not for the spirit,
  // which waits for default_skills[0].
  spirit->skill->OnSkillFinished(skills.active_skill);
  trouble->skill->OnSkillFinished(skills.active_skill);
  EXPECT_FALSE(spirit->DefaultPassiveSkillCasted);
  EXPECT_TRUE(trouble->skillCasted);
  spirit->skill->OnSkillFinished(skills.default_skills[0]);
  EXPECT_TRUE(spirit->DefaultPassiveSkillCasted);
}

TEST_F(Fighters, CompanionsComeOnceAndCreamsAsAllThreeWithThePartysStrength) {
  const std::string bare = engine::Resources::ProjectFolder() + "/tests/fight_actors/companions";
  engine::Resources::AddRoot(bare);
  StartWith({{"collection_epilogue_02_001.cream.enabled", 1}});
  // Both heroes have to be in the fight before the creams come, as the creams take the average of
  // the party's attack power.
  const float average = (Cook()->stat->AttackPower() + Hero("hero_001", 0)->stat->AttackPower()) / 2;
  fight_manager_cream& creams = *Fight().cream;
  creams.SpawnEnabledCreams();
  creams.SpawnCream("cream_protect");
  // The cast picks the overload that takes a data row. Null is logged and adds nothing, just like
  // the repeated name before it.
  creams.SpawnCream(static_cast<const data_character_element_cream*>(nullptr));
  // Taken away before the first ASSERT, so that a failure can't leave the extra root to later
  // tests.
  engine::Resources::RemoveRoot(bare);

  ASSERT_EQ(creams.creams.size(), 3u);
  EXPECT_TRUE(log.Has("Cream cream_protect Already Exists!") && log.Has("Cream null, spawn failed!"));
  EXPECT_FLOAT_EQ(creams.creams[2]->stat->AttackPower(), average);
  EXPECT_TRUE(creams.IsCreamValid("cream_targetattack"));
  // Being present is not enough to be valid: the log has just shown that cream_protect exists.
  EXPECT_FALSE(creams.IsCreamValid("cream_protect") || creams.IsCreamValid("hero_000"));

  creams.creams[0]->skill->OnSkillBegin(nullptr);
  EXPECT_TRUE(Fight().globalVar->Get(fight_manager_cream::KEY_ANY_SKILL_CASTED));
}
