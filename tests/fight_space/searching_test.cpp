#include <set>
#include "Scenes/fight/control/fight_actorcomp_control.h"

#include "Scenes/fight/core/Cacher.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/Targets.h"
#include "Scenes/fight/core/space/fight_spatial_hashgrid.h"
#include "Scenes/fight/skills/SkillStat.h"
#include "arena/Arena.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Searching : public Arena {
 protected:
  static constexpr MonsterLayer kStage = MonsterLayer::Stage, kMinions = MonsterLayer::Minion_Small;

  // One metre wide.
  fight_actor_animate* Post(float x, MonsterLayer layer = kStage, std::string_view id = "monster_000_small") {
    fight_actor_animate* post = Idle(Monster(id, x, layer));
    for (CollisionInfo* shape : {post->colliderholder->moveCollision(), post->colliderholder->hurtCollision()}) {
      dynamic_cast<RectCollisionInfo&>(*shape).size.x = 1;
    }
    return post;
  }
  fight_manager_util_actorsearcher& Search() { return *Fight().actorSearcher; }
  static std::vector<float> Xs(const Actors& actors) {
    std::vector<float> xs;
    for (const fight_actor_animate* actor : actors) xs.push_back(actor->Position().x);
    return xs;
  }
};

TEST_F(Searching, EachFamilyPicksAndOrdersInItsOwnWay) {
  for (const float x : {5, -2, 9}) Post(x);
  fight_actor_animate* self = Post(0);
  const Vec2 from(0);
  EXPECT_THAT(Xs(Search().Find_InsideRange_Monsters(from, 4.5f, kStage)), ElementsAre(0, -2, 5));
  EXPECT_THAT(Xs(Search().Find_OutsideRange_Monsters(from, 4.5f, kStage)), ElementsAre(9));
  EXPECT_THAT(Xs(Search().Find_InsideRangeByXDistance_Monsters(from, 4.5f, kStage)), ElementsAre(0, -2));
  EXPECT_THAT(Xs(Search().Find_Inside_X_Edge_Monsters(from, 4, kStage)), ElementsAre(0, -2));
  EXPECT_THAT(Xs(Search().Find_Inside_X_Edge_Monsters(self, 4, kStage)), ElementsAre(0, -2, 5));
  EXPECT_THAT(Xs(Search().Find_InsideRect_Monsters({-2, 50, 7, 1}, kStage)), ElementsAre(5, -2, 0));
  EXPECT_THAT(Xs(Search().Find_Closest_Monsters(self, kStage, {}, 2)), ElementsAre(0, -2));
  EXPECT_THAT(Xs(Search().Find_Furthest_Monsters(self, kStage, {}, 2)), ElementsAre(9, 5));
  EXPECT_THAT(Search().Find_Closest_Monsters(self, kStage, {}, 0), IsEmpty());

  self->SetDirection(1);
  EXPECT_THAT(Xs(Search().Find_InsideRangeFront_Monsters(self, 6, kStage)), ElementsAre(0, 5));
  self->SetDirection(-1);
  EXPECT_THAT(Xs(Search().Find_InsideRangeFront_Monsters(self, 6, kStage)), ElementsAre(-2));

  std::set<float> drawn;
  for (int i = 0; i < 40; ++i) drawn.insert(Xs(Search().Find_Random_Monsters(kStage, {}, 1)).at(0));
  EXPECT_EQ(drawn.size(), 4);
}

TEST_F(Searching, ALayerInWhichSomebodyLivesEndsTheSearch) {
  fight_actor_animate* far = Post(9);
  for (const float x : {2, 1, 3}) Post(x, kMinions);
  const auto near = [&](float range, ActorSearchOptions options = {}, int count = -1) {
    return Xs(Search().Find_InsideRange_Monsters(Vec2(0), range, {kStage, kMinions}, options, count));
  };
  EXPECT_THAT(near(4), IsEmpty());
  EXPECT_THAT(near(10, {.searchNextLayerIfAllDead = false}, 3), ElementsAre(9, 1, 2));
  far->control->CurrentStatus = status::Sleep;
  EXPECT_THAT(near(10), IsEmpty());
  Kill(far);
  EXPECT_THAT(near(10), ElementsAre(1, 2, 3));
}

TEST_F(Searching, ASkillsConditionPicksTeamAndCountAndMaySkipWhoTakesNoDamage) {
  const auto heroes = Heroes({-1, -3, -6});
  fight_actor_animate* caster = Post(0);
  Post(4);
  SkillTargetConditionRuntime condition;
  condition.target_counts = 2;
  const auto picked = [&] { return Xs(fight_utils_targetsearcher::search_target(caster, condition)); };
  EXPECT_THAT(picked(), ElementsAre(0));
  condition.target_condition = TargetConditionType::closest;
  EXPECT_THAT(picked(), IsEmpty()) << "it names no layers";

  condition.targetLayerInfoName = "monster_default";
  heroes[0]->AddStatCoeff(CoeffName::Defense_All, 1);
  EXPECT_THAT(picked(), ElementsAre(-1, -3));
  condition.ignoreZeroWeightTarget = true;
  EXPECT_THAT(picked(), ElementsAre(-3, -6));

  condition.targetLayerInfoName = "hero_default";
  condition.target_teammates = true;
  EXPECT_THAT(picked(), ElementsAre(0, 4));
}

TEST_F(Searching, EachKnowsItsDeepestOverlapWithItsOwnKindUntilTheFrameEnds) {
  fight_actor_animate *left = Post(0), *middle = Post(0.75f), *right = Post(1.25f);
  const fight_actor_animate* big = Post(0.5f, kStage, "monster_000_big");
  const auto way = [&](const fight_actor* actor) {
    return Fight().cacher->GetOverlapCollisionCache(fight_actor::Team::Monster)->Of(actor).deepest;
  };
  EXPECT_THAT((std::array{way(left), way(middle), way(right), way(big)}), ElementsAre(-0.25f, -0.5f, 0.5f, 0));
  Place(right, 5);
  EXPECT_EQ(way(right), 0.5f);
  RunFrames(1);
  EXPECT_THAT((std::array{way(middle), way(right)}), ElementsAre(0.25f, 0));
}

TEST_F(Searching, TheGridFindsWhoReachesIntoItsCells) {
  fight_actor_animate *across = Post(-5), *apart = Post(8);
  fight_spatial_hashgrid grid(4);
  grid.Assign_Character(across);
  grid.Assign_Character(apart);
  EXPECT_EQ(grid.get_grid_index({99, 99}), 15);
  EXPECT_THAT(grid.get_grid_indexes(Rect{-9, 0, 5, grid.get_grid_rect(4).Center().y}), ElementsAre(0, 4, 1, 5));
  EXPECT_THAT(grid.get_characters(Rect{-30, 0, 29, 0.1f}), ElementsAre(across, across));
}

}  // namespace
