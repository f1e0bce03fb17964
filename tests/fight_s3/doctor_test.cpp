#include <algorithm>

#include "Engine/Physics/Physics.h"
#include "Engine/Sound/SoundSource.h"
#include "Scenes/fight/actors/s3/DoctorTrain.h"
#include "Scenes/fight/control/fight_actorcomp_control.h"
#include "Scenes/fight/skills/fight_actorcomp_skill.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/stages/s3/DoctorTrain.h"
#include "arena/SkillArena.h"

class DessertTrain : public SkillArena {
 protected:
  DessertTrain() {
    floor.prefab_background_path = "prefabs/scenes/fight/floorstyle/s3_008";
    floor.preload_object_codes = {"object_s3_trainmanager"};
  }

  fight_actor_animate_s3_train* Carriage(int i) {
    return Fight().globalVar->Get(S3_TRAINMANAGER_KEY)->trainCellInfos[i].trainCell;
  }
  std::vector<bool> CarriagesLeft() {
    std::vector<bool> left;
    for (int i = 0; i < 4; ++i) left.push_back(fight_actor::IsAlive(Carriage(i)));
    return left;
  }
  // It goes off at once.
  void Pill(float x) { Perform(Idle(Monster("monster_s3_doctorBomb", x)), "monster_s3_doctorBomb_auto_000"); }
  float LeftWall() { return dynamic_cast<fight_stage_s3_016&>(*Fight().stage).physicsBoundaryLeft->Bounds().XMax(); }
  bool Rattles() { return dynamic_cast<fight_stage_s3_016&>(*Fight().stage).trainRattleSFX->GetNode().IsActive(); }
};

TEST_F(DessertTrain, ACarriageTakesAllBehindItAndWhoeverStandsOnThem) {
  const auto heroes = Heroes({-6.6f, 2, 6.6f}, true);
  RunFrames(2);
  // Only what is made for it harms a carriage, however strong it is.
  Cast("shared_AOE", R"("widthField": 30, "durationField": 0.5, "effect_term": 0.1)", {.base = "area"});
  RunFor(1);
  EXPECT_EQ(Carriage(2)->hitCountCurrent, 0);

  Carriage(2)->hitCountCurrent = Carriage(2)->hitCountTotal() - 1;
  Pill(2.2f);
  RunFor(3);
  EXPECT_THAT(CarriagesLeft(), ElementsAre(false, false, false, true));
  EXPECT_TRUE(heroes[0]->isDead && heroes[1]->isDead && !heroes[2]->isDead);
  const Rect left = Fight().play_area_rect();
  EXPECT_NEAR(left.width, 2.8f, 0.01f);
  EXPECT_NEAR(left.XMax(), 8, 0.01f);
  EXPECT_NEAR(LeftWall(), left.x, 0.01f);
  EXPECT_TRUE(Rattles());

  Carriage(3)->hitCountCurrent = Carriage(3)->hitCountTotal() - 1;
  Pill(6.6f);
  RunFor(2);
  EXPECT_THAT(CarriagesLeft(), ElementsAre(false, false, false, false));
  EXPECT_NEAR(Fight().play_area_rect().width, 2.8f, 0.01f);
  EXPECT_FALSE(Rattles());
}

TEST_F(DessertTrain, ABlastStrikesAllHeroesUnderItButOneCarriage) {
  Heroes({0.2f, 1});
  RunFrames(2);
  Pill(0.3f);  // it reaches over the coupling between the second and the third
  RunFrames(3);
  EXPECT_THAT(Hits(), UnorderedElementsAre(HitOn(0), HitOn(1)));
  EXPECT_EQ(Carriage(1)->hitCountCurrent, 0);
  EXPECT_GT(Carriage(2)->hitCountCurrent, 0);
}

class DoctorSugarcoat : public SkillArena {
 protected:
  // Runs to the first treatment of his schedule, and counts it.
  fight_actor_animate* AtHisFirstTreatment() {
    auto* doctor = Monster("monster_s3_doctor", 0);
    treatments = 0;
    doctor->skill->A_OnSkillBegin.Add([this](fight_skill* skill) {
      if (skill->skillName() == "monster_s3_doctor_auto_000") ++treatments;
    });
    EXPECT_TRUE(RunUntil([this] { return treatments == 1; }, 10));
    return doctor;
  }

  int treatments = 0;
};

TEST_F(DoctorSugarcoat, BeginsATreatmentAgainThatIsBrokenOffEarly) {
  Heroes({-3});
  for (const auto& [after, begun] : {std::pair{0.1f, 2}, {1.0f, 1}}) {
    SCOPED_TRACE(after);
    auto* doctor = AtHisFirstTreatment();
    RunFor(after);
    doctor->skill->CancelSkill(true);
    RunFor(3);
    EXPECT_EQ(treatments, begun);
    doctor->GetNode().SetActive(false);
  }
}

TEST_F(DoctorSugarcoat, DoesNotTakeATreatmentForBrokenOffThatHeReplacesByItself) {
  Heroes({-3});
  auto* doctor = Monster("monster_s3_doctor", 0);
  RunFor(3);
  doctor->control->PlayStatus(status::CastSkill, doctor->skill->GetSkill("monster_s3_doctor_auto_000"));
  doctor->skill->A_OnSkillBegin.Add([this] { ++treatments; });
  RunFor(3);
  EXPECT_EQ(treatments, 1);
}

TEST_F(DoctorSugarcoat, BurstsHisIcingUnderEachHeroAndSoTwiceUnderTwoWhoStandTogether) {
  Heroes({-4, -3.5f, 4});
  auto* doctor = Idle(Monster("monster_s3_doctor", 0));
  RunFrames(2);
  Perform(doctor, "monster_s3_doctor_auto_000");
  RunFor(1.6f);
  EXPECT_THAT(Objects("monster_s3_doctor_auto_000"), SizeIs(testing::Ge(3u)));
  RunFor(2);
  std::vector<int> struck;
  for (const Hit& hit : Hits()) {
    if (hit.skill == "monster_s3_doctor_auto_000") struck.push_back(hit.hero);
  }
  EXPECT_THAT(struck, UnorderedElementsAre(0, 0, 1, 1, 2));
  EXPECT_THAT(Objects("monster_s3_doctor_auto_000"), IsEmpty());
}

TEST_F(DoctorSugarcoat, DropsEveryPillHoweverLongTheFramesAre) {
  for (const float frame : {kStep, 0.5f}) {
    SCOPED_TRACE(frame);
    step = frame;
    Heroes({0});
    auto* doctor = Monster("monster_s3_doctor", 0);
    RunFor(1);
    Perform(doctor, "monster_s3_doctor_auto_002");
    RunFor(5);
    const std::vector<Node*> pills = Objects("monster_s3_doctorBomb");
    ASSERT_THAT(pills, SizeIs(4));
    std::vector<float> xs;
    for (const Node* pill : pills) xs.push_back(pill->WorldPosition().x);
    EXPECT_THAT(xs, Pointwise(FloatNear(0.8f), {7.5f, 2.5f, -2.5f, -7.5f}));
    for (Node* pill : pills) pill->SetActive(false);
    doctor->GetNode().SetActive(false);
  }
}
