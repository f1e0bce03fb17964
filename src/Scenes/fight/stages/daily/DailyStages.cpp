// The floors that are visited every day, and their panels: the Stockpot, the returning guest and the mine.

#include "Scenes/fight/stages/daily/DailyStages.h"

#include <algorithm>
#include <cmath>

#include "Data/Economy/Global.h"
#include "Data/Language/Language.h"
#include "Data/Stages/Daily.h"
#include "Data/data.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/fight/actors/daily/Stockpot.h"
#include "Scenes/fight/core/Roster.h"
#include "Scenes/fight/core/SubOptions.h"
#include "Scenes/fight/core/fight_manager.h"
#include "Scenes/fight/stages/Gauges.h"
#include "User/Account/User.h"
#include "User/Growth/GlobalStat.h"
#include "User/Shop/Ads.h"
#include "User/Stages/DailyStage.h"
#include "Utilities/AppServices.h"
#include "Utilities/Text/BigNumToString.h"
#include "Utilities/Text/Format.h"

namespace {

// Null when there is no first boss, or when it is another kind of actor, because dynamic_cast
// yields null in both cases. Callers must test the result.
const fight_actor_animate_character_monster_daily_000* Stockpot() {
  return dynamic_cast<fight_actor_animate_character_monster_daily_000*>(fight_manager::ins->actors->Get_firstBoss());
}

// 3.25 gives 0.25, but a whole number gives 0, so a level that has just been completed draws as an
// empty bar and not as a full one.
float FractionOf(float level) { return level - std::floor(level); }

}  // namespace

DESCRIBE(fight_stage_daily, fight_stage_floor);

// Walks up from level 1 and stops at the first level whose targetHP is still above the damage, so
// the table must rise with the level. Damage that equals a target counts as having passed it. With
// targets of 100 and 250 and a maxLv of 3, 99 gives level 1, 100 gives level 2 and 250 gives level
// 3.
int fight_stage_daily::GetTargetLv(float accumulatedDamage) {
  const int maxLv = data::global().dailyStage_maxLv;
  for (int lv = 1; lv < maxLv; ++lv) {
    if (accumulatedDamage < data::dailyStage().Get_LvInfo(lv).targetHP) return lv;
  }
  return maxLv;
}

// Levels beyond dailyStage_maxLv get the last level's target, and level 0 or less gets 0. The
// latter lets Get_CurrentLvPercentage ask for the level below the first without a table entry for
// it.
float fight_stage_daily::GetAccumulateDamageForTargetLevel(int targetLevel) {
  const int lv = std::min(data::global().dailyStage_maxLv, targetLevel);
  return lv > 0 ? data::dailyStage().Get_LvInfo(lv).targetHP : 0;
}

// The whole part is the pot's level and the fraction is the damage's way between two neighbouring
// targets. At level 3, with targets of 250 for level 2 and 400 for level 3, a damage of 310 gives
// 60 / 150 = 0.4 and so 3.4.
float fight_stage_daily::Get_CurrentLvPercentage() {
  const auto* pot = Stockpot();
  if (!pot) return 1;
  const int lv = pot->damageLv();
  const float from = GetAccumulateDamageForTargetLevel(lv - 1), span = GetAccumulateDamageForTargetLevel(lv) - from;
  // Once both levels are capped to the same last entry the span is 0. The test avoids a division
  // by zero then and leaves the fraction at 0.
  const float way = span > 0 ? engine::Clamp01((pot->accumulatedDamage - from) / span) : 0;
  return std::clamp<float>(lv + way, 0, pot->maxLv + 1);
}

int fight_stage_daily::Get_MaxLv() {
  const auto* pot = Stockpot();
  return pot ? pot->maxLv : data::global().dailyStage_maxLv;
}

// Only completed levels count: 3.4 is cut to 3, and less 1 that makes 2 passed levels. Without a
// pot the level is 1, which asks for the reward of level 0.
double fight_stage_daily::Get_CurrentLvPercentageReward() {
  UserData& user = *User::userData;
  const float mult = user.globalStat->Get_total(UserData::GlobalStat::StatType::etherMult_exceptEtherPackage);
  return data::dailyStage().Get_RewardAmount(static_cast<int>(Get_CurrentLvPercentage()) - 1, user.ads->stat_rank,
                                             mult);
}

// This run against the best of the day, and the Aroma that it has won beyond that.
class fight_stage_ui_daily : public fight_stage_panel {
 public:
  FIELDS(fight_stage_panel, fillNew, fillOld, lvText, etherAnimPivot, etherText, etherBelowTextColor,
         etherOverTextColor, goal);

