// A stage of the epilogue introduces Dollop: the switch to his skills, and what they are. It is given only when the
// fight's data asks for it.
#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/tutorial/Motions.h"
#include "Scenes/fight/tutorial/fight_tutorial.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/fight/ui/skillbar/fight_ui_draggablebutton.h"
#include "Utilities/Screen/TutorialMask.h"
#include "Utilities/Widgets/ui_button.h"

using engine::RectTransform;

namespace {

constexpr std::string_view kMiddleSkill = "cream_targetattack";  // the other two stand at its sides
constexpr float kChoosingTimeScale = 0.1f;

RectTransform* CreamSwitch() {
  ui_button* button = fight_manager::ins->input->creamSkillToggleButton;
  return button && button->GetNode().IsActive() ? &button->GetRectTransform() : nullptr;
}

RectTransform* MiddleSkillButton() {
  const auto* button = fight_manager::ins->input->ui_activeskills->GetCasterSkillBtn(kMiddleSkill);
  return button ? &RectTransform::Of(button->GetNode()) : nullptr;
}

// From the button's lower edge up.
void OpenMaskOver(const RectTransform& button, TutorialMask& mask, float lowering, Vec2 size) {
  RectTransform& hole = mask.img_center->GetRectTransform();
  hole.SetPivot({0.5f, 0});
  hole.GetNode().SetWorldPosition(button.GetNode().WorldPosition());
  hole.SetAnchoredPosition(hole.AnchoredPosition() - Vec2(0, lowering));
  hole.SetSize(size);
}

}  // namespace

class fight_tutorial_ui_epilogue_usecream_000 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, targetBtn, toggleClickTextBalloon, toggleClickFinger, clickTextOffsetY, maskOffsetSize);

  Prompt prompt() const { return {&targetBtn->GetNode(), toggleClickTextBalloon.Get(), toggleClickFinger.Get()}; }

  Ref<ui_button> targetBtn;

 private:
  void InitializeUIs() override {
    RectTransform::LayOutNow();
    const RectTransform* toggle = CreamSwitch();
    if (!toggle) return;
    const Vec3 place = toggle->GetNode().WorldPosition();
    targetBtn->GetNode().SetWorldPosition(place);
    targetBtn->GetRectTransform().SetSize(toggle->Size());
    toggleClickTextBalloon->SetWorldPosition(place);
    toggleClickTextBalloon->SetLocalPosition(toggleClickTextBalloon->LocalPosition() + Vec3(0, clickTextOffsetY, 0));
    KeepOnScreen(*toggleClickTextBalloon);
    toggleClickFinger->SetWorldPosition(place);
    SetTutorialMaskPosToCreamToggleBtn(*toggle);
  }

  void SetTutorialMaskPosToCreamToggleBtn(const RectTransform& toggle) {
    OpenMaskOver(toggle, *tutorialMask, toggle.Size().y / 2, toggle.Size() + maskOffsetSize);
  }

  Ref<Node> toggleClickTextBalloon, toggleClickFinger;
  float clickTextOffsetY = 25;
  Vec2 maskOffsetSize{};
};
REGISTER_CLASS(fight_tutorial_ui_epilogue_usecream_000);

class fight_tutorial_ui_epilogue_usecream_001 : public fight_tutorial_ui {
 public:
  FIELDS(fight_tutorial_ui, clickNextBtn, talkballoon_1, talkballoon_2, talkballoonMoveUpperOffset);

  Ref<ui_button> clickNextBtn;
  Ref<Node> talkballoon_1, talkballoon_2;

 private:
  void InitializeUIs() override {
    const RectTransform* pivot = MiddleSkillButton();
    if (!pivot) return;
    for (const auto& balloon : {talkballoon_1, talkballoon_2}) {
      balloon->SetWorldPosition(pivot->GetNode().WorldPosition());
      const float above = pivot->Size().y / 2 + talkballoonMoveUpperOffset;
      balloon->SetLocalPosition(balloon->LocalPosition() + Vec3(0, above, 0));
      KeepOnScreen(*balloon);
    }
    SetTutorialMaskPosToSkillBtn(*pivot);
  }

