/*
 * Checks how the player furnishes the town: adding, moving and removing pieces, trying on
 * kitchens, hiding lines and taking a screenshot. Set_Mode chooses what is being done and to which
 * piece, and a Mode_ method then carries it out or returns false. The tests compare the pieces on
 * the street with the stored ones and with what the cursor holds, which must agree once a step is
 * finished. The place of a new piece follows from where the view is, so tests move the camera to
 * choose it.
 */
#include <climits>

#include "Engine/Draw/SpriteRenderer.h"
#include "Engine/Platform/Files.h"
#include "Engine/Scenery/SceneryRenderer.h"
#include "Town.h"
#include "Utilities/Screenshot/KervoShareScreenshot.h"

using Mode = town::Mode;
using Glow = town_skin::EmitMode;

TEST_F(Town, EveryRowHasATemplateThatFitsIt) {
  Open();
  for (const auto* row : data::skin().Get_listOfType<data_skin_element_furniture>()) {
    // Entering this mode puts the row's template into the cursor, so each one is really built.
    street->Set_Mode(town::ModeSetting_furniture_adding(row));
    const town_cursor_furniture& hand = *street->cursor->furniture;
    EXPECT_EQ(engine::EnumName(hand.skinType), row->skinType) << row->name;
    // A row that names no variations still has one look: 0 counts as 1.
    EXPECT_EQ(std::ssize(hand.prefab->variations), std::max(row->variations, 1)) << row->name;
    EXPECT_GE(UserServices::Get().furnitureGridWidth(*row), 2) << row->name;
  }
}

TEST_F(Town, ShowsOnlyTheStoredPiecesThatFitAndKeepsTheRest) {
  // Covers cells 0 to 4. The variation is out of range, yet the piece is shown.
  Store(kBench, 0)->variationIndex = -3;
  // Shares cell 4 with the first bench, so it is left out.
  Store(kBench, 4);
  // Its last cell would be INT_MAX + 4, more than an int can hold.
  Store(kBench, INT_MAX);
  Store(kBench, 20)->furniture = "furniture.back.gone";
  Store(kBarrel, 0);
  Open();

  ASSERT_EQ(Shown("back").size(), 1);
  // Cells 0 to 4 have their middle at 2, and 2 * 0.5 is 1.
  EXPECT_EQ(Shown("back")[0]->GetNode().WorldPosition().x, 1);
  EXPECT_EQ(Shown("front").size(), 1) << "neither the other line nor the kitchen is in a stored piece's way";
  // What could not be shown stays in the player's data.
  EXPECT_EQ(user->town->furniture.Get_List("back").size(), 4);
  EXPECT_TRUE(log.Has("Cannot Add this furniture to here!"));
  EXPECT_TRUE(log.Has("Exception occured during furniture addition: "));
}

TEST_F(Town, PlacesCopiesSideBySideUntilNoneIsLeft) {
  Open();
  EXPECT_FALSE(street->Mode_Add());
  const auto* bench = Own(kBench, 2);
  street->Set_Mode(town::ModeSetting_furniture_adding(bench));
  // The bench has variations 0 and 1 only; 9 ends up as 1.
  street->cursor->furniture->Set_Variation(9);
  EXPECT_TRUE(street->Mode_Add());
  EXPECT_TRUE(street->Mode_Add());
  EXPECT_FALSE(street->Mode_Add());

  const auto& stored = user->town->furniture.Get_List("back");
  ASSERT_EQ(Shown("back").size(), 2);
  // The view is at 0, so the middle cell of five is 0 and the first is -2. The next bench takes
  // the free cells -7 to -3 beside it.
  EXPECT_EQ(stored[0]->gridPos, -2);
  EXPECT_EQ(stored[1]->gridPos, -7);
  EXPECT_EQ(stored[1]->variationIndex, 1);
  EXPECT_EQ(Shown("back")[1]->GetNode().GetBelow<engine::SceneryRenderer>()->look, 1);

  LookAt(20);
  EXPECT_TRUE(street->cursor->furniture->isValidPosition);
  // The place is free, but both copies are used up, so the piece glows as one that cannot be put
  // down.
  EXPECT_EQ(street->cursor->furniture->prefab->emitMode, Glow::selected_neg);
  EXPECT_GT(street->cursor->furniture->prefab->emitRenderers[1]->light.r, 0.15f);
  EXPECT_EQ(Shown("back")[1]->prefab->GetNode().WorldScale(), Vec3(1));
  EXPECT_EQ(Shown("back")[1]->prefab->GetNode().LocalPosition().y, 0);

  // Removing a piece gives its copy back, and so one more can be added.
  street->Set_Mode(town::ModeSetting_furniture_selected(Shown("back")[0]));
  street->Mode_Remove();
  street->Set_Mode(town::ModeSetting_furniture_adding(bench));
  EXPECT_TRUE(street->Mode_Add());
}

