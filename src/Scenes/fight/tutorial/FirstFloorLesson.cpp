// The very first fight: tap to walk, drag to line up, tap a monster, cast a skill.
#include <algorithm>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Shapes.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Utilities/Widgets/ui_button.h"
#include "Utilities/Widgets/ui_button_draggable.h"

namespace {

constexpr Rect kWalkArea{-8, -2.5f, 4, 9};
constexpr float kWalkToX = -6, kFirstCastX = 6;
constexpr std::string_view kFirstCaster = "hero_001";

const CollisionInfo* LastBigMonstersBody() {
  const CollisionInfo* body = nullptr;
  for (fight_actor_animate* each : fight_manager::ins->actors->GetAllMonsters()) {
    const auto* monster = each->AsMonster();
    if (monster && monster->monsterType() == MonsterType::Big) body = monster->colliderholder->moveCollision();
  }
  return body;
}

}  // namespace

// Passes a drag on to the fight, kept within the lit area. A tap, or a drag as short as one, does nothing.
class fight_tutorial_ui_000_001_DraggableButton : public ui_button_draggable {
 public:
  FIELDS(ui_button_draggable);

  bool hasPassedDragOn = false;

 private:
  static fight_manager_input& Input() { return *fight_manager::ins->input; }
  static Vec3 OnField(Vec3 rawPos) { return fight_manager::ins->ScreenToFightWorldPos(Vec2(rawPos), false); }
  static Vec3 InWalkArea(Vec3 rawPos) {
    Vec3 pos = OnField(rawPos);
    pos.x = std::clamp(pos.x, kWalkArea.x, kWalkArea.XMax());
    return pos;
  }

  // The way that it shows must not shrink under the finger.
  void UpdateSize() override {}
  void OnBeginDrag(Vec3 rawPos) override {
    drag_begin_world_pos = OnField(rawPos);
    Input().OnDragBegin(drag_begin_world_pos);
  }
  void OnDrag(Vec3 rawPos) override { Input().OnDrag(InWalkArea(rawPos)); }
  void OnDragEnd(Vec3 rawPos) override {
    const Vec3 pos = InWalkArea(rawPos);
    if (std::abs(pos.x - drag_begin_world_pos.x) <= fight_manager_input::NORMAL_MODE_MIN_DRAG_DISTANCE) return;
    Input().OnDragEnd(pos);
    hasPassedDragOn = true;
  }
  void OnDragCancelled(Vec3 rawPos) override {
    if (fight_manager::ins) Input().OnDragCancelled(OnField(rawPos));
  }

  Vec3 drag_begin_world_pos{};
};
REGISTER_CLASS(fight_tutorial_ui_000_001_DraggableButton);

class fight_tutorial_ui_000_000 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, targetBtn, DescriptionBalloon, touchFinger);

  Prompt prompt() const { return {&targetBtn->GetNode(), DescriptionBalloon.Get(), touchFinger.Get()}; }

  Ref<ui_button> targetBtn;

 private:
  void InitializeUIs() override {
    SetMaskOverField(kWalkArea);
    PlaceOverField(prompt(), kWalkArea, Side::Right);
  }

  Ref<Node> DescriptionBalloon, touchFinger;
};
REGISTER_CLASS(fight_tutorial_ui_000_000);

class fight_tutorial_ui_000_001 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, dragInputButton, DescriptionBalloon, touchFinger);

  Prompt prompt() const { return {&dragInputButton->GetNode(), DescriptionBalloon.Get(), touchFinger.Get()}; }

  Ref<fight_tutorial_ui_000_001_DraggableButton> dragInputButton;

 private:
  void InitializeUIs() override {
    SetMaskOverField(kWalkArea);
    PlaceOverField(prompt(), kWalkArea, Side::Right);
  }

  Ref<Node> DescriptionBalloon, touchFinger;
};
REGISTER_CLASS(fight_tutorial_ui_000_001);

