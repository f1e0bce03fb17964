// The manager's frame, its pause, and the deaths that it passes on.

#include "Scenes/fight/core/fight_manager.h"

#include "App/Main.h"
#include "App/Services/SmallServices.h"
#include "Data/Stages/FloorStyle.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/Characters.h"
#include "Scenes/fight/control/BehaviorManager.h"
#include "Scenes/fight/control/auto/fight_manager_auto.h"
#include "Scenes/fight/core/Cacher.h"
#include "Scenes/fight/core/CompanionManagers.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/Searcher.h"
#include "Scenes/fight/core/fight_manager_referee.h"
#include "Scenes/fight/core/fight_manager_resourceloader.h"
#include "Scenes/fight/core/fight_stage.h"
#include "Scenes/fight/core/healthbar/fight_healthbar.h"
#include "Scenes/fight/core/input/fight_input_heroActionInfoHolder.h"
#include "Scenes/fight/core/input/fight_manager_input.h"
#include "Scenes/fight/skills/fight_manager_globalskillcooltime.h"
#include "Scenes/fight/ui/FloorFinished.h"
#include "Scenes/fight/ui/fight_ui_blockinput.h"
#include "Scenes/fight/ui/fight_ui_wave.h"
#include "Scenes/fight/ui/fight_ui_worldEffectCooltime.h"
#include "Scenes/fight/ui/statistics/fight_statistics.h"
#include "Scenes/widgets/ui_rewardElement.h"
#include "Utilities/Prefabs/PrefabVarietyPooler.h"

// Carries a built fight from frame to frame. A normal frame moves the clock, lets the referee
// judge by the new step, updates the stage and the health bars, then steps the physics and reads
// the escape key; the late part ticks behaviorManager. What may run depends on fightState, which
// beginFight, the pause and the restart change here. Nothing of this runs until isBuilt is set at
// the end of building. Deaths come in by a call instead and go to the actor first, to the
// listeners last.
REGISTER_CLASS(fight_manager);

void fight_manager::Describe(Class<fight_manager>& c) {
  c.Base<Component>();
  c.Field("isTestMode", &fight_manager::testMode);
  c.Field("auto", &fight_manager::autoBattle);
  MEMBERS(prefabVarietyPooler, time, referee, resourceLoader, globalSkillCooltime, actors, input, worldeffect, spirit,
          cream, statistics, Fight_World_Parent, DamageTextPrefab);
  MEMBERS(UICam, Fight_UI_Parent, Fight_UI_Tutorial_Parent, Fight_UI_NarratorText, Fight_UI_BlockInput,
          Fight_UI_BlockInput_Image, ui_wave, OPTIONAL(ui_worldeffectCooltime), floorIntroUIAnimation,
          floorClearedUIAnimation, ui_stageReward, ui_button_pause, ui_popup_pause, ui_button_statistics,
          ui_popup_statistics);
  MEMBERS(OnClick_Pause, OnClick_Resume, OnClick_Restart, OnClick_Exit, OnClick_Statistics);
}

fight_manager::fight_manager() = default;
fight_manager::~fight_manager() = default;

void fight_manager::Created() {
  if (!ins) {
    ins = this;
    SetCurrent(this);
  }
  if (testMode) InitializeOnTestMode();
}

// Initialize changes the drag threshold, so leaving the fight puts it back. Test mode never set
// it, and Main may be absent by now.
void fight_manager::Disabled() {
  const Main* root = Main::ins();
  if (!testMode && root && root->dragThresholdHelper) root->dragThresholdHelper->ResetDragThreshold();
}

void fight_manager::Destroyed() {
  if (ins == this) ins = nullptr;
}

void fight_manager::Paused(bool paused) {
  if (paused && !escapeBlocked) OnClick_Pause();
}

// The escape key comes last, so a pause from it spares this frame's clock and physics but already
// holds back the late part.
void fight_manager::Frame() {
  if (!isBuilt) return;
  testMode ? UpdateOnTestMode() : UpdateNormal();
  UpdateEnginePhysics();
  ProcessEscapeKeyInput();
}

void fight_manager::UpdateOnTestMode() {
  time->UpdateTime();
  UpdateStage();
}

