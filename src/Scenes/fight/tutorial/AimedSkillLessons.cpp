// Two floors introduce a troublemaker, and teach Minty's flower bed as the answer to it.
#include <algorithm>

#include "Data/Skills/SkillRecords.h"
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/kit/Field.h"
#include "Scenes/fight/tutorial/Motions.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Utilities/Screen/TutorialMask.h"
#include "Utilities/Widgets/ui_button.h"

// All that differs between the two lessons.
struct Troublemaker {
  std::string_view code;
  int lockedHeroes;  // from the first on
  float spotlightMargin;
  float castOffset, castWidth;  // the offset is towards the party

  bool Is(fight_actor_animate* actor) const { return actor->AsMonster() && actor->AsMonster()->characterCode == code; }
  fight_actor_animate* Spawned() const {
    for (fight_actor_animate* monster : fight_manager::ins->actors->GetAllMonsters()) {
      if (Is(monster)) return monster;
    }
    return nullptr;
  }
};

namespace {

constexpr Troublemaker kBomber{"monster_001_bossMushBomber", 3, 0.25f, 0.5f, 3};
constexpr Troublemaker kCrab{"monster_002_bossCrab", 4, 0.5f, 1, 4};
constexpr std::string_view kGardener = "hero_002";
constexpr std::string_view kFirstHeroes[] = {"hero_000", "hero_001", kGardener, "hero_003"};

float MeanX(const Actors& actors, auto counts) {
  float sum = 0, count = 0;
  for (fight_actor_animate* actor : actors) {
    if (!counts(actor)) continue;
    sum += X(actor);
    ++count;
  }
  return count > 0 ? sum / count : 0;
}

}  // namespace

class SpotlightInterface : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, talkballoon_1);

  bool initializeFailed() const { return isMonsterMissing; }
  // Its subject takes another step before time stands still.
  void LateFrame() override {
    if (fight_manager::ins->time->fight_timeScale > 0) InitializeUIs();
  }

  Ref<Node> talkballoon_1;

 protected:
  explicit SpotlightInterface(const Troublemaker& subject) : subject(subject) {}

 private:
  void InitializeUIs() override {
    const fight_actor_animate* monster = subject.Spawned();
    isMonsterMissing = !monster;
    if (!monster) return;
    const Rect body = monster->colliderholder->moveCollision()->Bounds();
    const float height = SlotPosition(monster, SlotType::Slot_Marker).y - monster->Position().y + 0.6f;
    SetMaskOverField({body.x - subject.spotlightMargin, body.y, body.width + 2 * subject.spotlightMargin, height});
    PlaceBalloon(*talkballoon_1, tutorialMask->img_center->GetRectTransform(), Side::Above);
  }

  const Troublemaker& subject;
  bool isMonsterMissing = false;
};
REGISTER_CLASS(SpotlightInterface);

class FlowerBedInterface : public AimedSkillInterface {
 public:
  FIELDS(AimedSkillInterface);

 protected:
  FlowerBedInterface(const Troublemaker& subject, Side castBalloonSide)
      : AimedSkillInterface(kGardener, castBalloonSide), subject(subject) {}

 private:
  void InitializeUIs() override {
    castTargetRect = CalculateCastTargetPos();
    AimedSkillInterface::InitializeUIs();
  }

  Rect CalculateCastTargetPos() const {
    const fight_manager& fight = *fight_manager::ins;
    const float monsters = MeanX(fight.actors->GetAllMonsters(), [this](auto* each) { return subject.Is(each); });
    const float heroes = MeanX(MainHeroesAlive(), [](auto*) { return true; });
    const float offset = heroes > monsters ? subject.castOffset : -subject.castOffset;
    return {monsters + offset - 1.5f, fight.ground_y() - 1, subject.castWidth, 9};
  }

  const Troublemaker& subject;
};
REGISTER_CLASS(FlowerBedInterface);

// The fight stays held between its two steps.
class FlowerBedLesson : public fight_tutorial {
 public:
  FIELDS(fight_tutorial);

  void Initialize() override {
    fight_tutorial::Initialize();
    spotlight = MakeInterface<SpotlightInterface>(spotlightPrefab);
    aiming = MakeInterface<FlowerBedInterface>(aimingPrefab);
    aiming->skillClickBtn->OnClick.Add(this, &FlowerBedLesson::OnClick001);
    aiming->skillCastBtn->OnClick.Add(this, &FlowerBedLesson::OnClick001);
    LockSkillButtons({kFirstHeroes, kFirstHeroes + subject.lockedHeroes});
    AddSteps(this, &FlowerBedLesson::tutorial_000, &FlowerBedLesson::tutorial_001);
  }

  const Template* spotlightPrefab = nullptr;
  const Template* aimingPrefab = nullptr;