  void SetTutorialMaskPosToSkillBtn(const RectTransform& button) {
    constexpr Vec2 kButtons(3.3f, 1.1f);
    OpenMaskOver(button, *tutorialMask, kButtons.y * button.Size().y / 2, button.Size() * kButtons);
  }

  float talkballoonMoveUpperOffset = 10;
};
REGISTER_CLASS(fight_tutorial_ui_epilogue_usecream_001);

class fight_tutorial_epilogue_usecream : public fight_tutorial {
 public:
  FIELDS(fight_tutorial, ui_prefab_epilogue_usecream_000, ui_prefab_epilogue_usecream_001);

  void Initialize() override {
    fight_tutorial::Initialize();
    fight_manager& fight = *fight_manager::ins;
    if (fight.fightData->GetMeta<float>(FightData::Key_Float_ShowPaellaTutorial) <= 0) {
      return StopTutorialAndUnblockInput();
    }
    ui_000_000 = MakeInterface<fight_tutorial_ui_epilogue_usecream_000>(ui_prefab_epilogue_usecream_000);
    ui_000_001 = MakeInterface<fight_tutorial_ui_epilogue_usecream_001>(ui_prefab_epilogue_usecream_001);
    ui_000_000->targetBtn->OnClick.Add(this, &fight_tutorial_epilogue_usecream::OnClick000);
    ui_000_001->clickNextBtn->OnClick.Add(this, &fight_tutorial_epilogue_usecream::OnClick001);
    fight.BlockInputs(true);
    AddSteps(this, &fight_tutorial_epilogue_usecream::tutorial_000, &fight_tutorial_epilogue_usecream::tutorial_001);
  }

 private:
  void OnClick000() { tuto_000_success = true; }
  void OnClick001() { (tuto_001_000_success ? tuto_001_001_success : tuto_001_000_success) = true; }

  static bool HasDollop() { return CreamSwitch() && MiddleSkillButton(); }

  // The switch.
  Routine tutorial_000() {
    fight_manager& fight = *fight_manager::ins;
    co_await UntilPlaying();
    if (!HasDollop()) co_return RestoreOnTutorialError();
    fight.BlockEscapeKey();
    ui_000_000->Show();
    fight.UnBlockInputs();
    HoldTime();
    co_await Dim(ui_000_000.Get());
    co_await Offer(ui_000_000->prompt());
    while (!tuto_000_success) co_await NextFrame();
    ui_000_000->Hide();
    fight.BlockInputs(true);
    fight.input->SwitchToChooseCreamSkill();
    HoldTime();
    co_await Wait(1);
  }

  // The skills. The fight then goes on slowly, for the player to choose one.
  Routine tutorial_001() {
    if (!tuto_000_success) co_return;
    fight_manager& fight = *fight_manager::ins;
    fight.BlockEscapeKey();
    ui_000_001->Show();
    co_await Dim(ui_000_001.Get());
    ShowWithPop(*ui_000_001->talkballoon_1);
    ui_000_001->clickNextBtn->GetNode().SetActive(true);
    while (!tuto_001_000_success) co_await NextFrame();
    ui_000_001->talkballoon_1->SetActive(false);
    ShowWithPop(*ui_000_001->talkballoon_2);
    while (!tuto_001_001_success) co_await NextFrame();
    ui_000_001->Hide();
    fight.UnblockEscapeKey();
    fight.UnBlockInputs();
    fight.time->LerpTimescale(kChoosingTimeScale);
  }

  const Template* ui_prefab_epilogue_usecream_000 = nullptr;
  const Template* ui_prefab_epilogue_usecream_001 = nullptr;
  Ref<fight_tutorial_ui_epilogue_usecream_000> ui_000_000;
  Ref<fight_tutorial_ui_epilogue_usecream_001> ui_000_001;
  bool tuto_000_success = false, tuto_001_000_success = false, tuto_001_001_success = false;
};
REGISTER_CLASS(fight_tutorial_epilogue_usecream);