void fight_manager::UpdateNormal() {
  const data_floorstyle_element* floor = fightData->floorStyle;
  const bool beginsManually = floor && floor->fightBeginMode == FightBeginMode::Manual;
  // The exchange stands last, so a request is used up only when it can begin the fight. beginFight
  // sets playing at once, so the referee below watches from this same frame.
  if (fightState == state::before_start && beginsManually && std::exchange(canBeginFightManually, false)) beginFight();

  // The intro and the time after the verdict don't count as paused: the clock and the cooldowns
  // run on there.
  if (!IsPaused()) {
    time->UpdateTime();
    globalSkillCooltime->ManualUpdate(fight_deltaTime());
    if (ui_worldeffectCooltime) ui_worldeffectCooltime->ManualUpdate(fight_deltaTime());
  }

  if (IsPlaying()) {
    ShowPauseButton();
    const float step = fight_deltaTime();
    fightData->useDebugMonster() ? referee->WatchResult_Debug(step) : referee->WatchResult(step);
  } else {
    HidePauseButton();
  }

  UpdateStage();
  healthbarUpdater->ManualUpdate();
}

void fight_manager::UpdateStage() { stage->ManualUpdate(fight_deltaTime()); }

// Slow motion shortens the steps instead of making them rarer, and a late frame catches up in ten longer ones.
void fight_manager::UpdateEnginePhysics() {
  constexpr int kMostSteps = 10;
  if (IsPaused()) return;
  physicsSimulateTimer += fight_deltaTime();
  const float fixedStep = fight_timeScale() * engine::Physics::kFixedStep;
  // At scale 0 the ratio below would divide by zero; with an empty timer the step would stay 0 and
  // the loop would never end.
  if (fixedStep <= 0) return;

  // Late begins at eleven steps. If fixedStep were 0.02, a timer of 0.21 gives 10.5: ten steps of
  // 0.02, and 0.01 stays for the next frame. A timer of 0.25 gives 12.5: the step becomes 0.025,
  // and ten of them use it up, but for rounding.
  const bool isLate = physicsSimulateTimer / fixedStep >= kMostSteps + 1;
  const float step = isLate ? physicsSimulateTimer / kMostSteps : fixedStep;
  // The step is settled by now, so a listener that pauses or changes the scale affects later
  // frames, not the steps still due.
  while (physicsSimulateTimer >= step) {
    physicsSimulateTimer -= step;
    engine::Physics::Simulate(step);
    onUpdatePhysics.Invoke(step);
  }
}

void fight_manager::ProcessEscapeKeyInput() {
  if (!engine::Input::BackWentDown()) return;
  if (escapeBlocked) return Fight_UI_BlockInput->DoShake();
  // OnClick_Resume ignores anything but a pause, so during the intro or after the verdict the key
  // has no effect.
  IsPlaying() ? OnClick_Pause() : OnClick_Resume();
}

void fight_manager::LateFrame() {
  if (isBuilt && !testMode) LateUpdateNormal();
}

void fight_manager::LateUpdateNormal() {
  if (IsPaused()) return;
  // The cache is reset after the tick, so what was cached in this frame can still serve the
  // decisions.
  behaviorManager->Tick();
  cacher->ResetCache();
}

void fight_manager::BeginFightWithFloorIntro() {
  floorIntroUIAnimation->PerformShow({}, [this] { beginFight(); }, {});
}

void fight_manager::beginFight() {
  referee->StartWave();
  fightState = state::playing;
  onFightBegin.Invoke();
}

// Only from play: a second pause would keep the scale 0 for the resume, and one after the verdict could undo that.
void fight_manager::OnClick_Pause() {
  if (!IsPlaying()) return;
  lastFightState = std::exchange(fightState, state::player_pause);
  // At a scale of 2 the clock gets 0 and lastTimeScale keeps 2, which the resume puts back.
  lastTimeScale = std::exchange(time->fight_timeScale, 0);
  ui_popup_pause->SetActive(true);
  onFightPaused.Invoke();
}

void fight_manager::OnClick_Resume() {
  if (fightState != state::player_pause) return;
  fightState = lastFightState;
  time->fight_timeScale = lastTimeScale;
  ui_popup_pause->SetActive(false);
  onFightResume.Invoke();
}

// player_restart still counts as paused, so clock and physics rest until the scene changes, and
// resume, exit and a second restart are refused. The next scene gets the same FightData, where
// isRestart makes Initialize call OnRestart.
void fight_manager::OnClick_Restart() {
  if (fightState != state::player_pause) return;
  fightState = state::player_restart;
  fightData->isRestart = true;
  Main::ins()->ChangeScene("fight", fightData);
}

