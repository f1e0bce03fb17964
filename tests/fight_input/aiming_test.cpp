#include "Engine/Assets/Template.h"
#include "Presentation/Skins/KervoSkinManager_Fight.h"
#include "Presentation/Skins/skin_prefab.h"
#include "Scenes/fight/skills/aiming/fight_skills_dragobj_base.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "fight_input/Hands.h"

// Each kind of marker, for a skill that is 3 wide and picks its targets as hero_001's does.
class DragMarker : public Hands {
 protected:
  fight_skills_dragobj_base& Make(std::string_view kind) {
    Node& node = Template::Load(Concat("prefabs/scenes/fight/skill/drag/", kind))->Instantiate(Fight().GetNode());
    node.SetActive(false);
    auto& marker = *node.Get<fight_skills_dragobj_base>();
    marker.Initialize(Button("hero_001").skill.get());
    row.dragMarkerInfo.area = 3;
    marker.skill_data = &row;
    return marker;
  }
  static bool Glows(const fight_actor* actor) {
    return actor->skinManager()->skin_prefab()->glow.currentState() != skin_prefab_glow::State::none;
  }

  data_skill_element row;
};

TEST_F(DragMarker, LightsWhomItWouldHitWhileTheFingerIsOverTheField) {
  Party("hero_001");
  const auto* left = Idle(Monster("monster_000_small", -6));
  const auto* right = Idle(Monster("monster_000_small", 6));
  RunFrames(1);
  for (const char* kind : {"box", "circle", "target"}) {
    SCOPED_TRACE(kind);
    fight_skills_dragobj_base& marker = Make(kind);
    marker.OnDragBegin({-6, 1, 0}, true);
    marker.OnDrag({-6, 1, 0}, true);
    EXPECT_TRUE(Glows(left) && !Glows(right));
    marker.OnDrag({6, 1, 0}, true);
    EXPECT_TRUE(!Glows(left) && Glows(right));
    EXPECT_NEAR(marker.GetNode().WorldPosition().x, 6, 0.3f);

    marker.OnDrag({6, -2, 0}, false);
    EXPECT_FALSE(marker.GetNode().IsActive() || Glows(right));
    marker.OnDrag({6, 1, 0}, true);
    EXPECT_TRUE(marker.GetNode().IsActive() && Glows(right));
    marker.OnDrag_Finished({6, 1, 0});
    EXPECT_FALSE(marker.GetNode().IsActive() || Glows(right));
  }
}

TEST_F(DragMarker, ABoxLiesWhollyInsideTheFieldIfItsAreaWill) {
  Party("hero_001");
  const auto* monster = Idle(Monster("monster_000_small", 7.5f));
  RunFrames(1);
  for (const bool snaps : {false, true}) {
    row.dragMarkerInfo.snap_playarea = snaps;
    fight_skills_dragobj_base& marker = Make("box");
    marker.OnDragBegin({10, 1, 0}, true);
    EXPECT_EQ(Glows(monster), snaps);
    EXPECT_EQ(marker.GetNode().WorldPosition().x, snaps ? 8.5f : 10);
    marker.OnDrag_Finished({10, 1, 0});
  }
}

TEST_F(DragMarker, APointerThatFindsNobodyHidesAndLeavesNoGlow) {
  Party("hero_001");
  auto* monster = Idle(Monster("monster_000_small", 6));
  RunFrames(1);
  fight_skills_dragobj_base& marker = Make("target");
  marker.OnDragBegin({6, 1, 0}, true);
  ASSERT_TRUE(Glows(monster));
  Kill(monster);
  marker.OnDrag({6, 1, 0}, true);
  EXPECT_FALSE(marker.GetNode().IsActive());
  EXPECT_FALSE(Glows(monster));
}

TEST_F(DragMarker, APointerForAPlaceFollowsTheFingerAndLightsNobody) {
  Party("hero_001");
  const auto* monster = Idle(Monster("monster_000_small", 6));
  row.skill_cast_target_type = TargetType::Point;
  fight_skills_dragobj_base& marker = Make("target");
  marker.OnDragBegin({5, 4, 0}, true);
  EXPECT_EQ(marker.GetNode().WorldPosition(), Vec3(5, 2, 0));
  EXPECT_FALSE(Glows(monster));
}
