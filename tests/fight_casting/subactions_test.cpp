// Whom a skill aims at, and what its subactions and decorations do there.
#include "Data/data.h"
#include "Engine/Assets/Template.h"
#include "Presentation/Effects/FxElement.h"
#include "Scenes/fight/actors/fight_actor_inanimate.h"
#include "Scenes/fight/core/Mover.h"
#include "Scenes/fight/skills/casting/Hitting.h"
#include "Scenes/fight/skills/casting/Spawning.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"
#include "fight_casting/Casting.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {

// Writes the target condition of a level. Aimed("inside_range", 1, 4) asks for one target at most
// 4 units away.
std::string Aimed(std::string_view condition, int count, float distance = 0) {
  return Concat(R"("targetConditionData": {"targetLayerInfoName": "monster_default", "target_condition": ")", condition,
                R"(", "targetCountsField": )", count, R"(, "distanceField": )", distance, "}");
}

std::string Decorated(std::string_view kind, std::string_view members) {
  return Concat(R"("ignore_damage": true, "decorations": [{"$type": "data_skillsubaction_decoration_element_)", kind,
                "\",", members, "}]");
}

// The first subaction of the first action, which is the only one in a skill from BuildOne. The
// cast to a reference throws if it is of another kind.
template <class Kind>
Kind& SubactionOf(const fight_skill& skill) {
  return dynamic_cast<Kind&>(*skill.skillactions.front()->subactions.front());
}

// Searches the whole tree of the current fight, so leftovers of an earlier case would be found as
// well.
template <class T>
std::vector<T*> OnTheField() {
  return fight_manager::ins->GetNode().GetAllBelow<T>();
}

constexpr std::string_view kSpawnsInertObject = R"("objectprefab_to_spawn_path": "casting/inert")";

}  // namespace

// Hero 1 stands 4 units behind the caster and is imposed each time. A skill for two targets
// ignores this and takes both by distance. If the imposed hero does not meet the condition nobody
// is struck, not even hero 0, who is nearer.
TEST_F(Casting, AnImposedTargetIsTakenOnlyByASingleTargetSkillThatReachesIt) {
  const auto heroes = Heroes({1, -4});
  auto* caster = Caster();
  const struct {
    std::string aim;
    std::vector<int> struck;
  } cases[] = {{Aimed("closest", 1), {1}},
               {Aimed("closest", 2), {0, 1}},
               {Aimed("inside_range", 1, 4), {1}},
               {Aimed("inside_range", 1, 3.9f), {}},
               {Aimed("inside_x_edge_distance", 1, 3.9f), {1}},
               {Aimed("outside_range", 1, 4), {1}},
               {Aimed("outside_range", 1, 5), {}},
               {Aimed("inside_range_front", 1, 9), {}},
               {Aimed("fixed_distance_front_caster", 1, 9), {}}};
  for (const auto& [aim, struck] : cases) {
    // Both range limits include the exact distance of 4. With 3.9 the centre of the hero is out of
    // reach, but its edge is not.
    caster->skill->CastRuntimeSkill(BuildOne(caster, "targeting", "", aim), heroes[1]);
    EXPECT_EQ(Struck(), struck) << aim;
  }
}

TEST_F(Casting, ADraggedActiveSkillLandsWhereThePlayerAimed) {
  auto* monster = Caster(3);
  auto* hero = Heroes({0})[0];
  hero->ActiveSkillTargetPos = {-5, 1, 7};
  const Skill skill = Build(hero, R"("skill_cast_target_type": "Point")", "aimed", SkillType::Active);
  const SkillTargetInfo aim = skill->GetTargetInfo(monster);
  // The monster on the right is passed over for the player's point on the left, which also turns
  // the cast to -1. Of the point only x and y are kept; z becomes that of the play area.
  EXPECT_THAT(aim.target_positions(), ElementsAre(Vec3(-5, 1, Fight().play_area_z())));
  EXPECT_EQ(aim.skill_cast_direction(), -1);
}

TEST_F(Casting, TargetsWhoDiedSinceTheCastBeganAreLeftAloneUnlessTheSubactionSearchesAnew) {
  const auto heroes = Heroes({1, 2, 3});
  auto* caster = Caster();
  const Skill saved = BuildOne(caster, "targeting", "", Aimed("closest", 2));
  const Skill anew = BuildOne(caster, "targeting", R"("overwriteExistingTargetCondition": true, "target_condition":
      {"targetLayerInfoName": "monster_default", "target_condition": "furthest", "targetCountsField": 1})");
  // Both skills choose their targets while everybody is alive; "saved" holds the heroes 0 and 1.
  for (const Skill& skill : {saved, anew}) skill->TakeSnapshot(caster->rank());
  Kill(heroes[0]);
  for (const Skill& skill : {saved, anew}) skill->PerformSkillAction(0);
  // "saved" strikes only hero 1 and does not replace the dead one by hero 2. "anew" searches when
  // it acts and finds hero 2, the furthest.
  EXPECT_THAT(Struck(), ElementsAre(1, 2));

  saved->PerformSkillAction(1);
  EXPECT_TRUE(log.Has("[skill] SkillAction Index Overflow! / [1 / 1]"));
}

