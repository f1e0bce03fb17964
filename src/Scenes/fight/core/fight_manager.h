#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Presentation/FightContext.h"
#include "Scenes/fight/core/FightClock.h"
#include "Scenes/fight/core/FightData.h"
#include "Scenes/fight/core/FightEvents.h"
#include "Scenes/fight/core/FightTypes.h"
#include "Scenes/fight/core/Variables.h"
#include "Utilities/Math/KervoPivot.h"
#include "Utilities/Prefabs/IPrefabInitializable.h"

namespace engine {
class BoxCollider2D;
class Camera;
class Image;
class RectTransform;
class Text;
}  // namespace engine
namespace FightAutoAI {
class fight_manager_auto;
}
class BehaviorManager;
class FloorFinished;
class KervoDirector;
struct RewardResult;
class fight_manager_actor;
class fight_manager_cream;
class fight_manager_globalskillcooltime;
class fight_manager_input;
class fight_manager_referee;
class fight_manager_resourceloader;
class fight_manager_spirit;
class fight_manager_util_actorsearcher;
class fight_manager_util_cacher;
class fight_manager_util_healthbarupdater;
class fight_manager_worldeffect;
class fight_stage;
class fight_statistics;
class fight_tutorial;
class fight_ui_blockinput;
class fight_ui_wave;
class fight_ui_worldEffectCooltime;
class ui_rewardResult_viewer;

// The root of the scene "fight". It builds the fight from its FightData, keeps its state, drives what must happen in
// order each frame, and ends it exactly once. Everything that exists once in a fight hangs here and dies with it.
class fight_manager final : public Component, public IPrefabInitializable, public FightContext {
 public:
  using FightData = ::FightData;
  using Phase = FightContext::Phase;
  enum class state { before_start, playing, fight_success, fight_fail, player_pause, player_restart };

  static constexpr int kFrameOrder = FrameStep::kFight;
  static constexpr int kLateOrder = LateStep::kFightDecisions;

  // None outside a fight. While the scene is destroyed it lasts until every component has been disabled.
  static inline fight_manager* ins = nullptr;

  static void Describe(Class<fight_manager>& c);

  fight_manager();
  ~fight_manager() override;

  // Takes a shared FightData.
  void Initialize(const Value& value) override;

  bool IsPlaying() const { return fightState == state::playing; }
  bool IsPaused() const { return fightState == state::player_pause || fightState == state::player_restart; }
  bool isFightDone() const { return fightState == state::fight_success || fightState == state::fight_fail; }

  float fight_deltaTime() const override { return time->fight_deltaTime(); }
  float fight_timeScale() const override { return time->fight_timeScale; }
  Phase phase() const override { return IsPlaying() ? Phase::Playing : IsPaused() ? Phase::Paused : Phase::Other; }
  bool isTestMode() const override { return testMode; }
  void ShakeCamera(float force) override;
  PrefabVarietyPooler* effectPooler() override { return prefabVarietyPooler.Get(); }

  // The course of the fight.
  void beginFight();
  void BeginFightWithFloorIntro();
  void BeginFightManually() { canBeginFightManually = true; }
  void OnRefereeJudgedPlayerWin(bool killAllMonsters) { successFight(killAllMonsters); }
  void OnRefereeJudgedPlayerLose() { failFight(); }
  void killAllMonstersLeft();
  void OnClick_Pause();
  void OnClick_Resume();
  void OnClick_Restart();
  void OnClick_Exit();
  void OnFloorClear_BackToTownButtonClick();

  // Deaths. A corpse stays in its group.
  void MarkActorDying(fight_actor* actor, fight_actor* death_instigator);
  void MarkActorCorpse(fight_actor* actor, fight_actor* death_instigator);
  template <class T, class Method>
  void AddOnActorDyingCallback(T* object, Method method) {
    OnActorDying.Add(object, method);
  }
  template <class T, class Method>
  void RemoveOnActorDyingCallback(T* object, Method method) {
    OnActorDying.Remove(object, method);
  }
  // At most once, and last.
  template <class T, class Method>
  void AddOnPhysicsUpdate(T* object, Method method) {
    onUpdatePhysics.Remove(object, method);
    onUpdatePhysics.Add(object, method);
  }
  template <class T, class Method>
  void RemoveOnPhysicsUpdate(T* object, Method method) {
    onUpdatePhysics.Remove(object, method);
  }

  void SetFloorLv(int lv);
  // Aids for developers; the last three do nothing.
  void Debug_LevelUpFloor() { SetFloorLv(fightData->monsterLv + 1); }
  void RespawnAllHeroes();
  void RecoverAllHeroesHP();
  void Godmode_KillRandomMonster() {}
  void Godmode_SuccessFight() {}
  void Godmode_FailFight() {}

  // The interface.
  void BlockInputs(bool showBlockedIcon);
  void UnBlockInputs();
  bool isInputBlocked() const;
  void BlockEscapeKey() { escapeBlocked = true; }
  void UnblockEscapeKey() { escapeBlocked = false; }
  void ShowNarrator(std::string_view text);
  void HideNarrator();
  void ShowPauseButton();
  void HidePauseButton();
  void ShowStatisticsButton();
  void HideStatisticsButton();
  void OnClick_Statistics();

