// The first boss: the skills stay locked until its stomp, which the lid is the answer to.
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_skill.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

constexpr std::string_view kLidBearer = "hero_000", kStomp = "monster_000_boss_auto_001";

bool IsStomping(const fight_actor& boss) {
  const fight_skill* skill = boss.skill->currentTimelineSkill();
  return skill && skill->skillName() == kStomp;
}

}  // namespace

class fight_tutorial_ui_001_000 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, skillClickBtn, skillClickTextBalloon, skillClickFinger);

  Prompt prompt() const { return {&skillClickBtn->GetNode(), skillClickTextBalloon.Get(), skillClickFinger.Get()}; }

  Ref<ui_button> skillClickBtn;

 private:
  void InitializeUIs() override {
    PlaceOverSkillButton(prompt(), kLidBearer);
    SetTutorialMaskPosToSkillBtn(kLidBearer);
  }

  Ref<Node> skillClickTextBalloon, skillClickFinger;
};
REGISTER_CLASS(fight_tutorial_ui_001_000);

class fight_tutorial_001 : public fight_tutorial {
 public:
  FIELDS(fight_tutorial, ui_prefab_001_000);

  void Initialize() override {
    fight_tutorial::Initialize();
    ui_001_000 = MakeInterface<fight_tutorial_ui_001_000>(ui_prefab_001_000);
    ui_001_000->skillClickBtn->OnClick.Add(this, &fight_tutorial_001::OnClick000);
    LockSkillButtons({kLidBearer, "hero_001"});
    AddSteps(this, &fight_tutorial_001::tutorial_000);
  }

 private:
  void OnClick000() { tuto_000_success = true; }

  Routine tutorial_000() {
    co_await UntilPlaying();
    const Use<fight_actor> boss = fight_manager::ins->actors->Get_firstBoss();
    while (fight_actor::IsAlive(boss) && !IsStomping(*boss)) co_await NextFrame();
    if (!fight_actor::IsAlive(boss)) co_return co_await RegretTheLesson();

    if (CanCast(kLidBearer)) {
      co_await TeachTheLid();
    } else {
      RestoreOnTutorialError();
    }
    while (fight_actor::IsAlive(boss)) co_await NextFrame();
    BlankNarrator();
    StopAllRoutines();
  }

  Routine TeachTheLid() {
    fight_manager& fight = *fight_manager::ins;
    HoldTime();
    co_await Wait(0.5f);
    fight.BlockEscapeKey();
    fight.input->SwitchToNormal();
    fight.time->SetTimescale(0);
    ui_001_000->Show();
    co_await Dim(ui_001_000.Get());
    UnlockSkillButtons();
    co_await Offer(ui_001_000->prompt());
    while (!tuto_000_success) co_await NextFrame();
    ui_001_000->Hide();
    ClickSkillButton(kLidBearer);
    fight.UnblockEscapeKey();
    ReleaseTime();
    StartRoutine(tutoComplimentCoroutine());
  }

  static Routine tutoComplimentCoroutine() {
    co_await Wait(1);
    Narrate("tutorial_001_001");
    co_await Wait(2);
    Narrate("tutorial_001_002");
    co_await Wait(3);
    BlankNarrator();
  }

  // The boss fell before it ever stomped.
  static Routine RegretTheLesson() {
    fight_manager::ins->killAllMonstersLeft();
    for (int line = 0; line < 4; ++line) {
      Narrate(Concat("tutorial_001_hidden_00", line));
      co_await Wait(2);
    }
  }

  const Template* ui_prefab_001_000 = nullptr;
  Ref<fight_tutorial_ui_001_000> ui_001_000;
  bool tuto_000_success = false;
};
REGISTER_CLASS(fight_tutorial_001);
