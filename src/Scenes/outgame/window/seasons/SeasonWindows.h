#pragma once

#include "Scenes/outgame/window/seasons/DifficultyWindow.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Growth/GlobalStat.h"

class ui_monsterCombatPower;

// A stage of the Sweet Clinic. Each of its difficulties has a floor and troubles of its own.
class outgame_ui_window_stageS3 : public DifficultyWindow {
 public:
  using InitData = outgame_ui_window_stageS3_InitData;

  static void Describe(Class<outgame_ui_window_stageS3>& c);

  outgame_ui_window_stageS3() : DifficultyWindow("s3") {}
  void Initialize(const Value& value) override;

  Ref<engine::Text> text_fightInfo;
  PrefabPooler pooler_worldEffect;

 private:
  void OnChanged() override;
  int Get_ClearedDifficulty() const override;
  std::shared_ptr<FightData::SubOptions> SubOptions() const override;
  outgame::InitUIState ReturnState() const override;
  SettingOff::AfterWin AfterWin() const override { return &SettingOff::LeaveWindowAndPage; }

  InitData initData;
};

// A stage of the voyage.
class outgame_ui_window_stageS4 : public DifficultyWindow {
 public:
  using InitData = outgame_ui_window_stageS4_InitData;

  static void Describe(Class<outgame_ui_window_stageS4>& c);

  outgame_ui_window_stageS4() : DifficultyWindow("s4") {}
  void Initialize(const Value& value) override;

  Ref<Node> tutorial_panel;

 private:
  int Get_ClearedDifficulty() const override;
  std::shared_ptr<FightData::SubOptions> SubOptions() const override;
  outgame::InitUIState ReturnState() const override;
  SettingOff::AfterWin AfterWin() const override { return &SettingOff::LeaveWindow; }

  InitData initData;
};

// The same places once more, against monsters that are as strong as the party and a share stronger.
class outgame_ui_window_stageS4Challenge : public DifficultyWindow {
 public:
  using InitData = outgame_ui_window_stageS4Challenge_InitData;

  static void Describe(Class<outgame_ui_window_stageS4Challenge>& c);

  outgame_ui_window_stageS4Challenge() : DifficultyWindow("s4Challenge") {}
  void Initialize(const Value& value) override;
  int Get_TargetMonsterLv() const override;

 private:
  void OnChanged() override;
  int Get_ClearedDifficulty() const override;
  int Get_FirstDifficulty() const override { return Get_NextDifficulty(); }
  std::shared_ptr<FightData::SubOptions> SubOptions() const override;
  outgame::InitUIState ReturnState() const override;
  float StrengthOverParty() const;

  InitData initData;
};

// A stand on the high street of the fair.
class outgame_ui_window_stageEpilogueMain : public DifficultyWindow {
 public:
  using InitData = outgame_ui_window_stageEpilogueMain_InitData;

  static void Describe(Class<outgame_ui_window_stageEpilogueMain>& c);

  outgame_ui_window_stageEpilogueMain() : DifficultyWindow("epilogueMain") {}
  void Initialize(const Value& value) override;

  Ref<Node> tutorial_panel;

 private:
  int Get_ClearedDifficulty() const override;
  std::shared_ptr<FightData::SubOptions> SubOptions() const override;
  outgame::InitUIState ReturnState() const override;
  SettingOff::AfterWin AfterWin() const override { return &SettingOff::LeaveWindowAndPage; }
  std::function<void()> Complete(FightData::Given& fight) override;

  InitData initData;
  UserData::GlobalStat::StatDictionary statsWithTrial;
};

using outgame_ui_window_stageS3_difficulty_element = DifficultyElement;
using outgame_ui_window_stageS4_difficulty_element = DifficultyElement;
using outgame_ui_window_stageS4Challenge_difficulty_element = DifficultyElement;
using outgame_ui_window_stageEpilogueMain_difficulty_element = DifficultyElement;

// The clinic's guest of the week. The window belongs to the week that it was opened for, and closes with it.
class outgame_ui_window_weeklyBossS3 : public Observer_MultiRefresher_NeedInitialize,
                                       public IPrefabInitializable,
                                       public IOn_Esc {
 public:
  using InitData = outgame_ui_window_weeklyBossS3_InitData;

  static void Describe(Class<outgame_ui_window_weeklyBossS3>& c);

  void Initialize(const Value& value) override;
  void OnClick_StartFight();
  void On_Esc() override { GetNode().SetActive(false); }

  Ref<engine::Image> img_monsterIcon;
  Ref<engine::Text> text_monsterName;
  Ref<ui_monsterCombatPower> monsterCP;
  PrefabPooler pooler_reward;
  Ref<ui_partySelector> partySelector;
  Ref<Node> text_noParty, obj_isCleared, tutorialPanel;

 private:
  void Set_refreshers() override;
  void OnChanged() override;

  std::optional<InitData> initData;
};