TEST_F(Town, WhateverIsPlacedAtOnceStandsInSight) {
  Open();
  for (const auto& [name, copies] : {std::pair(kBench, 5), {"furniture.back.kingdom.table", 1}}) {
    street->Set_Mode(town::ModeSetting_furniture_adding(Own(name, copies)));
    for (int copy = 1; copy <= copies; ++copy) {
      // Without the wait the first bench would land at cell -2, as in the test above, right where
      // the kitchen stands.
      StepSeconds(1.5f);  // the view moves on by itself
      EXPECT_TRUE(street->Mode_Add()) << name << " " << copy;
    }
  }
  for (const auto& piece : Shown("back")) {
    EXPECT_FALSE(piece->gridPosWidth.isCollided(town_facility_cook::GRID_POS_WIDTH)) << piece->gridPosWidth.position;
  }
}

TEST_F(Town, FrontPiecesStepAsideForTheKitchen) {
  Open();
  street->Set_Mode(town::ModeSetting_furniture_adding(Own(kBarrel, 5)));
  ASSERT_TRUE(street->Mode_Add());
  ASSERT_TRUE(street->Mode_Add());
  // Three copies are left, so it is not the stock that ends this.
  EXPECT_FALSE(street->Mode_Add());
  // The two barrels stand on either side of the cells from -5 to 5: one covers 6 and 7, the other
  // -7 and -6.
  EXPECT_THAT(Extension_GridPosWidth::toGridPosWidthList(Shown("front")),
              testing::ElementsAre(GridPosWidth{6, 2}, GridPosWidth{-7, 2}));
}

TEST_F(Town, APieceIsHeldDraggedAndPutDownWhereItPartlyStood) {
  const auto stored = Store(kBench, 7);
  Open();
  // Keeps the heroes from catching the touches meant for the bench.
  street->SetActiveLine(town::LineType::Hero, false);
  const Vec2 bench{4.5f, 0.7f};
  // One second is too short to pick a piece up; the 2.1 seconds below are enough.
  Hold(bench, 1);
  EXPECT_EQ(street->mode(), Mode::idle);
  Hold(bench, 2.1f);
  ASSERT_EQ(street->mode(), Mode::furniture_selected);
  StepSeconds(1.5f);
  EXPECT_NEAR(CameraX(), 4.5f, 0.01f);

  // Dragging to the left moves the view to the right, here from 4.5 to 5.5. The piece in the
  // cursor goes along while the real one is hidden.
  Drag(OnScreen(bench), -32);
  ASSERT_EQ(street->mode(), Mode::furniture_moving);
  EXPECT_FALSE(Shown("back")[0]->GetNode().IsActive());
  StepSeconds(1);
  street->cursor->furniture->Set_VariationNext();
  // The stored place changes only when the move is confirmed.
  EXPECT_EQ(stored->gridPos, 7);

  EXPECT_TRUE(street->Mode_Move());
  // The new cells 9 to 13 overlap the old 7 to 11, so the piece's own former place must not count
  // as taken.
  EXPECT_EQ(stored->gridPos, 9);
  EXPECT_EQ(stored->variationIndex, 1);
  EXPECT_EQ(street->mode(), Mode::furniture_selecting);
  EXPECT_FALSE(street->cursor->furniture->prefab);

  StepSeconds(1);
  Tap({5.5f, 0.7f});
  EXPECT_EQ(street->mode(), Mode::furniture_selected);
  // A tap above the furniture hits nothing and drops the selection.
  Tap({5.5f, 4.5f});
  EXPECT_EQ(street->mode(), Mode::furniture_selecting);
}

