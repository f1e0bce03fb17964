#include "Data/Skills/SkillTable.h"
#include "DevTools/DebugRenderers.h"
#include "Engine/Draw/Batch.h"
#include "Engine/Draw/DebugLines.h"
#include "Engine/Draw/Renderer.h"
#include "Engine/Tree/World.h"
#include "Presentation/Effects/FxComponents.h"
#include "doubles/GameTest.h"
#include "support/Frames.h"

namespace {

class Previews : public GameTest {
 protected:
  Previews() { engine::DebugLines::SetOn(true); }

  // Four for a box, one for an icon.
  int QuadsOfNextFrame() {
    StepFrames();
    batch.Begin(engine::Mat4(1));
    engine::DrawRenderersOf(*engine::World::Root().FindChild("debugLines"), batch);
    return batch.QuadCount();
  }

  engine::Batch batch;
};

TEST_F(Previews, AWavesMarkIsDrawnOnceMoreWhenItRunsOut) {
  auto& marks = Spawn<KervoPatternEditDebugRenderer>();
  marks.DrawRect({0, 0, 1, 1}, 0, engine::kWhite, 0);
  marks.DrawIcon({}, 0.5f, true);
  EXPECT_EQ(QuadsOfNextFrame(), 5);
  EXPECT_EQ(QuadsOfNextFrame(), 1);
  StepSeconds(0.5f);
  EXPECT_EQ(QuadsOfNextFrame(), 0);
}

TEST_F(Previews, AnActionShowsEachHitBoxAndSpawnPointOnce) {
  data_skilltable_element table;
  auto& level = *table.skills.emplace_back(std::make_unique<data_skill_element>());
  auto& action = *level.actions.emplace_back(std::make_unique<data_skillaction_element>());
  auto hitbox = std::make_unique<data_skillsubaction_element_hitbox>();
  hitbox->widthField = 4;
  hitbox->summonInfo.offset = {1, 0};
  action.subactions.push_back(std::move(hitbox));
  action.subactions.push_back(std::make_unique<data_skillsubaction_element_objectspawn>());
  action.subactions.push_back(std::make_unique<data_skillsubaction_element_playfx>());
  table.characterID = "hero_000";
  table.LinkPieces();

  auto& preview = Spawn<KervoCollisionDebugRenderer>();
  preview.SetupSkillActionDebugData(nullptr, &action);
  EXPECT_EQ(QuadsOfNextFrame(), 5);
  const Vec3 corner = batch.Vertices()[0].position - PreviewRenderGlobalVariables::rendering_offset;
  EXPECT_NEAR(corner.x, -1, 0.05f);
  EXPECT_NEAR(corner.y, 4, 0.05f);
  preview.SetupSkillSubActionSelected(action.subactions[1].get());
  EXPECT_EQ(QuadsOfNextFrame(), 5);
  preview.SetupSkillSubActionSelected(action.subactions[2].get());
  EXPECT_EQ(QuadsOfNextFrame(), 6) << "an effect shows only while it is picked";
}

}  // namespace
