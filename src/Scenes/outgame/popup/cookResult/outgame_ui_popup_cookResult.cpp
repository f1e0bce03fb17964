/*
 * Lays out a plate for each cooked dish and lets its bar rise to the new stock. Draw turns the
 * cooking result into one InitData for each dish, sizes the grid by their number and pools them.
 * Each plate's Initialize then reads the stock, which already includes the cooked amount, and
 * LateFrame moves the bar a little each frame.
 */
#include "Scenes/outgame/popup/cookResult/outgame_ui_popup_cookResult.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Ui/Image.h"
#include "Engine/Ui/LayoutGroup.h"
#include "Engine/Ui/Text.h"
#include "User/Account/User.h"
#include "Utilities/Math/MathHelper.h"

namespace {

constexpr size_t kInOneRow = 3;

// One row of large plates, two of middling ones or more of small ones, with room for their names.
Vec2 PlateSize(size_t plates) { return plates <= kInOneRow ? Vec2(230, 282) : Vec2(150, plates <= 14 ? 194 : 146); }

}  // namespace

DESCRIBE(outgame_ui_popup_cookResult, outgame_ui_popup_show, pooler_food, grid);

void outgame_ui_popup_cookResult::Draw(const InitData& initData) {
  std::vector<Value> plates;
  const bool isOneRow = initData.foodResult.foodAdded.size() <= kInOneRow;  // Steam would lie over the names above it.
  for (const auto& [food, amount] : initData.foodResult.foodAdded)
    plates.emplace_back(outgame_ui_popup_cookResult_foodElement::InitData{food, amount, isOneRow});
  // 3 plates get cells of 230 by 282, 14 get 150 by 194, and 15 get 150 by 146.
  grid->SetCell(PlateSize(plates.size()));
  pooler_food.ClearAndPool(plates);
  InviteFriends(AtHome());
}

DESCRIBE(outgame_ui_popup_cookResult_foodElement, Component, img_icon, img_fill, text_num, text_name, obj_steam);

void outgame_ui_popup_cookResult_foodElement::Initialize(const Value& value) {
  const auto* cooked = value.As<InitData>();
  if (!cooked) return;

  const auto& stock = *User::userData->food->Get_element(cooked->food);
  max = static_cast<float>(stock.Get_maxValue());
  target = static_cast<float>(stock.number);
  // Works back to the stock before cooking: 10 now with 4 cooked starts at 6. It never starts
  // below zero.
  now = static_cast<float>(std::max(0, stock.number - cooked->amount));
  img_icon->SetSprite(cooked->food->icon());
  text_num->SetText(Concat("+", cooked->amount));
  obj_steam->SetActive(cooked->steams);
  text_name->SetText(cooked->food->ToString_name());
  // Sets the bar at once, so a reused plate does not show its former fill.
  LateFrame();
}

void outgame_ui_popup_cookResult_foodElement::LateFrame() {
  constexpr double kSpeed = 5, kSmallestStep = 0.01;
  // A maximum of zero gives an empty bar instead of a division by zero.
  img_fill->SetFillAmount(max > 0 ? now / max : 0);
  // The step scales with the frame time and with the distance left, so the bar slows as it nears
  // its target.
  if (now != target) now = static_cast<float>(MathHelper::Lerp(now, target, kSpeed * Time::Delta(), kSmallestStep));
}