  // The field, in metres. The stage may move its play area at any time. `ground_y()` comes with FightContext.
  engine::BoxCollider2D* play_area() const;
  Rect play_area_rect() const override;
  float play_area_z() const override;
  Vec3 GetPlayAreaPosOfPivot(KervoPivot pivot) const;
  Vec3 ClampWorldPosToPlayArea(Vec3 world_pos) const;
  float ClampWorldXToPlayArea(float world_x) const;
  Vec3 SnapPosInsidePlayarea(Vec3 pos) const { return ClampWorldPosToPlayArea(pos); }
  // Moved, never resized; one that is too large ends at the area's right or upper edge.
  Rect SnapRectInsidePlayArea(Rect rect) const;
  Vec3 ScreenToFightWorldPos(Vec2 screen_pos, bool clamp_to_play_area) const override;
  Vec3 ScreenToFightWorldPos(Vec2 screen_pos, float input_z, bool clamp_to_play_area) const;

  // From the field to `Fight_UI_Parent`, in its units from its lower left corner.
  static Vec2 GetFightUICanvasPosFrom(Vec3 worldPos);
  static Vec2 GetFightUICanvasSizeFrom(const Rect& worldRect);
  static Rect GetFightUICanvasRectFrom(const Rect& worldRect);
  static Vec2 GetAnchorCanvasPos(Vec2 anchorCenter);
  static Vec2 GetAnchorCanvasPos(Vec2 anchorMin, Vec2 anchorMax);
  static void SetRTToWorldRect(engine::RectTransform& rectTransform, const Rect& worldRect);
  static void SetUIRightOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot);
  static void SetUILeftOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot);
  static void SetUIUpperOfPivot(engine::RectTransform& target, const engine::RectTransform& pivot);

  void Created() override;
  void Frame() override;
  void LateFrame() override;
  void Paused(bool paused) override;
  void Disabled() override;
  void Destroyed() override;

  std::shared_ptr<FightData> fightData;
  state fightState = state::before_start;
  Rect initial_play_area_rect{};
  bool escapeBlocked = false;

  Event<> onFightBegin, onFightPaused, onFightResume;
  Event<bool> onFightFinished;  // true: won
  Event<fight_actor*> OnActorDying;
  Event<float> onUpdatePhysics;  // after each step of the rigid bodies, with its length

  // Made for each fight.
  Ref<fight_stage> stage;
  Ref<fight_tutorial> tutorial;  // on a lesson's floor
  std::unique_ptr<fight_manager_globalvar> globalVar;
  std::unique_ptr<fight_manager_util_actorsearcher> actorSearcher;
  std::unique_ptr<fight_manager_util_smartguide> smartGuide;
  std::unique_ptr<fight_manager_util_cacher> cacher;
  std::unique_ptr<fight_manager_util_event> eventHandler;
  std::unique_ptr<fight_manager_util_healthbarupdater> healthbarUpdater;
  std::unique_ptr<BehaviorManager> behaviorManager;

  // Set by the scene's template.
  Ref<PrefabVarietyPooler> prefabVarietyPooler;
  Ref<fight_manager_time> time;
  Ref<fight_manager_referee> referee;
  Ref<fight_manager_resourceloader> resourceLoader;
  Ref<fight_manager_globalskillcooltime> globalSkillCooltime;
  Ref<fight_manager_actor> actors;
  Ref<fight_manager_input> input;
  Ref<fight_manager_worldeffect> worldeffect;
  Ref<fight_manager_spirit> spirit;
  Ref<fight_manager_cream> cream;
  Ref<FightAutoAI::fight_manager_auto> autoBattle;  // "auto" in the template; gone unless the fight has auto options
  Ref<fight_statistics> statistics;
  Ref<Node> Fight_World_Parent;
  const Template* DamageTextPrefab = nullptr;

  Ref<engine::Camera> UICam;
  Ref<engine::RectTransform> Fight_UI_Parent;
  Ref<Node> Fight_UI_Tutorial_Parent;
  Ref<engine::Text> Fight_UI_NarratorText;
  Ref<fight_ui_blockinput> Fight_UI_BlockInput;
  Ref<engine::Image> Fight_UI_BlockInput_Image;
  Ref<fight_ui_wave> ui_wave;
  Ref<fight_ui_worldEffectCooltime> ui_worldeffectCooltime;  // may be none
  Ref<KervoDirector> floorIntroUIAnimation;
  Ref<FloorFinished> floorClearedUIAnimation;
  Ref<ui_rewardResult_viewer> ui_stageReward;
  Ref<Node> ui_button_pause, ui_popup_pause, ui_button_statistics, ui_popup_statistics;

 private:
  // fight_manager_building.cpp
  void ResetForNewFight();
  void InitializeOnTestMode();
  void initialize_floorstyle();
  void initialize_heroes();
  void initialize_spirits();
  void initialize_creams();
  void initialize_worldeffect();
  void TrySpawnDefenceObject();
  void TrySpawnPreloadObjects();
  void PreloadMonsters();
  void PreloadMonsters_Debug();
  void InitializeInputReceiver();
  void InitializeTutorial();
  void InitializeAuto();

  void UpdateNormal();
  void UpdateOnTestMode();
  void LateUpdateNormal();
  void UpdateStage();
  void UpdateEnginePhysics();
  void ProcessEscapeKeyInput();
  void AnnounceDeath(fight_actor& actor);

  // fight_manager_ending.cpp
  void successFight(bool killAllMonsters);
  void failFight();
  std::optional<RewardResult> ClearAndGetRewardResult();
  std::optional<RewardResult> FailAndGetRewardResult();
  std::string_view JudgeFloorFinishedTrigger(const std::optional<RewardResult>& rewardResult) const;
  void ShowFloorFinished(std::optional<RewardResult> rewardResult);
  void HandBackToThePlayer();

  bool testMode = false;  // "isTestMode" in the template
  bool isBuilt = false;
  bool canBeginFightManually = false;
  float physicsSimulateTimer = 0;
  state lastFightState = state::playing;
  float lastTimeScale = 1;
};