class fight_tutorial_ui_000_004 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, targetBtn, descriptionBalloon, touchFinger);

  Prompt prompt() const { return {&targetBtn->GetNode(), descriptionBalloon.Get(), touchFinger.Get()}; }
  bool initializeFailed() const { return isMonsterMissing; }

  Ref<ui_button> targetBtn;

 private:
  void InitializeUIs() override {
    const CollisionInfo* body = LastBigMonstersBody();
    isMonsterMissing = !body;
    if (!body) return;
    SetMaskOverField(body->Bounds());
    PlaceOverField(prompt(), body->Bounds(), Side::Left);
  }

  Ref<Node> descriptionBalloon, touchFinger;
  bool isMonsterMissing = false;
};
REGISTER_CLASS(fight_tutorial_ui_000_004);

class fight_tutorial_ui_000_006 : public AimedSkillInterface {
 public:
  FIELDS(AimedSkillInterface);

  fight_tutorial_ui_000_006() : AimedSkillInterface(kFirstCaster, Side::Left) {}
};
REGISTER_CLASS(fight_tutorial_ui_000_006);

// Input and back key are the lesson's from its first step until the skill has been cast.
class fight_tutorial_000 : public fight_tutorial {
 public:
  FIELDS(fight_tutorial, ui_prefab_000_000, ui_prefab_000_001, ui_prefab_000_004, ui_prefab_000_006);

  void Initialize() override {
    fight_tutorial::Initialize();
    ui_000_000 = MakeInterface<fight_tutorial_ui_000_000>(ui_prefab_000_000);
    ui_000_001 = MakeInterface<fight_tutorial_ui_000_001>(ui_prefab_000_001);
    ui_000_004 = MakeInterface<fight_tutorial_ui_000_004>(ui_prefab_000_004);
    ui_000_006 = MakeInterface<fight_tutorial_ui_000_006>(ui_prefab_000_006);
    ui_000_000->targetBtn->OnClick.Add(this, &Lesson::OnClick000);
    ui_000_004->targetBtn->OnClick.Add(this, &Lesson::OnClick004);
    ui_000_006->skillClickBtn->OnClick.Add(this, &Lesson::OnClick006);
    ui_000_006->skillCastBtn->OnClick.Add(this, &Lesson::OnClick006);
    Fight().BlockInputs(true);
    Fight().input->HideSkillButtons(true);
    AddSteps(this, &Lesson::tutorial_000, &Lesson::tutorial_001, &Lesson::tutorial_002, &Lesson::tutorial_004,
             &Lesson::tutorial_006, &Lesson::tutorial_007);
  }

 private:
  using Lesson = fight_tutorial_000;

  static fight_manager& Fight() { return *fight_manager::ins; }
  static const auto& HeroesToMove() { return Fight().input->heroActionInfoHolder->heroesToMove; }

  void OnClick000() { tuto_000_success = true; }
  void OnClick004() { tuto_004_success = true; }
  void OnClick006() { tuto_006_success = true; }

  bool IsDragged() const {
    // A hero who is alone cannot be spread out.
    if (Fight().actors->GetMainHeroesAliveCount() < 2) return ui_000_001->dragInputButton->hasPassedDragOn;
    return std::ranges::any_of(HeroesToMove(), [](const auto& order) {
      const Vec2 apart = order.place - HeroesToMove().front().place;
      return apart.x * apart.x + apart.y * apart.y >= 1e-10f;
    });
  }

  static void GoOnWithoutThePlayer(fight_tutorial_ui& ui) {
    ui.Hide();
    ReleaseTime();
    Fight().BlockInputs(true);
  }

  // Tap to walk.
  Routine tutorial_000() {
    co_await UntilPlaying();
    Fight().BlockEscapeKey();
    ui_000_000->Show();
    Fight().UnBlockInputs();
    HoldTime();
    co_await Dim(ui_000_000.Get());
    co_await Offer(ui_000_000->prompt());
    while (!tuto_000_success) co_await NextFrame();
    GoOnWithoutThePlayer(*ui_000_000);
    Fight().input->OnClick({kWalkToX, 0, 0});
    co_await Wait(3);
  }

