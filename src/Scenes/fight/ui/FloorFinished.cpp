#include "Scenes/fight/ui/FloorFinished.h"

#include "App/Main.h"
#include "App/Main_sound.h"
#include "Data/Characters/Character.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Skeleton.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/ui/DefeatAdvice.h"
#include "Scenes/fight/ui/skillbar/fight_ui_activeskills.h"
#include "Scenes/widgets/Outfit.h"
#include "User/Account/User.h"
#include "User/Stages/DailyBossS1.h"

DESCRIBE(FloorFinished, KervoDirector, animator, OnShowFinished, PlayTune, OnClick_Finish, OnClick_Defeat);

void FloorFinished::Initialize(const Value& data) {
  onClickBackToTown = nullptr;
  if (data.IsNone()) return;
  const auto trigger = data.As<std::string>();
  if (!trigger) return LogError("FloorFinished takes the name of a trigger");
  finishedUIToShow = *trigger;
}

void FloorFinished::PerformShow(Action onShowStart, Action onFinished, Action onCancelled) {
  onShowFinished = std::move(onFinished);
  onShowCancelled = std::move(onCancelled);
  if (onShowStart) onShowStart();
  const data_floorstyle_element* floor = fight_manager::ins->fightData->floorStyle;
  animator->SetBool("boss", floor && floor->isBoss);
  animator->SetBool("guarded", HasLostWhatItGuarded(*fight_manager::ins->fightData));
  if (!finishedUIToShow.empty()) animator->SetTrigger(finishedUIToShow);
}

void FloorFinished::OnShowFinished() {
  if (const Action finished = onShowFinished) finished();
}

// What still sounds of the fight's tune is gone in an eighth of a second, and not within one sample.
void FloorFinished::PlayTune(std::string_view bgmCode) { Main::ins()->Sound->FadeOut_BGM_AndPlay(bgmCode, 8); }

void FloorFinished::OnClick_Finish() {
  if (const Action back = onClickBackToTown) return back();
  const FightData::ReturnSceneInfo& home = fight_manager::ins->fightData->returnSceneInfo;
  Main::ins()->ChangeScene(home.sceneName, home.initData);
}

void FloorFinished::OnClick_Defeat() { Main::ins()->ChangeScene("outgame"); }

// Only marks the screen that ends a fight.
class fight_ui_floorFinished : public Component {
 public:
  static void Describe(Class<fight_ui_floorFinished>& c) { c.Base<Component>(); }
};
REGISTER_CLASS(fight_ui_floorFinished);

// The last of all the returning guests is full: that is more than a win.
class fight_ui_lastGuest : public Component {
 public:
  FIELDS(Component, usual, last);

  void Started() override {
    const fight_manager& fight = *fight_manager::ins;
    if (!dynamic_cast<const FightData::SubOptions_DailyBossS1*>(fight.fightData->subOptions.get())) return;
    if (fight.fightState != fight_manager::state::fight_success || !User::userData->dailyBossS1->Get_IsOver()) return;
    usual->SetActive(false);
    last->SetActive(true);
  }

 private:
  Ref<Node> usual, last;
};
REGISTER_CLASS(fight_ui_lastGuest);

// Whom a fight has taken off the field: nobody is beaten, they are hungry, or full. Who kept the skills back is told
// so.
class fight_ui_party : public Component {
 public:
  FIELDS(Component, seats, moods, onlyFallen, OPTIONAL(unusedSkills));

  void Started() override {
    if (unusedSkills) {
      unusedSkills->SetActive(fight_manager::ins->input->ui_activeskills->ShareLeftReady() > kTooLongReady);
    }
    const auto& party = fight_manager::ins->fightData->heroes();
    for (size_t i = 0; i < std::min(party.size(), seats.size()); ++i) {
      if (onlyFallen && IsStanding(*party[i].hero)) continue;
      seats[i]->SetRig(Outfit::Figure(*party[i].hero));
      seats[i]->Play(moods[i % moods.size()], true);
      seats[i]->Advance(0.7f * static_cast<float>(i));
    }
  }

 private:
  static constexpr float kTooLongReady = 1.0f / 3;

  static bool IsStanding(const data_character_element_hero& who) {
    return std::ranges::any_of(fight_manager::ins->actors->GetMainHeroesAlive(),
                               [&](fight_actor_animate* hero) { return hero->AsHero()->data_hero() == &who; });
  }

  std::vector<Ref<engine::Skeleton>> seats;
  std::vector<std::string> moods;
  bool onlyFallen = false;
  Ref<Node> unusedSkills;
};
REGISTER_CLASS(fight_ui_party);