// The play area reaches from -10 to 10 and the caster stands at 1. Facing left with the pivot
// "Left", an offset of 1 leads to 0 and the box extends from there to -2; an offset of -1 gives
// the same box.
TEST_F(Casting, HitBoxesLieWhereTheirSummonInfoSays) {
  Heroes({-6, 5});
  auto* caster = Caster(1);
  const struct {
    float facing, width;
    std::string_view summon;
    std::vector<float> lefts;
  } cases[] = {{1, 2, R"("pivot": "Left", "offset": [1, 0])", {2}},
               {-1, 2, R"("pivot": "Left", "offset": [1, 0])", {-2}},
               {-1, 2, R"("pivot": "Left", "offset": [-1, 0])", {-2}},
               {1, 2, R"("summon_at_type": "At_Targets", "offset": [1, 0])", {4, -7}},
               {1, 2, R"("summon_at_type": "Absolute", "pos": [12, 0], "snap_playarea": true)", {8}},
               {-1, 2, R"("summon_at_type": "At_Pivot", "pivot": "Left")", {-11}},
               {1, -1, R"("summon_at_type": "PlayAreaCenter")", {-10}}};
  // At targets the box is centred and the offset is not used: 5 and -6 give 4 and -7. The absolute
  // box at 12 is pushed back until its right edge is at 10, so it begins at 8. A negative width
  // means the whole play area.
  for (const auto& [facing, width, summon, lefts] : cases) {
    caster->SetDirection(facing);
    const Skill skill = BuildOne(
        caster, "hitbox", Concat(R"("widthField": )", width, R"(, "summonInfo": {"snap_ground": true,)", summon, "}"),
        Aimed("closest", 2));
    skill->TakeSnapshot(caster->rank());
    std::vector<float> found;
    for (const Rect& box : SubactionOf<fight_skill_subaction_hitbox>(*skill).GetHitboxRects(caster)) {
      found.push_back(box.x);
      EXPECT_EQ(box, (Rect{box.x, Fight().ground_y(), width < 0 ? 20 : width, Fight().play_area_rect().height}));
    }
    EXPECT_EQ(found, lefts) << summon;
  }
}

// The box reaches from -4 to 4 and holds the heroes 0, 1 and 2. The limit of two leaves the
// nearest, 2 and then 1, for the blow and the burn, but the stun reaches all three.
TEST_F(Casting, ALimitedHitBoxStrikesAndBurnsTheNearestButDecoratesAllInside) {
  const auto heroes = Heroes({3, -2, 1, 8});
  auto* caster = Caster();
  Cast(BuildOne(caster, "hitbox",
                Concat(R"("widthField": 8, "limit_targets": true, "max_targets": 2, "applyDOT": true,
      "dotData": {"dotTotalDamageEffectivenessField": 1, "durationField": 1},)",
                       Decorated("statuseffect", R"("statusEffectData": {"effType": "Stun", "durationField": 3})"))));
  EXPECT_THAT(Struck(), ElementsAre(2, 1));
  // Long enough for two burns on each of the two, and short enough for the stun of 3 seconds to be
  // still there.
  RunFor(1.5f);
  EXPECT_THAT(Struck(), testing::UnorderedElementsAre(1, 1, 2, 2)) << "the burn outlives the skill that was built";
  for (int i = 0; i < 4; ++i) EXPECT_EQ(heroes[i]->isStunned, i < 3) << i;
}