  void Initialize(fight_stage* parent) override {
    const FightData::SubOptions* kind = fight_manager::ins->fightData->subOptions.get();
    if (const auto* suboption_daily = dynamic_cast<const FightData::SubOptions_DailyStage*>(kind)) {
      const float best = suboption_daily->clearedLvPercentage();
      // The stage reports its reached level one lower than the gauge does, so 1 is added back
      // here: 2.4 becomes 3.4. A best of 0 stays 0, and since the gauge starts at 1, the first
      // frame already counts as beyond it.
      clearedLvPercentage = best == 0 ? 0 : best + 1;
      ether_clearedReward = suboption_daily->clearedReward();
      SetGoal(User::userData->dailyStage->Get_LastShownLv(), best > 0);
    } else if (!dynamic_cast<const FightData::SubOptions_Debug*>(kind)) {
      LogError("Wrong Suboption data...");
    }
    SetLvText(1);
    SetEtherText();
    fillNew->SetFillAmount(0);
    fillOld->SetFillAmount(FractionOf(clearedLvPercentage));
  }

  // The level is read once and handed to each step. lvBefore must be written last, because
  // CheckScoreBeated and the level text compare it with the new level to notice a rise.
  void ManualUpdate(float deltaTime) override {
    const float maxLv = fight_stage_daily::Get_MaxLv();
    const float current = std::min(fight_stage_daily::Get_CurrentLvPercentage(), maxLv);
    const bool isAtTop = current >= maxLv;
    const int lv = static_cast<int>(current);

    CheckScoreBeated(current, lv);
    if (levelToBeat > 0 && lv > levelToBeat) CheerForRecord();
    // At the top the old bar is forced full by passing a cleared level above the current one. The
    // new bar gets 0.9999, since the fraction of a whole level would be 0 and show it empty.
    SetFillOld(isAtTop ? lv + 1 : static_cast<int>(clearedLvPercentage), lv);
    UpdateCurrentLvPercentageUI(isAtTop ? 0.9999f : current, deltaTime);
    LerpEtherAmount();
    if (lv != lvBefore) SetLvText(lv);
    lvBefore = lv;
  }

 private:
  // The reward text jumps once when this run passes the best, and from then on with each new
  // level. Levels climbed below the old best stay quiet.
  void CheckScoreBeated(float current, int lv) {
    if (!scoreBeated && current > clearedLvPercentage) {
      scoreBeated = true;
      AnimateEtherText();
    }
    if (scoreBeated && lv > lvBefore) AnimateEtherText();
  }

  // On the first visit of a day there is only pride in it, and after that whatever lies beyond pays.
  void SetGoal(int lastLevel, bool isOfToday) {
    levelToBeat = lastLevel;
    goal->GetNode().SetActive(lastLevel > 0);
    const std::string& words = data_language::Get_element("label", isOfToday ? "stockpot.paysFrom" : "stockpot.last");
    // After a visit today the label names the first level that still pays: with 5 as the last
    // level it shows 6. A last level of 0 hides the label, and levelToBeat at 0 also keeps
    // CheerForRecord from running.
    goal->SetText(Format(words, isOfToday ? lastLevel + 1 : lastLevel));
  }

  void CheerForRecord() {
    // Clearing the level is what makes the cheer happen once, as ManualUpdate calls this only
    // while levelToBeat is above 0.
    levelToBeat = 0;
    goal->SetText(data_language::Get_element("label", "stockpot.record"));
    goal->SetColor(etherOverTextColor);
    engine::Tween::PunchScale(goal->GetNode(), Vec3(0.35f), 1, 10, 1);
    AppServices::Play_SFX("outgame/level_up");
  }

  void AnimateEtherText() {
    // A punch that is still running is completed first, so that quick successive levels do not
    // stack their scaling on the pivot.
    engine::Tween::CompleteAll(*etherAnimPivot);
    engine::Tween::PunchScale(*etherAnimPivot, 0.2f * etherText->GetNode().LocalScale(), 1, 10, 1);
  }

  // With a best of 3.4 the old bar is full on level 2, stands at 0.4 on level 3 and is empty from
  // level 4 on.
  void SetFillOld(int clearedLv, int lv) {
    fillOld->SetFillAmount(clearedLv < lv ? 0 : clearedLv > lv ? 1 : FractionOf(clearedLvPercentage));
  }

  void UpdateCurrentLvPercentageUI(float target, float deltaTime) {
    // Covers a share of the remaining way per frame: at 0.02 seconds that is a tenth, so 2.0 moves
    // to 2.05 when the target is 2.5. The eased value keeps its whole part, which makes the bar
    // wrap round to empty as it crosses a level.
    lvPercentageFrom += engine::Clamp01(deltaTime * 5) * (target - lvPercentageFrom);
    fillNew->SetFillAmount(FractionOf(lvPercentageFrom));
    // Ends the endless approach. A target below the shown value also lands here and is taken over
    // at once, which is how the 0.9999 of the top replaces a higher level.
    if (target - lvPercentageFrom <= 0.001f) lvPercentageFrom = target;
  }

