/*
 * Draws the third season's map and scrolls it to one marker when it is opened. The map gathers its
 * markers once from the children of stageParent and picks one by row or by progress. Each marker
 * finds its row through its node's name, redraws when the player's tasks change, and opens the
 * stage window or refuses the click.
 */
#include "Scenes/outgame/view/mainStory/outgame_ui_view_mainStory_s3.h"

#include "Data/Language/Language.h"
#include "Data/Stages/Seasons.h"
#include "Data/data.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Ui/ScrollView.h"
#include "Scenes/outgame/Offers.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/window/window_data.h"
#include "User/Account/User.h"
#include "User/Progress/Task.h"
#include "User/Stages/Seasons.h"
#include "Utilities/Layout/Extensions_Ui.h"
#include "Utilities/Widgets/ui_button.h"

namespace {

constexpr float kScrollSeconds = 0.3f;

// Reads through User::userData, so the player's data must be there before a marker asks for it.
auto& PlayersStage(const data_s3_element* row) { return SeasonStageOf(*User::userData, row); }

}  // namespace

DESCRIBE(outgame_ui_view_mainStory_s3, Component, scrollRect, stageParent, tutorial_map, tutorial_stage);

// Gathered on the first call and kept, in the order of the children. Children without a marker are
// passed over. An empty result is not remembered, so the next call looks again.
const std::vector<Ref<outgame_ui_view_mainStory_s3_stage>>& outgame_ui_view_mainStory_s3::stageList() {
  if (_cache_stageList.empty()) {
    for (const auto& child : stageParent->Children()) {
      if (auto* stage = child->GetBelow<outgame_ui_view_mainStory_s3_stage>()) _cache_stageList.emplace_back(stage);
    }
  }
  return _cache_stageList;
}

void outgame_ui_view_mainStory_s3::Initialize(const Value& value) {
  const auto* target = value.As<data_s3_element>();
  const outgame_ui_view_mainStory_s3_stage* picked = nullptr;
  // The later of two wins. The markers stand from the last stage to the first, so this is the next one to play.
  for (const auto& stage : stageList()) {
    // With markers 3, 2, 1 and only stage 1 cleared, 3 is taken, then 2 replaces it, and 1 is
    // passed over: 2 stays. The first marker is taken in any case, so it remains the choice when
    // all are cleared or no marker has the target's row.
    if (!picked || (target ? stage->Get_data() == target : !stage->Get_isCleared())) picked = stage;
  }
  if (!picked) return;
  Extention_ScrollRect::DOScrollToCenter(*scrollRect, *picked->GetNode().Get<engine::RectTransform>(), kScrollSeconds,
                                         engine::Ease::OutQuart);
}

// Ends the opening scroll at once, or it would go on pulling the map against the player's finger.
void outgame_ui_view_mainStory_s3::OnScrollRect() { engine::Tween::StopAll(*scrollRect); }

DESCRIBE(outgame_ui_view_mainStory_s3_stage, Observer_MultiRefresher, obj_locked, obj_normal, fx_open, obj_progress,
         OPTIONAL(obj_line), gauge, OnClick);

// The name must be that of a row, since OnClick reads through the result without a check.
const data_s3_element* outgame_ui_view_mainStory_s3_stage::Get_data() const {
  return data::s3().Get_element(GetNode().Name());
}

bool outgame_ui_view_mainStory_s3_stage::Get_isCleared() const { return PlayersStage(Get_data()).Get_isCleared(); }

void outgame_ui_view_mainStory_s3_stage::Set_refreshers() {
  refreshers = {&User::userData->task->OnAnyElementChanged};
  const std::string& name = GetNode().Name();
  // The node's name also keys the gauge's card and the title in the language table.
  gauge.Introduce("stageCard.s3." + name, data_language::Get_element("s3_title", name));
}

void outgame_ui_view_mainStory_s3_stage::OnChanged() {
  const auto& stage = PlayersStage(Get_data());
  const bool unlocked = stage.Get_isUnlocked();
  obj_locked->SetActive(!unlocked);
  obj_normal->SetActive(unlocked);
  fx_open->SetActive(unlocked && !stage.Get_isCleared());
  obj_progress->SetActive(unlocked);
  gauge.Set_Stranger(!unlocked);
  // A locked stage is only marked as a stranger; its progress is not drawn.
  if (unlocked) gauge.Draw(stage);
  // This part is optional in the description, so it may be null.
  if (obj_line) obj_line->SetActive(unlocked);
}

void outgame_ui_view_mainStory_s3_stage::OnClick() {
  if (!PlayersStage(Get_data()).Get_isUnlocked())
    return GetNode().Get<ui_button>()->Refuse(Offers::NotYet(*Get_data()));
  outgame::Ui().window->Open("stageS3", outgame_ui_window_stageS3_InitData{Get_data()});
}