TEST_F(Casting, AHitBoxShowsItsEffectAtThePivotOnTheFacingSide) {
  Heroes({9});
  auto* caster = Caster();
  caster->SetDirection(-1);
  Cast(BuildOne(caster, "hitbox", R"("widthField": 4, "spawnFX": true, "fx_prefab_path": "casting/effect",
                                     "fxPivotInsideHitbox": "Right_Bottom", "summonInfo": {"snap_ground": true})"));
  const Node* effect = Fight().GetNode().Find("effect");
  ASSERT_TRUE(effect && effect->IsActive());
  // The box is 4 wide around the caster at 0. The caster faces left, so the pivot is mirrored and
  // "Right" means the edge at -2.
  EXPECT_EQ(Vec2(effect->WorldPosition()), Vec2(-2, Fight().ground_y()));
}

// The heroes start at -1 and 2 on either side of the caster. Towards it, 3 units carry both past
// it, to 2 and -1, and an absolute amount moves both the same way.
TEST_F(Casting, KnockBacksGoTheirWayAndBlockOnlyTheTargetsOwnSteps) {
  const struct {
    std::string_view direction;
    float amount;
    std::vector<float> xs;
  } cases[] = {{"OppositeFromCaster", 3, {-4, 5}}, {"TowardsCaster", 3, {2, -1}}, {"Absolute", -3, {-4, -1}}};
  const auto heroes = Heroes({0, 0});
  auto* caster = Caster();
  for (const auto& [direction, amount, xs] : cases) {
    // The last case has moved them. Its push took half a second and is over after the full second
    // that is run.
    Place(heroes[0], -1);
    Place(heroes[1], 2);
    Cast(BuildOne(caster, "targeting",
                  Decorated("knuckbackeffect", Concat(R"("moveType": "Distance", "moveX": true, "xMoveTime": 0.5,
                      "directionType": ")",
                                                      direction, R"(", "xAmount": )", amount)),
                  Aimed("closest", 2)));
    EXPECT_TRUE(heroes[0]->physics->moveSelfBlocked() && !heroes[0]->physics->moveExternalBlocked());
    RunFor(1);
    EXPECT_THAT(HeroXs(), testing::Pointwise(testing::FloatNear(0.01f), xs)) << direction;
  }
  // Decorated skills ignore damage, so the pushes must not count as hits.
  EXPECT_THAT(Hits(), IsEmpty());
}

TEST_F(Casting, AVerticalKnockBackHasItsOwnAmount) {
  auto* hero = Heroes({-1})[0];
  Cast(BuildOne(Caster(), "targeting",
                Decorated("knuckbackeffect", R"("moveX": true, "xAmount": 3, "moveY": true, "yAmount": 7)")));
  // Read before any frame runs, so nothing has slowed the hero yet. It stands to the left of the
  // caster and is driven further left; the vertical amount keeps its sign.
  EXPECT_EQ(hero->physics->currentVelocityX(), -3);
  EXPECT_EQ(hero->physics->currentVelocityY(), 7);
}

TEST_F(Casting, AShieldGrowsWithTheCastersBuffAndAnEffectWithoutTimeIsLeftOut) {
  auto* hero = Heroes({1})[0];
  auto* caster = Caster();
  caster->AddStatCoeff(CoeffName::SkillEffectivenessBuff, 0.1f);
  Cast(BuildOne(caster, "targeting",
                Decorated("shield", R"("hp_effectiveness": 0.2, "moreShield": 0.5, "shield_duration": 2)")));
  // 0.2 of the full health, times 1.5 for the bigger shield, times 1.1 for the caster's buff, is
  // 0.33.
  EXPECT_NEAR(hero->hpHandler->shield_total_amount() / hero->hpHandler->hp_max(), 0.33f, 1e-4f);
  // Without a duration the stun is not applied at all, rather than lasting for no time or for
  // ever.
  Cast(BuildOne(caster, "targeting", Decorated("statuseffect", R"("statusEffectData": {"effType": "Stun"})")));
  EXPECT_FALSE(hero->isStunned);
}

// The caster stands at 1 and faces left, so an offset of 2 leads to -1 and one of -2 to 3. Here
// the sign counts, unlike with hit boxes. The point at 30 is itself brought to the edge at 10, as
// an object has no width to keep inside.
TEST_F(Casting, ObjectsAppearWhereTheirSummonInfoSaysAndKnowTheirSkill) {
  Heroes({-6, 5});
  auto* caster = Caster(1);
  caster->SetDirection(-1);
  const struct {
    std::string_view summon;
    std::vector<Vec2> places;
  } cases[] = {{R"("offset": [2, 1])", {{-1, 1}}},
               {R"("offset": [-2, 1], "snap_ground": true)", {{3, 0}}},
               {R"("summon_at_type": "At_Targets")", {{5, 0}, {-6, 0}}},
               {R"("summon_at_type": "Absolute", "pos": [30, 2], "snap_playarea": true)", {{10, 2}}},
               {R"("summon_at_type": "At_Pivot", "pivot": "Left_Bottom")", {{-10, 0}}}};
  for (const auto& [summon, places] : cases) {
    Cast(BuildOne(caster, "objectspawn", Concat(kSpawnsInertObject, R"(, "summonInfo": {)", summon, "}"),
                  Aimed("closest", 2)));
    std::vector<Vec2> found;
    for (auto* object : OnTheField<fight_actor_inanimate_skill>()) {
      found.emplace_back(object->Position());
      EXPECT_EQ(object->subaction_from()->skill()->skillName(), "skill");
      EXPECT_EQ(object->spawner(), caster);
      // Switched off so that the next case finds only its own objects.
      object->GetNode().SetActive(false);
    }
    EXPECT_THAT(found, testing::UnorderedElementsAreArray(places)) << summon;
  }
}

TEST_F(Casting, AnAttachedObjectFollowsItsSlotAndAMissingOneOnlyWarns) {
  Heroes({5});
  auto* caster = Caster();
  Cast(BuildOne(caster, "objectspawn", Concat(kSpawnsInertObject, R"(, "summonInfo": {"summon_at_type": "Self_Slot",
      "summon_slot": "Slot_Head", "follow_attatchpoint_object": true})")));
  // Moved after the cast: an object that was merely put at the slot once would stay behind.
  Place(caster, -4);
  RunFrames(2);
  EXPECT_EQ(Vec2(OnTheField<fight_actor_inanimate_skill>().at(0)->Position()),
            Vec2(caster->GetSlot(SlotType::Slot_Head)->WorldPosition()));

  const Skill missing = BuildOne(caster, "objectspawn", R"("objectprefab_to_spawn_path": "casting/nothing")");
  // Loading ahead must put up with a prefab that does not exist, and the cast then logs it and
  // goes on.
  missing->skill_data->Preload();
  Cast(missing);
  EXPECT_TRUE(log.Has("Obj to spawn null!"));
}

// The minions are copies of the caster's own template. The place is given to the spawner and not
// to the row, which other casts of the skill read too.
TEST_F(Casting, MinionsComeUntilTheirLayerIsFullAndTheirPlaceIsNotWrittenIntoTheRows) {
  Heroes({5});
  auto* caster = Caster();
  const Skill skill = BuildOne(caster, "minionspawn",
                               Concat(R"("minionSpawnInfo": {"spawnShapeAt": "Absolute", "spawn_layer": "Minion_Big",
                                      "minion_prefab": ")",
                                      caster->GetNode().Source()->Path(), "\"}"),
                               R"("blockIfLayerOverflow": true, "overflowCheckLayer": "Minion_Big")");
  auto& spawner = SubactionOf<fight_skill_subaction_spawnminion>(*skill);
  spawner.SetSpawnAtPos({-7, 0});
  // The overflow check makes CanCastSkill refuse once the layer is full. The 100 only keeps a
  // failing check from looping for ever, so the test wants fewer minions than that.
  for (int i = 0; i < 100 && caster->skill->CanCastSkill(skill.get(), nullptr); ++i) Cast(skill);
  const Actors minions = Fight().actors->GetMonstersOfLayer(MonsterLayer::Minion_Big);
  ASSERT_TRUE(!minions.empty() && minions.size() < 100);
  EXPECT_EQ(minions.back()->Position().x, -7);
  EXPECT_EQ(minions.back()->spawner(), caster);

  // Cast does not ask CanCastSkill, so here the spawner itself meets the full layer. It logs this
  // and adds nobody.
  Cast(skill);
  EXPECT_TRUE(log.Has("Cannot spawn monster, layer Minion_Big overflows!"));
  EXPECT_EQ(Fight().actors->GetMonstersCount(MonsterLayer::Minion_Big), minions.size());
  const auto& row = static_cast<const data_skillsubaction_element_minionspawn&>(*spawner.data);
  EXPECT_EQ(row.minionSpawnInfo->spawnShapePos, Vec2(0));
}

TEST_F(Casting, AnEffectOfTheSkinPlaysUntilALaterSubactionStopsIt) {
  Heroes({5});
  auto* boss = Caster(0, "monster_000_boss");
  const auto playing = [] { return std::ranges::count_if(OnTheField<FxElement>(), &FxElement::isPlaying); };
  // The skin may have effects of its own playing, so the counts are compared with this one and not
  // with 0.
  const auto before = playing();
  Cast(BuildOne(boss, "playfx", R"("predefined_fx_id": "fx_boss_rage_smoke")"));
  EXPECT_GT(playing(), before);
  // A skill built separately stops the effect, so it must be found by its id and not through the
  // subaction that began it.
  Cast(BuildOne(boss, "stopfx", R"("predefined_fx_id": "fx_boss_rage_smoke")"));
  EXPECT_EQ(playing(), before);
}