 protected:
  explicit FlowerBedLesson(const Troublemaker& subject) : subject(subject) {}

 private:
  void OnClick001() { tuto_001_success = true; }

  static bool Hero002Alive() {
    return std::ranges::any_of(MainHeroesAlive(),
                               [](auto* hero) { return hero->AsHero() && hero->AsHero()->characterCode == kGardener; });
  }

  Routine GiveUp() {
    RestoreOnTutorialError();
    co_await WaitOutTheStage();
  }

  // Look who is here.
  Routine tutorial_000() {
    fight_manager& fight = *fight_manager::ins;
    co_await UntilPlaying();
    while (!subject.Spawned()) {
      if (fight.isFightDone()) co_return StopAllRoutines();
      if (IsStageEmpty()) co_return RestoreOnTutorialError();
      co_await NextFrame();
    }
    co_await Wait(1);
    fight.input->SwitchToNormal();
    fight.BlockEscapeKey();
    HoldTime();
    if (!Hero002Alive()) co_return co_await GiveUp();
    if (IsStageEmpty()) co_return RestoreOnTutorialError();
    spotlight->Show();
    if (spotlight->initializeFailed()) co_return RestoreOnTutorialError();
    fight.BlockInputs(true);
    co_await Dim(spotlight.Get());
    ShowWithPop(*spotlight->talkballoon_1);
    co_await Wait(4);
    spotlight->Hide();
    isHeld = true;
  }

  // Plant the bed in its way.
  Routine tutorial_001() {
    fight_manager& fight = *fight_manager::ins;
    if (!isHeld || !Hero002Alive() || IsStageEmpty()) co_return co_await GiveUp();
    UnlockSkillButtons();
    aiming->Show();
    fight.UnBlockInputs();
    co_await AskFor(aiming->ClickPrompt());
    if (!std::exchange(tuto_001_success, false)) co_return co_await GiveUp();
    aiming->ShowMask(false);
    aiming->ClickPrompt().Hide();
    if (!BeginAiming(kGardener)) co_return co_await GiveUp();

    co_await Wait(0.5f);
    fight.UnBlockInputs();
    aiming->SetTutorialMaskPosToSkillCastArea();
    co_await AskFor(aiming->CastPrompt());
    if (!tuto_001_success) co_return co_await GiveUp();
    aiming->Hide();
    CastAt(kGardener, aiming->castTargetRect.Center().x);
    fight.UnblockEscapeKey();
    co_await WaitOutTheStage();
  }

  // Until the decoy is touched, or there is nobody left to teach.
  Routine AskFor(Prompt prompt) {
    co_await Dim(aiming.Get());
    co_await Offer(prompt);
    while (!tuto_001_success && Hero002Alive()) co_await NextFrame();
  }

  const Troublemaker& subject;
  Ref<SpotlightInterface> spotlight;
  Ref<FlowerBedInterface> aiming;
  bool isHeld = false;  // the first step has come to its end, and left the fight to the second
  bool tuto_001_success = false;
};
REGISTER_CLASS(FlowerBedLesson);

// A lesson's three classes, under the names that its templates use.
#define FLOWER_BED_LESSON(number, subject, castBalloonSide)                                    \
  struct fight_tutorial_ui_##number##_000 : SpotlightInterface {                               \
    FIELDS(SpotlightInterface);                                                                \
    fight_tutorial_ui_##number##_000() : SpotlightInterface(subject) {}                        \
  };                                                                                           \
  struct fight_tutorial_ui_##number##_001 : FlowerBedInterface {                               \
    FIELDS(FlowerBedInterface);                                                                \
    fight_tutorial_ui_##number##_001() : FlowerBedInterface(subject, Side::castBalloonSide) {} \
  };                                                                                           \
  struct fight_tutorial_##number : FlowerBedLesson {                                           \
    static void Describe(Class<fight_tutorial_##number>& c) {                                  \
      c.Base<FlowerBedLesson>();                                                               \
      c.Field("ui_prefab_" #number "_000", &FlowerBedLesson::spotlightPrefab);                 \
      c.Field("ui_prefab_" #number "_001", &FlowerBedLesson::aimingPrefab);                    \
    }                                                                                          \
    fight_tutorial_##number() : FlowerBedLesson(subject) {}                                    \
  }

FLOWER_BED_LESSON(002, kBomber, Left);
REGISTER_CLASS(fight_tutorial_002);
REGISTER_CLASS(fight_tutorial_ui_002_000);
REGISTER_CLASS(fight_tutorial_ui_002_001);

FLOWER_BED_LESSON(003, kCrab, Right);
REGISTER_CLASS(fight_tutorial_003);
REGISTER_CLASS(fight_tutorial_ui_003_000);
REGISTER_CLASS(fight_tutorial_ui_003_001);