TEST_F(Town, AListenerMayRemoveTheSelectedPiece) {
  Store(kBench, 10);
  Open();
  std::vector<Mode> heard;
  // Removing the piece changes the mode from inside the event for the earlier change, so the
  // listeners are called again before the first round is over.
  street->OnModeChanged.AddListener([&] { street->Mode_Remove(); });
  street->OnModeChanged.AddListener([&] { heard.push_back(street->mode()); });
  street->Set_Mode(town::ModeSetting_furniture_moving(Shown("back")[0]));

  // The second listener hears the inner change first and then the outer one, when the mode is
  // furniture_selecting already; it never sees furniture_moving.
  EXPECT_THAT(heard, testing::ElementsAre(Mode::furniture_selecting, Mode::furniture_selecting));
  EXPECT_TRUE(user->town->furniture.Get_List("back").empty());
  EXPECT_FALSE(street->cursor->furniture->prefab);
  // More frames show that nothing still reaches for the removed piece.
  StepFrames(2);
}

TEST_F(Town, AMissingTargetIsLoggedAndChangesNothing) {
  Open();
  log.Clear();
  street->Set_Mode(town::ModeSetting_furniture_adding(nullptr));
  EXPECT_FALSE(street->Mode_Add());
  street->Set_Mode(town::ModeSetting_furniture_moving(nullptr));
  EXPECT_FALSE(street->Mode_Move());
  street->Set_Mode(town::ModeSetting_actorplay_moving(nullptr));
  EXPECT_FALSE(street->Mode_MoveActor());
  StepFrames();
  // One line for each Set_Mode; the refused calls after them log nothing of their own.
  EXPECT_EQ(log.Text(),
            "targetSkin Cannot Be NULL!!!\ntargetObject Cannot Be NULL!!!\ntargetObject Cannot Be NULL!!!\n");
}

TEST_F(Town, IdleShowsEveryLineAgainButTheNpcsOfWhoeverHidThem) {
  using enum town::LineType;
  Store(kBench, 10);
  Open();
  street->Set_Mode(town::ModeSetting_furniture_selecting());
  street->Set_hideNpcOption(true);
  // The option does not take hold while furniture is being chosen, only on the return to idle.
  EXPECT_TRUE(street->IsLineActive(NPC));
  street->ToggleLine(Back_Furniture);
  EXPECT_FALSE(Shown("back")[0]->GetNode().IsActive());
  // Has to remove the pieces of a hidden line as well.
  street->Mode_RemoveAll();

  street->Set_Mode(town::ModeSetting_idle());
  EXPECT_FALSE(street->IsLineActive(NPC));
  EXPECT_TRUE(street->IsLineActive(Back_Furniture));
  EXPECT_EQ(street->furniture->Line("back")->ChildCount(), 0);
  EXPECT_TRUE(user->town->furniture.dic.empty());
}

TEST_F(Town, AKitchenIsTriedOnBeforeItIsStored) {
  Open();
  const auto* wooden = Skin<data_skin_element_facility>("facility.cook.wood.000");
  town_facility_element& kitchen = *street->facility->Element("cook");
  // Looks away first, to show that trying on a kitchen brings the view back to it at 0.
  LookAt(9);
  street->Set_Mode(town::ModeSetting_facility_changing(wooden));
  EXPECT_EQ(street->input->targetPos.x, 0);
  EXPECT_TRUE(street->cursor->facility->prefab);
  EXPECT_FALSE(kitchen.prefab_skin->GetNode().IsActive());
  // The cursor shows the new kitchen while the player's data still names the old one.
  EXPECT_FALSE(street->facility->isCurrentSkin(wooden));

  street->Mode_Facility_Change();
  EXPECT_FALSE(street->cursor->facility->prefab);
  EXPECT_TRUE(kitchen.prefab_skin->GetNode().IsActive());
  EXPECT_TRUE(street->facility->isCurrentSkin(wooden));
  // The new kitchen grows from nothing, and no frame has passed yet.
  EXPECT_EQ(kitchen.prefab_skin->GetNode().LocalScale(), Vec3(0));

  // Hides the kitchen in the middle of its growing; going idle shows it again and must give it its
  // full size.
  street->ToggleLine(town::LineType::Facility);
  street->Set_Mode(town::ModeSetting_idle());
  EXPECT_EQ(kitchen.prefab_skin->GetNode().Name(), wooden->name);
  EXPECT_EQ(kitchen.prefab_skin->GetNode().LocalScale(), Vec3(1)) << "shown again without popping in";
}

