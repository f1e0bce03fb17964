/*
 * Switches between the five seasons of the main story, showing one panel at a time. Initialize
 * locks the buttons first, since the notices and the choice of season read whether a button is
 * interactable. Every way of opening a season ends in Try_OpenSeason, which falls back to the
 * first one if the wanted one is closed and remembers what it opened.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory.h"

#include "Data/Language/Language.h"
#include "Data/Progress/Story.h"
#include "Data/data.h"
#include "Engine/Describe/Describe.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/hud/outgame_ui_bottom.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s1.h"
#include "User/Account/User.h"
#include "User/Belongings/Weapon.h"
#include "User/Progress/Story.h"
#include "User/Stages/EpilogueSub.h"
#include "User/Stages/MazeStage.h"
#include "User/Stages/Seasons.h"
#include "User/Stages/Stage.h"
#include "Utilities/Prefabs/PrefabCopies.h"
#include "Utilities/Widgets/Pulses.h"
#include "Utilities/Widgets/ui_button_selectable.h"

namespace {

void ShowIngredientBar(bool shown) {
  // The scene object can be null here, for Disabled also calls this.
  if (outgame::ins) outgame::Ui().bottom->GetNode().SetActive(shown);
}

}  // namespace

DESCRIBE(outgame_ui_view_mainStory, Component, button_s1, button_s2, button_s3, button_s4, button_epilogue, s1, s2, s3,
         s4, epilogue, obj_notice_s1, obj_notice_s2, obj_notice_s3, obj_notice_s4, obj_notice_epilogue, OnClick_S1,
         OnClick_S2, OnClick_S3, OnClick_S4, OnClick_Epilogue, On_Esc);

void outgame_ui_view_mainStory::Initialize(const Value& value) {
  EnableButtons();
  ShowNotices();
  if (const auto* given = value.As<InitData>()) return Try_OpenSeason(given->targetSeason, given->innerInitData);
  // Without a given target the season opened last comes back, and the highest open one if there is
  // none yet.
  Try_OpenSeason(_cache_seasonSelected.value_or(HighestSeason()), {});
}

void outgame_ui_view_mainStory::EnableButtons() {
  // There are three outcomes: the reason the season is not unlocked, a hint to begin it at home if
  // its opening story is unseen, or an empty text for no lock. The story codes must stay the same
  // as those of the start buttons on the home screen.
  const auto lock = [](std::string_view openingStory, std::string_view unlockCode) {
    const std::string door = Offers::NotYet(unlockCode);
    const bool hasBegun = User::userData->story->Get_isViewed(data::story().Get_element(openingStory));
    return door.empty() && !hasBegun ? data_language::Get_element("toast", "seasonBeginsAtHome") : door;
  };
  button_s1->interactable = true;
  button_s2->Set_Lock(lock("main_035", "season2"));
  button_s3->Set_Lock(lock("main_052", "season3"));
  button_s4->Set_Lock(lock("main_093", "season4"));
  button_epilogue->Set_Lock(lock("main_105", "epilogue"));
}

void outgame_ui_view_mainStory::ShowNotices() {
  UserData& user = *User::userData;
  ui_dot::Show(*obj_notice_s1, user.stage->HasAnyQuestTarget() || user.weapon->Get_HasQuestTarget(), false);
  obj_notice_s2->SetActive(user.mazeStage->Get_HasMissionClear());
  // A season's dot hangs on the button of the next one: it shows when s4 is open but s3 still has
  // uncleared stages.
  ui_dot::Show(*obj_notice_s3, button_s4->interactable && !user.s3->Get_AllStageCleared(), false);
  ui_dot::Show(*obj_notice_s4, button_epilogue->interactable && !user.s4->Get_IsAllStageDifficultyCleared(), false);
  ui_dot::Show(*obj_notice_epilogue,
               button_epilogue->interactable && !user.epilogueMain->Get_IsAllStageDifficultyCleared() &&
                   !user.epilogueSub->Get_Is_AllStageDifficulty_Cleared(),
               false);
}

outgame_ui_view_mainStory::Season outgame_ui_view_mainStory::HighestSeason() const {
  // Goes from the latest season down, so the first open one is the highest.
  for (const Season season : {Season::epilogue, Season::s4, Season::s3, Season::s2}) {
    if (ButtonOf(season).interactable) return season;
  }
  return Season::s1;
}

void outgame_ui_view_mainStory::Try_OpenSeason(Season season, const Value& innerInitData) {
  // Must come first, because the season is used as an array index below.
  if (season < Season::s1 || season > Season::epilogue) return;
  if (!ButtonOf(season).interactable) season = Season::s1;

  for (const Season each : engine::EnumValues<Season>()) {
    PanelOf(each).SetActive(each == season);
    ButtonOf(each).selected = each == season;
  }
  // The first season gets an empty value, so data meant for a closed season does not reach it
  // after the fallback.
  PrefabCopies::Initialize(PanelOf(season), season == Season::s1 ? Value() : innerInitData);
  ShowIngredientBar(season == Season::s1);
  _cache_seasonSelected = season;
}

ui_button_selectable& outgame_ui_view_mainStory::ButtonOf(Season season) const {
  // The array, like the one in PanelOf, must follow the order of the Season values, starting with
  // s1 at 0.
  return *std::array{button_s1, button_s2, button_s3, button_s4, button_epilogue}[static_cast<size_t>(season)];
}

Node& outgame_ui_view_mainStory::PanelOf(Season season) const {
  return *std::array<Node*, 5>{&s1->GetNode(), s2, s3, s4, epilogue}[static_cast<size_t>(season)];
}

// The bar belongs to the scene's own interface, not to this view, so it has to be hidden on
// leaving.
void outgame_ui_view_mainStory::Disabled() { ShowIngredientBar(false); }

void outgame_ui_view_mainStory::On_Esc() {
  ShowIngredientBar(false);
  outgame::ins->Swap_View(outgame::ViewType::home);
}