  void LerpEtherAmount() {
    const double target = fight_stage_daily::Get_CurrentLvPercentageReward();
    // The shown amount never runs backwards; a target that is equal or lower leaves the text
    // untouched.
    if (target <= ether_now_lerped) return;
    ether_now_lerped += engine::Clamp01(Time::Delta() * 5) * (target - ether_now_lerped);
    if (target - ether_now_lerped <= 0.5) ether_now_lerped = target;
    SetEtherText();
  }

  void SetLvText(int lv) { lvText->SetText(Concat("<size=20>Lv </size>", lv)); }

  void SetEtherText() {
    // The counter climbs from 0 through what was already won, and only the surplus is shown. With
    // 120 cleared, 90 still reads 0 in the lower colour, and 150 reads 30 in the other.
    const double gain = ether_now_lerped - ether_clearedReward;
    etherText->SetText(BigNumToString::ToString_BigNum(std::max(gain, 0.0)));
    etherText->SetColor(gain > 0 ? etherOverTextColor : etherBelowTextColor);
  }

  Ref<engine::Image> fillNew, fillOld;
  Ref<engine::Text> lvText, etherText, goal;
  Ref<Node> etherAnimPivot;
  Color etherBelowTextColor, etherOverTextColor;

  double ether_now_lerped = 0, ether_clearedReward = 0;
  float clearedLvPercentage = 0, lvPercentageFrom = 1;
  int lvBefore = 0, levelToBeat = 0;
  bool scoreBeated = false;
};
REGISTER_CLASS(fight_stage_ui_daily);

// What the gauge shows is paid at the fight's end only: whoever is about to leave learns that before.
class fight_ui_leavingNote : public Component {
 public:
  FIELDS(Component, note);

  void Started() override {
    const auto& kind = fight_manager::ins->fightData->subOptions;
    // Decided once at the start: the note stays hidden if the fight has no suboptions or is one
    // that can be won or lost.
    note->SetActive(kind && !kind->isWonOrLost());
  }

 private:
  Ref<Node> note;
};
REGISTER_CLASS(fight_ui_leavingNote);

class fight_stage_dailyBossS1 : public fight_stage_timed {
 public:
  FIELDS(fight_stage_timed);
};
REGISTER_CLASS(fight_stage_dailyBossS1);

// A birthday candle that burns down.
class fight_stage_ui_dailyBossS1 : public TimeLeftPanel {
 public:
  FIELDS(TimeLeftPanel);

 private:
  void OnFightBegin_LerpGlowFinished() override {
    holder_glow->StartPingpong(0.95f, 0.05f, 1);
    fillTime_glow->StartPingpong(0.8f, 0.2f, 1);
  }
};
REGISTER_CLASS(fight_stage_ui_dailyBossS1);

// The drill's health, and a cart that rolls home in the minute that it must last.
class fight_stage_ui_mining : public IntroGaugePanel {
 public:
  FIELDS(IntroGaugePanel, fillHP, miningCart);

  void Initialize(fight_stage* parent) override {
    // ManualUpdate reads parentStage without a test, so this panel must only be used with a
    // fight_stage_mining.
    parentStage = dynamic_cast<fight_stage_mining*>(parent);
    // The starting X has to be read before anything moves the cart, because OnTimeShown derives
    // each later position from it.
    miningCartInitialX = miningCart->AnchoredPosition().x;
    fillHP->SetFillAmount(1);
    IntroGaugePanel::Initialize(parent);
  }

  void ManualUpdate(float deltaTime) override {
    // Until then the statistics know of no drill.
    if (fight_manager::ins->fightState == fight_manager::state::before_start) return;
    gauge::Ease(*fillHP, gauge::DefenceHealthLeft(), deltaTime);
    UpdateTimeUI(deltaTime, parentStage->currentDefenceTime, fight_stage_mining::DEFENCE_TIME);
  }

 private:
  // A fill of 1 leaves the cart at its starting X, 0.5 puts it halfway and 0 brings it to X 0. An
  // initial X of 400 thus becomes 200 at half time.
  void OnTimeShown(float fill) override { gauge::SetX(*miningCart, fill * miningCartInitialX); }

  Ref<engine::Image> fillHP;
  Ref<engine::RectTransform> miningCart;

  Ref<fight_stage_mining> parentStage;
  float miningCartInitialX = 0;
};
REGISTER_CLASS(fight_stage_ui_mining);