TEST_F(Town, TheKitchenSteamsAndItsCookShowsOffWhileCooking) {
  using State = town_skin_facility_cook::State;
  Open();
  auto& kitchen = *street->GetNode().GetBelow<town_skin_facility_cook>();
  const Node& steam = *kitchen.GetNode().Find("steam");
  kitchen.Set_State(State::cooking);
  StepFrames();
  EXPECT_TRUE(kitchen.animationHelper->IsPlayingAnimation("Cooking"));
  StepSeconds(9);
  // The cook's show ends by itself although the kitchen is still cooking.
  EXPECT_TRUE(kitchen.animationHelper->IsPlayingAnimation("Idle"));

  // Trying on another kitchen hides this one for a while, and it must still steam when it is back.
  street->Set_Mode(town::ModeSetting_facility_changing(Skin<data_skin_element_facility>("facility.cook.snow.000")));
  street->Set_Mode(town::ModeSetting_idle());
  StepFrames();
  EXPECT_TRUE(steam.IsActive());
  kitchen.Set_State(State::idle);
  StepFrames();
  EXPECT_FALSE(steam.IsActive());
}

TEST_F(Town, ASkinFollowsTheRulesOfEachBackground) {
  Open();
  // Four nodes, one for each kind of condition, all tied to the same background.
  const auto prefab = Template::FromText("skylight", R"({
    "town_skin_furniture_back": {
      "zCorrectionInfos": [{"backgroundName": "quay", "correctionAmount": 2}],
      "onOffInfos": [{"targetObjects": ["a"], "backgroundName": "quay", "onOffIfCondition": "OnIfEquals"},
                     {"targetObjects": ["b"], "backgroundName": "quay", "onOffIfCondition": "OffIfEquals"},
                     {"targetObjects": ["c"], "backgroundName": "quay", "onOffIfCondition": "OnIfNotEquals"},
                     {"targetObjects": ["d"], "backgroundName": "quay", "onOffIfCondition": "OffIfNotEquals"}]},
    "town_furniture_back_school_004_fixskyquad": {"skin": ".", "quads": ["sky"]},
    "town_furniture_back_school_004_parallax": {"quads": ["sky"]},
    "/a": {}, "/b": {}, "/c": {}, "/d": {},
    "/sky": {"SpriteRenderer": {"sprite": "town/shadow", "mode": "Stretched", "size": [6.4, 1.8]}}})");
  Node& skin = town_skin::Make<town_skin>(prefab.get(), street->GetNode(), *street).GetNode();
  const auto shown = [&] {
    std::string names;
    for (const char* name : {"a", "b", "c", "d"}) names += skin.FindChild(name)->IsActive() ? name : "";
    return names;
  };
  // The town does not start at the quay, so a and d are off, while b and c are on.
  EXPECT_EQ(shown(), "bc");
  StepFrames();
  Node& sky = *skin.FindChild("sky");
  const engine::Vec4 tiling = sky.Get<engine::SpriteRenderer>()->tiling;
  EXPECT_NEAR(tiling.x, 0.5f, 1e-3f);
  EXPECT_NEAR(tiling.y, 0.25f, 1e-3f);
  EXPECT_NEAR(tiling.z, 0.25f, 1e-3f);
  // Moves the skin in depth; the sky below it has to stay at 0 all the same.
  skin.SetLocalPosition({0, 0, 1});
  StepFrames();
  EXPECT_EQ(sky.WorldPosition().z, 0);

  street->background->ChangeBackGround(data::townBackground().Get_element("quay"));
  EXPECT_EQ(shown(), "ad");
  // 2 and not 3: the correction replaces the depth of 1 set above and is not added to it.
  EXPECT_EQ(skin.LocalPosition().z, 2);
  // Empties the world before the local template goes.
  engine::World::Reset();
}

TEST_F(Town, TakesAScreenshotOnlyInItsMode) {
  Open();
  EXPECT_FALSE(street->Mode_TakeScreenshot());
  // The refused call must not leave a picture behind either.
  EXPECT_FALSE(engine::files::Read(KervoShareScreenshot::tmpFilePath()));
  street->Set_Mode(town::ModeSetting_takescreenshot());
  EXPECT_TRUE(street->Mode_TakeScreenshot());
  EXPECT_TRUE(engine::files::Read(KervoShareScreenshot::tmpFilePath()));
}
