#pragma once

#include "Scenes/outgame/window/seasons/DifficultyWindow.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Growth/GlobalStat.h"

// The window of one season's stages. `Given` is what it is opened with, whose `data` is the stage.
template <class Given>
class SeasonWindow : public DifficultyWindow {
 public:
  using InitData = Given;

  void Initialize(const Value& value) override;

 protected:
  using Season = outgame_ui_view_mainStory_Season;

  // Its name, and the map that it leads back to.
  SeasonWindow(const char* partyCode, const char* name, Season season, SettingOff::AfterWin afterWin = {})
      : DifficultyWindow(partyCode), name(name), season(season), afterWin(std::move(afterWin)) {}

  Given initData;

 private:
  int Get_ClearedDifficulty() const override;
  std::shared_ptr<FightData::SubOptions> SubOptions() const override;
  outgame::InitUIState ReturnState() const override;
  SettingOff::AfterWin AfterWin() const override { return afterWin; }

  const char* const name;
  const Season season;
  const SettingOff::AfterWin afterWin;
};

// A stage of the Sweet Clinic. Each of its difficulties has a floor and troubles of its own.
class outgame_ui_window_stageS3 : public SeasonWindow<outgame_ui_window_stageS3_InitData> {
 public:
  static void Describe(Class<outgame_ui_window_stageS3>& c);

  outgame_ui_window_stageS3() : SeasonWindow("s3", "stageS3", Season::s3, &SettingOff::LeaveWindowAndPage) {}

  Ref<engine::Text> text_fightInfo;
  PrefabPooler pooler_worldEffect;

 private:
  void OnChanged() override;
};

// A stage of the voyage.
class outgame_ui_window_stageS4 : public SeasonWindow<outgame_ui_window_stageS4_InitData> {
 public:
  static void Describe(Class<outgame_ui_window_stageS4>& c);

  outgame_ui_window_stageS4() : SeasonWindow("s4", "stageS4", Season::s4, &SettingOff::LeaveWindow) {}

  Ref<Node> tutorial_panel;
};

// The same places once more, against monsters that are as strong as the party and a share stronger.
class outgame_ui_window_stageS4Challenge : public SeasonWindow<outgame_ui_window_stageS4Challenge_InitData> {
 public:
  static void Describe(Class<outgame_ui_window_stageS4Challenge>& c);

  outgame_ui_window_stageS4Challenge() : SeasonWindow("s4Challenge", "stageS4Challenge", Season::s4) {}
  int Get_TargetMonsterLv() const override;

 private:
  void OnChanged() override;
  int Get_FirstDifficulty() const override { return Get_NextDifficulty(); }
  float StrengthOverParty() const;
};

// A stand on the high street of the fair.
class outgame_ui_window_stageEpilogueMain : public SeasonWindow<outgame_ui_window_stageEpilogueMain_InitData> {
 public:
  static void Describe(Class<outgame_ui_window_stageEpilogueMain>& c);

  outgame_ui_window_stageEpilogueMain()
      : SeasonWindow("epilogueMain", "stageEpilogueMain", Season::epilogue, &SettingOff::LeaveWindowAndPage) {}

  Ref<Node> tutorial_panel;

 private:
  std::function<void()> Complete(FightData::Given& fight) override;

  UserData::GlobalStat::StatDictionary statsWithTrial;
};

using outgame_ui_window_stageS3_difficulty_element = DifficultyElement;
using outgame_ui_window_stageS4_difficulty_element = DifficultyElement;
using outgame_ui_window_stageS4Challenge_difficulty_element = DifficultyElement;
using outgame_ui_window_stageEpilogueMain_difficulty_element = DifficultyElement;
