#include "Scenes/outgame/view/globalStats/outgame_ui_view_globalStats.h"

#include <algorithm>

#include "Engine/Assets/Template.h"
#include "Engine/Describe/Describe.h"
#include "Engine/Draw/Sprite.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/RectTransform.h"
#include "Engine/Ui/Text.h"
#include "Scenes/outgame/outgame.h"
#include "Scenes/outgame/view/globalStats/StatBreakdown.h"
#include "User/Account/User.h"
#include "User/Growth/CombatPower.h"
#include "Utilities/Widgets/ui_global_tab.h"

DESCRIBE(outgame_ui_view_globalStats, Component, tab, On_Esc);

void outgame_ui_view_globalStats::Initialize(const Value& value) {
  if (const auto page = value.As<Tab>()) tab->Open_Page(engine::EnumName(*page), false);
  if (const auto name = value.As<std::string>()) tab->Open_Page(*name, false);
}

void outgame_ui_view_globalStats::On_Esc() { outgame::ins->Swap_View(outgame::ViewType::home); }

DESCRIBE(outgame_ui_view_globalStats_detail, Observer_MultiRefresher, parent, prefabElement, prefab_line,
         text_combatPower);

void outgame_ui_view_globalStats_detail::Created() {
  using StatType = UserData::GlobalStat::StatType;
  using enum UserData::GlobalStat::StatType;
  const std::vector<StatType> groups[] = {{damage, hp},
                                          {food_maxValue, food_sellSpeed, foodPrice, foodCurrencyMult},
                                          {stamina_maxValue, stamina_chargeSpeed},
                                          {etherMult, miningMult}};
  for (const auto& group : groups) {
    if (&group != groups) prefab_line->Instantiate(*parent);
    for (const StatType type : group)
      prefabElement->Instantiate(*parent).Get<outgame_ui_view_globalStats_detail_element>()->Initialize(type);
  }
}

void outgame_ui_view_globalStats_detail::OnChanged() {
  text_combatPower->SetText(
      UserData::CombatPower::Get_CombatPower_ToString(User::userData->combatPower->Get_HeroAverageCombatPower()));
}

DESCRIBE(outgame_ui_view_globalStats_detail_element, Component, text_title, text_detail, img_icon, icons);

void outgame_ui_view_globalStats_detail_element::Initialize(StatType type) {
  statType = type;
  const auto* icon = icons.Find(engine::EnumName(type));
  img_icon->SetSprite(icon ? *icon : nullptr);
  Enabled();
}

void outgame_ui_view_globalStats_detail_element::Enabled() {
  if (!statType) return;
  text_title->SetText(StatBreakdown::Title(*User::userData, *statType));
  text_detail->SetText(StatBreakdown::Detail(*User::userData, *statType));
}

DESCRIBE(outgame_ui_view_globalStats_contentProgress, Component, rings);

void outgame_ui_view_globalStats_contentProgress::LateFrame() {
  constexpr float kMargin = 24, kLargest = 1.5f;
  const Vec2 room = (engine::RectTransform::Of(GetNode()).Size() - 2 * kMargin) / glm::max(rings->Size(), Vec2(1));
  rings->GetNode().SetLocalScale(Vec3(std::min({room.x, room.y, kLargest})));
}

DESCRIBE(outgame_ui_view_globalStats_contentProgress_element, Observer_MultiRefresher, completeObject, inProgressObject,
         completeText, progressText, progressImage, contentType);

void outgame_ui_view_globalStats_contentProgress_element::OnChanged() {
  using Progress = UserData::ContentProgress;
  if (!Progress::IsContentUnlocked(*User::userData, contentType)) return GetNode().SetActive(false);

  const int current = Progress::GetCurrentProgress(*User::userData, contentType);
  const bool isEndless = contentType == Progress::Type::epilogue;
  const int max = isEndless ? 0 : Progress::GetMaxProgress(contentType);
  const bool isComplete = !isEndless && current == max;
  completeObject->SetActive(isComplete);
  inProgressObject->SetActive(!isComplete);
  completeText->SetText(Concat(current));
  progressText->SetText(isEndless ? Concat(current) : Concat(current, " / ", max));
  progressImage->SetFillAmount(max < 1 ? 0 : static_cast<float>(current) / static_cast<float>(max));
}