void fight_manager::OnClick_Exit() {
  if (fightState == state::player_restart) return;
  referee->OnFightCancelled();
  ui_popup_pause->SetActive(false);
}

// An actor that is no longer alive is passed over. The roster records an animate before the
// listeners hear of the death; MarkActorCorpse leaves out that record and is otherwise the same.
void fight_manager::MarkActorDying(fight_actor* actor, fight_actor* death_instigator) {
  if (!fight_actor::IsAlive(actor)) return;
  actor->OnActorDying(death_instigator);
  if (auto* animate = dynamic_cast<fight_actor_animate*>(actor)) actors->RegisterDiedAnimates(animate);
  AnnounceDeath(*actor);
}

void fight_manager::MarkActorCorpse(fight_actor* actor, fight_actor* death_instigator) {
  if (!fight_actor::IsAlive(actor)) return;
  actor->OnActorDying(death_instigator);
  AnnounceDeath(*actor);
}

void fight_manager::AnnounceDeath(fight_actor& actor) {
  if (dynamic_cast<fight_actor_animate_character_hero*>(&actor)) {
    input->heroActionInfoHolder->OnHeroDied(&actor);
  } else if (dynamic_cast<fight_actor_animate_character_monster*>(&actor)) {
    input->heroActionInfoHolder->OnMonsterDied(&actor);
  }
  OnActorDying.Invoke(&actor);
}

void fight_manager::killAllMonstersLeft() {
  for (fight_actor_animate* monster : actors->GetAllMonsters()) monster->Suicide();
}

void fight_manager::ShakeCamera(float force) {
  if (stage) stage->stage_camera->ShakeCamera(force);
}

void fight_manager::SetFloorLv(int lv) {
  fightData->SetFloorLv(lv);
  actors->OnMonsterLevelChanged();
}

// Brings back just the missing: with A, B and C in the party and B not standing, B alone is
// spawned.
void fight_manager::RespawnAllHeroes() {
  const Actors standing = actors->GetMainHeroes();
  for (const FightData::HeroData& member : fightData->heroes()) {
    const auto isThatHero = [&](const fight_actor_animate* actor) {
      const auto* character = dynamic_cast<const ICharacterActor*>(actor);
      return character && character->data_character() == member.hero;
    };
    if (std::none_of(standing.begin(), standing.end(), isThatHero)) actors->SpawnHero(member.hero, true);
  }
}

void fight_manager::RecoverAllHeroesHP() {
  for (fight_actor_animate* hero : actors->GetMainHeroes()) {
    hero->RestoreHealth(hero->hpHandler->hp_max(), true, true, false);
  }
}

// The blocker's node is itself the state that isInputBlocked reads. Calls aren't counted, so one
// UnBlockInputs undoes several. The escape key has its own flag.
void fight_manager::BlockInputs(bool showBlockedIcon) {
  Fight_UI_BlockInput->GetNode().SetActive(true);
  Fight_UI_BlockInput_Image->GetNode().SetActive(showBlockedIcon);
}

void fight_manager::UnBlockInputs() {
  Fight_UI_BlockInput->GetNode().SetActive(false);
  Fight_UI_BlockInput_Image->GetNode().SetActive(false);
}

bool fight_manager::isInputBlocked() const { return Fight_UI_BlockInput->GetNode().IsActiveSelf(); }

void fight_manager::ShowNarrator(std::string_view text) {
  Fight_UI_NarratorText->GetNode().SetActive(true);
  Fight_UI_NarratorText->SetText(text);
  // A blank line has no ground.
  if (auto* ground = Fight_UI_NarratorText->GetNode().Get<engine::Image>()) ground->SetEnabled(!text.empty());
}

void fight_manager::HideNarrator() {
  Fight_UI_NarratorText->SetText("");
  Fight_UI_NarratorText->GetNode().SetActive(false);
}

// UpdateNormal sets this button anew each frame from the state, so a call from elsewhere holds
// only until then.
void fight_manager::ShowPauseButton() { ui_button_pause->SetActive(true); }
void fight_manager::HidePauseButton() { ui_button_pause->SetActive(false); }
void fight_manager::ShowStatisticsButton() { ui_button_statistics->SetActive(true); }
void fight_manager::HideStatisticsButton() { ui_button_statistics->SetActive(false); }
void fight_manager::OnClick_Statistics() { ui_popup_statistics->SetActive(true); }