  // Drag to line up.
  Routine tutorial_001() {
    ui_000_001->Show();
    Fight().UnBlockInputs();
    HoldTime();
    co_await Dim(ui_000_001.Get());
    co_await Offer(ui_000_001->prompt());
    while (!IsDragged()) co_await NextFrame();
    GoOnWithoutThePlayer(*ui_000_001);
    while (!HeroesToMove().empty()) co_await NextFrame();
    co_await Wait(2);
  }

  // Watch them fight.
  Routine tutorial_002() {
    Narrate("tutorial_000_002");
    co_await UntilNoMonsterLives();
    BlankNarrator();
    co_await Wait(2);
  }

  // Tap the big one.
  Routine tutorial_004() {
    co_await Wait(1);
    HoldTime();
    ui_000_004->Show();
    if (ui_000_004->initializeFailed()) co_return GoOnWithoutThePlayer(*ui_000_004);
    Fight().UnBlockInputs();
    co_await Dim(ui_000_004.Get());
    BlankNarrator();
    co_await Offer(ui_000_004->prompt());
    while (!tuto_004_success) co_await NextFrame();
    GoOnWithoutThePlayer(*ui_000_004);
    if (const CollisionInfo* body = LastBigMonstersBody()) Fight().input->OnClick({body->Center(), 0});
    BlankNarrator();
    co_await UntilNoMonsterLives();
    co_await Wait(1);
  }

  // Cast a skill.
  Routine tutorial_006() {
    Fight().input->ShowSkillButtons();
    bool isAiming = false;
    if (CanCast(kFirstCaster)) {
      co_await AskForTheButton();
      isAiming = BeginAiming(kFirstCaster);
    }
    if (!isAiming) {
      RestoreOnTutorialError();
      co_return co_await UntilNoMonsterLives();
    }
    co_await AskForThePlace();
    Fight().BlockInputs(true);
    ui_000_006->Hide();
    CastAt(kFirstCaster, kFirstCastX);
    co_await UntilNoMonsterLives();
    co_await Wait(2);
    Narrate("tutorial_000_006");
    Fight().UnBlockInputs();
    Fight().UnblockEscapeKey();
    co_await Wait(2);
  }

  Routine AskForTheButton() {
    HoldTime();
    co_await Wait(0.5f);
    ui_000_006->Show();
    Fight().UnBlockInputs();
    co_await Dim(ui_000_006.Get());
    co_await Offer(ui_000_006->ClickPrompt());
    while (!std::exchange(tuto_006_success, false)) co_await NextFrame();
    ui_000_006->ShowMask(false);
    ui_000_006->ClickPrompt().Hide();
  }

  Routine AskForThePlace() {
    co_await Wait(0.5f);
    Fight().UnBlockInputs();
    ui_000_006->SetTutorialMaskPosToSkillCastArea();
    co_await Dim(ui_000_006.Get());
    co_await Offer(ui_000_006->CastPrompt());
    while (!tuto_006_success) co_await NextFrame();
  }

  // Closing words.
  Routine tutorial_007() {
    co_await UntilNoMonsterLives();
    co_await Wait(1);
    Narrate("tutorial_000_007");
    co_await Wait(2);
    Narrate("tutorial_000_008");
    co_await Wait(2);
    Fight().HideNarrator();
    co_await Wait(1);
  }

  const Template* ui_prefab_000_000 = nullptr;
  const Template* ui_prefab_000_001 = nullptr;
  const Template* ui_prefab_000_004 = nullptr;
  const Template* ui_prefab_000_006 = nullptr;
  Ref<fight_tutorial_ui_000_000> ui_000_000;
  Ref<fight_tutorial_ui_000_001> ui_000_001;
  Ref<fight_tutorial_ui_000_004> ui_000_004;
  Ref<fight_tutorial_ui_000_006> ui_000_006;
  bool tuto_000_success = false, tuto_004_success = false, tuto_006_success = false;
};
REGISTER_CLASS(fight_tutorial_000);
