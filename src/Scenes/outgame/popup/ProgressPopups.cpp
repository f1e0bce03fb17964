/*
 * Draws the popup in which advert experience runs into its bar, and the popup of a collection card
 * with its opened options. The first runs a routine that recomputes level and remainder each frame
 * and closes the popup itself if no level was gained. The second pools one text line for each
 * opened option and can reopen the collection selector on closing.
 */
#include "Scenes/outgame/popup/ProgressPopups.h"

#include <algorithm>
#include <cmath>

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "User/Account/User.h"
#include "User/Shop/Ads.h"
#include "Utilities/Math/Easing.h"

DESCRIBE(outgame_ui_popup_adsLv, outgame_ui_popup_show, text_lv, text_exp, img_ownAmount_fill);

// Levels outside the table use its nearest entry, so past the end the last need repeats.
int outgame_ui_popup_adsLv::GetMaxExp(int level) {
  return UserData::Ads::ExpTable[std::clamp(level, 0, UserData::Ads::Get_max_level() - 1)];
}

// Pays off one level's need after another and keeps the rest. With needs of 10 and 20, level 0
// with 5 exp and 30 added makes 35, then 25, then 5 at level 2. Every need must be above zero or
// the loop would not end.
outgame_ui_popup_adsLv::Standing outgame_ui_popup_adsLv::CalLevelUpResult(int level, int exp, float expAdded) {
  float total = static_cast<float>(exp) + expAdded;
  while (total >= static_cast<float>(GetMaxExp(level))) total -= static_cast<float>(GetMaxExp(level++));
  return {level, total, GetMaxExp(level)};
}

void outgame_ui_popup_adsLv::Draw(const InitData& initData) {
  // A run still going from an earlier Draw would write to the same bar.
  progress.Stop();
  progress = StartRoutine(RunExpProgress(1, initData));
}

// initData is taken by value because the routine lives on after Draw and its reference are gone.
Routine outgame_ui_popup_adsLv::RunExpProgress(float timeToDone, InitData initData) {
  const auto added = static_cast<float>(initData.expAdded);
  for (float x = 0; x < timeToDone;) {
    // The cap makes the last step land exactly on the full time.
    x = std::min(x + static_cast<float>(Time::Delta()), timeToDone);
    // Each frame counts afresh from the starting level, so no rounding error builds up and one
    // frame may cross several levels.
    Show(CalLevelUpResult(initData.level, initData.currentExp, added * QuarticEase.Get(x / timeToDone)));
    co_await NextFrame();
  }
  const Standing reached = CalLevelUpResult(initData.level, initData.currentExp, added);
  Show(reached);
  // A new level waits until it has been seen. A bar that only moved on asks for no tap.
  if (reached.level > initData.level) co_return;
  constexpr float kLook = 0.3f;
  co_await Seconds(kLook);
  Close();
}

// Level 0 shows a bare "Lv". The experience is rounded for the text only: 12.6 of 20 reads "13 /
// 20".
void outgame_ui_popup_adsLv::Show(const Standing& standing) {
  text_lv->SetText(standing.level != 0 ? Concat(standing.level, "<size=25> Lv</size>") : "Lv");
  img_ownAmount_fill->SetFillAmount(std::clamp(standing.exp / static_cast<float>(standing.need), 0.f, 1.f));
  text_exp->SetText(Concat(std::lrint(standing.exp), " / ", standing.need));
}

DESCRIBE(outgame_ui_popup_collection, outgame_ui_popup_show, img_icon, img_ownAmount_fill, text_name, text_lv, obj_new,
         statInfo);

void outgame_ui_popup_collection::Draw(const InitData& initData) {
  const data_collection_element* row = initData.collection;
  auto& card = *User::userData->collection->Get_element(row);
  // Set on every Draw, so a selector asked for by an earlier card is forgotten.
  backTo = initData.isBackSelector ? row : nullptr;
  img_icon->SetSprite(row->icon());
  img_ownAmount_fill->SetFillAmount(Offers::ShareOfNextLevel(card));
  obj_new->SetActive(card.lv == 1);
  text_name->SetText(row->ToString_name());
  text_lv->SetText(Concat("Lv.", card.lv));

  std::vector<Value> lines;
  // Options count from 1 and end at the first index that does not exist. With options opening at
  // levels 1, 5 and 10, a card at level 5 gets two lines.
  for (int index = 1; row->IsExistOption(index); ++index) {
    if (card.lv >= row->Get_OptionUnlockedLv(index))
      lines.emplace_back(outgame_ui_popup_collection_statInfo::InitData{&card, index});
  }
  statInfo.ClearAndPool(lines);
  card.popupViewed = true;
}

// The selector is opened at the same row before the popup itself goes.
void outgame_ui_popup_collection::Close() {
  if (backTo) outgame::Ui().selector->Open("collection", backTo);
  outgame_ui_popup_show::Close();
}

DESCRIBE(outgame_ui_popup_collection_statInfo, Component, text_Info);

void outgame_ui_popup_collection_statInfo::Initialize(const Value& value) {
  const auto* line = value.As<InitData>();
  if (!line) return;
  const auto& card = *line->userCollection;
  text_Info->SetText(card.myData->Get_StatInfo(line->optionIndex, card.lv, false, "<color=green>{0}</color>"));
}
